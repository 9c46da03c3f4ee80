/*
 * Gathers texts of the data set that windows show, each with the place to name in findings and the
 * boxes it has to fit, one for the text as it is and one for a translation. AllPages first goes
 * through the files of records, each with its own separator and rule for which parts are texts.
 * Then it goes through the tables, where the name or the type of a column decides the box. Nothing
 * is measured here.
 */
#include "tools/validate/pages.h"

namespace vadrin::validate {

namespace {

constexpr TextBox TALK = {172, 60, 4}, NEWS = {146, 106, 6}, NEWS_TITLE = {146, 12, 0},
                  MESSAGE = {182, 44, 4}, MANUAL = {146, 124, 6}, SHORT_NAME = {24, 12, 0, 10};
constexpr TextBox TRANSLATED_MANUAL = {186, 124, 8, 10};  // its window is wider
constexpr TextBox TRANSLATED_SHORT_NAME = {45, 12, 0, 10};  // lists shrink it a little

// Columns of tables that stand in one line of a window.
const std::map<std::string, int> LINES = {
    {"charas.txt name", 84},     {"chips.txt name", 100},     {"chips.txt explain", 185},
    {"items.txt name", 84},      {"items.txt explain", 185},  {"skills.txt name", 70},
    {"skills.txt explain", 150}, {"lords.txt name", 75},      {"lords.txt fname", 75},
    {"lords.txt gname", 81},     {"territories.txt name", 84}};

}  // namespace

std::vector<Page> AllPages(const Data& data) {
    std::vector<Page> pages;
    // For texts whose box stays the same in a translation. Empty ones are dropped, as there is
    // nothing to fit.
    auto add = [&](const std::string& where, const std::string& text, const TextBox& box) {
        if (!text.empty()) pages.push_back({where, text, box, box});
    };
    auto records = [&](const char* file, char separator, auto read) {
        // Counts from 0 and includes the records that `read` passes over, so the number fits the
        // place in the file.
        int number = 0;
        for (const std::string& record : data.Records(file, separator))
            read(std::string(file) + " record " + std::to_string(number++),
                 tables::Split(record, '\t'));
    };
    records("strtbl.txt", '\n',
            [&](const std::string& where, const std::vector<std::string>& parts) {
                // A lone "-" stands for a record without a text.
                if (parts[0] != "-") add(where, parts[0], TALK);
            });
    records("talk.txt", '|', [&](const std::string& where, const std::vector<std::string>& parts) {
        // The first three parts are no texts. A part of three bytes that begins with "<" is left
        // out as well.
        for (size_t i = 3; i < parts.size(); ++i)
            if (parts[i].size() != 3 || parts[i][0] != '<') add(where, parts[i], TALK);
    });
    records("news.txt", '|', [&](const std::string& where, const std::vector<std::string>& parts) {
        if (parts.size() == 3) add(where, parts[1], NEWS_TITLE), add(where, parts[2], NEWS);
    });
    records("evtmsgs.txt", '|',
            [&](const std::string& where, const std::vector<std::string>& parts) {
                // The first two bytes of a page aren't shown, so "12Hello" is measured as "Hello";
                // a page of two bytes or fewer has no text.
                for (const std::string& page : parts)
                    if (page.size() > 2) add(where, page.substr(2), MESSAGE);
            });
    records("manual.txt", '|',
            [&](const std::string& where, const std::vector<std::string>& parts) {
                // Pushed directly, since `add` would give both boxes the same size.
                pages.push_back({where, parts[0], MANUAL, TRANSLATED_MANUAL});
            });
    for (const auto& [name, table] : data.tables) {
        for (const Column& column : table.Columns()) {
            // The key is the file and the column with a space between them. A column found here
            // counts as one line, whatever its type says.
            auto line = LINES.find(name + " " + column.name);
            for (const Table::Row& row : table.Rows()) {
                const std::string& text = table.Text(row, column.name);
                if (line != LINES.end())
                    add(table.Where(row, column.name), text, {.width = line->second});
                else if (name == "charas.txt" && column.name == "omit")
                    pages.push_back(
                        {table.Where(row, column.name), text, SHORT_NAME, TRANSLATED_SHORT_NAME});
                else if (column.type == "texts")
                    for (const std::string& page : tables::Split(text, '|'))
                        add(table.Where(row, column.name), page, TALK);
            }
        }
    }
    return pages;
}

}  // namespace vadrin::validate
