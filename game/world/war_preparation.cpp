/*
 * Turns a target lord and a list of villagers into a running war, held in the session. WarReady
 * takes the members out of the village, records them in the session and the save, and hands over
 * to StartWar, which sets the march clock and the target. Both turn on warLord_: at -1 nobody is
 * out. GetWarName uses it as a row number, so it needs a war under way.
 */
#include "game/world/war_preparation.h"

#include <limits>

#include "game/state/app_data.h"
#include "game/village/people/human.h"

namespace vadrin::world {

Ints GetKnownLords() {
    Vector<int> known;
    for (const LordData& lord : Game().lordData_) {
        const bool open =
            lord.state_ == LordData::STATE_FINDED && lord.type_ != LordData::TYPE_VILLAGE;
        if (open || &lord == Game().lordGeneral_) known.Add(lord.id_);
    }
    return AppData::IntegerVectorToIntAry(known);
}

bool IsArmyOut() { return Game().warLord_ != -1; }

void StartWar(const LordData& lord) {
    constexpr int UNDECIDED = -99;
    AppData& game = Game();
    game.warMarchTimeMax_ = lord.GetMarchTime();
    game.warMarchTime_ = 0;
    game.warResultLord_ = -1;
    game.warResult_ = UNDECIDED;
    game.warLord_ = lord.id_;
    if (lord.type_ == LordData::TYPE_INDEPENDENT || lord.type_ == LordData::TYPE_ANIMAL) {
        game.save_->ints[AppData::SAVEI_ALONE_INDEPENDENT] = 0;
    }
}

bool WarReady(const LordData& lord, const Ints& member) {
    if (IsArmyOut()) return false;  // those who are away would never come home
    AppData& game = Game();
    std::string saved;
    for (int id : member) {
        saved += (saved.empty() ? "" : ",") + std::to_string(id);
        if (const Ptr<Human> villager = game.SearchHuman(id)) {
            villager->ClearQueue();
            villager->ClearScript();
            game.RemoveHuman(villager);
        }
        // This stands outside the search, so a member without a figure on the map goes to war as
        // well.
        game.characters_[id]->ChangeState(Character::STATE_WAR);
    }
    game.warBattleForce_ = member;
    game.save_->strs[AppData::SAVES_BATTLEFORCE] = saved;
    StartWar(lord);
    return true;
}

int GetBattleForceMax(const LordData* enemy) {
    const int extra = Game().save_->ints[AppData::SAVEI_WARENTRANT_ADD];
    // No enemy counts as a rival house: with an extra of 3 both give 7, while a village stays at
    // 6.
    switch (enemy ? enemy->type_ : LordData::TYPE_DAIMYO) {
        case LordData::TYPE_VILLAGE: return 6;
        case LordData::TYPE_ANIMAL:
        case LordData::TYPE_INDEPENDENT: return 6 + extra;
        case LordData::TYPE_TOKUGAWA: return 10 + extra;
        default: return 4 + extra;
    }
}

int GetTalker(const Ints& list) {
    int talker = std::numeric_limits<int>::min(), best = 0;
    for (int id : list) {
        const Character& chara = *Game().characters_[id];
        const int strength = chara.GetStatus(Character::STATUS_OFFENSE) + chara.GetDurability() / 5;
        // An offense of 40 with a durability of 52 makes 50. Of equals the first in the list
        // stays, and as best begins at 0, a strength of 0 is not chosen.
        if (strength > best) talker = id, best = strength;
    }
    return talker;
}

int GetBattleForceTalker() { return GetTalker(Game().warBattleForce_); }

std::string GetWarName() {
    const AppData& game = Game();
    return game.lordData_[game.warLord_]->name_ + "征伐";
}

int GetImperialBonus() {
    constexpr int SLOWER_FROM = 1000;
    const int level = Game().save_->ints[AppData::SAVEI_IMPERIAL_LEVEL];
    int base = 20 * level + 80;
    // At level 50 the base of 1080 shrinks to 1040; the steps then add 250 and 400, which makes
    // 1690.
    if (base > SLOWER_FROM) base = SLOWER_FROM + (base - SLOWER_FROM) / 2;
    return (base + level / 10 * 50 + level / 20 * 200) / 10 * 10;
}

}  // namespace vadrin::world
