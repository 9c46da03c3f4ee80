// Research, settings and the points at the end of a game.
#include "framework/media/sound_player.h"
#include "game/menus/office/clear_points.h"
#include "game/surface/game_view.h"
#include "tests/game/menus/village_windows.h"
#include "tests/support/full_disk.h"

namespace vadrin {
namespace {

// Setting and Best give references into the system save, so a test can both set up and check what
// the windows change.
class OfficeTest : public VillageWindows {
protected:
    int32_t& Setting(int slot) const { return game.sysSave_->ints[slot]; }
    int64_t& Best() const { return game.sysSave_->lngs[AppData::SYSSAVEL_HIGHSCORE]; }

    /// So many things wait for research, all of them new.
    std::vector<Ptr<ItemData>> OfferResearch(size_t count) {
        std::vector<Ptr<ItemData>> offered;
        for (ItemData& item : game.itemData_) {
            // Things with -1 can't be researched and are left as they are. Of the others the first
            // count are offered and the rest hidden; there may be fewer than asked for, so a test
            // that needs them all checks the size.
            if (item.labTimeMax_ == -1) continue;
            item.new_ = offered.size() < count;
            item.state_ = item.new_ ? ItemData::STATE_FINDED : ItemData::STATE_UNFINDED;
            if (item.new_) offered.push_back(&item);
        }
        return offered;
    }

