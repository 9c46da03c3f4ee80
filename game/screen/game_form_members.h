// The members of the village screen that only its own sources need to know.
#pragma once
#include <memory>

#include "game/screen/game_form.h"
#include "game/screen/hands/keys.h"
#include "game/screen/hands/touches.h"
#include "game/screen/picture/map_picture.h"
#include "game/screen/village_tick.h"

namespace vadrin::form {

struct GameForm::Members {
    Members(GameForm& screen, AppData& game)
        : village(game), touches(screen, picture), keys(screen, touches) {}

    std::unique_ptr<picture::MapPicture> picture;  // while the screen is on the stack
    VillageTick village;
    Touches touches;
    Keys keys;
};

}  // namespace vadrin::form
