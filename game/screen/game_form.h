// The village screen. AppData owns it, a new one for each game.
#pragma once
#include "game/menus/my_form_base.h"

namespace vadrin::form {

class GameForm final : public MyFormBase {
public:
    GameForm();
};

}  // namespace vadrin::form
