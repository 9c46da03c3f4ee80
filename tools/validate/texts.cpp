// Texts: tags are closed, placeholders are kept, and every page has its English. text_fit measures them.
#include "tools/tables/sheet.h"
#include "tools/validate/checks.h"
#include "tools/validate/pages.h"

namespace vadrin::validate {

namespace {

// Keeps a stack of open tags, so they must close in reverse order. "<c=1>red</c>" pushes "c" at
// the '=' and pops it at the slash; a tag with neither, such as "<0>", opens nothing.
bool TagsClosed(const std::string& text) {
    std::vector<std::string> open;
    for (size_t at = 0; (at = text.find('<', at)) != std::string::npos; ++at) {
        size_t end = text.find('>', at);
        if (end == std::string::npos) return false;
        std::string tag = text.substr(at + 1, end - at - 1);
        if (tag.starts_with("/")) {
            // Fails on a closing tag with nothing open, or with another tag opened last.
            if (open.empty() || open.back() != tag.substr(1)) return false;
            open.pop_back();
        } else if (tag.find('=') != std::string::npos) {
            open.push_back(tag.substr(0, tag.find('=')));
        }
    }
    return open.empty();
}

// Collects three characters from each '<' with a digit behind it, "<0>" for example. As a set it
// ignores order and repetition, so a translation may move a placeholder or use it twice.
std::set<std::string> Placeholders(const std::string& text) {
    std::set<std::string> found;
    for (size_t at = 0; (at = text.find('<', at)) != std::string::npos; ++at)
        if (at + 2 < text.size() && std::isdigit(text[at + 1])) found.insert(text.substr(at, 3));
    return found;
}

class Texts {
public:
    // Maps each original to its English, split at the first tab; further tabs stay in the
    // translation, and a later line with the same original wins. Without the file the map stays
    // empty, and Check then reports every page it is given.
    Texts(const Data& data, Findings& findings) : data_(data), findings_(findings) {
        const std::string* english = data.File("English.lproj/xls.dat", "text.txt");
        if (!english) return;
        for (const std::string& line : tables::Lines(*english)) {
            size_t tab = line.find('\t');
            if (tab == std::string::npos)
                Add("text.txt", "\"" + line + "\" has no translation cell");
            else english_[line.substr(0, tab)] = line.substr(tab + 1);
        }
    }

    // The page serves as the key exactly as it stands, so one different space is enough to miss
    // its English. The return on a miss is needed, as the tests after it read the translation.
    void Check(const Page& page) {
        if (!TagsClosed(page.text)) Add(page.where, "a tag isn't closed: " + page.text);
        auto english = english_.find(page.text);
        if (english == english_.end())
            return Add(page.where, "no English for \"" + page.text + "\"");
        if (!TagsClosed(english->second)) Add(page.where, "a tag isn't closed: " + english->second);
        if (Placeholders(page.text) != Placeholders(english->second))
            Add(page.where, "other placeholders in \"" + english->second + "\"");
    }

    void Records() {
        int number = 0;
        for (const std::string& record : data_.Records("talk.txt", '|')) {
            // Counts up before the test of the shape, so the numbers stay right when a short
            // record is skipped. They begin at 0.
            std::string where = "talk.txt record " + std::to_string(number++);
            std::vector<std::string> parts = tables::Split(record, '\t');
            if (parts.size() < 4) {
                Add(where, "speaker, kind, -1 and a page");
                continue;
            }
            bool ok = false;
            int speaker = tables::ToNumber(parts[0], ok), kind = tables::ToNumber(parts[1], ok);
            // A speaker of -1 is allowed and stands for no row of charas.txt.
            if (speaker != -1 && !data_["charas.txt"].Has(speaker)) Add(where, "nobody speaks");
            if (kind < 0 || kind > 4) Add(where, "no kind " + parts[1]);
            if (parts[2] != "-1") Add(where, "the third field is always -1");
        }
        number = 0;
        for (const std::string& record : data_.Records("news.txt", '|')) {
            if (tables::Split(record, '\t').size() != 3)
                Add("news.txt record " + std::to_string(number), "a number, a title and a text");
            ++number;
        }
        number = 0;
        for (const std::string& record : data_.Records("evtmsgs.txt", '|')) {
            // Every page in a record needs its own beginning, a digit and '&', as in "3&Hello".
            // The test of the size comes first, so an empty page is reported and not indexed.
            for (const std::string& page : tables::Split(record, '\t'))
                if (page.size() < 2 || page[0] < '0' || page[0] > '4' || page[1] != '&')
                    Add("evtmsgs.txt record " + std::to_string(number),
                        "begins with a picture, 0 to 4");
            ++number;
        }
    }

private:
    void Add(const std::string& where, const std::string& reason) {
        findings_.Add("text", where, reason);
    }

    // Both are references, so the data and the findings must outlive this object.
    const Data& data_;
    Findings& findings_;
    std::map<std::string, std::string> english_;
};

}  // namespace

void CheckTexts(const Data& data, Findings& findings) {
    Texts texts(data, findings);
    texts.Records();
    for (const Page& page : AllPages(data)) texts.Check(page);
}

}  // namespace vadrin::validate
