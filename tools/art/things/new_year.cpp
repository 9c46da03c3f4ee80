// The first morning of the year: a letter comes before the sun is up.
#include <cmath>

#include "../kit/foliage.h"
#include "buildings.h"
#include "events.h"
#include "portraits.h"
#include "scenery.h"

namespace art {
namespace {
// Cut bamboo and pine in a straw tub, as they stand at every gate.
Canvas GatePine() {
    Canvas c(34, 62);
    auto cane = [&](int x, int top) {
        for (int y = top; y < 50; y++)
            for (int i = 0; i < 7; i++) {
                if (y < top + i) continue;  // cut aslant
                const bool joint = (y - top) % 14 == 13;
                c.Set(x + i, y,
                      y < top + i + 5 - i / 2 && y < top + 9 ? (i == 0 || i == 6 ? 'C' : 'F')
                      : joint                                ? 'A'
                                                             : "DEDCCBB"[i]);
            }
    };
    cane(13, 2), cane(6, 12), cane(20, 9);
    c.Outline('G');
    Canvas pine(34, 62);
    Cushions(pine, {{7, 38, 7, 5}, {26, 37, 7, 5}, {16, 43, 10, 5}, {4, 45, 5, 4}, {29, 45, 5, 4}},
             ramp::PINE);
    pine.Outline('G'), c.Draw(pine, 0, 0);
    const Canvas plum = Pixels(".zz.\nz3gz\nzggz\n.zz.");
    c.Draw(plum, 8, 38), c.Draw(plum, 21, 41), c.Draw(plum, 15, 35);
    Canvas tub(34, 62);
    for (int y = 46; y < 61; y++)
        for (int x = 6; x < 28; x++) tub.Set(x, y, "rqqpqqpqppqppoppoponoo"[x - 6]);
    tub.Rect(6, 49, 22, 2, 'z'), tub.Rect(6, 51, 22, 1, 'g'), tub.Rect(6, 56, 22, 1, 'n');
    tub.Draw(Pixels("zz.zz\nzyzyz\n.zyz.\nzz.zz\nz...z"), 14, 48);
    tub.Outline('a'), c.Draw(tub, 0, 0);
    return c;
}

// A rope of straw with paper folded like lightning.
void GateRope(Canvas& c) {
    for (int x = 0; x < c.w; x++) {
        const int sag = int(std::lround(3 - 3 * std::pow((x - c.w / 2.) / (c.w / 2.), 2)));
        for (int y = 0; y < 6; y++)
            c.Set(x, sag + y,
                  y == 0 || y == 5  ? 'n'
                  : (x + y) % 6 < 2 ? 'o'
                  : (x + y) % 6 < 4 ? 'q'
                                    : 'r');
    }
    const Canvas paper = Pixels("gggg..\ngggf..\n..gggg\n..gggf\ngggg..\ngggf..\n..gggg\n..gggf");
    for (int x : {20, 57, 117, 154}) {
        Canvas p(9, 11);
        p.Draw(paper, 1, 1), p.Outline('c'), c.Draw(p, x, 6 + (x > 40 && x < 140 ? 2 : 1));
    }
}
}  // namespace

Canvas NewYear(int frame) {
    Canvas c(180, 80, '7');
    constexpr int bands[] = {14, 23, 32, 41, 80};
    for (int y = 0, k = 0; y < 80; y++) {
        while (y >= bands[k]) k++;
        for (int x = 0; x < 180; x++)
            c.Set(x, y, "78=%@"[std::min(4, k + (bands[k] - y < 3 && (x + y * 2) % 4 == 0))]);
    }
    for (int y = -18; y <= 18; y++)  // the sun
        for (int x = -18; x <= 18; x++)
            if (x * x + y * y < 18.6 * 18.6) c.Set(131 + x, 36 + y, y < -8 ? '0' : 'z');
    Canvas mountain(180, 80);
    GreatMountain(mountain, 103, 18, .6);
    c.Draw(mountain.Swapped("v}u}tsw{"), 0, 0);
    for (auto [w, x, y] : {std::tuple{40, 120, 40}, {34, 24, 32}, {26, 76, 46}})
        c.Draw(Cloud(w, w).Swapped("'%]9~&"), x, y);
    for (int x = 0; x < 180; x++) {
        const int y = 57 + int(3 * std::sin(x / 19.) + 1.5 * std::sin(x / 6.));
        c.Rect(x, y, 1, 80 - y, '['), c.Rect(x, y, 1, 1, '~'), c.Rect(x, y + 10, 1, 80, ']');
    }
    const Canvas home = Pixels(
        "....~~~~~~....\n...~[[[[[[]...\n..~[[[[[[[[]..\n.~[[[[[[[[[[].\n~[[[[[[[[[[[[]\n{{}}}}}}}}"
        "}}}}\n.ijjj44jj44ji.\n.ijjj44jj44ji.\n.ihhhhhhhhhhi.");
    for (auto [x, y] : {std::pair{102, 51}, {122, 54}, {136, 49}, {110, 60}, {130, 63}}) {
        Canvas one(16, 12);
        one.Draw(home, 1, 1), one.Outline('}'), c.Draw(one, x, y);
    }
    GateRope(c);
    c.Draw(GatePine(), 1, 20), c.Draw(GatePine().Mirrored(), 145, 20);

    // Fumi, and what she brings
    const int lift = frame / 4 % 2;
    c.Draw(Portrait("vadrin", Speaking).Mirrored(), 38, 44);
    Canvas arm(44, 44);
    for (int i = 0; i < 18; i++)
        arm.Rect(6 + i / 2, 40 - i, 8, 2, 'T'), arm.Rect(6 + i / 2, 40 - i, 2, 2, 'U'),
            arm.Rect(13 + i / 2, 40 - i, 1, 2, 'S');
    arm.Rect(14, 21, 9, 3, 'g'), arm.Rect(21, 21, 2, 3, 'e');
    arm.Rect(16, 15, 6, 6, 'Z'), arm.Outline('a');
    Canvas letter(44, 44);
    letter.Rect(9, 1, 28, 17, 'g'), letter.Rect(9, 17, 28, 1, 'f'), letter.Rect(36, 1, 1, 17, 'f');
    for (int i = 0; i < 14; i++)
        letter.Set(9 + i, 1 + i * 2 / 3, 'd'), letter.Set(36 - i, 1 + i * 2 / 3, 'd');
    letter.Rect(20, 7, 6, 5, 'z'), letter.Rect(21, 8, 2, 1, '0'), letter.Rect(20, 11, 6, 1, 'y');
    letter.Outline('a');
    arm.Draw(letter, 0, 0);
    for (int i = 0; i < 3; i++)
        arm.Rect(15 + i * 3, 14, 2, 5, 'Z'), arm.Rect(15 + i * 3, 14, 2, 1, '5'),
            arm.Rect(17 + i * 3, 14, 1, 5, 'Y');
    c.Draw(arm, 60, 34 - lift * 2);
    return c;
}

}  // namespace art
