/*
 * Decides when the player is strong enough to march and turns that into wishes, each with a price,
 * a worth and the action that fulfils it. Attack remembers the enemy and the strength it marched
 * with; once the army is back, LookAround turns a defeat or draw into an entry in failedAt_, and
 * StrengthNeeded asks for more next time. AddWishes offers nothing until LookAround has done so,
 * so LookAround has to be called between marches. Strengths are compared in soldiers, failures
 * kept in per cent of the enemy's.
 */
#include "tools/playthrough/general.h"

#include "game/menus/war/departure.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/world/war_preparation.h"

namespace vadrin::playthrough {

namespace {

// Per cent of the enemy's strength, and of his own at the last try
constexpr int FIRST_TRY = 110, NEXT_TRY = 105, NEXT_TRY_WITH_THE_KING = 125;
constexpr int MARCH_ROW = 2;  // of the army's window

/// The corps that none of his captains knows a trick against, or -1: his people tell it to whoever listens.
int FindWeakSpot(const LordData& enemy) {
    constexpr int A_TRICK = 50;  // per cent of a blow
    std::array<bool, LordData::SOLDIERTYPE_END> guarded{};
    for (const Ints& captain : enemy.GetJoinCharacters()) {
        if (captain.size() < 2) continue;
        const int skill = Game().characters_[captain[0]]->skill_;
        if (skill == -1 || Game().skillData_[skill]->data_[0] < A_TRICK) continue;
        // Counts on the guarding skills standing in the same order as the corps; any other skill
        // falls outside the range and is passed over.
        const int type = Game().skillData_[skill]->type_ - SkillData::TYPE_GUARD_SWORD;
        if (type >= 0 && type < LordData::SOLDIERTYPE_END) guarded.at(type) = true;
    }
    // The first unguarded corps is taken, but only if another is guarded: guards against 0 and 2
    // give 1, while no guards or guards against all give -1.
    const auto gap = std::ranges::find(guarded, false);
    const bool told = gap != guarded.end() && std::ranges::find(guarded, true) != guarded.end();
    return told ? static_cast<int>(gap - guarded.begin()) : -1;
}

/// What a band of villagers is worth in soldiers. The better they are, the longer each of them fights.
int EstimateParty(const Ints& party) {
    // A strength of 300 becomes 400, and 900 becomes 1800.
    constexpr int DOUBLED_AT = 900;
    int strength = 0;
    for (const int id : party) {
        const Character& chara = *Game().characters_[id];
        strength += (chara.GetStatus(Character::STATUS_OFFENSE) * 3 + chara.GetDurability()) / 10;
    }
    return strength + strength * strength / DOUBLED_AT;
}

/// "level 7, 210 120 75 0 against 380"
std::string DescribeOdds(const LordData& enemy, const Ints& party) {
    // The party must not be empty; WishAttack sees to that before it calls this.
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
    if (!enemy.CheckCorpsBattle()) return EstimateParty(ProposeArmy(enemy));
    const LordData& army = *Game().lordGeneral_;
    const int weakSpot = FindWeakSpot(enemy), all = CountSoldiers(army);
    if (weakSpot == -1) return all;
    const int right = army.GetSoldierPowerMax(weakSpot);
    // The corps he is weak against counts double, the rest half. An army of 210, 120, 75 and 0 is
    // worth 517 if the weak spot is the first corps, but 382 if it is the second.
    return 2 * right + (all - right) / 2;
}

int General::StrengthNeeded(const LordData& enemy) const {
    // Against 400 soldiers the first try takes 440. After failing at 120 per cent it takes 126 per
    // cent, or 504; against the court 150 per cent, or 600.
    const auto failed = failedAt_.find(enemy.id_);
    const bool court = enemy.type_ == LordData::TYPE_IMPERIAL;
    const int more = court ? NEXT_TRY_WITH_THE_KING : NEXT_TRY;
    return CountSoldiers(enemy) *
           (failed == failedAt_.end() ? FIRST_TRY : failed->second * more / 100) / 100;
}

void General::LookAround() {
    AppData& game = Game();
    if (marchedOn_ && !IsArmyOut()) {
        // A house that has fallen is done with; the King comes back, as hard to beat as he was
        const bool won = game.warResult_ == 0;
        if (won && marchedOn_->type_ != LordData::TYPE_IMPERIAL) failedAt_.erase(marchedOn_->id_);
        else if (!won) failedAt_[marchedOn_->id_] = marchedWith_;
        marchedOn_ = nullptr;
    }
    if (game.Check(AppData::FLAG_MAP) && !game.CheckAlreadyEvent(AppData::EVENT_EXPL_MAP)) {
        console_.Village().ChangeState(GameForm::STATE_WORLD);
        console_.Frame();
        console_.Settle();
    }
    for (TerritoryData& land : game.territoryData_) {
        // Asked anew for each land, since opening one may use up a ticket. Lands with FLAG_BATTLE
        // are left for AddWishes to attack.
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
    // Also holds back soldiers until the last march has been judged, as its outcome changes what
    // StrengthNeeded asks for.
    if (IsArmyOut() || marchedOn_) return;
    for (TerritoryData& land : game.territoryData_) {
        if (land.state_ == TerritoryData::STATE_FINDED && land.Check(TerritoryData::FLAG_BATTLE) &&
            land.capture_)
            WishAttack(wishes, *game.lordData_[land.lord_], &land);
    }
    if (!game.Check(AppData::FLAG_MAP)) return;
    // The highest worth over all lords, so that each corps is wished for once at most, however
    // many enemies call for it. Against a lord with a weak spot only that corps is raised.
    std::array<int, LordData::SOLDIERTYPE_END> worth{};
    for (const LordData& lord : game.lordData_) {
        if (lord.state_ != LordData::STATE_FINDED || lord.type_ == LordData::TYPE_VILLAGE) continue;
        const bool court = lord.type_ == LordData::TYPE_IMPERIAL;
        if (court && !game.SearchImperial()) continue;  // from then on he pays in money alone
        if (lord.CheckCorpsBattle() && OwnStrength(lord) < StrengthNeeded(lord)) {
            const int weakSpot = FindWeakSpot(lord);
            for (int type = 0; type < LordData::SOLDIERTYPE_END; ++type) {
                if (weakSpot != -1 && type != weakSpot) continue;
                worth.at(type) = std::max(worth.at(type), court ? Wish::IDLE : 2 * Wish::ORDINARY);
            }
        }
        if (!court || game.save_->ints[AppData::SAVEI_IMPERIAL_CLOSE] <= 0)
            WishAttack(wishes, lord, nullptr);
    }
    for (int type = 0; type < LordData::SOLDIERTYPE_END; ++type) {
        if (worth.at(type) > 0) WishSoldiers(wishes, type, worth.at(type));
    }
}

// Later corps cost more and strike harder: by the price alone he would hardly raise any.
void General::WishSoldiers(Wishes& wishes, int type, int worth) {
    LordData& army = *Game().lordGeneral_;
    if (Game().save_->ints[AppData::SAVEI_CORPS_SWORD + type] != 1) return;
    if (army.GetSoldierPowerMax(type) >= army.GetSoldierPowerMaxLimit()) return;
    // A worth of 100 becomes 100 for the first corps, 150 for the second and 250 for the fourth.
    // The wish succeeds only if the count of purchases has gone up, whatever the windows said; 200
    // presses are the limit.
    wishes.push_back({"raise " + LordData::SOLDIERTYPENAMES[type], army.GetSoldierUpCost(type),
                      worth * (2 + type) / 2, [this, &army, type] {
                          const int before = army.soldierUpCount_[type];
                          OpenSoldierPowerUp();
                          if (!console_.Choose(SubForm::TYPE_SOLDIER_POWERUP, type)) return false;
                          for (int tries = 0; tries < 200 && army.soldierUpCount_[type] == before;
                               ++tries)
                              console_.Select();
                          console_.Settle();
                          return army.soldierUpCount_[type] > before;
                      }});
}

void General::WishAttack(Wishes& wishes, const LordData& enemy, TerritoryData* land) {
    const Ints party = ProposeArmy(enemy);
    if (party.Length() == 0 || OwnStrength(enemy) < StrengthNeeded(enemy)) return;
    // The action keeps a reference to the enemy and the pointer to the land, so both must stay
    // where they are until the wish is carried out or dropped.
    wishes.push_back({"attack " + enemy.name_ + " (" + DescribeOdds(enemy, party) + ")",
                      enemy.GetMarchCost(party), Wish::URGENT,
                      [this, &enemy, land] { return Attack(enemy, land); }});
}

bool General::Attack(const LordData& enemy, TerritoryData* land) {
    // Taken before any window opens, so that it is the strength he set out with. The 1 keeps an
    // enemy without soldiers from dividing by zero.
    const int ratio = OwnStrength(enemy) * 100 / std::max(CountSoldiers(enemy), 1);
    land ? OpenTerritory(*land) : OpenLord({enemy.id_}, 0);
    // Stops at the first window that doesn't come. Settle follows either way, so the village is
    // free again, and only a real departure is remembered for LookAround.
    const bool left = console_.Choose(land ? SubForm::TYPE_TERRITORY : SubForm::TYPE_LORD, 0) &&
                      console_.Choose(SubForm::TYPE_FORCE_EDIT, MARCH_ROW);
    console_.Settle();
    if (left) marchedOn_ = &enemy, marchedWith_ = ratio;
    return left;
}

}  // namespace vadrin::playthrough
