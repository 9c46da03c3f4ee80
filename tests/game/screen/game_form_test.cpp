// The village screen in the running game.
#include "game/screen/game_form.h"

#include <gtest/gtest.h>

#include "game/screen/surface/surface_manager.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

TEST(VillageScreen, StaysOnTop) {
    AppData& game = NewGame();
    SurfaceManager::Setup();
    const auto village = MakeRef<GameForm>();
    game.frmBoot_ = village;
    RunningGame running;
    for (int i = 0; i < 100; ++i) running.Frame();
    EXPECT_TRUE(village->Active());
}

}  // namespace
}  // namespace vadrin
