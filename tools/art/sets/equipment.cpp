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
}  // namespace
}  // namespace art
