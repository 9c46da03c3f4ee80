#include "game/screen/game_form.h"

#include "game/state/app_data.h"

namespace vadrin::form {

GameForm::GameForm() : MyFormBase(AppData::FORMID_GAME) {}

}  // namespace vadrin::form
