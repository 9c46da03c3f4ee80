// The start of a game: every row of the tables back to its beginning.
#include "framework/shell/app/reset_scope.h"
#include "framework/text/language.h"
#include "game/state/app_data.h"

namespace vadrin::main {

// People come before items: one that is complete from the start may bring its animal into the village.
void AppData::ResetRows() {
    // preparing_ holds for the whole function, also when the caller hasn't set it.
    const ResetScope quiet(preparing_, true);
    eventNum_ = Ints(eventData_.Length());
    for (ChipModel& model : chipModels_) model.NewGame();
    for (SkillData& skill : skillData_) skill.NewGame();

    for (Character& chara : characters_) {
        // Read again from the source, because TakeCopy below may have overwritten a row in an
        // earlier game.
        if (const auto& line = characterSource_[chara.id_]) chara.Load(*line);
    }
    if (const int taken = save_->ints[SAVEI_TAKE_CHARA]; taken != -1) {
        for (Character& chara : characters_) {
            if (!chara.Check(Character::FLAG_MAKE)) continue;
            // The copy goes into the first row that is kept for it, and only there. It is made
            // before the characters' NewGame, so that it begins like all the others.
            chara.TakeCopy(*characters_[taken], save_->strs[SAVES_CHARA_NAME].value_or(""));
            break;
        }
    }
    for (Character& chara : characters_) chara.NewGame();
    Character::MakeNPCSeriesTable();

    for (ItemData& item : itemData_) item.NewGame();
    for (TerritoryData& territory : territoryData_) territory.NewGame();
    for (MotionSetData& motions : motionSetData_) motions.NewGame();
    for (StageData& stage : stageData_) stage.NewGame();
    ResetLords();
    notices_.ClearPopupMessages();
}

void AppData::ResetLords() {
    // Cleared first, because link only fills an empty pointer: the first lord of each type in the
    // table wins, and none is left over from an earlier game.
    lordGeneral_ = lordVillage_ = lordImperial_ = lordTokugawa_ = nullptr;
    for (LordData& lord : lordData_) {
        lord.NewGame();
        auto link = [&](int type, Ptr<LordData>& first) {
            if (lord.type_ == type && !first) first = &lord;
        };
        link(LordData::TYPE_DAIMYO, lordGeneral_);
        link(LordData::TYPE_VILLAGE, lordVillage_);
        link(LordData::TYPE_IMPERIAL, lordImperial_);
        link(LordData::TYPE_TOKUGAWA, lordTokugawa_);
    }
    // The table needs at least one lord of each of these two types.
    lordGeneral_->ChangeState(LordData::STATE_COMPLETE);
    lordVillage_->ChangeState(LordData::STATE_COMPLETE);
    const std::string family = save_->strs[SAVES_FAMILY_NAME].value_or("");
    // After the loop, so that NewGame on the rows comes before the player's own names.
    lordVillage_->name_ = family;
    lordVillage_->fname_ = Language::LT("<0>家", family);
    lordVillage_->gname_ = Language::LT("<0>軍", family);
}

}  // namespace vadrin::main
