#include "framework/storage/resource_list.h"

#include "framework/core/exceptions.h"
#include "framework/core/java/numbers.h"
#include "framework/core/string_util.h"
#include "framework/storage/jar_inflater.h"

namespace tovan::orrin::io {

namespace {

const char* DefaultName(ResourceList::Kind kind) {
    switch (kind) {
        case ResourceList::Kind::Image: return "img.inf";
        case ResourceList::Kind::Seb: return "seb.inf";
        case ResourceList::Kind::Sound: return "snd.inf";
    }
    return "";
}

/// Whether the list knows such an option, and its number is one.
bool SetOption(ResourceList::Entry& entry, ResourceList::Kind kind, char letter,
               const std::string& rest) {
    bool image = kind == ResourceList::Kind::Image, seb = kind == ResourceList::Kind::Seb;
    if (seb && rest.empty() && letter == 'u') return entry.mirror = true;
    if (seb && rest.empty() && letter == 'v') return entry.flip = true;
    bool sign = rest.starts_with('+') || rest.starts_with('-');
    int32_t* number = image && letter == 'q' && sign ? &entry.queue
                      : image && letter == 'a'       ? &entry.atlas
                      : seb && letter == 'c'         ? &entry.cacheSlots
                                                     : nullptr;
    if (!number) return false;
    try {
        *number = JInteger::ParseInt(rest);
        return true;
    } catch (const NumberFormatException&) { return false; }
}

}  // namespace

Array<ResourceList::Entry> ResourceList::Load(const JarInflater& archive, Kind kind,
                                              std::string name) {
    const std::string own = DefaultName(kind);
    if (name.empty()) name = own;
    if (name.find('.') == name.npos) name += ".inf";
    auto bytes = archive.GetData(name);
    if (!bytes && name != own) throw JarFormatException(name + " is missing");
    return Parse(bytes ? StringUtil::GetString(*bytes) : "", kind, name);
}

Array<ResourceList::Entry> ResourceList::Parse(std::string_view text, Kind kind,
                                               const std::string& name) {
    if (text.ends_with('\n')) text.remove_suffix(1);
    Array<std::string> lines = StringUtil::Split(text, "\n", false, false, false);
    Array<Entry> entries(lines.Length());
    for (int32_t i = 0; i < lines.Length(); ++i) {
        std::string& line = lines[i];
        if (line.ends_with('\r')) line.pop_back();
        Array<std::string> parts = StringUtil::Split(line, ",", false, false, false);
        if (parts.Length() > 0) entries[i].file = parts[0];
        std::string seen;
        for (int32_t p = 1; p < parts.Length(); ++p) {
            char letter = parts[p].empty() ? ' ' : parts[p][0];
            bool fresh = seen.find(letter) == seen.npos;
            if (!fresh || !SetOption(entries[i], kind, letter, parts[p].erase(0, 1))) {
                throw JarFormatException(name + ": line " + std::to_string(i) + ": \"" + line +
                                         "\"");
            }
            seen += letter;
        }
    }
    return entries;
}

}  // namespace tovan::orrin::io
