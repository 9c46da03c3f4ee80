// The view and the pad in the running game: where they lie, what a screen registers, what touches do.
#include <gtest/gtest.h>

#include "framework/core/config.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "game/state/app/form_manager.h"
#include "game/state/app/screens.h"
#include "game/surface/game_pad.h"
#include "game/surface/game_view.h"
#include "game/surface/surface_manager.h"
#include "game/surface/touch_effect.h"
#include "host/desktop/machine.h"
#include "host/desktop/window.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

/// A screen whose values are what touches have written.
class Screen : public FormBase, public GameScreen {
public:
    explicit Screen(int id = AppData::FORMID_GAME) : FormBase(id) {}
    void Draw(Graphics& g) override {
        // Between tests and paints the function may be unset, and calling an empty std::function
        // throws.
        if (onDraw) onDraw(g);
    }
    bool Update() override {
        Canvas& canvas = *Canvas::GetInstance();
        // Key ids are the bit numbers of the canvas keys. The loop ends at 30, as bit 31 is the
        // sign of an int.
        for (int id = 0; id < 31; ++id) {
            if (canvas.CheckKeyPulse(1 << id)) pressed.push_back(id);
        }
        return true;
    }
    // Reading a type that was never written creates it with 0, so tests can't tell "not written"
    // from "0 written" by the value alone.
    TouchValue GetTouchValue(int32_t type, int32_t) override { return values[type]; }
    void SetTouchValue(int32_t type, int32_t value) override { values[type] = value; }

    std::function<void(Graphics& g)> onDraw;
    // Touches write here and the next paint may read it again, so a test's onDraw can show sliders
    // and lists that react.
    std::map<int32_t, int32_t> values;
    std::vector<int> pressed;  // ids of keys
};

class SurfaceTest : public testing::Test {
protected:
    // The order matters: the window gets its size and frmBoot_ the test's screen before
    // RunningGame is created.
    SurfaceTest() : game(NewGame()) {
        // The static makes Setup run once for all tests of the process; the comma operator only
        // supplies a value to initialize it with.
        static const bool surfaces = (SurfaceManager::Setup(), true);
        EXPECT_TRUE(surfaces);
        Resize(240, 280);
        game.frmBoot_ = screen;
        running.emplace();
        for (int i = 0; i < 12; ++i) running->Frame();  // before, fingers don't count
    }
    // The window is shared by all tests, so each one hands it back in the size it started with.
    ~SurfaceTest() override { Resize(240, 280); }

    void Resize(int width, int height) { TestScreen().machine().window->resize(width, height); }

    // A finger, in units of the view; a frame each.
    void Down(int x, int y) { Input().down(0, At(x, y)), running->Frame(); }
    void Move(int x, int y) { Input().move(0, At(x, y)), running->Frame(); }
    void Up() { Input().up(0), running->Frame(); }
    // The two frames after the release give the key pulse time to reach the screen's Update before
    // a test looks.
    void Tap(int x, int y) {
        Down(x, y);
        Up();
        running->Frame();
        running->Frame();
    }
    host::InputState& Input() { return TestScreen().machine().input; }
    // Turns units of the view, counted from its top, into window pixels, counted from the bottom.
    // The half unit aims at the middle of a unit. In a window of 240x280 with the view at 0, 0 and
    // a scale of 1, unit (100, 90) becomes (100.5, 189.5).
    host::Vec2 At(int x, int y) {
        const float s = view.GetScaleRatio() / 100;
        return {static_cast<float>(view.GetX()) + s * (static_cast<float>(x) + 0.5f),
                static_cast<float>(TestScreen().machine().window->height() - view.GetY()) -
                    s * (static_cast<float>(y) + 0.5f)};
    }

