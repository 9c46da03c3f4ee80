// Language and country of the device.
#pragma once
#include <string>

#include "framework/names.h"

namespace java::util {

class JLocale {
public:
    static const JLocale JAPAN, JAPANESE;

    JLocale(std::string language, std::string country)
        : language_(std::move(language)), country_(std::move(country)) {}

    /// Found out once a run: the preference "LANGUAGE_EMULATION" ("en-US") before the device's own.
    static const JLocale& GetDefault();
    /// For tests, which speak many languages in a run.
    static void SetDefault(const JLocale& locale);

    const std::string& GetLanguage() const { return language_; }
    const std::string& GetCountry() const { return country_; }
    bool Equals(const JLocale& other) const { return *this == other; }
    std::string ToString() const;  // "ja-JP", or "ja" without a country
    friend bool operator==(const JLocale&, const JLocale&) = default;

private:
    std::string language_, country_;
};

}  // namespace java::util
