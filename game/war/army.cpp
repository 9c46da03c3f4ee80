/*
 * Turns a lord's strength into fighters and picks who speaks and who carries the crest. Muster
 * first collects character ids and strength for each soldier type in a Roll, from bought soldiers,
 * villagers and the lord's own people. Only then does it enlist them and hand strength and summed
 * hp to each corps. ChooseTalker and RaiseStandard work on the enlisted army, in this order,
 * because the second falls back on talker_.
 */
#include "game/war/army.h"

namespace vadrin::battle {

namespace {

constexpr int VILLAGE_BANNER = 99;

/// The characters of one corps, and what they count for.
struct Roll {
    Vector<int> charas;
    int power = 0;
};
using Rolls = Array<Roll>;

void Call(Rolls& rolls, const Character& chara) {
    Roll& roll = rolls[chara.GetSoldierType()];
    roll.charas.Add(chara.id_);
    ++roll.power;
}

void CallSoldiers(Roll& roll, const LordData& lord, int soldierType) {
    const int series = lord.soldiersChara_[soldierType];
    if (roll.power <= 0 || series == -1) return;
    const Vector<Ptr<Character>>& kinds = Character::seriesTable_[series];
    Vector<int> costs;
    for (const Ptr<Character> kind : kinds) costs.Add(kind->ratioValue_);
    for (int kind : BuySoldiers(costs, roll.power, lord.soldierMax_, lord.CheckCorpsBattle())) {
        roll.charas.Add(kinds.ElementAt(kind)->id_);
    }
}

/// A pet that is not ridden fights by itself, beside its master unless it has a place of its own.
void CallVillager(Rolls& rolls, const Character& villager) {
    const Ptr<Character> pet = villager.GetPet();
    // Whoever HasDouble is called twice, and a pet that is not ridden comes with him each time.
    for (int i = HasDouble(villager) ? 2 : 1; i > 0; --i) {
        Call(rolls, villager);
        if (!pet || pet->Check(Character::FLAG_RIDE)) continue;
        if (pet->firstFormation_ == -1) pet->formation_ = villager.formation_;
        Call(rolls, *pet);
    }
}

void GiveBanner(Fighter& soldier, const LordData& lord) {
    if (AppData::Random(3) == 0) soldier.flagNo_ = lord.flagNo_;
    // Comes second, so that a village soldier's banner replaces the lord's.
    if (soldier.GetCharacter()->CheckVillage()) soldier.flagNo_ = VILLAGE_BANNER;
}

}  // namespace

Vector<int> BuySoldiers(std::span<const int> costs, int power, int soldierMax, bool corpsBattle) {
    constexpr int NOBODY = -1;
    const int kinds = static_cast<int>(costs.size());
    // A kind counts as at least 1, or a price of 0 would keep the last loop below running forever.
    auto cost = [&](int kind) { return kind == NOBODY ? 0 : std::max(costs[kind], 1); };
    if (kinds == 0) return {};
    // Strength too small for the cheapest kind still brings one soldier.
    if (power < cost(0)) return {0};

    const int count =
        std::max(std::min(power * soldierMax / (corpsBattle ? 200 : 100), soldierMax), 1);
    std::vector<int> places(count, NOBODY);
    // Ends of the groups for pass 0, pass 1 and all later ones. With costs 1 and 3, power 10,
    // soldierMax 40 and no corps battle there are 4 places, and the ends are 1, 3 and 4. Pass 0
    // fills the first place; pass 1 raises it to kind 1 and fills two more; pass 2 raises those
    // two and fills the last. That uses up the 10 and gives kinds 1, 1, 1, 0.
    const Ints groupEnds{count / 4, count - count / 4, count};
    for (int pass = 0; power > 0; ++pass) {
        bool promoted = false;
        for (int& kind : std::span(places).first(groupEnds[std::min(pass, 2)])) {
            if (kind + 1 == kinds || power < cost(kind + 1) - cost(kind)) continue;
            power -= cost(kind + 1) - cost(kind);
            ++kind;
            promoted = true;
        }
        // With fewer than 4 places the first group is empty, so a pass without promotion ends the
        // loop only from pass 2 on.
        if (pass >= 2 && !promoted) break;
    }

    Vector<int> soldiers;
    for (int kind : places) {
        if (kind != NOBODY) soldiers.Add(kind);
    }
    while (power >= cost(0)) {
        // The furthest kind that the rest can pay: 7 left over at costs 1 and 3 buys kinds 1, 1
        // and 0.
        int kind = 0;
        while (kind + 1 < kinds && cost(kind + 1) <= power) ++kind;
        soldiers.Add(kind);
        power -= cost(kind);
    }
    return soldiers;
}

void Muster(Field& field, int side, const LordData& lord, const Ints& villagers) {
    const Table<Character>& characters = Game().characters_;
    Rolls rolls(LordData::SOLDIERTYPE_END);
    for (int type : SOLDIER_TYPES) {
        rolls[type].power = lord.GetSoldierPowerMax(type);
        // Soldiers are bought before anybody is called, because each Call adds 1 to the power, and
        // that must not buy more.
        if (side == SIDE_ENEMY || lord.CheckCorpsBattle()) CallSoldiers(rolls[type], lord, type);
    }
    for (int villager : villagers) CallVillager(rolls, *characters[villager]);
    for (const Ints& joining : lord.GetJoinCharacters()) {
        if (joining.size() < 2 || joining[0] == -1) continue;
        for (int i = 0; i < joining[1]; ++i) Call(rolls, *characters[joining[0]]);
    }

    Ints hp(LordData::SOLDIERTYPE_END);
    for (const Roll& roll : rolls) {
        for (int chara : roll.charas) {
            Fighter& soldier = field.Enlist(side, chara);
            if (lord.CheckCorpsBattle()) GiveBanner(soldier, lord);
            hp[soldier.soldierType_] += soldier.hp_;
        }
    }
    for (int type : SOLDIER_TYPES) field.CorpsOf(side, type).Begin(rolls[type].power, hp[type]);
}

int Eloquence(const Character& chara, int soldierType) {
    const Ints BY_TYPE{4, 1, 2, 3};
    const int rank = chara.ratioValue_ + (chara.Check(Character::FLAG_MOB) ? 0 : 1000);
    // The type only separates people of equal rank. At a ratio of 5 without FLAG_MOB, type 0
    // scores 100504, and an animal of that type 1005.
    const int score = rank * 100 + BY_TYPE[soldierType];
    return chara.type_ == Character::TYPE_ANIMAL ? score / 100 : score;
}

int ChooseTalker(const Fighters& army) {
    if (army.IsEmpty()) return -1;
    const auto eloquence = [](Ptr<Fighter> fighter) {
        return Eloquence(*fighter->GetCharacter(), fighter->soldierType_);
    };
    return (*std::ranges::max_element(army, {}, eloquence))->chara_;
}

void RaiseStandard(const Fighters& army, const LordData& lord) {
    const Ints2& joining = lord.GetJoinCharacters();
    const int host = joining.Length() > 0 && joining[0].Length() > 0 ? joining[0][0] : -1;
    // The talker gets the crest only if no fighter is the host.
    for (int leader : {host, lord.talker_}) {
        for (const Ptr<Fighter> fighter : army) {
            if (fighter->chara_ != leader) continue;
            fighter->back_ = lord.kamon_;
            return;
        }
    }
}

bool HasDouble(const Character& chara) {
    const Ptr<ItemData> armor = chara.GetEquip(Character::EQUIP_ARMOR);
    return armor && armor->Check(ItemData::FLAG_TOVAN_VADRIN);
}

}  // namespace vadrin::battle
