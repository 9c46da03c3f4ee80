// The frame loop.
#include <malloc.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "host/desktop/machine.h"
#include "host/desktop/panels.h"
#include "host/desktop/report.h"
#include "host/desktop/script.h"
#include "host/desktop/sound.h"
#include "host/desktop/window.h"

namespace host {

namespace {

constexpr int FIRST_RESIZE = 21;  // in earlier frames the program still finds its layout

// Drives the app through its life: create and start, then frames until the window closes, then the
// end. Steps of the app run through call(), so one that throws is reported and the next still
// runs.
class Loop {
public:
    Loop(Machine& machine, App& app, Script script)
        : m_(machine), app_(app), script_(std::move(script)) {}

    int run() {
        call("create", [&] { app_.create(); });
        call("start", [&] { app_.start(); });
        while (!m_.window->closing()) {
            if (m_.window->minimised()) sleep();
            oneFrame();
        }
        end();
        return exitCode();
    }

private:
    // 3 tells a headless caller that something went wrong on the way; with a player at the window
    // the code stays 0.
    int exitCode() const { return m_.options.headless && (m_.faulty || m_.window->failed) ? 3 : 0; }

    template <class Call>
    void call(Str name, Call&& step) {
        // The report is made inside the handler, while the exception is still the current one.
        try {
            step();
        } catch (...) { m_.caught("in " + std::string(name)); }
    }

    template <class Call>
    void draw(Str name, Call&& step) {
        // Blind mode covers only the app's own drawing. As call() swallows what the step throws,
        // the switch back below is reached after a failed step, too.
        m_.gpu->blind(m_.options.blind);
        call(name, step);
        m_.gpu->blind(false);
    }

    // The order matters: events and script lines come first, so the app sees this frame's input.
    // Drawing follows, then the panels on top, then the captures, and only then is the frame
    // presented.
    void oneFrame() {
        ++m_.frame;
        m_.pump();
        // Lines of one frame play in the order of the file, as a multimap keeps equal keys in the
        // order of insertion. Each has its own call(), so a failing line doesn't stop the others.
        auto now = script_.equal_range(m_.frame);
        for (auto line = now.first; line != now.second; ++line)
            call("script", [&] { play(line->second); });
        // The flag is cleared before the call, so a request made during refocus() is kept for the
        // next frame. A script's "refocus" was played just above and works in this one.
        if (std::exchange(m_.refocused, false)) call("refocus", [&] { app_.refocus(); });
        if (m_.frame >= FIRST_RESIZE) m_.window->follow();
        m_.nextFrame();

        call("frame", [&] { app_.frame(); });
        call("lateFrame", [&] { app_.lateFrame(); });
        draw("passes", [&] { app_.passes(); });
        if (m_.input.touched()) call("touch", [&] { app_.touch(); });
        draw("paint", [&] { app_.paint(); });
        call("endFrame", [&] { app_.endFrame(); });

        m_.gpu->into(nullptr);
        m_.panels->paint();
        capture();
        m_.window->present();
        if (m_.frame == m_.options.frames) m_.window->quit();
        // A closing window skips the wait at the end of the frame, and the loop goes straight on
        // to end().
        if (!m_.window->closing())
            m_.clock->endFrame(m_.window->frameRate(), [&] { return drain(); });
    }

    int drain() {
        // Stays 0 when the app throws, so the clock still gets a count.
        int count = 0;
        call("drain", [&] { count = app_.drain(); });
        return count;
    }

    void capture() {
        // Captures that were asked for stay with the window until a frame has painted something; a
        // blind run doesn't wait for that.
        if (m_.gpu->painted() || m_.options.blind)
            for (const Path& file : m_.window->takeCaptures()) m_.capture(file);
        // Shots from the options are tied to their exact frame, painted or not.
        for (auto& [frame, file] : m_.options.shots)
            if (frame == m_.frame) m_.capture(file);
    }

    // Going to sleep and waking mirror each other: focus is lost before the pause begins and comes
    // back after it has ended. The sound is held or released before the app hears of the pause.
    void pause(bool on) {
        if (on) call("focus", [&] { app_.focus(false); });
        m_.audio->hold(on);
        call("pause", [&] { app_.pause(on); });
        if (!on) call("focus", [&] { app_.focus(true); });
    }

    void sleep() {  // while the window is minimised
        pause(true);
        m_.rest();
        pause(false);
    }

