#include "game/online/migration/transfer.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/online/client/pass_over.h"
#include "framework/online/tovan_account.h"
#include "framework/online/tovan_base.h"
#include "framework/storage/record_store.h"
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
    return save.pros.Length() == 0 && save.ints.Length() > AppData::SYSSAVEI_SAVE1_DATE &&
           save.strs.Length() > AppData::SYSSAVES_SAVE1_NAME &&
           isVolume(AppData::SYSSAVEI_BGM_LEVEL) && isVolume(AppData::SYSSAVEI_SE_LEVEL);
}

/// No game is in play afterwards, and the tables are as the title needs them.
Property LoadOnTrial(AppData& game, const Bytes& record) {
    const auto tidyUp = [&game] {
        game.BeginSession();
        game.ResetRows();
        game.EndSession();
    };
    try {
        game.VisitGame(record);
    } catch (...) {
        tidyUp();
        throw;
    }
    Property loaded = *game.save_;
    tidyUp();
    return loaded;
}

Bytes AskAccountServer(const std::string& query) {
    const std::string id = TovanAccount::UserObjectId();
    if (id.empty()) return {};
    Bytes reply;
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
                 Travelling().Read()};
    if (own.game.empty()) throw IllegalFileException("no game to send");
    return own;
}

Bytes Transfer::Pack() const {
    OutputStream os;
    StreamUtil::Write(os, system, true);
    StreamUtil::Write(os, game, true);
    return std::move(os).ToByteArray();
}

Transfer Transfer::Unpack(const Bytes& payload) try {
    ByteArrayInputStream is(payload);
    Array<Bytes> blocks(2);
    for (Bytes& block : blocks) block = StreamUtil::Read(is, true).value_or(Bytes());
    if (!IsSystemSave(Parse(blocks[0]))) throw IllegalFileException("no system save");
    Parse(blocks[1]);
    return {blocks[0], blocks[1]};
} catch (const Exception& error) { throw IllegalFileException(error.Message()); }

void Transfer::Install() const {
    AppData& app = Game();
    if (app.save_) {
        app.SaveGame(true);
        FormManager::GetInstance()->ChangeCurrentForm(app.frmTitle_);
        app.EndSession();
    }
    const Property village = LoadOnTrial(app, game);
    Travelling().Write(game);

    const Ref<Property> own = app.sysSave_;
    app.InitSystemSaveData();
    app.sysSave_->Load(system);
    app.FitMetCharacters();  // the title reads them before the restart, and the sender may be older
    for (const SaveRecord& record : SaveRecord::All()) record.CopySummary(*own);
    Travelling().SetSummary(village);
    app.SaveSystem();
}

bool Transfer::IsDataCode(const std::string& code) {
    return !code.empty() && code.find("\u3000") == std::string::npos &&
           std::ranges::none_of(code, [](unsigned char sign) { return sign <= ' '; });
}

// ---- The account's copy

bool TovanAccountConnect::SendTovanAccountMigData(const std::string& code) {
    return !AskAccountServer(TovanBase::MakeQuery("mode", "start") +
                             TovanBase::MakeQuery("pw", code))
                .empty();
}

std::optional<TovanAccountConnect::Copy> TovanAccountConnect::GetTovanAccountMigData() {
    const Bytes reply = AskAccountServer(TovanBase::MakeQuery("mode", "read"));
    const Array<std::string> fields = StringUtil::Split(StringUtil::GetString(reply), ",");
    if (fields.Length() != 3) return std::nullopt;  // an account without a code answers "-99"
    return Copy{fields[0], fields[1], fields[2]};
}

}  // namespace vadrin::online
