// The village screen in the running game: time, waiting things, the way into a war, the camera.
#include <gtest/gtest.h>

#include "framework/storage/record_store.h"
#include "game/menus/sub_form.h"
#include "game/menus/windows.h"
#include "game/screen/script_lines.h"
#include "game/state/saves/save_record.h"
#include "tests/game/screen/played_village.h"

namespace vadrin {
namespace {

using A = AppData;
using host::Key;

// All times are in ticks: a month is 1440 and a year 17280, so fifteen years are 259200. The bare
// 259198 and 259199 further down count back from that sum and must change if these lengths do.
constexpr int WEEK = 360, MONTH = 4 * WEEK, YEAR = 12 * MONTH;

// Year, month and week as the save holds them, counted from zero. A new village stands at {0, 3,
// 0}, which is April, and the year number rises with month 0, not with the anniversary of the
// start.
std::array<int, 3> Date(const PlayedVillage& v) {
    return {v.Save(A::SAVEI_YEAR), v.Save(A::SAVEI_MONTH), v.Save(A::SAVEI_WEEK)};
}

/// Whether the game has saved by itself since the last question.
bool TakeAutoSave(const PlayedVillage& v) {
    // The exchange resets the name as it reads it, so an answer covers the time since the question
    // before. Tests that drop the result do so to forget earlier saves.
    return std::exchange(v.game.sysSave_->strs[A::SYSSAVES_AUTO1_NAME], "") != "";
}

bool Shows(const PlayedVillage& v, const std::string& text) {
    return std::ranges::any_of(v.game.notices_.popupMessages_,
                               [&](const Notice& notice) { return notice.text == text; });
}

// ---- Time

TEST(VillageClock, WhoeverHasLostHisShopGetsItsPriceEveryHalfYear) {
    constexpr int KIKUS_JAR = 380;
    PlayedVillage v;
    v.map.Destruct(v.map.modelTable_[A::CHIP_TEA_HOUSE].FirstElement()->mapchip_, true);
    v.Money() = 0;
    v.game.ExecEvent(KIKUS_JAR);
    v.RunTo(MONTH);
    // The division drops the coins: 330 to 659 counts as one payment and 990 to 1319 as three. One
    // has come by the end of the first month, two more by the first week of the next year.
    EXPECT_EQ(v.Money() / 330, 1);  // and a few coins from elsewhere
    v.RunTo(YEAR + WEEK);
    EXPECT_EQ(v.Money() / 330, 3);
}

TEST(VillageClock, WeeksMonthsAndYears) {
    PlayedVillage v;
    Building& shop = *v.map.Build(A::CHIP_CHOPHOUSE, 24, 25, true)->GetBuilding();
    // Slot 2 is March, the last month before the year is round. The old 1000 must be overwritten
    // by then, or the sum checked at the end could not stay below it.
    shop.visitors_[2] = 1000;  // in a March long ago
    TakeAutoSave(v);
    int saves = 0;
    // Going tick by tick proves that a save comes at no other time. The loop ends before MONTH, so
    // the saves are those at 360, 720 and 1080.
    for (int tick = v.Save(A::SAVEI_TIMECOUNT) + 1; tick < MONTH; ++tick) {
        v.RunTo(tick);
        const bool saved = TakeAutoSave(v);
        saves += saved;
        ASSERT_EQ(saved, tick % WEEK == 0) << tick;
        ASSERT_EQ(Date(v), (std::array{0, 3, tick / WEEK})) << tick;
    }
    EXPECT_EQ(saves, 3);

    v.RunTo(MONTH);
    EXPECT_EQ(Date(v), (std::array{0, 4, 0}));
    EXPECT_EQ(v.game.recordReports_[A::REPORTTERM_MONTH][A::REPORTTYPE_OUT][A::REPORT_MAINTENANCE],
              28);
    EXPECT_TRUE(Shows(v, MyFormBase::LT("維持費が <0> ひかれました", MyFormBase::YEN(28))));

    v.RunTo(2 * MONTH);
    EXPECT_EQ(v.game.loadedChipResourceSeason_, A::SEASON_SUMMER);
    v.RunTo(YEAR);
    // Months 0, 1, 2 and 3 have begun since the year number rose, each with a payment of 28. Were
    // the year's book cleared after the payment of month 0 instead of before, it would hold three
    // of them.
    EXPECT_EQ(Date(v), (std::array{1, 3, 0}));
    // The year's books began anew before its first month was paid
    EXPECT_EQ(v.game.recordReports_[A::REPORTTERM_YEAR][A::REPORTTYPE_OUT][A::REPORT_MAINTENANCE],
              4 * 28);
    EXPECT_LT(shop.GetVisitorNum(), 1000) << "of the last twelve months";
    EXPECT_EQ(v.ErrorLog(), "");
}

TEST(VillageClock, HelpComesOnceBelowSixty) {
    PlayedVillage v;
    v.game.eventNum_[A::EVENT_SECRET_MONEY1] = 0;
    // Exactly 60 is not yet poor, 59 is: the help of 400 makes 459. The second time at 59 nothing
    // comes, since this help is given once.
    v.Money() = 60;
    v.RunTo(20);
    EXPECT_EQ(v.Money(), 60);
    v.Money() = 59;
    v.RunTo(30);
    EXPECT_EQ(v.Money(), 459);
    v.Money() = 59;
    v.RunTo(40);
    EXPECT_EQ(v.Money(), 59);
}

TEST(VillageClock, TheEndingBeginsWithTheLastTickOfFifteenYears) {
    PlayedVillage v;
    v.game.eventNum_[A::EVENT_ED_START] = 0;
    // The jump adds 258840 ticks, one week less than fifteen years. The date is a separate part of
    // the save and has to be set to match: from April of year 0 that is month 2, week 3 of year
    // 15.
    v.Save(A::SAVEI_TIMECOUNT) += 14 * YEAR + 11 * MONTH + 3 * WEEK;
    v.Save(A::SAVEI_YEAR) = 15, v.Save(A::SAVEI_MONTH) = 2, v.Save(A::SAVEI_WEEK) = 3;
    v.Updates(WEEK);
    EXPECT_EQ(v.Save(A::SAVEI_TIMECOUNT), 259199);
    EXPECT_EQ(v.Save(A::SAVEI_ENDING), 1);
    v.RunTo(259199 + WEEK);
    EXPECT_EQ(v.game.eventNum_[A::EVENT_ED_START], 1);
    EXPECT_EQ(v.game.sysSave_->ints[A::SYSSAVEI_OPEN_HIGHSPEED], 1);
}

TEST(VillageClock, ResearchEndsWhenNoNoticeIsUp) {
    PlayedVillage v;
    Ptr<ItemData> arms;
    for (ItemData& item : v.game.itemData_) {
        if (!arms && item.CheckEquip() && item.labTimeMax_ > 0) arms = &item;
    }
    const int stock = arms->stock_;
    v.Save(A::SAVEI_RESEARCH_ITEM) = arms->id_;
    v.Save(A::SAVEI_RESEARCH_TIME) = arms->labTimeMax_ - 1;
    // One unit of research is left, but the notice holds it back through 62 updates. The 63rd
    // finishes it: the slot goes to -1 and the stock gets one more piece.
    v.game.AddPopupMessage(0, "x");
    v.Updates(62);
    EXPECT_EQ(v.Save(A::SAVEI_RESEARCH_ITEM), arms->id_);
    v.Updates(1);
    EXPECT_EQ(v.Save(A::SAVEI_RESEARCH_ITEM), -1);
    EXPECT_EQ(arms->state_, ItemData::STATE_COMPLETE);
    EXPECT_EQ(arms->stock_, stock + 1);
}

TEST(VillageClock, KeepsItsPaceWhenItIsDrawnLessOften) {
    PlayedVillage v;
    const auto count = [&v] {
        v.Frames(1);  // it chooses the rate of the next one
        // Ticks in one frame times frames in a second gives the pace. Half the frames with two
        // ticks in each give the same product, so the drawing rate alone must not change it much.
        const int before = v.Save(A::SAVEI_TIMECOUNT);
        v.Frames(1);
        return (v.Save(A::SAVEI_TIMECOUNT) - before) * FormManager::GetInstance()->GetTargetFps();
    };
    EXPECT_EQ(count(), 20);  // ticks a second
    v.Save(A::SAVEI_FRAME_SKIP) = FormManager::FRAMESKIP_ON;
    EXPECT_EQ(count(), 18);
    v.Save(A::SAVEI_GAME_SPEED) = 1;
    EXPECT_EQ(count(), 40);
}

TEST(VillageClock, AWindowStopsTheSecondTickAndTheWeeklySaveWaitsForIt) {
    PlayedVillage v;
    v.game.eventNum_[A::EVENT_SPYING] = 0;
    v.RunTo(2 * WEEK - 3);
    TakeAutoSave(v);
    // Two ticks now go into a frame, so one frame leads from 717 to 719. In the next one the first
    // tick reaches 720 and opens the window, and the second must not run: after five frames the
    // clock still shows 720.
    v.Save(A::SAVEI_GAME_SPEED) = 1;
    v.Frames(1);
    EXPECT_EQ(v.Save(A::SAVEI_TIMECOUNT), 2 * WEEK - 1);
    v.Frames(5);
    EXPECT_EQ(v.Save(A::SAVEI_TIMECOUNT), 2 * WEEK);
    EXPECT_FALSE(v.screen->Active());
    EXPECT_FALSE(TakeAutoSave(v));

    const int villagers = v.game.humans_[Human::TYPE_VILLAGER].Size();
    v.RunTo(2 * WEEK + 4);
    // The save of the second week comes after the window and not at tick 720. Written at once, it
    // would hold the village without the newcomer.
    ASSERT_TRUE(TakeAutoSave(v));
    v.game.LoadGame(0, true);
    EXPECT_EQ(v.game.humans_[Human::TYPE_VILLAGER].Size(), villagers + 1) << "the spy has joined";
}

TEST(VillageScreen, OnTheWayOutIsSavedWhatNoSaveHasYet) {
    // Each case names what has happened, does it, and tells whether a new save is expected. The
    // rule behind them: work and time since the last save are kept, but a talk, a scene or an
    // exercise that is half done is not written.
    const struct {
        const char* before;
        std::function<void(PlayedVillage&)> act;
        bool saves;
    } cases[] = {
        {"a new game", [](PlayedVillage&) {}, true},
        {"menu and list",
         [](PlayedVillage& v) {
             v.screen->Push(v.screen->menu_);
             OpenFacilityGroups();
         },
         true},
        {"a tool", [](PlayedVillage& v) { v.screen->BuildMode(A::CHIP_HOUSE1); }, true},
        {"a talk", [](PlayedVillage& v) { v.screen->Push(SubForm::MakeTalkForm(-1, "話", {})); },
         false},
        {"a page of the news", [](PlayedVillage& v) { v.screen->Push(SubForm::MakeNews(0, "")); },
         false},
        {"a talk after a while",
         [](PlayedVillage& v) {
             v.Frames(30);
             v.screen->Push(SubForm::MakeTalkForm(-1, "話", {}));
         },
         true},
        {"a talk that began as a list was closed",
         [](PlayedVillage& v) {
             OpenBuild();
             // The event waits in the buffer while the list is open and begins as Escape closes
             // it. Between the two lies the moment at which the work in the list can still be
             // saved.
             v.game.AddPopupScriptBuffer({EventData::SCR_EVENT, A::EVENT_LEAD_TRAINING}, -1);
             v.Frames(1);
             v.Press(Key::Escape);
         },
         true},
        {"the second talk over a list",
         [](PlayedVillage& v) {
             const Ref<SubForm> list = OpenBuild();
             list->Push(SubForm::MakeTalkForm(-1, "話", {}));
             for (int i = 0; i < 9 && !list->Active(); ++i) v.Press(Key::Return);
             list->Push(SubForm::MakeTalkForm(-1, "話", {}));
         },
         true},
        {"soldiers who are paid and still exercise",
         [](PlayedVillage& v) {
             v.Money() = 9999;
             OpenSoldierPowerUp();
             v.Frames(1);
             v.Press(Key::Return);
             // The money is gone while the exercise still runs, so a save here would keep the
             // price without the gain.
             EXPECT_LT(v.Money(), 9999);
         },
         false},
        {"a talk behind a menu",
         [](PlayedVillage& v) {
             v.screen->Push(v.screen->menu_);
             v.screen->Push(SubForm::MakeTalkForm(-1, "話", {}));
         },
         false},
        {"a scene", [](PlayedVillage& v) { v.screen->StartCapture(v.game.territoryData_[5]); },
         false},
        {"the player's own save", [](PlayedVillage& v) { v.game.SaveGame(); }, false},
        {"his own save, and work",
         [](PlayedVillage& v) {
             v.game.SaveGame();
             OpenBuild();
         },
         true},
        {"his own save, and time",
         [](PlayedVillage& v) {
             v.game.SaveGame();
             v.Frames(WEEK / 4);
         },
         true},
    };
    for (const auto& c : cases) {
        PlayedVillage v;
        EXPECT_TRUE(TakeAutoSave(v)) << "a new game is saved at once";
        c.act(v);
        v.Frames(2);
        v.screen->ProcessEvent(AppEvent(AppEventType::Exit, {}));
        // The question covers all since the case began, so a save made during its steps or the two
        // frames counts as well as one made by Exit.
        EXPECT_EQ(TakeAutoSave(v), c.saves) << c.before;
    }
}

TEST(VillageScreen, WhoeverLeavesDuringATalkFindsTheVillageFromBefore) {
    for (const int skip : {FormManager::FRAMESKIP_OFF, FormManager::FRAMESKIP_ON}) {
        PlayedVillage v;
        v.Save(A::SAVEI_FRAME_SKIP) = skip;
        v.screen->BuildMode(A::CHIP_HOUSE1);
        v.screen->SaveSoon();  // as by the list of buildings
        v.Frames(2);
        v.Money() = 700;  // he builds
        v.game.AddPopupScriptBuffer({EventData::SCR_EVENT, A::EVENT_LEAD_TRAINING}, -1);
        v.Press(Key::Escape);  // the tool is put away, and somebody talks
        ASSERT_FALSE(v.screen->Active());
        v.Money() = 800;  // what the talk has begun
        v.screen->ProcessEvent(AppEvent(AppEventType::Exit, {}));
        // 700 shows that the save was written after the building and before the talk took effect;
        // 800 would mean half a talk in the save.
        EXPECT_EQ(SaveRecord(0, true).GetSummary().money, 700) << skip;
    }
}

TEST(VillageScreen, WhatIsBuiltIsSavedBeforeTheToolIsPutAway) {
    PlayedVillage v;
    v.screen->BuildMode(A::CHIP_HOUSE1);
    v.PointAt(22, 25);
    v.Press(Key::Return);
    v.Frames(80);
    ASSERT_TRUE(v.screen->HoldsTool());
    const int64_t money = v.Money();
    // Loading puts the automatic save in place of the running village, so the house and the money
    // below can come from nowhere else.
    v.game.LoadGame(0, true);
    EXPECT_EQ(v.game.map_->GetCell(22, 25)->GetModelId(), A::CHIP_HOUSE1);
    EXPECT_EQ(v.Money(), money);
}

TEST(VillageScreen, WhatIsPaidInAWindowIsNotSavedWithoutWhatTheOneBelowGivesForIt) {
    struct Counter final : SubForm {
        Counter() : SubForm(TYPE_SHOP) {}
        void Step() override {
            Game().save_->lngs[A::SAVEL_MONEY] = 700;
            Game().frmGame_->SaveSoon();
            Pop();
        }
    };
    struct Shop final : SubForm {
        Shop() : SubForm(TYPE_SHOP) {}
        void Step() override {
            // The first step opens the counter. When that has closed, dialog_ is set, and the next
            // step opens a talk in place of what the shop gives in return.
            dialog_ = dialog_ ? MakeTalkForm(-1, "話", {}) : MakeRef<Counter>();
            Push(dialog_);
        }
    };
    PlayedVillage v;
    v.Money() = 800;
    v.screen->SaveSoon();
    v.Frames(2);
    v.screen->Push(MakeRef<Shop>());
    v.Frames(4);
    ASSERT_EQ(v.Money(), 700);
    v.screen->ProcessEvent(AppEvent(AppEventType::Exit, {}));
    EXPECT_EQ(SaveRecord(0, true).GetSummary().money, 800);
}

TEST(VillageTick, ANewBandWaitsUntilAtMostOneIsLeft) {
    PlayedVillage v;
    std::vector<Ptr<LordData>> bands;
    for (LordData& lord : v.game.lordData_) {
        if (lord.Check(LordData::FLAG_MOB) && bands.size() < 2) bands.push_back(&lord);
    }
    bands.at(0)->state_ = bands.at(1)->state_ = LordData::STATE_FINDED;
    v.game.lordEvents_ = {A::EVENT_WAR_START};
    v.RunTo(100);
    EXPECT_EQ(v.game.lordEventWait_, 0);
    bands[0]->state_ = LordData::STATE_COMPLETE;
    v.Updates(5000);
    // One tick notices that a band is gone, and 2000 more are the wait. Then the event stops the
    // clock, so the rest of the 5000 updates add nothing.
    EXPECT_EQ(v.Save(A::SAVEI_TIMECOUNT), 100 + 1 + 2000);
    EXPECT_TRUE(v.game.lordEvents_.IsEmpty());
}

TEST(VillageTick, ABuildingThatFailsCostsNobodyElseHisTurn) {
    PlayedVillage v;
    Building& broken = *v.map.Build(A::CHIP_TAIKO, 24, 25, true)->GetBuilding();
    const Building& sound = *v.map.Build(A::CHIP_HOUSE1, 26, 25, false)->GetBuilding();
    broken.param_ = nullptr;
    v.Updates(3);
    EXPECT_EQ(sound.buildWait_, sound.buildMaxWait_ - 3);
    // The one that failed is taken off the update list, so it can't fail again in each later tick.
    EXPECT_FALSE(v.map.updateBuildings_.Contains(&broken));
    EXPECT_NO_THROW(v.screen->Init())
        << "who comes from a war can play, though nothing can be saved";
}

/// All that a save holds, but for what the picture counts.
Bytes Outcome(int ticks, int paintEvery) {
    PlayedVillage v(PlayedVillage::TOLD);
    v.RunTo(ticks, paintEvery);
    EXPECT_EQ(v.ErrorLog(), "");
    return v.game.PackGame();
}

TEST(VillageTick, PaintingChangesNothing) {
    const int ticks = std::getenv("VADRIN_LONG") ? 10000 : 300;
    // Drawing must leave the game's state and its random numbers alone. The two runs begin alike,
    // so with 1 or 10 ticks to a picture the bytes must agree. The plain comparison keeps them out
    // of the failure text.
    EXPECT_TRUE(Outcome(ticks, 1) == Outcome(ticks, 10));
}

TEST(VillageTick, AFullVillageLivesWithoutErrors) {
    PlayedVillage v;
    v.Grow(220, 300);
    v.RunTo(std::getenv("VADRIN_LONG") ? 10 * YEAR : 100);
    EXPECT_EQ(v.ErrorLog(), "");
}

TEST(VillageTick, AGameThatNobodyTouchesComesToItsEnd) {
    if (!std::getenv("VADRIN_LONG")) GTEST_SKIP() << "fifteen years: set VADRIN_LONG";
    PlayedVillage v(PlayedVillage::TOLD);
    v.RunTo(259198);
    EXPECT_EQ(v.game.eventNum_[A::EVENT_ED_START], 0);
    v.RunTo(259199);
    EXPECT_EQ(v.game.eventNum_[A::EVENT_ED_START], 1);
    v.RunTo(259199 + YEAR);
    EXPECT_EQ(v.game.eventNum_[A::EVENT_ED_START], 1);
    EXPECT_EQ(v.ErrorLog(), "");
}

// ---- Commands and scenes

TEST(VillageScreen, CommandsTakeATickEachAndStopTheClock) {
    PlayedVillage v;
    const int before = v.Save(A::SAVEI_TIMECOUNT);
    ScreenCommands& commands = v.screen->commands_;
    commands.AddCommandSpecial({});
    EXPECT_EQ(commands.GetFirstScript(), Ints{ScreenCommands::SCR_SPECIAL});
    commands.AddCommandScene(true);
    commands.AddCommandChangeForm(A::FORMID_GAME);
    v.Frames(2);
    EXPECT_TRUE(commands.IsEmpty());
    EXPECT_TRUE(v.screen->sceneMode_);
    EXPECT_EQ(v.Save(A::SAVEI_TIMECOUNT), before);
    v.Frames(1);
    EXPECT_EQ(v.Save(A::SAVEI_TIMECOUNT), before + 1);
}

TEST(VillageScreen, ASceneWaitsForTheOneThatRuns) {
    PlayedVillage v;
    for (Character& chara : v.game.characters_) {
        if (chara.Check(Character::FLAG_SPY)) v.screen->AppearNewVillager(chara);
    }
    v.screen->ChangeState(GameForm::STATE_JOIN);
    v.screen->StartCapture(v.game.territoryData_[5]);
    const int ticks = v.Save(A::SAVEI_TIMECOUNT);
    std::vector<int> states;
    int entrance = 0;
    // Runs until the clock moves, which is the sign that both scenes are over; 2000 steps are the
    // limit. Windows are closed with Return, and otherwise the village goes on by one update.
    for (int i = 0; i < 2000 && v.Save(A::SAVEI_TIMECOUNT) == ticks; ++i) {
        entrance += v.screen->state_ == GameForm::STATE_JOIN;
        if (states.empty() || states.back() != v.screen->state_) states.push_back(v.screen->state_);
        v.screen->Active() ? v.Updates(1) : v.Press(Key::Return);
    }
    std::erase(states, GameForm::STATE_MAIN);
    EXPECT_EQ(states, (std::vector{GameForm::STATE_JOIN, GameForm::STATE_CAPTURE}));
    EXPECT_GT(entrance, 20) << "everybody waits until the new villager is there";
    EXPECT_GT(v.Save(A::SAVEI_TIMECOUNT), ticks);
    EXPECT_EQ(v.screen->state_, GameForm::STATE_MAIN);
}

// Mean of the green values over the rows of the game view, leaving out any rows below it. One
// channel is enough to follow a fade.
int Brightness(const Picture& picture) {
    const int rows = GameView::GetInstance()->GetHeight();
    int64_t sum = 0;
    for (int i = 0; i < rows * picture.w; ++i) sum += picture.pixels[static_cast<size_t>(i)].g;
    return static_cast<int>(sum / (rows * picture.w));
}

TEST(VillageScreen, AnArmyThatArrivesTalksFadesAndFights) {
    PlayedVillage v;
    v.blind = false;
    v.game.warLord_ = v.game.territoryData_[5]->lord_;
    v.game.warBattleForce_ = {v.game.humans_[Human::TYPE_VILLAGER].FirstElement()->characterIndex_};
    v.game.warMarchTime_ = 0, v.game.warMarchTimeMax_ = 3 * A::FRAME_TIME;
    v.Frames(3);
    ASSERT_FALSE(v.screen->Active());
    EXPECT_EQ(v.game.eventNum_[A::EVENT_WAR_START], 2);
    const int ticks = v.Save(A::SAVEI_TIMECOUNT);
    for (int i = 0; i < 500 && !v.screen->commands_.IsFading(); ++i) {
        Canvas::GetInstance()->KeyClick(i % 2 ? Canvas::KEY_SELECT : -1);
        v.Frames(1);
    }

    int frames = 0, last = Brightness(TestScreen().picture());
    EXPECT_GT(last, 60);
    // A frame runs before the first check. The loop ends as soon as the battle is on top, so last
    // belongs to the final picture of the village, which must be black.
    for (v.Frames(1); v.Top() == v.screen && frames < 100; v.Frames(1), ++frames) {
        const int now = Brightness(TestScreen().picture());
        EXPECT_LE(now, last) << frames;
        last = now;
    }
    EXPECT_EQ(frames, 20);
    EXPECT_EQ(last, 0);
    EXPECT_LT(Brightness(TestScreen().picture()), 20);
    EXPECT_TRUE(v.Top() == v.game.frmAction_);
    EXPECT_EQ(v.game.frmAction_->lord_->id_, v.game.warLord_);
    EXPECT_EQ(v.Save(A::SAVEI_TIMECOUNT), ticks);
}

// ---- The camera

TEST(VillageCamera, GlidesOnAfterADrag) {
    PlayedVillage v;
    const Camera& camera = v.screen->camera_;
    v.screen->camera_.SetCameraPosition(v.map.viewX_ + 50, camera.camY_);
    const int start = camera.camX_;
    v.Down({150, 60});
    v.Move({130, 60});
    EXPECT_EQ(camera.camX_, start + 20);
    // The sums of 20, 11.43, 6.53, 3.73, 2.13, 1.22, 0.70
    v.Up();
    // Each step is 4/7 of the one before, and the position drops the fraction: 20 + 11.43 gives
    // 31, and with 6.53 more it is 37. The first 20 are done once the finger is lifted; after 0.70
    // the glide ends.
    for (const int gone : {20, 31, 37, 41, 43, 45, 45}) {
        EXPECT_EQ(camera.camX_, start + 20 + gone);
        v.Frames(1);
    }
    EXPECT_FALSE(camera.IsGliding());
    EXPECT_EQ(camera.camX_, start + 20 + 45);
}

TEST(VillageCamera, ZoomKeepsTheMiddle) {
    PlayedVillage v;
    Camera& camera = v.screen->camera_;
    v.PointAt(26, 28);
    const Place middle = camera.Center();
    // Where the fingers are, from 120 on
    for (const auto& [change, scale] : {Place{-20, 100},
                                        {40, 100},
                                        {1, 101},
                                        {99, 200},
                                        {50, 200},
                                        {-141, 99},
                                        {-99, 60},
                                        {40, 100}}) {
        // The finger distance runs from 60 to 240 and is flat in the middle: 100 to 140 all mean
        // scale 100, and above that 40 is taken off. From 120, -20 and 40 lead to 140, and 1 more
        // gives 141 - 40 = 101. The 50 beyond 240 are dropped, so -141 gives 99.
        camera.Pinch(change);
        EXPECT_EQ(camera.GetScale(), scale);
        EXPECT_EQ(camera.Center(), middle);
        EXPECT_EQ(camera.Cursor(), middle);
    }
}

TEST(VillageCamera, AHeldKeyGetsFasterAndStopsAtTheEdge) {
    PlayedVillage v;
    Camera& camera = v.screen->camera_;
    camera.SetCursor(v.map.viewX_, camera.Cursor()[1]);
    v.Input().key(Key::Right, true);
    v.Frames(22);
    // 22 frames: four steps of 3, seventeen of 6 and the first of 12, in sum 126 pixels.
    EXPECT_EQ(camera.Cursor()[0], v.map.viewX_ + 4 * 3 + 17 * 6 + 12);
    // At 12 a frame this is about the whole width, more than is left, so the cursor has to be
    // stopped 6 pixels before the edge and the camera one picture width of 240 before it.
    v.Frames(v.map.viewW_ / 12);
    EXPECT_EQ(camera.Cursor()[0], v.map.viewX_ + v.map.viewW_ - 6);
    EXPECT_EQ(camera.camX_, v.map.viewX_ + v.map.viewW_ - 240);
}

// ---- Input scripts

TEST(ScriptLines, MoneyDumpAndRefusals) {
    const PlayedVillage v;
    RunScriptLine("money -12");
    RunScriptLine("dump");
    // The dump counts from one, so {0, 3, 0} reads 1/4/1. A debt is accepted as it is.
    EXPECT_NE(TestScreen().log().find("dump date 1/4/1 money -12 villagers"), std::string::npos);
    for (const char* line : {"money", "money 1x", "new", "dance"})
        EXPECT_THROW(RunScriptLine(line), IllegalArgumentException) << line;
}

}  // namespace
}  // namespace vadrin
