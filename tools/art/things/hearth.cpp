// The end of the long story: everybody around the first hearth. Above it hangs the letter whose ink only its warmth
// brings out.
#include <algorithm>
#include <array>
#include <cmath>

#include "../kit/foliage.h"
#include "../kit/maps.h"
#include "actors.h"
#include "events.h"
#include "portraits.h"

namespace art {
namespace {
constexpr int FLOOR = 30, FIRE_X = 90, FIRE_Y = 58;

// As many tones darker: who stands away from the fire.
char Dim(char key, int steps) {
    static const std::string darker = [] {
        // Built once, as a flat row of pairs: the lighter tone, then its darker one. A tone found
        // in several ramps keeps the first pair, so '8' becomes 'W' by "sVW8" and not '7' by
        // "V6789".
        std::string pairs;
        for (Ramp r : {"*bcdefg~", "ahijklm", "iXYZ5&", "hnopqr", "stuvw", "axyz0!", "i1234@",
                       "GABCDEF", "hIJKLM", "SNOPQR", "N_|", "sSTU", "sVW8", "V6789", "s}{]["})
            for (const char* k = r; k[1]; k++)
                if (pairs.find(k[1]) == pairs.npos || pairs.find(k[1]) % 2)
                    pairs += k[1], pairs += k[0];
        return pairs;
    }();
    // Each step looks the key up among the lighter tones, at the even places: 'm' goes by 'l' to
    // 'k' in two steps. A key that is not there, such as 'a' or '.', stays as it is.
    for (; steps > 0; steps--)
        for (size_t i = 0; i < darker.size(); i += 2)
            if (darker[i] == key) {
                key = darker[i + 1];
                break;
            }
    return key;
}

// Light that falls off in rings; beyond each of the radii everything is a tone darker.
void Firelight(Canvas& c, std::initializer_list<int> radii) {
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            // Every other pixel, as on a chessboard, counts as 3 further away, which frays the
            // edges of the rings. At (0, 58) the distance is 72, so radii of 34, 52, 70 and 88
            // make it three tones darker.
            const double away = std::hypot((x - FIRE_X) * .8, y - FIRE_Y) + (x + y) % 2 * 3;
            const char k = c.Get(x, y);
            if (k != '.' && k != 'a')
                c.Set(x, y, Dim(k, int(std::count_if(radii.begin(), radii.end(), [&](int r) {
                                    return away > r;
                                }))));
        }
}

Canvas Room() {
    Canvas c(180, 80, 'j');
    for (int x = 4; x < 180; x += 9) {
        c.Rect(x, 0, 1, FLOOR, 'i'), c.Rect(x + 1, 0, 1, FLOOR, 'k');
        c.Rect(x + 4, x * 7 % 19, 1, 9, 'i');
    }
    for (int y = FLOOR; y < 80; y++) {  // boards that run towards the viewer
        // Widens the boards from 14 pixels at the wall to about 37 at the lower edge. The 100.5
        // below keeps their numbers positive for the remainder by 2 and puts the middle of a board
        // under the fire.
        const double near = 1 + (y - FLOOR) / 30.;
        auto board = [&](int x) { return int(std::floor((x - FIRE_X) / near / 14 + 100.5)); };
        for (int x = 0; x < 180; x++)
            c.Set(x, y, board(x) != board(x + 1) ? 'k' : board(x) % 2 ? 'm' : 'l');
    }
    c.Rect(0, FLOOR, 180, 1, 'i');
    return c;
}

// Evening, and the cherry that blooms on the last day of March.
void Doorway(Canvas& c, int x, int y, int w, int h, int frame) {
    Canvas out(w, h);
    for (int j = 0; j < h; j++)
        for (int i = 0; i < w; i++) {
            const int tone = (j * 5 + (i + j) % 2 * 4) / h;
            out.Set(i, j, "VW67!0"[std::min(tone, 5)]);
        }
    Canvas tree(w, h);
    Limb(tree, w - 5, h, w - 9, h * .3, 4, 2, "ahiijj");
    Crown(tree, {{w * .95, 4, 11, 6}, {w * .5, 3, 11, 5}, {w * .2, 1, 8, 4}}, "67899");
    tree.Outline('V'), out.Draw(tree, 0, 0);
    for (int i = 0; i < 5; i++) {
        // The five petals are spread evenly over a fall of 40 steps, one step every four frames;
        // those that have passed the sill are not drawn.
        const int fall = (frame / 4 + i * 8) % 40;
        if (fall + 5 < h)
            out.Rect((i * 11 + 30 - fall / 2 + fall / 5 % 2 * 2) % w, fall + 5, 2, 1, '9');
    }
    c.Draw(out, x, y);
    c.Frame(x - 2, y - 2, w + 4, h + 2, 'i'), c.Frame(x - 1, y - 1, w + 2, h + 1, 'h');
}

// Beams around a bed of ash, let into the floor.
void Pit(Canvas& c) {
    constexpr int TOP = 57, FRONT = 75;
    for (int y = TOP - 1; y < 80; y++) {
        // Half the width: 22 at the back and 27 at the front, which gives depth. Below FRONT it
        // grows no further.
        const int half = 22 + (std::min(y, FRONT) - TOP) * 5 / (FRONT - TOP), inside = half - 5;
        for (int x = -half - 1; x <= half + 1; x++) {
            const bool edge = std::abs(x) > half || y < TOP;
            const bool ash = std::abs(x) <= inside && y > TOP + 2 && y < FRONT - 2;
            const double away = std::hypot(x * .55, y - 70) + (x + y) % 2;
            // The first test that fits wins: outline, front beam, side beams, then the ash from
            // its border inwards to the glow around row 70, near the foot of the flames.
            c.Set(FIRE_X + x, y,
                  edge                    ? 'a'
                  : y >= FRONT            ? (y == FRONT ? 'h' : 'i')
                  : !ash                  ? (y == TOP || y == FRONT - 2 ? 'm' : 'k')
                  : y < TOP + 5           ? 'b'
                  : std::abs(x) >= inside ? 'c'
                  : away < 8              ? '!'
                  : away < 11             ? 'f'
                                          : 'e');
        }
    }
    c.Rect(77, 71, 27, 2, 'i'), c.Rect(79, 71, 22, 1, 'z'), c.Rect(75, 70, 6, 1, 'j'),
        c.Rect(99, 70, 6, 1, 'j');
}

struct Guest {
    size_t head, clothes;  // of Heads and Outfits
    int x, foot, shade = 0;
};

void Place(Canvas& c, const Guest& who, int hop) {
    const bool right = who.x < FIRE_X;
    Canvas p = Villager(Heads()[who.head], Outfits()[who.clothes], right);
    for (int y = 0; y < p.h; y++)
        for (int x = 0; x < p.w; x++)
            if (p.Get(x, y) != 'a') p.Set(x, y, Dim(p.Get(x, y), who.shade));
    // Comes after Dim, so that the lit rim is not darkened with the rest of the figure.
    Warm(p, right ? 1 : -1, who.shade ? 'j' : '2');
    c.Draw(p, who.x - 16, who.foot - 30 - hop);
}

void Bust(Canvas& c, const char* who, int x, Mood m) {
    const bool right = x < FIRE_X;
    Canvas p = Portrait(who, m);
    if (right) p = p.Mirrored();
    // The portrait is mirrored before this, since the side is meant as seen in the final picture.
    Warm(p, right ? 1 : -1, '2');
    // One row too low on purpose of the sum: the last row of the portrait falls below the picture,
    // and the bust seems to go on.
    c.Draw(p, x, 80 - p.h + 1);
}

// How dark the ink is that begins to come out at that frame: 0 as good as nothing .. 3 black. Where the film begins
// again it pales, but can be read.
int Ink(int frame, int from) {
    // A step every three frames, so the ink is black nine frames after from. Towards the end the
    // second term takes over: 4 frames before HEARTH_FRAMES it allows only 1.
    return std::clamp(std::min((frame - from) / 3, (HEARTH_FRAMES - frame) / 3), 0, 3);
}

Canvas Letter(int frame) {
    static const Maps maps(dataDir + "hearth.txt");
    constexpr int W = 40, H = 41;
    Canvas p(W, H);
    for (int y = 0; y < H; y++)
        for (int x = 0; x < W; x++) {
            const int low = y + (x + y) % 2 * 3;
            p.Set(x, y, low < 14 ? 'f' : low < 30 ? '&' : low < 38 ? '@' : '4');
        }
    for (int k = 1; k < 4; k++) p.Rect(k * 10 - 3, 0, 1, H, 'e'), p.Rect(k * 10 - 2, 0, 1, H, 'g');
    int row = 3;
    for (const char* sign : {"o", "ka", "e", "ri"}) {
        // The array has no closing zero, hence the length 2 given along with it. The four signs
        // begin at frames 6, 12, 18 and 24, from top to bottom.
        const char ink[] = {'#', "=nia"[Ink(frame, 4 + row * 2 / 3)]};
        p.Draw(maps[sign].pic.Swapped({ink, 2}), W - 11, row);
        row += 9;
    }
    constexpr const char* names[] = {"#.#\n.#.\n###\n.#.", ".#.\n###\n#.#\n#.#",
                                     "###\n#.#\n###\n.#.", ".#.\n###\n.#.\n#.#",
                                     "##.\n.##\n#.#\n###"};
    // Five columns from right to left with six names in each; the first begins to show at frame
    // 40, the last at 74.
    for (int k = 0; k < 5; k++)  // thirty names
        for (int i = 0; i < 6; i++)
            p.Draw(Pixels(names[(k * 2 + i * 3 + k * i) % 5])
                       .Swapped(std::array{"#%", "#q", "#o",
                                           "#c"}[size_t(Ink(frame, 40 + k * 6 + i * 2))]),
                   W - 17 - k * 5, 4 + i * 5);
    if (Ink(frame, 84)) p.Rect(4, H - 5, W - 19, 1, 'o');  // and a line for one more
    Canvas hung(W + 6, H + 5);
    hung.Draw(p, 3, 4), hung.Outline('a');
    hung.Rect(1, 1, W + 4, 2, 'k'), hung.Rect(1, 1, W + 4, 1, 'm'), hung.Frame(0, 0, W + 6, 4, 'a');
    return hung;
}
}  // namespace