    /// What the screen gets when it registers this in a paint.
    template <class Register>
    std::array<int, 4> Registered(Register add) {
        // The component exists only once a paint has registered it, so a whole frame runs before
        // its fields are read. They are read after the paint and not inside it, because a later
        // neighbour can still change them.
        TouchComponent* component = nullptr;
        screen->onDraw = [&](Graphics& g) { component = add(g); };
        running->Frame();
        // The function refers to locals of this call and must not be left for a later frame.
        screen->onDraw = nullptr;
        return {component->x, component->y, component->width, component->height};
    }

    AppData& game;
    GameView& view = *GameView::GetInstance();
    GamePad& pad = *GamePad::GetInstance();
    const Ref<Screen> screen = MakeRef<Screen>();
    // Optional, so that the constructor can start it when everything else is ready. Declared last,
    // it is destroyed first, while the screen still exists.
    std::optional<RunningGame> running;
};

using Area = std::array<int, 4>;

TEST_F(SurfaceTest, FitsEveryWindow) {
    struct Case {
        int width, height, choice;  // -1: no system save
        int mode, ratio;
        Area view;
        int keys;  // height of the band below the view
    };
    // The ratio is the smaller side of the view divided by 240, in percent: for 1000x1100 the view
    // is 1000x950, and 950 / 240 gives 395. Choice 0 brings the full pad only where the window is
    // tall enough; a lower window falls back to the plain pad, and the wide one lays the pad over
    // the view, with no band left.
    for (const Case& c : {Case{1080, 1920, 0, GamePad::MODE_FULL, 450, {0, 0, 1080, 1380}, 540},
                          Case{1080, 1920, 1, GamePad::MODE_PLAIN, 450, {0, 0, 1080, 1701}, 219},
                          Case{1080, 1920, -1, GamePad::MODE_PLAIN, 450, {0, 0, 1080, 1701}, 219},
                          Case{1920, 1080, 0, GamePad::MODE_OVERLAP, 450, {0, 0, 1920, 1080}, 0},
                          Case{1080, 1250, 0, GamePad::MODE_PLAIN, 450, {0, 0, 1080, 1080}, 170},
                          Case{1000, 1100, 0, GamePad::MODE_PLAIN, 395, {0, 0, 1000, 950}, 150},
                          Case{1280, 1024, 0, GamePad::MODE_PLAIN, 362, {0, 0, 1280, 871}, 153},
                          Case{240, 280, 0, GamePad::MODE_PLAIN, 100, {0, 0, 240, 240}, 40}}) {
        Resize(c.width, c.height);
        // The reference keeps the save alive while the game has none for one frame. It is put back
        // before the next case, which writes to it.
        const Ref<Property> save = game.sysSave_;
        if (c.choice < 0) game.sysSave_ = nullptr;
        else game.sysSave_->ints[AppData::SYSSAVEI_PADMODE] = c.choice;
        running->Frame();
        game.sysSave_ = save;
        const std::string name = std::to_string(c.width) + "x" + std::to_string(c.height);
        EXPECT_EQ(pad.GetMode(), c.mode) << name;
        EXPECT_EQ(static_cast<int>(view.GetScaleRatio()), c.ratio) << name;
        EXPECT_EQ((Area{view.GetX(), view.GetY(), view.GetWidth(), view.GetHeight()}), c.view)
            << name;
        EXPECT_EQ(c.height - view.GetY() - view.GetHeight(), c.keys) << name;
    }
}

