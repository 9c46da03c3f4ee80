// The loader: all pictures, sounds and tables, read on a thread of its own while the screen shows how far it is.
#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/shell/app/i_application.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "game/startup/boot_form.h"
#include "game/state/app_data.h"

namespace vadrin::form {

void BootForm::Run() {
    constexpr int PAUSE = 5, PAUSE_STEP = 50;  // ms: time to see the bar full
    // The system save belongs to the main thread: the player may change a setting meanwhile.
    const auto onMain = [](auto work) { IApplication::RunOnUiThread(work, true); };
    try {
        onMain([this] {
            int32_t& version = apdat_->sysSave_->ints[AppData::SYSSAVEI_VER];
            if (version >= AppData::APPLI_VERSION) return;
            version = AppData::APPLI_VERSION;
            SaveIfPossible();
        });
        state_ = STATE_LOAD;
        Load();
        onMain([this] {
            apdat_->FitMetCharacters();
            apdat_->LoadTakeData();
            SaveIfPossible();
        });
        Log::Info("読み込み=" + std::to_string(loadCnt_) + "/" + std::to_string(LOAD_MAX));
        for (bowWait_ = PAUSE; bowWait_ > 0; --bowWait_) JThread::Sleep(PAUSE_STEP);
        state_ = STATE_FINISH;
    } catch (const InterruptedException&) {
        throw;  // the program ends
    } catch (const std::exception& error) { Fail(error); }
}

void BootForm::Load() {
    static_assert(ResourceSets::LOAD_STEPS + 1 + DataTables::LOAD_STEPS == LOAD_MAX);
    const auto step = [this] { ++loadCnt_; };
    apdat_->LoadResources(step);
    const JarInflater tables = RecordStore::OpenArchive(AppData::RSRES_XLS);
    step();
    apdat_->LoadTables(tables, step);
}

void BootForm::Fail(const std::exception& error) {
    Log::Always(TypeNameOf(error) + ": " + error.what());
    e_ = std::current_exception();
    error_ = "読み込みに失敗しました。";
    state_ = STATE_ERROR;
}

}  // namespace vadrin::form
