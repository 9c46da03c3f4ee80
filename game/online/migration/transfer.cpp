/*
 * Gathers, packs, checks and stores the two records that make up a move, and handles the copy of
 * its code on the account server. OfThisDevice and Pack serve the sender, Unpack and Install the
 * receiver. Unpack refuses unfit data before storage is touched, and Install lets EnterForeignGame
 * call Write, which puts the old game back if a step fails. Both account requests go through
 * AskAccountServer, where an empty reply stands for a missing account as well as a failed
 * connection.
 */
#include "game/online/migration/transfer.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/online/tovan_account.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/record_store.h"
#include "game/online/foreign_game.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/state/saves/save_record.h"

namespace vadrin::online {

namespace {

SaveRecord Travelling() { return {0, false}; }

Property Parse(const Bytes& record) {
    Property parsed;
    parsed.Load(record);
    return parsed;
}

/// Any record parses as a system save, so its shape has to tell.
bool IsSystemSave(const Property& save) {
    constexpr int LOUDEST = 5;
    const auto isVolume = [&](int slot) {
        return save.ints[slot] >= 0 && save.ints[slot] <= LOUDEST;
    };
    // The lengths come first, so that a short record is refused before the volume slots are read.
    return save.pros.Length() == 0 && save.ints.Length() > AppData::SYSSAVEI_SAVE1_DATE &&
           save.strs.Length() > AppData::SYSSAVES_SAVE1_NAME &&
           isVolume(AppData::SYSSAVEI_BGM_LEVEL) && isVolume(AppData::SYSSAVEI_SE_LEVEL);
}

SaveRecord::Summary Summarize(const Property& game) {
    const Ints& ints = game.ints;
    // A slot n needs a length of at least n + 1, hence <=. One test covers all three numbers as
    // long as SAVEI_WEEK is the highest of their slots.
    if (ints.Length() <= AppData::SAVEI_WEEK || game.strs.Length() <= AppData::SAVES_NAME ||
        game.lngs.Length() <= AppData::SAVEL_MONEY)
        throw IllegalFileException("no game");
    return {ints[AppData::SAVEI_YEAR], ints[AppData::SAVEI_MONTH], ints[AppData::SAVEI_WEEK],
            game.strs[AppData::SAVES_NAME].value_or(""), game.lngs[AppData::SAVEL_MONEY]};
}

Bytes AskAccountServer(const std::string& query) {
    const std::string id = TovanAccount::UserObjectId();
    if (id.empty()) return {};
    Bytes reply;
    // A failed connection ends here and leaves reply empty, so callers need no handling of their
    // own.
    PassOver([&] {
        reply = TovanBase::Connect(
            Config::TOVAN_ACOUNT_SERVER + "external_tovangame/tovangame_migration.php" + query,
            Body(Bytes(id.begin(), id.end())));
    });
    return reply;
}

}  // namespace

Transfer Transfer::OfThisDevice() {
    Transfer own{RecordStore::ReadRecord(AppData::RS_SYSTEM, AppData::RSSYS_SYSSAVE),
                 Travelling().Read(),
                 {}};
    // An empty slot is refused before parsing, with a message of its own.
    if (own.game.empty()) throw IllegalFileException("no game to send");
    own.village = Summarize(Parse(own.game));
    return own;
}

// The order, system save and then game, is the format: Unpack tells the blocks apart by position
// alone.
Bytes Transfer::Pack() const {
    OutputStream os;
    StreamUtil::Write(os, system, true);
    StreamUtil::Write(os, game, true);
    return std::move(os).ToByteArray();
}

// The try spans the whole body, so that a broken stream and an unreadable record both reach the
// caller as IllegalFileException.
Transfer Transfer::Unpack(const Bytes& payload) try {
    ByteArrayInputStream is(payload);
    Array<Bytes> blocks(2);
    for (Bytes& block : blocks) block = StreamUtil::Read(is, true).value_or(Bytes());
    if (!IsSystemSave(Parse(blocks[0]))) throw IllegalFileException("no system save");
    // The game is parsed here for its summary, which also refuses a damaged one before the player
    // is asked anything.
    return {blocks[0], blocks[1], Summarize(Parse(blocks[1]))};
} catch (const Exception& error) { throw IllegalFileException(error.Message()); }

void Transfer::Install() const {
    AppData& app = Game();
    // Read before the game is entered, because save_ is set by the time Write runs and would no
    // longer tell.
    const bool wasPlaying = app.save_ != nullptr;
    // If this throws, the lines below are skipped and no change to the title takes place.
    EnterForeignGame(game, [this] { Write(); });
    if (wasPlaying) FormManager::GetInstance()->ChangeCurrentForm(app.frmTitle_);
    app.EndSession();    // which reads the new system save
    app.BeginSession();  // for the title, which shows people out of the tables
    app.ResetRows();
    app.EndSession();
}

/// Both records or none.
void Transfer::Write() const {
    AppData& app = Game();
    Bytes replaced;
    PassOver([&] { replaced = Travelling().Read(); });  // it may be damaged
    Travelling().Write(game);
    try {
        // A copy, since the system save is replaced in the next lines while the other slots'
        // summaries still have to come from the old one.
        const Property own = *app.sysSave_;
        app.InitSystemSaveData();
        app.sysSave_->Load(system);
        for (const SaveRecord& record : SaveRecord::All()) record.CopySummary(own);
        // Must follow the loop, which has just given this slot the old summary too. It reads
        // app.save_, so the arrived game has to be loaded by now.
        Travelling().SetSummary(*app.save_);
        app.sysSave_->ints[AppData::SYSSAVEI_CURRENT_SAVE] = 0;  // the title begins with it
        Travelling().MarkLatest();
        // Comes last: should it or a step before it throw, putting the old game record back
        // restores the pair.
        RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SYSSAVE,
                                 app.sysSave_->ToByteArray());
    } catch (const std::exception&) {
        Travelling().Write(replaced);
        // Passed on so that Install stops as well and the form learns of the failure.
        throw;
    }
}

bool Transfer::IsDataCode(const std::string& code) {
    // The wide blank takes several bytes in UTF-8 and is searched for as a string. The other bytes
    // are compared unsigned, because as negative chars those of non-ASCII signs would count as
    // below a blank. "AB12" passes, "AB 12" does not.
    return !code.empty() && code.find("\u3000") == std::string::npos &&
           std::ranges::none_of(code, [](unsigned char sign) { return sign <= ' '; });
}

// ---- The account's copy

bool TovanAccountConnect::SendTovanAccountMigData(const std::string& code) {
    // Any non-empty reply counts as success; its content is not looked at.
    return !AskAccountServer(TovanBase::MakeQuery("mode", "start") +
                             TovanBase::MakeQuery("pw", code))
                .empty();
}

std::optional<TovanAccountConnect::Copy> TovanAccountConnect::GetTovanAccountMigData() {
    const Bytes reply = AskAccountServer(TovanBase::MakeQuery("mode", "read"));
    const Array<std::string> fields = StringUtil::Split(StringUtil::GetString(reply), ",");
    // An empty reply has no three fields either, so a failed request also ends here.
    if (fields.Length() != 3) return std::nullopt;  // an account without a code answers "-99"
    return Copy{fields[0], fields[1], fields[2]};
}

}  // namespace vadrin::online
