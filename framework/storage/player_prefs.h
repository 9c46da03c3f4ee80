// Small settings that outlive the games: sound, language, accounts. Main thread.
#pragma once
#include <string>

#include "framework/names.h"

namespace tovan::orrin::io {

/// Keys get the present root folder in front, so that applications in one process keep theirs apart. A value
/// of the other kind reads as the default.
class PlayerPrefs {
public:
    static bool HasKey(const std::string& key);
    static std::string GetString(const std::string& key, const std::string& other = {});
    static int32_t GetInt(const std::string& key, int32_t other = 0);
    static void SetString(const std::string& key, const std::string& value);
    static void SetInt(const std::string& key, int32_t value);
    static void DeleteKey(const std::string& key);
    static void Save();  // writes the file; so does the end of the program
};

}  // namespace tovan::orrin::io
