// Windows in the running game: dialogs, lists, values, and the amounts that they show.
#include <gtest/gtest.h>

#include "framework/render/graphics.h"
#include "game/menus/sub_form.h"
#include "game/state/app/form_manager.h"
#include "game/surface/game_view.h"
#include "game/surface/surface_manager.h"
#include "host/desktop/machine.h"
#include "tests/game/game_host.h"
#include "tests/support/speaking.h"

namespace vadrin {
namespace {

using host::Key;

TEST(Amounts, InEveryLanguageAndCurrency) {
    const AppData& game = NewGame();
    using F = MyFormBase;
    // A dollar stands for a hundred yen: 25 times ten thousand is 250,000, or $2.5k, and 12,345
    // becomes $123 without its cents. Japanese keeps its unit of ten thousand for people, while
    // English turns 3 of them into 30k.
    const struct {
        int language, currency;
        std::string money, tenThousands, yen, people, manyPeople;
    } cases[] = {
        {Language::JAPANESE, 0, "1,500貫", "25万貫", "\\12,345", "12人", "3万人"},
        {Language::JAPANESE, 1, "1,500G", "$2.5k", "$123", "12人", "3万人"},
        {Language::ENGLISH, 0, "1,500G", "¥250k", "¥12,345", "12", "30k"},
        {Language::ENGLISH, 1, "1,500G", "$2.5k", "$123", "12", "30k"},
    };
    for (const auto& c : cases) {
        // Holds for one round of the loop; afterwards Japanese is back, as the checks below the
        // loop expect.
        const Speaking language(c.language);
        game.sysSave_->ints[AppData::SYSSAVEI_CURRENCY] = c.currency;
        EXPECT_EQ(F::YEN(1500), c.money);
        EXPECT_EQ(F::YEN("万貫", 25), c.tenThousands);
        EXPECT_EQ(F::YEN("\\", 12345), c.yen);
        EXPECT_EQ(F::UNI("人", 12), c.people);
        EXPECT_EQ(F::UNI("万人", 3), c.manyPeople);
    }
    game.sysSave_->ints[AppData::SYSSAVEI_CURRENCY] = 0;
    EXPECT_EQ(F::Comma(0), "0");
    EXPECT_EQ(F::Comma(-1234567), "-1,234,567");
    EXPECT_EQ(F::Unit(1234, false), "1234");
    EXPECT_EQ(F::YEN(1500, false), "1500貫");
    EXPECT_EQ(F::YEN(1500, "文"), "1,500文");
}

TEST(Amounts, TranslatedTextsShrinkToTheirPlace) {
    TestScreen();
    Graphics g;
    const std::string text = "a long sentence";
    // In Japanese the width is not looked at: even 10 pixels leave the font unset.
    EXPECT_EQ(MyFormBase::LF("10,+3", g, text, 10).GetFont(), -1) << "Japanese texts fit";
    const Speaking english(Language::ENGLISH);
    // The exact width is the limit. Text that just fits keeps font 10, and one pixel less makes it
    // shrink.
    const int width = g.GetFont().StringWidth(MyFormBase::LF("10"), text);
    EXPECT_EQ(MyFormBase::LF("10,+3", g, text, width).GetFont(), 10);
    const TextFormat smaller = MyFormBase::LF("10,+3", g, text, width - 1);
    EXPECT_LT(g.GetFont().StringWidth(smaller, text), width);
    EXPECT_LT(smaller.GetFont(), 10);
    EXPECT_EQ(smaller.GetX(0), 3);
    // A smaller font moves down to stay in the middle of the line: font 8 would give (13 - 8) / 2
    // = 2.
    EXPECT_EQ(smaller.GetY(0), (13 - smaller.GetFont()) / 2);
    // Font 2 is the smallest, even where the text still does not fit.
    EXPECT_EQ(MyFormBase::LF("", g, text, 1).GetFont(), 2);
}

// Has no content of its own, so the tests see what SubForm does by itself for a type.
class EmptyWindow : public SubForm {
public:
    explicit EmptyWindow(int type) : SubForm(type) {}
};

// Runs the game with a plain screen that draws one framed window and remembers its measures. The
// two frames in the constructor make sure that it has been drawn before a test looks at it or puts
// a window on top.
class WindowTest : public testing::Test {
protected:
    /// The screen below the windows.
    class Screen : public MyFormBase {
    public:
        Screen() : MyFormBase(AppData::FORMID_GAME) {}
        void Draw(Graphics& g) override {
            MyFormBase::Draw(g);
            // Page 0 of 3 is drawn, which is why the arrows lead to pages 1 and 2.
            wnd = DrawWindow(g, 200, 160, "題", 8, 4, 20, 0, 0, 3, GameView::VALUE_PAGE);
        }
        Window wnd;
    };

