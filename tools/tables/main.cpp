// make_tables CONTENT RULES OUT [--number]: turns the hand-written data set into the files that the game reads.
// --number: new texts get their numbers for language packs first, which changes CONTENT/text_numbers.txt.
#include <iostream>

#include "framework/text/language_tables.h"
#include "tools/tables/make.h"

using namespace vadrin::tables;

namespace {

// The line number runs on through both tables, so no two of these texts share a place.
void AddFrameworkTexts(std::vector<PackText>& texts) {
    using namespace tovan::orrin::util;
    int line = 0;
    for (const auto table : {BUILTIN_TRANSLATE_TABLE, BUILTIN_SOFTLABEL_TABLE}) {
        for (const auto& [source, english] : table)
            texts.push_back({"lib.language", line++, std::string(source), std::string(english)});
    }
}

void MakeTemplates(const std::vector<PackText>& texts, const std::filesystem::path& list,
                   bool number, const std::filesystem::path& out) {
    TextNumbers numbers(ReadFile(list));
    // The list is extended and saved before the templates are made, so that they carry the new
    // numbers. Without --number the file is left as it is.
    if (number) {
        numbers.Add(texts);
        WriteFile(list, numbers.List());
    }
    WriteFile(out / "language_pack_template_ja.txt", numbers.Template(texts, &PackText::japanese));
    WriteFile(out / "language_pack_template_en.txt", numbers.Template(texts, &PackText::english));
    WriteFile(out / "language_pack_format.txt",
              "text,10,9\nsoftkey,10,9\n");  // lines of cells between TABs
}

}  // namespace

// Returns 2 for a wrong call, 1 for mistakes in the data or an exception, and 0 when all went
// through. A fourth argument other than --number counts as a wrong call.
int main(int count, char** arguments) try {
    const bool number = count == 5 && std::string_view(arguments[4]) == "--number";
    if (count != 4 && !number) {
        std::cerr << "make_tables CONTENT RULES OUT [--number]\n";
        return 2;
    }
    const std::filesystem::path content = arguments[1], out = arguments[3];
    Mistakes mistakes;
    std::vector<PackText> texts = MakeDataSet(content, arguments[2], out, mistakes);
    for (const std::string& mistake : mistakes.All()) std::cerr << mistake << "\n";
    // Stops before MakeTemplates, so a data set with mistakes never hands out text numbers. The
    // maps from MakeDataSet are already written by then.
    if (!mistakes.All().empty()) {
        std::cerr << "mistakes: " << mistakes.All().size() << "\n";
        return 1;
    }
    AddFrameworkTexts(texts);
    MakeTemplates(texts, content / "text_numbers.txt", number, out);
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
