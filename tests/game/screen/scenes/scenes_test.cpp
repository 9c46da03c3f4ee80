// The scenes of the village screen, and what it settles when it comes back from a war.
#include <gtest/gtest.h>

#include "game/world/war_preparation.h"
#include "game/world/world_map.h"
#include "tests/game/screen/played_village.h"

namespace vadrin {
namespace {

using A = AppData;
using host::Key;

constexpr int VICTORY = 0, DEFEAT = 1, DRAW = -1;
constexpr int MUGINO = 1, GEESE = 18, UMBRELLAS = 19;  // lords
constexpr int POST_YARD = 2, BAMBOO_DELL = 5;          // lands

/// As the war screen hands back.
void ComeBack(PlayedVillage& v, int lord, int result, int state) {
    v.game.On(A::FLAG_MAP);
    v.game.warLord_ = v.game.warResultLord_ = lord;
    v.game.warMarchTimeMax_ = -1;
    v.game.warResult_ = result;
    v.screen->initState_ = state;
    v.screen->Init();
}

/// How often the event has run; the silent village counts each as told once.
int Runs(const PlayedVillage& v, int event) { return v.game.eventNum_[event] - 1; }

void PlayOn(PlayedVillage& v, int ticks) { v.RunTo(v.Save(A::SAVEI_TIMECOUNT) + ticks); }

/// Plays a scene to its end, and gives the number of its ticks.
int Watch(PlayedVillage& v, bool painted = false) {
    int ticks = 0;
    for (; v.screen->scene_ && v.screen->Active() && ticks < 500; ++ticks)
        painted ? v.Frames(1) : v.Updates(1);
    return ticks;
}

int CountRoads(const WorldMap& world) {
    int roads = 0;
    world.ForEachCell([&](int xi, int yi) { roads += world.At(xi, yi).road != -1; });
    return roads;
}

// ---- The world map

TEST(CastleFalls, PaintedOrNot) {
    std::vector<Bytes> ends;
    for (const bool painted : {true, false}) {
        PlayedVillage v;
        LordData& lord = *v.game.lordData_[MUGINO];
        lord.winItems_ = Ints2(0);
        const int roads = CountRoads(*v.game.worldMap_);
        const int64_t rewarded = v.Money() + lord.GetRewardMoney();
        ComeBack(v, MUGINO, VICTORY, GameForm::STATE_WORLD_OPEN);
        EXPECT_EQ(Watch(v, painted), 75);
        EXPECT_EQ(v.screen->state_, GameForm::STATE_WORLD);
        EXPECT_EQ(lord.state_, LordData::STATE_COMPLETE);
        EXPECT_EQ(v.game.lordData_[MUGINO + 1]->state_, LordData::STATE_FINDED);
        EXPECT_GT(CountRoads(*v.game.worldMap_), roads);
        EXPECT_EQ(Runs(v, A::EVENT_DAIMYO_BONUS), 1);
        EXPECT_EQ(v.Money(), rewarded);
        EXPECT_EQ(v.game.warLord_, -1);
        ends.push_back(v.game.PackGame());
    }
    EXPECT_TRUE(ends[0] == ends[1]);
}

TEST(CastleFalls, AgainForWhoeverLeavesMeanwhile) {
    PlayedVillage v;
    ComeBack(v, MUGINO, VICTORY, GameForm::STATE_WORLD_OPEN);
    v.Updates(50);
    v.screen->ProcessEvent(AppEvent(AppEventType::Exit, {}));
    v.game.LoadGame(0, true);
    v.game.frmGame_ = MakeRef<GameForm>();
    v.game.frmGame_->Init();
    EXPECT_EQ(v.game.frmGame_->state_, GameForm::STATE_WORLD_OPEN);
    EXPECT_EQ(v.game.lordData_[MUGINO]->state_, LordData::STATE_FINDED);
}

TEST(CastleFalls, EachChestWaitsForTheKeyAndGivesOnce) {
    PlayedVillage v;
    v.game.lordData_[UMBRELLAS]->winItems_ = {{-1, 100}, {-1, 20}};
    const int64_t money = v.Money();
    ComeBack(v, UMBRELLAS, VICTORY, GameForm::STATE_WORLD_OPEN);
    v.Updates(300);
    EXPECT_EQ(v.Money(), money);
    v.Tap({120, 100});
    v.Updates(300);
    EXPECT_EQ(v.Money(), money + 100);
    for (int i = 0; i < 100 && v.screen->scene_; ++i) {
        v.screen->scene_->Confirm();
        v.Updates(1);
    }
    EXPECT_EQ(v.Money(), money + 120);
    EXPECT_EQ(v.screen->state_, GameForm::STATE_WORLD);
    const Ints& cell = v.game.lordData_[UMBRELLAS]->position_;
    EXPECT_EQ(v.game.worldMap_->At(cell[0], cell[1]).lord, -1);
}

TEST(CastleFalls, TheLastEnemyGivesHisArmorOnce) {
    PlayedVillage v;
    for (const int again : {0, 1}) {
        ComeBack(v, v.game.lordTokugawa_->id_, VICTORY, GameForm::STATE_WORLD_OPEN);
        PlayOn(v, 1);
        EXPECT_EQ(Runs(v, A::EVENT_DEFEAT_TOKUGAWA), 1);
        EXPECT_EQ(Runs(v, A::EVENT_DEFEAT_TOKUGAWA2), again);
    }
}

TEST(CastleFalls, TheStoryEndsAlsoWhereHisArmorCameAlong) {
    PlayedVillage v(PlayedVillage::TOLD);
    for (ItemData& item : v.game.itemData_) item.stock_ += item.Check(ItemData::FLAG_TOVAN_ARMOR);
    ComeBack(v, v.game.lordTokugawa_->id_, VICTORY, GameForm::STATE_WORLD_OPEN);
    PlayOn(v, 100);
    EXPECT_EQ(v.game.eventNum_[A::EVENT_DEFEAT_TOKUGAWA2], 1);
    EXPECT_EQ(v.game.eventNum_[A::EVENT_DEFEAT_TOKUGAWA], 1);
}

TEST(WorldScenes, TwoLordsAppearOneAfterTheOtherAndAnAnimalComesOver) {
    PlayedVillage v;
    for (const int id : {GEESE, UMBRELLAS}) {
        v.screen->openLord_ = v.game.lordData_[id];
        v.screen->ChangeState(GameForm::STATE_WORLD_APPEAR);
    }
    for (const int id : {GEESE, UMBRELLAS}) {
        const LordData& lord = *v.game.lordData_[id];
        v.Updates(22);
        EXPECT_EQ(lord.state_, LordData::STATE_UNFINDED);
        v.Updates(4);
        EXPECT_EQ(v.game.worldMap_->At(lord.position_[0], lord.position_[1]).lord, id);
        EXPECT_EQ(v.screen->worldFocus_.worldFocusId_, id);
    }
    EXPECT_EQ(v.screen->state_, GameForm::STATE_WORLD);

    v.game.eventNum_[A::EVENT_FIRST_ANIMAL] = 0;
    ComeBack(v, GEESE, VICTORY, GameForm::STATE_WORLD_ANIMAL);
    EXPECT_EQ(Watch(v, true), 40);
    EXPECT_EQ(v.game.lordData_[GEESE]->state_, LordData::STATE_COMPLETE);
    EXPECT_EQ(v.game.eventNum_[A::EVENT_FIRST_ANIMAL], 1);
}

// ---- Back from a war

TEST(ReturnFromWar, TheArmyComesInOneByOne) {
    PlayedVillage v;
    PlayOn(v, 600);  // everybody who can has found a house
    std::vector<Ptr<Building>> houses;
    Vector<int> army;
    for (const Ptr<Human> human : Vector(v.game.humans_[Human::TYPE_VILLAGER])) {
        if (houses.size() == 2 && human->house_)
            std::exchange(human->house_, nullptr)->human_ = nullptr;
        houses.push_back(human->house_);
        army.Add(human->characterIndex_);
        human->GetCharacter()->ChangeState(Character::STATE_WAR);
        v.game.RemoveHuman(human);
    }
    ASSERT_EQ(army.Size(), 3);
    ASSERT_TRUE(houses[0] && houses[1]);
    v.game.warBattleForce_ = A::IntegerVectorToIntAry(army);
    ComeBack(v, v.game.territoryData_[BAMBOO_DELL]->lord_, DRAW, -1);
    EXPECT_EQ(v.game.warBattleForce_.Length(), 0);
    EXPECT_EQ(v.game.warLord_, -1);

    const auto people = v.game.humans_[Human::TYPE_VILLAGER];
    std::array<int, 3> cameIn{};
    std::array<bool, 3> arrived{};
    for (int tick = 1; tick < 600; ++tick) {
        PlayOn(v, 1);
        for (size_t i = 0; i < 3; ++i) {
            const Human& human = *people.ElementAt(static_cast<int>(i));
            if (cameIn[i] == 0 && human.state_ != Human::STATE_HIDE) cameIn[i] = tick;
            arrived[i] |= houses[i] ? human.state_ == Human::STATE_HOME && human.house_ == houses[i]
                                    : v.map.CheckLot(human.GetMapChip());
        }
    }
    EXPECT_EQ(cameIn, (std::array{1, 10, 20}));
    EXPECT_EQ(arrived, (std::array{true, true, true}));
}

TEST(ReturnFromWar, WithoutGatesAndWithoutALandToWin) {
    PlayedVillage v;
    for (const Ptr<Building> gate : v.map.GetTypeMapChips(ChipModel::TYPE_GATE))
        v.map.Destruct(gate->mapchip_);
    const Ptr<Human> soldier = v.game.humans_[Human::TYPE_VILLAGER].FirstElement();
    v.game.warBattleForce_ = {9999, soldier->characterIndex_};
    v.game.RemoveHuman(soldier);
    ComeBack(v, v.game.lordVillage_->id_, VICTORY, -1);
    EXPECT_EQ(v.screen->state_, GameForm::STATE_MAIN);
    EXPECT_EQ(v.game.warLord_, -1);
    EXPECT_EQ(v.game.warBattleForce_.Length(), 0);
    EXPECT_EQ(v.game.humans_[Human::TYPE_VILLAGER].Size(), 3);
}

TEST(ReturnFromWar, TheCourt) {
    for (const int result : {VICTORY, DEFEAT, DRAW}) {
        PlayedVillage v;
        v.Save(A::SAVEI_IMPERIAL_LEVEL) = 1;
        v.game.SearchImperial()->level_ = -1;
        v.game.save_->strs[A::SAVES_NAME] = "Ours";
        const int64_t money = v.Money();
        ComeBack(v, v.game.lordImperial_->id_, result, GameForm::STATE_WORLD);
        const bool won = result == VICTORY;
        EXPECT_EQ(v.Money(), money + (won ? 100 : 0));
        EXPECT_EQ(v.Save(A::SAVEI_IMPERIAL_LEVEL), 1 + won);
        EXPECT_EQ(Runs(v, A::EVENT_IMPERIAL_LOSE), !won);
        EXPECT_EQ(v.game.sysSave_->strs[A::SYSSAVES_IMPERIAL_HIGHSCORE_NAME] == "Ours", won);
        EXPECT_EQ(v.game.warLord_, -1);
    }
}

TEST(ReturnFromWar, TheCourtsPrizes) {
    PlayedVillage v;
    auto win = [&](const ImperialData& request) {
        v.Save(A::SAVEI_IMPERIAL_LEVEL) = request.level_;
        const int64_t before = v.Money() + GetImperialBonus();
        ComeBack(v, v.game.lordImperial_->id_, VICTORY, GameForm::STATE_WORLD);
        const int64_t extra = v.Money() - before;
        PlayOn(v, 1);
        return extra;
    };
    EXPECT_EQ(win(*v.game.imperialData_[0]), 300);
    const ImperialData &helmet = *v.game.imperialData_[6], &robe = *v.game.imperialData_[8];
    EXPECT_EQ(win(helmet), 0);
    EXPECT_EQ(v.game.itemData_[helmet.bonusItem_]->stock_, 1);
    win(robe);
    EXPECT_EQ(win(robe), A::IMPERIAL_BONUS);
    EXPECT_EQ(v.game.itemData_[robe.bonusItem_]->stock_, 1);
    win(helmet);  // as a later village, which hasn't come as far
    EXPECT_EQ(v.game.sysSave_->lngs[A::SYSSAVEL_IMPERIAL_HIGHSCORE], robe.level_ + 1);
}

// ---- Land and chests

TEST(LandOpens, AndWhatStandsOnItJoinsTheVillage) {
    PlayedVillage v;
    constexpr int OLD_HOUSE = 106;
    v.map.Build(OLD_HOUSE, 25, 22, true);
    v.map.Build(A::CHIP_MINE00, 29, 22, true);
    for (const int event :
         {A::EVENT_FIND_WOODS_PRODUCT, A::EVENT_FIND_ORE_PRODUCT, A::EVENT_LEAD_CASKET})
        v.game.eventNum_[event] = 0;
    ComeBack(v, v.game.territoryData_[BAMBOO_DELL]->lord_, VICTORY, -1);
    EXPECT_EQ(v.screen->state_, GameForm::STATE_TERRITORY);
    PlayOn(v, 39);
    EXPECT_EQ(v.screen->GetCursorChip()->territory_, BAMBOO_DELL);
    EXPECT_EQ(v.Cell(25, 22).GetModelId(), A::CHIP_FIRE);
    EXPECT_EQ(v.map.modelTable_[A::CHIP_LOGGING].Size(), 1);
    EXPECT_TRUE(v.map.GetMapChips(ChipModel::FLAG_WORKSHOP).Contains(v.Cell(28, 20).GetBuilding()));
    EXPECT_EQ(v.game.eventNum_[A::EVENT_FIND_WOODS_PRODUCT], 1);
    EXPECT_EQ(v.game.eventNum_[A::EVENT_FIND_ORE_PRODUCT], 1);
    EXPECT_EQ(v.game.eventNum_[A::EVENT_LEAD_CASKET], 0);
    PlayOn(v, 1);
    EXPECT_EQ(v.game.eventNum_[A::EVENT_LEAD_CASKET], 1);
    EXPECT_TRUE(v.map.GetRouteMapDFS(26, 26).GetLowestMapChip(28, 20)) << "the hut can be reached";
}

TEST(LandScenes, TheFirstDeedShowsALandAndAFlagMakesOneFightable) {
    PlayedVillage v;
    v.screen->ChangeState(GameForm::STATE_TERRITORY_ENABLE);
    EXPECT_EQ(Watch(v), 40);
    EXPECT_EQ(v.game.territoryData_[POST_YARD]->state_, TerritoryData::STATE_FINDED);
    EXPECT_EQ(v.screen->GetCursorChip()->territory_, POST_YARD);
    PlayOn(v, 1);

    TerritoryData& hill = *v.game.territoryData_[6];
    v.screen->StartCapture(&hill);
    EXPECT_EQ(Watch(v, true), 30);
    EXPECT_TRUE(hill.capture_);
}

TEST(Chest, OpensOnATapAndGivesOnce) {
    PlayedVillage v;
    constexpr int CHEST_OF_200 = 21;
    v.map.Build(CHEST_OF_200, 25, 25, true);
    v.PointAt(26, 25);
    const int64_t money = v.Money();
    v.Tap(v.InView(25, 25));
    v.Updates(100);
    ASSERT_EQ(v.screen->state_, GameForm::STATE_CASKET);
    EXPECT_EQ(v.Money(), money);
    for (int i = 0; i < 300 && v.screen->scene_; ++i) v.Press(Key::Return);
    EXPECT_EQ(v.Money(), money + 200);
    EXPECT_FALSE(v.Cell(25, 25).GetBuilding());
}

}  // namespace
}  // namespace vadrin
