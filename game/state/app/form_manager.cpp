#include "game/state/app/form_manager.h"

#include "framework/core/config.h"
#include "framework/shell/app/canvas.h"
#include "game/state/app_data.h"

namespace vadrin::form {

FormManager* FormManager::GetInstance() {
    static FormManager* const instance = new FormManager;  // forms hold it to the very end
    return instance;
}

/// A short pause separates two speakers, and a talk that opens over the village ignores a tap that was meant for the
/// map.
void FormManager::PreUpdate() {
    constexpr int PAUSE = 5;  // updates
    FormManagerBase::PreUpdate();
    const Ref<FormBase> top = GetTopForm();
    auto* const talk = dynamic_cast<ITalk*>(top.Get());
    if (talk && lastSpeaker_ != -1 && lastSpeaker_ != talk->GetSpeaker()) talk->Wait(PAUSE);
    if (talk && lastTopFormId_ == AppData::FORMID_GAME) talk->IgnoreEarlierTouches();
    lastSpeaker_ = talk ? talk->GetSpeaker() : -1;
    lastTopFormId_ = top ? top->GetId() : -1;
}

void FormManager::Updated() {
    AppData::GetInstance()->PlaySeFinal();
    SetTargetFps(ChooseFps());
}

/// The player may have the village and the war drawn less often, so that slow machines keep their pace.
int FormManager::ChooseFps() const {
    if (Config::DEBUG_FAST && Canvas::GetInstance()->CheckKeyState(Canvas::KEY_4 | Canvas::KEY_5)) {
        return FPS_FAST;
    }
    const Ref<FormBase> top = GetTopForm();
    const AppData& game = *AppData::GetInstance();
    const bool war = top && top->GetId() == AppData::FORMID_ACTION;
    if (!game.save_ || !(war || (top && top->GetId() == AppData::FORMID_GAME))) return FPS;
    if (game.save_->ints[AppData::SAVEI_GAME_SPEED] != 0) return FPS;

    switch (game.save_->ints[AppData::SAVEI_FRAME_SKIP]) {
        case FRAMESKIP_ON: return FPS_SKIP;
        case FRAMESKIP_AUTO: {
            const auto* busy = dynamic_cast<const IFrameSkip*>(top.Get());
            return war && busy && busy->CheckFrameSkip() ? FPS_SKIP : FPS;
        }
        default: return FPS;
    }
}

}  // namespace vadrin::form
