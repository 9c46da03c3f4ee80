// Keys: those of the keyboard, read once a frame, and those that pads on the screen press.
#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/components/ui_component.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/input/pointer_input.h"
#include "framework/shell/panels/fallback_gui.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "framework/text/font.h"

namespace tovan::orrin::ui {

namespace {

using host::Key;

// Rows with this id are still polled: they reach the surfaces and, for Escape and M,
// OnBackOrMenuKey, but set no bit in a keypad. It has to be tested before BitOf, since a shift by
// -1 is undefined.
constexpr int NO_KEY = -1;
constexpr int64_t LONGEST_GUARD = 10'000;  // ms

/// Keys of the keyboard that mean the same; they report as the first of them.
struct KeyGroup {
    std::array<Key, 4> keys;
    // Places in keys from count on are only value-initialised, so a loop over the group stops here
    // and not at the array's end.
    size_t count;
    int id;
};

template <class... Keys>
constexpr KeyGroup Group(int id, Keys... keys) {
    return {{keys...}, sizeof...(keys), id};
}

constexpr Key Plus(Key first, int n) { return static_cast<Key>(static_cast<int>(first) + n); }
// Number(4) has the id 4 and joins Pad0 + 4 with Digit0 + 4, so the host's ten keys of each kind
// have to follow one another.
constexpr KeyGroup Number(int n) { return Group(n, Plus(Key::Pad0, n), Plus(Key::Digit0, n)); }

// A row's place here is also its place in onValidKeys_, which therefore needs one entry for each
// row.
constexpr KeyGroup VALID_KEYS[] = {
    Number(0),
    Number(1),
    Number(2),
    Number(3),
    Number(4),
    Number(5),
    Number(6),
    Number(7),
    Number(8),
    Number(9),
    Group(Canvas::KEYID_ASTERISK, Key::Asterisk),
    Group(Canvas::KEYID_POUND, Key::Hash),
    Group(Canvas::KEYID_ASTERISK, Key::PadMultiply),
    Group(Canvas::KEYID_POUND, Key::PadDivide),
    Group(Canvas::KEYID_UP, Key::Up, Key::W),
    Group(Canvas::KEYID_RIGHT, Key::Right, Key::D),
    Group(Canvas::KEYID_DOWN, Key::Down, Key::S),
    Group(Canvas::KEYID_LEFT, Key::Left, Key::A),
    Group(Canvas::KEYID_SELECT, Key::PadEnter, Key::Space, Key::Z, Key::Return),
    Group(NO_KEY, Key::Escape),
    Group(NO_KEY, Key::Home),
    Group(Canvas::KEYID_B_BACK, Key::Backspace),
    Group(NO_KEY, Key::M),
    Group(Canvas::KEYID_SOFT3, Key::F11),
    Group(Canvas::KEYID_SOFT4, Key::F12),
    Group(Canvas::KEYID_SOFT1, Key::ShiftLeft),
    Group(Canvas::KEYID_SOFT2, Key::ShiftRight),
};

// An id of 4 gives the mask 16. The shift is unsigned so that bit 31 can be reached too; ids lie
// between 0 and 31.
int32_t BitOf(int keyId) { return static_cast<int32_t>(1u << keyId); }

/// The editor's ruler needs the Shift keys: while it is there, the Control keys take their part.
Key InUse(Key key) {
    if (!Config::ORRIN_EDITOR || !IApplication::IsPaintModeEnable()) return key;
    return key == Key::ShiftLeft    ? Key::ControlLeft
           : key == Key::ShiftRight ? Key::ControlRight
                                    : key;
}

/// The editor has no game pad; two soft keys stand for its lower shoulder buttons.
int32_t OnKeyboard(int32_t key) {
    if (!Config::ORRIN_EDITOR) return key;
    return key == Canvas::KEY_ZL   ? Canvas::KEY_SOFT3
           : key == Canvas::KEY_ZR ? Canvas::KEY_SOFT4
                                   : key;
}

// A group is down while at least one of its keys is. Pressing W while Up is held makes no second
// press, and letting go of Up alone makes no release.
bool IsHeld(const KeyGroup& group) {
    return std::any_of(group.keys.begin(), group.keys.begin() + group.count,
                       [](Key key) { return host::get().input->held(InUse(key)); });
}

/// The components with a keypad of their own, each with its form's place on the stack.
template <class Call>
void ForEachModal(Call call) {
    // Without a form manager the loop doesn't run at all. Forms are visited from the bottom of the
    // stack to the top, which GetFocusKeypad relies on when ranks are equal.
    const FormManagerBase* forms = FormManagerBase::GetInstance();
    for (int i = 0; forms && i < forms->GetFormsNum(); ++i) {
        if (forms->IsFormChanging() && !forms->GetForm(i)->IsAlive()) continue;  // a worker has it
        forms->GetForm(i)->ForEachComponent([&](UIComponent& component) {
            if (component.GetKeypad()) call(component, i);
        });
    }
}

}  // namespace

Canvas::Canvas()
    : defaultFont_(std::make_unique<Font>()),
      keypad_(std::make_unique<Keypad>()),
      pointers_(std::make_unique<PointerInput>(*this)) {}
Canvas::~Canvas() = default;

// --- Once a frame

void Canvas::DecideKeyState() {
    IApplication::RunOnUiThread(
        [this] {
            // The lifted pointers, the keyboard and the mouse come before the keypad's own
            // DecideKeyState, so that what they have pressed in this pass is already there when it
            // decides.
            pointers_->CheckLifted();
            PollKeyboard();
            if (Config::ORRIN_EDITOR && host::get().input->released(Key::F6))
                ChangeJoystickButtonType();
            if (!IApplication::IsGUIOpen()) pointers_->ReadMouse();
            CurrentKeypad().DecideKeyState();
            if (!IApplication::IsGUIOpen()) return;
            IApplication::GetCurrentApp()->GetGUI().Update();
            // The box has had its update before this. While it is open GetFocusKeypad returns
            // keypad_, so the presses of this pass have landed in this keypad and no other.
            keypad_->ClearKeyBuffer();  // the screen under the box gets no key
        },
        true);
}

void Canvas::PollKeyboard() {
    // The focus is looked up once, before the loop: if one key opens a component with a keypad,
    // the other keys pressed in the same poll still go to the old one.
    Keypad* const keypads[] = {&GetFocusKeypad()};
    for (size_t i = 0; i < std::size(VALID_KEYS); ++i) {
        // The group reports its first key whichever one is held: Space arrives in OnKeyDown as
        // PadEnter.
        const Key key = InUse(VALID_KEYS[i].keys[0]);
        const bool isDown = IsHeld(VALID_KEYS[i]);
        // This counts held groups per poll, not presses: two groups held through three polls add
        // six.
        pressKeyboardCount_ += isDown;
        // Only a change goes further, so a key that stays down calls OnKeyDown once.
        if (isDown == onValidKeys_[i]) continue;
        onValidKeys_[i] = isDown;
        if (isDown) {
            OnKeyDown(key, KeyEvent(KeyEvent::ACTION_DOWN, key), keypads);
        } else {
            OnKeyUp(key, KeyEvent(KeyEvent::ACTION_UP, key), GetKeypads());
        }
    }
}

// Answers from what the last PollKeyboard saw. Keys in disableKeyBits_ are included, and neither
// the input guard nor the focus plays a part.
int32_t Canvas::GetKeyboardState() const {
    int32_t keys = 0;
    for (size_t i = 0; i < std::size(VALID_KEYS); ++i) {
        if (onValidKeys_[i] && VALID_KEYS[i].id != NO_KEY) keys |= BitOf(VALID_KEYS[i].id);
    }
    return keys;
}

// onValidKeys_ is left as it is, so a key held through the clearing causes no new OnKeyDown until
// it has been let go and pressed again.
void Canvas::ClearKeyBuffer() {
    IApplication::RunOnUiThread(
        [this] {
            CurrentKeypad().ClearKeyBuffer();
            if (surfaceManager_) {
                for (SurfaceBase* surface : surfaceManager_->GetSurfaceList())
                    surface->ClearTouchEvent();
            }
            pointers_->Ignore();
        },
        true);
}

// --- The keyboard

/// Of a group only the key that it reports has the id; of the select keys all have it.
int Canvas::GetKeyID(Key keyCode) {
    for (const KeyGroup& group : VALID_KEYS) {
        // With an end of one, W finds nothing, as the group of Up is compared by Up alone, while
        // Space and Z both find KEYID_SELECT. InUse is applied to the table's side: in paint mode
        // ControlLeft has the id of SOFT1 and ShiftLeft has none.
        const auto end = group.keys.begin() + (group.id == KEYID_SELECT ? group.count : 1);
        if (std::any_of(group.keys.begin(), end,
                        [keyCode](Key key) { return InUse(key) == keyCode; }))
            return group.id;
    }
    return NO_KEY;
}

bool Canvas::OnKeyDown(Key keyCode, const KeyEvent& event, std::span<Keypad* const> keypads) {
    // The surfaces get the raw key first, even one that is disabled or has no id; the call with
    // the mask below is only for keys that pass the test.
    if (surfaceManager_) surfaceManager_->OnKeyDown(keyCode, event);
    const int id = GetKeyID(keyCode);
    if (id != NO_KEY && (BitOf(id) & disableKeyBits_) == 0) {
        // An empty span stands for the canvas's own keypad, here and in OnKeyUp.
        if (keypads.empty()) keypad_->keyStateWork_ |= BitOf(id);
        for (Keypad* keypad : keypads) keypad->keyStateWork_ |= BitOf(id);
        if (surfaceManager_) surfaceManager_->OnKeyDown(BitOf(id));
    }
    // This lies outside the test for disabled keys, so Backspace still goes back when its bit is
    // in disableKeyBits_.
    if (keyCode == Key::Escape || keyCode == Key::Backspace || keyCode == Key::M)
        OnBackOrMenuKey(keyCode);
    return true;
}

/// These keys press the soft key that says "back" or "menu". On a screen without it, Escape asks to quit.
void Canvas::OnBackOrMenuKey(Key keyCode) {
    if (IApplication::IsTermination()) return;
    if (IApplication::IsGUIOpen()) {  // no key reaches past it, and Escape cancels a text box
        const bool text =
            IApplication::GetCurrentApp()->GetGUI().GetMode() == FallbackGui::GUI_MODE_INPUT;
        // With the box open the click goes to keypad_, where the box can find it before
        // DecideKeyState clears that keypad.
        if (text && keyCode == Key::Escape) KeyClick(KEY_B_BACK);
        return;
    }
    const int32_t softKey = FindSoftKey(keyCode == Key::M ? menuSoftLabels_ : backSoftLabels_, 4);
    // Set whether or not a soft key is found, and before KeyDown or the form manager acts on the
    // key.
    GetFocusKeypad().keyBackWork_ = true;
    if (softKey != -1) return KeyDown(softKey, true);
    // Backspace and M come here as well when no label fits, but pass false; only Escape passes
    // true.
    if (FormManagerBase* forms = FormManagerBase::GetInstance())
        forms->ProcessBackKey(keyCode == Key::Escape);
}

bool Canvas::OnKeyUp(Key keyCode, const KeyEvent&, std::span<Keypad* const> keypads) {
    const int id = GetKeyID(keyCode);
    if (id == NO_KEY || (BitOf(id) & disableKeyBits_) != 0) return true;
    if (keypads.empty()) keypad_->keyStateWork_ &= ~BitOf(id);
    for (Keypad* keypad : keypads) keypad->keyStateWork_ &= ~BitOf(id);
    if (surfaceManager_) surfaceManager_->OnKeyUp(BitOf(id));
    return true;
}

/// The modal component in the highest layer, floating ones before the top form's, later before earlier ones.
Keypad& Canvas::GetFocusKeypad() {
    // A floating component in layer 2 ranks 1002 and beats one of the top form in layer 900. This
    // holds as long as the layers of forms stay below 1000.
    constexpr int64_t FLOATING = 1000;               // layers
    if (IApplication::IsGUIOpen()) return *keypad_;  // the application's own box is over them all
    // The canvas's own keypad keeps the focus when no component qualifies.
    Keypad* focus = keypad_.get();
    int64_t best = std::numeric_limits<int64_t>::min();
    ForEachModal([&](UIComponent& component, int form) {
        const bool floats = component.DisplayMode == UIComponent::DisplayModes::Float;
        const bool reached = floats || form == FormManagerBase::GetInstance()->GetFormsNum() - 1;
        const int64_t rank = component.Layer + (floats ? FLOATING : 0);
        // A rank equal to the best isn't turned away, which is how the later component wins. The
        // lowest possible start lets a negative layer win too, if it is the only one.
        if (!component.IsVisible() || !component.Enable || !reached || rank < best) return;
        focus = component.GetKeypad();
        best = rank;
    });
    return *focus;
}

/// All of them: a key is let go wherever it went down, though another one may have the focus by now.
std::vector<Keypad*> Canvas::GetKeypads() {
    // Hidden and disabled components are included, unlike in GetFocusKeypad, because one may have
    // been hidden while its key was down.
    std::vector<Keypad*> keypads{keypad_.get()};
    ForEachModal([&](UIComponent& component, int) { keypads.push_back(component.GetKeypad()); });
    return keypads;
}

// --- Pads on the screen

void Canvas::KeyDown(int32_t key, bool pulse) {
    // Here a key is a mask of bits, not an id. -1 means no key and has to leave early, because as
    // a mask it would set every bit.
    if (key == -1) return;
    Keypad& keypad = GetFocusKeypad();
    keypad.keyEventState_ |= key;
    keypad.keyStateWork_ |= key;
    if (pulse) {
        // The mark from an earlier press without pulse would otherwise stay and apply to this
        // press as well.
        keypad.keyPulseInvalid_ &= ~key;
    } else {
        keypad.keyPulseInvalid_ |= key;
    }
    if (surfaceManager_) surfaceManager_->OnKeyDown(key);
}

void Canvas::KeyUp(int32_t key) {
    if (key == -1) return;
    // keyEventState_ isn't touched, so a pad pressed and let go between two frames still leaves
    // its press there.
    for (Keypad* keypad : GetKeypads()) keypad->keyStateWork_ &= ~key;
    if (surfaceManager_) surfaceManager_->OnKeyUp(key);
}

void Canvas::KeyClick(int32_t key) {
    if (key == -1) return;
    // The key never counts as held: keyStateWork_ stays as it is, and no KeyUp has to follow.
    GetFocusKeypad().keyEventState_ |= key;
    if (!surfaceManager_) return;
    surfaceManager_->OnKeyDown(key);
    surfaceManager_->OnKeyUp(key);
}

void Canvas::KeyClickImmediate(int32_t key) {
    if (key == -1) return;
    // Goes straight into keyPulse_, where KeyClick goes by way of keyEventState_.
    GetFocusKeypad().keyPulse_ |= key;
    if (!surfaceManager_) return;
    surfaceManager_->OnKeyDown(key);
    surfaceManager_->OnKeyUp(key);
}

// --- Questions. Buttons of a game pad are always up.

bool Canvas::CheckKeyState(int32_t key) {
    // The mapping has to come before GetJoystickIndex: in the editor KEY_ZL becomes KEY_SOFT3 and
    // is asked of the keypad, instead of being turned down as a pad button.
    key = OnKeyboard(key);
    return !CheckInputGuard() && GetJoystickIndex(key) == -1 && CurrentKeypad().CheckKeyState(key);
}
bool Canvas::CheckKeyPulse(int32_t key) {
    key = OnKeyboard(key);
    return !CheckInputGuard() && GetJoystickIndex(key) == -1 && CurrentKeypad().CheckKeyPulse(key);
}
bool Canvas::GetKeyPulse(int32_t key) {
    return !CheckInputGuard() && CurrentKeypad().GetKeyPulse(key);
}
bool Canvas::CheckKeyRepeat(int32_t key) { return CheckKeyRepeat(key, defaultKeyRepeatInterval_); }
bool Canvas::CheckKeyRepeat(int32_t key, int interval) {
    key = OnKeyboard(key);
    return !CheckInputGuard() && GetJoystickIndex(key) == -1 &&
           CurrentKeypad().CheckKeyRepeat(key, interval);
}
bool Canvas::CheckKeyDouble(int32_t key) { return CheckKeyDouble(key, defaultKeyDoubleInterval_); }
bool Canvas::CheckKeyDouble(int32_t key, int interval) {
    return !CheckInputGuard() && CurrentKeypad().CheckKeyDouble(key, interval);
}

// A new guard replaces the old one, even by a shorter time. Keys are still collected meanwhile;
// only the questions above answer false.
void Canvas::SetInputGuard(int64_t ms) { inputGuard_ = JSystem::CurrentTimeMillis() + ms; }

/// A guard further ahead than that comes from a clock that has been set back.
bool Canvas::CheckInputGuard() {
    if (inputGuard_ == 0) return false;
    const int64_t rest = inputGuard_ - JSystem::CurrentTimeMillis();
    // A guard of 500 ms set at 1000 has 300 left at 1200 and holds; at 1500 the rest is 0 and it
    // is cleared. If the clock goes back an hour, the rest is over 3'600'000 and the guard is
    // dropped at once instead of blocking input for that hour.
    if (rest > 0 && rest <= LONGEST_GUARD) return true;
    inputGuard_ = 0;
    return false;
}

// --- Fingers

void Canvas::OnInputUpdate() { pointers_->ReadFingers(); }

bool Canvas::OnTouchEvent(const MotionEvent& event) {
    if (!surfaceManager_) return true;
    auto& surfaces = surfaceManager_->GetSurfaceList();
    // Every surface gets the event, the last in the list first; what one of them does with it
    // doesn't keep it from the others.
    for (int i = surfaces.Size() - 1; i >= 0; --i)
        surfaces.ElementAt(i)->OnReceiveTouchEvent(event);
    return true;
}

bool Canvas::OnTrackballEvent(const MotionEvent& event) {
    if (!surfaceManager_) return true;
    auto& surfaces = surfaceManager_->GetSurfaceList();
    for (int i = surfaces.Size() - 1; i >= 0; --i)
        surfaces.ElementAt(i)->OnReceiveTrackballEvent(event);
    return true;
}

bool Canvas::IsGameSkip() const {
    if (!Config::ORRIN_EDITOR) return false;
    const host::Input& input = *host::get().input;
    // The Control keys skip here even in paint mode, where they also stand in for the Shift keys.
    return pointers_->GetRightButton().IsGameSkip() || input.held(Key::ControlLeft) ||
           input.held(Key::ControlRight);
}
bool Canvas::IsTimeSkip() const { return pointers_->GetRightButton().IsTimeSkip(); }
void Canvas::DrawTimeSkip(Graphics& g, SurfaceBase& surface) const {
    pointers_->GetRightButton().Draw(g, surface);
}

void Canvas::CancelTouch() {
    if (!surfaceManager_) return;
    for (SurfaceBase* surface : surfaceManager_->GetSurfaceList()) surface->CancelTouch();
}

}  // namespace tovan::orrin::ui
