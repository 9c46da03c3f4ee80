// Twelve by twelve cells of village, put together from the finished animations as the game does it:
// ground first, then everything else by the depth that its markers give it.
#include <algorithm>
#include <string_view>

#include "../kit/seasons.h"
#include "../kit/sets.h"
#include "../things/cells.h"
#include "../things/ground.h"
#include "../things/mist.h"
#include "../things/people.h"
#include "scenes.h"

namespace art {
namespace {
// LEFT and TOP place the box of cell 0, 0. EDGE is how many cells of open land are drawn around
// the map before the mist begins.
constexpr int CELLS = 12, EDGE = 4, LEFT = 30 * CELLS, TOP = 60;

// r road, w river, b bridge, f fence, T tree, C cherry, g gate, and buildings by the letters below.
constexpr const char* MAP[CELLS] = {"T.Th..r..wCT", ".CiH..r..w.T", "ffff.Ir..wa.", "rrrrrrrrrbrr",
                                    "V1s2..r3.w.y", "V...d.r..wB.", "Ve.4.5r6.w.k", "tt..C.rC.wm.",
                                    "..n.o.r.pwT.", "rrrrrrrrrbrr", "L.q.u.rW.w.x", "T.z..Tr.lwT."};
// Ties a letter of MAP to the number of an animation in the set "season_chip". Two letters may
// share a number, as h and l do.
struct Sign {
    char letter;
    int number;
};
constexpr Sign MODELS[] = {
    {'T', 4},   {'C', 40},  {'h', 100}, {'i', 101}, {'H', 102}, {'I', 115}, {'V', 103}, {'t', 104},
    {'1', 108}, {'2', 116}, {'3', 117}, {'4', 118}, {'5', 119}, {'6', 120}, {'s', 20},  {'d', 114},
    {'e', 113}, {'a', 13},  {'y', 12},  {'B', 109}, {'k', 110}, {'m', 105}, {'n', 121}, {'o', 122},
    {'p', 41},  {'q', 42},  {'u', 43},  {'L', 106}, {'W', 127}, {'x', 128}, {'z', 101}, {'l', 100}};

// Beyond the village roads and river go on through open woods.
char At(int x, int y) {
    // A cell outside the map looks at the nearest cell on its rim. If that is road or river, it is
    // continued: 15, 3 is held to 11, 3, an r, so the road runs on to the right.
    const int in_x = std::clamp(x, 0, CELLS - 1), in_y = std::clamp(y, 0, CELLS - 1);
    const char k = MAP[in_y][in_x];
    if ((x == in_x && y == in_y) || k == 'r' || k == 'w') return k;
    // The first ring outside the map stays bare, so the woods don't crowd its edge.
    if (std::max(std::abs(x - in_x), std::abs(y - in_y)) < 2) return '.';
    constexpr std::string_view wild = "T...T.aT..T..C.T.";
    // The pattern is fixed, so the same trees appear each time. Adding 170 keeps the index from
    // going negative: the lowest cell, -12, -12, gives -144 + 170 = 26. As 170 is ten times the
    // string's 17 letters, it doesn't shift the pattern.
    return wild[size_t(x * 5 + y * 7 + 170) % wild.size()];
}
// A bridge counts as road, so the cells on both sides of the river join up with it.
bool IsRoad(char k) { return k == 'r' || k == 'b'; }

// A picture waiting for its turn; x, y is its upper left corner with the drawing point already
// taken off.
struct Thing {
    int depth, x, y;
    Canvas pic;
    bool shadow;
};

// Ground paints at once, while Put and Person only queue. Nothing queued is seen until Finish,
// which must come after the last of them.
class Village {
public:
    Village(Screen& s, Season now) : s_(s), now_(now), set_(DrawSet("season_chip")) {}

    void Put(int number, int frame, int xi, int yi) {
        const Animation& a = set_.Animations().at(number);
        // Holds for pieces that come before any marker: the middle of a cell 30 rows high. It is
        // set anew for each call but carries over from one layer to the next.
        int depth = 15;
        for (auto& layer : a.layers)
            for (const Piece& p : layer) {
                if (frame < p.from || frame > p.to) continue;
                const int x = X(xi, yi) - p.box.ox, y = Y(xi, yi) - p.box.oy;
                // A piece with id -9 and no picture is a marker: it draws nothing and sets the
                // depth for the pieces after it, so an oy of -40 gives 40. That depth counts from
                // the cell's top, except FLOOR, which is kept as it is and so sorts the same
                // wherever the cell lies. Pieces with a blend are queued as shadows.
                if (p.id == -9 && p.picture < 0) depth = -p.box.oy;
                else if (p.picture >= 0)
                    things_.push_back({depth == FLOOR ? depth : Y(xi, yi) + depth, x, y,
                                       set_.Look(p, now_), !p.blend.empty()});
            }
    }
    // Takes the first layer alone and puts its pieces on the cell's corner, leaving their own
    // offsets aside.
    void Ground(int number, int frame, int xi, int yi) {
        for (const Piece& p : set_.Animations().at(number).layers[0])
            if (frame >= p.from && frame <= p.to) s_.Draw(set_.Look(p, now_), X(xi, yi), Y(xi, yi));
    }
    // The point x, y runs along the cell's two slanting axes. For cell 5, 3 and point 8, 14 the
    // feet come to 420 + 30 - 6 = 444 and 180 + 11 = 191. The row of the feet is also the depth,
    // which lets people pass before and behind houses.
    void Person(const Look& l, Facing f, int step, int xi, int yi, int x, int y) {
        const int px = X(xi, yi) + 30 + x - y, py = Y(xi, yi) + (x + y) / 2;
        things_.push_back({py, px - 16, py - 30, art::Person(l, f, step), false});
        feet_.push_back({px, py});
    }
    void Finish() {
        // The sort must be stable: pieces of one model often share a depth and have to keep the
        // order of their layers.
        std::stable_sort(things_.begin(), things_.end(),
                         [](const Thing& a, const Thing& b) { return a.depth < b.depth; });
        // Marks under the feet come before everything queued, so they never lie on top of a wall
        // or a person.
        for (auto [x, y] : feet_) s_.Ground(x, y, 7);
        // The corner is already worked out, so the shadow is passed with a drawing point of 0, 0.
        for (const Thing& t : things_)
            if (t.shadow) s_.Shadow({t.pic, t.pic, 0, 0}, t.x, t.y);
            else s_.Draw(t.pic, t.x, t.y);
    }

private:
    // A step along xi goes 30 right and 15 down, a step along yi 30 left and 15 down.
    static int X(int xi, int yi) { return LEFT + 30 * (xi - yi); }
    static int Y(int xi, int yi) { return TOP + 15 * (xi + yi); }

