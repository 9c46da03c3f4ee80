#include "tools/playthrough/general.h"

#include "game/menus/war/departure.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"

namespace vadrin::playthrough {

namespace {

constexpr int FIRST_TRY = 110,
              NEXT_TRY = 115;  // per cent of the enemy's strength, and of his own at the last try
constexpr int MARCH_ROW = 2;   // of the army's window

/// What a band of villagers is worth in soldiers.
int EstimateParty(const Ints& party) {
    int strength = 0;
    for (const int id : party) {
        const Character& chara = *Game().characters_[id];
        strength += (chara.GetStatus(Character::STATUS_OFFENSE) * 3 + chara.GetDurability()) / 10;
    }
    return strength;
}

/// "level 7, 210 120 75 0 against 380"
std::string DescribeOdds(const LordData& enemy, const Ints& party) {
    std::string odds = "level " + std::to_string(Game().characters_[party[0]]->level_) + ",";
    for (int type = 0; enemy.CheckCorpsBattle() && type < LordData::SOLDIERTYPE_END; ++type)
        odds += " " + std::to_string(Game().lordGeneral_->GetSoldierPowerMax(type));
    return odds + " against " + std::to_string(CountSoldiers(enemy));
}

}  // namespace

int CountSoldiers(const LordData& lord) {
    int soldiers = 0;
    for (int type = 0; type < LordData::SOLDIERTYPE_END; ++type)
        soldiers += lord.GetSoldierPowerMax(type);
    return soldiers;
}

int General::OwnStrength(const LordData& enemy) const {
    return enemy.CheckCorpsBattle() ? CountSoldiers(*Game().lordGeneral_)
                                    : EstimateParty(ProposeArmy(enemy));
}

int General::StrengthNeeded(const LordData& enemy) const {
    const auto failed = failedAt_.find(enemy.id_);
    return CountSoldiers(enemy) *
           (failed == failedAt_.end() ? FIRST_TRY : failed->second * NEXT_TRY / 100) / 100;
}

void General::LookAround() {
    AppData& game = Game();
    if (marchedOn_ && !IsArmyOut()) {
        if (game.warResult_ == 0) failedAt_.erase(marchedOn_->id_);
        else failedAt_[marchedOn_->id_] = marchedWith_;
        marchedOn_ = nullptr;
    }
    if (game.Check(AppData::FLAG_MAP) && !game.CheckAlreadyEvent(AppData::EVENT_EXPL_MAP)) {
        console_.Village().ChangeState(GameForm::STATE_WORLD);
        console_.Frame();
        console_.Settle();
    }
    for (TerritoryData& land : game.territoryData_) {
        if (game.save_->ints[AppData::SAVEI_TERRITORY_TICKET] < 1) break;
        if (land.state_ != TerritoryData::STATE_FINDED || land.Check(TerritoryData::FLAG_BATTLE))
            continue;
        OpenTerritory(land);
        console_.Choose(SubForm::TYPE_TERRITORY, 0);
        console_.Settle();
    }
}

void General::AddWishes(Wishes& wishes) {
    AppData& game = Game();
    if (IsArmyOut() || marchedOn_) return;
    for (TerritoryData& land : game.territoryData_) {
        if (land.state_ == TerritoryData::STATE_FINDED && land.Check(TerritoryData::FLAG_BATTLE) &&
            land.capture_)
            WishAttack(wishes, *game.lordData_[land.lord_], &land);
    }
    if (!game.Check(AppData::FLAG_MAP)) return;
    int worth = 0;
    for (const LordData& lord : game.lordData_) {
        if (lord.state_ != LordData::STATE_FINDED || lord.type_ == LordData::TYPE_VILLAGE) continue;
        const bool court = lord.type_ == LordData::TYPE_IMPERIAL;
        if (lord.CheckCorpsBattle() && OwnStrength(lord) < StrengthNeeded(lord))
            worth = std::max(worth, court ? Wish::IDLE : 2 * Wish::ORDINARY);
        if (!court || game.save_->ints[AppData::SAVEI_IMPERIAL_CLOSE] <= 0)
            WishAttack(wishes, lord, nullptr);
    }
    if (worth > 0) WishSoldiers(wishes, worth);
}

// Later corps cost more and strike harder: by the price alone he would hardly raise any.
void General::WishSoldiers(Wishes& wishes, int worth) {
    LordData& army = *Game().lordGeneral_;
    for (int type = 0; type < LordData::SOLDIERTYPE_END; ++type) {
        if (Game().save_->ints[AppData::SAVEI_CORPS_SWORD + type] != 1) continue;
        if (army.GetSoldierPowerMax(type) >= army.GetSoldierPowerMaxLimit()) continue;
        wishes.push_back({"raise " + LordData::SOLDIERTYPENAMES[type], army.GetSoldierUpCost(type),
                          worth * (2 + type) / 2, [this, &army, type] {
                              const int before = army.soldierUpCount_[type];
                              OpenSoldierPowerUp();
                              if (!console_.Choose(SubForm::TYPE_SOLDIER_POWERUP, type))
                                  return false;
                              for (int tries = 0;
                                   tries < 200 && army.soldierUpCount_[type] == before; ++tries)
                                  console_.Select();
                              console_.Settle();
                              return army.soldierUpCount_[type] > before;
                          }});
    }
}

void General::WishAttack(Wishes& wishes, const LordData& enemy, TerritoryData* land) {
    const Ints party = ProposeArmy(enemy);
    if (party.Length() == 0 || OwnStrength(enemy) < StrengthNeeded(enemy)) return;
    wishes.push_back({"attack " + enemy.name_ + " (" + DescribeOdds(enemy, party) + ")",
                      enemy.GetMarchCost(party), Wish::URGENT,
                      [this, &enemy, land] { return Attack(enemy, land); }});
}

bool General::Attack(const LordData& enemy, TerritoryData* land) {
    const int ratio = OwnStrength(enemy) * 100 / std::max(CountSoldiers(enemy), 1);
    land ? OpenTerritory(*land) : OpenLord({enemy.id_}, 0);
    const bool left = console_.Choose(land ? SubForm::TYPE_TERRITORY : SubForm::TYPE_LORD, 0) &&
                      console_.Choose(SubForm::TYPE_FORCE_EDIT, MARCH_ROW);
    console_.Settle();
    if (left) marchedOn_ = &enemy, marchedWith_ = ratio;
    return left;
}

}  // namespace vadrin::playthrough