// Pulled to any size while it runs, the window is covered, touches hit, and between the keys there is room for a bar.
TEST_F(SurfaceTest, LeavesNoGap) {
    // One unit more than the view is painted white, as the size in whole units may leave a
    // fraction at the edges. Any black pixel is then a place that nothing has painted.
    screen->onDraw = [this](Graphics& g) {
        g.FillRect(0, 0, static_cast<float>(view.GetGameWidth() + 1),
                   static_cast<float>(view.GetGameHeight() + 1), Graphics::WHITE);
        GameView::AddTouch(g, GameView::ID_KEYCLICK, 100, 220, 40, 20, GameView::KEYID_5);
    };
    // The sizes are odd on purpose, to bring rounding to light, and the first one returns at the
    // end to show that the way back works, too.
    for (const auto& [width, height] : std::vector<std::pair<int, int>>{{240, 280},
                                                                        {241, 283},
                                                                        {333, 777},
                                                                        {700, 701},
                                                                        {641, 640},
                                                                        {1000, 1187},
                                                                        {1280, 1024},
                                                                        {1919, 1079},
                                                                        {1920, 1080},
                                                                        {240, 280}}) {
        const std::string name = std::to_string(width) + "x" + std::to_string(height);
        Resize(width, height);
        // Two frames, so that the picture examined was painted after the new size took effect.
        running->Frame();
        running->Frame();
        const Picture picture = TestScreen().picture();
        EXPECT_EQ(std::count_if(picture.pixels.begin(), picture.pixels.end(),
                                [](host::Pixel p) { return p.r + p.g + p.b == 0; }),
                  0)
            << name << " shows what lies behind everything";
        // Between the two soft keys the original width of 240 units has to stay free.
        EXPECT_GE(view.GetGameWidth() - 2 * GameView::GetSideSoftWidth(), 240) << name;
        screen->pressed.clear();
        // This is near the left edge and in the last row of the registered area, where an error in
        // the conversion of places would miss it.
        Tap(101, 239);
        EXPECT_EQ(screen->pressed, std::vector{GameView::KEYID_5}) << name;
    }
}

TEST_F(SurfaceTest, TheFullPadPressesKeys) {
    Resize(480, 854);
    game.sysSave_->ints[AppData::SYSSAVEI_PADMODE] = GamePad::MODE_FULL;
    screen->SetSoftLabel("", "戻る");
    for (int i = 0; i < 3; ++i) running->Frame();
    // Pixels from the top of the window to the band: 614. The pad's units are then counted from
    // there, so unit (160, 20) is the window point (240, 210), as window points count from the
    // bottom.
    const int top = 854 - 240;  // the band is 160 units of 1.5 pixels high
    auto at = [&](int x, int y) {
        return host::Vec2{1.5f * static_cast<float>(x),
                          854 - static_cast<float>(top) - 1.5f * static_cast<float>(y)};
    };
    auto press = [&](int x, int y, int frames) {
        Input().down(0, at(x, y));
        for (int i = 0; i < frames; ++i) running->Frame();
        Input().up(0);
        for (int i = 0; i < 3; ++i) running->Frame();
        // Returns the pressed keys and empties the list in one step, so each press is judged by
        // itself.
        return std::exchange(screen->pressed, {});
    };
    EXPECT_EQ(press(160, 20, 3), std::vector{GameView::KEYID_UP});
    EXPECT_EQ(press(160, 80, 3), std::vector{GameView::KEYID_SELECT});
    EXPECT_EQ(press(280, 25, 1), std::vector{GameView::KEYID_SOFT2});
    EXPECT_EQ(press(40, 25, 1), std::vector<int>{});  // without a label

    Canvas& canvas = *Canvas::GetInstance();
    Input().down(0, at(100, 80));
    // Held this long, the key must still count as down. Sliding off it releases it even though the
    // finger stays on the glass.
    for (int i = 0; i < 20; ++i) running->Frame();
    EXPECT_TRUE(canvas.CheckKeyState(Canvas::KEY_LEFT));
    Input().move(0, at(300, 80));  // off the key
    for (int i = 0; i < 3; ++i) running->Frame();
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_LEFT));
    Input().up(0);
    running->Frame();

    press(40, 150, 1);  // the small key at the lower left
    EXPECT_EQ(pad.GetMode(), GamePad::MODE_PLAIN);
    // The choice has to reach the system save as well, from which the pad takes its mode.
    EXPECT_EQ(game.sysSave_->ints[AppData::SYSSAVEI_PADMODE], GamePad::MODE_PLAIN);
}

