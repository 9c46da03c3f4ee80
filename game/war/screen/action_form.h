// The war screen: one for all wars, in AppData::frmAction_. Set lord_ and make it the current form; when the war is
// settled it makes the village screen current again. It gives the Battle its pace, the keys and the windows.
#pragma once
#include "game/menus/my_form_base.h"
#include "game/state/app/form_manager.h"

namespace vadrin::battle {

class Battle;

class ActionForm final : public MyFormBase, public IFrameSkip {
public:
    ActionForm();

    bool CheckFrameSkip() const override { return frameSkip_; }

    bool CanRetire() const;  // a war is on and has no result yet
    void Retire();           // counts as a defeat

    Ptr<LordData> lord_;  // the enemy

private:
    Ref<Battle> battle_;
    bool frameSkip_ = false;
};

}  // namespace vadrin::battle
