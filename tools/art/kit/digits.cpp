#include "digits.h"

#include <algorithm>

#include "maps.h"

namespace art {

Canvas DigitShape(int digit, int w, int h) {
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

Canvas Digit(int digit, int w, int h, char light, char dark, char rim) {
    // Without a rim, only a column of air parts a digit from the next.
    const bool plain = rim == '.';
    const Canvas shape = plain ? DigitShape(digit, w - 1, 8) : DigitShape(digit, w - 2, h - 2);
    const int left = plain ? 0 : 1, top = plain ? std::max(0, h - 9) : 1;
    Canvas c(w, h);
    for (int y = 0; y < shape.h; y++)
        for (int x = 0; x < shape.w; x++)
            if (shape.Get(x, y) == '#') c.Set(left + x, top + y, y < shape.h / 2 ? light : dark);
    if (!plain) c.Outline(rim, true);
    return c;
}

}  // namespace art