TEST_F(SurfaceTest, TheDevelopersKeysDoTheirJobs) {
    auto frames = [&](int count) {
        for (int i = 0; i < count; ++i) running->Frame();
    };
    // Looks the key up anew for each touch, since switches move or remove keys, and presses its
    // middle. ASSERT_TRUE leaves only this lambda, so the test still gets to its end, where DEBUG
    // is reset.
    auto hold = [&](int id, int32_t key = 0, int count = 2) {
        const Ptr<TouchComponent> area = pad.GetComponent(id, key);
        ASSERT_TRUE(area) << id;
        const float scale = pad.GetScaleRatio() / 100;
        Input().down(0, {scale * static_cast<float>(area->x + area->width / 2),
                         480 - scale * static_cast<float>(area->y + area->height / 2)});
        frames(count);
    };
    auto tap = [&](int id, int32_t key = 0) { hold(id, key), Up(), frames(2); };
    const Canvas& canvas = *Canvas::GetInstance();
    Resize(240, 480);
    frames(2);
    EXPECT_FALSE(pad.GetComponent(GamePad::ID_DEBUG, Canvas::KEY_0));
    // This is a global setting. It and the option page must be put back at the end, or later tests
    // would see the developers' keys.
    Config::DEBUG = true;
    frames(2);

    tap(GamePad::ID_DEBUG, Canvas::KEY_0);
    EXPECT_EQ(screen->pressed, std::vector{GameView::KEYID_0});
    // The key is released behind the finger's back and must come down again while the finger rests
    // on it. After the finger is lifted, no key may stay behind.
    auto expectHeld = [&](int id, int32_t key) {
        hold(id, key);
        Canvas::GetInstance()->KeyUp(key);  // as a window does when it opens
        frames(3);
        EXPECT_TRUE(canvas.GetKeypadState() & key);
        Up(), frames(3);
        EXPECT_EQ(canvas.GetKeypadState(), 0);
    };
    expectHeld(GamePad::ID_SKIP, Canvas::KEY_4);
    expectHeld(GamePad::ID_SLOW, Canvas::KEY_ASTERISK);

    const int height = view.GetGameHeight();
    // Each switch is tapped twice, once on and once off, so the state before the loop returns.
    // With the layout switched on, the view is as high as the whole viewport.
    for (const bool on : {true, false}) {
        tap(GamePad::ID_HITTEST);
        EXPECT_EQ(pad.visibleTouchRange_, on);
        tap(GamePad::ID_LAYOUT);
        EXPECT_EQ(view.GetGameHeight(), on ? IApplication::GetViewport()[1] : height);
    }
    for (const bool on : {true, false}) {
        tap(GamePad::ID_HIDE);
        // The option key disappears with the others, but the hiding key must stay reachable, as
        // the second tap uses it to bring them back.
        EXPECT_EQ(!pad.GetComponent(GamePad::ID_OPTION, 0), on);
    }
    tap(GamePad::ID_OPTION);
    for (const bool on : {true, false}) {
        tap(GamePad::ID_PAUSE);
        EXPECT_EQ(FormManager::GetInstance()->IsPause(), on);
    }
    tap(GamePad::ID_PAD_ON);
    expectHeld(GamePad::ID_DIALOG, Canvas::KEY_6);
    for (const bool on : {true, false}) {  // a second on the switch
        // The long touch takes away the debug keys, not the pad: the mode remains MODE_FULL in
        // both rounds.
        hold(GamePad::ID_PAD_OFF, 0, 25), Up(), frames(2);
        EXPECT_EQ(pad.GetMode(), GamePad::MODE_FULL);
        EXPECT_EQ(!pad.GetComponent(GamePad::ID_DEBUG, Canvas::KEY_0), on);
    }
    pad.SetOptionPage(0);
    Config::DEBUG = false;
}

