// What the window reports, as input of the program.
#include <SDL2/SDL.h>

#include <algorithm>

#include "host/desktop/machine.h"
#include "host/desktop/panels.h"
#include "host/desktop/window.h"

namespace host {

namespace {

// Multiplied by SDL's precise wheel steps, which can be fractions on a touchpad: half a step
// counts 0.05.
constexpr float WHEEL_NOTCH = 0.1f;
// Keys with them change layouts, windows and the like.
constexpr int DESKTOPS = KMOD_ALT | KMOD_GUI;

// The key says this letter. Where a layout has no Latin letters, they are in the places of the US one.
bool says(const SDL_Keysym& sym, SDL_Keycode letter, SDL_Scancode place) {
    // Signs of other scripts and SDL's codes for keys without a sign lie above ASCII. On a Russian
    // layout the key in the place of M says U+044C, so the place decides; on a French one M is
    // Latin and found wherever it sits.
    const bool latin = sym.sym != SDLK_UNKNOWN && sym.sym < 0x80;
    return latin ? sym.sym == letter : sym.scancode == place;
}

std::optional<Key> keyOf(const SDL_Keysym& sym) {
    // Signs go before places: sym is what the key gives without Shift, so the # key of a German
    // keyboard is found here whatever its place.
    if (sym.sym == SDLK_ASTERISK) return Key::Asterisk;
    if (sym.sym == SDLK_HASH) return Key::Hash;
    if (says(sym, SDLK_m, SDL_SCANCODE_M)) return Key::M;
    SDL_Scancode code = sym.scancode;
    // By place, so the digit row works where it gives other signs without Shift. SDL numbers 1 to
    // 9 in a row and puts 0 after them, so 0 has its own case: for 3 this gives Digit0 + 1 + 2.
    if (code >= SDL_SCANCODE_1 && code <= SDL_SCANCODE_9)
        return Key(int(Key::Digit0) + 1 + code - SDL_SCANCODE_1);
    if (code >= SDL_SCANCODE_KP_1 && code <= SDL_SCANCODE_KP_9)
        return Key(int(Key::Pad0) + 1 + code - SDL_SCANCODE_KP_1);
    switch (code) {
        case SDL_SCANCODE_0: return Key::Digit0;
        case SDL_SCANCODE_KP_0: return Key::Pad0;
        case SDL_SCANCODE_F9: return Key::Asterisk;  // for keyboards without such a key
        case SDL_SCANCODE_F10: return Key::Hash;
        case SDL_SCANCODE_KP_MULTIPLY: return Key::PadMultiply;
        case SDL_SCANCODE_KP_DIVIDE: return Key::PadDivide;
        case SDL_SCANCODE_UP: return Key::Up;
        // Letters from here on go by place too, so W, A, S and D keep their block on other
        // layouts; on a French keyboard they are the keys marked Z, Q, S and D.
        case SDL_SCANCODE_W: return Key::W;
        case SDL_SCANCODE_RIGHT: return Key::Right;
        case SDL_SCANCODE_D: return Key::D;
        case SDL_SCANCODE_DOWN: return Key::Down;
        case SDL_SCANCODE_S: return Key::S;
        case SDL_SCANCODE_LEFT: return Key::Left;
        case SDL_SCANCODE_A: return Key::A;
        case SDL_SCANCODE_KP_ENTER: return Key::PadEnter;
        case SDL_SCANCODE_SPACE: return Key::Space;
        case SDL_SCANCODE_Z: return Key::Z;
        case SDL_SCANCODE_RETURN: return Key::Return;
        case SDL_SCANCODE_ESCAPE: return Key::Escape;
        case SDL_SCANCODE_HOME: return Key::Home;
        case SDL_SCANCODE_BACKSPACE: return Key::Backspace;
        case SDL_SCANCODE_F6: return Key::F6;
        case SDL_SCANCODE_F11: return Key::F11;
        case SDL_SCANCODE_F12: return Key::F12;
        case SDL_SCANCODE_LSHIFT: return Key::ShiftLeft;
        case SDL_SCANCODE_RSHIFT: return Key::ShiftRight;
        case SDL_SCANCODE_LCTRL: return Key::ControlLeft;
        case SDL_SCANCODE_RCTRL: return Key::ControlRight;
        case SDL_SCANCODE_Q: return Key::Q;
        default: return std::nullopt;
    }
}

}  // namespace

void Machine::touch(uint32_t kind, int64_t device, Vec2 at) {
    // The position in touching_ is the number that the input knows the finger by. A new finger
    // takes the first free place and keeps it until it is lifted.
    auto finger = std::ranges::find(touching_, device);
    if (kind == SDL_FINGERDOWN && finger == touching_.end())
        finger = std::ranges::find(touching_, NOBODY);
    // With no place free the new finger is ignored, and so are its later moves and its lifting,
    // because it is not found here either.
    if (finger == touching_.end()) return;
    int id = int(finger - touching_.begin());
    if (kind == SDL_FINGERDOWN) {
        *finger = device;
        input.down(id, at);
    } else {
        // Lifting also moves first, so that the input has the finger's last position before it
        // goes up.
        input.move(id, at);
    }
    if (kind != SDL_FINGERUP) return;
    input.up(id);
    *finger = NOBODY;
}

// Keys and fingers belong to somebody else from now on, who also gets to see how they are lifted.
void Machine::forgetInput() {
    input.clear();
    shift_.reset();
    // A finger that still rests on the screen has lost its place: its moves and its lifting are
    // dropped until it goes down anew.
    std::ranges::fill(touching_, NOBODY);
}

// Whatever goes down together with Alt or Super is the desktop's. Shift may be the first of them: it waits a moment.
void Machine::tellKey(const SDL_Keysym& sym, bool isDown) {
    const std::optional<Key> key = keyOf(sym);
    const bool isDesktops = sym.mod & DESKTOPS;
    if (isDesktops) shift_.reset();
    // Releases pass even with Alt or Super held; otherwise a key pressed before them would stay
    // down for the program.
    if (!key || (isDown && isDesktops)) return;
    const bool isShift = key == Key::ShiftLeft || key == Key::ShiftRight;
    if (isShift && isDown) {
        // Only noted, with the time. If Alt or Super follows, the note is dropped and the program
        // never sees this Shift.
        shift_ = {*key, clock->steady()};
        return;
    }
    // A Shift tapped and released while it still waited gets its press now, just ahead of the
    // release.
    if (isShift) pressShift();
    input.key(*key, isDown);
}

// Does nothing when no Shift waits, and forgets the waiting one after its press, so a second call
// can't press it twice.
void Machine::pressShift() {
    if (shift_) input.key(shift_->key, true);
    shift_.reset();
}

// True: the event was typed or pasted text, or a key that the program's line takes.
bool Machine::tellText(const SDL_Event& event) {
    switch (event.type) {
        case SDL_KEYDOWN: {
            // Ctrl+V is asked for by letter, so pasting also works on layouts without Latin
            // letters.
            bool paste =
                event.key.keysym.mod & KMOD_CTRL && says(event.key.keysym, SDLK_v, SDL_SCANCODE_V);
            if (char* text = paste ? SDL_GetClipboardText() : nullptr) {
                panels->type(text);
                SDL_free(text);
                return true;
            }
            std::optional<Key> key = keyOf(event.key.keysym);
            // False lets pump() offer the key to the open panel, or else to the game.
            return key && panels->lineTakes(*key);
        }
        case SDL_TEXTINPUT: panels->type(event.text.text); return true;
        case SDL_TEXTEDITING: panels->compose(event.edit.text); return true;
#ifdef SDL_HINT_IME_SUPPORT_EXTENDED_TEXT
        case SDL_TEXTEDITING_EXT:
            panels->compose(event.editExt.text);
            // SDL allocates the extended text and leaves freeing it to the receiver, while the
            // text of the plain event lies in the event itself.
            SDL_free(event.editExt.text);
            return true;
#endif
        default: return false;
    }
}

// True: the event was one for the open panel.
bool Machine::tellPanel(const SDL_Event& event) {
    bool down = event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_FINGERDOWN;
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            // The panel's points count downwards from the top, unlike those that pump() gives to
            // the input.
            panels->point(window->pixels(float(event.button.x), float(event.button.y)), down,
                          !down);
            return true;
        case SDL_FINGERDOWN:
        case SDL_FINGERUP:
            panels->point({event.tfinger.x * float(window->width()),
                           event.tfinger.y * float(window->height())},
                          down, !down);
            return true;
        case SDL_KEYDOWN:
            // Taken without effect: neither the panel nor the game beneath it gets what is meant
            // for the desktop.
            if (event.key.keysym.mod & DESKTOPS) return true;
            if (event.key.keysym.scancode == SDL_SCANCODE_DELETE) panels->eraseNext();
            if (event.key.keysym.scancode == SDL_SCANCODE_END) panels->goToEnd();
            if (std::optional<Key> key = keyOf(event.key.keysym))
                panels->key(*key, event.key.repeat);
            return true;
        // Swallowed, so that the game under the panel doesn't react. Mouse motion is not in this
        // list and still reaches the input.
        case SDL_KEYUP:
        case SDL_MOUSEWHEEL:
        case SDL_FINGERMOTION: return true;
        default: return false;
    }
}

