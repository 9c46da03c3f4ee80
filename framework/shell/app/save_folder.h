// Where the saves lie, below the host's folder for data.
#pragma once
#include <optional>
#include <string>

namespace tovan::orrin::ui {

/// None: in the host's folder itself. The editor has one for each program. A build for the other phone has its
/// layout, and moves saves that an earlier version has left elsewhere.
std::optional<std::string> ChooseSaveFolder();

}  // namespace tovan::orrin::ui
