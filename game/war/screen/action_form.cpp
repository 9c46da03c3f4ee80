/*
 * Passes a retreat on to the running battle, and allows one just while there is no result.
 */
#include "game/war/screen/action_form.h"

#include "game/war/battle.h"

namespace vadrin::battle {

ActionForm::ActionForm() : MyFormBase(AppData::FORMID_ACTION) {}

bool ActionForm::CanRetire() const {
    return battle_ && battle_->GetState() != Battle::State::Result;
}

void ActionForm::Retire() {
    if (battle_) battle_->Retire();
}

}  // namespace vadrin::battle
