// The war on the screen of the running application.
#include "framework/media/image_atlas_manager.h"
#include "framework/media/resource_manager.h"
#include "game/war_screen/corps_gauge.h"
#include "game/war_screen/status_bar.h"
#include "game/war_screen/war_script.h"
#include "tests/game/war_screen/war_screen.h"

namespace vadrin::wars {
namespace {

using host::Key;
using State = Battle::State;

// Tests first the parts of the war's picture by themselves, such as sky, cameras, scenery and
// gauge, and then the whole form through keys, taps and frames. The OnScreen tests mostly set up
// the player with PrepareYear, start the war with Begin and move it on with Frames or RunUntil.
// They read the outcome from the battle behind the form and from the save data, whose settings
// they also change while the war runs. At the end of each the error log must be empty. Rgb drops
// the alpha byte, so that colours compare as three numbers.
Ints Rgb(int32_t argb) { return {argb >> 16 & 255, argb >> 8 & 255, argb & 255}; }

// The plain sky changes in steps: 420 and 1140 still have the red, and a minute later it is day or
// night. The smooth one is about halfway between red and day at 420, as in (255 + 79) / 2 = 167.
TEST(Sky, TurnsFromMorningToNight) {
    const struct {
        int minute;
        bool smooth;
        Ints color;
    } CASES[] = {
        {420, false, {255, 100, 50}}, {421, false, {79, 194, 249}}, {1140, false, {255, 100, 50}},
        {1141, false, {0, 17, 126}},  {420, true, {167, 146, 149}}, {930, true, {79, 194, 249}},
        {1110, true, {255, 100, 50}}, {1290, true, {0, 17, 126}},   {10, true, {0, 17, 126}},
    };
    for (const auto& [minute, smooth, color] : CASES) {
        EXPECT_EQ(Rgb(Sky(minute, smooth).Color()), color) << minute;
    }
}

// At either width the view splits once the targets are more than 120 pixels apart. At 121 the
// first view must stay where the single one was and the second may differ by one pixel only, or
// the picture would jump.
TEST(FieldPicture, TwoCamerasMeltIntoOneWithoutAJump) {
    NewGame();
    for (int width : {240, 426}) {
        Cameras cameras;
        auto views = [&](int apart) {
            cameras.camX_ = 1000;
            cameras.Split(Troops(), 0);
            cameras.SetTarget(SIDE_ENEMY, 1000 + apart);
            cameras.Glide(5);
            return FieldPicture::GetViews(cameras, width, 166, 2400);
        };
        const FieldPicture::Views together = views(120), split = views(121);
        EXPECT_FALSE(together.second);
        ASSERT_TRUE(split.second);
        EXPECT_EQ(split.first.OffsetX(), together.first.OffsetX());
        EXPECT_EQ(split.second->OffsetX(), together.first.OffsetX() - 1);
    }
}

TEST(Scenery, APieceIsTakenOnceAndAMissingOneOnlyLogged) {
    AppData& game = NewGame();
    StageData& stage = *game.stageData_[0];
    auto pieces = [&] {
        ZSortLists lists;
        Scenery(stage, 240).Insert(lists, {500, 0, 240, 166}, Sky(930, true));
        std::vector<std::pair<int, int>> found;
        for (const GameObject& o : lists.GetObjects(Scenery::ZLIST_DAYLIT))
            found.emplace_back(o.frame, o.x);
        // adjacent_find compares only neighbours, so equal pieces have to be brought together
        // first.
        std::ranges::sort(found);
        EXPECT_EQ(std::ranges::adjacent_find(found), found.end());
        return found.size();
    };
    const size_t whole = pieces();
    stage.objects_[2][0][StageData::OBJP_ID] = 999;  // the clouds
    // The number stands both in objects_ and in the rows of referTable_, so both are pointed at an
    // object that does not exist.
    for (Ints& row : stage.referTable_[2]) {
        if (!row.IsNone()) row[StageData::OBJP_ID] = 999;
    }
    EXPECT_EQ(pieces(), whole - 2);
    const std::string log = TestScreen().log();
    EXPECT_NE(log.find("has no object 999"), log.npos);
    // The first and the last find are the same place, so there is one message although two pieces
    // are missing.
    EXPECT_EQ(log.find("has no object 999"), log.rfind("has no object 999"));
}

TEST(CorpsGauge, RunsAfterTheStrength) {
    NewGame();
    Battle battle(PrepareYear(2), 240);
    Corps& corps = battle.GetField().CorpsOf(SIDE_PLAYER, LordData::SOLDIERTYPE_SWORD);
    CorpsGauge gauge(battle, SIDE_PLAYER, LordData::SOLDIERTYPE_SWORD);
    const Layout layout{240, 280, 0};
    corps.Begin(100, 100);
    battle.ChangeState(State::Turn);
    // Animated once before the damage, so that the gauge has the full 100 to run down from.
    gauge.Animate(layout);
    EXPECT_EQ(StatusBar::GetBalance(battle.GetField(), 192), 96);
    battle.ChangeState(State::War);
    corps.Damage(60);
    EXPECT_LT(StatusBar::GetBalance(battle.GetField(), 192), 96);
    std::vector<int> shown;
    for (int frame = 0; frame < 20; ++frame) {
        gauge.Animate(layout);
        shown.push_back(gauge.Shown());
    }
    // Each frame closes a fifth of the gap, rounded down but at least 1. From 100 to 40 the gap is
    // 60, which gives 88; then 48 / 5 = 9 gives 79. The last pixels go one by one, and it rests at
    // 40.
    EXPECT_EQ(shown, (std::vector{88, 79, 72, 66, 61, 57, 54, 52, 50, 48,
                                  47, 46, 45, 44, 43, 42, 41, 40, 40, 40}));
}

struct OnScreen : testing::Test, WarScreen {
    ~OnScreen() override { EXPECT_EQ(ErrorLog(), ""); }

