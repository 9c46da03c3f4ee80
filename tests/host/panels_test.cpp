// What the window tells while a panel is open belongs to the panel, and nothing of it is left behind.
#include "host/desktop/panels.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "host/desktop/machine.h"
#include "tests/support/screen_host.h"

namespace {

using namespace host;

// Sends SDL events the way a window would. Each helper fills one event and passes it to tell(),
// which has the machine pump it at once. An open panel reacts to that immediately, while the
// program's input shows it only after host_.nextFrame().
class PanelsTest : public testing::Test {
protected:
    void finger(uint32_t kind, int64_t device) {
        SDL_Event event{};
        event.tfinger.type = kind;
        event.tfinger.fingerId = device;
        tell(event);
    }
    // Sends presses and no releases. The code is the place of the key, says the sign its layout
    // gives it, and with the modifiers held.
    void key(SDL_Scancode code, bool repeated, SDL_Keycode says = SDLK_UNKNOWN, int with = 0) {
        SDL_Event event{};
        event.key.type = SDL_KEYDOWN;
        event.key.keysym = {code, says, uint16_t(with), 0};
        event.key.repeat = repeated;
        tell(event);
    }
    void text(uint32_t kind, Str signs) {
        SDL_Event event{};
        event.type = kind;
        // copy() adds no ending zero, so signs must be shorter than the 32 bytes of SDL's field.
        signs.copy(kind == SDL_TEXTINPUT ? event.text.text : event.edit.text, signs.size());
        tell(event);
    }

    void tell(SDL_Event& event) {
        SDL_PushEvent(&event);
        host_.machine().pump();
    }

