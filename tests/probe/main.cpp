// A small application that drives the host: rectangles, texts, an event log, and one command for each
// thing that a test wants to happen.
#include <atomic>
#include <chrono>
#include <sstream>
#include <thread>

#include "host/host.h"
#include "tests/support/shapes.h"

namespace {

using namespace host;

// paint() finds the bold line by its index 4, so a line put in before it would take over the bold
// face.
constexpr Str LINES[] = {"むらをそだてよう", "ﾒﾆｭｰ ｱｲﾃﾑ ｼﾞｮｳﾎｳ", "武将来訪 戦国乱世",
                         "Village 1560 ¥980", "太字 Bold"};

// command() starts questions, requests and sounds; frame() then polls them and logs how they
// ended. What happens goes to the log through tell().
class Probe final : public App {
    void create() override { get().window->frameRate(20); }
    void start() override {}

    void frame() override {
        drain();
        // Indexed by the number of the phase, so the order must be that of its enum.
        const char* phases[] = {"began", "moved", "still", "ended", "cancelled"};
        for (const Finger& f : get().input->fingers())
            tell() << "finger " << f.id << " " << phases[int(f.phase)] << " " << f.x << " " << f.y;
        for (int key = 0; key < int(Key::Count); ++key) {
            if (get().input->pressed(Key(key))) tell() << "key " << key << " pressed";
            if (get().input->released(Key(key))) tell() << "key " << key << " released";
        }
        if (float wheel = get().input->mouse().wheel) tell() << "wheel " << wheel;
        // Polled only while a question is open. A missing choice is logged as -1.
        if (asking_)
            if (std::optional<Answer> answer = get().panels->answer()) {
                tell() << "answer " << answer->choice.value_or(-1) << " " << answer->text;
                asking_ = false;
            }
        if (request_ && request_->done()) {
            tell() << "reply " << request_->reply().size() << " bytes " << request_->error();
            request_ = nullptr;
        }
        // Dropped once it is over, so that one sound logs one silence.
        if (voice_ && !voice_->playing()) {
            tell() << "silence";
            voice_ = nullptr;
        }
    }

    void lateFrame() override {}
    void passes() override {}
    void touch() override { tell() << "touch"; }

    void paint() override {
        if (still_) return;
        Window& window = *get().window;
        float w = float(window.width()), h = float(window.height());
        // Maps pixels, counted from the lower left, to -1..1: with a width of 800, x = 0 gives -1
        // and x = 800 gives 1. Depth 1 goes to -1 and depth -100 to 1.
        Mat4 screen{
            {2 / w, 0, 0, 0, 0, 2 / h, 0, 0, 0, 0, -2.0f / 101, 0, -1, -1, -99.0f / 101, 1}};
        auto rectangle = [&](Rect r, Color c) {
            Shapes one;
            // Callers count y from the top, so it is turned over: with h = 600, a y of 8 and a
            // height of 12 become 580.
            one.add({r.x, h - r.y - r.h, r.w, r.h}, 0, c);
            get().gpu->draw(one, screen, {});
        };
        rectangle({0, 0, w, h}, {0.13f, 0.2f, 0.16f});
        Gui& gui = *get().gui;
        const Face* face = gui.face("Fonts/default");
        float y = 8;
        for (float scale : {1.0f, 2.0f, 4.5f})
            for (const Str& line : LINES) {
                // The scales give sizes 12, 24 and 54. `line` refers into LINES, so comparing
                // addresses finds the bold one.
                TextStyle style{face, int(12 * scale), &line == &LINES[4], {1, 1, 0.9f}};
                // Shows the measured width behind the text, so it must be drawn before the label.
                rectangle({8, y, gui.width(line, style), float(style.size)}, {0.5f, 0.15f, 0.15f});
                gui.label(line, 8, y, style);
                y += float(style.size) + 4;
            }
    }

    void endFrame() override {}
    void pause(bool on) override { tell() << (on ? "pause" : "resume"); }
    void focus(bool on) override { tell() << (on ? "focus" : "no focus"); }
    void quit() override {
        tell() << "quit";
        ending_ = true;
    }

    int drain() override {
        int count = 0;
        // The commas run in order when a task waits: count it, release the worker, then log it
        // unless quit() has come. After quit() it still counts.
        if (waiting_ && (++count, waiting_ = false, !ending_)) tell() << "task of a worker";
        return count;
    }

    // "box 3 TITLE TEXT" and so on.
    void command(Str text) override {
        // Splits at blanks, so an argument is one word. Missing ones stay empty, on which the stoi
        // of "box" throws.
        std::istringstream words{std::string(text)};
        std::string verb, first, second, third;
        words >> verb >> first >> second >> third;
        Host& host = get();
        if (verb == "box")
            tell() << "result " << host.panels->message(std::stoi(first), second, third, "");
        if (verb == "ask") host.panels->askText(first, second, 2, "決定", "戻る");
        if (verb == "language")
            host.panels->askLanguage({"Language", {{"日本語", {0, ""}}, {"English", {1, ""}}}});
        // With |= a later command doesn't close a question that still waits for its answer.
        asking_ |= verb == "ask" || verb == "language";
        if (verb == "toast") host.panels->toast(first);
        if (verb == "browse") host.panels->toast(host.web->browse(first) ? "shown" : "refused");
        // Replaces a request that is still under way, whose reply is then not logged.
        if (verb == "get") request_ = host.web->get(first);
        if (verb == "still") still_ = true;
        if (verb == "throw") throw std::runtime_error("on purpose");
        if (verb == "play") {
            voice_ = host.audio->voice();
            voice_->clip(host.audio->load(first));
            voice_->play();
        }
        if (verb == "work")  // hands a task over and waits until it is done, three times
            host.clock->start([this] {
                for (int i = 0; i < 3; ++i) {
                    // Set before wake(), so that a drain() from then on finds the task. The worker
                    // sleeps until drain() clears it.
                    waiting_ = true;
                    get().clock->wake();
                    while (waiting_) get().clock->sleep(-1, [this] { return !waiting_; });
                    get().clock->sleep(100);
                }
            });
        if (verb == "stick")  // never ends, from the beginning or from the program's end on
            host.clock->start([late = first == "late"] {
                if (late) get().clock->sleep(-1);
                // Doesn't sleep by the host's clock, so the end of the program can't wake it as it
                // does in "hang".
                for (;;) std::this_thread::sleep_for(std::chrono::seconds(1));
            });
        if (verb == "hang")  // ends only with the program
            host.clock->start([] {
                while (get().clock->sleep(-1)) {}
            });
    }

    struct Line : std::ostringstream {  // one line of the log
        // Runs at the end of the statement that called tell(), when all parts have been streamed
        // in.
        ~Line() override { get().log(str()); }
    };
    // Returned without a copy, so a statement writes one line and not two.
    static Line tell() { return Line(); }

    bool asking_ = false, still_ = false;
    // Atomic, as the worker of "work" and whoever calls drain() both touch waiting_.
    std::atomic<bool> waiting_ = false, ending_ = false;
    std::unique_ptr<Request> request_;
    std::unique_ptr<Voice> voice_;
};

}  // namespace

int main(int argc, char** argv) {
    Probe probe;
    return run(probe, argc, argv);
}
