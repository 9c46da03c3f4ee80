// text_fit [--assets FOLDER] [--lang en-US]: lays out every text of the data set with the game's own text code and
// fonts, and names those that are wider or higher than their place. In other languages than Japanese it also looks
// for texts of the program that nobody has translated.
#include <iostream>

#include "framework/text/language.h"
#include "framework/text/text_layout.h"
#include "tools/picture_app.h"
#include "tools/tables/rules.h"
#include "tools/validate/code_texts.h"
#include "tools/validate/pages.h"

namespace {

using namespace tovan::orrin;
using vadrin::validate::Page;

// Does its work in Prepare and leaves the outcome in `found`, which main reads after Run. Fits
// measures one page and Untranslated goes through the program's texts; both print what they find.
class Fit final : public tools::PictureApp {
public:
    explicit Fit(const std::filesystem::path& source)
        : rules_(source / "tools/tables", source / "content/pictures.tsv", mistakes_) {}

    int found = 0;

private:
    void Prepare() override {
        Language::Connect();
        Language::LoadTranslateTable();
        std::optional<host::Bytes> bytes = host::get().files->asset("xls.dat");
        if (!bytes) throw std::runtime_error("xls.dat is missing");
        vadrin::validate::Files files;
        files["xls.dat"] =
            vadrin::validate::ReadArchive({reinterpret_cast<char*>(bytes->data()), bytes->size()});
        vadrin::validate::Data data(std::move(files), rules_, {});
        data.AddSources("content/tables");
        std::vector<Page> pages = AllPages(data);
        int wrong = 0;
        for (const Page& page : pages) wrong += !Fits(page);
        std::cout << pages.size() << " texts in " << Language::GetLanguageCode() << ", " << wrong
                  << " too large\n";
        // Texts too large and texts not translated count alike: 2 and 3 give 5.
        found = wrong + Untranslated();
    }

    static int Untranslated() {
        // The texts looked for are the Japanese ones in the source, which need no translation
        // here.
        if (Language::Japanese()) return 0;
        int missing = 0;
        std::vector<vadrin::validate::CodeText> texts = vadrin::validate::CodeTexts("game");
        for (const auto& [where, text] : texts) {
            // Getting the text back unchanged is taken as no translation; one that equals the
            // original would count as missing too.
            if (Language::TranslateText(text) != text) continue;
            std::cout << where << ": not translated: " << text << "\n";
            ++missing;
        }
        std::cout << texts.size() << " texts of the program, " << missing << " not translated\n";
        return missing;
    }

    static bool Fits(const Page& page) {
        // Letter size, line spacing and room all come from the box of the language in use.
        const auto& box = Language::Japanese() ? page.japanese : page.translated;
        TextLayout layout(false, true);
        layout.SetFontSize(box.letter);
        layout.SetLineSpace(box.spacing);
        layout.SetText(page.text);
        int width = layout.GetTextWidth(), height = layout.GetHeight();
        // A text that fills its box exactly still fits: 100 in 100 passes, 101 doesn't.
        if (width <= box.width && height <= box.height) return true;
        std::cout << page.where << ": " << width << " x " << height << " in " << box.width << " x "
                  << box.height << ": " << Language::TranslateText(page.text) << "\n";
        return false;
    }

    // Stands before rules_, whose constructor is given it: members are made in the order of their
    // declaration.
    vadrin::tables::Mistakes mistakes_;
    vadrin::tables::Rules rules_;
};

}  // namespace

int main(int count, char** arguments) {
    // The paths, "game" among them, are relative, so the tool has to be started in the folder that
    // holds tools, content and game.
    Fit fit(".");
    int failed = fit.Run("text_fit", {arguments + 1, arguments + count});
    // A failure of Run goes out as it is; otherwise the exit code is 1 when something was found
    // and 0 when not.
    return failed != 0 ? failed : fit.found > 0;
}
