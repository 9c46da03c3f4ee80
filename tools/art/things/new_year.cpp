// The first morning of the year: a letter comes before the sun is up.
#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"
#include "actors.h"
#include "events.h"
#include "portraits.h"
#include "scenery.h"

namespace art {
namespace {
// Cut bamboo and pine in a straw tub, as they stand at every gate.
Canvas GatePine() {
    // Pine and tub get canvases of their own, so that each is outlined where it crosses what lies
    // behind. The tub comes last, as it hides the ends of the canes.
    Canvas c(34, 62);
    auto cane = [&](int x, int top) {
        for (int y = top; y < 50; y++)
            for (int i = 0; i < 7; i++) {
                // Column i begins i rows below the top, so the cut falls to the right.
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
        // The rope hangs in a parabola: 0 rows down at the left end, 2 at x = 45, 3 in the middle.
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

// x is the middle of the figure and foot the row of the strip under it; the picture is placed 16
// pixels to the left and 30 up from there.
struct Neighbor {
    size_t head, clothes;  // of Heads and Outfits
    int x, foot;
};

// A roof under snow, with a light and a thread of smoke.
void Home(Canvas& c, int x, int y, int frame) {
    Canvas one(16, 12);
    one.Draw(
        Pixels("....~~~~~~....\n...~[[[[[[]...\n..~[[[[[[[[]..\n.~[[[[[[[[[[].\n~[[[[[[[[[[[[]\n{{}"
               "}}}}}}}}}}}\n.ijjj44jj44ji.\n.ijjj44jj44ji.\n.ihhhhhhhhhhi."),
        1, 1);
    one.Outline('}'), c.Draw(one, x, y);
    // .19635 is a 32nd of a full turn, so the smoke repeats every 32 frames. The sway grows with i
    // and is zero at the roof.
    for (int i = 0; i < 14; i++)
        c.Rect(x + 9 + int(std::lround(1.6 * std::sin((i * 4 - frame) * .19635) * i / 14)), y - i,
               i < 9 ? 2 : 1, 1, '&');
}

void GreatSun(Canvas& c, int cx, int cy, double r) {
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            const double away = std::hypot(x - cx, y - cy);
            // The tone runs from 0 at the top over 3.4 in the middle to 6.8 at the bottom; the .14
            // either way mixes two tones in a checkerboard where they meet. Clamping keeps the
            // index within the seven tones.
            const double tone = (y - cy + r) / r * 3.4 + ((x + y) % 2 ? .14 : -.14);
            if (away < r) c.Set(x, y, "@%3!0zz"[std::clamp(int(tone), 0, 6)]);
            else if (away < r + 5 - (x + y) % 2 * 3) c.Set(x, y, '&');
        }
}
}  // namespace

Canvas NewYear(int frame) {
    Canvas c(180, 80, '7');
    constexpr int bands[] = {14, 23, 32, 41, 80};
    for (int y = 0, k = 0; y < 80; y++) {
        while (y >= bands[k]) k++;
        // The last two rows of a band borrow every fourth pixel from the next one: rows 12 and 13
        // for the band that ends at 14. The last band has no next, hence the limit of 4.
        for (int x = 0; x < 180; x++)
            c.Set(x, y, "78=%@"[std::min(4, k + (bands[k] - y < 3 && (x + y * 2) % 4 == 0))]);
    }
    GreatSun(c, 90, 37, 25.6);
    // On a canvas of its own, as the swap of tones must not touch the sky and the sun.
    Canvas mountain(180, 80);
    GreatMountain(mountain, 140, 17, .6);
    c.Draw(mountain.Swapped("v}u}tsw{"), 0, 0);
    for (auto [w, x, y] : {std::tuple{40, 112, 43}, {34, 30, 28}, {30, 50, 41}})
        c.Draw(Cloud(w, w).Swapped("'%]9~&"), x, y);
    for (int x = 0; x < 180; x++) {
        // Two bumps, 7 rows high at x = 53 and 5 at x = 118, lift the ground beneath the houses.
        const int y = 52 + int(2 * std::sin(x / 19.) + std::sin(x / 6.) -
                               7 * std::exp(-std::pow((x - 53) / 16., 2)) -
                               5 * std::exp(-std::pow((x - 118) / 12., 2)));
        c.Rect(x, y, 1, 80 - y, '['), c.Rect(x, y, 1, 1, '~'), c.Rect(x, y + 12, 1, 80, ']');
    }
    Home(c, 39, 35, frame), Home(c, 56, 36, frame + 20), Home(c, 111, 38, frame + 40);
    GateRope(c);
    c.Draw(GatePine(), 1, 20), c.Draw(GatePine().Mirrored(), 145, 20);

    for (const Neighbor& n :
         {Neighbor{9, 2, 43, 74}, {15, 0, 60, 79}, {10, 9, 120, 79}, {14, 1, 136, 74}}) {
        c.Rect(n.x - 7, n.foot, 14, 1, '{'), c.Rect(n.x - 5, n.foot + 1, 10, 1, '{');
        // A neighbor stands one row higher for 5 of every 32 frames, at a moment set by x: the one
        // at 60 in frames 4 to 8.
        c.Draw(Villager(Heads()[n.head], Outfits()[n.clothes], n.x < 90), n.x - 16,
               n.foot - 30 - ((frame + n.x) % 32 < 5));
    }

    // Fumi, and what she brings
    const int lift = frame / 8 % 2;
    c.Draw(BigFigure(VADRIN, frame < 6 ? Calm : Offering), 71, 27);
    Canvas letter(30, 20);
    letter.Rect(1, 1, 26, 16, 'g'), letter.Rect(1, 16, 26, 1, 'f'), letter.Rect(26, 1, 1, 16, 'f');
    // The folds start at the upper corners and meet at columns 13 and 14 in row 9, where the seal
    // then covers them.
    for (int i = 0; i < 13; i++)
        letter.Set(1 + i, 1 + i * 2 / 3, 'd'), letter.Set(26 - i, 1 + i * 2 / 3, 'd');
    letter.Rect(11, 7, 6, 5, 'z'), letter.Rect(12, 8, 2, 1, '0'), letter.Rect(11, 11, 6, 1, 'y');
    letter.Outline('a');
    c.Draw(letter, 76, 63 - lift);
    const Canvas hand = Pixels(".aaaa.\naZZZ5a\naZZZZa\naYZZZa\n.aaaa.");
    c.Draw(hand.Mirrored(), 74, 72 - lift), c.Draw(hand, 100, 72 - lift);
    return c;
}

}  // namespace art