    Screen& s_;
    Season now_;
    SpriteSet set_;
    std::vector<Thing> things_;
    std::vector<std::pair<int, int>> feet_;
};

// Builds the number that RoadFrame expects, one bit per side: 1, 2, 4, 8 in the order named. A
// road with road at x - 1 and x + 1 alone gives 2 | 8 = 10. It asks At, so cells at the map's edge
// see the road that goes on outside.
int Sides(int x, int y, auto is) {  // upper right, lower right, lower left, upper left
    return (is(At(x, y - 1)) ? 1 : 0) | (is(At(x + 1, y)) ? 2 : 0) | (is(At(x, y + 1)) ? 4 : 0) |
           (is(At(x - 1, y)) ? 8 : 0);
}
}  // namespace

Screen VillageMap(int season) {
    const Season now = Season(season);
    // The season's ground colour is found by recolouring a single pixel of 'D' and reading it
    // back.
    Screen s(60 * CELLS + 20, 30 * CELLS + TOP + 30,
             ColourOf(InSeason(Canvas(1, 1, 'D'), now).Get(0, 0)));
    Village v(s, now);
    // Static, so this set is drawn once however many seasons are asked for.
    static const SpriteSet water = DrawSet("game");
    const Canvas wild = MistCell();
    for (int y = -CELLS; y < 2 * CELLS; y++)
        for (int x = -CELLS; x < 2 * CELLS; x++) {
            const char k = At(x, y);
            // Cells farther out than EDGE get mist alone. It is painted at once, so trees queued
            // near the rim still stand over it.
            if (std::min(x, y) < -EDGE || std::max(x, y) >= CELLS + EDGE) {  // the map ends here
                s.Draw(wild, LEFT + 30 * (x - y), TOP + 15 * (x + y));
                continue;
            }
            // A bridge needs the river beneath it; the bridge itself is queued further down.
            if (k == 'w' || k == 'b') {
                s.Draw(water.Look(water.Animations().at(26).layers[0][0]), LEFT + 30 * (x - y),
                       TOP + 15 * (x + y));
                v.Ground(6, 39, x, y);  // one cell wide, flowing down the column
            } else if (k == 'r') v.Ground(5, RoadFrame(Sides(x, y, IsRoad)), x, y);
            else v.Ground(k == 'd' || k == 'n' ? 2 : 3, 0, x, y);
            if (k == 'b') v.Put(31, 0, x, y);
            if (k == 'f') v.Put(51, RoadFrame(Sides(x, y, [](char n) { return n == 'f'; })), x, y);
            // Models 100 to 122 other than 105 show frame 1 on cells where x + y is odd, so
            // neighbours differ: the h at 3, 0 gets 1, the H at 3, 1 gets 0. V and t are fixed at
            // frame 3.
            for (const Sign& m : MODELS)
                if (m.letter == k)
                    v.Put(m.number,
                          (k == 'V' || k == 't')
                              ? 3
                              : (x + y) % 2 && m.number > 99 && m.number < 123 && m.number != 105,
                          x, y);
        }
    struct Walker {
        const Look* who;
        Facing f;
        int step, xi, yi, x, y;
    };
    for (auto [who, f, step, xi, yi, x, y] : {Walker{&VADRIN, DownRight, 2, 5, 3, 8, 14},
                                              {&FARMER, DownLeft, 0, 1, 4, 20, 16},
                                              {&MERCHANT, DownRight, 1, 3, 5, 12, 4},
                                              {&SAMURAI, UpRight, 0, 6, 5, 15, 18},
                                              {&MONK, DownLeft, 2, 9, 3, 14, 15},
                                              {&GIRL, DownRight, 0, 7, 3, 22, 12},
                                              {&WANDERER, UpLeft, 2, 3, 9, 12, 14},
                                              {&BOY, DownLeft, 1, 6, 8, 16, 10},
                                              {&CARPENTER, DownRight, 2, 10, 9, 10, 16},
                                              {&FARMER, DownRight, 1, 0, 6, 18, 14},
                                              {&GIRL, DownLeft, 2, 4, 4, 15, 26},
                                              {&MERCHANT, UpRight, 1, 4, 6, 15, 3}})
        v.Person(*who, f, step, xi, yi, x, y);
    v.Finish();
    return s;
}

}  // namespace art
