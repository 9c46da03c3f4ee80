/*
 * Draws numbers and amounts of money by stepping through a digit animation from left to right, one
 * frame for each sign. The general routines work out the width of the whole text, move the
 * position once by the anchor and then draw; the input field and the strength of a corps go
 * through them. Money has a layout of its own, for its commas and its sign for trailing zeros.
 */
#include "game/toolkit/digits.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/state/app_data.h"

namespace vadrin::toolkit {

namespace {

constexpr int MINUS = 45;

/// Moves the place by the anchor of a box of that size.
void Anchor(int& x, int& y, int width, int height, int anchor) {
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, width, height, anchor);
    x = left;
    y = top;
}

}  // namespace

// The first sprite of frame 0 sets the step for every sign. No padding follows the last one: "-12"
// in cells of 6 with padding 2 is 3 * 8 - 2 = 22 wide.
void DrawNumImage(Graphics& g, int seb, const std::string& header, int64_t value,
                  const std::string& footer, int x, int y, int padding, int anchor) {
    const Seb& digits = *Game().resCom_->seb[seb];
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
                // Frames follow the character codes from '0' on: '7' is frame 7 and ':' is frame
                // 10.
                draw(sign - '0');
            } else {
                x += step;
            }
        }
    };
    text(header);
    if (value < 0) {
        // As a character the minus would give frame -3, so it is taken off and drawn from its own
        // frame; an animation too short for that shows the digits alone.
        number.erase(0, 1);
        if (digits.GetMaxFrame() > MINUS) draw(MINUS);
    }
    text(number);
    text(footer);
}

int DrawNumImage(Graphics& g, int seb, const std::string& value, int x, int y, int padding,
                 int anchor) {
    const Seb& digits = *Game().resCom_->seb[seb];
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

void DrawInputValue(Graphics& g, int right, int top, int value, const InputField& field) {
    constexpr int CELL = 10;
    // With right 100, three digits and inputFig 1, left is 72 and cell 80: the marked ground spans
    // 81 to 91, or 71 to 101 outside inputMode. CELL has to match a digit's width plus the padding
    // of 2 below.
    const int left = right - CELL * field.fig + 2, cell = right - CELL * (field.inputFig + 1);
    if (field.active) {
        g.FillRectPoint(field.inputMode ? cell + 1 : left - 1, top - 1,
                        field.inputMode ? cell + CELL + 1 : right + 1, top + 13,
                        AppData::COLOR_SELECT_BG);
    }
    if (field.active && field.inputMode && field.onTop) {
        const Seb& arrows = *Game().resCom_->seb[AppData::RESCOM_SEB_MINI_ARW];
        arrows.DrawAnchor(g, left - 3, top + 4, 0, Graphics::ANCHOR_RIGHT);
        arrows.DrawAnchor(g, right + 3, top + 4, 1, Graphics::ANCHOR_LEFT);
        arrows.DrawAnchor(g, cell + 6, top - 3, 2,
                          Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
        arrows.DrawAnchor(g, cell + 6, top + 15, 3, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP);
    }
    DrawNumImage(g, AppData::RESCOM_SEB_NUM3, value, right, top, 2, Graphics::ANCHOR_RIGHT);
}

void DrawForceNum(Graphics& g, int64_t value, int x, int y, int anchor) {
    const int digits = value < 1000 ? AppData::RESCOM_SEB_NUM22 : AppData::RESCOM_SEB_NUM26;
    DrawNumImage(g, digits, value, x, y, 0, anchor);
}

// Round amounts end with a sign that stands for their zeros: 1200 is 1,2 and "hundreds".
int DrawMoney(Graphics& g, int x, int y, int value, int anchor, int sprite, bool mark) {
    constexpr int STEP = 8, COMMA = 10, CURRENCY = 11;
    constexpr int ZEROS_MIN = 2, ZEROS_MAX = 8;

    // Ten places hold the largest int, 2147483647.
    std::array<int, 10> digits;  // the last one first
    int length = 0;
    for (int rest = value; rest > 0; rest /= 10) digits[length++] = rest % 10;
    int zeros = 0;
    if (sprite == AppData::RESCOM_SEB_NUM5) {
        while (zeros < std::min(length, ZEROS_MAX) && digits[zeros] == 0) ++zeros;
        // A single zero stays a digit, as in 10. At the other end 1000000000 has eight of its nine
        // zeros replaced and is drawn as 1,0 and the sign.
        if (zeros < ZEROS_MIN) zeros = 0;
    }

    const int width = (mark ? STEP + 1 : 0) + length * STEP;
    if ((anchor & Graphics::ANCHOR_CENTER) != 0) {
        x -= width / 2;
    } else if ((anchor & Graphics::ANCHOR_RIGHT) != 0) {
        x -= width;
    } else if ((anchor & Graphics::ANCHOR_MIDDLE) != 0) {
        y -= 5;
    } else if ((anchor & Graphics::ANCHOR_BOTTOM) != 0) {
        y -= 10;
    }

    auto draw = [&](int at, int seb, int frame) { Game().resCom_->DrawSeb(g, at, y, seb, frame); };
    if (mark) {
        draw(x, sprite, CURRENCY);
        x += 11;
    }
    int pen = x;
    for (int i = length - 1; i >= zeros; --i) {
        draw(pen, sprite, digits[i]);
        // Places 2, 5 and 8 get a comma before them unless they lead the number: in 1200 it comes
        // with the 2.
        if (i % 3 == 2 && i != length - 1) draw(pen - 2, sprite, COMMA);
        pen += STEP;
    }
    if (zeros > 0) draw(pen, AppData::RESCOM_SEB_NUM5_OPT, zeros - ZEROS_MIN);
    return x;
}

}  // namespace vadrin::toolkit
