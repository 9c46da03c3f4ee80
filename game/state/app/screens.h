// The functions by which lower layers reach the screens: they make the screens, and ask or tell them something.
// startup/screens_of_the_game.cpp fills them in. A test of the rules leaves them empty and needs no screens.
#pragma once
#include <exception>
#include <functional>
#include <string_view>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::main {

struct Screens {
    std::function<void()> surfaces;  // SurfaceManager::Setup
    std::function<Ref<FormBase>()> boot, title;
    std::function<Ref<GameForm>()> game;
    std::function<Ref<ActionForm>()> action;
    /// Sends the saves to whoever maintains the game, with a report of the failure if there was one.
    std::function<Ref<FormBase>(const std::exception* error)> support;
    std::function<Ref<FormBase>()> debug;                // the developer's menu
    std::function<void(std::string_view line)> command;  // the `do` lines of an input script

    // ---- For the surfaces

    std::function<Ptr<SurfaceBase>()> banner;  // the strip below the game
    std::function<bool()> isOnline;            // the online service has been initialised

    // ---- For the village

    std::function<bool()> isVillageShown;  // the player sees it, and not the world map
    std::function<void(const Human& person)> personLeft;
    std::function<void(Character& villager)> announce;  // to the player

    static Screens& Get();
    /// Right after the message of a failure: the player holds the pound key, and so asks for `support`.
    static bool WantsSupport();
};

}  // namespace vadrin::main