void Machine::pump() {
    SDL_Event event;
    auto point = [&](float x, float y) {  // of the window, to pixels upwards
        Vec2 at = window->pixels(x, y);
        // Turns the vertical axis round: in a window 600 pixels high, y 100 from the top becomes
        // 500 from the bottom.
        return Vec2{at.x, float(window->height()) - at.y};
    };
    while (SDL_PollEvent(&event)) {
        // The order matters: a line being typed gets first choice of the event, then the open
        // panel, and the game gets what is left.
        if (panels && (panels->open() || panels->typingLine()) && tellText(event)) continue;
        if (panels && panels->open() && tellPanel(event)) continue;
        switch (event.type) {
            case SDL_QUIT: window->quit(); break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) refocused = true;
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                // The game sees one press however long a key is held; repeats are passed on only
                // to panels.
                if (!event.key.repeat) tellKey(event.key.keysym, event.type == SDL_KEYDOWN);
                break;
            case SDL_MOUSEMOTION:
                input.mouseAt(point(float(event.motion.x), float(event.motion.y)));
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                // The position goes first, so that the click counts where the button went down and
                // not where the mouse was last seen.
                input.mouseAt(point(float(event.button.x), float(event.button.y)));
                if (event.button.button == SDL_BUTTON_LEFT ||
                    event.button.button == SDL_BUTTON_RIGHT)
                    input.button(event.button.button == SDL_BUTTON_RIGHT,
                                 event.type == SDL_MOUSEBUTTONDOWN);
                break;
            case SDL_MOUSEWHEEL: input.wheel(event.wheel.preciseY * WHEEL_NOTCH); break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP:
                // SDL gives fingers as shares of the window from 0 to 1, from the top: 0.25 in a
                // height of 600 is 450 from the bottom.
                touch(event.type, event.tfinger.fingerId,
                      {event.tfinger.x * float(window->width()),
                       (1 - event.tfinger.y) * float(window->height())});
                break;
            default: break;
        }
    }
}

}  // namespace host
