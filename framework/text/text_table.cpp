/*
 * Keeps two tables behind one range of numbers: an id below USERHEAD is looked up in the system
 * table, another in the user table after USERHEAD is taken off. Load fills the first from an
 * archive, Regist the second under the tag set last, so SetTag has to come before Regist and
 * Clear. Serialize and Deserialize carry the user table alone, without the current tag.
 */
#include "framework/text/text_table.h"

#include <map>

#include "framework/core/exceptions.h"
#include "framework/core/java/numbers.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/storage/jar_inflater.h"

namespace tovan::orrin::ui {

namespace {

struct TextData {
    std::string tag, text;
};
using Table = std::map<int32_t, TextData>;  // by id; freed ones are given again

Table systemTable, userTable;
std::string currentTag;

}  // namespace

void TextTable::SetTag(std::string_view tag) { currentTag = tag; }

int32_t TextTable::Regist(std::string_view text) {
    int32_t free = 0;
    // The map runs through its ids in rising order, so free ends at the lowest gap: with 0, 1 and
    // 3 taken it stops at 2. The loop goes on past the gap because the same text may still follow
    // under a higher id.
    for (const auto& [id, data] : userTable) {
        if (data.tag == currentTag && data.text == text) return USERHEAD + id;
        if (free == id) ++free;
    }
    userTable[free] = {currentTag, std::string(text)};
    return USERHEAD + free;
}

std::optional<std::string> TextTable::Get(int32_t id) {
    const Table& table = id < USERHEAD ? systemTable : userTable;
    auto found = table.find(id < USERHEAD ? id : id - USERHEAD);
    return found == table.end() ? std::nullopt : std::optional(found->second.text);
}

void TextTable::Clear() {
    std::erase_if(userTable, [](const auto& entry) { return entry.second.tag == currentTag; });
}

void TextTable::Load(JarInflater& jar) {
    systemTable.clear();
    Array<std::string> lines = StringUtil::LoadStringArray(jar, "strtbl.txt");
    if (lines.IsNone()) return;
    for (const std::string& line : lines) {
        // Without a first tab, tag + 1 wraps to 0, so the second search finds nothing either and
        // the line is skipped.
        size_t tag = line.find('\t'), text = line.find('\t', tag + 1);
        if (tag == line.npos || text == line.npos) continue;
        int32_t id;
        try {
            id = JInteger::ParseInt(line.substr(0, tag));
        } catch (const NumberFormatException&) { continue; }
        if (id < 0 || id >= USERHEAD) continue;
        auto unfold = [&](size_t from, size_t count) {
            return StringUtil::Replace(line.substr(from, count), "\\n", "\n");
        };
        systemTable[id] = {unfold(tag + 1, text - tag - 1), unfold(text + 1, line.npos)};
    }
}

void TextTable::Serialize(OutputStream& stream) {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(userTable.size()));
    for (const auto& [id, data] : userTable) {
        StreamUtil::WriteInt(stream, id);
        StreamUtil::WriteString(stream, data.tag);
        StreamUtil::WriteString(stream, data.text);
    }
}

void TextTable::Deserialize(InputStream& stream) {
    userTable.clear();
    if (stream.Available() == 0) return;
    // Filled aside and moved over at the end, so an exception halfway leaves userTable empty, not
    // half read. Ids stay as stored, so numbers given out before saving still find their texts.
    Table table;
    for (int32_t count = StreamUtil::ReadInt(stream); count > 0; --count) {
        int32_t id = StreamUtil::ReadInt(stream);
        if (id < 0 || id >= USERHEAD)
            throw IllegalFileException("text number " + std::to_string(id));
        std::string tag = StreamUtil::ReadString(stream).value_or("");
        table[id] = {std::move(tag), StreamUtil::ReadString(stream).value_or("")};
    }
    userTable = std::move(table);
}

}  // namespace tovan::orrin::ui
