// The system save at the start. Whatever has happened to it, the saved games must stay within reach.
#include "framework/core/log.h"
#include "framework/storage/on_disk.h"
#include "framework/storage/record_store.h"
#include "game/startup/boot_form.h"
#include "game/state/app_data.h"

namespace vadrin::form {

namespace {
constexpr int RECORDS = AppData::RSSYS_AUTO2 + 1;
}

/// An interrupted first start leaves an empty one, a damaged one can't be read: both make room for a new one.
/// The damaged one stays in a file of its own. What the disk refuses to read is no damage: that throws.
void BootForm::InitSystemSave() {
    const RecordStore store = RecordStore::OpenRecordStore(AppData::RS_SYSTEM);
    bool known = false;
    try {
        known = apdat_->LoadSystem();
    } catch (const DiskException&) { throw; } catch (const std::exception& error) {
        Log::Always(std::string("system save: ") + error.what());
        store.SetAside(AppData::RSSYS_SYSSAVE);
    }
    if (known && store.GetNumRecords() >= RECORDS) return;
    if (!known) apdat_->InitSystemSaveData();
    SaveIfPossible();
}

/// A full disk keeps nobody from playing: all that the start writes, the next one works out again.
void BootForm::SaveIfPossible() {
    try {
        apdat_->SaveSystem();
        const RecordStore store = RecordStore::OpenRecordStore(AppData::RS_SYSTEM);
        while (store.GetNumRecords() < RECORDS) store.AddRecord(0);
    } catch (const DiskException& error) {
        Log::Always(std::string("system save not written: ") + error.what());
    }
}

/// What the slots show of their games, taken from the games themselves where it is missing.
void BootForm::RepairSummaries() {
    struct Row {
        int date, name, money, record;
    };
    using A = AppData;
    constexpr Row ROWS[] = {
        {A::SYSSAVEI_SAVE1_DATE, A::SYSSAVES_SAVE1_NAME, A::SYSSAVES_SAVE1_MONEY, A::RSSYS_SAVE1},
        {A::SYSSAVEI_SAVE2_DATE, A::SYSSAVES_SAVE2_NAME, A::SYSSAVES_SAVE2_MONEY, A::RSSYS_SAVE2},
        {A::SYSSAVEI_AUTO1_DATE, A::SYSSAVES_AUTO1_NAME, A::SYSSAVES_AUTO1_MONEY, A::RSSYS_AUTO1},
        {A::SYSSAVEI_AUTO2_DATE, A::SYSSAVES_AUTO2_NAME, A::SYSSAVES_AUTO2_MONEY, A::RSSYS_AUTO2},
    };
    Property& system = *apdat_->sysSave_;
    bool changed = false;
    for (const Row& row : ROWS) {
        if (system.ints[row.date] != -1) continue;
        try {
            const Bytes bytes = RecordStore::ReadRecord(A::RS_SYSTEM, row.record);
            if (bytes.empty()) continue;  // no game
            Property game({}, A::defSaveI_, A::defSaveL_, A::defSaveS_, A::defSaveB_);
            game.Load(bytes);
            system.strs[row.money] = std::to_string(game.lngs[A::SAVEL_MONEY]);
            system.strs[row.name] = game.strs[A::SAVES_NAME];
            system.ints[row.date] = game.ints[A::SAVEI_YEAR] * 1000000 +
                                    game.ints[A::SAVEI_MONTH] * 10000 + game.ints[A::SAVEI_WEEK];
            changed = true;
        } catch (const DiskException&) {  // the slot would look free
            throw;
        } catch (const std::exception& error) {  // the slot stays empty, the record as it is
            Log::Always("saved game " + std::to_string(row.record) + ": " + error.what());
        }
    }
    if (changed) SaveIfPossible();
}

}  // namespace vadrin::form
