// text_fit [--assets FOLDER] [--lang en-US]: lays out every text of the data set with the game's own text code and
// fonts, and names those that are wider or higher than their place.
#include <iostream>

#include "framework/media/image.h"
#include "framework/text/language.h"
#include "framework/text/text_layout.h"
#include "host/host.h"
#include "tools/tables/rules.h"
#include "tools/validate/pages.h"

namespace {

using namespace tovan::orrin;
using vadrin::validate::Page;

class Fit final : public host::App {
public:
    explicit Fit(const std::filesystem::path& source)
        : rules_(source / "tools/tables", source / "content/pictures.tsv", mistakes_) {}

    void create() override {}
    void start() override {
        Language::Connect();
        Language::LoadTranslateTable();
        std::optional<host::Bytes> bytes = host::get().files->asset("xls.dat");
        if (!bytes) throw std::runtime_error("xls.dat is missing");
        vadrin::validate::Files files;
        files["xls.dat"] =
            vadrin::validate::ReadArchive({reinterpret_cast<char*>(bytes->data()), bytes->size()});
        vadrin::validate::Data data(std::move(files), rules_, {});
        std::vector<Page> pages = AllPages(data);
        int wrong = 0;
        for (const Page& page : pages) wrong += !Fits(page);
        std::cout << pages.size() << " texts in " << Language::GetLanguageCode() << ", " << wrong
                  << " too large\n";
        found = wrong;
        host::get().window->quit();
    }
    void frame() override {}
    void paint() override {}
    void quit() override {}
    void lateFrame() override {}
    void passes() override {}
    void touch() override {}
    void endFrame() override {}
    void pause(bool) override {}
    void focus(bool) override {}
    int drain() override { return 0; }

    int found = 0;

private:
    static bool Fits(const Page& page) {
        TextLayout layout(false, true);
        layout.SetLineSpace(page.spacing);
        layout.SetText(page.text);
        int width = layout.GetTextWidth(), height = layout.GetHeight();
        if (width <= page.width && height <= page.height) return true;
        std::cout << page.where << ": " << width << " x " << height << " in " << page.width << " x "
                  << page.height << ": " << Language::TranslateText(page.text) << "\n";
        return false;
    }

    vadrin::tables::Mistakes mistakes_;
    vadrin::tables::Rules rules_;
};

}  // namespace

int main(int count, char** arguments) {
    const std::string scratch = (std::filesystem::temp_directory_path() / "text_fit").string();
    std::vector<std::string> options{"text_fit", "--headless", "--data", scratch};
    options.insert(options.end(), arguments + 1, arguments + count);
    std::vector<char*> given;
    for (std::string& option : options) given.push_back(option.data());
    Fit fit(".");
    int failed = host::run(fit, static_cast<int>(given.size()), given.data());
    return failed != 0 ? failed : fit.found > 0;
}
