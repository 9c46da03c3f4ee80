// The war screen: one for all wars, in AppData::frmAction_. Set lord_ and make it the current form; when the war is
// settled it makes the village screen current again. It gives the Battle its pace, the keys and the windows.
#pragma once
#include <memory>

#include "game/menus/my_form_base.h"
#include "game/state/app/form_manager.h"

namespace vadrin::battle {

class Battle;
class FieldPicture;
class WarScript;
enum class WayBack;

class ActionForm final : public MyFormBase, public IFrameSkip {
public:
    ActionForm();
    ~ActionForm() override;

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    bool OnTouchEvent(TouchEvent& event) override;
    bool ProcessEvent(const AppEvent& event) override;
    std::string ToString() const override;

    /// The machine was slow while the armies were shown, and the player had no patience for it.
    bool CheckFrameSkip() const override { return frameSkip_; }

    bool CanRetire() const;  // a war is on and has no result yet
    void Retire();           // counts as a defeat
    void Script(WarScript& script);

    // Of the war that is on; they throw when there is none
    Battle& GetBattle() const;
    FieldPicture& GetPicture() const;

    Ptr<LordData> lord_;  // the enemy
    int64_t proTime_ = 0,
            drawTime_ = 0;  // ms that the last update and the last drawing took, for developers

private:
    enum class Fade { None, In, Out };
    struct War;  // all that lasts for one

    void Return(WayBack way);
    bool UpdateFade();
    void UpdateWar();
    void Step();
    int CountSteps() const;
    void SetStateSoftLabel();
    void OnTouchCamera(const TouchEvent& event);
    void AddTouchAreas(Graphics& g) const;
    void DrawFade(Graphics& g) const;

    Ref<War> war_;
    Fade fadeType_ = Fade::None;
    int fadeFrame_ = 0;
    std::array<int, 2> labels_{};  // of the soft keys
    bool frameSkip_ = false;
    int fpsTotal_ = 0, fpsCount_ = 0;
    int viewWidth_ = 240;  // as of the last frame of a war
    int downX_ = 0, downY_ = 0;
    bool dragged_ = false;  // the finger that went down there
};

}  // namespace vadrin::battle
