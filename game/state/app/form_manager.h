// The game's form manager: what its screens add to every frame.
#pragma once
#include "framework/shell/forms/form_manager_base.h"
#include "game/names.h"

namespace vadrin::form {

/// A screen that knows when it is too busy for every frame: the war.
class IFrameSkip {
public:
    virtual ~IFrameSkip() = default;
    virtual bool CheckFrameSkip() const = 0;
};

/// A window in which somebody speaks.
class ITalk {
public:
    virtual ~ITalk() = default;
    virtual int GetSpeaker() const = 0;  // character
    virtual void Wait(int updates) = 0;  // before it goes on
    virtual void IgnoreEarlierTouches() = 0;
};

class FormManager final : public FormManagerBase {
public:
    static constexpr int FPS = 20, FPS_SKIP = 9, FPS_FAST = 120;
    // SAVEI_FRAME_SKIP
    static constexpr int FRAMESKIP_OFF = 0, FRAMESKIP_ON = 1, FRAMESKIP_AUTO = 2;

    static FormManager* GetInstance();
    /// How often the game moves on in a frame: at the reduced rate each frame counts twice.
    int GetPacing() const { return GetTargetFps() <= FPS / 2 ? 2 : 1; }

protected:
    void PreUpdate() override;
    void Updated() override;

private:
    FormManager() { SetTargetFps(FPS); }
    int ChooseFps() const;

    // What was on top at the last update
    int lastTopFormId_ = -1;
    int lastSpeaker_ = -1;  // -1: it was no talk
};

}  // namespace vadrin::form
