// Settings in one line of text: `width=240, title="The \"old\" gate"`.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/names.h"

namespace tovan::orrin::util {

/// Keys and values take turns, separated by any of blank, ",", "=" and U+3000. A token in double quotes may
/// hold those; in it \" is a quote and \\ a backslash. Later keys win, a last key without value is dropped.
class Bundle {
public:
    explicit Bundle(std::string_view text = {});

    bool ContainsKey(const std::string& key) const { return values_.contains(key); }
    bool IsEmpty() const { return values_.empty(); }
    std::vector<std::string> Keys() const;

    // Without a default a missing key throws IllegalArgumentException; text that is no number always throws.
    const std::string& GetString(const std::string& key) const;
    std::string GetString(const std::string& key, const std::string& other) const;
    int32_t GetInt(const std::string& key) const;
    int32_t GetInt(const std::string& key, int32_t other) const;
    int64_t GetLong(const std::string& key) const;
    int64_t GetLong(const std::string& key, int64_t other) const;
    float GetFloat(const std::string& key) const;
    float GetFloat(const std::string& key, float other) const;

private:
    std::map<std::string, std::string> values_;
};

}  // namespace tovan::orrin::util
