// Thirty years ago: the letter store burns. What was kept for the festival goes off in it, and somebody carries out the
// letters.
#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"
#include "actors.h"
#include "events.h"

namespace art {
namespace {
constexpr int GROUND = 54, STORE = 106;  // where it stands, and its middle

Canvas RedSky() {
    Canvas c(180, 80);
    for (int y = 0; y < 80; y++)
        for (int x = 0; x < 180; x++) {
            // The glow loses one tone for every 12 pixels from the store's foot, and x counts for
            // less than y, so it spreads wider than it is high. Adding or taking .2 mixes two
            // tones in a checkerboard where they meet: 24 pixels above the foot near is 3.9, which
            // gives 4 and 3 by turns.
            const double near = 5.9 - std::hypot((x - STORE) * .62, y - GROUND) / 12;
            const int tone = int(near + ((x + y) % 2 ? .2 : -.2));
            c.Set(x, y, "sSVxyz"[std::clamp(tone, 0, 5)]);
        }
    for (int i = 0; i < 22; i++) c.Set(i * i * 7 % 67, (i * 29 + 3) % 31, i % 3 ? 'U' : 'w');
    return c;
}

// White walls that turn black, and a heavy roof.
Canvas Store(int frame) {
    Canvas c(84, 60);
    // Each of the eight flame pictures lasts two frames, so the store repeats after 16, four times
    // in the scene.
    const int lick = frame / 2 % 8;
    // These come before the walls and tiles, which hide their feet, while the flames from the
    // holes come after the tiles. The phases differ, so that they don't lick in step.
    for (int i = 0; i < 5; i++)  // from the roof
        Flame(c, 18 + i * 12, 30, 15, 21 + i * 7 % 9, lick, i * .37);
    for (int y = 30; y < 54; y++)
        for (int x = 13; x < 71; x++)
            c.Set(x, y, y > 46 ? ((x - 13) % 8 == 0 || y == 47 ? 'd' : 'b') : x < 36 ? 'f' : 'e');
    for (int x : {20, 54}) {
        c.Rect(x, 34, 10, 9, 'a'), c.Rect(x + 1, 35, 8, 7, '3');
        // Between the pane and the bars, so that the bars stand in front of the fire.
        Flame(c, x + 5, 42, 9, 16, lick, x * .11);
        for (int k = 2; k < 9; k += 3) c.Rect(x + k, 35, 1, 7, 'h');
    }
    c.Rect(35, 36, 14, 18, 'a'), c.Rect(36, 37, 12, 17, '2'), c.Rect(38, 40, 8, 14, '4');
    Flame(c, 42, 53, 11, 14, lick, .5);
    for (int y = 18; y < 31; y++) {  // tiles
        // The roof widens by one pixel on each side with every row, and by two more in the last
        // three, the eaves: 22 at row 18, 31 at row 27, 34 at row 28.
        const int half = 22 + (y - 18) + (y > 27 ? 2 : 0);
        for (int x = -half; x <= half; x++)
            c.Set(42 + x, y, y > 28 ? 's' : (x + 80) % 5 == 0 ? 's' : x < 0 ? 't' : 's');
    }
    c.Rect(19, 16, 46, 3, 'u'), c.Rect(19, 16, 46, 1, 'v'), c.Frame(18, 15, 48, 5, 'a');
    for (int i = 0; i < 4; i++)  // holes in it
        Flame(c, 24 + i * 12 + i % 2 * 3, 27 - i % 2 * 3, 9, 13, lick, i * .29);
    c.Outline('a');
    return c;
}

// A cloth full of letters, larger than its bearer.
Canvas Bundle() {
    Canvas c(30, 28);
    for (int y = 0; y < 24; y++)
        for (int x = 0; x < 28; x++) {
            const double d = std::hypot((x - 13.5) / 13, (y - 13.5) / 10.5);
            if (d < 1) c.Set(x + 1, y + 2, x + y < 18 ? 'C' : x + y < 32 ? 'B' : 'A');
        }
    for (auto [x, y] : {std::pair{6, 6}, {16, 5}, {21, 12}, {10, 13}, {17, 18}, {4, 14}})
        c.Rect(x, y, 3, 3, 'F'), c.Set(x + 1, y + 1, 'B');
    for (auto [x, y] : {std::pair{9, 0}, {14, 1}, {19, 2}})
        c.Rect(x, y, 4, 5, 'g'), c.Rect(x, y + 4, 4, 1, 'e');
    c.Outline('a');
    return c;
}
}  // namespace

Canvas NightOfFire(int frame) {
    Canvas c = RedSky();
    for (int i = 0; i < 6; i++) {  // smoke drifts off
        // The puffs are 11 frames apart. Each moves up to 15 pixels to the right and 7 up before
        // it starts again.
        const int drift = (frame + i * 11) % SCENE_FRAMES;
        Canvas puff(60, 30);
        Billow(puff, {{20, 18, 12, 7}, {32, 12, 14, 9}, {44, 18, 11, 7}}, i % 2 ? "xbc" : "x*b");
        c.Draw(puff, STORE - 46 + i * 13 + drift / 4, 2 - i % 3 * 5 - drift / 8);
    }
    Fireworks(c, frame,
              {{0, 70, 22, "g49423z2"},
               {11, 146, 18, ""},
               {22, 112, 10, "9R8QzP3Q4R"},
               {32, 50, 12, "g9987726"},
               {43, 134, 8, "g49423z2"},
               {53, 88, 14, ""}});
    for (int x = 0; x < 180; x++) {  // hills and roofs around it, dark against the light
        const int y = 46 + int(3 * std::sin(x / 13.) + 2 * std::sin(x / 5.));
        c.Rect(x, y, 1, GROUND - y, 's'), c.Set(x, y, 'V');
    }
    for (auto [x, half] : {std::pair{12, 13}, {36, 10}, {152, 11}, {172, 13}}) {
        // The slope that faces the store gets the bright edge: the right one on houses to the left
        // of it.
        const int side = x < STORE ? 1 : -1;
        for (int i = 0; i <= half; i++) {
            c.Rect(x - i, GROUND - 8 - half + i, 2 * i + 1, 1, 'a');
            c.Rect(x + side * i, GROUND - 8 - half + i, 1, 1, 'z');
        }
        c.Rect(x - half + 3, GROUND - 8, 2 * half - 5, 8, 'a');
    }
    for (int y = GROUND - 2; y < 80; y++)
        for (int x = 0; x < 180; x++) {
            const double near = 4.9 - std::hypot((x - STORE) * .6, (y - GROUND) * 1.5) / 15;
            c.Set(x, y, "ahhijk"[std::clamp(int(near + ((x + y) % 2 ? .2 : -.2)), 0, 5)]);
        }
    c.Draw(Store(frame), STORE - 42, 0);
    for (int i = 0; i < 9; i++) {  // letters in the hot air
        // A letter climbs from row 46 to row 3 and is left out for the last 20 of its 64 frames,
        // so its return to the bottom isn't seen.
        const int rise = (frame + i * 7) % SCENE_FRAMES;
        const int x = STORE - 40 + i * 10 + int(std::lround(5 * std::sin((rise + i * 9) * .2)));
        if (rise < 44) c.Rect(x, 46 - rise, rise / 3 % 2 ? 3 : 2, 2, rise / 3 % 2 ? 'g' : 'f');
    }
    // A copy, so that the change of hair stays in this picture.
    Look bokusai = Heads()[34];  // when his hair was black
    bokusai.locks = "*bc";
    const int step = frame / 4 % 2;
    // The bundle comes first, so that its bearer is drawn over it. Both move by the same step, or
    // the load would slip on his back.
    c.Draw(Bundle(), 55, 21 - step);
    c.Draw(Villager(bokusai, Outfits()[18], false), 43, 26 - step);
    return c;
}

}  // namespace art
