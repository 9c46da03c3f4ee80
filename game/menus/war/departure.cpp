/*
 * Chooses who may go to war and sends them off. GetCandidates feeds ProposeArmy, which ranks the
 * villagers and cuts the list to the places available. March and AttackAtOnce both pass through
 * TakeLeave first and do nothing if it refuses; the second also goes straight to the battle and
 * leaves NO_MARCH behind, which GetMarchText understands.
 */
#include "game/menus/war/departure.h"

#include <algorithm>

#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/village/people/human.h"
#include "game/war_screen/action_form.h"
#include "game/world/war_preparation.h"

namespace vadrin::form {

namespace {

constexpr int NO_MARCH = -1;  // warMarchTimeMax_

bool TakeLeave(const LordData& lord, const Ints& member) {
    if (!WarReady(lord, member)) return false;
    // Set before the callers run their event, because a talk without a speaker of its own takes
    // this character.
    Game().save_->ints[AppData::SAVEI_TALK_CHARA] = GetBattleForceTalker();
    return true;
}

}  // namespace

Ints GetCandidates() {
    Vector<int> candidates;
    for (const Character& chara : Game().characters_) {
        if (chara.type_ == Character::TYPE_VILLAGER && chara.state_ == Character::STATE_VILLAGE) {
            candidates.Add(chara.id_);
        }
    }
    return AppData::IntegerVectorToIntAry(candidates);
}

Ints ProposeArmy(const LordData& enemy) {
    constexpr int WENT_LAST_TIME = 100000;
    Ints ranking = GetCandidates();
    // Highest score first, equals in their old order. Offense 50 and durability 120 give 270, or
    // 100270 for someone marked by join_, who thus comes before the unmarked.
    std::ranges::stable_sort(ranking, std::greater(), [](int id) {
        const Character& chara = *Game().characters_[id];
        return chara.GetStatus(Character::STATUS_OFFENSE) * 3 + chara.GetDurability() +
               (chara.join_ ? WENT_LAST_TIME : 0);
    });
    return {ranking.begin(),
            ranking.begin() + std::min(ranking.Length(), GetBattleForceMax(&enemy))};
}

Ints SortedBySoldierType(Ints charas) {
    std::ranges::stable_sort(charas, {},
                             [](int id) { return Game().characters_[id]->GetSoldierType(); });
    return charas;
}

std::string GetMarchText() {
    const AppData& game = Game();
    const int whole = game.warMarchTimeMax_;
    // NO_MARCH counts as arrived, and 0 is caught before the division. The product is formed in 64
    // bits, and the result is cut down: 1 of 3 gives 33.
    const int64_t percent = whole == NO_MARCH ? 100
                            : whole == 0      ? 0
                                              : int64_t{game.warMarchTime_} * 100 / whole;
    return Language::LT("<0>領へ <co=60,100,200><1>%</co> 進軍中",
                        game.lordData_[game.warLord_]->name_ + "\t" + std::to_string(percent));
}

void March(const LordData& lord, const Ints& member, int event) {
    if (TakeLeave(lord, member)) Game().ExecEvent(event);
}

void AttackAtOnce(LordData& lord, const Ints& member, int event, const std::string& place) {
    if (!TakeLeave(lord, member)) return;
    AppData& game = Game();
    game.ExecEvent(event, place);
    // Written after ExecEvent, so it holds whatever the event has set.
    game.warMarchTimeMax_ = NO_MARCH;
    // Keeps a pointer, so lord has to outlive this call.
    game.frmAction_->lord_ = &lord;
    game.frmGame_->AddCommandFade(GameForm::FADE_OUT);
    game.frmGame_->AddCommandChangeForm(AppData::FORMID_ACTION);
}

}  // namespace vadrin::form
