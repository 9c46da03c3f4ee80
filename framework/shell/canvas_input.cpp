// Keys and fingers: none is pressed.
#include "framework/bridge/ad_mob_view.h"
#include "framework/core/java/j_system.h"
#include "framework/render/graphics.h"
#include "framework/shell/canvas.h"
#include "framework/shell/motion_event.h"
#include "framework/text/font.h"

namespace tovan::orrin::ui {

// Empty, but it must be a complete type before the constructor and destructor below, as unique_ptr
// needs that to delete it.
struct Canvas::Pointers {};

Canvas::Canvas()
    : defaultFont_(std::make_unique<Font>()),
      keypad_(std::make_unique<Keypad>()),
      pointers_(std::make_unique<Pointers>()) {}
Canvas::~Canvas() = default;

// The key calls keep no state between them, so their order doesn't matter: a check after KeyDown
// still gives false.
void Canvas::DecideKeyState() {}
void Canvas::ClearKeyBuffer() {}
bool Canvas::CheckKeyState(int32_t) { return false; }
bool Canvas::CheckKeyPulse(int32_t) { return false; }
bool Canvas::GetKeyPulse(int32_t) { return false; }
bool Canvas::CheckKeyRepeat(int32_t) { return false; }
bool Canvas::CheckKeyRepeat(int32_t, int) { return false; }
bool Canvas::CheckKeyDouble(int32_t) { return false; }
bool Canvas::CheckKeyDouble(int32_t, int) { return false; }
void Canvas::KeyDown(int32_t, bool) {}
void Canvas::KeyUp(int32_t) {}
void Canvas::KeyClick(int32_t) {}
void Canvas::KeyClickImmediate(int32_t) {}
bool Canvas::OnKeyDown(host::Key, const KeyEvent&, std::span<Keypad* const>) { return true; }
bool Canvas::OnKeyUp(host::Key, const KeyEvent&, std::span<Keypad* const>) { return true; }
// Every key gives -1.
int Canvas::GetKeyID(host::Key) { return -1; }
// The canvas owns this keypad, so the reference holds only as long as the canvas does.
Keypad& Canvas::GetFocusKeypad() { return *keypad_; }
// Stores an end time, not a length: 500 at clock time 10000 gives 10500. A later call replaces the
// earlier end, even with a sooner one.
void Canvas::SetInputGuard(int64_t ms) { inputGuard_ = JSystem::CurrentTimeMillis() + ms; }
bool Canvas::CheckInputGuard() { return false; }

void Canvas::OnInputUpdate() {}
bool Canvas::OnTouchEvent(const MotionEvent&) { return true; }
bool Canvas::OnTrackballEvent(const MotionEvent&) { return true; }

std::optional<std::array<float, 2>> Canvas::GetScreenCursor() const { return std::nullopt; }

}  // namespace tovan::orrin::ui
