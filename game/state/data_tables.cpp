/*
 * Fills the game's tables from text files in an archive. LoadTables runs through the files in a
 * fixed order and reports after each stage. Line tables go through Rows, which makes a row of each
 * line, and then get their places from the line order or from the rows' own ids. Longer texts are
 * read whole and cut into records at a bar. A missing file ends the loading with a TableException.
 */
#include "game/state/data_tables.h"

#include "framework/core/string_util.h"
#include "framework/storage/jar_inflater.h"
#include "game/state/table_line.h"

namespace vadrin::main {

namespace {

std::string WholeText(const JarInflater& archive, const std::string& file) {
    const Array<std::string> lines = StringUtil::LoadStringArray(archive, file);
    if (lines.IsNone()) throw TableException(file + " is missing");
    std::string text;
    for (const std::string& line : lines) text += line + '\n';
    // Drops the newline added after the last line, so that it does not end up in the last record.
    if (!text.empty()) text.pop_back();
    return text;
}

// The lines are joined before the cut, so a record may run over several of them: "a", "b|c"
// becomes "a\nb" and "c".
Array<std::string> Records(const JarInflater& archive, const std::string& file) {
    return StringUtil::Split(WholeText(archive, file), "|");
}

/// A row for each line; `make(number, line)` makes it.
template <class Row, class Make>
std::vector<std::unique_ptr<Row>> Rows(const JarInflater& archive, const std::string& file,
                                       Make make) {
    const Array<std::string> lines = StringUtil::LoadStringArray(archive, file);
    if (lines.IsNone()) throw TableException(file + " is missing");
    std::vector<std::unique_ptr<Row>> rows;
    for (int i = 0; i < lines.Length(); ++i) {
        // The place names lines from 1, as an editor does, while make gets the number from 0.
        At(file + ": line " + std::to_string(i + 1), [&] { rows.push_back(make(i, lines[i])); });
    }
    return rows;
}

/// A table whose rows lie in the order of its lines.
template <class Row>
void Load(Table<Row>& table, const JarInflater& archive, const std::string& file) {
    table = Table<Row>(Rows<Row>(archive, file, [](int no, const std::string& line) {
        return std::make_unique<Row>(no, line);
    }));
}

/// A table whose rows name their own id. Of two with the same id the later one counts.
template <class Row, class Make>
void LoadById(Table<Row>& table, const JarInflater& archive, const std::string& file, Make make) {
    // Places whose id no row names stay null.
    std::vector<std::unique_ptr<Row>> byId;
    for (std::unique_ptr<Row>& row : Rows<Row>(archive, file, make)) {
        // Must come before the cast, which would turn -1 into a huge index.
        if (row->id_ < 0) throw TableException(file + ": id " + std::to_string(row->id_));
        const auto id = static_cast<size_t>(row->id_);
        // An id of 7 in an empty table makes eight places, 0 to 7. Lower ids that come later find
        // theirs already there.
        if (byId.size() <= id) byId.resize(id + 1);
        byId[id] = std::move(row);
    }
    table = Table<Row>(std::move(byId));
}

// For rows whose constructor takes the line alone and finds the id in it.
template <class Row>
void LoadById(Table<Row>& table, const JarInflater& archive, const std::string& file) {
    LoadById(table, archive, file,
             [](int, const std::string& line) { return std::make_unique<Row>(line); });
}

}  // namespace

// Calls onStep eight times in a full run, once after each stage, not once for each file. A table
// that fails to load throws and leaves those before it filled.
void DataTables::LoadTables(const JarInflater& archive, const std::function<void()>& onStep) {
    // An empty function is allowed and reports nothing.
    auto step = [&] {
        if (onStep) onStep();
    };
    manualTexts_ = Records(archive, "manual.txt");
    step();
    talks_ = Records(archive, "talk.txt");
    step();
    LoadNews(archive);
    step();
    LoadById(eventData_, archive, "events.txt");
    step();
    eventMsgs_ = Records(archive, "evtmsgs.txt");
    step();
    EventData::LoadStringTable(WholeText(archive, "strtbl.txt"));
    step();

    Load(characters_, archive, "charas.txt");
    // Walks characters_, so that table has to be filled first.
    KeepCharacterSource(archive);
    LoadById(chipModels_, archive, "chips.txt",
             [](int no, const std::string& line) { return std::make_unique<ChipModel>(no, line); });
    step();

    Load(itemData_, archive, "items.txt");
    LoadById(territoryData_, archive, "territories.txt");
    Load(skillData_, archive, "skills.txt");
    Load(equipImageData_, archive, "equipImages.txt");
    Load(flightData_, archive, "flights.txt");
    LoadById(motionSetData_, archive, "motions.txt");
    LoadById(stageObjectData_, archive, "stageObjects.txt");
    Load(stageData_, archive, "stages.txt");
    Load(lordData_, archive, "lords.txt");
    Load(imperialData_, archive, "imperial.txt");
    At("world.txt",
       [&] { worldMapSource_ = TableLine::GetInt2Array(WholeText(archive, "world.txt")); });
    step();
}

// Keeps type, title and text in three arrays of the same length, so one index serves them all.
void DataTables::LoadNews(const JarInflater& archive) {
    const Array<std::string> records = Records(archive, "news.txt");
    newsTypes_ = Ints(records.Length());
    newsTitles_ = newsTexts_ = Array<std::string>(records.Length());
    for (int i = 0; i < records.Length(); ++i) {
        At("news.txt: record " + std::to_string(i), [&] {
            const TableLine record(records[i]);
            newsTypes_[i] = record.Int(0);
            newsTitles_[i] = record.Text(1);
            newsTexts_[i] = record.Text(2);
        });
    }
}

// Keeps the original line of each character with FLAG_MAKE; the other places stay empty. Row and
// line are matched by id_, which therefore has to equal the line number.
void DataTables::KeepCharacterSource(const JarInflater& archive) {
    const Array<std::string> lines = StringUtil::LoadStringArray(archive, "charas.txt");
    characterSource_ = Array<std::optional<std::string>>(lines.Length());
    for (const Character& chara : characters_) {
        if (chara.Check(Character::FLAG_MAKE)) characterSource_[chara.id_] = lines[chara.id_];
    }
}

}  // namespace vadrin::main
