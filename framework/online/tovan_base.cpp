#include "framework/online/tovan_base.h"

#include "framework/online/notify_manager.h"

namespace tovan::orrin::system {

namespace {

class TovanDummy final : public TovanBase {
    void Save() override {}
    void SaveAll() override {}
};

}  // namespace

TovanBase* TovanBase::GetInstance() {
    static TovanDummy dummy;
    return instance_ ? instance_ : &dummy;
}

void TovanBase::SetGameState(bool playing) {
    if (isPlaying_ == playing) return;
    isPlaying_ = playing;
    NotifyManager* notify = NotifyManager::GetInstance();
    if (notify) playing ? notify->DoCancel() : notify->DoNotify();
}

void TovanBase::SetReserveSave(bool all) {
    int32_t level = all ? 2 : 1;
    int32_t present = reserveSave;
    while (present < level && !reserveSave.compare_exchange_weak(present, level)) {}
}

}  // namespace tovan::orrin::system
