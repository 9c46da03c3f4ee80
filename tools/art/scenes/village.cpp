// The village screen: a small map, drawn in the order the game uses.
#include "village.h"

#include <algorithm>
#include <map>

#include "../things/buildings.h"
#include "../things/ground.h"
#include "../things/people.h"
#include "../things/trees.h"

namespace art {
namespace {

constexpr int LEFT = 90, TOP = -5;
// The corner of a cell's 60 by 30 box; each step along an axis moves half a box across and half a
// box down.
int BoxX(int xi, int yi) { return LEFT + 30 * (xi - yi); }
int BoxY(int xi, int yi) { return TOP + 15 * (xi + yi); }

// Floors and shadows are painted at once, while things that stand up are queued with a depth until
// Finish. The screen is held by reference and must outlive the stage.
class Stage {
public:
    Stage(Screen& screen, Season now) : s_(screen), season_(now) {}
    // A thing that stands on the cell xi, yi; wider ones are cut into strips, each with its own depth.
    void Put(const Sprite& p, int xi, int yi, int value = 15) {
        int x = BoxX(xi, yi), y = BoxY(xi, yi);
        // The shadow is cast whole and straight away, so it lies beneath all that is queued.
        s_.Shadow(p, x, y);
        // The strip over the cell itself is 60 wide, those beside it 30. Starting from ox rounded
        // up to a multiple of 30, a picture 120 wide with ox 30 is cut at u = -30, 0 and 60.
        for (int u = -30 * ((p.ox + 29) / 30); u < p.pic.w - p.ox; u += u == 0 ? 60 : 30) {
            // Counts how many strips lie between this one and the middle: 1 at u = -30 and at 60,
            // 2 at 90. Each takes 15 off the depth, because a wide thing's foot runs back to both
            // sides, and people beside it would otherwise vanish behind it.
            int w = u == 0 ? 60 : 30, out = u < 0 ? -u / 30 : u >= 60 ? (u - 30) / 30 : 0;
            things_.push_back(
                {y + value - 15 * out, x + u, y - p.oy, p.pic.Cut(u + p.ox, 0, w, p.pic.h)});
        }
    }
    void Floor(const Sprite& p, int xi, int yi) { s_.Draw(p, BoxX(xi, yi), BoxY(xi, yi)); }
    // A person at a point of a cell, 0..30 along both axes.
    void Person(const Look& l, Facing f, int step, int xi, int yi, int x, int y) {
        Walker(art::Person(l, f, step), xi, yi, x, y, 7);
    }
    // Draws the feet's shadow at once and queues the picture, centred on the feet with its top 30
    // rows above them.
    void Walker(const Canvas& c, int xi, int yi, int x, int y, int rx) {
        int px = BoxX(xi, yi) + 30 + x - y, py = BoxY(xi, yi) + (x + y) / 2;
        for (int j = -2; j <= 2; j++) {
            // Five rows narrowing as a curve: rx 7 gives half widths 3, 6, 7, 6, 3.
            int half = rx - j * j;
            for (int i = -half; i < half; i++) s_.Shade(px + i + 1, py + j, 33);
        }
        things_.push_back({py, px - c.w / 2, py - 30, c});
    }
    // The foot of the picture sits on the point, whatever its height. No shadow is cast.
    void Plant(int kind, int xi, int yi, int x, int y) {
        Canvas c = InSeason(art::Plant(kind), season_);
        int px = BoxX(xi, yi) + 30 + x - y, py = BoxY(xi, yi) + (x + y) / 2;
        things_.push_back({py, px - c.w / 2, py - c.h, c});
    }
    void Finish() {
        // Stable, so strips and plants of equal depth keep the order in which they were put.
        std::stable_sort(things_.begin(), things_.end(),
                         [](auto& a, auto& b) { return a.depth < b.depth; });
        for (auto& t : things_) s_.Draw(t.pic, t.x, t.y);
    }

private:
    struct Thing {
        int depth, x, y;
        Canvas pic;
    };
    Screen& s_;
    Season season_;
    std::vector<Thing> things_;
};

// Each layer paints over the one before: grass everywhere, then roads, then the river.
void Ground(Screen& s, Season season) {
    auto put = [&](const Canvas& c, int xi, int yi) {
        s.Draw(InSeason(c, season), BoxX(xi, yi), BoxY(xi, yi));
    };
    // The kinds are mixed by a fixed rule, so the land looks the same each time. The sum falls as
    // low as -275, hence the 400. The remainder 4 folds back to 0, which makes kind 0 twice as
    // frequent as 1, 2 or 3.
    for (int yi = -6; yi < 20; yi++)
        for (int xi = -6; xi < 20; xi++)
            put(Grass((xi * 7 + yi * 11 + xi * yi * 3 + 400) % 5 % 4), xi, yi);
    // Two roads cross at 4, 4. That cell is open on four sides, 15, and the second road skips it
    // so as not to paint over the crossing.
    for (int i = -4; i < 14; i++) {
        put(Road(RoadFrame(i == 4 ? 15 : 2 | 8)), i, 4);
        if (i != 4) put(Road(RoadFrame(1 | 4)), 4, i);
    }
    auto bank = [&](int f, int xi, int yi) { put(RiverBank(f), xi, yi); };
    // The river is two cells wide and bends here: 7, 5 is the outer corner and 8, 6 the inner one.
    // Its arms then run along rows 5 and 6 and down columns 7 and 8.
    bank(11, 7, 5), bank(0, 8, 6);
    for (int i = 8; i < 14; i++) bank(6, i, 5), bank(1, 7, i - 2);
    for (int i = 9; i < 14; i++) bank(15, i, 6), bank(19, 8, i - 2);
}

// What drifts through the air.
void Air(Screen& s, Season season) {
    for (int i = 0; i < (season == Winter ? 130 : 16); i++) {
        // Scattered by a fixed rule, so a picture can be repeated exactly: 0 falls at 22, 24. Rows
        // stay between 24 and h - 37, and the screen must be higher than 60 for the remainder to
        // work.
        int x = (i * 83 + i * i * 7 + 22) % s.w, y = 24 + (i * 57 + i * i * 13) % (s.h - 60);
        switch (season) {
            case Spring: s.Set(x, y, ColourOf('8')), s.Set(x + 1, y, ColourOf('9')); break;
            case Summer: break;
            case Autumn:
                s.Set(x, y, ColourOf(i % 2 ? 'z' : '2')),
                    s.Set(x + 1, y + i % 2, ColourOf(i % 2 ? '0' : '3'));
                break;
            case Winter:
                s.Set(x, y, ColourOf('~'));
                // Each fourth flake is two pixels wide and high, the others a single pixel.
                if (i % 4 == 0)
                    s.Set(x + 1, y, ColourOf('~')), s.Set(x, y + 1, ColourOf('[')),
                        s.Set(x + 1, y + 1, ColourOf('~'));
        }
    }
}
}  // namespace

// The order matters: ground first, then the stage, then what drifts in the air, and the light
// last, so that it falls on everything.
Screen Countryside(Season season, Hour hour, int height) {
    Screen s(240, height, ColourOf('D'));
    Ground(s, season);
    Stage g(s, season);
    bool snow = season == Winter;
    Make k{.snow = snow};
    for (auto [x, y] : {std::pair{3, 5}, {3, 6}, {3, 7}}) {
        g.Floor(CropField(snow ? 0 : 3, season), x, y);
    }
    Gate gt = GateParts(snow);
    // The gate is put as two halves with depths 5 and 40, so that people can walk through. Its
    // middle strips sort at 75 and 110, and the samurai on cell 4, 2 at 97 is drawn between them.
    g.Put(gt.far, 4, 1, 5), g.Put(gt.near, 4, 1, 40);
    g.Put(Shop(k), 3, 3);
    g.Put(SmallHouse(k), 2, 5), g.Put(Warehouse(k), 6, 3);
    if (height > 290)
        g.Put(SmallHouse(k), 11, 8), g.Put(CherryTree(season), 12, 7);  // tall views show more land
    // The yard is recoloured by hand, as Floor draws a sprite just as it gets it. It lies flat and
    // so is never sorted against the people on it.
    Sprite yard = WoodcutterYard();
    yard.pic = InSeason(yard.pic, season);
    g.Floor(yard, 6, 6), g.Put(Woodcutter(k), 6, 6);
    g.Put(CherryTree(season), 1, 3), g.Put(PineTree(season), 0, 3), g.Put(CherryTree(season), 6, 2),
        g.Put(PineTree(season), 9, 7), g.Put(BroadTree(season), 2, 0);
    for (int i = 1; i > -3; i--) g.Put(Fence(1 | 4, snow), 3, i);
    g.Plant(1, 5, 2, 8, 22), g.Plant(3, 7, 3, 8, 24), g.Plant(0, 7, 5, 12, 4),
        g.Plant(0, 8, 5, 12, 6), g.Plant(3, 5, 5, 6, 8), g.Plant(2, 5, 6, 8, 24),
        g.Plant(1, 0, 5, 24, 6);
    if (!snow) g.Plant(4, 9, 5, 18, 18), g.Plant(4, 7, 6, 20, 10);

    // People may be named in any order, since Finish sorts them by the row of their feet.
    g.Person(MERCHANT, DownLeft, 1, 3, 4, 4, 17);
    g.Person(VADRIN, DownRight, 2, 5, 4, 8, 8);
    g.Person(SAMURAI, DownLeft, 2, 4, 2, 15, 10);
    g.Person(MONK, DownRight, 0, 4, 4, 15, 15);
    g.Person(FARMER, DownRight, 0, 3, 6, 15, 8);
    g.Person(WANDERER, DownRight, 1, 1, 4, 10, 18);
    g.Person(CARPENTER, DownLeft, 0, 5, 6, 20, 10);
    g.Person(SAMURAI, UpRight, 0, 4, 6, 14, 20);
    g.Person(FARMER, DownLeft, 2, 7, 4, 24, 14);
    g.Person(BOY, UpRight, 1, 5, 3, 22, 26);
    g.Person(GIRL, DownRight, 1, 4, 5, 20, 15);
    // The horse goes straight to Walker because it needs a wider shadow, 12 in place of 7.
    g.Walker(Horse(), 6, 4, 20, 16, 12);
    // Until this call nothing queued is on the screen; Air and Light have to come after it to
    // reach the houses and people.
    g.Finish();
    Air(s, season);
    Light(s, hour, {{72, 92, 40}, {98, 108, 40}, {154, 104, 44}, {26, 128, 30}});
    return s;
}

}  // namespace art
