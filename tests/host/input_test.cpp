/*
 * Feeds touches, keys, scripts, environment variables and command line words to the desktop host
 * and checks what the program gets to see of them. InputState collects events between frames, and
 * nextFrame() lets them out in order, so that a press and its release never fall into the same
 * frame here. The window test takes the longer way: SDL's queue, then Machine::pump(), then
 * nextFrame(). Scripts and options are read both well formed and wrong, where
 * std::invalid_argument is expected.
 */
#include <SDL2/SDL.h>
#include <gtest/gtest.h>
#include <pwd.h>

#include <cstdlib>

#include "host/desktop/environment.h"
#include "host/desktop/input_state.h"
#include "host/desktop/machine.h"
#include "host/desktop/options.h"
#include "host/desktop/script.h"
#include "host/desktop/window.h"
#include "tests/support/screen_host.h"
#include "tests/test_host.h"

namespace {

using namespace host;

TEST(Input, ATapWithinOneFrameShowsInTwo) {
    InputState input;
    input.down(0, {10, 20});
    input.move(0, {12, 20});
    input.up(0);
    input.down(0, {50, 60});  // and at once again
    input.key(Key::Return, true);
    input.key(Key::Return, false);
    input.button(0, true);
    input.button(0, false);
    // One row for each frame. The move to 12 shows together with the lift in the second; the other
    // tap has to wait for the third, though it was over the glass before the first frame began.
    struct {
        int fingers;
        Phase phase;
        float x;
        bool held, pressed, released;
    } const frames[] = {{1, Phase::Began, 10, true, true, false},
                        {1, Phase::Ended, 12, false, false, true},
                        {1, Phase::Began, 50, false, false, false},
                        {1, Phase::Stationary, 50, false, false, false}};
    int64_t now = 1000;
    for (auto& frame : frames) {
        input.nextFrame(now += 50);
        ASSERT_EQ(int(input.fingers().size()), frame.fingers);
        EXPECT_EQ(input.fingers()[0].phase, frame.phase);
        EXPECT_EQ(input.fingers()[0].x, frame.x);
        EXPECT_EQ(input.touched(), frame.phase != Phase::Stationary);
        EXPECT_EQ(input.held(Key::Return), frame.held);
        EXPECT_EQ(input.pressed(Key::Return), frame.pressed);
        EXPECT_EQ(input.released(Key::Return), frame.released);
        EXPECT_EQ(input.mouse().pressed[0], frame.pressed);
        EXPECT_EQ(input.mouse().released[0], frame.released);
    }
}

TEST(Input, AFingerThatIsDownTwiceCanStillBeLifted) {
    InputState input;
    input.down(0, {10, 20});
    // A second down without a lift neither adds a finger nor uses up the one lift that follows.
    // The finger takes the later place, ends there in the second frame and is gone in the third.
    input.down(0, {30, 20});
    input.up(0);
    input.nextFrame(0);
    input.nextFrame(50);
    ASSERT_EQ(input.fingers().size(), 1u);
    EXPECT_EQ(input.fingers()[0].phase, Phase::Ended);
    EXPECT_EQ(input.fingers()[0].x, 30);
    input.nextFrame(100);
    EXPECT_TRUE(input.fingers().empty());
}

TEST(Input, AKeyPressedAgainShowsBothPresses) {
    InputState input;
    input.key(Key::A, true);
    input.nextFrame(0);
    input.key(Key::A, false);
    // The release takes the next frame for itself, so this press waits for the one at 100; at 150
    // the key is merely held.
    input.key(Key::A, true);
    input.nextFrame(50);
    EXPECT_TRUE(input.released(Key::A));
    input.nextFrame(100);
    EXPECT_TRUE(input.pressed(Key::A));
    input.nextFrame(150);
    EXPECT_TRUE(input.held(Key::A));
    EXPECT_FALSE(input.pressed(Key::A));
}

TEST(Input, ClicksWithinOneFrameAllShowWhereTheyWere) {
    InputState input;
    for (float x : {10.0f, 30.0f}) {
        input.mouseAt({x, 0});
        input.button(0, true);
        input.mouseAt({x + 5, 0});
        input.button(0, false);
    }
    input.mouseAt({90, 0});
    // Four button changes and a last move need five frames, and each change keeps the place where
    // it happened.
    const std::pair<float, bool> frames[] = {
        {10, true}, {15, false}, {30, true}, {35, false}, {90, false}};
    for (auto [x, held] : frames) {
        // The time stands still at 0, so the waiting clicks must come out by the number of calls
        // and not by the ms passed.
        input.nextFrame(0);
        EXPECT_EQ(input.mouse().x, x);
        EXPECT_EQ(input.mouse().held[0], held) << x;
    }
}

TEST(Input, MovementIsMeasuredFromTheLastFrame) {
    InputState input;
    input.down(3, {10, 20});
    input.nextFrame(0);
    input.move(3, {15, 20});
    input.move(3, {14, 27});
    input.nextFrame(100);
    const Finger& f = input.fingers()[0];
    EXPECT_EQ(f.id, 3);
    // Both moves count from the place shown in the last frame: 14 - 10 = 4 and 27 - 20 = 7. The
    // 100 ms between the frames give a dt in seconds.
    EXPECT_EQ(f.dx, 4);
    EXPECT_EQ(f.dy, 7);
    EXPECT_FLOAT_EQ(f.dt, 0.1f);
}

// As a desktop's window reports them.
TEST(Window, KeysAndWheelMeanWhatThePlayerReads) {
    ScreenHost screen;
    Machine& machine = screen.machine();
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
    int64_t now = 0;
    const auto tell = [&](SDL_Event event) {
        ASSERT_EQ(SDL_PushEvent(&event), 1);
        machine.pump();
        machine.input.nextFrame(now += 50);
    };
    // Hash has two rows: F10, and a key that writes # although it lies where others have the
    // backslash. Every key goes down and up again, so none is still held in the next row.
    const struct {
        SDL_Scancode code;
        SDL_Keycode sign;
        Key key;
    } KEYS[] = {{SDL_SCANCODE_UP, SDLK_UP, Key::Up},
                {SDL_SCANCODE_DOWN, SDLK_DOWN, Key::Down},
                {SDL_SCANCODE_LEFT, SDLK_LEFT, Key::Left},
                {SDL_SCANCODE_RIGHT, SDLK_RIGHT, Key::Right},
                {SDL_SCANCODE_RETURN, SDLK_RETURN, Key::Return},
                {SDL_SCANCODE_ESCAPE, SDLK_ESCAPE, Key::Escape},
                {SDL_SCANCODE_M, SDLK_m, Key::M},
                {SDL_SCANCODE_F10, SDLK_F10, Key::Hash},
                {SDL_SCANCODE_BACKSLASH, SDLK_HASH, Key::Hash},
                {SDL_SCANCODE_1, SDLK_1, Key(int(Key::Digit0) + 1)},
                {SDL_SCANCODE_0, SDLK_0, Key::Digit0},
                {SDL_SCANCODE_KP_9, SDLK_KP_9, Key::Pad9}};
    for (const auto& [code, sign, key] : KEYS) {
        for (const bool down : {true, false}) {
            SDL_Event event{};
            event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
            event.key.keysym.scancode = code;
            event.key.keysym.sym = sign;
            tell(event);
            EXPECT_EQ(machine.input.held(key), down) << SDL_GetScancodeName(code);
        }
    }
    for (const float notches : {1.f, -2.f}) {  // up and away from the player: nearer
        SDL_Event event{};
        event.type = SDL_MOUSEWHEEL;
        // The field y stays 0, so the result can only come from the precise value: 1 notch gives
        // 0.1 and -2 give -0.2.
        event.wheel.preciseY = notches;
        tell(event);
        EXPECT_FLOAT_EQ(machine.input.mouse().wheel, notches / 10);
    }
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST(Script, StepsStandInTheirFrames) {
    TestHost host;
    // A plus counts from the frame of the line before: +2 after 5 is 7, and +1 after 3 is 4. Lines
    // need not be in order of their frames.
    Str text =
        "# comment\n\n5 tap 1 2  # at once\n+2 drag 0 0 10 20 2\n3 say a b # c\r\n+1 key Pad5\n"
        "9 answer 4 # no\n";
    writeFile(host.folder / "s", View(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
    std::string steps;
    for (auto& [frame, line] : readScript(host.folder / "s")) {
        steps += std::to_string(frame) + line.verb;
        if (line.verb == "move") steps += std::to_string(int(line.number(1)));
        if (line.verb == "say") steps += line.rest;
        if (line.verb == "answer") steps += line.text(1);  // no picture
        steps += " ";
    }
    // A tap becomes down and, a frame later, up. The drag in 2 steps starts at 7, moves to x 5 and
    // 10 and lifts at 10. Steps of one frame keep the order of their lines, so 5down stands before
    // 5free. What follows # belongs to the text of say, but not to answer.
    EXPECT_EQ(steps, "3saya b # c 4hold 5down 5free 6up 7down 8move5 9move10 9answer 10up ");
}

TEST(Script, MistakesNameTheirLine) {
    TestHost host;
    for (Str wrong : {"x tap 1 2", "1 tpa 1 2", "1 tap 1", "1 tap 1 2 3", "1 key F99", "1",
                      "-1 quit", "1 wheel up"}) {
        // A good line goes first, so the message has to count lines and cannot simply name the
        // first one.
        std::string text = "1 quit\n" + std::string(wrong);
        writeFile(host.folder / "s",
                  View(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
        try {
            readScript(host.folder / "s");
            ADD_FAILURE() << wrong;
        } catch (const std::invalid_argument& e) {
            EXPECT_NE(std::string(e.what()).find("s: line 2: "), std::string::npos) << e.what();
        }
    }
}

TEST(Window, TheFirstOneIsTheLargestWholeMultipleThatFits) {
    // Multiples of 426 x 240: three times fits into 1366 x 768, since four times would be 960
    // high. On an upright screen the width decides, 852 of 1080. Even a screen that is too small
    // gets the single size.
    EXPECT_EQ(largestWindow(1366, 768), std::pair(1278, 720));
    EXPECT_EQ(largestWindow(1920, 1080), std::pair(1704, 960));
    EXPECT_EQ(largestWindow(1080, 1920), std::pair(852, 480));
    EXPECT_EQ(largestWindow(320, 200), std::pair(426, 240));
}

// Variables of the environment, as long as it lives; null: not set.
class Variables {
public:
    using List = std::vector<std::pair<const char*, const char*>>;
    explicit Variables(const List& wanted) {
        for (auto [name, value] : wanted) {
            const char* before = std::getenv(name);
            // Copied before put() runs, because setenv and unsetenv may make the pointer from
            // getenv invalid.
            before_.emplace_back(name, before ? std::optional<std::string>(before) : std::nullopt);
            put(name, value);
        }
    }
    ~Variables() {
        // What was not set before is removed again and not left empty. Names go back in the order
        // of the list, so each should stand there once.
        for (auto& [name, value] : before_) put(name, value ? value->c_str() : nullptr);
    }
    Variables(const Variables&) = delete;
    Variables& operator=(const Variables&) = delete;

private:
    static void put(const char* name, const char* value) {
        value ? setenv(name, value, 1) : unsetenv(name);
    }
    // The names are bare pointers and must outlive this object, as literals do.
    std::vector<std::pair<const char*, std::optional<std::string>>> before_;
};

TEST(Environment, SavedGamesNeverLieBelowTheCurrentFolder) {
    const Path own = Path(getpwuid(getuid())->pw_dir) / ".local/share/vadrin";
    // A folder counts only if it is absolute: a relative or empty one is passed over for the next
    // source, from XDG_DATA_HOME to HOME and at last to the home in the user's account entry.
    const std::tuple<const char*, const char*, Path> cases[] = {
        {"/data", "/home/hana", "/data/vadrin"},
        {"data", "/home/hana", "/home/hana/.local/share/vadrin"},
        {nullptr, nullptr, own},
        {"", "hana", own}};
    for (auto& [data, home, folder] : cases) {
        const Variables variables({{"XDG_DATA_HOME", data}, {"HOME", home}});
        EXPECT_EQ(userData(), folder);
    }
}

TEST(Environment, ALanguageNeedsNoCountry) {
    using Locale = std::pair<std::string, std::string>;
    const std::pair<const char*, Locale> cases[] = {{"ja", {"ja", ""}},
                                                    {"ja_JP.UTF-8", {"ja", "JP"}},
                                                    {"de@euro", {"de", ""}},
                                                    {"C.UTF-8", {"en", "US"}},
                                                    {nullptr, {"en", "US"}}};
    for (auto& [value, locale] : cases) {
        // The first two are unset in all cases, so that a setting of the machine running the test
        // cannot outvote LANG.
        const Variables variables({{"LC_ALL", nullptr}, {"LC_MESSAGES", nullptr}, {"LANG", value}});
        EXPECT_EQ(userLocale(), locale);
    }
}

TEST(Options, WrongOnesAreRefused) {
    auto read = [](std::vector<const char*> words) {
        words.insert(words.begin(), "vadrin");
        return readOptions(int(words.size()), words.data());
    };
    Options good = read({"--size", "640x480", "--time", "2026-02-28 23:59", "--shot", "7:a:b.png",
                         "--lang", "en-US"});
    EXPECT_EQ(good.width, 640);
    // In ms, with the typed time counted as if it were UTC, so the zone of the machine does not
    // shift it.
    EXPECT_EQ(good.localTime, 1772323140000);
    // The first colon alone divides frame and file, which leaves later ones to the file name.
    EXPECT_EQ(good.shots.at(0), std::pair(7, Path("a:b.png")));
    for (std::vector<const char*> wrong :
         std::vector<std::vector<const char*>>{{"--size", "640"},
                                               {"--size", "0x5"},
                                               {"--frames", "x"},
                                               {"--frames"},
                                               {"--time", "2026-02-30 10:00"},
                                               {"--shot", "a.png"},
                                               {"--seed", "-1"},
                                               {"--nonsense"},
                                               {"--headless"},
                                               {"file"}})
        EXPECT_THROW(read(wrong), std::invalid_argument) << wrong[0];
}

}  // namespace
