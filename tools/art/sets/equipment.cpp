// What fighters wear and carry; the numbers are those of the table of equipment pictures.
#include "../kit/sets.h"
#include "../things/war.h"

namespace art {
namespace {
std::vector<Soldier> Fighters() {
    return {Footman(lord::BLUE), SamuraiAtWar(lord::RED), Archer(lord::BLUE),
            Gunner(lord::BLUE),  WarriorMonk(lord::BLUE), Messenger(lord::BLUE)};
}

const SetPart ARMS{"equip_action.arms", [](SpriteSet& s) {
                       int n = 0;
                       for (auto& k : Fighters()) s.Image(n++, WeaponSheet(k.weapon));
                   }};
const SetPart HEADGEAR{"equip_action.helm", [](SpriteSet& s) {
                           int n = 0;
                           for (auto& k : Fighters())
                               if (*k.hat.map) s.Image(n++, HeadgearSheet(k.hat));
                       }};
const SetPart ARMOUR{"equip_action.armor", [](SpriteSet& s) {
                         int n = 0;
                         for (auto& k : Fighters()) s.Image(n++, ArmourSheet(k.armour));
                     }};
const SetPart LEGWEAR{"equip_action.leg", [](SpriteSet& s) {
                          int n = 0;
                          for (auto& k : Fighters()) s.Image(n++, LegSheet(k.legs));
                      }};
}  // namespace
}  // namespace art
