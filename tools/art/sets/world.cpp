// The map of lords.
#include "../things/world.h"

#include "../kit/sets.h"
#include "../things/land.h"
#include "../things/ui.h"

namespace art {
namespace {
const SetPart WORLD{
    "world", [](SpriteSet& s) {
        s.Moving(
            0, "BATTLE_ICON", 2, [](int f) { return CrossedSwords().Moved(0, f); }, 8, 19);
        s.Moving(
            1, "MINISOLDIER", 16,
            [](int f) {
                // Two armies of eight frames, four facings with two steps each: frame 11 is the
                // red one with facing 11 / 2 - 4 = 1 and step 1.
                const Canvas c = f < 8 ? MiniSoldier(f / 2, f % 2, "TUUw", "TUw")
                                       : MiniSoldier(f / 2 - 4, f % 2, ramp::RED, "yz0");
                // Centred on a fixed 16 x 18 canvas, so the anchor (8,18) fits whatever the width
                // of the soldier.
                Canvas r(16, 18);
                r.Draw(c, (16 - c.w) / 2, 0);
                return r;
            },
            8, 18);
        s.Start(3, "WORLDMAP_CLOUD"), s.Layer();
        // The corners lie two by two: frame 3 goes to (48,32).
        for (int f = 0; f < 4; f++) s.Show(f, f, CloudCorner(f), f % 2 * 48, f / 2 * 32);
        const Sprite ring = ChosenRing();
        s.Still(4, "WORLDMAP_CURSOR", ring.pic, ring.ox, ring.oy);
        s.Start(5, "WORLDMAP_ICON"), s.Layer(), s.Show(0, 1, Mark("relation.ally", 14, 14), 0, 0);
        s.Show(2, 2, Mark("relation.foe", 14, 14), 0, 0);
        s.Moving(6, "WORLDMAP_WINDOW", 3, WorldPanel);
        s.Start(7, "WORLDMAP_CHIP"), s.Layer();
        for (int layer = 0; layer < GROUND_LAYERS; layer++) {
            // Layer 0 was begun together with the set.
            if (layer > 0) s.Layer();
            for (int f = 0; f < WORLD_CHIPS; f++) {
                // Ground has a picture in each layer, other chips only in layer 0; above that an
                // empty sprite of width 0 is passed over.
                const Sprite p = IsGround(f)  ? WorldGround(f, layer)
                                 : layer == 0 ? WorldChipPicture(f)
                                              : Sprite{};
                if (p.pic.w > 0) s.Show(f, f, p.pic, p.ox, p.oy);
            }
        }
        s.Moving(
            8, "CASKET", 2, [](int f) { return Chest(f).Cut(23, 18, 14, 14); }, 7, 12);
        s.Start(9, "MSGBOX"), s.Layer(), s.Show(0, 1, GiftBox(), 100, 14);
        s.Moving(
            10, "MINIFIGHTER", 20,
            [](int f) {
                // Four facings of five frames; the steps run 0, 1, 2, 0, 1. Frame 8 is facing 1,
                // step 0, mirrored.
                const int facing = f / 5;
                const Canvas c = Army(f % 5 % 3, facing == 0 || facing == 3);
                return facing < 2 ? c.Mirrored() : c;
            },
            10, 29);
    }};
}  // namespace
}  // namespace art
