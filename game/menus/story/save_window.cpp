#include "game/menus/story/save_window.h"

#include "framework/core/log.h"
#include "framework/shell/app/canvas.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"

namespace vadrin::form {

Ref<SubForm> OpenSave() { return Open(MakeRef<SaveWindow>()); }

/// Of the system's words only the reason: the box has no room for the step before it and the paths behind it.
std::string SaveWindow::FailureText(const std::exception& error) {
    const std::string_view whole = error.what(), what = whole.substr(0, whole.find(" ["));
    const size_t colon = what.rfind(": ");
    const std::string reason(colon == what.npos ? what : what.substr(colon + 2));
    return LT("セーブに失敗しました【") + std::to_string(AppData::GetInstance()->saveLine_) +
           LT("】") + "<br>" + reason;
}

void SaveWindow::SetUp() {
    InitDialog("ゲームセーブ中", "");
    phase_ = Phase::Opening;
}

void SaveWindow::Step() {
    switch (phase_) {
        case Phase::Opening: phase_ = Phase::Saving; break;
        case Phase::Saving:
            try {
                apdat_->SaveGame();
                InitDialog("ゲームセーブ完了", "");
            } catch (const std::exception& error) {
                Log::Always(std::string("save: ") + error.what());
                InitDialog(FailureText(error), "");
            }
            phase_ = Phase::Done;
            break;
        case Phase::Done:
            if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) Pop();
            break;
    }
}

}  // namespace vadrin::form
