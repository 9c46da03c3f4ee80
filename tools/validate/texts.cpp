// 13 texts: pages fit their places, tags are closed, and every text has its English.
#include "tools/tables/sheet.h"
#include "tools/validate/checks.h"

namespace vadrin::validate {

namespace {

// Widths in columns of six pixels: a Japanese sign takes two, a half-width one and a Latin letter one.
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

std::multiset<std::string> Placeholders(const std::string& text) {
    std::multiset<std::string> found;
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

    // `columns` and `lines` are the room of a page, in Latin letters; English letters take five pixels of six.
    void Page(const std::string& where, const std::string& text, int columns, int lines) {
        if (text.empty()) return;
        Fit(where, text, columns, lines);
        if (!TagsClosed(text)) Add(where, "a tag isn't closed: " + text);
        auto english = english_.find(text);
        if (english == english_.end()) return Add(where, "no English for \"" + text + "\"");
        Fit(where + " in English", english->second, columns * 6 / 5, lines);
        if (!TagsClosed(english->second)) Add(where, "a tag isn't closed: " + english->second);
        std::multiset<std::string> wanted = Placeholders(text),
                                   given = Placeholders(english->second);
        if (std::set<std::string>(wanted.begin(), wanted.end()) !=
            std::set<std::string>(given.begin(), given.end()))
            Add(where, "other placeholders in \"" + english->second + "\"");
    }

    void Source(const std::string& text) {
        if (!english_.contains(text)) Add("text.txt", "no English for \"" + text + "\"");
    }

    void Talks() {
        std::vector<std::string> strings = data_.Records("strtbl.txt", '\n');
        for (size_t i = 0; i < strings.size(); ++i)
            if (strings[i] != "-") Page("strtbl.txt line " + std::to_string(i), strings[i], 28, 4);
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
            for (size_t i = 3; i < parts.size(); ++i)
                if (!(parts[i].size() == 3 && parts[i][0] == '<')) Page(where, parts[i], 28, 4);
        }
    }

    void Others() {
        int number = 0;
        for (const std::string& record : data_.Records("news.txt", '|')) {
            std::string where = "news.txt record " + std::to_string(number++);
            std::vector<std::string> parts = tables::Split(record, '\t');
            if (parts.size() != 3) Add(where, "a number, a title and a text");
            else Page(where, parts[1], 24, 1), Page(where, parts[2], 24, 6);
        }
        number = 0;
        for (const std::string& record : data_.Records("evtmsgs.txt", '|')) {
            std::string where = "evtmsgs.txt record " + std::to_string(number++);
            for (const std::string& page : tables::Split(record, '\t')) {
                if (page.size() < 2 || page[0] < '0' || page[0] > '4' || page[1] != '&')
                    Add(where, "begins with a picture, 0 to 4");
                else Page(where, page.substr(2), 30, 3);
            }
        }
        std::vector<std::string> manual = data_.Records("manual.txt", '|');
        for (size_t i = 0; i < manual.size(); ++i)
            Page("manual.txt page " + std::to_string(i), manual[i], 24, 7);
    }

    // Names and descriptions have the room of their window; the texts of talks that of a talk.
    void Tables() {
        const std::map<std::string, int> room = {
            {"charas.txt name", 14},   {"charas.txt omit", 4},     {"chips.txt name", 16},
            {"chips.txt explain", 30}, {"items.txt name", 14},     {"items.txt explain", 30},
            {"skills.txt name", 11},   {"skills.txt explain", 25}, {"lords.txt name", 12},
            {"lords.txt fname", 12},   {"lords.txt gname", 13},    {"territories.txt name", 14}};
        for (const auto& [name, table] : data_.tables) {
            for (const Column& column : table.Columns()) {
                auto columns = room.find(name + " " + column.name);
                for (const Table::Row& row : table.Rows()) {
                    const std::string& text = table.Text(row, column.name);
                    if (column.type == "texts" && !text.empty())
                        for (const std::string& page : tables::Split(text, '|'))
                            Page(table.Where(row, column.name), page, 28, 4);
                    else if (columns != room.end())
                        Page(table.Where(row, column.name), text, columns->second, 1);
                }
            }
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
    texts.Talks();
    texts.Others();
    texts.Tables();
    for (const std::string& line : tables::Lines(tables::ReadFile(lists / "texts.tsv")))
        if (line.ends_with("\ttext.txt")) texts.Source(line.substr(0, line.find('\t')));
}

}  // namespace vadrin::validate
