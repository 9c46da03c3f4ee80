#include "game/startup/support/save_parcel.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/stream_util.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/record_store.h"
#include "framework/storage/scratch_pad.h"
#include "game/state/app_data.h"

namespace vadrin::form {

namespace {

constexpr std::string_view MARK = "save";
constexpr int KIND_AT = 6;  // behind the mark, the format and the kind of phone

RecordStore Saves() { return RecordStore::OpenRecordStore(AppData::RS_SYSTEM); }

/// How many scratch pads make up a parcel of this kind: the oldest phones keep their saves in the first.
int PadsOf(int kind) {
    if (kind == SaveParcel::SCRATCH_PADS) return 2;
    return kind == SaveParcel::ALL_RECORDS && Config::APPLI_TYPE == Config::APPLITYPE_DOCOMO;
}

/// The scratch pads or records of a parcel; none for one that can't be read.
std::vector<std::optional<Bytes>> BlocksOf(int kind) {
    std::vector<std::optional<Bytes>> blocks;
    for (int pad = 0; pad < PadsOf(kind); ++pad)
        blocks.push_back(ScratchPad::ReadByteArray(pad, 0, ScratchPad::GetSPSize(pad)));
    if (!blocks.empty()) return blocks;
    if (kind >= 0) return {SaveParcel::RecordOf(kind).Read()};
    blocks.resize(Saves().GetNumRecords());
    for (int n = 0; n < std::ssize(blocks); ++n)
        PassOver([&] { blocks[n] = Saves().ReadRecord(n); });
    return blocks;
}

std::string WordFor(int kind) {
    if (kind < 0) return kind == SaveParcel::SCRATCH_PADS ? "all" : "system";
    return (kind >= SaveParcel::AUTOMATIC ? "auto" : "save") +
           std::to_string(kind % SaveParcel::AUTOMATIC + 1);
}

/// A received game that has been looked at, and the record that it is for.
class Arrival {
public:
    /// Throws for bytes that are no saved game. None at all are an empty slot.
    Arrival(SaveRecord record, Bytes bytes)
        : record_(record),
          bytes_(std::move(bytes)),
          game_({}, AppData::defSaveI_, AppData::defSaveL_, AppData::defSaveS_,
                AppData::defSaveB_) {
        if (bytes_.empty()) return;
        game_.Load(bytes_);
        const std::optional<Bytes>& map = game_.bins[AppData::SAVEB_MAP];
        if (!map || map->empty()) throw IllegalFileException("a saved game without a village");
    }

    void Write() const {
        if (bytes_.empty()) return record_.Delete();
        record_.Write(bytes_);
        record_.SetSummary(game_);
    }

private:
    SaveRecord record_;
    Bytes bytes_;
    Property game_;
};

std::vector<Arrival> OneGame(const std::optional<Bytes>& block) {
    if (!block || block->empty()) throw IllegalFileException("a parcel without a game");
    return {Arrival(SaveParcel::RecordOf(0), *block)};
}

/// The system save stays this device's own, and so does a record that could not be read on the other.
std::vector<Arrival> AllGames(InputStream& in) {
    std::vector<Arrival> games;
    StreamUtil::Read(in, true);
    for (const SaveRecord& record : SaveRecord::All()) {
        if (auto block = StreamUtil::Read(in, true)) games.emplace_back(record, std::move(*block));
    }
    return games;
}

void StorePads(InputStream& in, int count) {
    std::vector<Bytes> pads;
    for (int pad = 0; pad < count; ++pad)
        pads.push_back(StreamUtil::Read(in, true).value_or(Bytes()));
    for (int pad = 0; pad < count; ++pad) ScratchPad::WriteByteArray(pad, 0, pads[pad]);
}

}  // namespace

int64_t SaveParcel::SizeOf(int kind) {
    int64_t size = 0;
    PassOver([&] {
        for (const std::optional<Bytes>& block : BlocksOf(kind))
            size += block ? std::ssize(*block) : 0;
    });
    return size;
}

SaveParcel SaveParcel::Pack(int kind) {
    const AppData& game = Game();
    std::string info = "dev=" + game.platform_ + "\nver=" + std::to_string(AppData::APPLI_VERSION) +
                       "\nerr=" + game.sysSave_->strs[AppData::SYSSAVES_ERROR].value_or("") + "\n" +
                       WordFor(kind);
    std::vector<std::optional<Bytes>> blocks;
    try {
        blocks = BlocksOf(kind);
    } catch (const Exception& error) {
        info += "\nfailed-read[" + TypeNameOf(error) + ": " + error.what() + "]";
        kind = ALL_RECORDS;
        PassOver([&] { blocks = BlocksOf(kind); });
    }
    OutputStream out;
    out.Write(StringEx::GetBytes(std::string(MARK) + "0"));
    StreamUtil::WriteByte(out, Config::APPLI_TYPE);
    StreamUtil::WriteByte(out, kind);
    for (const std::optional<Bytes>& block : blocks) StreamUtil::Write(out, block, true);
    return {info, std::move(out).ToByteArray()};
}

void SaveParcel::Store(const Bytes& received) {
    std::vector<Arrival> games;
    if (received.size() > KIND_AT && std::equal(MARK.begin(), MARK.end(), received.begin())) {
        ByteArrayInputStream in(received);
        in.Skip(KIND_AT);
        const int kind = StreamUtil::ReadByte(in);
        if (PadsOf(kind) > 0) return StorePads(in, PadsOf(kind));
        if (kind < ALL_RECORDS) throw IllegalFileException("an unknown kind of parcel");
        games = kind == ALL_RECORDS ? AllGames(in) : OneGame(StreamUtil::Read(in, true));
    } else {
        games = OneGame(received);
    }
    for (const Arrival& game : games) game.Write();
    Game().TrySaveSystem();
}

}  // namespace vadrin::form