    WindowTest() : game(NewGame()) {
        static const bool surfaces = (SurfaceManager::Setup(), true);
        EXPECT_TRUE(surfaces);
        game.frmBoot_ = screen;
        running.emplace();
        running->Frame();
        running->Frame();
    }

    AppData& game;
    const Ref<Screen> screen = MakeRef<Screen>();
    std::optional<RunningGame> running;
};

TEST_F(WindowTest, TheInsideOfAFrame) {
    // A frame 200 wide is centred on 240: it starts at 20 and ends at 220. The margins of 8 and 4
    // then give 28, 212 and 60.
    EXPECT_EQ(screen->wnd,
              (MyFormBase::Window{56, 220, 200, 20, 201, 145, 60, 212, 180, 28, 185, 121}));
}

TEST_F(WindowTest, ArrowsLeadToTheNextPages) {
    auto arrow = [](int page) {
        return GameView::GetInstance()->GetComponent(GameView::ID_DLGPAGE,
                                                     GameView::VALUE_PAGE | page);
    };
    ASSERT_TRUE(arrow(1) && arrow(2));
    // Paging wraps round, so the left arrow of page 0 leads to page 2 and lies left of the one to
    // page 1.
    EXPECT_LT(arrow(2)->x, arrow(1)->x) << "from the first page left to the last one";
    EXPECT_FALSE(arrow(0));
    screen->FormBase::Push(SubForm::MakeDialog("above"));
    running->Frame();
    running->Frame();
    EXPECT_FALSE(arrow(1)) << "only the top form has them";
}

TEST_F(WindowTest, DialogsAnswer) {
    // The result is the position of the chosen button, counted from 0, and -1 after Escape. The
    // cursor begins on marked and wraps: Right from 1 of two gives 0, Left from 0 of three gives
    // 2.
    const struct {
        const char* buttons;
        int marked;
        std::vector<Key> keys;
        int result;
    } cases[] = {
        {"", 0, {Key::Return}, 0},
        {"はい\tいいえ", 1, {Key::Return}, 1},
        {"はい\tいいえ", 1, {Key::Right, Key::Return}, 0},
        {"一\t二\t三", 0, {Key::Left, Key::Return}, 2},
        {"はい\tいいえ", 0, {Key::Escape}, -1},
    };
    for (const auto& c : cases) {
        screen->Push("本当に？", c.buttons, c.marked);
        running->Frame();
        running->Frame();
        for (Key key : c.keys) {
            // The screen may not become active before the last key has been taken.
            EXPECT_FALSE(screen->Active());
            running->Press(key);
        }
        running->Frame();
        EXPECT_TRUE(screen->Active());
        EXPECT_EQ(screen->dialog_->result_, c.result);
    }

    const Ref<SubForm> question = SubForm::MakeDialog(SubForm::TYPE_DIALOG2, "答えて", "はい");
    screen->FormBase::Push(question);
    running->Frame();
    // Escape closes the dialogs above, but this type ignores it and stays on top.
    running->Press(Key::Escape);
    running->Frame();
    EXPECT_FALSE(screen->Active()) << "this one must be answered";
    EXPECT_EQ(question->ToString(), "SubForm:44,-1");
}

TEST_F(WindowTest, WaitsBeforeItShows) {
    const Ref<SubForm> dialog = SubForm::MakeDialog("遅い");
    dialog->wait_ = 3;
    screen->FormBase::Push(dialog);
    running->Frame();
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(screen->Active()) << "update " << i;
        // The first Return falls into the wait and is lost; the second one closes the dialog.
        running->Press(Key::Return);
    }
    running->Frame();
    EXPECT_TRUE(screen->Active());
}

TEST_F(WindowTest, KeepsWhatLiesBelowInSightWhileItWaits) {
    screen->Push("下の窓");
    for (int i = 0; i < 3; ++i) running->Frame();
    const Picture before = TestScreen().picture();
    const Ref<SubForm> late = SubForm::MakeDialog("上の窓");
    late->wait_ = 9;
    // Leaves the windows below drawn during the wait, so the picture must not change at all.
    late->waitArg_ = true;
    FormManager::GetInstance()->Push(late);
    for (int i = 0; i < 3; ++i) running->Frame();
    EXPECT_TRUE(TestScreen().picture() == before);
    // While it is invisible it must not offer a button to touch either.
    EXPECT_FALSE(GameView::GetInstance()->GetComponentId(GameView::ID_DLGCMD));

    late->wait_ = 0;
    late->jingle_ = AppData::RESSOUND_SND_SE01;
    for (int i = 0; i < 2; ++i) running->Frame();
    EXPECT_FALSE(TestScreen().picture() == before);
    // The sound is cleared once it has been started, so it is not played again in the next frame.
    EXPECT_EQ(late->jingle_, -1);
}

TEST_F(WindowTest, ListsWrapAndScroll) {
    const Ref<SubForm> list = MakeRef<EmptyWindow>(SubForm::TYPE_SALELIST);
    screen->FormBase::Push(list);
    running->Frame();
    host::InputState& input = TestScreen().machine().input;
    auto press = [&](Key key) {  // and hold it for what follows
        // Releasing all keys for a frame makes the next one count as newly pressed, also when the
        // same key comes twice.
        for (Key other : {Key::Up, Key::Down, Key::Right}) input.key(other, false);
        running->Frame();
        input.key(key, true);
        running->Frame();
    };
    list->scrollValue_ = 4;
    press(Key::Down);
    // Ten entries in six rows scroll by 10 - 6 = 4 at most. Down from entry 9 wraps to the top
    // with scroll 0, and Up from 0 goes to 9 with scroll 4.
    EXPECT_EQ(list->ScrollControl(10, 6, 9), 0);
    EXPECT_EQ(list->scrollValue_, 0);
    press(Key::Up);
    EXPECT_EQ(list->ScrollControl(10, 6, 0), 9);
    EXPECT_EQ(list->scrollValue_, 4);
    // An empty list gives 0 and leaves the scroll position alone.
    EXPECT_EQ(list->ScrollControl(0, 6, 4), 0);
    EXPECT_EQ(list->scrollValue_, 4);

    list->select_ = 5;
    press(Key::Right);
    list->ScrollControlTable(10, 6);
    // Right turns a page of six and keeps the row: 5 + 6 = 11. Page 1 is the last, so the next
    // step wraps back to 5.
    EXPECT_EQ(list->select_, 11) << "beyond the ten entries";
    EXPECT_EQ(list->page_, 1);
    press(Key::Right);
    list->ScrollControlTable(10, 6);
    EXPECT_EQ(list->select_, 5);
    EXPECT_EQ(list->page_, 0);
    // Otherwise the key would still be held for whatever runs next on this machine.
    input.key(Key::Right, false);
}

TEST_F(WindowTest, ValuesOfTouches) {
    const Ref<SubForm> window = MakeRef<EmptyWindow>(SubForm::TYPE_CONFIG);
    screen->FormBase::Push(window);
    running->Frame();
    window->SetTouchValue(GameView::VALUE_SELECT, 3);
    EXPECT_EQ(window->select_, 3);

    // The id is in the upper byte and the formation in the lower one: 100 << 8 | 2 is 25602.
    window->SetTouchValue(GameView::VALUE_FORMATION, 100 << 8 | 2);
    EXPECT_EQ(game.characters_[100]->formation_, 2);
    // 200 << 8 is 51200, which becomes -14336 in 16 bits. An id with no character behind it must
    // be passed over.
    window->SetTouchValue(GameView::VALUE_FORMATION, static_cast<int16_t>(200 << 8));  // nobody
    window->SetTouchValue(GameView::VALUE_BGM_VOLUME, 2);
    EXPECT_EQ(SoundPlayer::GetInstance()->GetVolume(SoundPlayer::TYPE_BGM), 102);
    // Step 2 is stored as volume 102 and has to come back as 2.
    EXPECT_EQ(window->GetTouchValue(GameView::VALUE_BGM_VOLUME, 0), 2);
    EXPECT_EQ(window->GetTouchValue(GameView::VALUE_KEY, 0), 0);
}

}  // namespace
}  // namespace vadrin
