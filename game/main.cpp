// The program. Here the game state gets its screens from the rooms that own them.
#include "game/state/app/main.h"

#include "game/screen/game_form.h"
#include "game/screen/script_lines.h"
#include "game/screen/surface/surface_manager.h"
#include "game/startup/boot_form.h"
#include "game/startup/title_form.h"
#include "game/state/app/screens.h"
#include "game/war/screen/action_form.h"
#include "host/host.h"

int main(int argc, char** argv) {
    using namespace vadrin;
    Screens::Get().surfaces = SurfaceManager::Setup;
    Screens::Get().boot = [] { return MakeRef<BootForm>(); };
    Screens::Get().title = [] { return MakeRef<TitleForm>(); };
    Screens::Get().game = [] { return MakeRef<GameForm>(); };
    Screens::Get().action = [] { return MakeRef<ActionForm>(); };
    Screens::Get().command = RunScriptLine;

    Main application;
    return host::run(application, argc, argv);
}