TEST_F(SurfaceTest, RipplesLastAMoment) {
    TouchEffectManager& effects = *TouchEffectManager::GetInstance();
    // The manager is shared, and earlier tests may have left effects from their taps.
    effects.Clear();
    GameView::AddEffect(TouchEffect::PICTURE, 100, 100, GameView::TEX_PLUS_L, nullptr).vx_ = 10;
    effects.AddEffect(&pad, TouchEffect::PICTURE, 0, 0, nullptr);
    EXPECT_EQ(effects.GetEffectsNum(), 2);
    // Effects belong to a surface. Removing the pad takes only the second one away and leaves that
    // of the view.
    effects.RemoveSurface(&pad);
    // The count is checked before each frame, so the effect is known to live through seven frames.
    // Two more run before the last check, and by then it must be gone.
    for (int frame = 0; frame < 8; ++frame) {
        EXPECT_EQ(effects.GetEffectsNum(), 1) << frame;
        running->Frame();
    }
    running->Frame();
    EXPECT_EQ(effects.GetEffectsNum(), 0);
}

TEST_F(SurfaceTest, FiguresOfTheMapGrowAboutTheirPoint) {
    struct Square final : MapFigure {
        // Only step 0 has a place; an empty answer at the next step means that the figure is no
        // longer shown.
        std::optional<Place> Locate(int step) override {
            if (step > 0) return std::nullopt;
            return Place{2, 50, 50, 1, 0};
        }
        void Draw(Graphics& g) override { g.FillRect(45, 45, 10, 10, Graphics::RED); }
    };
    Resize(480, 854);
    running->Frame();
    GameView::AddEffect(TouchEffect::PERSON, 0, 0, -1, nullptr).figure_ =
        std::make_shared<Square>();
    // The window is 480 wide and the view 240, so one unit is two pixels.
    auto red = [](int x, int y) { return TestScreen().picture().at(2 * x, 2 * y).r; };
    running->Frame();  // painted before the clock moves on
    // The square reaches from 45 to 55 and is drawn at twice its size about (50, 50), so from 40
    // to 60: 41 and 58 lie inside, 61 outside. A red of about 128 is half of the full 255.
    EXPECT_NEAR(red(41, 41), 128, 2);
    EXPECT_NEAR(red(58, 58), 128, 2);
    EXPECT_EQ(red(61, 50), 0);
    // With this frame the step has moved on and Locate gives nothing, so the figure vanishes.
    running->Frame();
    EXPECT_EQ(red(50, 50), 0);
}

TEST_F(SurfaceTest, TouchesPressKeysOrWriteValues) {
    const int select = GameView::VALUE_SELECT;
    struct Case {
        int id, value;
        int32_t key;  // of the option, 0: none
        std::vector<int> pressed;
        int selected;
    };
    // The value carries its type in the upper part: select | 7 writes 7 to VALUE_SELECT, while a
    // plain number is the key to press. A key in the option takes the place of the usual one. The
    // camera area is registered with a value but neither presses nor writes on a tap.
    for (const Case& c : std::vector<Case>{
             {GameView::ID_KEYCLICK, 0, 0, {GameView::KEYID_SELECT}, 0},
             {GameView::ID_KEYCLICK, GameView::KEYID_SOFT2, 0, {GameView::KEYID_SOFT2}, 0},
             {GameView::ID_KEYCLICK, 0, Canvas::KEY_SOFT1, {GameView::KEYID_SOFT1}, 0},
             {GameView::ID_KEYCLICK, select | 7, 0, {}, 7},
             {GameView::ID_DLGPAGE, 0, 0, {GameView::KEYID_0}, 0},
             {GameView::ID_DLGCMD, select | 2, 0, {GameView::KEYID_SELECT}, 2},
             {GameView::ID_LIST, select | 3, Canvas::KEY_5, {GameView::KEYID_5}, 3},
             {GameView::ID_KEYPRESS, GameView::KEYID_5, 0, {}, 0},  // held without a pulse
             {GameView::ID_ARROWPRESS_L, select | 4, 0, {GameView::KEYID_LEFT}, 4},
             {GameView::ID_OVER, select | 5, 0, {}, 5},
             {GameView::ID_CAMERA, select | 6, 0, {}, 0},
         }) {
        screen->values.clear();
        screen->pressed.clear();
        screen->onDraw = [&c](Graphics& g) {
            TouchOption* option = TouchOption::Create();
            if (c.key) option->Keys(c.key);
            GameView::AddTouch(g, c.id, 100, 100, 40, 20, c.value, option);
        };
        running->Frame();
        Tap(120, 110);
        EXPECT_EQ(screen->pressed, c.pressed) << c.id;
        EXPECT_EQ(screen->values[select], c.selected) << c.id;
        // Whatever was pressed must be released again, even by the area that holds its key down
        // without a pulse.
        EXPECT_EQ(Canvas::GetInstance()->GetKeypadState(), 0) << c.id;
    }
}

