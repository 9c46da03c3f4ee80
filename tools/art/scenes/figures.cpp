// Six villagers in all they do, and every weapon in its poses: what must fit together to the pixel.
#include "../things/people.h"
#include "../things/war.h"
#include "../things/workers.h"
#include "scenes.h"

namespace art {
namespace {
constexpr Rgb MEADOW{141, 193, 82}, SAND{235, 210, 161};
// Each row is one villager: an index into Heads() and one into Hats().
constexpr int HEAD_HATS[6][2] = {{0, 1},  {10, 0}, {17, 5},
                                 {25, 2}, {30, 4}, {9, 3}};  // head, helmet

// Body and head share one 32 pixel grid with the feet at 16, 30, so they fit when laid at the same
// corner. The dip lowers the head alone, by one pixel in step poses 0 and 2.
void Figure(Screen& s, const Canvas& body, const Canvas& head, int dip, int x, int y) {
    s.Ground(x, y, 7), s.Draw(body, x - 16, y - 30), s.Draw(head, x - 16, y - 30 + dip);
}
}  // namespace

// Each row has five groups of four facings: standing with step 1, steps 0 and 2, carrying, and
// wearing the helmet. The last 110 pixels hold the same villager as a soldier, on foot and
// mounted.
Screen Figures() {
    Screen s(20 * 33 + 110, 6 * 52 + 12, MEADOW);
    const Canvas bundle = BundleSheet();
    for (int i = 0; i < 6; i++) {
        const Look& look = Heads()[size_t(HEAD_HATS[i][0])];
        const Look& clothes = Outfits()[size_t(i * 3)];
        const Headgear& hat = Hats()[size_t(HEAD_HATS[i][1])];
        const Canvas helmet = HeadgearSheet(hat);
        const int y = 44 + i * 52;
        for (int f = 0; f < 4; f++) {
            const Facing facing = Facing(f);
            const Canvas head = HeadOf(look, facing);
            // A copy, since the bare head is still needed for the first four groups.
            Canvas covered = head;
            // A covering hat blanks the top twelve rows first, or hair would show around the
            // helmet drawn next.
            if (hat.covers) covered.Rect(0, 0, 32, 12, '.');
            // The helmet sheet holds one 32 pixel square per facing, one below the other in the
            // order of Facing.
            covered.Draw(helmet.Cut(0, 32 * f, 32, 32), 0, 0);
            const bool left = f > 1, back = f == 0 || f == 3;
            // The bundle is cut in one back and one front view; the left facings 2 and 3 get the
            // same cuts mirrored.
            const Canvas carried = bundle.Cut(32, back ? 0 : 32, 32, 32);
            // The calls below move x on by four columns inside their arguments, so their order is
            // the order of the groups. For f = 0 it takes the values 20, 152, 284, 416 and 548.
            int x = 20 + f * 33;
            Figure(s, Outfit(clothes, facing, 1), head, 0, x, y);
            Figure(s, Outfit(clothes, facing, 0), head, 1, x += 4 * 33, y);
            Figure(s, Outfit(clothes, facing, 2), head, 1, x += 4 * 33, y);
            Figure(s, left ? carried.Mirrored() : carried, head, 0, x += 4 * 33, y);
            Figure(s, Outfit(clothes, facing, 1), covered, 0, x += 4 * 33, y);
        }
        Soldier rider{.face = look,
                      .hat = hat,
                      .armour = WarClothes()[size_t(i * 2)],
                      .legs = {.cut = "slim"},
                      .weapon = Weapons()[5]};
        s.Ground(20 * 33 + 20, y, 8), s.Draw(War(rider, 0), 20 * 33 + 20 - 64, y - 80);
        // The soldier just drawn on foot is changed and used again, so this must follow the
        // drawing above. The gait runs 0 to 4 and starts over at the sixth villager.
        rider.mounted = true, rider.weapon = Weapons()[1];
        s.Ground(20 * 33 + 70, y, 16), s.Draw(War(rider, 37, i % 5), 20 * 33 + 70 - 64, y - 80);
    }
    return s;
}

// One row for each of ten weapons, one column for each of thirteen poses, all facing the same way.
Screen Armoury() {
    // The length of this list must agree with the 13 in the screen's width and in the inner loop.
    constexpr int frames[] = {0, 3, 5, 9, 12, 16, 17, 20, 22, 24, 26, 33, 39};
    Screen s(13 * 58 + 20, 10 * 56 + 10, SAND);
    for (int w = 0; w < 10; w++)
        for (int f = 0; f < 13; f++) {
            // Head, hat and clothes change with the weapon, so one row shows the same soldier
            // throughout. Weapons 0, 3, 6 and 9 get the wide cut, the others the slim one.
            const Soldier who{.face = Heads()[size_t(w * 4)],
                              .hat = Hats()[size_t(w % 6)],
                              .armour = WarClothes()[size_t(w + 2)],
                              .legs = {.cut = w % 3 ? "slim" : "hakama"},
                              .weapon = Weapons()[size_t(w)]};
            const int x = 34 + f * 58, y = 52 + w * 56;
            s.Ground(x, y, 8), s.Draw(War(who, frames[f]), x - 64, y - 80);
        }
    return s;
}

}  // namespace art
