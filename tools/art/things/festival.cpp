// Summer festival at night: drum tower, lanterns, fireworks over the roofs.

#include <array>
#include <cmath>

#include "../kit/foliage.h"
#include "actors.h"
#include "buildings.h"
#include "effects.h"
#include "events.h"
#include "land.h"
#include "people.h"
#include "portraits.h"
#include "scenery.h"
#include "war.h"

namespace art {
namespace {
void Lanterns(Canvas& c, int x0, int y0, int x1, int y1, int sag, int swing, bool lit = false) {
    static const Canvas lamp = Pixels(".aaa.\na@!0a\n@!@!z\n@!@!z\n@!!0z\na!0za\n.aaa.");
    // x1 must be greater than x0, since n divides below. The cord is a straight line plus a
    // parabola that is 0 at both ends and sag in the middle: from 39 to 140 at height 10, with a
    // sag of 12, it hangs down to row 22 at i = 50.
    const int n = x1 - x0;
    auto y = [&](int i) {
        return y0 + (y1 - y0) * i / n + int(std::lround(4. * sag * i * (n - i) / n / n));
    };
    auto each = [&](auto draw) {
        // A lamp at every tenth pixel from 5 on, but none in the last few; only every second one
        // swings.
        for (int i = 5; i < n - 3; i += 10) draw(x0 + i, y(i), i / 10 % 2 ? swing : 0);
    };
    for (int i = 0; i <= n; i++) c.Set(x0 + i, y(i), 'i');
    // The glow goes in before the lamps and changes only the tones S and T of the sky, so stars
    // and poles keep theirs.
    if (lit)
        each([&](int x, int top, int) {
            for (int v = -6; v <= 6; v++)
                for (int u = -6; u <= 6; u++)
                    if (u * u + v * v < 40 - (u + v) % 2 * 14)
                        if (const char k = c.Get(x + u, top + 4 + v); k == 'S' || k == 'T')
                            c.Set(x + u, top + 4 + v, k == 'S' ? 'V' : 'W');
        });
    each([&](int x, int top, int aside) { c.Draw(lamp, x - 2 + aside, top + 1); });
}

constexpr int STAGE = 55;  // where its boards lie

Canvas NightSky(int frame) {
    Canvas c(180, 80);
    // Each band of ten rows fades into the next tone by a fixed pattern: no pixel takes it in the
    // band's rows 0 to 2, a quarter do in 3 and 4, half in 5 to 7, three quarters in 8 and 9.
    for (int y = 0; y < 80; y++)
        for (int x = 0; x < 180; x++)
            c.Set(x, y, "sSSTT"[std::min(4, y / 10 + (y % 10 * 4 / 10 > (x + y * 2) % 4))]);
    for (int i = 0; i < 26; i++) c.Set((i * 47 + 9) % 180, (i * 29 + 3) % 26, i % 3 ? 'U' : 'w');
    Fireworks(c, frame,
              {{4, 20, 15, "g49423z2"},
               {16, 152, 14, ""},
               {26, 56, 9, "9R8QzP3Q4R"},
               {36, 124, 8, "g9987726"},
               {46, 16, 18, ""},
               {56, 160, 17, "g49423z2"}});
    return c;
}

// Clothes for a summer night; the arms sway to one side, then to the other.
Canvas Dancer(const Look& who, Ramp cloth, Ramp trim, int step) {
    // Both hands in each of the four steps, measured from 15, 29 on the canvas, with up negative.
    // The arms and the fists drawn at the end use the same points, so they stay together when a
    // pose is changed here.
    constexpr P hands[][2] = {{{10, -20}, {-4, -16}},
                              {{8, -10}, {-8, -10}},
                              {{4, -16}, {-10, -20}},
                              {{7, -13}, {-7, -13}}};
    const auto& [lead, other] = hands[step];
    Canvas c = Clothed({.chest = "coat",
                        .skirt = "sash",
                        .shoulder = "wide",
                        .plate = cloth,
                        .trim = trim,
                        .crest = "3",
                        .sleeve = cloth,
                        .guard = "XYZ"},
                       {.cut = "slim", .cloth = cloth, .guard = "efg"},
                       {{0, -12}, {0, -6}, lead, other, false, {"stand", -3, 0}, {"stand", 2, 0}});
    c.Draw(HeadOf(who, DownLeft), 0, 0);
    for (P hand : hands[step]) c.Draw(Fist(), 15 + hand.x, 29 + hand.y);
    return c;
}

// One picture for every year: of the tower one sees Fumi, and a straw hat. Who is below it, and how many, the crowd
// hides.
Canvas HumanTower(int frame) {
    // .19635 is a 32nd of a full turn, so the tower sways twice in the 64 frames and ends where it
    // began. Rounded, lean is -1, 0 or 1.
    const int lean = int(std::lround(1.4 * std::sin(frame * .19635)));
    Canvas c(44, 80), legs(44, 80);
    for (int i = 0; i < 17; i++)
        for (int x : {16 - i / 3, 22 + i / 3})
            legs.Rect(x, 33 + i, 6, 1, i < 10 ? 'b' : 'f'), legs.Set(x, 33 + i, i < 10 ? 'c' : 'g'),
                legs.Set(x + 5, 33 + i, i < 10 ? '*' : 'e');
    legs.Outline('a');
    c.Draw(legs, lean, 0);
    c.Draw(BigFigure(VADRIN, Cheering).Cut(0, 0, 38, 39), 3 + lean, frame / 4 % 2);
    c.Draw(BigFigure(FARMER, Carrying), 3, 30);
    return c;
}
}  // namespace

void Fireworks(Canvas& c, int frame, const std::vector<Rocket>& rockets) {
    for (const Rocket& r : rockets) {
        // Adding SCENE_FRAMES keeps the difference from going negative, so a burst runs on across
        // the seam: a start of 56 at frame 3 gives 11, halved to age 5. Each picture lasts two
        // frames, the whole burst 24.
        const int age = (frame - r.start + SCENE_FRAMES) % SCENE_FRAMES / 2;
        if (age < 12) c.Draw(SkyBurst(age).Swapped(r.tones), r.x - 32, r.y - 32);
    }
}

Canvas Festival(int frame) {
    Canvas c = NightSky(frame);
    for (int x = 0; x < 180; x++) {
        const int y = 36 + int(4 * std::sin(x / 17.) + 2 * std::sin(x / 7.));
        c.Rect(x, y, 1, 80 - y, 's');
    }
    for (auto [kind, x] : {std::pair{0, 10}, {2, 44}, {4, 138}, {1, 170}}) {
        const Sprite s = Cottage(kind);
        c.Draw(s.pic.Swapped("gqfpeo~q&@%="), x - 30 - s.ox, 50 - s.oy);
    }
    c.Rect(0, 58, 180, 22, 'h');

    // These repeat after 16 and 32 frames. Both divide 64, so nothing jumps when the scene starts
    // again.
    const int swing = frame / 8 % 2, step = frame / 8 % 4;
    for (int x : {37, 140})
        c.Rect(x, 9, 3, 50, 'y'), c.Rect(x, 9, 1, 50, '0'), c.Rect(x, 7, 3, 2, '3');
    Lanterns(c, -6, 5, 37, 10, 7, swing, true), Lanterns(c, 142, 10, 186, 5, 7, -swing, true),
        Lanterns(c, 39, 10, 140, 10, 12, swing, true);
    c.Draw(Drummer(frame / 4 % 2), 47, STAGE - 34), c.Draw(GreatDrum(), 38, STAGE - 20);
    c.Draw(Dancer(MERCHANT, "6789", "234", step), 103, STAGE - 30 - step % 2);
    c.Draw(Dancer(GIRL, "NOPQ", "yz0", (step + 1) % 4), 118, STAGE - 29 - step % 2);
    // Comes after the drum and the dancers, so that the stage covers what reaches below its
    // boards; the tower is drawn later and stands in front.
    for (int x = 36; x < 144; x++) {  // boards, and the curtain below them
        const int fold = x % 8;
        const char tone = x / 8 % 2 ? "fggggeee"[fold] : "0zzzzzyy"[fold];
        c.Rect(x, STAGE, 1, 80, tone);
    }
    c.Rect(34, STAGE - 1, 112, 5, 'a'), c.Rect(34, STAGE, 112, 3, 'k'),
        c.Rect(34, STAGE, 112, 1, 'm');
    c.Draw(HumanTower(frame), 68, 0);
    return c;
}

}  // namespace art
