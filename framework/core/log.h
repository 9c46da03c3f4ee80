// The program's log. None of its operations ever fails.
#pragma once
#include <exception>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/names.h"

namespace tovan::orrin::util {

class Log {
public:
    // One line each, only with Config::PRINT. With an exception the line is "type:text", which is returned.
    static void Println(std::string_view text);
    static std::string Info(std::string_view text, const std::exception* error = nullptr);
    static void Info(const std::exception& error);
    static std::string Error(std::string_view text, const std::exception* error = nullptr);

    /// Gets the text of every Error, also without PRINT.
    static void SetListener(std::function<void(const std::string& text)> listener);

    /// For damage and lost data: written in every build, the same text at most once a second.
    static void Always(const std::string& text);

    // What one painted frame draws, for developers: collected while the flag is set, by the main thread.
    struct MeshRecord {
        std::string Image;
        float X, Y, Z;
    };
    static inline bool IsLoggingDrawCall = false, IsLoggingMesh = false;
    static void AddLogDrawCall(const std::optional<std::string>& name, int32_t count);
    static std::map<std::string, int32_t> EndLogDrawCall();  // clears the flag
    static void AddLogMesh(const std::string& image, float x, float y, float z);
    static std::vector<MeshRecord> EndLogMesh();
};

}  // namespace tovan::orrin::util