// Recolours the outline only where clear ground lies on the given side, +1 for right and -1 for
// left, and the figure on the other. It has to run while the figure is still alone on its canvas,
// since a background would hide that edge.
void Warm(Canvas& c, int side, char tone) {
    const Canvas was = c;
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++)
            if (was.Get(x, y) == 'a' && was.Get(x + side, y) == '.' && was.Get(x - side, y) != '.')
                c.Set(x, y, tone);
}

// Paints five flames inside each other, the largest first, so that the inner tones stay on top.
// frame runs through a cycle of 8, and phase keeps flames side by side from moving alike. The sway
// grows with the height and is nearly nothing at the foot. h has to be above 0, because the height
// is divided by it; with 21 the innermost flame still rises 5 rows above its foot.
void Flame(Canvas& c, double x0, int foot, double w, double h, int frame, double phase) {
    constexpr const char* tones = "z234g";
    for (int k = 0; k < 5; k++) {
        const double size = 1 - k * .19;
        for (int i = 0; i <= int(h * size); i++) {
            const double t = i / (h * size), wave = (frame / 8. + phase) * 6.2832;
            const double half = w / 2 * size * std::sqrt(std::max(0., 1 - t)) * (1 - .35 * t) *
                                (t < .12 ? .75 + t * 2 : 1);
            const double mid =
                x0 + 2.2 * t * std::sin(wave - t * 4.5) + t * 1.2 * std::cos(phase * 9);
            for (int x = int(std::ceil(mid - half)); x <= int(std::floor(mid + half)); x++)
                c.Set(x, foot - i, tones[k]);
        }
    }
}