    ScreenHost host_;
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
    // SDL calls the fingers 7 and 8, the program counts from 0. Had the panel kept the lift of 7
    // to itself, that finger would still be down and this one would be the second.
    ASSERT_EQ(get().input->fingers().size(), 1u);
    EXPECT_EQ(get().input->fingers()[0].id, 0);
}

TEST_F(PanelsTest, AKeyStillHeldDownAnswersNothing) {
    get().panels->askText("name", "old", 0, "yes", "no");
    key(SDL_SCANCODE_RETURN, true);
    key(SDL_SCANCODE_ESCAPE, true);
    EXPECT_FALSE(get().panels->answer());
    // Repeats of Return and Escape are ignored, as the key may have been down since before the
    // panel opened. Backspace may repeat and takes the d away; a fresh Return then answers.
    key(SDL_SCANCODE_BACKSPACE, true);
    key(SDL_SCANCODE_RETURN, false);
    ASSERT_TRUE(get().panels->answer());
    EXPECT_EQ(get().panels->answer()->text, "ol");
}

TEST_F(PanelsTest, WhatIsComposedIsNotLostWhenAButtonIsClicked) {
    get().panels->askText("name", "村", 0, "yes", "no");
    SDL_Event event{};
    event.type = SDL_TEXTEDITING_EXT;  // longer than an ordinary event
    // This event carries a pointer, and by SDL's custom its receiver frees the text with SDL_free,
    // so it has to come from SDL's allocator.
    event.editExt.text = SDL_strdup("さくらのさとのむらのひと");
    tell(event);
    host_.machine().panels->paint();
    for (uint32_t kind : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
        event = {};
        event.type = kind;
        // The point must lie on a button that closes the panel with an answer; a new layout needs
        // new numbers here.
        event.button.x = 70;
        event.button.y = 185;
        tell(event);
    }
    ASSERT_TRUE(get().panels->answer());
    EXPECT_EQ(get().panels->answer()->text, "村さくらのさとのむらのひと");
}

TEST_F(PanelsTest, ATextIsEditedWithTheUsualKeys) {
    SDL_SetClipboardText("里");
    get().panels->askText("name", "村abc", 0, "yes", "no");
    key(SDL_SCANCODE_HOME, false);
    key(SDL_SCANCODE_DELETE, false);
    key(SDL_SCANCODE_V, false, 0x43C, KMOD_LCTRL);  // a Russian layout
    key(SDL_SCANCODE_END, false);
    key(SDL_SCANCODE_BACKSPACE, false);
    key(SDL_SCANCODE_RETURN, false);
    // Home and Delete leave abc, the paste puts 里 before it, and End with Backspace takes the c.
    // Ctrl+V works by the place of the key, since the layout gives a Cyrillic sign.
    EXPECT_EQ(get().panels->answer()->text, "里ab");

    get().panels->askText("name", "村", 0, "yes", "no");
    key(SDL_SCANCODE_DOWN, false);
    key(SDL_SCANCODE_RETURN, false);
    EXPECT_FALSE(get().panels->answer()->choice);
}

TEST_F(PanelsTest, KeysAreReadByTheirLetterAndLeftToTheDesktop) {
    // A Latin sign decides over the place of the key, and so does a comma, which is no key here.
    // For a Cyrillic letter the place counts. Alt or the GUI key leaves a press to the desktop,
    // Shift alone does not.
    const struct {
        SDL_Scancode code;
        SDL_Keycode says;
        int with;
        std::optional<Key> key;
    } cases[] = {{SDL_SCANCODE_M, SDLK_m, 0, Key::M},
                 {SDL_SCANCODE_SEMICOLON, SDLK_m, 0, Key::M},  // French
                 {SDL_SCANCODE_M, SDLK_COMMA, 0, std::nullopt},
                 {SDL_SCANCODE_M, 0x43C, 0, Key::M},  // Russian
                 {SDL_SCANCODE_LSHIFT, SDLK_LSHIFT, KMOD_LSHIFT, Key::ShiftLeft},
                 {SDL_SCANCODE_LSHIFT, SDLK_LSHIFT, KMOD_LSHIFT | KMOD_LALT, std::nullopt},
                 {SDL_SCANCODE_M, SDLK_m, KMOD_RGUI, std::nullopt}};
    for (const auto& c : cases) {
        key(c.code, false, c.says, c.with);
        get().clock->sleep(200);
        host_.nextFrame();
        // An empty c.key equals no Key, so in those rows neither of the two may be held.
        for (Key any : {Key::M, Key::ShiftLeft})
            EXPECT_EQ(get().input->held(any), any == c.key) << c.says << " with " << c.with;
        // key() sends no release, so without this the key would still be held in the next row.
        host_.machine().input.clear();
    }
    key(SDL_SCANCODE_LSHIFT, false, SDLK_LSHIFT, KMOD_LSHIFT);  // the first of two
    host_.nextFrame();
    // Shift came alone and a frame has passed before Alt joins it. The pair belongs to the
    // desktop, so the Shift must not remain held for the program.
    key(SDL_SCANCODE_LALT, false, SDLK_LALT, KMOD_LSHIFT | KMOD_LALT);
    get().clock->sleep(200);
    host_.nextFrame();
    EXPECT_FALSE(get().input->held(Key::ShiftLeft));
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
    // Backspace leaves 村, the sign w comes from the text event and not from the W key, and 里
    // replaces the composed さと. Down is the one key here that reaches the program.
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
    // Laid ready before the box opens, because message() returns only with an answer and nobody
    // presses a button here.
    panels.script({ScriptedAnswer::Button, 1, "", ""});
    EXPECT_EQ(panels.message(0, "", "connected", ""), 1);
    EXPECT_TRUE(typing.back());
    panels.type("er");
    panels.key(Key::Return);
    EXPECT_EQ(panels.answer()->text, "older");
    EXPECT_FALSE(typing.back());
}

TEST_F(PanelsTest, AQuestionStartsOnNo) {
    Machine& machine = host_.machine();
    // Empty at first: show needs the panels, and the panels need the finished stage. The lambda
    // holds a reference and finds them in place once message() runs.
    std::optional<ScreenPanels> panels;
    ScreenPanels::Stage stage{
        *machine.gui, *machine.gpu, *machine.clock, false, {}, {}, {}, {}, {}, {}};
    stage.show = [&] { panels->key(Key::Return); };
    stage.opened = [](bool) {};
    stage.closing = [] { return false; };
    panels.emplace(stage);
    // Return is pressed without any move before it, so 8 is the button this box starts on.
    EXPECT_EQ(panels->message(3, "", "quit", ""), 8);
}

}  // namespace
