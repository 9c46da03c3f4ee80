/*
 * Carries the game in play to later states, and collects its talks for reading. The short cuts go
 * through the ordinary changes of state and events, so that what hangs on these happens as well,
 * and then refresh what was worked out from the old state: SettleMap for the village, UpdateWorld
 * for the world map. Steps that may fail for one entry run inside Try, which logs the failure and
 * goes on. The last part puts talks from several sources into one form of record and leaves out
 * repeated words.
 */
#include "game/startup/debug/short_cuts.h"

#include <set>

#include "framework/core/log.h"
#include "game/screen/game_form.h"
#include "game/screen/scenes/scenes.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/war/army.h"
#include "game/world/world_map.h"

namespace vadrin::form {

namespace {

constexpr int FULL_STOCK = 99;
// The bands are a run of seven events, 210 to 216, with both ends included.
constexpr int EVENT_EXPL_BOW_LATER = 174, EVENT_FIRST_BAND = 210, EVENT_LAST_BAND = 216;

/// One failure among many steps leaves the others to be done.
void Try(const std::string& what, const std::function<void()>& step) {
    try {
        step();
    } catch (const std::exception& error) { Log::Always(what + ": " + error.what()); }
}

void Open(TerritoryData& land) {
    // Comes before the land is joined to the map. If joining fails, the land keeps this state and
    // the next one still gets its turn.
    land.ChangeState(TerritoryData::STATE_OCCUPY);
    Try("opening " + land.name_, [&] { Game().map_->AnnexLand(land); });
}

// To be called once, after the last land has been opened. A failure in one of the map's steps
// skips those after it, but the camera and the picture are still reset.
void SettleMap() {
    AppData& game = Game();
    Try("the map after its lands have opened", [&map = *game.map_] {
        map.UpdateFindTerritory();
        map.UpdateNeighborRouteCost();
        map.ClearAroundBuildingsCache();
        map.UpdateEntrance();
    });
    game.frmGame_->camera_.StopGlide();
    game.frmGame_->worldFocus_ = {};
    GameForm::ResetOffscreen();
}

/// Those whom the script would bring, without their entrance.
void WelcomeVillagers(const Ints2& script) {
    for (const Ints& line : script) {
        // A script is a list of lines: the first number is the command, and for this one the
        // second is the character's id. Whoever lives here already is passed over.
        if (line[0] != EventData::SCR_VILLAGER) continue;
        Character& chara = *Game().characters_[line[1]];
        if (!chara.CheckVillage()) Game().frmGame_->AppearNewVillager(chara, true, false);
    }
}

void UpdateWorld() {
    Game().worldMap_->WorldMapRoadUpdate();
    GameForm::ResetOffscreenWorld();
}

}  // namespace

namespace short_cuts {

void SetAllFlags() {
    // Switches on the lower sixteen flags together.
    Game().On(0xFFFF);
    Game().sysSave_->ints[AppData::SYSSAVEI_OPEN_HIGHSPEED] = 1;
    Game().frmGame_->SetStateSoftLabel();
}

void FindAllCharacters() {
    for (Character& chara : Game().characters_) {
        // Who lives here already would be for hire a second time
        if (chara.type_ != Character::TYPE_SPECIAL && !chara.CheckVillage())
            chara.ChangeState(Character::STATE_FINDED);
    }
}

void FindAllModels() {
    for (ChipModel& model : Game().chipModels_) {
        // What can't be built is left alone. A unique model gets its stock even if finding it has
        // failed.
        if (!model.Check(ChipModel::FLAG_BUILD_ENABLE)) continue;
        Try("finding " + model.name_, [&] { model.ChangeState(ChipModel::STATE_FINDED); });
        if (model.Check(ChipModel::FLAG_UNIQUE)) model.haveNum_ = FULL_STOCK;
    }
}

void FindAllItems() {
    for (ItemData& item : Game().itemData_) item.Find();
}

void CompleteAllItems() {
    for (ItemData& item : Game().itemData_) {
        // Items found earlier keep their state, but the stock is filled for all.
        if (item.state_ == ItemData::STATE_UNFINDED) item.ChangeState(ItemData::STATE_COMPLETE);
        item.stock_ = FULL_STOCK;
    }
}

void ConquerAllLords() {
    for (LordData& lord : Game().lordData_) {
        switch (lord.type_) {
            case LordData::TYPE_DAIMYO:
                // A lord who is complete isn't completed a second time. The other kinds listed
                // here are merely found.
                if (lord.state_ != LordData::STATE_COMPLETE)
                    lord.ChangeState(LordData::STATE_COMPLETE);
                break;
            case LordData::TYPE_ANIMAL:
            case LordData::TYPE_IMPERIAL:
            case LordData::TYPE_INDEPENDENT: lord.ChangeState(LordData::STATE_FINDED); break;
            default: break;
        }
    }
    // Once for all lords, not after each.
    UpdateWorld();
}

void OpenAllTerritories() {
    for (TerritoryData& land : Game().territoryData_) {
        // Visible lands are skipped, so they aren't joined to the map again.
        if (!land.CheckVisible()) Open(land);
    }
    SettleMap();
}

void CallImperialLord() {
    AppData& game = Game();
    LordData& lord = *game.lordImperial_;
    // Without a place to appear he keeps the position that he has. Either way it is settled before
    // he is put on the map.
    if (const auto place = lord.GetAppearPosition())
        lord.position_ = {place->begin(), place->end()};
    game.worldMap_->PutLord(lord);
    lord.ChangeState(LordData::STATE_FINDED);
    // Counts the event as having happened, without running it.
    ++game.eventNum_[AppData::EVENT_IMPERIAL_APPEAR];
    UpdateWorld();
}

void CallBands() {
    for (int event = EVENT_FIRST_BAND; event <= EVENT_LAST_BAND; ++event) Game().ExecEvent(event);
}

void ExplainArchers() { Game().ExecEvent(EVENT_EXPL_BOW_LATER); }

void SkipIntroduction() {
    using A = AppData;
    constexpr int FIRST_LANDS[] = {2, 3, 4};
    AppData& game = Game();
    // Events still waiting belong to the introduction's course, and would otherwise come up after
    // the skip.
    game.delayEvents_.Clear();
    for (const int id : FIRST_LANDS) {
        Open(*game.territoryData_[id]);
        // Opening a land here doesn't run its script, so the villagers in it are brought in
        // separately.
        WelcomeVillagers(game.territoryData_[id]->execsScript_);
    }
    // These are counted but not run. The villagers whom the last of them would bring come by the
    // next step.
    for (const int event : {A::EVENT_COME_GENERAL, A::EVENT_EXPL_MAP, A::EVENT_SPYING})
        ++game.eventNum_[event];
    WelcomeVillagers(game.eventData_[A::EVENT_SPYING]->execsScript_);
    game.On(A::FLAG_SHOP | A::FLAG_GENERAL | A::FLAG_TRAVELLER | A::FLAG_MAP |
            A::FLAG_BANISH_GENERAL | A::FLAG_LAB);
    game.frmGame_->SetStateSoftLabel();
    // Last, when all three lands are open.
    SettleMap();
}

}  // namespace short_cuts

// ---- Talks

namespace {

/// Who would speak for his army in a war; -1: it has nobody.
int GuessTalker(const LordData& lord) {
    int talker = -1, best = 0;
    auto consider = [&](const Character& chara) {
        const int score = Eloquence(chara, chara.GetSoldierType());
        if (talker == -1 || score > best) talker = chara.id_, best = score;
    };
    for (const Ints& joining : lord.joinCharacters_) {
        if (joining[0] != -1) consider(*Game().characters_[joining[0]]);
    }
    for (int type = 0; type < static_cast<int>(lord.soldiersChara_.size()); ++type) {
        const int series = lord.soldiersChara_[type];
        // A type without a series or without a share in the army has no voice; for the others the
        // first of the series stands in.
        if (series == -1 || lord.soldiersRatio_[type] <= 0) continue;
        if (const auto& soldiers = Character::seriesTable_[series]; !soldiers.IsEmpty())
            consider(*soldiers.FirstElement());
    }
    return talker;
}

/// The pages of a record, without who says them and how.
std::string WordsOf(const std::string& record) {
    // The first three fields are the head: of "12\t0\t-1\tHello", just "Hello" is left.
    constexpr int FIRST_PAGE = 3;
    const Array<std::string> fields = StringUtil::Split(record, "\t");
    std::string words;
    for (int i = FIRST_PAGE; i < fields.Length(); ++i) words += fields[i];
    return words;
}

}  // namespace

std::vector<TalkObject> ListTalks() {
    std::vector<TalkObject> talks;
    std::set<std::string> said;
    auto add = [&](TalkObject talk) {
        // The words alone decide: if two people say the same, the first one added stays. The
        // game's general talks go in first, and so win over the special ones.
        if (said.insert(WordsOf(talk.text_)).second) talks.push_back(std::move(talk));
    };
    auto addPages = [&](int speaker, int type, const Array<std::string>& pages) {
        // Builds the same three leading fields that WordsOf skips, so these pages can be compared
        // with whole records.
        const std::string head = std::to_string(speaker) + "\t" + std::to_string(type) + "\t-1\t";
        for (const std::string& page : pages) add({false, speaker, head + page});
    };

    for (const std::string& record : AppData::talks_) add({true, -1, record});
    for (const Character& chara : Game().characters_) {
        addPages(chara.id_, chara.specialExecTalkType_, chara.specialExecTalkText_);
        addPages(chara.id_, chara.specialEmployTalkType_, chara.specialEmployTalkText_);
        addPages(chara.id_, chara.specialComeTalkType_, chara.specialComeTalkText_);
    }
    for (const LordData& lord : Game().lordData_) {
        for (int i = 0; i < lord.specialTalkText_.Length(); ++i) {
            const int named = lord.specialTalkChara_[i];
            // A named speaker has precedence; if the guess finds nobody either, the speaker stays
            // -1.
            addPages(named != -1 ? named : GuessTalker(lord), lord.specialTalkType_[i],
                     lord.specialTalkText_[i]);
        }
    }
    return talks;
}

}  // namespace vadrin::form
