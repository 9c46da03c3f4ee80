// The developer's menu over a new village, and its motion viewer.
#include <gtest/gtest.h>

#include "game/menus/story/dialog_window.h"
#include "game/startup/debug/debug_form.h"
#include "game/startup/debug/motion_viewer.h"
#include "game/state/app/screens.h"
#include "game/world/world_map.h"
#include "host/desktop/window.h"
#include "tests/game/screen/played_village.h"

namespace vadrin {
namespace {

using Key = host::Key;
using A = AppData;

// Drives the developer's menu with key presses over a new village, then the motion viewer's stage
// without any menu. Open switches the debug flag on and brings up the menu, Choose runs one of its
// rows, and ReturnTo answers the windows that a choice leaves behind until a given form is on top
// again. The tests compare the game before and after such short cuts, since a village must stay
// playable and savable. The stage tests step to a motion, play it frame by frame and look at the
// fighter, the pictures or the flights.
class DebugMenu : public testing::Test {
protected:
    // The order is that of the menu's full list, as the values serve both as cursor positions and
    // as indices into GetText(). A row added to the menu has to be added here at the same place.
    enum Row {
        MONEY,
        YEAR,
        MONTH,
        FLAGS,
        CHARA_CHECK,
        BODY_CHECK,
        CHARAS,
        MODELS,
        ITEMS,
        LORDS,
        LANDS,
        COURT,
        INTRODUCTION,
        MOTIONS,
        BALLOONS,
        TALKS,
        NEWS,
        MESSAGES,
        TITLE,
        RESEARCH,
        ARCHERS
    };
    static constexpr Key SELECT = Key::Return, SOFT_LEFT = Key::ShiftLeft, BACK = Key::ShiftRight;

    DebugMenu() {
        Screens::Get().debug = [] { return MakeRef<DebugForm>(); };
        // Static, so whatever an earlier test left in it would otherwise reach this one.
        DebugForm::confirm_ = {};
    }
    // Both flags are static and outlive the fixture; a test that expects no menu relies on finding
    // them off.
    ~DebugMenu() override { Config::DEBUG = Config::PTW = false; }

    void Open() {
        Config::DEBUG = true;
        Press(Key::Digit0);
        menu = village.Top().As<DebugForm>();
        ASSERT_TRUE(menu);
    }
    void Press(Key key, int times = 1) {
        for (int i = 0; i < times; ++i) village.Press(key);
    }
    // Sets the cursor directly, so a test need not know where the last choice left it.
    void GoTo(int row) { menu->SetTouchValue(GameView::VALUE_SELECT, row); }
    void Choose(int row) {
        GoTo(row);
        Press(SELECT);
    }
    int Value(int type) const { return menu->GetTouchValue(type, 0); }
    /// Answers whatever lies above that form.
    void ReturnTo(const FormBase* form) {
        // Thirty-nine presses of SELECT are followed by one of BACK, which gets out of a form that
        // SELECT alone would keep open. The limit of 3000 turns an endless chain of windows into a
        // failed assertion.
        for (int i = 0; i < 3000 && village.Top().Get() != form; ++i)
            Press(i % 40 == 39 ? BACK : SELECT);
        ASSERT_EQ(village.Top().Get(), form);
    }
    void Close() {
        ReturnTo(menu.Get());
        Press(BACK);
        ASSERT_TRUE(village.screen->Active());
    }

