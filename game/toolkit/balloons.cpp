/*
 * Draws balloons with a small motion over time, the pieces of a balloon window, and a glow of
 * light. GetFukidashiY works out the height for the moment, and both ways of drawing a whole
 * balloon use it, so they move alike. An id outside the table leaves the height unchanged and
 * draws nothing.
 */
#include "game/toolkit/balloons.h"

#include <algorithm>

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/balloon.h"
#include "game/state/app_data.h"

namespace vadrin::toolkit {

namespace {

bool IsBalloon(int fukidashiId) { return fukidashiId >= 0 && fukidashiId < AppData::FUKIDASHI_END; }

}  // namespace

int GetFukidashiY(int y, int fukidashiId, int time) {
    if (!IsBalloon(fukidashiId)) return y;
    // Switches between 0 and 1 every four counts of time: 0 to 3 give 0, 4 to 7 give 1.
    const int hop = time / 4 % 2;
    switch (AppData::FUKIDASHIPARAM[fukidashiId][AppData::FUKIDASHIPARAM_TYPE]) {
        case 1: return time <= 15 ? y - hop : y;
        case 2: return y - Graph::Easing(0, 3, 3, time, 0);
        case 3: return y + Graph::Easing(0, 3, 3, time, 0);
        case 4: return y - hop;
        // Goes from y + 2 at time 0 to y - 2 at time 4 and stays there.
        case 5: return y - std::min(time, 4) + 2;
        default: return y;
    }
}

void DrawFukidashi(Graphics& g, int x, int y, int fukidashiId, int time) {
    if (!IsBalloon(fukidashiId)) return;
    const bool warning = AppData::FUKIDASHIPARAM[fukidashiId][AppData::FUKIDASHIPARAM_WARN] == 1;
    Balloon balloon(AppData::FUKIDASHITEXT[fukidashiId],
                    warning ? Balloon::COLOR_RED : Balloon::COLOR_BLUE);
    if (fukidashiId >= AppData::FUKIDASHI_EFFHEAL_UP) {
        // From this id on, even distances take the up arrow and odd ones the down arrow.
        const int arrow = (fukidashiId - AppData::FUKIDASHI_EFFHEAL_UP) % 2;  // up, down
        balloon.SetSpace(nullptr, 0, Game().resCom_->seb[AppData::RESCOM_SEB_UP_DOWN], arrow, 0, 0);
    }
    const ColorScope color(g, g.GetColor());
    balloon.Draw(g, x, GetFukidashiY(y, fukidashiId, time));
}

void DrawFukidashiOrigin(Graphics& g, int x, int y, int fukidashiId, int time) {
    if (!IsBalloon(fukidashiId)) return;
    Game().resCom_->DrawSeb(g, x, GetFukidashiY(y, fukidashiId, time),
                            AppData::RESCOM_SEB_FUKIDASHI, fukidashiId);
}

void DrawFukidashiWindow(Graphics& g, int x, int y, int width, bool fukiTail) {
    const Seb& pieces = *Game().resCom_->seb[AppData::RESCOM_SEB_FUKIDASHI_BASE];
    // Makes the width even, so that both halves about x are equal, and adds 4: 31 becomes 36, and
    // 30 becomes 34.
    width += width % 2 + 4;
    const int left = x - width / 2;
    pieces.Draw(g, left, y, 0, Seb::ALL_LAYERS);
    pieces.Draw(g, x + width / 2, y, 1, Seb::ALL_LAYERS);
    pieces.DrawRepeat(g, left, y, width, -1, 2);
    if (fukiTail) pieces.Draw(g, x, y, 3, Seb::ALL_LAYERS);
}

void DrawLight(Graphics& g, int x, int y, int, int, int lightType) {
    if (lightType != 0 || Game().GetQualityLevel() != AppData::QUALITY_HIGH) return;
    struct Ring {
        int diameter, r, g, b;
    };
    // These are filled discs about one centre and their colours add up: red is 124 within 8 pixels
    // of it, 60 out to 14 and 20 out to 50, which makes the light fall off in steps.
    constexpr Ring RINGS[] = {{16, 64, 48, 32}, {28, 40, 32, 24}, {100, 20, 12, 8}};
    const RenderModeScope add(g, Graphics::OP_ADD, 255, 255);
    for (const Ring& ring : RINGS) {
        const int radius = ring.diameter / 2;
        g.FillArc(x - radius, y - radius, ring.diameter, ring.diameter, 0, 360,
                  Graphics::GetColorOfRGB(ring.r, ring.g, ring.b));
    }
}

}  // namespace vadrin::toolkit
