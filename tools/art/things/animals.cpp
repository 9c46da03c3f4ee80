// Animals: a body, kept as a map, on legs that move by the cells of the animal sheet.
#include "animals.h"

#include <algorithm>
#include <cmath>

#include "war.h"

namespace art {
namespace {
const Maps& Drawings() {
    static const Maps maps(dataDir + "animals.txt");
    return maps;
}

// What a cell does with the body and its legs: forward and up in pixels; rise: breast over rump.
// Feet of the near hind, near fore, far hind and far fore leg, counted from under the joint.
struct Gait {
    int dx, up, rise;
    int foot[4][2];
};
constexpr Gait GAITS[10] = {
    {0, 0, 0, {{0, 0}, {0, 0}, {0, 0}, {0, 0}}},       // stand
    {0, 0, -1, {{-3, 0}, {3, -1}, {3, -1}, {-2, 0}}},  // walk A
    {0, 1, 1, {{3, -1}, {-2, 0}, {-2, 0}, {3, -1}}},   // walk B
    {1, 3, 1, {{-5, -1}, {5, -1}, {-3, 0}, {4, 0}}},   // run, stretched
    {0, 2, -1, {{4, 0}, {-3, 0}, {2, 0}, {-4, -1}}},   // run, gathered
    {0, -2, 0, {{2, 0}, {1, 0}, {2, 0}, {1, 0}}},      // crouched
    {3, 1, -2, {{-3, 0}, {2, 0}, {-2, 0}, {1, 0}}},    // bite
    {-2, 0, 2, {{0, 0}, {2, -2}, {0, 0}, {1, -1}}},    // hurt
    {0, 0, 0, {}},                                     // lying
    {-2, 1, 4, {{1, 0}, {3, -4}, {0, 0}, {2, -3}}},    // wind-up
};

// The tail, up to a column, hangs or rises against the body.
Canvas Wagged(const Canvas& c, int until, int up) {
    Canvas r(c.w, c.h + 2);
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) r.Set(x, y + 1 - (x < until ? up : 0), c.Get(x, y));
    return r;
}

void Saddle(Puppet& f, P at, Ramp harness) {
    const std::string swaps = Tones("567", harness) + "8392";
    f.Part(WarMaps()["horse.saddle"], at, swaps, 'h');
}

// clang-format off
const std::vector<Beast>& Tame() {
    static const std::vector<Beast> all{
        {"horse"},
        {"dog",    6,  {-10, 4}, 2, "jkl"},
        {"goose",  4,  {-1, 3},  1, "122"},
        {"tanuki", 4,  {-9, 5},  3, "hhi"},
        {"toad",   5,  {0, 8},   3, "BCD", "yz0", {-3, -18}},
        {"hawk",   4,  {-1, 3},  1, "122", "STU", {-5, -13}},
        {"boar",   5,  {-12, 0}, 2, "hij", "BCD", {-6, -17}, 6},
        {"bear",   7,  {-12, 1}, 3, "*bc", "yz0", {-5, -20}, 6},
        {"black horse"},
        {"fox",    6,  {-8, 2},  3, "dfg"}};
    return all;
}
// clang-format on

// Those that people meet in packs are there once more, without a saddle.
std::vector<Beast> WithPacks() {
    std::vector<Beast> all = Tame();
    for (const Beast& tame : Tame())
        if (Drawings().Has(std::string(tame.name) + ".scarf")) {
            Beast wild = tame;
            wild.harness = "", wild.scarf = true;
            all.push_back(wild);
        }
    return all;
}
}  // namespace

const std::vector<Beast>& Beasts() {
    static const std::vector<Beast> all = WithPacks();
    return all;
}

Canvas BeastSheet(const Beast& b) {
    const std::string name = b.name;
    if (name == "horse") return HorseSheet({});
    if (name == "black horse") return HorseSheet({.coat = "a*bc", .harness = "123", .mane = "a"});
    const bool bird = name == "goose" || name == "hawk", toad = name == "toad";
    Canvas sheet(240, 64);
    for (int i = 0; i < 10; i++) {
        const Gait& g = GAITS[i];
        const bool lying = i == 8, flies = bird && (i == 3 || i == 4 || i == 6 || i == 9 || i == 7);
        const int hop = toad && (i == 3 || i == 2) ? 4 : 0, up = lying ? -b.legs : g.up + hop;
        const P at{g.dx, -up};
        Puppet f(48, 32, {24, 30});
        const int top = -b.legs - 1;
        auto leg = [&](int k, Ramp r) {
            const int x = b.feet[k % 2] + (k < 2 ? 0 : bird ? 4 : b.apart);
            const P foot{x + g.foot[k][0] * b.legs / 6,
                         std::min(0, g.foot[k][1] - (hop ? 2 : 0)) - 1};
            const P hip = P{x, top} + at, half = foot - hip;
            const bool hind = k % 2 == 0, lifted = g.foot[k][1] < 0;
            // hocks point back, a lifted foreleg bends at the knee; paws are set down in front
            const P joint = hip + P{half.x / 2 + (bird ? 0 : hind ? -1 : lifted), half.y / 2};
            f.Limb(hip, joint, b.thick + (hind && !bird), r, r[0]);
            f.Limb(joint, foot, std::max(1, b.thick - (b.thick > 2)), r, r[0]);
            if (!bird) f.Limb(foot + P{1, 0}, foot + P{b.thick / 2, 0}, 1, r, r[0]);
            if (bird) f.Limb(foot, foot + P{2, 0}, 1, r, r[0]);
        };
        const std::string far{b.legRamp[0], b.legRamp[0], b.legRamp[1]};
        if (!lying && !toad) leg(2, far.c_str());
        if (!lying && !toad && !bird) leg(3, far.c_str());
        Map body = Drawings()[name];
        if (b.scarf) {
            const Map& scarf = Drawings()[name + ".scarf"];
            body.pic.Draw(scarf.pic, scarf.x - body.x, scarf.y - body.y);
        }
        constexpr int wag[] = {0, 1, -1, -1, 1, 0, 1, -1, -1, 1};
        if (!bird && !toad) body.pic = Wagged(body.pic, body.pic.w / 5, wag[i]), body.y--;
        body.pic = Tilted(body.pic, lying ? 0 : g.rise), body.y -= lying ? 0 : std::abs(g.rise);
        if (!lying && !toad) leg(0, b.legRamp);
        if (!lying && !toad && !bird) leg(1, b.legRamp);
        if (toad && !lying)
            if (hop) f.Limb(P{6, -8} + at, P{13, -9} + at, 3, b.legRamp, 'B');
        f.Part(body, at, "", b.legRamp[0]);
        if (toad && !hop && !lying) f.Part(Drawings()["toad.arm"], P{8, -5}, "", 'B');
        if (toad)
            f.Part(Drawings()[hop ? "toad.leap" : "toad.thigh"],
                   hop ? at + P{2, 0} : P{0, lying ? 0 : -1}, "", 'B');
        if (bird) {
            const Map& wing = Drawings()[name + (flies ? ".open" : ".wing")];
            f.Part(wing, flies && (i != 3 || name == "hawk") ? at + P{0, 6} : at, "",
                   name == "goose" ? 'e' : 'h', false, flies && i == 4);
        }
        if (*b.harness) Saddle(f, P{b.saddle.x, b.saddle.y + 1} + at, b.harness);
        if (name == "tanuki" && !lying) f.Part(Drawings()["post"], at, "", 'j');
        f.Rim(true);
        sheet.Draw(f.pic, i % 5 * 48, i / 5 * 32);
    }
    return sheet;
}

}  // namespace art
