/*
 * Composes the signs shown over a battle: the banner of the outcome, the turn board, the burst
 * behind damage numbers and the shields beside a guard number. Brush strokes are kept as lists of
 * dots and painted into a plain mask, as are the lettering and digits; Emboss then colours such a
 * mask before it is laid on its cloth or board. The ground is always painted first and the writing
 * last. The burst and the shields hold no number themselves.
 */
#include "verdict.h"

#include <cmath>

#include "../kit/digits.h"
#include "../kit/lettering.h"
#include "framework.h"
#include "logo.h"
#include "ui.h"

namespace art {
namespace {
using Kanji = std::vector<std::vector<Dot>>;  // in a box of 26 x 26

// Each inner list is one stroke, its dots giving x, y and width in the order the brush passes
// them. The first here runs down at x 3, then bends left to 1 while thinning from 2 to 1.6. These
// vectors are filled during static initialisation, so Verdict must not be called from another
// file's static initialiser.
const Kanji WON{{{3, 2, 2}, {3, 16, 2}, {1, 24, 1.6}},
                {{3, 2, 2}, {8, 2, 2}},
                {{8, 2, 2}, {8, 23, 2}, {6, 23, 1.6}},
                {{3, 8.5, 1.4}, {8, 8.5, 1.4}},
                {{3, 14.5, 1.4}, {8, 14.5, 1.4}},
                {{12, 1, 1.6}, {14, 3, 2}},
                {{23, 1, 2}, {21, 3, 1.6}},
                {{12, 6, 1.8}, {24, 6, 1.8}},
                {{11, 10, 1.8}, {25, 10, 1.8}},
                {{18, 0, 2}, {16, 10, 2}, {11, 16, 1.4}},
                {{20, 10, 1.6}, {25, 15, 2.4}},
                {{13, 18, 1.8}, {22, 18, 1.8}},
                {{22, 18, 2}, {21, 24, 2}, {19, 24, 1.6}},
                {{17, 14, 2}, {16, 21, 2}, {12, 25, 1.4}}};
const Kanji LOST{{{2, 2, 2}, {2, 18, 2}},
                 {{2, 2, 2}, {10, 2, 2}},
                 {{10, 2, 2}, {10, 18, 2}},
                 {{2, 7.5, 1.4}, {10, 7.5, 1.4}},
                 {{2, 12.5, 1.4}, {10, 12.5, 1.4}},
                 {{2, 18, 2}, {10, 18, 2}},
                 {{4, 21, 2.2}, {1, 25, 1.6}},
                 {{8, 21, 1.6}, {10, 24, 2.2}},
                 {{17, 0, 2.4}, {16, 7, 2}, {13, 12, 1.4}},
                 {{16, 6, 2}, {25, 6, 2}},
                 {{22, 7, 2.2}, {20, 17, 2.2}, {13, 25, 1.4}},
                 {{15, 11, 1.4}, {19, 19, 2}, {25, 24, 2.8}}};
const Kanji SHARED{{{9, 1, 2.8}, {6, 7, 2.4}, {1, 12, 1.4}},
                   {{16, 1, 1.6}, {20, 7, 2.4}, {25, 11, 3}},
                   {{6, 12, 2.2}, {19, 12, 2.2}},
                   {{19, 12, 2.4}, {18, 23, 2.4}, {14, 23, 1.6}},
                   {{11, 12, 2.4}, {9, 19, 2.2}, {3, 25, 1.4}}};

// Second signs of the pairs: GAIN follows WON and NORTH follows LOST, while a draw is DRAWN
// followed by SHARED.
const Kanji GAIN{{{12, 1, 1.4}, {7, 4, 2}, {2, 5, 1.6}},
                 {{0, 9, 1.8}, {13, 9, 1.8}},
                 {{7, 4, 2}, {7, 25, 2}},
                 {{7, 10, 2}, {4, 15, 1.8}, {0, 19, 1.2}},
                 {{8, 11, 1.6}, {12, 16, 2.2}},
                 {{17, 4, 2.2}, {17, 17, 2}},
                 {{23, 0, 2.2}, {23, 24, 2.2}, {20, 23, 1.4}}};
const Kanji NORTH{{{9, 1, 2.2}, {9, 25, 2.2}},
                  {{1, 9, 2}, {9, 9, 1.8}},
                  {{0, 21, 2.2}, {9, 17, 1.4}},
                  {{16, 1, 2.2}, {16, 21, 2.2}, {18, 24, 2.2}, {23, 24, 2.2}, {25, 19, 1.4}},
                  {{25, 6, 1.4}, {21, 10, 1.8}, {16, 12, 2}}};
const Kanji DRAWN{{{1, 3, 2}, {11, 3, 2}},
                  {{11, 3, 2}, {11, 9, 2}},
                  {{11, 9, 1.8}, {2, 9, 1.8}},
                  {{2, 9, 2}, {1, 16, 2}},
                  {{1, 16, 1.8}, {12, 16, 2}, {11, 24, 2.2}, {7, 23, 1.4}},
                  {{21, 0, 2.2}, {21, 25, 2.4}}};

// Two signs as high as the banner, as a brush of two fingers' width writes them.
Canvas Signs(const Kanji& first, const Kanji& second) {
    // The strokes are squeezed to .81 of their width and thickened by a fifth. The second sign
    // starts 24 further right, at 26, so a dot at x 25 lands near 46.
    Canvas c(60, 30);
    int x = 2;
    for (const Kanji* sign : {&first, &second}) {
        // Copied by value on purpose: the dots are rescaled in place, and the shared tables must
        // stay as they are.
        for (auto stroke : *sign) {
            for (Dot& d : stroke) d = {x + d.x * .81, 2 + d.y, d.w * 1.2};
            Brush(c, stroke, '#');
        }
        x += 24;
    }
    return c;
}

// A lacquered board with gold corners; the ramp from dark to light.
Canvas Lacquered(int w, int h, Ramp r) {
    // The ramp needs three tones: [1] for the body, [2] for the sheen and [0] for the shade. Sheen
    // and shade begin just inside the three nested frames, which are drawn afterwards and trim
    // their ends.
    Canvas c(w, h, r[1]);
    c.Rect(0, 3, w, 2, r[2]), c.Rect(0, h - 6, w, 3, r[0]);
    c.Frame(0, 0, w, h, 'a'), c.Frame(1, 1, w - 2, h - 2, '3'), c.Frame(2, 2, w - 4, h - 4, '1');
    for (int x : {0, w - 1})
        for (int y : {0, h - 1}) c.Set(x, y, '.');
    // The corner pieces are 5 x 5 and stay inside the outer frame: at width 90 they start at 1 and
    // 84.
    for (int x : {1, w - 6})
        for (int y : {1, h - 6})
            c.Rect(x, y, 5, 5, '2'), c.Frame(x, y, 5, 5, '1'), c.Rect(x + 1, y + 1, 2, 1, '4');
    return c;
}
}  // namespace

// A war banner, cut like a swallow's tail.
Canvas Verdict(int result) {
    // Indexed by result: 0 victory, 1 defeat, 2 draw, and no other value is valid. Cloth and
    // letters must each have three characters, as they are read by position up to [2]. The signs
    // are held by reference, so no strokes are copied.
    const struct {
        const Kanji &first, &second;
        const char* word;
        Ramp cloth;
        const char* letters;
    } all[] = {{WON, GAIN, "Victory", "xyz", "g43"},
               {LOST, NORTH, "Defeat", "aST", "~[]"},
               {DRAWN, SHARED, "Draw", "GHB", "ggf"}};
    const auto& [first, second, word, cloth, letters] = all[result];
    Canvas c(140, 36);
    for (int y = 1; y < 35; y++) {
        // The tail: end is 137 in the outer rows and falls to 135 around the middle, which cuts
        // the notch. Edge counts rows from the nearer hem, 0 at y 1 and y 34, so both hems get the
        // same trim.
        const int end = 135 + std::abs(2 * y - 35) / 12, edge = std::min(y - 1, 34 - y);
        c.Rect(1, y, end, 1,
               edge == 0   ? '2'
               : edge == 1 ? '4'
               : edge == 2 ? cloth[0]
               : y < 10    ? cloth[2]
                           : cloth[1]);
        c.Set(end, y, '2');
    }
    // The pole covers the first three columns of the cloth, so it has to come after the rows and
    // before the outline.
    c.Rect(1, 1, 3, 34, 'k'), c.Rect(1, 1, 1, 34, 'm'), c.Rect(3, 1, 1, 34, 'i');
    c.Outline('a');
    const Relief raised{.fill = letters,
                        .lit = letters[0],
                        .dark = letters[2],
                        .rims = "a",
                        .thick = 1,
                        .body = cloth[0],
                        .foot = 'a'};
    constexpr int SIGNS = 51;
    const Canvas text = Brushed(word);
    // Centres signs and word together on the 139 columns that cloth and outline take up. A word 60
    // wide gives a left of 14 and starts at 65.
    const int left = (139 - SIGNS - text.w) / 2;
    c.Draw(Emboss(Signs(first, second), raised), left, 3);
    // Unlike the signs, the word has no rim, and its foot takes the dark tone of the cloth instead
    // of 'a'.
    c.Draw(Emboss(text, {.fill = letters,
                         .lit = letters[0],
                         .dark = letters[2],
                         .rims = "",
                         .thick = 1,
                         .foot = cloth[0]}),
           left + SIGNS, 8);
    return c;
}

Canvas TurnBanner(int turn) {
    Canvas c = Lacquered(90, 26, "xyz");
    // An icon and its mirror image on the same spot make crossed swords. The pairs at 12 and 64
    // are 14 wide, so each stands 12 from its end of the board.
    c.Draw(Icon("sword"), 12, 6), c.Draw(Icon("sword").Mirrored(), 12, 6);
    c.Draw(Icon("sword"), 64, 6), c.Draw(Icon("sword").Mirrored(), 64, 6);
    const Canvas digit = Doubled(DigitShape(turn, 7, 10));
    // A larger canvas gives the digit a margin for the rim and foot that Emboss adds. Being 18
    // wide, it is centred on the board at 36.
    Canvas big(18, 24);
    big.Draw(digit, 2, 1);
    c.Draw(Emboss(big, {.fill = "443",
                        .lit = 'g',
                        .dark = '2',
                        .rims = "a",
                        .thick = 1,
                        .body = 'h',
                        .foot = 'a'}),
           36, 2);
    return c;
}

Canvas DamageGround(int w) {
    Canvas c(w, 16);
    for (int y = 1; y < 15; y++)
        for (int x = 1; x < w - 1; x++) {
            // Position on an ellipse that fits the plate, with t as the angle counted in
            // fourteenths of a turn. Spike is 1 where t is whole and 0 halfway between, which
            // makes 14 points. As 14 is a whole number, the pattern closes without a seam where
            // the angle jumps from half a turn to minus half.
            const double a = (x + .5 - w / 2.) / (w / 2. - 1), b = (y + .5 - 8) / 7,
                         t = std::atan2(b, a) * 14 / 6.28318,
                         spike = std::abs(t - std::floor(t) - .5) * 2;
            const double r = std::hypot(a, b);
            // The edge swings between .74 and 1.04 of the radius and the filling between .6 and
            // .8; the band left between them is the '3' border.
            if (r < .74 + .3 * spike) c.Set(x, y, r < .6 + .2 * spike ? (y < 5 ? 'z' : 'y') : '3');
        }
    c.Outline('a');
    return c;
}

// A shield at either end: the number between them stays readable.
Canvas GuardSign() {
    const Canvas half =
        Pixels("uuuwwww\nuTTTvvv\nuTgTvgv\nuTTTvvv\nuTTTvvv\n.uTTvv.\n..uTv..\n...v...");
    Canvas c(44, 10);
    // The shield is 7 wide, so at 1 and 36 both keep a pixel for the outline, with columns 8 to 35
    // between them.
    for (int x : {1, 36}) c.Draw(half, x, 1);
    c.Outline('a', true);
    return c;
}

}  // namespace art
