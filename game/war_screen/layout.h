// How the war screen shares out the game's view: the field above, the bar below.
#pragma once
#include "game/surface/game_view.h"

namespace vadrin::battle {

struct Layout {
    static constexpr int BOTTOM_INFO_BAR = 114;

    static Layout Now() {
        GameView& view = *GameView::GetInstance();
        return {view.GetGameWidth(), view.GetGameHeight(), GameView::GetSideSoftWidth()};
    }
    int FieldHeight() const { return height - BOTTOM_INFO_BAR; }  // where the bar begins

    int width = 0, height = 0;
    int sideSoft = 0;  // at each end of the bar, covered by a soft key

    friend bool operator==(const Layout&, const Layout&) = default;
};

}  // namespace vadrin::battle
