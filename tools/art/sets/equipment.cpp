// What fighters wear and carry, by the numbers of content/pictures.tsv.
#include "../kit/sets.h"
#include "../things/war.h"

namespace art {
namespace {
const SetPart ARMS{"equip_action.arms", [](SpriteSet& s) {
                       int n = 0;
                       for (const Weapon& w : Weapons()) s.Image(n++, WeaponSheet(w));
                   }};
const SetPart HEADGEAR{"equip_action.helm", [](SpriteSet& s) {
                           int n = 0;
                           for (const Headgear& h : Hats()) s.Image(n++, HeadgearSheet(h));
                       }};
const SetPart ARMOUR{"equip_action.armor", [](SpriteSet& s) {
                         int n = 0;
                         for (const Armour& a : WarClothes()) s.Image(n++, ArmourSheet(a));
                     }};
const SetPart LEGWEAR{"equip_action.leg", [](SpriteSet& s) {
                          s.Image(0, LegSheet({.cut = "slim", .cloth = "bcd", .guard = "efg"}));
                      }};

// The same in the village, for people who own no other clothes: steps from behind and from the front.
template <class F>
Canvas Everyday(F cell) {
    constexpr int steps[] = {1, 0, 2};
    Canvas sheet(96, 64);
    for (int i = 0; i < 6; i++) {
        const Canvas c = cell(POSES[steps[i % 3]], i < 3);
        sheet.Draw(c, i % 3 * 32, i / 3 * 32, i < 3);
    }
    return sheet;
}

const SetPart VILLAGE_ARMOUR{
    "equip_normal.armor", [](SpriteSet& s) {
        int n = 0;
        for (const Armour& a : WarClothes())
            if (a.leads) s.Image(n++, Canvas(8, 8));  // leaders own other clothes
            else
                s.Image(n++, Everyday([&](const Pose& p, bool behind) {
                            Armour worn = a;
                            if (behind)
                                worn.crest = a.plate + 1;  // nothing is to be seen on the back
                            return Clothed(worn, {}, p);
                        }));
    }};
const SetPart VILLAGE_LEGS{
    "equip_normal.leg", [](SpriteSet& s) {
        s.Image(0, Everyday([](const Pose& p, bool) {
                    return Clothed({}, {.cut = "slim", .cloth = "bcd", .guard = "efg"}, p);
                }));
    }};
}  // namespace
}  // namespace art
