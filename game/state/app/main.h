// The application: it starts the game, runs the screens frame by frame, and is the last to catch what one of them
// throws.
#pragma once
#include "framework/media/sound_player.h"
#include "framework/shell/app/i_application.h"
#include "game/names.h"

namespace vadrin::main {

class Main final : public IApplication {
public:
    static constexpr int JINGLE_WAIT = 20;

    Main() { Init(this); }
    static Main* GetInstance() { return static_cast<Main*>(GetCurrentApp()); }

    /// The music is silent while the jingle plays, and for `wait` updates after it. None: it returns now.
    static void SetJingle(const Ref<SoundBase>& sound, int wait);
    static const Ref<SoundBase>& GetJingle() { return jingle_; }

    void OnConfigure() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDraw() override;
    void OnSuspend() override;
    void OnDestroy() override;
    FormManagerBase* GetFormManager() override;
    void command(host::Str line) override;

private:
    static void UpdateJingle();
    void OnFailure(const std::exception& error);

    static inline Ref<SoundBase> jingle_;
    static inline int jingleWait_ = 0;
    bool failed_ = false;  // and the player was told in a box that doesn't wait
};

}  // namespace vadrin::main
