// When the village screen comes back from a war: the court's prizes, the land that was won, and the army's way home.
// Wars against all other lords are settled by the scenes of the world map.
#include "game/screen/game_form.h"
#include "game/screen/scenes/scenes.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "game/war/settlement.h"
#include "game/world/war_preparation.h"

namespace vadrin::form {

namespace {

using A = AppData;
using F = MyFormBase;

constexpr int FILE_GAP = 10;  // ticks between two who come in by the gate

// ---- The court

void GiveMoney(int bonus, int money) {
    Game().AddPopupMessage(0, F::LT("お金『<co=0,0,200><0></co>』を入手", F::YEN(money)));
    Game().ExecEvent(A::EVENT_IMPERIAL_WIN_SPECIAL_MONEY, F::YEN(bonus) + "\t" + F::YEN(money),
                     {bonus, money});
}

void GiveItem(ItemData& item, int count) {
    AppData& game = Game();
    if (item.category_ == ItemData::CATEGORY_ETC) {
        game.ExecuteScript(item.execsScript_);
        return;
    }
    item.stock_ += count;
    if (item.category_ == ItemData::CATEGORY_BUILD) return item.Find();
    const std::string kind =
        item.CheckEquip() ? Character::EQUIPNAME_LONG[item.GetEquipPosition()] : "";
    const char* text = count == 1 ? "<0>『<co=0,0,200><1></co>』を入手"
                                  : "<0>『<co=0,0,200><1></co>を<co=0,0,200><2>個</co>』入手";
    game.AddPopupMessage(0, F::LT(text, kind + "\t" + item.name_ + "\t" + std::to_string(count)));
}

/// The bonus of the level, and whatever the court's request adds to it.
void GiveCourtPrizes(int bonus) {
    AppData& game = Game();
    const Ptr<ImperialData> request = game.SearchImperial();
    if (!request) {
        game.ExecEvent(A::EVENT_IMPERIAL_WIN, F::YEN(bonus), {bonus});
        return;
    }
    if (request->bonusItem_ == -1) return GiveMoney(bonus, request->bonusItemNum_);
    ItemData& item = *game.itemData_[request->bonusItem_];
    if (!item.Check(ItemData::FLAG_TOVAN_VADRIN)) {
        GiveItem(item, request->bonusItemNum_);
        game.ExecEvent(A::EVENT_IMPERIAL_WIN_SPECIAL, F::YEN(bonus) + "\t" + item.name_, {bonus});
    } else if (OwnsArmor(item)) {  // there is only one of it
        GiveMoney(bonus, A::IMPERIAL_BONUS);
    } else {
        game.ExecEvent(A::EVENT_TOVAN_VADRIN);
    }
}

void SettleWithCourt(const LordData& court) {
    AppData& game = Game();
    if (game.warResult_ != RESULT_VICTORY) {
        game.ExecEvent(A::EVENT_IMPERIAL_LOSE);
        return;
    }
    const int bonus = GetImperialBonus();
    game.ExecEvent(A::EVENT_IMPERIAL_FIN);
    GiveCourtPrizes(bonus);
    game.ExecuteScript(court.GetWinScript(), F::YEN(bonus), {bonus});

    const int level = ++game.save_->ints[A::SAVEI_IMPERIAL_LEVEL];
    game.lordImperial_->ResetImperialCorps();
    int64_t& record = game.sysSave_->lngs[A::SYSSAVEL_IMPERIAL_HIGHSCORE];
    if (record >= level) return;
    record = level;
    game.sysSave_->strs[A::SYSSAVES_IMPERIAL_HIGHSCORE_NAME] = game.save_->strs[A::SAVES_NAME];
}

// ---- A land beside the village

void SettleLand(GameForm& screen, const LordData& lord) {
    AppData& game = Game();
    if (game.warResult_ == RESULT_DEFEAT) game.ExecEventOnce(A::EVENT_LEAD_TRAINING);
    if (game.warResult_ != RESULT_VICTORY) return;
    for (const TerritoryData& land : game.territoryData_) {
        if (land.lord_ == lord.id_) return screen.OpenTerritory(land.id_);
    }
}

// ---- The way home

/// While he was away, his house has kept an earlier Human of the same character.
void FindHouse(Human& human) {
    for (const Ptr<Building> house : Game().map_->modelTypeTable_[ChipModel::TYPE_HOUSE]) {
        if (!house->human_ || house->human_->characterIndex_ != human.characterIndex_) continue;
        house->human_ = &human;
        human.house_ = house;
        return;
    }
}

/// Along the highway to one of the village's entrances, and a step beyond it.
void WalkIn(Human& human, const MapChip& gate) {
    const auto& entrances = Game().map_->entrance_;
    if (entrances.IsEmpty()) return;
    const Map::Entrance entrance = entrances.ElementAt(A::Random(entrances.Size()));
    const int onward = gate.xi_ < entrance.xi ? 1 : -1;
    human.script_.AddCommandMove(Map::GetCellCenter(gate.xi_, entrance.yi));
    human.script_.AddCommandMoveRoute(Map::GetCellCenter(entrance.xi + onward, entrance.yi));
}

void ComeHome(const GameForm& screen, int chara, int wait) {
    AppData& game = Game();
    game.characters_[chara]->ChangeState(Character::STATE_VILLAGE);
    const Buildings& gates = game.map_->modelTypeTable_[ChipModel::TYPE_GATE];
    const Ptr<MapChip> gate =
        gates.IsEmpty() ? nullptr : gates.ElementAt(A::Random(gates.Size()))->mapchip_;
    Human& human = *game.CreateHuman(Human::TYPE_VILLAGER, chara);
    FindHouse(human);

    const Ptr<MapChip> start = gate || !human.house_ ? gate : human.house_->mapchip_;
    human.SetPosition(start ? Map::GetCellCenter(start->xi_, start->yi_) : screen.camera_.Center(),
                      start && start->yi_ < 1 ? Human::DIR_DOWN : Human::DIR_UP);
    human.ChangeState(Human::STATE_HIDE);
    human.script_.AddCommandWait(wait);
    human.script_.AddCommandState(Human::STATE_NORMAL);
    if (human.house_) {
        human.script_.AddCommandReturnHome();
    } else if (gate) {
        WalkIn(human, *gate);
    }
}

}  // namespace

void ReturnFromWar(GameForm& screen) {
    AppData& game = Game();
    const Ptr<LordData> enemy =
        game.warResultLord_ == -1 ? nullptr : game.lordData_[game.warResultLord_];
    if (enemy &&
        (enemy->type_ == LordData::TYPE_IMPERIAL || enemy->type_ == LordData::TYPE_VILLAGE)) {
        game.warResultLord_ = game.warLord_ = -1;
        enemy->type_ == LordData::TYPE_IMPERIAL ? SettleWithCourt(*enemy)
                                                : SettleLand(screen, *enemy);
    } else if (enemy && game.warLord_ == enemy->id_) {
        // No scene has taken him over: the player left before his end was told, or while it was
        screen.ChangeState(enemy->type_ == LordData::TYPE_ANIMAL ? GameForm::STATE_WORLD_ANIMAL
                                                                 : GameForm::STATE_WORLD_OPEN);
    }
    if (game.warLord_ != -1) return;  // the army is still on its way

    int wait = 0;
    for (const int chara : std::exchange(game.warBattleForce_, Ints(0))) {
        try {
            ComeHome(screen, chara, wait);
            wait += FILE_GAP;
        } catch (const std::exception& error) {
            game.AddErrorLog("home from the war, " + std::to_string(chara) + ": " + error.what());
        }
    }
}

}  // namespace vadrin::form
