// A war: the field above, the board with both armies in the lowest 114 rows.
#include <algorithm>
#include <cmath>

#include "../things/effects.h"
#include "../things/scenery.h"
#include "../things/war.h"
#include "scenes.h"

namespace art {
namespace {
// VIEW_H comes to 166 and GROUND_Y to 171, so the ground line lies five rows below the part that
// Battle keeps.
constexpr int W = 240, H = 280, VIEW_H = H - 114, GROUND_Y = VIEW_H + 5;
constexpr int LINES[] = {15, 27, 35, 47, 55};  // how far the five lines lie above the ground line

// Soldiers are gathered here and drawn together in Finish, so Battle may name them in whatever
// order is easiest to read.
class Field {
public:
    explicit Field(Screen& screen) : s_(screen) {}
    void Unit(const Soldier& who, int frame, int x, int line, bool enemy = false, int gait = 0) {
        int y = GROUND_Y - LINES[line], rx = who.mounted ? 17 : 9;
        s_.Ground(x, y, rx);
        things_.push_back(
            {y, x - 64, y - 80, enemy ? War(who, frame, gait).Mirrored() : War(who, frame, gait)});
    }
    // Farther soldiers have the smaller y and must go first, so that nearer ones cover them. The
    // sort is stable: on one line the unit named later ends up in front.
    void Finish() {
        std::stable_sort(things_.begin(), things_.end(),
                         [](auto& a, auto& b) { return a.y < b.y; });
        for (auto& t : things_) s_.Draw(t.pic, t.x, t.top);
    }

private:
    struct Thing {
        int y, x, top;
        Canvas pic;
    };
    Screen& s_;
    std::vector<Thing> things_;
};

// Here x, y is the middle of the effect, 32 pixels in from its left and top, and not its corner.
void At(Screen& s, const char* name, int x, int y, int degrees = 0, bool mirrored = false) {
    s.Draw(Effect(name, degrees), x - 32, y - 32, mirrored);
}

// Arrows of one volley, a moment apart on the same arc: t runs from 0, the bow, to 1, the ground.
void Volley(Screen& s, int x0, int x1, int high, double t) {
    // The term i * 3 % 5 runs 0, 3, 1, 4, 2, so the arrows are spread along the arc without
    // following their index. With t = .18 they stand at k = .18, .285, .215, .32 and .25.
    for (int i = 0; i < 5; i++) {
        // The arc's height is high * 4k(1 - k); its rise over the width gives the angle, and 57.3
        // turns radians into degrees. For 88 over 180 pixels at k = .18 that is about 51 degrees.
        // It turns negative past k = .5, where arrows fall. The width is taken without sign
        // because mirroring handles the direction.
        double k = t + i * 3 % 5 * .035,
               slope = std::atan2(high * 4 * (1 - 2 * k), std::abs(x1 - x0)) * 57.3;
        At(s, "arrow", int(x0 + (x1 - x0) * k) + (i - 2) * 5,
           int(112 - high * 4 * k * (1 - k)) + (i - 2) * 6, int(slope), x1 < x0);
    }
}

// Painted from far to near straight onto the screen, so the order of the calls decides what covers
// what.
void Landscape(Screen& s) {
    auto put = [&](int frame, int x, int y) { s.Draw(StagePicture(frame), x, y); };
    put(stage::Horizon, 0, 104), put(stage::Clouds, 0, 46), put(stage::Woods, 0, 106);
    put(stage::SmallKeep, 108, 102);
    put(stage::Edge, 0, 106), put(stage::Plain, 0, GROUND_Y), put(stage::BentPine, -14, 104),
        put(stage::Pine, 210, 102);
}

}  // namespace

Screen Battle() {
    Screen s(W, H, {79, 194, 249});
    Landscape(s);
    using namespace lord;
    const Soldier foot = Footman(BLUE), knight = SamuraiAtWar(BLUE), bow = Archer(BLUE),
                  gun = Gunner(BLUE), horse = Rider(BLUE), fox = Messenger("STUw");
    const Soldier redFoot = Footman(RED), redKnight = SamuraiAtWar(RED), redBow = Archer(RED),
                  redGun = Gunner(RED);
    // Not const like the others, because its mount's coat and mane are replaced below.
    Soldier redHorse = Rider(RED);
    redHorse.mount.coat = "abcd", redHorse.mount.mane = "a";
    Field f(s);
    f.Unit(bow, 25, 12, 4), f.Unit(bow, 26, 40, 4), f.Unit(bow, 25, 68, 4),
        f.Unit(foot, 22, 100, 4);
    f.Unit(gun, 33, 18, 2), f.Unit(gun, 34, 46, 2), f.Unit(fox, 14, 84, 2);
    f.Unit(foot, 14, 12, 0), f.Unit(horse, 39, 62, 0, false, 3), f.Unit(knight, 17, 108, 1);
    f.Unit(redBow, 25, 228, 4, true), f.Unit(redBow, 26, 202, 4, true),
        f.Unit(redBow, 27, 176, 4, true), f.Unit(redFoot, 9, 142, 4, true);
    f.Unit(redGun, 34, 216, 2, true), f.Unit(redGun, 35, 188, 2, true),
        f.Unit(redFoot, 14, 160, 2, true);
    f.Unit(redFoot, 15, 226, 0, true), f.Unit(redHorse, 38, 176, 0, true, 9),
        f.Unit(redKnight, 16, 142, 1, true);
    // This must come before the volleys and effects, which are drawn at once and belong on top of
    // the soldiers.
    f.Finish();
    Volley(s, 30, 210, 88, .18), Volley(s, 30, 210, 88, .64), Volley(s, 210, 30, 66, .62);
    At(s, "slash", 114, 130), At(s, "spark", 138, 106), At(s, "dust", 36, 152);
    // Cutting after drawing lets pictures run past the lower edge of the view.
    return s.Cut(0, 0, W, VIEW_H);
}

}  // namespace art
