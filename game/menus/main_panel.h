// Text entry for the names that the player gives: village, family, people, buildings.
#pragma once
#include <string>

#include "framework/shell/panels/main_panel.h"

namespace vadrin::panel {

class MainPanel final : public tovan::orrin::panel::MainPanel {
public:
    /// `maxLength` in half-width signs.
    MainPanel(const std::string& label, const std::string& defaultText, int maxLength = 14)
        : tovan::orrin::panel::MainPanel(label, defaultText, maxLength, KANA) {}
};

}  // namespace vadrin::panel
