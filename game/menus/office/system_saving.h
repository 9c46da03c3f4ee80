// Writing the system save from a window that closes whether it works or not.
#pragma once
#include <exception>

#include "framework/core/log.h"
#include "game/menus/story/save_window.h"
#include "game/menus/windows.h"

namespace vadrin::form {

/// A failure is logged and told to the player; what was to be saved holds until the program ends.
template <class Write>
void SaveOrTell(Write write) {
    try {
        write();
    } catch (const std::exception& error) {
        Log::Always(std::string("system save: ") + error.what());
        Open(SubForm::MakeDialog(SaveWindow::FailureText(error)));
    }
}

}  // namespace vadrin::form
