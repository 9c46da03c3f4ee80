// Numbers of digit pictures, and gauges.
#include <algorithm>

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/state/app_data.h"

namespace vadrin::main {

namespace {

constexpr int MINUS = 45;

/// Moves the place by the anchor of a box of that size.
void Anchor(int& x, int& y, int width, int height, int anchor) {
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, width, height, anchor);
    x = left;
    y = top;
}

// The pixels of `length` that are filled, rounded down: 50 long with 30 of 120 gives 12. The value
// is clamped to 0..max, and a max below 1 counts as full, which also avoids dividing by 0. The
// product is taken in 64 bits so that large values don't overflow.
int Filled(int length, int value, int max) {
    const int full = std::max(max, 1);
    const int filled = max < 1 ? full : std::clamp(value, 0, full);
    return static_cast<int>(int64_t{length} * filled / full);
}

// Without a width nothing is drawn, as for an empty gauge.
void DrawStretched(Graphics& g, int x, int y, const Seb& seb, int frame, int width) {
    if (width > 0) AppData::DrawSeb(g, x, y, seb, seb.img(), frame, 1000, 1000, width);
}

}  // namespace

// Draws header, number and footer as one row of equal cells. The anchor needs the whole size
// first, and no padding follows the last cell: with cells 8 wide and padding 1, three signs take
// 26.
void AppData::DrawNumImage(Graphics& g, int seb, const std::string& header, int64_t value,
                           const std::string& footer, int x, int y, int padding, int anchor) {
    const Seb& digits = *resCom_->seb[seb];
    const Sprite cell = digits.GetSprite(0, 0);
    const int step = cell.W + padding;
    std::string number = std::to_string(value);
    const int length = static_cast<int>(header.size() + number.size() + footer.size());
    Anchor(x, y, step * length - padding, cell.H, anchor);

    auto draw = [&](int frame) {
        digits.Draw(g, x, y, frame, Seb::ALL_LAYERS);
        x += step;
    };
    auto text = [&](const std::string& signs) {
        for (char sign : signs) {
            if (sign != ' ') {
                draw(sign - '0');
            } else {
                x += step;
            }
        }
    };
    text(header);
    if (value < 0) {
        // The minus is taken off because '-' - '0' would ask for frame -3. It has a frame of its
        // own, drawn only if the picture has that many.
        number.erase(0, 1);
        if (digits.GetMaxFrame() > MINUS) draw(MINUS);
    }
    text(number);
    text(footer);
}

// A minus gets no treatment of its own here: apart from spaces, each sign's distance from '0' must
// be a frame of the picture. Returns the width of the row.
int AppData::DrawNumImage(Graphics& g, int seb, const std::string& value, int x, int y, int padding,
                          int anchor) {
    const Seb& digits = *resCom_->seb[seb];
    const Sprite cell = digits.GetSprite(0, 0);
    const int step = cell.W + padding;
    const int width = static_cast<int>(value.size()) * step - padding;
    Anchor(x, y, width, cell.H, anchor);
    for (char sign : value) {
        if (sign != ' ') digits.Draw(g, x, y, sign - '0', Seb::ALL_LAYERS);
        x += step;
    }
    return width;
}

// The ends keep their size, the middle is stretched between them, and the fill goes on last, one
// pixel lower. At w 60 with ends of 3, inner is 54 and half a value fills 27.
void AppData::DrawGauge(Graphics& g, int x, int y, int w, int value, int max, const Seb& seb,
                        int bgLeftFrame, int bgRightFrame, int bgMiddleFrame, int fillFrame) {
    const int left = seb.GetSprite(bgLeftFrame, 0).W, right = seb.GetSprite(bgRightFrame, 0).W;
    const int inner = w - left - right;
    seb.Draw(g, x, y, bgLeftFrame, Seb::ALL_LAYERS);
    seb.Draw(g, x + w - right, y, bgRightFrame, Seb::ALL_LAYERS);
    DrawStretched(g, x + left, y, seb, bgMiddleFrame, inner);
    DrawStretched(g, x + left, y + 1, seb, fillFrame, Filled(inner, value, max));
}

void AppData::DrawRankingGauge(Graphics& g, int x, int y, int w, int value, int max, int color) {
    DrawGauge(g, x, y, w, value, max, *resCom_->seb[RESCOM_SEB_RANKING_GAUGE], color + 3);
}

void AppData::DrawLifeGauge(Graphics& g, int x, int y, int w, int value, int max) {
    DrawGauge(g, x, y, w, value, max, *resCom_->seb[RESCOM_SEB_LIFE_GAUGE]);
}

// The background has to go first, or it would cover the fill.
void AppData::DrawSoldierGauge(Graphics& g, int x, int y, int w, int value, int max) {
    DrawSoldierGauge(g, x, y, w, value, max, true);
    DrawSoldierGauge(g, x, y, w, value, max, false);
}

// A negative w gives a bar of that size filled from the right. For w -44 at half, inner is 40 and
// filled 20, so the fill runs from x + 22 to x + 42.
void AppData::DrawSoldierGauge(Graphics& g, int x, int y, int w, int value, int max, bool bg) {
    constexpr int END = 2;
    const Seb& seb = *resCom_->seb[RESCOM_SEB_SOLDIER_BAR];
    const int width = std::abs(w), inner = width - 2 * END;
    if (bg) {
        seb.Draw(g, x, y, 0, Seb::ALL_LAYERS);
        seb.Draw(g, x + width - END, y, 1, Seb::ALL_LAYERS);
        DrawStretched(g, x + END, y, seb, 2, inner);
        return;
    }
    const int filled = Filled(inner, value, max);
    DrawStretched(g, w < 0 ? x + width - filled - END : x + END, y + 2, seb, 3, filled);
}

// Goes from v0 to v1 and back again. An odd length gives the way back the extra frame: 15 splits
// into 7 and 8, and frame 7 still belongs to the way out.
int AppData::Easing2(int v0, int v1, int length, int frame, int edging) {
    const int half = length / 2;
    return frame > half ? Graph::Easing(v1, v0, length - half, frame - half, -edging)
                        : Graph::Easing(v0, v1, half, frame, edging);
}

}  // namespace vadrin::main
