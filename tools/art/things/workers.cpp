/*
 * Builds the sheets of working people, two outfits and a cart. A swing joins a pose to a tool, its
 * angle and its grip; Cell draws one at 32 x 32, and WorkSheet lays the sixteen out in two rows of
 * eight. The tables of work refer to these cells by number, so the order of CELLS and the numbers
 * in the tables have to change together. The cart is a small solid model, rendered once for each
 * way.
 */
#include "workers.h"

#include "../kit/solid.h"
#include "../kit/texture.h"
#include "war.h"

namespace art {
namespace {
const Armour COAT{.chest = "coat",
                  .skirt = "sash",
                  .shoulder = "wide",
                  .plate = "STUv",
                  .trim = "efg",
                  .sleeve = "STU",
                  .guard = "XYZ"};
const Legwear TROUSERS{.cut = "slim", .cloth = "bcd", .guard = "efg"};

struct Swing {
    Pose pose;
    const char* tool;
    int degrees;
    P grip;  // where along the shaft the leading hand lies
};

// clang-format off
//                neck       hip      lead        other     near?   near leg          far leg
constexpr Pose REST   {{0, -12}, {0, -6}, {9, -9},   {5, -6},  false, {"stand", -3, 0}, {"stand", 2, 0}};
constexpr Pose RAISED {{-1, -12}, {0, -6}, {5, -21}, {1, -19}, false, {"aft", -1, 0},   {"bent", 2, 0}};
constexpr Pose SWUNG  {{1, -12}, {0, -6}, {12, -14}, {7, -14}, false, {"aft", -1, 0},   {"bent", 2, 0}};
constexpr Pose STRUCK {{3, -10}, {0, -6}, {11, -6},  {7, -7},  false, {"aft", -1, 0},   {"bent", 3, 0}};
constexpr Pose PULLED {{1, -10}, {0, -6}, {8, -5},   {3, -6},  false, {"aft", -1, 0},   {"bent", 3, 0}};
constexpr Pose BENT   {{4, -9}, {0, -6}, {11, -3},   {6, -4},  false, {"stand", -3, 0}, {"stand", 2, 0}};
// Against BENT the hands trade places, 11 and 6 becoming 7 and 12, so that the arms move when
// PICKING goes from cell 5 to cell 6.
constexpr Pose BENT_B {{4, -9}, {0, -6}, {7, -3},    {12, -4}, false, {"stand", -3, 0}, {"stand", 2, 0}};
constexpr Pose LEVEL  {{2, -12}, {0, -6}, {12, -10}, {8, -9},  false, {"aft", -1, 0},   {"bent", 3, 0}};

const Swing CELLS[16] = {
    {REST, "hoe", 90, {8, 0}}, {RAISED, "hoe", 120, {8, 0}}, {SWUNG, "hoe", 30, {8, 0}}, {STRUCK, "hoe", -30, {8, 0}},
    {REST, "", 0, {}}, {BENT, "", 0, {}}, {BENT_B, "", 0, {}}, {PULLED, "", 0, {}},
    {REST, "axe", 60, {4, 0}}, {RAISED, "axe", 120, {3, 0}}, {RAISED, "axe", 135, {3, 0}}, {LEVEL, "axe", 0, {4, 0}},
    {LEVEL, "axe", 10, {5, 0}}, {SWUNG, "axe", 45, {4, 0}}, {REST, "axe", 75, {4, 0}}, {REST, "", 0, {}}};
// clang-format on

Canvas Cell(const Swing& s) {
    Canvas c = Clothed(COAT, TROUSERS, s.pose);
    const P hand = s.pose.lead;
    if (*s.tool) {
        const Map& tool = WarMaps()[std::string("tool.") + s.tool];
        // The point of the grip is shifted to the origin and lands in the middle of the 64 square.
        // Taking off 32 below puts it on the leading hand: for REST, with its hand at {9, -9},
        // that is 25, 21 of the cell.
        Canvas turned = Turned(tool.pic, {-tool.x + s.grip.x, -tool.y + s.grip.y}, s.degrees, 64);
        turned.Outline('a');
        c.Draw(turned, 16 + hand.x - 32, 30 + hand.y - 32);
    }
    // The fists come after the tool, so that they close over the shaft. With an empty tool name
    // only the leading one is drawn here.
    c.Draw(Fist(), 16 + hand.x - 1, 30 + hand.y - 1);
    if (*s.tool) c.Draw(Fist(), 16 + s.pose.other.x - 1, 30 + s.pose.other.y - 1);
    return c;
}

Canvas Wheel() {
    return Pixels("..hhhh..\n.hjkkjh.\nhjhkkhjh\nhkkllkkh\nhkkllkkh\nhjhkkhjh\n.hjkkjh.\n..hhhh..");
}
}  // namespace

// The head moves by the neck of the cell's pose less that of REST, {0, -12}: cell 3 is STRUCK with
// {3, -10}, which gives 3, 2. A neck that is changed above has to be carried over here.
const Work HOEING[8] = {{0, 0, 0}, {1, -1, 0}, {1, -1, 0}, {2, 1, 0},
                        {3, 3, 2}, {3, 3, 2},  {3, 3, 2},  {2, 1, 0}};
const Work PICKING[4] = {{4, 0, 0}, {5, 4, 3}, {5, 4, 3}, {6, 4, 3}};
const Work FELLING[8] = {{8, 0, 0},  {9, -1, 0}, {10, -1, 0}, {11, 2, 0},
                         {12, 2, 0}, {13, 1, 0}, {14, 0, 0},  {8, 0, 0}};

Canvas WorkSheet() {
    Canvas s(256, 64);
    for (int i = 0; i < 16; i++) s.Draw(Cell(CELLS[i]), i % 8 * 32, i / 8 * 32);
    return s;
}

Canvas CarterSheet() {
    Look l = CARPENTER;
    l.cloth = "hijk", l.second = "efg", l.accent = "TU";
    return OutfitSheet(l);
}

Canvas BundleSheet() {
    Look l = FARMER;
    l.cloth = "bcde", l.second = "efg", l.gear = "bundle", l.trousers = "STU";
    return OutfitSheet(l);
}

Canvas CartSheet() {
    using namespace tex;
    using namespace ramp;
    Canvas sheet(96, 32);
    const Texture boards = [](Spot s) { return Texel{WOOD, s.v == 0 ? 2 : 3}; };
    for (int right = 0; right < 2; right++) {
        Model m;
        // Drawn for the way to the lower right; the other way runs along the other axis.
        auto box = [&](double a0, double b0, double a1, double b1, double z0, double z1) {
            const Texture top = [](Spot s) { return Texel{WOOD, s.u % 4 == 3 ? 3 : 4}; };
            if (right) m.Box(a0, b0, a1, b1, z0, z1, boards, top);
            else m.Box(b0, 30 - a1, b1, 30 - a0, z0, z1, boards, top);
        };
        // For the other way the axes are swapped and the first is counted back from 30: 7..19 by
        // 10..20 becomes 10..20 by 11..23. The wheel has to follow, its 13 turning into 30 - 13 =
        // 17.
        box(7, 10, 19, 20, 4, 6);
        box(19, 11, 25, 12, 5, 6), box(19, 18, 25, 19, 5, 6);  // shafts
        m.Stamp(Wheel(), right ? V3{13, 21, 0} : V3{21, 17, 0});
        sheet.Draw(m.Render(48, 32, -6, 11, {.reach = 0}).pic, right * 48, 0);
    }
    return sheet;
}

}  // namespace art
