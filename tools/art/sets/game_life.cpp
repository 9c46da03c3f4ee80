// What moves in the village: workers, goods, smoke and fireworks.
#include "../kit/sets.h"
#include "../things/actors.h"
#include "../things/effects.h"
#include "../things/goods.h"

namespace art {
namespace {
// Each animation here is drawn at once under its number in the set "game", which other parts fill
// too; a number used there cannot be taken again.
const SetPart GOODS{
    "game", [](SpriteSet& s) {
        // Frame 1 is the mirror image of frame 0. Its origin is counted from the other edge, so
        // that the same spot of the load stays in place when the carrier turns: in a picture 20
        // wide, an origin of 6 becomes 14.
        auto turned = [&](int number, const char* name, const Canvas& c, int ox, int oy) {
            s.Start(number, name), s.Layer(), s.Show(0, 0, c, ox, oy);
            s.Show(1, 1, c.Mirrored(), c.w - ox, oy);
        };
        turned(5, "COLLECT_HATCHET", Leaning("hatchet"), 7, 16);
        turned(6, "COLLECT_PICKAXE", Leaning("pickaxe"), 7, 16);
        turned(15, "MATERIAL_FOOD", Load("bale"), 6, 9);
        turned(16, "MATERIAL_GOLD", Load("gold"), 6, 9);
        turned(17, "MATERIAL_LOG", Load("log"), 10, 11);
        turned(18, "MATERIAL_ORE", Load("ore"), 6, 9);
        s.Start(32, "DEVELOP_GAUGE"), s.Layer(), s.Show(0, 0, WorkGauge(false), 0, 0);
        // The origin of -1, -1 sets this picture one pixel right of and below frame 0, inside its
        // edge.
        s.Show(1, 1, WorkGauge(true), -1, -1);
        s.Start(28, "SHADOW"), s.Layer();
        // Width, height and origin of each shadow. The origin is half the size, rounded down, so
        // that the oval is centred on its point: 28 by 11 gives 14 and 5. Change them together.
        constexpr int size[4][4] = {{10, 5, 5, 2}, {14, 7, 7, 3}, {20, 9, 10, 4}, {28, 11, 14, 5}};
        for (int f = 0; f < 4; f++) {
            const int* k = size[f];
            s.Shadow(f, f, Oval(k[0], k[1]), k[2], k[3]);
        }
        s.Start(35, "CAPTURE_FLAG"), s.Layer(), s.Show(0, 0, FlagPole(), 1, 29);
        // Frames 1 to 3 are the cloth alone, to be shown together with the pole of frame 0. Its
        // left edge lies two pixels right of that of the pole picture and its top one pixel lower.
        for (int f = 0; f < 3; f++) s.Show(1 + f, 1 + f, FlagCloth(f), -1, 28);
        s.Show(4, 4, FlagPlate(), 20, 6);
    }};

const SetPart ACTORS{"game", [](SpriteSet& s) {
                         s.Moving(37, "DIVE", 2, Swimmer, 8, 8);
                         s.Moving(38, "TAIKOMAN", 5, Drummer, 16, 30);
                         s.Still(39, "QUESTION", Sign("question", 8, 10), 4, 10);
                         s.Moving(42, "FIREWORKS_MAN", 4, Pyrotechnist, 16, 30);
                         s.Moving(50, "PRIEST", 8, Priest, 16, 30);
                     }};

const SetPart EFFECTS{
    "game", [](SpriteSet& s) {
        // The cloud is 60 by 45, and the origin of 15 lets it rise above the cell.
        s.MovingTight(
            7, "DESTRUCT_RUN", 8, [](int f) { return DustCloud(f, 60, 45); }, 0, 15);
        s.MovingTight(20, "MINE_EFFECT", 12, MineSparks, 0, 15);
        // Each frame is mirrored within its own width, so the origin can stay the same as for
        // MINE_EFFECT.
        s.MovingTight(
            21, "MINE_EFFECT_R", 12, [](int f) { return MineSparks(f).Mirrored(); }, 0, 15);
        // Steam and house smoke are the same four pictures under two numbers; a change to Puff
        // alters both.
        s.Moving(29, "STEAM", 4, Puff, 6, 10);
        s.Moving(51, "HOUSESMOKE", 4, Puff, 6, 10);
        s.MovingTight(
            36, "KIRAKIRA", 10, [](int f) { return Sparkle(f, 40, 30); }, 20, 20);
        s.Moving(40, "FIREWORKS_SMOKE", 6, MortarSmoke, 10, 16);
        s.Moving(
            41, "FIREWORKS_BALL", 2, [](int f) { return Sign(f ? "ball.blue" : "ball.red", 7, 7); },
            3, 6);
        s.MovingTight(43, "FIREWORKS", 12, SkyBurst, 32, 32);
        s.Moving(44, "FIREWORKS_RISING", 2, RisingSpark, 1, 5);
    }};
}  // namespace
}  // namespace art
