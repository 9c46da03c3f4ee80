/*
 * Fills the game's tables from the text files of an archive. LoadTables goes through the files in
 * a fixed order and reports progress between them. Files of records separated by bars are kept as
 * strings or, for the news, split into parallel arrays; files with a row per line go through Load,
 * which places each row at its id. A missing file throws a TableException, and the tables read
 * before it have then already been replaced.
 */
#include "game/state/tables/data_tables.h"

#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/storage/jar_inflater.h"
#include "game/state/tables/table_line.h"

namespace vadrin::main {

Array<std::string> DataTables::talks_;

namespace {

constexpr int HIGHEST_ID = 32767;  // every id up to a row's takes memory

std::string ReadText(const JarInflater& archive, const std::string& file) {
    const Ref<InputStream> stream = archive.GetInputStream(file);
    if (!stream) throw TableException(file + " is missing");
    return StringUtil::GetString(StreamUtil::Read(*stream));
}

Array<std::string> ReadRecords(const JarInflater& archive, const std::string& file) {
    return StringUtil::Split(ReadText(archive, file), "|");
}

/// Gives the lines of the file. Of two rows with the same id the later one counts.
template <class Row>
Array<std::string> Load(Table<Row>& table, const JarInflater& archive, const std::string& file) {
    const Array<std::string> lines = StringUtil::LoadStringArray(archive, file);
    if (lines.IsNone()) throw TableException(file + " is missing");
    std::vector<std::unique_ptr<Row>> rows;
    for (int i = 0; i < lines.Length(); ++i) {
        At(file + ": line " + std::to_string(i + 1), [&] {
            std::unique_ptr<Row> row = MakeRow<Row>(i, lines[i]);
            // Must come before the cast, which would turn a negative id into a huge size for the
            // resize below.
            if (row->id_ < 0 || row->id_ > HIGHEST_ID)
                throw TableException("id " + std::to_string(row->id_));
            const auto id = static_cast<size_t>(row->id_);
            // Grows the list just far enough and leaves null in the gaps: ids 0 and 5 alone make
            // six entries, of which 1 to 4 are null.
            if (rows.size() <= id) rows.resize(id + 1);
            rows[id] = std::move(row);
        });
    }
    // The table is replaced only after all lines have been read, so an exception on the way leaves
    // the previous one as it was.
    table = Table<Row>(std::move(rows));
    return lines;
}

}  // namespace

void DataTables::LoadTables(const JarInflater& archive, const std::function<void()>& onStep) {
    auto step = [&] {
        // An empty function is allowed here; calling it without this test would throw
        // std::bad_function_call.
        if (onStep) onStep();
    };
    manualTexts_ = ReadRecords(archive, "manual.txt");
    step();
    talks_ = ReadRecords(archive, "talk.txt");
    step();
    LoadNews(archive);
    step();
    Load(eventData_, archive, "events.txt");
    step();
    eventMsgs_ = ReadRecords(archive, "evtmsgs.txt");
    step();
    EventData::LoadStringTable(ReadText(archive, "strtbl.txt"));
    step();

    const Array<std::string> people = Load(characters_, archive, "charas.txt");
    characterSource_ = Array<std::optional<std::string>>(people.Length());
    for (const Character& chara : characters_) {
        // Looks the source line up by id, so a person with FLAG_MAKE needs an id equal to the
        // position of the line, counted from 0. The others keep an empty optional.
        if (chara.Check(Character::FLAG_MAKE)) characterSource_[chara.id_] = people[chara.id_];
    }
    Load(chipModels_, archive, "chips.txt");
    step();

    Load(itemData_, archive, "items.txt");
    Load(territoryData_, archive, "territories.txt");
    Load(skillData_, archive, "skills.txt");
    Load(equipImageData_, archive, "equipImages.txt");
    Load(flightData_, archive, "flights.txt");
    Load(motionSetData_, archive, "motions.txt");
    Load(stageObjectData_, archive, "stageObjects.txt");
    Load(stageData_, archive, "stages.txt");
    Load(lordData_, archive, "lords.txt");
    Load(imperialData_, archive, "imperial.txt");
    At("world.txt",
       [&] { worldMapSource_ = TableLine::GetInt2Array(ReadText(archive, "world.txt")); });
    // The eighth and last step. The tables since the chips share it, so a progress display that
    // counts steps must change along with these calls.
    step();
}

void DataTables::LoadNews(const JarInflater& archive) {
    const Array<std::string> records = ReadRecords(archive, "news.txt");
    // Type, title and text of a record share its index, so all three arrays get the length of the
    // record list before any is filled.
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

}  // namespace vadrin::main
