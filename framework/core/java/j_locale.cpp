/*
 * Holds one locale for the whole program, chosen at its first use. GetDefault hands out a
 * reference to it, so whoever keeps that reference also sees a later SetDefault.
 */
#include "framework/core/java/j_locale.h"

#include "host/host.h"

namespace java::util {

const JLocale JLocale::JAPAN("ja", "JP");
const JLocale JLocale::JAPANESE("ja", "");

static JLocale& Default() {
    static JLocale locale = [] {
        host::Host& host = host::get();
        auto wanted = host.prefs ? host.prefs->text("LANGUAGE_EMULATION") : std::nullopt;
        // An empty preference counts as none.
        if (!wanted || wanted->empty()) return JLocale(host.device.language, host.device.country);
        // Splits at the first dash: "en-US" gives "en" and "US", while "ja" has no country.
        size_t dash = wanted->find('-');
        if (dash == std::string::npos) return JLocale(*wanted, "");
        return JLocale(wanted->substr(0, dash), wanted->substr(dash + 1));
    }();
    return locale;
}

const JLocale& JLocale::GetDefault() { return Default(); }
void JLocale::SetDefault(const JLocale& locale) { Default() = locale; }

std::string JLocale::ToString() const {
    return country_.empty() ? language_ : language_ + "-" + country_;
}

}  // namespace java::util