    void CountThePoints() {
        const Ref<SubForm> window = Show(OpenPoints());
        Saved(AppData::SAVEI_ENDING) = 1;  // as by the tick that opens it
        // The number of presses is bounded, so a window that never closes ends in a failure
        // instead of an endless loop.
        for (int presses = 0; Top() == window && presses < 13; ++presses) Press({SELECT});
        ASSERT_NE(Top(), window);
    }
};

TEST_F(OfficeTest, ResearchIsPaidHereAndFinishedByTheVillage) {
    ItemData& item = *OfferResearch(1).at(0);
    item.labCost_ = 500;
    // Short enough for the research to end within the frames that the last loop allows.
    item.labTimeMax_ = 20 * AppData::FRAME_TIME;
    Money() = 499;
    Show(OpenLaboratory());
    Press({SELECT});
    EXPECT_TRUE(Says("お金が足りません"));
    Money() = 800;
    // The first key puts the message away, the second asks, and Right moves to no. Only a yes
    // takes the cost: 800 - 500 = 300.
    Press({SELECT, SELECT, Key::Right, SELECT});
    EXPECT_EQ(Money(), 800) << "the answer was no";
    Press({SELECT, SELECT});
    EXPECT_EQ(Money(), 300);
    // The expense has to appear in each term's report, not just in one.
    for (const auto& term : game.recordReports_) {
        EXPECT_EQ(term[AppData::REPORTTYPE_OUT][AppData::REPORT_DEVELOP], 500);
    }
    EXPECT_EQ(Saved(AppData::SAVEI_RESEARCH_ITEM), item.id_);

    Show(OpenLaboratory());
    Press({SELECT});
    EXPECT_EQ(TopType(), NO_WINDOW) << "an empty list closes";
    // Runs until the village opens a window by itself, or gives up after 200 frames; the item must
    // be complete by then.
    for (int frame = 0; frame < 200 && !Top(); ++frame) Run(1);
    EXPECT_EQ(item.state_, ItemData::STATE_COMPLETE);
}

TEST_F(OfficeTest, NewMarksFadeOnlyAfterTheyWereSeen) {
    const std::vector<Ptr<ItemData>> items = OfferResearch(8);
    ASSERT_EQ(items.size(), 8u);
    Show(OpenLaboratory());
    // Six steps from row 0 reach row 6, so of the eight rows only row 7 is never seen. The marks
    // last as long as the window is open and go when it closes.
    for (int row = 0; row < 6; ++row) Press({Key::Down});
    EXPECT_TRUE(items[0]->new_);
    Press({BACK});
    for (size_t row = 0; row < items.size(); ++row) EXPECT_EQ(items[row]->new_, row == 7) << row;
}

TEST_F(OfficeTest, SettingsTakeEffectAtOnce) {
    const Ref<SubForm> window = Show(OpenSettings());
    Setting(AppData::SYSSAVEI_BGM_LEVEL) = 5;
    // Two steps down lead to the speed, which stays locked: neither the key nor a touch area
    // changes it.
    Press({Key::Down, Key::Down, Key::Left});
    EXPECT_EQ(Saved(AppData::SAVEI_GAME_SPEED), 0) << "not before the first ending";
    EXPECT_FALSE(
        GameView::GetInstance()->GetComponent(GameView::ID_KEYDOWN, GameView::VALUE_GAMESPEED | 1));
    Setting(AppData::SYSSAVEI_OPEN_HIGHSPEED) = 1;
    // Now the speed turns to 1. One row further down the volume goes past its highest level, from
    // 5 round to 0, and the player follows at once.
    Press({Key::Left, Key::Down, Key::Right});
    EXPECT_EQ(Saved(AppData::SAVEI_GAME_SPEED), 1);
    EXPECT_EQ(Setting(AppData::SYSSAVEI_BGM_LEVEL), 0);
    EXPECT_EQ(SoundPlayer::GetInstance()->GetVolume(SoundPlayer::TYPE_BGM), 0);

    Setting(AppData::SYSSAVEI_SCREEN_ORIENTATION) = 0;
    // Tv is needed for a negative value: joining -1 with a plain | would set all bits and wipe out
    // which setting is meant.
    Tap(GameView::ID_KEYDOWN, SubForm::Tv(GameView::VALUE_ORIENTATION, -1));
    EXPECT_EQ(Setting(AppData::SYSSAVEI_SCREEN_ORIENTATION), -1);
    EXPECT_EQ(window->select_, 5);
    Tap(GameView::ID_PLUS, GameView::VALUE_SELECT | 3);
    Press({BACK});
    // The settings in memory are reset and read back, so the 1 below can only come from what
    // closing the window saved.
    game.InitSystemSaveData();
    ASSERT_TRUE(game.LoadSystem());
    EXPECT_EQ(Setting(AppData::SYSSAVEI_BGM_LEVEL), 1);
}

TEST_F(OfficeTest, ASliderFollowsThePointerInAWideWindow) {
    host::Window& window = *host::get().window;
    const int width = window.width(), height = window.height();
    window.resize(852, 480);
    Show(OpenSettings());
    const Ptr<TouchComponent> knob =
        GameView::GetInstance()->GetComponent(GameView::ID_TRACKBAR, GameView::VALUE_BGM_VOLUME);
    ASSERT_TRUE(knob);
    // The middle of the knob is noted before the drag, so both moves are measured from the same
    // point: 100 to the left is past the end and gives 0, and the way back gives 5 again.
    const int x = knob->x + knob->width / 2, y = knob->y + knob->height / 2;
    village.mouse = true;
    village.Down({x, y});
    for (const auto& [to, level] : {std::pair{x - 100, 0}, {x, 5}}) {
        village.Move({to, y});
        EXPECT_EQ(Setting(AppData::SYSSAVEI_BGM_LEVEL), level);
    }
    village.Up();
    Press({BACK});
    // The host window is shared with other tests, so its size is put back.
    window.resize(width, height);
}

TEST_F(OfficeTest, AFailedWriteIsToldAndAllElseGoesOn) {
    // Lives until the end of the test, so both the settings and the score at the ending fail to be
    // written.
    const FullDisk full;
    Show(OpenSettings());
    Press({Key::Up, Key::Up, Key::Left});
    const int level = Setting(AppData::SYSSAVEI_SE_LEVEL);
    Press({BACK});
    EXPECT_TRUE(Says("セーブに失敗しました"));
    Press({SELECT});
    EXPECT_EQ(TopType(), NO_WINDOW);
    // The changed level stays in force although it couldn't be saved.
    EXPECT_EQ(Setting(AppData::SYSSAVEI_SE_LEVEL), level);

    CountThePoints();
    SitThroughStories();
    EXPECT_TRUE(Says("セーブに失敗しました"));
    EXPECT_EQ(game.eventNum_[AppData::EVENT_ED_HIGHSCORE], 2);
    // The failed write must not stop the story: the talk about the score and the last one both
    // still come.
    EXPECT_EQ(game.eventNum_[AppData::EVENT_ED_FIN], 2);
}

TEST_F(OfficeTest, PointsOfAWholeGame) {
    Money() = 100000;
    Saved(AppData::SAVEI_IMPERIAL_LEVEL) = 3;
    Saved(AppData::SAVEI_VISITOR) = 900;
    Saved(AppData::SAVEI_COUNTRY_UNION) = 364;
    game.lordGeneral_->power_ = 0;
    game.lordGeneral_->soldierAddition_ = {250, 100, 50, 0};
    int lords = 10, villagers = 12, researches = 20;
    // Exactly ten lords are won. The player's own lord is skipped before the counter is touched,
    // so it doesn't use up one of them.
    for (LordData& lord : game.lordData_) {
        if (&lord != game.lordGeneral_) lord.state_ = lords-- > 0 ? LordData::STATE_COMPLETE : 0;
    }
    for (Character& chara : game.characters_) {
        if (chara.type_ != Character::TYPE_VILLAGER) continue;
        // Asked before the counter goes down: the first eleven get level 30 and the twelfth, when
        // villagers is 1, gets 15. Those after it get 30 as well but stay outside the village, so
        // counting them would show in the totals.
        chara.level_ = villagers == 1 ? 15 : 30;
        chara.state_ = villagers-- > 0 ? Character::STATE_WAR : Character::STATE_FINDED;
    }
    for (ItemData& item : game.itemData_) {
        if (item.labTimeMax_ != -1) item.state_ = researches-- > 0 ? ItemData::STATE_COMPLETE : 0;
    }
    const ClearPoints score = ClearPoints::Count(game);
    EXPECT_EQ(score.points[ClearPoints::POINT_TOTAL1], 52500);
    EXPECT_EQ(score.points[ClearPoints::POINT_TOTAL2], 146700);

    // Week 0 means no union and no bonus. The others fit a line that falls from 120000 by 100000
    // over 728 weeks: week 1 gives 120000 - 137.36, cut to 119862. From week 728 on it stays at
    // 20000.
    for (const auto& [week, bonus] : {std::pair{0, 0}, {1, 119862}, {728, 20000}, {900, 20000}}) {
        Saved(AppData::SAVEI_COUNTRY_UNION) = week;
        EXPECT_EQ(ClearPoints::Count(game).points[ClearPoints::POINT_COUNTRY_UNION], bonus);
    }
}

TEST_F(OfficeTest, AWarThatBeginsWithTheEndingIsNotLost) {
    const AppEvent leave(AppEventType::Exit, {});
    // Leaving once before the war writes a save to fall back on. The second time a war is waiting,
    // and that save must stay as it was, so the ending is not in it.
    village.screen->ProcessEvent(leave);
    village.screen->AddCommandChangeForm(AppData::FORMID_ACTION);  // a war begins, too
    CountThePoints();
    village.screen->ProcessEvent(leave);
    game.LoadGame(0, true);
    EXPECT_EQ(Saved(AppData::SAVEI_ENDING), 0) << "saved without the war";
}

TEST_F(OfficeTest, OnlyABetterScoreIsKeptAndTheVillagersAreHandedOn) {
    const int64_t total = ClearPoints::Count(game).points[ClearPoints::POINT_TOTAL2];
    // One point above the total must survive, one point below must be replaced by it. Loading the
    // system save before each check makes sure that the better score was written.
    for (const auto& [before, event] : {std::pair{total + 1, AppData::EVENT_ED_LOWSCORE},
                                        {total - 1, AppData::EVENT_ED_HIGHSCORE}}) {
        Best() = before;
        CountThePoints();
        EXPECT_EQ(game.eventNum_[event], 2);
        ASSERT_TRUE(game.LoadSystem());
        EXPECT_EQ(Best(), std::max(before, total));
    }
    game.LoadTakeData();
    // Those handed on are exactly the ones who live in the village, so both sides are compared for
    // each character and not only for the villagers.
    for (const Character& chara : game.characters_) {
        EXPECT_EQ(game.takeCharas_[chara.id_], chara.CheckVillage()) << chara.id_;
    }
    village.screen->ProcessEvent(AppEvent(AppEventType::Exit, {}));  // during the last talk
    game.LoadGame(0, true);
    EXPECT_EQ(Saved(AppData::SAVEI_ENDING), 1) << "the ending begins anew";
}

}  // namespace
}  // namespace vadrin
