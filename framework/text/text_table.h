// Texts by number. Numbers below USERHEAD come from "strtbl.txt" of an archive, those above from
// texts that were registered while the program ran. Who registers under a tag of his own can clear
// his own texts.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "framework/names.h"

namespace tovan::orrin::ui {

class TextTable {
public:
    static constexpr int32_t USERHEAD = 1000000;

    static void SetTag(std::string_view tag);
    static int32_t Regist(std::string_view text);
    static std::optional<std::string> Get(int32_t id);
    static void Clear();  // the registered texts of the present tag
    static void Load(JarInflater& jar);
    static void Serialize(OutputStream& stream);
    /// Throws, and leaves the table empty, when the stream is damaged.
    static void Deserialize(InputStream& stream);
};

}  // namespace tovan::orrin::ui
