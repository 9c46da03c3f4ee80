/*
 * Binds the hooks in Screens to the forms and services of the game, so that code which knows only
 * Screens can open a form or ask for the state of play. Nothing is built during the call: each
 * hook makes its form or looks up its object when it is used.
 */
#include "game/startup/screens_of_the_game.h"

#include "game/menus/windows.h"
#include "game/online/game_banner.h"
#include "game/online/tovan_service.h"
#include "game/screen/game_form.h"
#include "game/screen/script_lines.h"
#include "game/startup/boot_form.h"
#include "game/startup/debug/debug_form.h"
#include "game/startup/support/sp_form.h"
#include "game/startup/title_form.h"
#include "game/state/app/screens.h"
#include "game/state/app_data.h"
#include "game/surface/surface_manager.h"
#include "game/war_screen/action_form.h"

namespace vadrin::form {

namespace {

// False before there is a village, and also while its form is in another state than the main one.
bool IsVillageShown() {
    const Ref<GameForm>& village = Game().frmGame_;
    return village && village->state_ == GameForm::STATE_MAIN;
}

/// Nobody can be followed any longer who isn't there.
void LetGoOf(const Human& person) {
    const Ref<GameForm>& village = Game().frmGame_;
    // Compares addresses, so only this very person is let go, and a focus on someone else stays.
    if (village && village->focus_ == &person) village->LetGo();
}

}  // namespace

void HandOverScreens() {
    Screens& screens = Screens::Get();
    screens.surfaces = SurfaceManager::Setup;
    // Each call makes a new form; none is kept here.
    screens.boot = [] { return MakeRef<BootForm>(); };
    screens.title = [] { return MakeRef<TitleForm>(); };
    screens.game = [] { return MakeRef<GameForm>(); };
    screens.action = [] { return MakeRef<ActionForm>(); };
    screens.support = [](const std::exception* error) { return MakeRef<SpForm>(error); };
    screens.debug = [] { return MakeRef<DebugForm>(); };
    screens.command = RunScriptLine;
    // Looked up at each call, so the banner need not exist yet when the hooks are handed over.
    screens.banner = [] { return online::GameBanner::GetInstance(); };
    screens.isOnline = [] { return online::TovanService::GetInstance()->IsInit(); };
    screens.isVillageShown = IsVillageShown;
    screens.personLeft = LetGoOf;
    screens.announce = [](Character& villager) { Announce(villager); };
}

}  // namespace vadrin::form
