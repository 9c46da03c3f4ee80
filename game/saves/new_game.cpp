// A village is founded. What a new game shares with a loaded one is here, too: fresh rows and the world.
#include "framework/core/exceptions.h"
#include "framework/core/log.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/reset_scope.h"
#include "game/menus/sub_form.h"
#include "game/saves/packaged_map.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/state/saves/save_record.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/human.h"
#include "game/world/world_map.h"

namespace vadrin::main {

namespace {

/// The start counts as a record, so that the lists are never empty once a game was begun.
void EnterFirstRecords(const Property& save, Property& system) {
    // Only a higher value counts, so a tie leaves the earlier holder. A start of 600 replaces a
    // stored 0, but not a stored 600. Value and name are set together, and so NewGame must have
    // entered the village's name before.
    auto enter = [&](int64_t value, int record, int holder) {
        if (value <= system.lngs[record]) return;
        system.lngs[record] = value;
        system.strs[holder] = save.strs[AppData::SAVES_NAME];
    };
    enter(save.lngs[AppData::SAVEL_MONEY], AppData::SYSSAVEL_MONEY_HIGHSCORE,
          AppData::SYSSAVES_MONEY_HIGHSCORE_NAME);
    enter(save.ints[AppData::SAVEI_IMPERIAL_LEVEL], AppData::SYSSAVEL_IMPERIAL_HIGHSCORE,
          AppData::SYSSAVES_IMPERIAL_HIGHSCORE_NAME);
}

/// The system save is as it was stored again, without the records and marks that the visit has left in it.
void EndVisit(AppData& game) {
    // The flag is cleared as it is read, so the work is done once, even when ChooseSaveSlot and
    // then EndSession both come here.
    if (!std::exchange(game.visiting_, false)) return;
    SubForm::DropStories();
    try {
        if (!game.LoadSystem()) return;
        game.FitMetCharacters();
        game.LoadTakeData();
        game.ApplyVolume();
    } catch (const std::exception& error) {
        // Logged and not thrown: EndSession calls this while ReplaceSession handles another
        // exception, which a new one would replace.
        Log::Always(std::string("system save: ") + error.what());
    }
}

void LookAtFirstHouse(const Map& map, Property& save) {
    constexpr int LEFT_OF_IT = 20, BELOW_IT = 10;
    for (const Ptr<Building> house : map.modelTable_[AppData::CHIP_HOUSE1]) {
        // Houses that stand off the village's land are passed over. A house with its centre at
        // (200, 120) puts the cursor at (180, 130), in place of the default from defSaveI_.
        if (!map.CheckLot(house->mapchip_)) continue;
        const auto [x, y] = house->mapchip_->GetCenter();
        save.ints[AppData::SAVEI_CURSOR_X] = x - LEFT_OF_IT;
        save.ints[AppData::SAVEI_CURSOR_Y] = y + BELOW_IT;
        return;
    }
    // Reached only if no house qualifies. ReplaceSession then ends the session that was begun.
    throw TovanException("the map has no house on the village's land");
}

void ChooseQuality(AppData& game) {
    for (const char* slowModel : {"903", "703"}) {
        // A match anywhere in the platform's name is enough. This lowers SAVEI_QUALITY alone; the
        // filter below goes by SAVEI_QUALITY2. A load sets SAVEI_QUALITY back to high in
        // ReadAndLink.
        if (game.platform_.find(slowModel) != std::string::npos)
            game.save_->ints[AppData::SAVEI_QUALITY] = AppData::QUALITY_LOW;
    }
    game.canvas_->SetLinearFilterEnable(game.save_->ints[AppData::SAVEI_QUALITY2] ==
                                        AppData::QUALITY_HIGH);
}

/// What finished games have left to this one.
void CarryOver(AppData& game) {
    // Has to run after NewData, which puts the rows back to their beginning and would undo these
    // changes.
    for (ChipModel& model : game.chipModels_) {
        if (!game.takeChips_[model.id_]) continue;
        model.ChangeState(ChipModel::STATE_FINDED);
        model.haveNum_ = 1;
    }
    for (ItemData& item : game.itemData_) {
        if (!game.takeItems_[item.id_]) continue;
        // Goods are carried over as known, complete from the start; any other item as one more
        // piece in stock.
        if (item.category_ == ItemData::CATEGORY_GOODS) {
            item.ChangeState(ItemData::STATE_COMPLETE);
        } else {
            ++item.stock_;
        }
    }
}

/// One for each house, drawn by lot, and one more who has no roof yet: the player's first task.
void SettleFirstVillagers(AppData& game) {
    Vector<Ptr<Character>> candidates;
    for (Character& chara : game.characters_) {
        if (chara.Check(Character::FLAG_INIT_VILLAGER)) candidates.Add(&chara);
    }
    // Whoever is drawn leaves the candidates, so nobody moves in twice. The reference stays good
    // after the removal, because it is to the row in characters_ and not to the entry in the list.
    auto draw = [&]() -> Human& {
        const int lot = AppData::Random(candidates.Size());
        Character& chara = *candidates.ElementAt(lot);
        candidates.RemoveElementAt(lot);
        chara.ChangeState(Character::STATE_VILLAGE);
        return *game.CreateHuman(Human::TYPE_VILLAGER, chara.id_);
    };

    const Buildings& houses = game.map_->modelTypeTable_[ChipModel::TYPE_HOUSE];
    for (const Ptr<Building> house : houses) {
        // With more houses than candidates the remaining ones stay empty.
        if (candidates.IsEmpty() || !game.map_->CheckLot(house->mapchip_)) continue;
        Human& villager = draw();
        // Both sides of the link are set, the person's house and the house's person;
        // VacateSecondHouses compares the two after a load.
        villager.house_ = house;
        house->human_ = &villager;
        villager.SetPosition(house->mapchip_->GetCenter(), Human::DIR_RIGHT);
        villager.ChangeState(Human::STATE_HOME);
    }
    // If the houses have used up all candidates, nobody is left to be homeless.
    if (candidates.IsEmpty()) return;
    Human& homeless = draw();
    const MapChip& first = *houses.FirstElement()->mapchip_;
    homeless.ChangeState(Human::STATE_NORMAL);
    // Beside the first house of the list: if that is at cell (10, 8), the newcomer stands at (12,
    // 9).
    homeless.SetPosition(Map::GetCellCenter(first.xi_ + 2, first.yi_ + 1), Human::DIR_DOWN);
    homeless.power_ /= 2;
}

bool OwnsSpecialEquipment(const AppData& game) {
    // A piece counts whether it lies in stock or is worn by someone.
    for (const ItemData& item : game.itemData_) {
        if (item.category_ == ItemData::CATEGORY_SPECIAL && item.stock_ > 0) return true;
    }
    return game.CheckSpecialEquipWorn();
}

}  // namespace

void AppData::NewGame(int slot, const std::string& name, const std::string& familyName,
                      int takeChara, const std::string& charaName) {
    // A bad slot throws here, before anything of the game in play has changed.
    ChooseSaveSlot(slot);
    ReplaceSession([&] {
        BeginSession();
        // The names and the chosen character must be in save_ before NewData: ResetRows copies
        // that character under its new name, and ResetLords names the village's lord after the
        // family. They must come after BeginSession, which makes a new save_.
        save_->strs[SAVES_NAME] = name;
        save_->strs[SAVES_FAMILY_NAME] = familyName;
        save_->ints[SAVEI_TAKE_CHARA] = takeChara;
        save_->strs[SAVES_CHARA_NAME] = charaName;
        save_->ints[SAVEI_NEVER_SAVED] = 1;
        NewData();
        EnterFirstRecords(*save_, *sysSave_);

        map_ = MakeRef<Map>();
        map_->Init(ReadPackagedMap());
        LookAtFirstHouse(*map_, *save_);
        for (TerritoryData& territory : territoryData_) territory.UpdateCenter();
        for (Character& chara : characters_) chara.new_ = false;
        ChooseQuality(*this);

        // preparing_ stays set to the end of this block, while rows change state and people are
        // made that the player hasn't earned in play.
        const ResetScope quiet(preparing_, true);
        CarryOver(*this);
        SettleFirstVillagers(*this);
        // Equipment may be there from the start, through CarryOver for one. The event is then
        // entered as having happened once.
        if (OwnsSpecialEquipment(*this)) eventNum_[EVENT_GET_SPECIAL_EQUIP] = 1;
    });
}

void AppData::NewData() {
    // Needs the save_ and worldMap_ that BeginSession makes. The rows are reset first, as the list
    // of salable models and the conditions are made after them.
    ResetRows();
    Vector<int> salable;
    for (const ChipModel& model : chipModels_) {
        if (model.Check(ChipModel::FLAG_SALE)) salable.Add(model.id_);
    }
    salableChipModels_ = IntegerVectorToIntAry(salable);
    worldMap_->NewGame();
    InitCheckScriptData();
}

/// Only what the title offers first: a disk that refuses it is no reason not to play.
void AppData::ChooseSaveSlot(int slot) {
    if (slot < 0 || slot >= SaveRecord::SLOTS) ThrowIndex(slot, SaveRecord::SLOTS);
    // Before the slot is entered: the end of a visit may load the system save again, which would
    // overwrite the number set below.
    EndVisit(*this);
    currentSaveSlot_ = slot;
    // The system save is written only if the slot differs from the one it held.
    if (std::exchange(sysSave_->ints[SYSSAVEI_CURRENT_SAVE], slot) != slot) TrySaveSystem();
}

void AppData::ReplaceSession(const std::function<void()>& begin) {
    try {
        // begin works on the session in place, so after a failure there is no earlier one to go
        // back to. Whatever was thrown, the session ends and the exception goes on to the caller.
        begin();
    } catch (...) {
        EndSession();
        throw;
    }
    // Messages and effects that arose while the game was being built aren't shown to the player.
    notices_.ClearPopupMessages();
    effects_->ClearEffect3D();
}

void AppData::EndSession() {
    EndVisit(*this);
    // frmGame_ is emptied first, while the local reference keeps the form alive to the end of this
    // function. The title takes over before the session's data goes, so the village's form is no
    // longer current when its data is dropped.
    const Ref<GameForm> village = std::exchange(frmGame_, nullptr);
    if (village && village->CheckUsable()) FormManager::GetInstance()->ChangeCurrentForm(frmTitle_);
    static_cast<Session&>(*this) = Session();
}

}  // namespace vadrin::main
