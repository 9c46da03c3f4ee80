// Surfaces without a program: samples go in, events come out as text.
#pragma once
#include <sstream>
#include <string>
#include <vector>

#include "framework/render/graphics.h"
#include "framework/shell/input/motion_event.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_event.h"
#include "framework/shell/touch/touch_option.h"
#include "tests/test_host.h"

using namespace tovan::orrin;

/// A machine for surfaces that are given their samples directly; it only knows whether something touches it.
class TouchHost : public TestHost {
public:
    // The host held by the base keeps the addresses of the two members below, so this object must
    // outlive everything that reads input or window through it.
    TouchHost() {
        host.input = &input_;
        host.window = &window_;
    }
    // Touch is reported through the first mouse button; the list of fingers stays empty. The state
    // holds until the next call.
    void SetTouched(bool touched) { input_.mouse_.held[0] = touched; }

private:
    // Apart from the mouse this input is constant: no fingers and no keys, so a surface can't be
    // moved by anything the test did not hand it.
    struct Input final : host::Input {
        std::span<const host::Finger> fingers() const override { return {}; }
        const host::Mouse& mouse() const override { return mouse_; }
        bool held(host::Key) const override { return false; }
        bool pressed(host::Key) const override { return false; }
        bool released(host::Key) const override { return false; }
        host::Mouse mouse_;
    } input_;
    struct Window final : host::Window {
        int width() const override { return 240; }
        int height() const override { return 320; }
        void resize(int, int) override {}
        void frameRate(float) override {}
        void quit() override {}
        void capture(const host::Path&) override {}
        std::pair<int, int> battery() const override { return {0, 50}; }
    } window_;
};

/// Writes every event as "3DRAG(5,0)": the id of its rectangle, the kind and, where it has one, its amount.
class Board : public SurfaceBase {
public:
    // Appends to the log, so a test that wants to look at one step alone has to empty the log
    // before it. The event must carry a component, because its id is read without a check.
    void OnTouchEvent(TouchEvent& event) override {
        std::string kind = event.ToString();
        // Cuts the text behind "TYPE_"; the cut at the next space follows below, so "TYPE_DRAG
        // ..." ends as "DRAG".
        kind = kind.substr(kind.find("TYPE_") + 5);
        log += (log.empty() ? "" : " ") + std::to_string(event.component->id) +
               kind.substr(0, kind.find(' '));
        // One amount other than zero is enough for both to be written, which gives "(5,0)"; an
        // event without movement gets no brackets.
        if (event.dx || event.dy)
            log += "(" + std::to_string(event.dx) + "," + std::to_string(event.dy) + ")";
        if (event.pinch) log += "(" + std::to_string(event.pinch) + ")";
        // Called after the entry is complete, so a callback can read this event in the log
        // already. It gets the event itself, not a copy, and may change it.
        if (onEvent) onEvent(event);
    }
    void Draw(Graphics&) override {}
    bool IsGameSurface() override { return true; }
    void RotateClear() override {}

    // May stay empty; the log is written either way.
    std::function<void(TouchEvent&)> onEvent;
    std::string log;
};

class Boards : public SurfaceManagerBase {
public:
    // The boards are entered in the order given, and the test goes on holding them to read their
    // logs.
    explicit Boards(std::vector<Board*> boards) {
        for (Board* board : boards) surfaceList_.Add(board);
    }
    void AdjustSurfaceLayout() override {}

    /// A paint: `draw` registers the rectangles.
    template <class Draw>
    void Paint(Draw draw) {
        // Rectangles of the paint before are cleared first, and `draw` has to run between begin
        // and end, since that is the span in which registering is open.
        ClearTouchComponent();
        BeginTouchRegist(*graphics_);
        draw();
        EndTouchRegist(*graphics_);
    }

private:
    std::unique_ptr<Graphics> graphics_ = std::make_unique<Graphics>();
};

/// "down 10 20", "move 10 20", "up 10 20", "cancel 0 0", "second 10 20" (finger 1 comes too), "both 10 20 50 20".
inline MotionEvent SampleOf(const std::string& text) {
    std::istringstream words(text);
    std::string verb;
    // A text with one point ends the reading early; `second` is then unused, because "both" alone
    // passes it on.
    MotionEvent::Pointer first, second{.id = 1};
    words >> verb >> first.x >> first.y >> second.x >> second.y;
    if (verb == "both") return {MotionEvent::ACTION_MOVE, std::array{first, second}, false};
    if (verb == "second") first.id = 1;
    // A verb that is not listed becomes a cancel without complaint, so a typing error in a test
    // shows up as ACTION_CANCEL.
    const int32_t action = verb == "down"     ? MotionEvent::ACTION_DOWN
                           : verb == "move"   ? MotionEvent::ACTION_MOVE
                           : verb == "up"     ? MotionEvent::ACTION_UP
                           : verb == "second" ? MotionEvent::ACTION_POINTER_DOWN | 512
                                              : MotionEvent::ACTION_CANCEL;
    return {action, std::array{first}, false};
}
