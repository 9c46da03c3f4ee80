// What the view and the pad ask a screen of the game. Derive it beside FormBase; the answers here are those of a
// plain screen.
#pragma once
#include "game/names.h"

namespace vadrin::surface {

class GameScreen {
public:
    virtual ~GameScreen() = default;

    /// Every touch of the view while the screen is on top. False: it is used up.
    virtual bool OnTouchEvent(TouchEvent&) { return true; }
    /// A window of the menu: those below the top one stay touchable as long as all are menus.
    virtual bool IsMenu() const { return false; }
    /// The menu's first window, whose items stay touchable beside an open sub-menu.
    virtual bool IsMainMenu() const { return false; }
    /// The pad shows clock and battery over this window when it has no place of its own.
    virtual bool IsMenuWatchDisp() const { return false; }
};

}  // namespace vadrin::surface
