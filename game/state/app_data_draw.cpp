// Amounts of money, tiled frames and meters.
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/state/app_data.h"

namespace vadrin::main {

// Round amounts end with a sign that stands for their zeros: 1200 is 1,2 and "hundreds".
int AppData::DrawMoney(Graphics& g, int x, int y, int value, int anchor, int sprite, bool mark) {
    // Frames 0 to 9 of a number sprite are the digits themselves, so the comma and the currency
    // mark follow them as 10 and 11.
    constexpr int STEP = 8, COMMA = 10, CURRENCY = 11;
    constexpr int ZEROS_MIN = 2, ZEROS_MAX = 8;

    // Ten places hold the largest int, 2147483647. An amount of 0 or less yields no digits, so at
    // most the mark is drawn for it.
    std::array<int, 10> digits;  // the last one first
    int length = 0;
    for (int rest = value; rest > 0; rest /= 10) digits[length++] = rest % 10;
    int zeros = 0;
    if (sprite == RESCOM_SEB_NUM5) {
        while (zeros < std::min(length, ZEROS_MAX) && digits[zeros] == 0) ++zeros;
        // A single zero stays a digit, as the signs begin at two zeros.
        if (zeros < ZEROS_MIN) zeros = 0;
    }

    // Zeros that a sign replaces still count here: 1200 is 32 pixels wide, 41 with the mark.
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

    auto draw = [&](int at, int seb, int frame) { resCom_->DrawSeb(g, at, y, seb, frame); };
    if (mark) {
        draw(x, sprite, CURRENCY);
        x += 11;
    }
    int pen = x;
    for (int i = length - 1; i >= zeros; --i) {
        draw(pen, sprite, digits[i]);
        // Places count from the right: 1200 gets its comma before the 2, where i is 2. The first
        // digit of 120 also has i = 2 but must not start with a comma.
        if (i % 3 == 2 && i != length - 1) draw(pen - 2, sprite, COMMA);
        pen += STEP;
    }
    // Frame 0 stands for two zeros, so 1200 ends with frame 0 and eight zeros give frame 6.
    if (zeros > 0) draw(pen, RESCOM_SEB_NUM5_OPT, zeros - ZEROS_MIN);
    return x;
}

void AppData::DrawSebRepeat(Graphics& g, int x, int y, const Seb& seb, int frame, int width,
                            int height) {
    const auto [left, top, stepX, stepY] = seb.GetBoundingRect(frame);
    if (width == -1) width = stepX;
    if (height == -1) height = stepY;
    // Has to come before the loops, which would never end with a step of 0.
    if (stepX < 1 || stepY < 1) return;  // an empty frame
    const ClipScope clip(g, x, y, width, height);
    for (int i = x; i < x + width; i += stepX) {
        for (int j = y; j < y + height; j += stepY) seb.Draw(g, i, j, frame, Seb::ALL_LAYERS);
    }
}

// Spreads the value over scaleNum bars, each filled from the bottom. With value 53, max 100, ten
// bars and height 12, a bar is 4 pixels high, capacity is 10 and rest starts at 212: five full
// bars take 40 each, and the sixth shows 12 / 10 = 1 pixel.
void AppData::DrawMeter(Graphics& g, int x, int y, int value, int max, int scaleNum, bool reverse,
                        int anchor, int height) {
    const int width = scaleNum * 2 + 3;
    if ((anchor & Graphics::ANCHOR_RIGHT) != 0) {
        x -= width;
    } else if ((anchor & Graphics::ANCHOR_CENTER) != 0) {
        x -= width / 2;
    }
    g.FillRect(x, y, width, height - 4, Graphics::BLACK);
    if (height > 8) {
        g.FillRect(x + 1, y + 1, width - 2, height - 6, Graphics::GetColorOfRGB(64, 64, 64));
        y -= 2;
    } else {
        height += 2;
        y -= 3;
    }

    const int barHeight = height - 8;
    const int capacity = std::max(1, Div(max, scaleNum));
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

}  // namespace vadrin::main
