// The one screen that all benchmarks draw on: the game's pictures live there from the first one that needs them
// to the end of the program.
#pragma once
#include "host/host.h"
#include "tests/game/game_host.h"

inline ScreenHost& Screen(int w = 240, int h = 280) {
    ScreenHost& screen = TestScreen();
    host::get().window->resize(w, h);
    screen.nextFrame();
    return screen;
}