TEST_F(SurfaceTest, FiveSecondsOnTheWebKeyOpenTheSupportScreen) {
    struct Title : Screen {
        Title() : Screen(AppData::FORMID_TITLE) {}
    };
    const Ref<FormBase> support = MakeRef<Screen>();
    // Replaces the function that makes the support screen, so the test can recognize its own. It
    // refers to a local and is therefore removed at the end. A null error means that a person
    // opened the screen and no exception led there.
    Screens::Get().support = [&support](const std::exception* error) {
        EXPECT_EQ(error, nullptr);
        return support;
    };
    FormManager& forms = *FormManager::GetInstance();
    // The screen has to be a title, with a label on its left key.
    forms.ChangeCurrentForm(MakeRef<Title>());
    forms.GetTopForm()->SetSoftLabel("Site", "");
    for (int i = 0; i < 4; ++i) running->Frame();
    Input().down(0, {20, 20});  // the key at the lower left
    // Five seconds are about 100 frames here: after 99 the screen must not be open yet, and after
    // 104 it must be.
    for (int i = 0; i < 99; ++i) running->Frame();
    EXPECT_FALSE(AppData::IsTopForm(support.Get()));
    for (int i = 0; i < 5; ++i) running->Frame();
    EXPECT_TRUE(AppData::IsTopForm(support.Get()));
    Input().up(0);
    running->Frame();
    Screens::Get().support = nullptr;
}

TEST(Pad, DividesItsWidth) {
    struct Case {
        int index, max;
        float left, right, centre;
    };
    // The width from 5 to 235 is cut into parts of 57.5, with edges rounded down: index 1 reaches
    // from 62.5, so 62, to 120, with its centre at 91. An index beyond the last part is held to
    // it: 9 of 4 gives the fourth part, and 3 of 1 the whole width.
    for (const Case& c : {Case{1, 4, 62, 120, 91}, Case{2, 4, 120, 177, 148.5f},
                          Case{9, 4, 177, 235, 206}, Case{3, 1, 5, 235, 120}}) {
        const GamePad::Area area = GamePad::GetDivisionArea(5, 235, 0, c.index, c.max);
        EXPECT_EQ((std::array{area.left, area.right, area.centre}),
                  (std::array{c.left, c.right, c.centre}))
            << c.index;
    }
}

