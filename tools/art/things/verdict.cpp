#include "verdict.h"

#include <cmath>

#include "../kit/digits.h"
#include "../kit/lettering.h"
#include "framework.h"
#include "ui.h"

namespace art {
namespace {
using Letter = std::vector<std::vector<Dot>>;  // in a box of 30 x 32

const Letter KA{{{4, 12, 5}, {17, 10, 5}, {21, 12, 5}, {20, 21, 5}, {16, 28, 4}, {12, 26, 3}},
                {{13, 3, 5}, {11, 14, 5}, {4, 27, 4}},
                {{23, 7, 4}, {28, 15, 5}}};
const Letter CHI{{{4, 10, 5}, {25, 8, 5}},
                 {{14, 3, 5},
                  {10, 15, 5},
                  {7, 21, 4},
                  {15, 16, 4},
                  {23, 18, 5},
                  {24, 24, 5},
                  {18, 28, 4},
                  {11, 29, 3}}};
const Letter MA{
    {{5, 8, 5}, {25, 8, 4}},
    {{6, 15, 5}, {24, 15, 4}},
    {{15, 3, 5}, {15, 23, 5}, {11, 28, 4}, {6, 26, 4}, {9, 22, 4}, {17, 24, 4}, {25, 28, 4}}};
const Letter KE{{{6, 4, 5}, {4, 16, 5}, {6, 27, 4}, {10, 21, 3}},
                {{13, 11, 5}, {27, 10, 4}},
                {{21, 3, 5}, {22, 16, 5}, {17, 29, 4}}};
const Letter HI{{{3, 8, 4},
                 {12, 6, 5},
                 {7, 15, 5},
                 {8, 24, 5},
                 {15, 28, 5},
                 {21, 22, 5},
                 {21, 7, 4},
                 {28, 17, 4}}};
const Letter KI{{{5, 9, 4}, {24, 6, 4}},
                {{6, 15, 4}, {25, 12, 4}},
                {{13, 3, 4}, {21, 21, 4}},
                {{7, 20, 3}, {8, 26, 4}, {15, 28, 4}, {22, 27, 3}}};
const Letter WA{{{9, 3, 5}, {9, 29, 4}},
                {{3, 10, 4},
                 {12, 8, 4},
                 {3, 23, 4},
                 {13, 14, 4},
                 {23, 13, 5},
                 {27, 20, 5},
                 {22, 27, 4},
                 {16, 28, 3}}};

Canvas Written(const std::vector<const Letter*>& word, double size, const Relief& r) {
    Canvas shape(140, 36);
    double x = 2;
    for (const Letter* letter : word) {
        for (auto stroke : *letter) {
            for (Dot& d : stroke) d = {x + d.x * size, 3 + d.y * size, std::max(3., d.w * size)};
            Brush(shape, stroke, '#');
        }
        x += 29 * size;
    }
    return Emboss(shape, r);
}

// A lacquered board with gold corners; the ramp from dark to light.
Canvas Plaque(int w, int h, Ramp r) {
    Canvas c(w, h, r[1]);
    c.Rect(0, 3, w, 2, r[2]), c.Rect(0, h - 6, w, 3, r[0]);
    c.Frame(0, 0, w, h, 'a'), c.Frame(1, 1, w - 2, h - 2, '3'), c.Frame(2, 2, w - 4, h - 4, '1');
    for (int x : {0, w - 1})
        for (int y : {0, h - 1}) c.Set(x, y, '.');
    for (int x : {1, w - 6})
        for (int y : {1, h - 6})
            c.Rect(x, y, 5, 5, '2'), c.Frame(x, y, 5, 5, '1'), c.Rect(x + 1, y + 1, 2, 1, '4');
    return c;
}
}  // namespace

Canvas Verdict(int result) {
    struct Words {
        std::vector<const Letter*> kana;
        const char* latin;
        Ramp board;
        double size;
        int x, latinX, latinY;
        bool large;
    };
    const Words all[] = {{{&KA, &CHI}, "VICTORY", "xyz", .86, 8, 70, 13, true},
                         {{&MA, &KE}, "DEFEAT", "SST", .86, 10, 74, 13, true},
                         {{&HI, &KI, &WA, &KE}, "DRAW", "GHB", .8, 8, 114, 15, false}};
    const Words& w = all[result];
    Canvas c = Plaque(140, 36, w.board);
    const Relief relief = result == 1 ? Relief{.fill = "~[]",
                                               .lit = '~',
                                               .dark = '{',
                                               .rims = "S",
                                               .thick = 2,
                                               .body = 's',
                                               .foot = 'a'}
                                      : Relief{.fill = "443",
                                               .lit = 'g',
                                               .dark = '2',
                                               .rims = "h",
                                               .thick = 2,
                                               .body = 'h',
                                               .foot = 'a'};
    c.Draw(Written(w.kana, w.size, relief), w.x, 1);
    Canvas latin = Label(w.latin, result == 1 ? ']' : 'g');
    if (w.large) latin = Doubled(latin);
    Canvas rimmed(latin.w + 2, latin.h + 2);
    rimmed.Draw(latin, 1, 1), rimmed.Outline(result == 1 ? 's' : 'h', true);
    c.Draw(rimmed, w.latinX, w.latinY - 1);
    return c;
}

Canvas TurnBanner(int turn) {
    Canvas c = Plaque(90, 26, "xyz");
    c.Draw(Icon("sword"), 12, 6), c.Draw(Icon("sword").Mirrored(), 12, 6);
    c.Draw(Icon("sword"), 64, 6), c.Draw(Icon("sword").Mirrored(), 64, 6);
    const Canvas digit = Doubled(DigitShape(turn, 7, 10));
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
            const double a = (x + .5 - w / 2.) / (w / 2. - 1), b = (y + .5 - 8) / 7,
                         t = std::atan2(b, a) * 14 / 6.28318,
                         spike = std::abs(t - std::floor(t) - .5) * 2;
            const double r = std::hypot(a, b);
            if (r < .74 + .3 * spike) c.Set(x, y, r < .6 + .2 * spike ? (y < 5 ? 'z' : 'y') : '3');
        }
    c.Outline('a');
    return c;
}

Canvas GuardWord() {
    Canvas c(44, 10);
    c.Draw(Mark("guard", 21, 7, '.').Swapped("#4"), 1, 1), c.Draw(Label("GUARD", 'g'), 24, 3);
    c.Outline('a', true);
    return c;
}

}  // namespace art