    PlayedVillage village{PlayedVillage::SILENT};
    // Bound to a member of village, which therefore has to be declared first.
    AppData& game = village.game;
    Ref<DebugForm> menu;
};

TEST_F(DebugMenu, APlayerHasNone) {
    Press(Key::Digit0);
    EXPECT_TRUE(village.screen->Active());
}

TEST_F(DebugMenu, NumbersStopAtTheirEnds) {
    Open();
    ASSERT_EQ(village.Money(), 600);
    // A single press covers the whole way here: 600 falls to 0 and not below, and the next press
    // ends at 10000.
    Press(Key::Left);
    EXPECT_EQ(village.Money(), 0);
    Press(Key::Right);
    EXPECT_EQ(village.Money(), 10000);

    GoTo(MONTH);
    EXPECT_EQ(menu->GetText()[MONTH][1], "4 月");
    // Eight presses lead from month 4 to 12; the ninth must change nothing.
    for (const int presses : {8, 1}) {
        Press(Key::Right, presses);
        EXPECT_EQ(menu->GetText()[MONTH][1], "12 月");
    }
    GoTo(BALLOONS);
    Press(Key::Left);
    EXPECT_EQ(menu->GetText()[BALLOONS][1], "14/15");
}

TEST_F(DebugMenu, TheListScrollsInALowView) {
    Open();
    TestScreen().machine().window->resize(240, 240);
    // The new size takes some frames to arrive in the view.
    village.Frames(3);
    EXPECT_EQ(GameView::GetInstance()->GetGameHeight(), 240);
    // From row 0 the cursor goes round to the last of the 21 rows, number 20, and the list has to
    // scroll along to show it.
    Press(Key::Up);
    EXPECT_EQ(Value(GameView::VALUE_SELECT), 20);
    EXPECT_EQ(Value(GameView::VALUE_SCROLL), 5);
    // The window belongs to TestScreen() and not to this fixture, so its height is put back by
    // hand.
    TestScreen().machine().window->resize(240, 280);
    Close();

    Config::PTW = true;
    Open();
    // One row fewer than Row names, so from here on its constants are mere positions and may stand
    // for another choice.
    ASSERT_EQ(menu->GetText().size(), 20u);
    EXPECT_EQ(menu->GetText()[BALLOONS][0], "会話 確認");
    Choose(BODY_CHECK);  // calls the bands in this list
    EXPECT_NE(village.Top(), menu);
}

/// All that the map works out from its cells and buildings.
std::vector<std::string> DerivedTables(Map& map) {
    // One line for each cell, then one for each list of buildings, then the numbers. Two results
    // can so be compared line by line, and the first difference names its cell or list.
    std::vector<std::string> lines;
    auto place = [](const MapChip& c) {
        return std::to_string(c.xi_) + "," + std::to_string(c.yi_) + " ";
    };
    map.ForEachCell([&](const MapChip& cell) {
        std::string line = place(cell) + "costs";
        for (const auto& table : cell.neighborRouteCost_) {
            for (const int cost : table) line += " " + std::to_string(cost);
        }
        for (const auto& neighbors : cell.neighborChips_) {
            line += " | ";
            for (const Ptr<MapChip> neighbor : neighbors) line += place(*neighbor);
        }
        lines.push_back(line);
    });
    auto addList = [&](const std::string& name, const auto& buildings) {
        // Sorted, because a list that grew building by building may hold them in another order
        // than one made at once. Buildings at 5,3 and 2,7 give the same line either way round,
        // while one that is listed twice still shows up twice.
        std::multiset<std::string> places;
        for (const Ptr<Building> building : buildings) places.insert(place(*building->mapchip_));
        lines.push_back(name + testing::PrintToString(places));
    };
    for (const auto& list : map.modelTable_) addList("model", list);
    for (const auto& list : map.modelTypeTable_) addList("type", list);
    addList("ticking", map.updateBuildings_);
    addList("selectable", map.GetMapChips(ChipModel::FLAG_SELECT));
    std::vector<int> numbers{map.viewX_, map.viewY_, map.viewW_, map.viewH_,
                             map.entrancePointTotal_};
    for (const auto& [xi, yi, weight] : map.entrance_)
        numbers.insert(numbers.end(), {xi, yi, weight});
    lines.push_back(testing::PrintToString(numbers));
    return lines;
}

TEST_F(DebugMenu, OpenedLandsLeaveTheMapAsAFreshSetUpWould) {
    Open();
    Choose(LANDS);
    for (const TerritoryData& land : game.territoryData_) EXPECT_TRUE(land.CheckVisible());
    // Kept as text, since the same map is rebuilt in place right after this.
    const std::vector<std::string> opened = DerivedTables(village.map);
    village.map.Setup();
    village.map.ClearCache();
    const std::vector<std::string> fresh = DerivedTables(village.map);
    for (size_t i = 0; i < fresh.size(); ++i) ASSERT_EQ(opened[i], fresh[i]);
}

TEST_F(DebugMenu, TheGameGoesOnAndIsSavedAfterEveryShortCut) {
    const int founders = game.humans_[Human::TYPE_VILLAGER].Size();
    Open();
    // The introduction runs once before the loop and once more within it. The first run must add
    // villagers, the second must leave their number as it is.
    Choose(INTRODUCTION);
    const int villagers = game.humans_[Human::TYPE_VILLAGER].Size();
    EXPECT_GT(villagers, founders);
    for (const int row : {INTRODUCTION, FLAGS, CHARAS, MODELS, ITEMS, COURT, LORDS, LANDS}) {
        // The previous choice may have left windows open, and the next row can be chosen only with
        // the menu on top.
        ReturnTo(menu.Get());
        Choose(row);
    }
    Close();
    EXPECT_EQ(game.humans_[Human::TYPE_VILLAGER].Size(), villagers) << "nobody comes twice";
    for (const Ptr<Human> human : game.humans_[Human::TYPE_VILLAGER])
        EXPECT_TRUE(human->GetCharacter()->CheckVillage());
    const LordData& court = *game.lordImperial_;
    // The link is checked from both sides: the cell at the court's position has to name the court
    // as its lord.
    EXPECT_EQ(game.worldMap_->At(court.position_[0], court.position_[1]).lord, court.id_);

    // The changed village has to run for a while before it is saved, so that trouble which shows
    // only in play is logged as well.
    village.RunTo(200, 100);
    EXPECT_EQ(village.ErrorLog(), "");
    game.SaveGame();
    EXPECT_NO_THROW(game.LoadGame(0));
}

TEST_F(DebugMenu, AWindowIsAnsweredAboveTheMenuOrWithoutIt) {
    Open();
    for (const int row : {TALKS, NEWS, MESSAGES}) {
        GoTo(row);
        Press(Key::Left);  // the last one
        Press(SELECT);
        EXPECT_NE(village.Top(), menu);
        ReturnTo(menu.Get());
    }
    // This choice ends the menu itself, so its window is answered down to the village screen and
    // not down to the menu.
    Choose(ARCHERS);
    EXPECT_FALSE(menu->IsAlive());
    EXPECT_TRUE(village.Top().As<DialogWindow>());
    ReturnTo(village.screen.Get());
    village.Updates(450);
    EXPECT_EQ(village.Top().As<SubForm>()->type_, SubForm::TYPE_TALK);
}

TEST_F(DebugMenu, WordsAreListedOnceAndEmptyListsDoNothing) {
    // The second entry has the words of the first, only without the tab between them, and is left
    // out. The third entry therefore follows at index 1.
    AppData::talks_ = {"1\t0\t-1\tはい\tどうぞ", "2\t1\t-1\tはいどうぞ", "1\t0\t-1\tいいえ"};
    const std::vector<TalkObject> talks = ListTalks();
    EXPECT_EQ(talks[0].text_, AppData::talks_[0]);
    EXPECT_EQ(talks[1].text_, AppData::talks_[2]);
    for (const TalkObject& talk : talks) EXPECT_TRUE(talk.data_ || talk.chara_ != -1) << talk.text_;

    // Takes away what the three rows below would show; choosing them or pressing Right must then
    // leave the menu on top.
    game.newsTitles_ = game.eventMsgs_ = Array<std::string>(0);
    for (Character& chara : game.characters_) chara.equipImages_ = Ints(0);
    Open();
    for (const int row : {NEWS, MESSAGES, MOTIONS}) {
        Choose(row);
        Press(Key::Right);
        EXPECT_EQ(village.Top()->ToString(), "DebugForm:0");
    }
}

TEST_F(DebugMenu, ATourThroughTheViewersLeavesTheGameAsItWas) {
    Open();
    // This value changes while the viewers are shown, so it is kept apart and put back before the
    // packed bytes are compared.
    const int flicker = village.Save(A::SAVEI_TORCH_FIRE_FRAME);
    const Bytes before = game.PackGame();
    for (const int row : {CHARA_CHECK, BODY_CHECK}) {
        Choose(row);
        Press(Key::Left);
        Press(BACK);
    }
    Choose(MOTIONS);
    Character& chara = menu->GetMotionViewer().GetStage().GetCharacter();
    const Ints equip = chara.equip_;
    const int head = chara.head_;
    // Goes through rows 1 to 8 of the viewer, changing and selecting on each.
    for (int row = 1; row < 9; ++row) {
        Press(Key::Down);
        Press(Key::Left);
        Press(SELECT);
    }
    // Makes sure that the viewer did change something; otherwise equal bytes at the end would
    // prove nothing.
    EXPECT_NE(chara.equip_, equip);
    Press(SOFT_LEFT);
    Press(Key::Right);
    Press(BACK);
    menu->Finish();
    // The packed bytes must be equal although the head differs, so the head is expected to be no
    // part of them.
    EXPECT_NE(chara.head_, head) << "a head stays";
    village.Save(A::SAVEI_TORCH_FIRE_FRAME) = flicker;
    EXPECT_TRUE(game.PackGame() == before);
    EXPECT_EQ(village.ErrorLog(), "");
}

// ---- The stage

int ItemThat(const std::function<bool(const ItemData&)>& is) {
    // The first match in the order of the data wins. A miss throws instead of giving -1, because
    // Equip takes -1 as an empty place and the test would go on without the item.
    for (const ItemData& item : Game().itemData_) {
        if (is(item)) return item.id_;
    }
    throw std::runtime_error("no such item");
}
int Bow() {
    return ItemThat([](const ItemData& item) {
        return item.category_ == ItemData::CATEGORY_ARMS &&
               item.armsType_ == ItemData::ARMSTYPE_BOW;
    });
}

void Play(
    MotionStage& stage, int motion, const std::function<void()>& eachFrame = [] {}) {
    // The loop below would never end for a motion that the list lacks.
    ASSERT_TRUE(stage.GetActionMotions().list.Contains(motion)) << motion;
    while (stage.GetActionMotions().Chosen() != motion) stage.StepActionMotion(1);
    // The callback comes after Update, so it sees each frame just reached, but not the state
    // directly after Play().
    for (stage.Play(); stage.IsPlaying(); eachFrame()) stage.Update();
}

TEST(MotionStage, AnAttackLeavesTheWeaponDrawn) {
    NewVillage();
    // One stage goes through all the rows, so each begins with the sword as the row before left
    // it. A blow from walking, for instance, ends with the sword drawn and turns the base motion
    // into MOTION_READY, while MOTION_OFFENSE_READY outlasts a blow.
    const struct {
        int base, played;
        bool drawnAfter;
        int baseAfter;
    } STEPS[] = {{A::MOTION_WALK, A::MOTION_DAMAGE, false, A::MOTION_WALK},
                 {A::MOTION_WALK, A::MOTION_SLASH_HEAD, true, A::MOTION_READY},
                 {A::MOTION_OFFENSE_READY, A::MOTION_SLASH_HEAD, true, A::MOTION_OFFENSE_READY},
                 {A::MOTION_OFFENSE_READY, A::MOTION_PUT_SIDE, false, A::MOTION_READY},
                 {A::MOTION_IDLE, A::MOTION_PULL_SIDE, true, A::MOTION_READY}};
    MotionStage stage(A::CHARA_GENERAL);  // his sword hangs at the side
    for (const auto& step : STEPS) {
        ASSERT_TRUE(stage.GetBaseMotions().list.Contains(step.base));
        while (stage.GetBaseMotions().Chosen() != step.base) stage.StepBaseMotion(1);
        Play(stage, step.played);
        EXPECT_EQ(stage.IsDrawn(), step.drawnAfter) << step.played;
        EXPECT_EQ(stage.GetBaseMotions().Chosen(), step.baseAfter) << step.played;
    }
}

TEST(MotionStage, TheNextCharacterGoesOnWithTheSameMotions) {
    NewVillage();
    MotionStage stage(A::CHARA_GENERAL);
    while (stage.GetBaseMotions().Chosen() != A::MOTION_WALK) stage.StepBaseMotion(1);
    stage.StepActionMotion(1);
    const MotionStage next(A::CHARA_GUIDE, &stage);
    EXPECT_EQ(next.GetBaseMotions().Chosen(), A::MOTION_WALK);
    // The action is compared by its place in the list, the base motion by its value.
    EXPECT_EQ(next.GetActionMotions().index, stage.GetActionMotions().index);
}

TEST(MotionStage, ASweepBeginsAtItsStepOfTheMotion) {
    AppData& game = NewVillage();
    MotionStage stage(A::CHARA_GENERAL);
    // An attack leaves the weapon drawn, so without this the first run would start from another
    // pose than the later ones.
    stage.ToggleDrawn();
    auto picture = [&](int frame) {
        Picture result;
        // The motion plays on to its end after the picture is taken, which leaves the stage at
        // rest for the next call.
        Play(stage, A::MOTION_SLASH_HEAD, [&] {
            if (stage.GetFighter().frame_ == frame)
                result = Paint([&](Graphics& g) { stage.Draw(g); });
        });
        return result;
    };
    // A reference into the game's own data, so the changes made further down take effect the next
    // time the motion is played.
    MotionData& blow = *game.GetMotion(stage.GetCharacter(), A::MOTION_SLASH_HEAD, true);
    const int step = blow.motionSpeed_[MotionData::POSTURE_STAND];
    const Picture before = picture(step - 1), at = picture(step), after = picture(step + 2);

    blow.effectSeb_ = A::RESBODY_CARRY_R;
    blow.effectSpeed_ = {2, 2, 2};
    // For the standing posture the sweep has nothing in its first step and one picture in its
    // second. With a motion speed of 6 it would appear at frame 6 and, lasting 2 frames, be gone
    // at 8: frames 5 and 8 look as before, and only 6 differs.
    blow.effectFrames_ = {{Ints(0), Ints{0}}, Ints2(0), Ints2(0)};
    EXPECT_TRUE(picture(step - 1) == before);
    EXPECT_FALSE(picture(step) == at);
    EXPECT_TRUE(picture(step + 2) == after);
}

TEST(MotionStage, ARiderShootsFromTheSaddleAndStaysInIt) {
    AppData& game = NewVillage();
    MotionStage stage(A::CHARA_GENERAL);
    stage.Equip(Character::EQUIP_ARMS, Bow());
    auto heightOfAShot = [&] {
        // Holds the height of the flight seen last and stays 0 if nothing was shot, which the
        // check on onFoot would reveal.
        float height = 0;
        auto watch = [&] {
            for (const Flight& flight : stage.GetFlights()) {
                EXPECT_LE(flight.x_, 260);
                height = flight.h_;
            }
        };
        Play(stage, A::MOTION_SHOT, watch);
        // A flight outlasts the motion that shot it. The extra updates let it end, so none is left
        // to be measured in the next call.
        for (int i = 0; i < 100; ++i) stage.Update(), watch();
        EXPECT_TRUE(stage.GetFlights().IsEmpty());
        return height;
    };
    const float onFoot = heightOfAShot();
    EXPECT_GT(onFoot, 0);

    stage.Equip(Character::EQUIP_SPECIAL, ItemThat([&](const ItemData& item) {
                    return item.category_ == ItemData::CATEGORY_SPECIAL &&
                           item.equipSpecial_[0] == ItemData::EQUIPSPECIAL_PET &&
                           game.characters_[item.equipSpecial_[1]]->Check(Character::FLAG_RIDE);
                }));
    stage.TogglePosture();
    EXPECT_EQ(stage.GetFighter().posture_, MotionData::POSTURE_RIDE);
    EXPECT_GT(heightOfAShot(), onFoot);
    // Taking the animal away must end the ride by itself, without TogglePosture.
    stage.Equip(Character::EQUIP_SPECIAL, -1);
    EXPECT_EQ(stage.GetFighter().posture_, MotionData::POSTURE_STAND);
}

}  // namespace
}  // namespace vadrin
