// What a player may do with each language: "config.inf" in the archive of the language packs.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "framework/names.h"

namespace tovan::orrin::util {

class LanguageConfig {
public:
    enum Flag : int32_t {
        Switch = 1,   // may be chosen on the title screen
        Create = 2,   // players may make packs for it
        Disable = 4,  // is not offered
        Empty = 255   // not given
    };

    struct Settings {
        std::string code_;       // lower case: "ja", "zh-cn"
        int32_t priority_ = -1;  // higher ones are listed first; -1: not given
        int32_t flag_ = Empty;
        bool Check(int32_t flag) const { return (flag_ & flag) != 0; }
    };

    /// Throws IOException at a line it can't read, which the message names; what came before it
    /// stays.
    void Load(const Bytes& file);
    /// The entry of "zh-cn", else that of "zh", with everything filled in that it leaves open.
    Settings GetLanguageSettings(std::string_view code) const;

    int32_t version_ = 0;
    int32_t flag_ = Empty;  // for languages without a flag of their own
    std::vector<Settings> settings_;
    bool enable_ = false;                          // there is an archive of packs
    bool switchable_ = false, creatable_ = false;  // any language is

private:
    class Reader;
    Settings Default(const std::string& language) const;
};

}  // namespace tovan::orrin::util
