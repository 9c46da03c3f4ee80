#include "game/startup/screens_of_the_game.h"

#include "game/screen/game_form.h"
#include "game/screen/script_lines.h"
#include "game/startup/boot_form.h"
#include "game/startup/debug/debug_form.h"
#include "game/startup/support/sp_form.h"
#include "game/startup/title_form.h"
#include "game/state/app/screens.h"
#include "game/surface/surface_manager.h"
#include "game/war_screen/action_form.h"

namespace vadrin::form {

void HandOverScreens() {
    Screens::Get().surfaces = SurfaceManager::Setup;
    Screens::Get().boot = [] { return MakeRef<BootForm>(); };
    Screens::Get().title = [] { return MakeRef<TitleForm>(); };
    Screens::Get().game = [] { return MakeRef<GameForm>(); };
    Screens::Get().action = [] { return MakeRef<ActionForm>(); };
    Screens::Get().support = [](const std::exception* error) { return MakeRef<SpForm>(error); };
    Screens::Get().debug = [] { return MakeRef<DebugForm>(); };
    Screens::Get().command = RunScriptLine;
}

}  // namespace vadrin::form
