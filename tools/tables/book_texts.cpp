// Talks, news, event messages and the manual: texts that are files of records in the strict form.
#include "tools/tables/book.h"

namespace vadrin::tables {

namespace {

bool HasPlaceholder(const std::string& text) {
    for (size_t i = 0; i + 2 < text.size(); ++i)
        if (text[i] == '<' && std::isdigit(text[i + 1]) && text[i + 2] == '>') return true;
    return false;
}

}  // namespace

std::string Book::Required(const Entry& entry, const std::string& column) {
    std::string text = entry.row->Get(column);
    if (text.empty()) mistakes_.Add(entry.sheet->At(*entry.row, column), "must not be empty");
    return text;
}

int Book::OneNumber(const Entry& entry, const std::string& column, const std::string& set,
                    const std::string& refers, const std::string& usual) {
    std::string cell = entry.row->Get(column);
    try {
        return std::stoi(
            cells_.Write({column, "int", "", refers, "", set}, cell.empty() ? usual : cell));
    } catch (const Mistake& mistake) {
        mistakes_.Add(entry.sheet->At(*entry.row, column), mistake.what());
        return 0;
    }
}

// The game fills "<0>" before it looks for the translation, so a page with a name in it would never find one.
// Such a page goes into the string table, which is translated first, and the talk shows it as its own "<0>".
std::string Book::WriteTalks() {
    std::vector<std::string> records;
    for (const Entry& entry : entries_["talks"]) {
        std::vector<std::string> record = {
            std::to_string(OneNumber(entry, "who", "none", "charas.id", "none")),
            std::to_string(OneNumber(entry, "kind", "talk", "", "plain")), "-1"};
        std::vector<int>& strings = cells_.talkStrings[entry.id];
        for (const std::string& page : Pages(Required(entry, "ja"))) {
            if (HasPlaceholder(page)) {
                record.push_back("<" + std::to_string(strings.size()) + ">");
                strings.push_back(static_cast<int>(strings_.size()));
                strings_.push_back(page);
            } else {
                record.push_back(page);
            }
        }
        Translate(entry, "ja");
        records.push_back(Join(record, "\t"));
    }
    if (strings_.empty()) strings_.push_back("-");
    return Join(records, "|");
}

// The game shows the text of a page alone, so the title stands above it there, too.
std::string Book::WriteNews() {
    std::vector<std::string> records;
    auto page = [](const std::string& title, const std::string& text) {
        return Markup("[" + title + "]/" + text);
    };
    for (const Entry& entry : entries_["news"]) {
        std::string title = Required(entry, "title");
        std::string japanese = page(title, Required(entry, "ja"));
        records.push_back("0\t" + Markup(title) + "\t" + japanese);
        Translate(entry, "title");
        if (std::string text = entry.row->Get("en"); !text.empty())
            english_.Add(japanese, page(entry.row->Get("title.en"), text),
                         entry.sheet->At(*entry.row, "en"), mistakes_);
    }
    return Join(records, "|");
}

std::string Book::WriteMessages() {
    std::vector<std::string> records;
    for (const Entry& entry : entries_["messages"]) {
        std::string picture =
            std::to_string(OneNumber(entry, "picture", "event_picture", "", "happy"));
        std::vector<std::string> pages;
        for (const std::string& page : Pages(Required(entry, "ja"))) {
            if (HasPlaceholder(page) || page.find('&') != std::string::npos)
                mistakes_.Add(entry.sheet->At(*entry.row, "ja"),
                              "\"<0>\" and \"&\" can't stand here");
            pages.push_back(picture + "&" + page);
        }
        Translate(entry, "ja");
        records.push_back(Join(pages, "\t"));
    }
    return Join(records, "|");
}

std::string Book::WriteManual() {
    std::vector<std::string> pages;
    for (const Entry& entry : entries_["manual"]) {
        pages.push_back(Markup(Required(entry, "ja")));
        Translate(entry, "ja");
    }
    return Join(pages, "|");
}

std::string Book::WritePairs(const std::string& table) {
    std::vector<std::string> lines;
    for (const Entry& entry : entries_[table])
        lines.push_back(Required(entry, "ja") + "\t" + Required(entry, "en"));
    return Join(lines, "\n");
}

// A motion set is written for the ten kinds of figures from five lists "frames: ticks a frame": people standing,
// with the weapon drawn (where that differs), kneeling and riding; animals.
std::string Book::WriteMotions(const Entry& entry) const {
    static const char* const FILES[] = {"b_hand_r",  "b_sword_r",  "b_spear_r", "b_bow_r",
                                        "b_gun_r",   "b_animal_r", "b_dog_r",   "b_frog_r",
                                        "b_horse_r", "b_bird_r"};
    constexpr int PEOPLE = 5;
    auto posture = [&](const std::string& column, const std::string& usual) {
        std::string cell = entry.row->Get(column);
        std::vector<std::string> parts = Split(cell.empty() ? usual : cell, ':');
        bool ok = false;
        if (parts.size() == 2) ToNumber(parts[1], ok);
        if (!ok)
            mistakes_.Add(entry.sheet->At(*entry.row, column),
                          "expected is a list like \"16 17: 4\"");
        return parts.back() + "#" + Join(Words(parts[0]), "&");
    };
    std::vector<std::string> cells;
    for (int type = 0; type < 10; ++type) {
        std::string head = std::to_string(type) + "#" + FILES[type] + "#0#";
        if (type >= PEOPLE) {
            std::string animals = posture("animals", "");
            cells.push_back(head + "0#" + animals + "#" + animals + "#" + animals);
            continue;
        }
        std::string rest = "#" + posture("kneeling", "32: 5") + "#" + posture("riding", "");
        cells.push_back(head + "0#" + posture("standing", "") + rest);
        if (!entry.row->Get("drawn").empty())
            cells.push_back(head + "2#" + posture("drawn", "") + rest);
    }
    return Join(cells, "\t");
}

}  // namespace vadrin::tables
