// The running application with a war on its screen.
#pragma once
#include "game/war_screen/field_picture.h"
#include "tests/game/screen/played_village.h"
#include "tests/game/war/wars.h"

namespace vadrin::wars {

class WarScreen : public PlayedVillage {
public:
    /// Up to the end of the fade.
    Battle& Begin(LordData& lord) {
        game.warLord_ = lord.id_;
        form.lord_ = &lord;
        FormManager::GetInstance()->ChangeCurrentForm(game.frmAction_);
        while (Canvas::GetInstance()->GetSoftLabelL() != AppData::softLabels_[AppData::SOFT_SKIP]) {
            Frames(1);
        }
        return form.GetBattle();
    }

    /// Unpainted frames, with every window confirmed, and then one that is painted.
    template <class Done>
    void RunUntil(Done done) {
        for (int painted = 0; !done();) {
            if (form.Active() && form.CanRetire()) {
                Canvas::GetInstance()->ClearKeyBuffer();
                form.Update();
                continue;
            }
            if (++painted > 1000) throw std::runtime_error(Top()->ToString() + " goes on and on");
            if (Top()->GetId() == AppData::FORMID_SUB && painted % 3 == 0) {
                Canvas::GetInstance()->KeyClick(Canvas::KEY_SELECT);
            }
            Frames(1);
        }
        Frames(1);
    }

    ActionForm& form = *game.frmAction_;
};

}  // namespace vadrin::wars
