// 13 texts: pages fit their places, tags are closed, and every text has its English.
#include "tools/tables/sheet.h"
#include "tools/validate/checks.h"
#include "tools/validate/pages.h"

namespace vadrin::validate {

namespace {

// Widths in columns of half a sign: a Japanese sign takes two, a half-width one and a Latin letter one.
int Width(std::string_view line) {
    int width = 0;
    for (size_t i = 0; i < line.size();) {
        unsigned char c = line[i];
        if (c == '<') {  // a tag or a placeholder
            size_t end = line.find('>', i);
            if (end != std::string_view::npos && std::isdigit(line[i + 1])) width += 6;
            i = end == std::string_view::npos ? line.size() : end + 1;
            continue;
        }
        size_t length = c < 0x80 ? 1 : c < 0xE0 ? 2 : c < 0xF0 ? 3 : 4;
        bool half = length == 3 && c == 0xEF &&
                    static_cast<unsigned char>(line[i + 1]) >= 0xBD;  // half-width kana
        width += length == 1 || half ? 1 : 2;
        i += length;
    }
    return width;
}

std::vector<std::string> BrokenLines(const std::string& text) {
    std::vector<std::string> lines(1);
    for (size_t i = 0; i < text.size();) {
        if (text.compare(i, 4, "<br>") == 0) lines.emplace_back(), i += 4;
        else lines.back() += text[i++];
    }
    return lines;
}

bool TagsClosed(const std::string& text) {
    std::vector<std::string> open;
    for (size_t at = 0; (at = text.find('<', at)) != std::string::npos; ++at) {
        size_t end = text.find('>', at);
        if (end == std::string::npos) return false;
        std::string tag = text.substr(at + 1, end - at - 1);
        if (tag.starts_with("/")) {
            if (open.empty() || open.back() != tag.substr(1)) return false;
            open.pop_back();
        } else if (tag.find('=') != std::string::npos) {
            open.push_back(tag.substr(0, tag.find('=')));
        }
    }
    return open.empty();
}

std::set<std::string> Placeholders(const std::string& text) {
    std::set<std::string> found;
    for (size_t at = 0; (at = text.find('<', at)) != std::string::npos; ++at)
        if (at + 2 < text.size() && std::isdigit(text[at + 1])) found.insert(text.substr(at, 3));
    return found;
}

class Texts {
public:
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

    // An estimate, with five English letters in four columns; text_fit measures the real ones.
    void Check(const Page& page) {
        const int letters = page.translated.Columns() * 5 / 4;
        Fit(page.where, page.text, page.japanese.Columns(), page.japanese.Lines());
        if (!TagsClosed(page.text)) Add(page.where, "a tag isn't closed: " + page.text);
        auto english = english_.find(page.text);
        if (english == english_.end())
            return Add(page.where, "no English for \"" + page.text + "\"");
        Fit(page.where + " in English", english->second, letters, page.translated.Lines());
        if (!TagsClosed(english->second)) Add(page.where, "a tag isn't closed: " + english->second);
        if (Placeholders(page.text) != Placeholders(english->second))
            Add(page.where, "other placeholders in \"" + english->second + "\"");
    }

    void Source(const std::string& text) {
        if (!english_.contains(text)) Add("text.txt", "no English for \"" + text + "\"");
    }

    void Records() {
        int number = 0;
        for (const std::string& record : data_.Records("talk.txt", '|')) {
            std::string where = "talk.txt record " + std::to_string(number++);
            std::vector<std::string> parts = tables::Split(record, '\t');
            if (parts.size() < 4) {
                Add(where, "speaker, kind, -1 and a page");
                continue;
            }
            bool ok = false;
            int speaker = tables::ToNumber(parts[0], ok), kind = tables::ToNumber(parts[1], ok);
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
            for (const std::string& page : tables::Split(record, '\t'))
                if (page.size() < 2 || page[0] < '0' || page[0] > '4' || page[1] != '&')
                    Add("evtmsgs.txt record " + std::to_string(number),
                        "begins with a picture, 0 to 4");
            ++number;
        }
    }

private:
    void Add(const std::string& where, const std::string& reason) {
        findings_.Add(13, where, reason);
    }
    void Fit(const std::string& where, const std::string& text, int columns, int lines) {
        std::vector<std::string> broken = BrokenLines(text);
        if (std::ssize(broken) > lines)
            Add(where, std::to_string(broken.size()) + " lines, room for " + std::to_string(lines) +
                           ": " + text);
        for (const std::string& line : broken)
            if (int width = Width(line); width > columns)
                Add(where, "\"" + line + "\" is " + std::to_string(width) + " wide, room for " +
                               std::to_string(columns));
    }

    const Data& data_;
    Findings& findings_;
    std::map<std::string, std::string> english_;
};

}  // namespace

void CheckTexts(const Data& data, const std::filesystem::path& lists, Findings& findings) {
    Texts texts(data, findings);
    texts.Records();
    for (const Page& page : AllPages(data)) texts.Check(page);
    for (const std::string& line : tables::Lines(tables::ReadFile(lists / "texts.tsv")))
        if (line.ends_with("\ttext.txt")) texts.Source(line.substr(0, line.find('\t')));
}

}  // namespace vadrin::validate
