// Hands a text, a link and perhaps a picture of the screen to the system's chooser of applications
// to share with. Main thread; every call returns at once.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace tovan::orrin::util {

class SNSShareUtil {
public:
    using OnCaptureCompleted = std::function<void()>;

    /// Translates the text; "<br>" breaks its line.
    static void ShareText(const std::string& text, const std::string& url);
    /// The text as it is. With a picture the chooser opens a frame after its file has appeared.
    static void Share(const std::string& text, const std::string& url,
                      const std::optional<std::string>& imagePath);

    /// Asks for the permission to store a picture; with it, ShareScreenshot2.
    static void ShareScreenshot(const std::string& text, const std::string& url,
                                const OnCaptureCompleted& method);
    /// Saves the whole screen among the player's pictures, calls `method`, and shares as ShareText does.
    static void ShareScreenshot2(const std::string& text, const std::string& url,
                                 const OnCaptureCompleted& method);
    static std::vector<std::string> GetCaptureTables();
};

}  // namespace tovan::orrin::util
