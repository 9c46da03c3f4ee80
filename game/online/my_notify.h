// The game's notifications, for an application that wants them: it sends none, and keeps nothing
// that comes with one.
#pragma once
#include "framework/online/notify_manager.h"
#include "game/names.h"

namespace vadrin::online {

class MyNotify final : public NotifyManager {
public:
    static MyNotify* GetInstance() {
        static MyNotify instance;
        return &instance;
    }

private:
    MyNotify() = default;
    void OnReceiveValue() override { ClearValues(); }
};

}  // namespace vadrin::online