    /// Up to the moment when the first arrows are in the air.
    Battle& BeginVolley() {
        // Year 3 is the first in which PrepareYear gives the player soldiers of a second type.
        Battle& battle = Begin(PrepareYear(3));
        RunUntil([&] { return battle.GetField().shots_.AnyFlying(); });
        return battle;
    }
    int StepsInAFrame() {
        const int before = form.GetBattle().ActingFrame();
        Frames(1);
        return form.GetBattle().ActingFrame() - before;
    }
    void RunToTheVillage() {
        RunUntil([&] { return FormManager::GetInstance()->GetDownForm() == screen; });
    }
};

TEST_F(OnScreen, TheSkyOfTheHourIsSeenOnEveryOpenField) {
    constexpr int BAMBOO_PATH = 4, DEEP_WOOD = 7, LETTER_VAULT = 14;
    LordData& lord = PrepareYear(2);
    Save(AppData::SAVEI_QUALITY) = AppData::QUALITY_LOW;
    blind = false;
    for (const StageData& stage : game.stageData_) {
        if (stage.id_ == BAMBOO_PATH || stage.id_ == DEEP_WOOD || stage.id_ == LETTER_VAULT)
            continue;
        lord.field_ = stage.id_;
        Battle battle(lord, 240);
        const FieldPicture field(battle, 240);
        // The time shown only catches up as AgeEffects is called, so the loop ages the battle
        // until 1141. That is the first minute of night in the plain sky, whose exact colour is
        // counted below.
        const_cast<WarClock&>(battle.Clock()).SetWarTime(3);
        while (battle.Clock().ShowDate() < 1141) battle.AgeEffects();
        Frames(1);  // of the village, with every picture's pass
        const Picture picture = Paint([&](Graphics& g) { field.Draw(g); });
        const auto night = std::ranges::count_if(
            picture.pixels, [](host::Pixel p) { return p.r == 0 && p.g == 17 && p.b == 126; });
        EXPECT_GT(night, 300) << stage.id_;
    }
}

TEST_F(OnScreen, TheWarStandsStillUnderTheCorpsPanel) {
    const Battle& battle = BeginVolley();
    const int step = battle.ActingFrame();
    int& target = Save(AppData::SAVEI_BOW_TARGET);
    Press(Key::ShiftLeft);
    Frames(3);
    // The choice runs in a ring: left leads to 4, and right from there to 0.
    Press(Key::Left);
    EXPECT_EQ(target, 4);
    Press(Key::Right);
    EXPECT_EQ(target, 0);
    Press(Key::Down);
    Press(Key::Left);
    // The value packs two numbers, the first above the low eight bits: 5 << 8 | 0 is 1280.
    EXPECT_EQ(int32_t{form.GetTouchValue(GameView::VALUE_CORPSINFO, 0)}, 5 << 8 | 0);

    // The panel is 150 high and centred in the field, but its top is kept at 0 or below that edge:
    // a field of 166 gives 8, one of 140 gives 0.
    const int top = std::max(0, (Layout::Now().FieldHeight() - 150) / 2);
    Tap({214, top + 137});  // the right arrow
    EXPECT_EQ(target, 1);
    Tap({110, top + 52});
    EXPECT_EQ(int32_t{form.GetTouchValue(GameView::VALUE_CORPSINFO, 0)}, 1 << 8 | 2);

    Press(Key::Return);
    // The frame after the closing key still takes no step; the war goes on with the next one.
    Frames(1);
    EXPECT_EQ(battle.ActingFrame(), step);
    EXPECT_EQ(StepsInAFrame(), 1);
}

TEST_F(OnScreen, SpeedAndFrameRateDecideTheStepsOfAFrame) {
    BeginVolley();
    EXPECT_EQ(StepsInAFrame(), 1);
    Save(AppData::SAVEI_GAME_SPEED) = 1;
    EXPECT_EQ(StepsInAFrame(), 2);
    Save(AppData::SAVEI_GAME_SPEED) = 0;
    Save(AppData::SAVEI_FRAME_SKIP) = FormManager::FRAMESKIP_ON;
    // A frame has to pass before the new rate is in force. At 9 frames a second each frame then
    // takes two steps.
    Frames(1);
    ASSERT_EQ(FormManager::GetInstance()->GetTargetFps(), 9);
    EXPECT_EQ(StepsInAFrame(), 2);
    Press(Key::M);
    EXPECT_EQ(StepsInAFrame(), 0);
}

TEST_F(OnScreen, AWarGoesAsItDoesWithoutAScreen) {
    LordData& lord = PrepareYear(2);
    lord.execsScript_ = Ints2(0);
    game.characters_[FIRST_VILLAGER]->skill_ = WAR_CRY;  // its show waits for effects
    // Both wars start from the same seed, so a random number drawn for the screen alone would show
    // as a difference between the logs.
    AppData::Randomize(7);
    const Battle& shown = Begin(lord);
    std::string log, expected;
    for (int frame = 0; shown.GetState() != State::Result; ++frame) {
        log += Describe(shown);
        // Every tenth frame is a full one, the others only update the form. The cast to void lets
        // both arms of the choice have one type.
        frame % 10 == 0 ? Frames(1) : void(form.Update());
    }
    AppData::Randomize(7);
    Battle alone(lord, Layout::Now().width);
    alone.Step();  // as in the frame in which the fade ended
    // FightUntil asks before each step, so a line is written at the same point as in the loop
    // above, and none for the Result.
    FightUntil(alone, [&] {
        if (alone.GetState() == State::Result) return true;
        expected += Describe(alone);
        return false;
    });
    EXPECT_EQ(log, expected);
}

TEST_F(OnScreen, ATapSkipsTheReadinessAndADragDoesNot) {
    const Battle& battle = Begin(PrepareYear(2));
    Down({100, 50});
    // Five pixels between Down and Up are enough to make it a drag.
    Move({100, 55});
    Up();
    Frames(1);
    EXPECT_FALSE(battle.IsSkipped());
    Tap({100, 50});
    EXPECT_TRUE(battle.IsSkipped());

    surface::Zoom& zoom = form.GetPicture().GetZoom();
    // Pinching rests at 100, so a pinch of 10 changes nothing there. The next two would go past
    // the limits and stop at 200 and 60.
    for (const auto& [by, scale] : {std::pair{10, 100}, {120, 200}, {-300, 60}}) {
        zoom.Pinch(by);
        EXPECT_EQ(zoom.Get(), scale);
    }
    TouchEvent notch;
    notch.pinch = 10;
    zoom.Set(100);
    zoom.Follow(notch);
    EXPECT_EQ(zoom.Get(), 110) << "the wheel has no resting place";
}

TEST_F(OnScreen, ARetreatIsADefeatAndLeavesNothingOfTheWar) {
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    BeginVolley();
    // The page is noted while the war's pictures are loaded, to ask afterwards whether it was
    // released.
    const int page = game.resBattle_->img[15]->GetImageAtlasId();
    ASSERT_TRUE(atlases.GetAtlas(page));
    Press(Key::M);
    Frames(5);
    Press(Key::Up);
    Press(Key::Return);
    Frames(5);
    Press(Key::Return);
    Frames(5);
    ASSERT_FALSE(form.CanRetire());
    RunUntil([&] { return form.GetBattle().IsSettled(); });
    EXPECT_EQ(game.warResult_, RESULT_DEFEAT);
    EXPECT_EQ(screen->initState_, GameForm::STATE_WORLD);
    RunToTheVillage();
    EXPECT_THROW(form.GetBattle(), NullReferenceException);
    EXPECT_FALSE(atlases.GetAtlas(page));
    // With no battle left, the form must still draw without throwing.
    Paint([&](Graphics& g) { form.Draw(g); });
}

TEST_F(OnScreen, WhoeverLeavesAsSoonAsHeHasWonKeepsTheVictory) {
    // A copy and not a reference, because LoadGame below puts the saved values in its place.
    const int level = Save(AppData::SAVEI_IMPERIAL_LEVEL);
    // Called for the player's strength only; the war is fought against COURT, not against the lord
    // it returns.
    PrepareYear(12);
    const Battle& battle = Begin(*game.lordData_[COURT]);
    RunUntil([&] { return battle.GetField().IsDecided(); });
    ASSERT_EQ(battle.GetState(), State::War) << "no banner yet";
    // The field is decided but the battle is still in State::War. The victory has to be saved by
    // the time LoadGame reads the game back.
    form.ProcessEvent(AppEvent(AppEventType::Exit, {}));
    game.LoadGame(0, true);
    game.frmGame_ = MakeRef<GameForm>();
    game.frmGame_->Init();
    EXPECT_EQ(Save(AppData::SAVEI_IMPERIAL_LEVEL), level + 1);
    EXPECT_GT(Save(AppData::SAVEI_IMPERIAL_CLOSE), 0) << "the drill ground rests";
}

// Each call goes on with the same script, which keeps what is left of the wait. A wait of 3 is
// over in the third call, whereas a Fighter's lets the next command run only in the fourth frame.
TEST_F(OnScreen, AScriptWaitsAndThenGoesOn) {
    const Battle& battle = Begin(PrepareYear(2));
    WarScript script;
    script.AddCommandWait(3);
    script.AddCommandState(State::Turn);
    for (State expected : {State::Ready, State::Ready, State::Turn}) {
        form.Script(script);
        EXPECT_EQ(battle.GetState(), expected);
    }
}

}  // namespace
}  // namespace vadrin::wars
