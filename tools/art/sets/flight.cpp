// What flies through the air. Each has an image of its own; cell f of it is frame f of its animation.
#include <cmath>

#include "../kit/puppet.h"
#include "../kit/sets.h"
#include "../things/effects.h"
#include "../things/goods.h"
#include "../things/loading.h"

namespace art {
namespace {
// Three rows of frames; below them what the first three frames draw behind them.
class Cells {
public:
    void Put(int cell, const Canvas& c) {
        sheet_.Draw(c.Cut(0, 0, 16, 16), cell % 4 * 16, cell / 4 * 16);
    }
    const Canvas& Sheet() const { return sheet_; }

private:
    Canvas sheet_{64, 64};
};

constexpr int TRAILS = 12;  // the first of their cells
struct Course {
    int degrees;
    P trail;  // where the cell of the trail lies from the tip
};
constexpr Course COURSES[] = {{0, {-31, -8}}, {30, {-27, 0}}, {-30, {-27, -15}}};

// A dark rim shows it on sand and snow as well as before dark trees.
Canvas Rimmed(const char* name, int degrees) {
    Canvas c = Effect(name, degrees);
    c.Outline('a');
    return c;
}

// The tip at x, y of the cell.
Canvas Shaft(const char* name, int degrees, int x, int y) {
    return Rimmed(name, degrees).Cut(32 - x, 32 - y, 16, 16);
}

Canvas Arrows() {
    Cells c;
    for (int f = 0; f < 3; f++) {
        const auto [degrees, trail] = COURSES[f];
        Canvas whole = Effect("trail", degrees);
        whole.Draw(Rimmed("arrow", degrees), 0, 0);
        c.Put(f, whole.Cut(32 - 15, 32 - 8, 16, 16));
        c.Put(TRAILS + f, whole.Cut(32 + trail.x, 32 + trail.y, 16, 16));
    }
    c.Put(3, Shaft("arrow", -55, 13, 15));
    for (int i = 0; i < 8; i++) {  // tumbling about its middle
        const double a = i * .785398;
        c.Put(4 + i, Shaft("arrow", i * 45, int(8 + 7 * std::cos(a)), int(8 - 7 * std::sin(a))));
    }
    return c.Sheet();
}

Canvas Rocket() {
    Cells c;
    c.Put(0, Shaft("rocket", 0, 15, 8));
    c.Put(TRAILS, Effect("smoke", 0).Cut(32 - 31, 32 - 8, 16, 16));
    return c.Sheet();
}

Canvas Single(const Canvas& first, const Canvas& second) {
    Cells c;
    c.Put(0, first), c.Put(1, second);
    return c.Sheet();
}

const SetPart FLIGHTS{
    "flight", [](SpriteSet& s) {
        auto cells = [&](int number, const char* name, int frames, int ox, int oy) {
            s.Start(number, name), s.Layer();
            for (int f = 0; f < frames; f++)
                s.Part(f, f, 0, f % 4 * 16, f / 4 * 16, {16, 16, ox, oy});
        };
        s.Start(0, "ARROW_R"), s.Layer();
        for (int f = 0; f < 12; f++)
            s.Part(f, f, 0, f % 4 * 16, f / 4 * 16,
                   {16, 16,
                    f < 3    ? 15
                    : f == 3 ? 14
                             : 8,
                    f == 3 ? 15 : 8});
        s.Layer();
        for (int f = 0; f < 3; f++)
            s.Part(f, f, 0, f * 16, 48, {16, 16, -COURSES[f].trail.x, -COURSES[f].trail.y});
        s.Like(1, "ARROW_L", 0);
        cells(2, "STAR_R", 2, 8, 8), s.Like(3, "STAR_L", 2);
        cells(4, "BULLET", 1, 8, 8), cells(5, "BOMB", 2, 8, 14), cells(6, "BALL", 2, 8, 8);

        const Canvas lying = Sign("bomb", 16, 16), ball = Sign("shell", 16, 16);
        s.Image(0, Arrows()), s.Image(1, Single(Star(0), Star(1)));
        s.Image(2, Single(Shaft("bullet", 0, 8, 8), Canvas(16, 16))), s.Image(3, Rocket());
        s.Image(4, Single(lying, Turned(lying, {8, 8}, 45, 16)));
        s.Image(5, Single(ball, ball.Flipped().Mirrored()));
    }};
}  // namespace
}  // namespace art
