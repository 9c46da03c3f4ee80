// Notifications for the time after the game is closed. The program makes none of its own, so GetInstance is
// null and nobody is notified.
#pragma once

namespace tovan::orrin::system {

class NotifyManager {
public:
    static NotifyManager* GetInstance() { return instance_; }
    virtual ~NotifyManager() = default;

    virtual void DoNotify() = 0;      // the game goes to the background
    virtual void DoCancel() = 0;      // it comes back
    virtual void UpdateValues() = 0;  // once a frame
    virtual bool IsPushEnable() const { return false; }

protected:
    static inline NotifyManager* instance_ = nullptr;
};

}  // namespace tovan::orrin::system
