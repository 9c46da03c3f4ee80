#include "digits.h"

#include <algorithm>

#include "maps.h"

namespace art {
namespace {

Canvas Letters(int digit, int w, int h) {
    static const Maps maps(dataDir + "digits.txt");
    constexpr const char* fonts[] = {"3x5", "4x7", "5x8", "6x8", "7x10"};
    const Canvas all = maps[fonts[w - 3]].pic, c = all.Cut(digit * (w + 1), 0, w, all.h);
    Canvas r(w, h);
    const int more = h - c.h;  // one row below the top is repeated, then one above the foot
    for (int y = 0; y < h; y++) {
        const int from = y < 2 ? y : y - (more > 0) - (more > 1 && y > h - 3);
        r.Draw(c.Cut(0, from, w, 1), 0, y);
    }
    return r;
}

}  // namespace

Canvas DigitShape(int digit, int w, int h) { return Letters(digit, w, h).Swapped("+."); }

Canvas Digit(int digit, int w, int h, char light, char dark, char rim, char soft) {
    // Without a rim, only a column of air parts a digit from the next.
    const bool plain = rim == '.';
    const Canvas shape = plain ? Letters(digit, w - 1, 8) : Letters(digit, w - 2, h - 2);
    const int left = plain ? 0 : 1, top = plain ? std::max(0, h - 9) : 1;
    Canvas c(w, h), corners(w, h);
    for (int y = 0; y < shape.h; y++)
        for (int x = 0; x < shape.w; x++)
            if (shape.Get(x, y) == '#') c.Set(left + x, top + y, y < shape.h / 2 ? light : dark);
            else if (shape.Get(x, y) == '+') corners.Set(left + x, top + y, soft);
    if (!plain) c.Outline(rim, true);
    c.Draw(corners, 0, 0);
    return c;
}

}  // namespace art
