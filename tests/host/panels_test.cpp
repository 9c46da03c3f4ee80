// What the window tells while a panel is open belongs to the panel, and nothing of it is left behind.
#include "host/desktop/panels.h"

#include <SDL2/SDL_events.h>
#include <gtest/gtest.h>

#include "host/desktop/machine.h"
#include "tests/support/screen_host.h"

namespace {

using namespace host;

class PanelsTest : public testing::Test {
protected:
    void finger(uint32_t kind, int64_t device) {
        SDL_Event event{};
        event.tfinger.type = kind;
        event.tfinger.fingerId = device;
        tell(event);
    }
    void key(SDL_Scancode code, bool repeated) {
        SDL_Event event{};
        event.key.type = SDL_KEYDOWN;
        event.key.keysym.scancode = code;
        event.key.repeat = repeated;
        tell(event);
    }
    void text(uint32_t kind, Str signs) {
        SDL_Event event{};
        event.type = kind;
        signs.copy(kind == SDL_TEXTINPUT ? event.text.text : event.edit.text, signs.size());
        tell(event);
    }

    ScreenHost host_;

private:
    void tell(SDL_Event& event) {
        SDL_PushEvent(&event);
        host_.machine().pump();
    }
};

TEST_F(PanelsTest, AFingerLiftedOverAPanelIsFreeAgain) {
    finger(SDL_FINGERDOWN, 7);
    host_.nextFrame();
    ASSERT_EQ(get().input->fingers().size(), 1u);
    get().panels->askText("name", "", 0, "yes", "no");
    finger(SDL_FINGERUP, 7);
    key(SDL_SCANCODE_ESCAPE, false);
    finger(SDL_FINGERDOWN, 8);
    host_.nextFrame();
    ASSERT_EQ(get().input->fingers().size(), 1u);
    EXPECT_EQ(get().input->fingers()[0].id, 0);
}

TEST_F(PanelsTest, AKeyStillHeldDownAnswersNothing) {
    get().panels->askText("name", "old", 0, "yes", "no");
    key(SDL_SCANCODE_RETURN, true);
    key(SDL_SCANCODE_ESCAPE, true);
    EXPECT_FALSE(get().panels->answer());
    key(SDL_SCANCODE_BACKSPACE, true);
    key(SDL_SCANCODE_RETURN, false);
    ASSERT_TRUE(get().panels->answer());
    EXPECT_EQ(get().panels->answer()->text, "ol");
}

TEST_F(PanelsTest, TheProgramsOwnLineGetsTheSignsAndLeavesItTheArrows) {
    get().panels->beginLine("村a", {});
    key(SDL_SCANCODE_BACKSPACE, false);
    key(SDL_SCANCODE_W, false);
    text(SDL_TEXTINPUT, "w");
    text(SDL_TEXTEDITING, "さと");
    key(SDL_SCANCODE_RETURN, false);  // confirms what is composed, and nothing else
    EXPECT_EQ(get().panels->line().composed, "さと");
    text(SDL_TEXTINPUT, "里");
    key(SDL_SCANCODE_DOWN, false);
    host_.nextFrame();
    EXPECT_EQ(get().panels->line().text + "|" + get().panels->line().composed, "村w里|");
    for (Key taken : {Key::Backspace, Key::W, Key::Return}) EXPECT_FALSE(get().input->held(taken));
    EXPECT_TRUE(get().input->held(Key::Down));

    get().panels->endLine();
    key(SDL_SCANCODE_W, false);
    host_.nextFrame();
    EXPECT_TRUE(get().input->held(Key::W));
}

TEST_F(PanelsTest, AfterABoxTheTextPanelUnderItIsTypedIntoAgain) {
    Machine& machine = host_.machine();
    std::vector<bool> typing;
    ScreenPanels::Stage stage{
        *machine.gui, *machine.gpu, *machine.clock, true, {}, {}, {}, {}, {}, {}};
    stage.show = stage.fault = [] {};
    stage.opened = [&](bool on) { typing.push_back(on); };
    stage.closing = [] { return false; };
    ScreenPanels panels(stage);
    panels.askText("name", "old", 0, "yes", "no");
    panels.script({ScriptedAnswer::Button, 1, "", ""});
    EXPECT_EQ(panels.message(0, "", "connected", ""), 1);
    EXPECT_TRUE(typing.back());
    panels.type("er");
    panels.key(Key::Return);
    EXPECT_EQ(panels.answer()->text, "older");
    EXPECT_FALSE(typing.back());
}

}  // namespace
