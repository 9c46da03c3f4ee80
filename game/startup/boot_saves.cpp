// The system save at the start. Whatever has happened to it, the saved games must stay within reach.
#include "framework/core/log.h"
#include "framework/storage/on_disk.h"
#include "framework/storage/record_store.h"
#include "game/startup/boot_form.h"
#include "game/state/app_data.h"
#include "game/state/saves/save_record.h"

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
    using A = AppData;
    bool changed = false;
    for (const SaveRecord& record : SaveRecord::All()) {
        if (!record.IsEmpty()) continue;
        try {
            const Bytes bytes = record.Read();
            if (bytes.empty()) continue;  // no game
            Property game({}, A::defSaveI_, A::defSaveL_, A::defSaveS_, A::defSaveB_);
            game.Load(bytes);
            record.SetSummary(game);
            changed = true;
        } catch (const DiskException&) {  // the slot would look free
            throw;
        } catch (const std::exception& error) {  // the slot stays empty, the record as it is
            Log::Always("saved game " + std::to_string(record.GetNumber()) + ": " + error.what());
        }
    }
    if (changed) SaveIfPossible();
}

}  // namespace vadrin::form
