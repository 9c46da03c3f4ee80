// The program.
#include "game/state/app/main.h"

#include "game/startup/screens_of_the_game.h"
#include "host/host.h"

int main(int argc, char** argv) {
    // Runs before Main is constructed, so its constructor already finds the screens handed over.
    vadrin::HandOverScreens();
    vadrin::Main application;
    return host::run(application, argc, argv);
}
