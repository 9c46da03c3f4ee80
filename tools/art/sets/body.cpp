// Bodies: the sheets that people wear every day, and the animations that put all sheets together.
#include <algorithm>
#include <cstdlib>

#include "../kit/sets.h"
#include "../things/animals.h"
#include "../things/people.h"
#include "../things/war.h"
#include "../things/workers.h"

namespace art {
namespace {
// Stores the sheets of the set "body" as numbered images and builds animations from pieces of
// them, layer by layer. The animations name sheets by number, so a sheet's number and the layout
// of its cells must agree with the code that cuts it. Only some directions are built; the others
// are made from them with Like, each after its source. Bodies and heads have layers of their own,
// which lets a head move against the body and be taken from another sheet.
void WarAnimation(SpriteSet& s, int number, const char* name, Stance stance) {
    s.Start(number, std::string(name) + "_R");
    // Frame 0 decides the number of layers, and the other frames are read with the same index. So
    // a stance needs at least as many lines in each of its 42 frames, in the same order.
    for (size_t layer = 0; layer < LinesOf(stance, 0).size(); layer++) {
        s.Layer();
        for (int f = 0; f < 42; f++) {
            const Line l = LinesOf(stance, f)[layer];
            s.Part(f, f, l.part, l.u, l.v, {l.w, l.h, -l.at.x, -l.at.y});
        }
    }
    s.Like(number + 1, std::string(name) + "_L", number);
}

// Four-legged and two-legged alike: one sheet of ten cells. A rider's feet go where the second layer lies.
void AnimalAnimation(SpriteSet& s, int number, const char* name, P saddle, int run) {
    // The cell for each frame. Frame 10 goes back to cell 6, and it alone has the marker in the
    // first layer.
    constexpr int cells[] = {0, 0, 1, 2, 3, 4, 5, 7, 8, 9, 6};
    s.Start(number, std::string(name) + "_R"), s.Layer();
    s.Marker(0, 9, -1, 0, 0), s.Marker(10, 10, Marker, 16, -10), s.Layer();
    for (int f = 0; f < 11; f++) {
        // The horse, number 48, has a saddle for each pose, so the values passed for it go unused.
        // For others the saddle is fixed and rises by `run` in frame 4: the frog's goes from -10
        // to -16.
        const P at = number == 48 ? HORSE_POSES[cells[f]].saddle : saddle - P{0, f == 4 ? run : 0};
        s.Marker(f, f, -1, at.x, at.y);
    }
    s.Layer();
    for (int f = 0; f < 11; f++)
        s.Part(f, f, MountPart, cells[f] % 5 * 48, cells[f] / 5 * 32, {48, 32, 24, 30});
    s.Like(number + 1, std::string(name) + "_L", number);
}

// Body and head of somebody who walks: step, stand, other step, stand; the head dips in the steps.
void Walker(SpriteSet& s, int from, int to, int sheet, int row) {
    // `from` and `to` are places in this list, and frames are counted from `from`. A walk takes 0
    // to 3; 1 to 1 gives a single frame of somebody standing.
    constexpr int step[] = {0, 1, 2, 1};
    s.Layer();
    for (int f = from; f <= to; f++)
        s.Part(f - from, f - from, sheet, step[f] * 32, row * 32, {32, 32, 16, 30});
    s.Layer();
    for (int f = from; f <= to; f++)
        s.Part(f - from, f - from, Head, 0, row * 32, {32, 32, 16, step[f] == 1 ? 30 : 29});
}

template <size_t N>
void Working(SpriteSet& s, int number, const char* name, const Work (&frames)[N]) {
    s.Start(number, name), s.Layer();
    for (int f = 0; f < int(N); f++)
        s.Part(f, f, 50, frames[f].cell % 8 * 32, frames[f].cell / 8 * 32, {32, 32, 16, 30});
    s.Layer();
    for (int f = 0; f < int(N); f++) {  // the head moves inside the frame
        // To the left, columns are cut off the head; to the right, the drawing point moves. Both
        // lose width: x = -3 skips 3 columns and keeps 29, x = 3 keeps 29 and has its point at 13.
        // headY only goes down from 0.
        const int x = frames[f].headX, y = frames[f].headY, cut = std::max(0, -x);
        s.Part(f, f, Head, cut, 32, {32 - std::abs(x), 32 - y, 16 - std::max(0, x), 30 - y});
    }
}

void Carts(SpriteSet& s) {
    auto cart = [&](bool right) {
        s.Layer(), s.Part(0, 3, 10, right * 48, 0, {48, 32, 34, right ? 31 : 21});
    };
    auto goods = [&](int y) { s.Layer(), s.Marker(0, 3, Marker, -10, y); };
    // The order of layers differs with the direction: here the walker comes before the cart and
    // its goods, in CARRY_R after them.
    s.Start(13, "CARRY_U"), Walker(s, 0, 3, 51, 0), cart(false), goods(-1);
    s.Start(14, "CARRY_R"), cart(true), goods(-11), Walker(s, 0, 3, 51, 1);
    s.Like(15, "CARRY_D", 14), s.Like(16, "CARRY_L", 13);
}

const SetPart BODIES{
    "body", [](SpriteSet& s) {
        // Numbers follow the order of the lists, so a new entry in the middle shifts those after
        // it. Outfits have room for 40 before they reach the animals at 100.
        int n = 60;
        for (const Look& l : Outfits()) s.Image(n++, OutfitSheet(l));
        n = 100;
        for (const Beast& b : Beasts()) s.Image(n++, BeastSheet(b));
        s.Image(10, CartSheet()), s.Image(50, WorkSheet()), s.Image(51, CarterSheet());
        s.Image(52, BundleSheet());

        s.Start(1, "BUSTUP"), s.Layer(), s.Part(0, 1, 50, 32, 52, {32, 5, 16, 5}, true), s.Layer();
        s.Part(0, 0, Head, 0, 64, {32, 32, 16, 24}), s.Part(1, 1, Head, 0, 64, {32, 32, 16, 22});
        // Both pieces end at row 24 of the cell and stand on the drawing point, so the second
        // frame only lacks the top four rows.
        s.Start(2, "BUSTUP2"), s.Layer(), s.Part(0, 0, MountPart, 16, 4, {32, 20, 16, 20});
        s.Part(1, 1, MountPart, 16, 8, {32, 16, 16, 16});
        for (int side = 0; side < 2; side++) {  // from behind, from the front
            s.Start(3 + side, side ? "WALK_R" : "WALK_U"), Walker(s, 0, 3, 50, side);
            s.Start(7 + side, side ? "STAND_R" : "STAND_U"), Walker(s, 1, 1, 50, side);
            s.Start(17 + side, side ? "FUROSHIKI_WALK_R" : "FUROSHIKI_WALK_U"),
                Walker(s, 0, 3, 52, side);
            // The pairs cross: 3 is WALK_U and gives 6, WALK_L; 4 is WALK_R and gives 5, WALK_D.
            s.Like(6 - side, side ? "WALK_D" : "WALK_L", 3 + side);
            s.Like(10 - side, side ? "STAND_D" : "STAND_L", 7 + side);
            s.Like(20 - side, side ? "FUROSHIKI_WALK_D" : "FUROSHIKI_WALK_L", 17 + side);
        }
        Working(s, 11, "FARM1", HOEING), Working(s, 12, "FARM2", PICKING);
        Working(s, 21, "LOGGING", FELLING), Carts(s);

        WarAnimation(s, 22, "B_HAND", BareHands), WarAnimation(s, 26, "B_SWORD", Sword),
            WarAnimation(s, 30, "B_SPEAR", Spear), WarAnimation(s, 34, "B_BOW", Bow),
            WarAnimation(s, 38, "B_GUN", Gun);
        AnimalAnimation(s, 42, "B_ANIMAL", {-5, -10}, 3),
            AnimalAnimation(s, 44, "B_DOG", {-3, -8}, 3);
        AnimalAnimation(s, 46, "B_FROG", {-3, -10}, 6), AnimalAnimation(s, 48, "B_HORSE", {}, 0);
        AnimalAnimation(s, 50, "B_BIRD", {-6, -12}, 3);
    }};

}  // namespace
}  // namespace art