Canvas Hearth(int frame) {
    // lick, pulse and the sparks below all come round after 16 frames.
    const int lick = frame / 2 % 8, pulse = std::array{0, 1, 2, 1}[size_t(frame / 4 % 4)];
    const bool read = frame > 84;
    Canvas c = Room();
    // Only the bare room is darkened in rings. Door, beams and people are painted afterwards, and
    // the guests bring a shade of their own.
    Firelight(c, {34 + pulse, 52 + pulse, 70 + pulse, 88});
    Doorway(c, 143, 7, 34, FLOOR - 6, frame);
    c.Rect(0, 0, 180, 5, 'i'), c.Rect(0, 0, 180, 1, 'h'), c.Rect(0, 4, 180, 1, 'j'),
        c.Rect(0, 5, 180, 1, 'a');
    for (int x : {18, 36, 53, 119})  // persimmons, hung up to dry
        for (int i = 0; i < 3; i++) {
            c.Rect(x + 1, 6 + i * 4, 1, 4, 'k');
            c.Rect(x, 8 + i * 4, 3, 2, '1'), c.Set(x + (x < FIRE_X) * 2, 8 + i * 4, '2');
        }

    // Bokusai stands outside: he may not have been asked in yet.
    constexpr Guest guests[] = {{34, 18, 162, 39, 1}, {18, 5, 9, 40, 1},  {17, 12, 27, 39, 1},
                                {2, 2, 45, 38, 1},    {3, 3, 130, 38, 1}, {13, 12, 17, 52},
                                {16, 6, 36, 51},      {15, 0, 56, 49},    {11, 10, 121, 50},
                                {12, 11, 141, 51}};
    int phase = 0;
    // Later guests cover earlier ones, so those at the back come first. A hop lasts 6 of 64
    // frames, and with steps of 29 no two of the five unshaded guests hop at the same time.
    for (const Guest& g : guests) {
        phase += 29;
        Place(c, g, read && g.shade == 0 && (frame + phase) % 64 < 6);
    }
    c.Rect(74, 0, 1, 3, 'm'), c.Rect(105, 0, 1, 3, 'm');
    c.Draw(Letter(frame), 67, 2);

    Pit(c);
    Flame(c, 83, 71, 13, 14, lick, .1), Flame(c, 97, 71, 12, 12, lick, .6),
        Flame(c, 90, 72, 17, 21, lick, .35);
    for (int i = 0; i < 4; i++) {  // sparks
        const int rise = (frame + i * 5) % 16,
                  x = 76 + i * 9 + (rise / 3 + i) % 2 * (i % 2 ? 2 : -2);
        if (rise < 10) c.Rect(x, 64 - rise * 2 + i * 2, 1, 2, rise < 6 ? '3' : '2');
    }

    auto mood = [&](Mood before, Mood after, int from) { return frame < from ? before : after; };
    Bust(c, "asahi", 29, mood(Still, Speaking, 36));
    Bust(c, "vadrin", -3, mood(Still, Blinking, 60));
    Bust(c, "kiku", 117, mood(Still, Speaking, 84));
    Bust(c, "sankichi", 148, Still);
    return c;
}

}  // namespace art
