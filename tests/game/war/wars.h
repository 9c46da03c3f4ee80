// Wars for tests and benchmarks: rows by their numbers, the player as he stands in a year of the game, and a war fought
// to its end.
#pragma once
#include <string>

#include "game/war/battle.h"
#include "game/world/war_preparation.h"
#include "tests/game/game_host.h"

namespace vadrin::wars {

// Lords
constexpr int MUGINO = 1, FINAL_HOUSE = 12, COURT = 13, NAP_GANG = 14, FERRY_FAMILY = 16,
              GOOSE_TOLL = 18, UMBRELLAS = 19;
// Characters: the villagers follow the first; the cheapest soldiers, three better ones after each
constexpr int FIRST_VILLAGER = 6, FOOT = 86, ARCHER = 90, GUNNER = 94, RIDER = 98;
// Items
constexpr int SWORD = 4, BOW = 14, GUN = 19, ARMOR = 29, STAR = 36, BOMB = 37, CANDY = 39,
              DOG_LEAD = 44, REINS = 45, DAWN_ROBE = 55, LAST_GEAR = 56;
// Skills
constexpr int PETAL_DANCE = 3, QUICKSHOT = 4, ARROW_DUCK = 5, WAR_CRY = 8, TRIP_ROPE = 9,
              HAT_WALL = 10, QUICK_MARCH = 14;

inline Character& Wear(int chara, int item) {
    Character& person = *Game().characters_[chara];
    person.SetEquip(Game().itemData_[item]->GetEquipPosition(), item);
    return person;
}

inline void SendVillagers(int count) {
    Game().warBattleForce_ = Ints(count);
    for (int i = 0; i < count; ++i) {
        Game().warBattleForce_[i] = FIRST_VILLAGER + i;
        Game().characters_[FIRST_VILLAGER + i]->state_ = Character::STATE_WAR;
    }
}

/// By soldier type.
inline void SetStrength(LordData& lord, const Ints& strength) {
    lord.power_ = 0;
    lord.soldierAddition_ = strength;
}

/// A player who keeps pace with the game in that year, from 2 to 12; gives his enemy of the year.
inline LordData& PrepareYear(int year) {
    struct Standing {
        int level, weapon, armor;
        Ints army;
    };
    static const Array<Standing> YEARS{
        {3, 6, 2, {60, 0, 0, 0}},           {3, 8, 3, {115, 91, 0, 0}},
        {4, 11, 4, {165, 117, 90, 0}},      {6, 14, 6, {205, 157, 119, 60}},
        {7, 18, 7, {254, 179, 164, 125}},   {8, 22, 9, {302, 221, 210, 175}},
        {10, 26, 10, {386, 284, 257, 197}}, {11, 30, 12, {450, 326, 305, 239}},
        {13, 34, 14, {520, 370, 375, 290}}, {14, 37, 15, {583, 414, 446, 344}},
        {15, 40, 16, {650, 478, 510, 407}}};
    const Standing& standing = YEARS[year - 2];
    AppData& game = Game();
    SetStrength(*game.lordGeneral_, standing.army);
    game.itemData_[SWORD]->equipStatus_[Character::STATUS_OFFENSE] = standing.weapon;
    game.itemData_[ARMOR]->equipStatus_[Character::STATUS_DEFENSE] = standing.armor;
    LordData& rival = *game.lordData_[year == 12 ? FINAL_HOUSE : year - 1];
    SendVillagers(world::GetBattleForceMax(&rival));
    for (int chara : game.warBattleForce_) {
        Wear(chara, SWORD);
        Character& villager = Wear(chara, ARMOR);
        for (int status = 0; status < Character::STATUS_END; ++status) {
            const Ints& range = villager.statusDefinition_[status];
            villager.status_[status] = range[0] + (range[1] - range[0]) * (standing.level - 1) /
                                                      (Character::MAX_LEVEL - 1);
        }
    }
    for (int beaten = MUGINO; beaten < year - 1; ++beaten) {
        game.lordData_[beaten]->state_ = LordData::STATE_COMPLETE;
    }
    rival.UpdatePower();
    rival.UpdateSoldierRatio();
    game.warLord_ = rival.id_;
    return rival;
}

constexpr int LONGEST_WAR = 20000;  // steps

/// Steps until `done` says so, the war is settled or it has taken too long; gives their number.
template <class Done>
int FightUntil(Battle& battle, Done done) {
    int steps = 0;
    for (; steps < LONGEST_WAR && !battle.IsSettled() && !done(); ++steps) {
        battle.AgeEffects();
        battle.Step();
    }
    return steps;
}
inline int Fight(Battle& battle) {
    return FightUntil(battle, [] { return false; });
}

/// One line of a war's log: where everybody is and how he fares, in short.
inline std::string Describe(const Battle& battle) {
    const Field& field = battle.GetField();
    uint32_t digest = 0;
    for (const Ptr<Fighter> fighter : field.troops_.All()) {
        for (int value : {fighter->hp_, TruncInt(fighter->x_), fighter->Doing()}) {
            digest = digest * 31 + static_cast<uint32_t>(value);
        }
    }
    return std::to_string(field.Power(SIDE_PLAYER)) + ":" +
           std::to_string(field.Power(SIDE_ENEMY)) + " " + std::to_string(digest) + "\n";
}

}  // namespace vadrin::wars
