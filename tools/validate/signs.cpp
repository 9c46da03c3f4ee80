// Every sign of every text has a picture in the font.
#include <ft2build.h>
#include FT_FREETYPE_H

#include "tools/validate/checks.h"
#include "tools/validate/code_texts.h"

namespace vadrin::validate {

namespace {

// The next sign of a UTF-8 text; `at` moves on.
unsigned long Next(const std::string& text, size_t& at) {
    unsigned char first = text[at++];
    if (first < 0x80) return first;
    int more = first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
    // The first byte keeps fewer bits the more bytes follow, and each of those adds six. For C3
    // A9, `more` is 1, C3 leaves 3, and 3 << 6 | 0x29 is 0xE9. A sign cut off by the end of the
    // text stops there.
    unsigned long sign = first & (0x3F >> more);
    for (; more > 0 && at < text.size(); --more) sign = sign << 6 | (text[at++] & 0x3F);
    return sign;
}

void Check(const Data& data, const std::vector<CodeText>& texts, Findings& findings) {
    const std::string* font = data.File("", "Fonts/default.ttf");
    if (!font) font = data.File("", "Fonts/default");
    if (!font || font->empty()) return;  // a missing font is found by the check of files
    FT_Library library;
    FT_Face face;
    FT_Init_FreeType(&library);
    // FreeType reads from this memory without copying it, so the font's bytes must stay in place
    // until FT_Done_Face.
    if (FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(font->data()),
                           static_cast<FT_Long>(font->size()), 0, &face) != 0) {
        findings.Add("text", "Fonts/default", "is no font");
    } else {
        std::set<unsigned long> seen;
        for (const auto& [where, text] : texts) {
            for (size_t at = 0; at < text.size();) {
                size_t from = at;
                unsigned long sign = Next(text, at);
                // The order matters: control signs such as line breaks are dropped first, then
                // `seen` lets each sign through once, so a lacking sign is reported only at the
                // first text that has it. Index 0 is FreeType's answer for a sign without a
                // picture.
                if (sign >= ' ' && seen.insert(sign).second && FT_Get_Char_Index(face, sign) == 0)
                    findings.Add("text", where,
                                 "the font lacks \"" + text.substr(from, at - from) + "\"");
            }
        }
        // The face belongs to the library and goes first. The library is released on both paths,
        // also when the font couldn't be opened.
        FT_Done_Face(face);
    }
    FT_Done_FreeType(library);
}

}  // namespace

void CheckSigns(const Data& data, Findings& findings) {
    std::vector<CodeText> texts;
    // An archive that isn't there is passed over. Entries of xls.dat come first, so a sign lacking
    // in both archives is reported under its name there.
    for (const char* archive : {"xls.dat", "English.lproj/xls.dat"})
        if (auto entries = data.files.find(archive); entries != data.files.end())
            for (const auto& [name, text] : entries->second) texts.push_back({name, text});
    Check(data, texts, findings);
}

void CheckSignsOfCode(const Data& data, const std::filesystem::path& folder, Findings& findings) {
    Check(data, CodeTexts(folder), findings);
}

}  // namespace vadrin::validate