TEST_F(SurfaceTest, RectanglesGetMarginsAndShareThem) {
    // A list row is stretched over the full width of 240 and gets 10 units above and below, so 12
    // units of height become 32.
    EXPECT_EQ(Registered([](Graphics& g) {
                  return GameView::AddTouch(g, GameView::ID_LIST, 10, 50, 100, 12);
              }),
              (Area{0, 40, 240, 32}));
    TouchComponent* left = nullptr;
    // Alone, each would get 16 units at the sides and 8 above and below. The gap from 80 to 90 is
    // too narrow for that and is split at 85, where the left area ends and the right one begins.
    EXPECT_EQ(Registered([&left](Graphics& g) {
                  left = GameView::AddTouch(g, GameView::ID_DLGSEL, 20, 100, 60, 16);
                  return GameView::AddTouch(g, GameView::ID_DLGSEL, 90, 100, 60, 16, 1);
              }),
              (Area{85, 92, 81, 32}));
    // Checked after the paint, because the left area loses part of its margin only when its
    // neighbour is registered.
    EXPECT_EQ((Area{left->x, left->y, left->width, left->height}), (Area{4, 92, 81, 32}));

    // The same place on the screen, though the window is drawn smaller, and the margins with it
    EXPECT_EQ(Registered([](Graphics& g) {
                  // At half size the rectangle lies at (20, 20) and measures 50x10. Its margins
                  // are halved to 8 and 4, which gives 12, 16, 66 and 18.
                  g.Scale(50);
                  g.SetOrigin(20, 0);
                  auto component = GameView::AddTouch(g, GameView::ID_DLGSEL, 20, 40, 100, 20);
                  // The view goes on painting with the same Graphics, so scale and origin are
                  // restored.
                  g.Scale(100);
                  g.SetOrigin(0, 0);
                  return component;
              }),
              (Area{12, 16, 66, 18}));
}

TEST_F(SurfaceTest, ASliderFollowsTheFingerFromItsKnob) {
    const int volume = GameView::VALUE_BGM_VOLUME;
    screen->values[volume] = 5;
    screen->onDraw = [=](Graphics& g) {
        GameView::AddTouch(g, GameView::ID_TRACKBAR, 60, 100, 120, 20, volume,
                           TouchOption::Drag(60, 100, 120, 20, 6, 1));
    };
    running->Frame();
    Tap(70, 110);  // beside the knob
    EXPECT_EQ(screen->values[volume], 5);
    Down(178, 110);
    Move(130, 110);
    // 110 is 50 units into the track, in the third of the six steps, hence 2. The height no longer
    // matters once the knob is held, and a finger left of the track gives 0.
    Move(110, 200);  // the finger may leave the track
    running->Frame();
    EXPECT_EQ(screen->values[volume], 2);
    Move(0, 200);
    running->Frame();
    EXPECT_EQ(screen->values[volume], 0);
    Up();
}

// Beside the open sub-menu another item of the main menu closes it and is selected; the same one does nothing.
TEST_F(SurfaceTest, TheMainMenuStaysInReach) {
    // One class plays both menus; the flag tells the main menu from the sub-menu opened over it.
    struct Menu : Screen {
        explicit Menu(bool main) : Screen(AppData::FORMID_SUB), isMain(main) {}
        bool IsMenu() const override { return true; }
        bool IsMainMenu() const override { return isMain; }
        bool Update() override {
            FormManager::GetInstance()->DrawAllForms();  // as menus do
            return Screen::Update();
        }
        const bool isMain;
    };
    const int select = GameView::VALUE_SELECT;
    const Ref<Menu> mainMenu = MakeRef<Menu>(true), subMenu = MakeRef<Menu>(false);
    mainMenu->onDraw = [=](Graphics& g) {
        // The items lie at 60, 90 and 120 and carry the values 0, 1 and 2.
        for (int i = 0; i < 3; ++i)
            GameView::AddTouch(g, GameView::ID_MAINMENU, 20, 60 + 30 * i, 60, 20, select | i);
    };
    subMenu->onDraw = [=](Graphics& g) {
        GameView::AddTouch(g, GameView::ID_SUBMENU, 120, 60, 60, 20, select | 1);
    };
    screen->Push(mainMenu);
    running->Frame();
    // The sub-menu is pushed onto the main menu, so closing it brings the main menu back to the
    // top.
    mainMenu->Push(subMenu);
    for (int i = 0; i < 4; ++i) running->Frame();
    // This is item 0, which counts as the selected one, since the main menu's value has never been
    // written and reads as 0.
    Tap(40, 70);
    EXPECT_TRUE(AppData::IsTopForm(subMenu.Get()));
    Tap(40, 130);
    EXPECT_TRUE(AppData::IsTopForm(mainMenu.Get()));
    EXPECT_EQ(mainMenu->values[select], 2);
    // The tap selects the item, but no key may reach the main menu with it.
    EXPECT_TRUE(mainMenu->pressed.empty());
}