    void play(const ScriptLine& line) {
        // Scripts count y from the top, the input from the bottom: in a window 600 high, y 100
        // becomes 500.
        auto at = [&](size_t word) {
            return Vec2{float(line.number(word)),
                        float(m_.window->height() - line.number(word + 1))};
        };
        // Clamped to the fingers there are, so -1 plays as finger 0.
        auto finger = [&] { return std::clamp(int(line.number(0)), 0, InputState::FINGERS - 1); };
        // The tests aren't exclusive: "fetch" matches twice. Verbs and words were checked when the
        // script was read, which is why the keys can be dereferenced without a test.
        Str verb = line.verb;
        if (verb == "down") m_.input.down(finger(), at(1));
        if (verb == "move") m_.input.move(finger(), at(1));
        if (verb == "up") m_.input.up(finger());
        // A text line that is open in a panel gets the key first; what it takes doesn't reach the
        // game.
        if (verb == "hold" && !m_.panels->lineTakes(*keyNamed(line.text(0))))
            m_.input.key(*keyNamed(line.text(0)), true);
        if (verb == "free") m_.input.key(*keyNamed(line.text(0)), false);
        if (verb == "mouse") m_.input.mouseAt(at(0));
        if (verb == "button") m_.input.button(line.number(0) != 0, line.number(1) != 0);
        if (verb == "wheel") m_.input.wheel(float(line.number(0)));
        if (verb == "answer")
            m_.panels->script({ScriptedAnswer::Button, int(line.number(0)), "", line.text(1)});
        if (verb == "say" || verb == "fetch")
            m_.panels->script({ScriptedAnswer::Text, 0, line.rest, ""});
        auto pick = [&](int choice, const std::string& text = {}, const Path& picture = {}) {
            m_.panels->script({ScriptedAnswer::Pick, choice, text, picture});
        };
        if (verb == "pick") pick(int(line.number(0)), "", line.text(1));
        // The second answer of "fetch": the address was queued as text above, and this pick
        // follows it.
        if (verb == "fetch") pick(LanguageList::BY_ADDRESS);
        if (verb == "template") pick(LanguageList::TEMPLATE, line.rest);
        if (verb == "page") pick(LanguageList::PAGE);
        if (verb == "cancel") m_.panels->script({ScriptedAnswer::Cancel, 0, "", ""});
        if (verb == "shot") m_.window->capture(line.rest);
        if (verb == "resize") m_.window->pull(int(line.number(0)), int(line.number(1)));
        if (verb == "refocus") m_.refocused = true;
        if (verb == "quit") m_.window->quit();
        // Has its own call() inside that of the script, so an error is reported under "command".
        if (verb == "do") call("command", [&] { app_.command(line.rest); });
        if (verb == "pause") {
            pause(true);
            // Sleeps between the two halves of a pause, as if the window had been minimised; a
            // negative time counts as 0.
            m_.clock->sleep(int64_t(std::max(0.0, line.number(0))));
            pause(false);
        }
    }

    // A worker that hangs mustn't keep the program alive, and no destructor may run beside it.
    void end() {
        m_.window->stay();  // for a last box; closing the window again ends that, too
        call("quit", [&] { app_.quit(); });
        m_.window->quit();
        // Whatever the workers still hand over is drained here. Those that don't finish come back
        // by number.
        std::vector<int> left = m_.clock->finish([&] { return drain(); });
        for (int worker : left)
            note("stuck", "worker " + std::to_string(worker) + " is left behind");
        // Must come before _Exit, which runs no destructors and nothing registered with atexit.
        m_.save();
        if (!left.empty()) std::_Exit(exitCode());
    }

    // Only references: run() below owns the machine, and it outlives the loop.
    Machine& m_;
    App& app_;
    Script script_;
};

}  // namespace

int run(App& app, int argc, char** argv) {
    // Answered before anything is set up. The result is 0, or 1 if the text couldn't be written.
    for (int i = 1; i < argc; ++i)
        if (Str(argv[i]) == "--help") return std::fputs(HELP, stdout) < 0;
    // The game goes on when nobody reads its log any more. A browser that it starts gets the default back.
    std::signal(SIGPIPE, [](int) {});
#ifdef M_MMAP_THRESHOLD
    // Left to itself the allocator would keep the room of every picture that was ever decoded
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
#endif
    // Both are declared outside the try block because the loop needs them after it.
    std::unique_ptr<Machine> machine;
    Script script;
    try {
        Options options = readOptions(argc, argv);
        if (!options.input.empty()) script = readScript(options.input);
        machine = std::make_unique<Machine>(options);
        if (!fontFile(*machine->files, DEFAULT_FACE))  // a box could say nothing
            throw std::runtime_error("the game's files are not in " + machine->assets.string());
    } catch (const std::exception& e) {
        set(nullptr);
        // There may be no log yet, so the reason goes to the terminal. Without any arguments even
        // the program's name is missing.
        std::fprintf(stderr, "%s: %s\n", Path(argc > 0 ? argv[0] : "vadrin").filename().c_str(),
                     e.what());
        return 1;
    }
    return Loop(*machine, app, std::move(script)).run();
}

}  // namespace host
