/*
 * Sends a text, with or without a picture of the screen, to the system's share chooser. For a
 * picture, the storage permission is asked first, then the screen is captured, and the capture's
 * callback passes the file on to Share. Both ways meet there, in a routine that waits for the
 * picture's file before it opens the chooser. Texts are translated before they reach Share, which
 * passes them on unchanged.
 */
#include "framework/bridge/sns_share_util.h"

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "framework/text/language.h"

namespace tovan::orrin::util {

namespace {

std::string Message(const std::string& text) {
    return text.empty() ? text : StringUtil::Replace(Language::LT(text), "<br>", "\n");
}

// The parameters are values on purpose: the routine outlives the call that starts it, and
// references would then point to strings that are gone.
Routine OpenChooser(std::string text, std::string url, std::optional<std::string> imagePath) {
    if (imagePath) {
        // At least one frame passes before the first look, and the chooser stays closed for as
        // long as the file is missing.
        do { co_await EndOfFrame(); } while (!TovanPlugin::FileExists(*imagePath));
        co_await EndOfFrame();
    }
    TovanPlugin::ShowShareChooser(text, url, imagePath.value_or(""));
}

}  // namespace

void SNSShareUtil::ShareText(const std::string& text, const std::string& url) {
    Share(Message(text), url, std::nullopt);
}

void SNSShareUtil::Share(const std::string& text, const std::string& url,
                         const std::optional<std::string>& imagePath) {
    IApplication::StartRoutine(OpenChooser(text, url, imagePath));
}

void SNSShareUtil::ShareScreenshot(const std::string& text, const std::string& url,
                                   const OnCaptureCompleted& method) {
    IApplication::GetCurrentApp()->RequestPermission(
        IApplication::Permissions::WRITE_EXTERNAL_STORAGE,
        Language::LT(
            "スクリーンショットを端末へ保存する為に次の画面でストレージ権限を許可してください。"),
        /*reboot=*/false, [=](bool granted) {
            // A refusal ends the sharing here, and the callback "method" is not called.
            if (granted) ShareScreenshot2(text, url, method);
            return true;
        });
}

void SNSShareUtil::ShareScreenshot2(const std::string& text, const std::string& url,
                                    const OnCaptureCompleted& method) {
    const auto share = [message = Message(text), url,
                        method](const std::vector<std::string>& files) {
        // The caller hears of the end of the capture even if it gave no file.
        if (method) method();
        if (files.empty()) return;
        // Capture reports bare names, which GetSdPath completes. Only the first file is shared.
        const std::string path = TovanPlugin::GetSdPath(files.front());
        Log::Println("[SNSShareUtil.ShareScreenshot] textureUrl = " + path);
        Share(message, url, path);
    };
    TovanPlugin::DeleteTmpCaptureDirectory();
    FormManagerBase::GetInstance()->Capture(SurfaceManagerBase::CurrentSurface(),
                                            GetCaptureTables(), share, /*saveToTmpDirectory=*/false,
                                            /*fullscreen=*/true);
}

std::vector<std::string> SNSShareUtil::GetCaptureTables() {
    const Canvas& canvas = *Canvas::GetInstance();
    // A canvas of 1280 by 720 gives the single entry "1280:720,_share_screenshot".
    return {std::to_string(canvas.GetWidth()) + ":" + std::to_string(canvas.GetHeight()) +
            ",_share_screenshot"};
}

}  // namespace tovan::orrin::util