// Ten rows of 20 units, four of them visible, with their scroll bar.
class ListTest : public SurfaceTest {
protected:
    ListTest() {
        screen->onDraw = [this](Graphics& g) {
            // The paint starts from the scroll value that touches have written, so each row's
            // value is the first visible row plus its place. This closes the circle from touch to
            // value to picture.
            const int first = screen->values[GameView::VALUE_SCROLL];
            for (int i = 0; i < 4; ++i) {
                GameView::AddTouch(g, GameView::ID_SLIST, 40, 60 + 20 * i, 150, 20,
                                   GameView::VALUE_SELECT | (first + i),
                                   TouchOption::Create(TouchOption::FLAG_MARKER));
            }
            // The bar is told the number of rows, the number visible and which value holds the
            // selection, so that it can move both values together.
            GameView::AddTouch(g, GameView::ID_VSCROLLBAR, 200, 60, 3, 84, GameView::VALUE_SCROLL,
                               TouchOption::Create({10, 4, GameView::VALUE_SELECT}));
        };
        running->Frame();
    }
    int Selected() { return screen->values[GameView::VALUE_SELECT]; }
    int First() { return screen->values[GameView::VALUE_SCROLL]; }
};

TEST_F(ListTest, FollowsTheThumb) {
    Down(201, 70);
    Move(201, 90);
    // Far below the bar the list stops at 6, as 10 rows less 4 visible ones leave no later start.
    // The selection moves along, because row 0 is out of sight.
    Move(201, 230);
    running->Frame();
    EXPECT_EQ(First(), 6);  // with the ninth row asked for
    EXPECT_EQ(Selected(), 6);
    Move(170, 0);  // the finger may leave the bar
    running->Frame();
    EXPECT_EQ(First(), 0);
    Up();
    running->Frame();
    EXPECT_TRUE(screen->pressed.empty());
}

TEST_F(ListTest, ARowIsMarkedAndThenChosen) {
    // The place is in the second row, which has the value 1. The first tap only selects and marks
    // it; the select key comes with a second tap on the marked row, which also removes the mark.
    Tap(100, 90);
    EXPECT_EQ(Selected(), 1);
    EXPECT_TRUE(GameView::CheckMarker(GameView::ID_SLIST, GameView::VALUE_SELECT | 1));
    EXPECT_TRUE(screen->pressed.empty());
    Tap(100, 90);
    EXPECT_EQ(screen->pressed, std::vector{GameView::KEYID_SELECT});
    EXPECT_FALSE(GameView::CheckMarker(GameView::ID_SLIST, GameView::VALUE_SELECT | 1));

    Tap(100, 110);
    Tap(100, 220);  // elsewhere
    Tap(100, 110);
    // Still only the press from above: the tap elsewhere took the mark away, so the last tap
    // counts as a first one again.
    EXPECT_EQ(screen->pressed.size(), 1u);
}

TEST_F(ListTest, ScrollsWhileTheFingerRestsBelow) {
    Down(100, 130);
    running->Frame();
    // The finger starts on the last visible row and rests below the list, which ends at 140. No
    // further movement is needed for the selection to run on.
    Move(100, 180);
    for (int i = 0; i < 3; ++i) running->Frame();
    EXPECT_GT(Selected(), 4);
    // The selected row is kept as the lowest of the four visible ones, so the list scrolls by just
    // as much as needed.
    EXPECT_EQ(First(), Selected() - 3);
    for (int i = 0; i < 10; ++i) running->Frame();
    // At the end both stand still: row 9 is the last, and 6 is the last possible start.
    EXPECT_EQ(Selected(), 9);
    EXPECT_EQ(First(), 6);
    Up();
}

}  // namespace
}  // namespace vadrin
