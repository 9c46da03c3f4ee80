/*
 * Turns a value and its maximum into pixels and draws them over a ground. For the gauges made of
 * sprites, Filled computes the length and DrawStretched brings the middle piece and the fill to
 * their width between two caps. Their animations come from resCom_, which has to be loaded by
 * then. DrawMeter draws plain rectangles and divides the value among its bars itself.
 */
#include "game/toolkit/gauges.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/state/app_data.h"
#include "game/toolkit/sprites.h"

namespace vadrin::toolkit {

namespace {

// Rounds down: a length of 50 with 30 of 40 gives 37, and 1 of 100 gives 0. A value outside 0 to
// max is clamped, and a max below 1 gives the whole length. The product is taken in 64 bits so
// that large values don't overflow.
int Filled(int length, int value, int max) {
    const int full = std::max(max, 1);
    const int filled = max < 1 ? full : std::clamp(value, 0, full);
    return static_cast<int>(int64_t{length} * filled / full);
}

// The check also keeps -1 from DrawSeb, where it would mean the sprite's own width.
void DrawStretched(Graphics& g, int x, int y, const Seb& seb, int frame, int width) {
    if (width > 0) DrawSeb(g, x, y, seb, seb.img(), frame, 1000, 1000, width);
}

}  // namespace

void DrawGauge(Graphics& g, int x, int y, int w, int value, int max, const Seb& seb,
               int bgLeftFrame, int bgRightFrame, int bgMiddleFrame, int fillFrame) {
    // The caps are measured on layer 0. With w 60 and caps of 4, the middle and a full bar get 52.
    const int left = seb.GetSprite(bgLeftFrame, 0).W, right = seb.GetSprite(bgRightFrame, 0).W;
    const int inner = w - left - right;
    seb.Draw(g, x, y, bgLeftFrame, Seb::ALL_LAYERS);
    seb.Draw(g, x + w - right, y, bgRightFrame, Seb::ALL_LAYERS);
    DrawStretched(g, x + left, y, seb, bgMiddleFrame, inner);
    DrawStretched(g, x + left, y + 1, seb, fillFrame, Filled(inner, value, max));
}

void DrawRankingGauge(Graphics& g, int x, int y, int w, int value, int max, int color) {
    DrawGauge(g, x, y, w, value, max, *Game().resCom_->seb[AppData::RESCOM_SEB_RANKING_GAUGE],
              color + 3);
}

void DrawLifeGauge(Graphics& g, int x, int y, int w, int value, int max) {
    DrawGauge(g, x, y, w, value, max, *Game().resCom_->seb[AppData::RESCOM_SEB_LIFE_GAUGE]);
}

void DrawSoldierGauge(Graphics& g, int x, int y, int w, int value, int max) {
    DrawSoldierGauge(g, x, y, w, value, max, true);
    DrawSoldierGauge(g, x, y, w, value, max, false);
}

void DrawSoldierGauge(Graphics& g, int x, int y, int w, int value, int max, bool bg) {
    constexpr int END = 2;
    const Seb& seb = *Game().resCom_->seb[AppData::RESCOM_SEB_SOLDIER_BAR];
    const int width = std::abs(w), inner = width - 2 * END;
    if (bg) {
        seb.Draw(g, x, y, 0, Seb::ALL_LAYERS);
        seb.Draw(g, x + width - END, y, 1, Seb::ALL_LAYERS);
        DrawStretched(g, x + END, y, seb, 2, inner);
        return;
    }
    const int filled = Filled(inner, value, max);
    // From the right, the start moves with the fill: w -40 has 36 inside, so half full is 18
    // pixels, from x + 20 up to the cap at x + 38.
    DrawStretched(g, w < 0 ? x + width - filled - END : x + END, y + 2, seb, GetSoldierFill(w < 0),
                  filled);
}

void DrawMeter(Graphics& g, int x, int y, int value, int max, int scaleNum, bool reverse,
               int anchor, int height) {
    const int width = scaleNum * 2 + 3;
    if ((anchor & Graphics::ANCHOR_RIGHT) != 0) {
        x -= width;
    } else if ((anchor & Graphics::ANCHOR_CENTER) != 0) {
        x -= width / 2;
    }
    g.FillRect(x, y, width, height - 4, Graphics::BLACK);
    // Both branches shift y and height so that the same formulas below place the bars inside the
    // frame: 4 pixels high at the default height of 12, 2 pixels at 8.
    if (height > 8) {
        g.FillRect(x + 1, y + 1, width - 2, height - 6, Graphics::GetColorOfRGB(64, 64, 64));
        y -= 2;
    } else {
        height += 2;
        y -= 3;
    }

    const int barHeight = height - 8;
    // At least 1, since the loop divides by it.
    const int capacity = std::max(1, Div(max, scaleNum));
    // Scaled by the bar height to keep fractions of a bar. With a capacity of 20, bars of 4 pixels
    // and a value of 50, rest runs 200, 120, 40, -40: two full bars, one of 2 pixels, then empty
    // ones.
    int rest = value * barHeight;
    for (int i = 0; i < scaleNum; ++i) {
        const int barX = x + 2 + (reverse ? scaleNum - 1 - i : i) * 2;
        g.FillRect(barX, y + 4, 1, barHeight, Graphics::GetColorOfRGB(32, 32, 32));
        const int filled = std::min(barHeight, rest / capacity);
        if (filled > 0) {
            g.FillRect(barX, y + height - filled - 4, 1, filled,
                       Graphics::GetColorOfRGB(64, 255, 128));
        }
        rest -= capacity * barHeight;
    }
}

}  // namespace vadrin::toolkit
