// The screen as the forms know it: a key pad, four soft keys with labels, one drawing context, a banner.
// Made on first use, lives to the end of the process. The labels a form asks for take effect, and are
// matched by the back and menu keys, from the end of the frame's update on.
#pragma once
#include <array>
#include <bitset>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/names.h"
#include "framework/shell/input/joystick.h"
#include "framework/shell/input/key_event.h"
#include "framework/shell/input/keypad.h"

namespace tovan::orrin::ui {

/// Absent: the key doesn't exist. Empty: it is there without a label.
using SoftLabel = std::optional<std::string>;

class Canvas : public Joystick {
public:
    static constexpr int SOFT_KEY_1 = 0;  // left
    static constexpr int SOFT_KEY_2 = 1;  // right
    static constexpr int SOFT_KEY_3 = 2;
    static constexpr int SOFT_KEY_4 = 3;

    // A key is a bit; ids 14 and 15 don't exist.
    static constexpr int KEYID_0 = 0, KEYID_1 = 1, KEYID_2 = 2, KEYID_3 = 3, KEYID_4 = 4;
    static constexpr int KEYID_5 = 5, KEYID_6 = 6, KEYID_7 = 7, KEYID_8 = 8, KEYID_9 = 9;
    static constexpr int KEYID_ASTERISK = 10, KEYID_POUND = 11;
    static constexpr int KEYID_GAMEPAD1 = 12, KEYID_GAMEPAD2 = 13;
    static constexpr int KEYID_LEFT = 16, KEYID_UP = 17, KEYID_RIGHT = 18, KEYID_DOWN = 19;
    static constexpr int KEYID_SELECT = 20;
    static constexpr int KEYID_SOFT1 = 21, KEYID_SOFT2 = 22, KEYID_SOFT3 = 23, KEYID_SOFT4 = 24;
    static constexpr int KEYID_USER1 = 25, KEYID_USER2 = 26, KEYID_USER3 = 27;
    static constexpr int KEYID_USER4 = 28, KEYID_USER5 = 29, KEYID_USER6 = 30;
    static constexpr int KEYID_B_BACK = 31;

    static constexpr int32_t KEY_0 = 1 << 0, KEY_1 = 1 << 1, KEY_2 = 1 << 2, KEY_3 = 1 << 3;
    static constexpr int32_t KEY_4 = 1 << 4, KEY_5 = 1 << 5, KEY_6 = 1 << 6, KEY_7 = 1 << 7;
    static constexpr int32_t KEY_8 = 1 << 8, KEY_9 = 1 << 9;
    static constexpr int32_t KEY_ASTERISK = 1 << 10, KEY_POUND = 1 << 11;
    static constexpr int32_t KEY_GAMEPAD1 = 1 << 12, KEY_GAMEPAD2 = 1 << 13;
    static constexpr int32_t KEY_LEFT = 1 << 16, KEY_UP = 1 << 17;
    static constexpr int32_t KEY_RIGHT = 1 << 18, KEY_DOWN = 1 << 19;
    static constexpr int32_t KEY_SELECT = 1 << 20;
    static constexpr int32_t KEY_SOFT1 = 1 << 21, KEY_SOFT2 = 1 << 22;
    static constexpr int32_t KEY_SOFT3 = 1 << 23, KEY_SOFT4 = 1 << 24;
    static constexpr int32_t KEY_USER1 = 1 << 25, KEY_USER2 = 1 << 26, KEY_USER3 = 1 << 27;
    static constexpr int32_t KEY_USER4 = 1 << 28, KEY_USER5 = 1 << 29, KEY_USER6 = 1 << 30;
    static constexpr int32_t KEY_B_BACK = std::numeric_limits<int32_t>::min();
    static constexpr int32_t KEY_BACK = 32769;  // no mask: asks for a pulse of the back key

    // Buttons of a game pad: the pad's bit and a low one.
    static constexpr int32_t KEY_GAMEPAD = KEY_GAMEPAD1 | KEY_GAMEPAD2;
    static constexpr int32_t KEY_A = 4097, KEY_B = 4098, KEY_X = 4100, KEY_Y = 4104;
    static constexpr int32_t KEY_L = 4112, KEY_R = 4128, KEY_ZL = 4160, KEY_ZR = 4224;
    static constexpr int32_t KEY_PLUS = 4352, KEY_MINUS = 4608;
    static constexpr int32_t KEY_LSTICK_LEFT = 8193, KEY_LSTICK_RIGHT = 8194;
    static constexpr int32_t KEY_LSTICK_UP = 8196, KEY_LSTICK_DOWN = 8200;
    static constexpr int32_t KEY_RSTICK_LEFT = 8208, KEY_RSTICK_RIGHT = 8224;
    static constexpr int32_t KEY_RSTICK_UP = 8256, KEY_RSTICK_DOWN = 8320;

    // For programs that come from phones with such a canvas; nothing here reads them.
    static constexpr int TIMER_EXPIRED_EVENT = 0, RESUME_VM_EVENT = 1;
    static constexpr int KEY_RELEASED_EVENT = 2, KEY_PRESSED_EVENT = 3;
    static constexpr int OP_REPL = 0, OP_ADD = 1, OP_SUB = 2;

    static Canvas* GetInstance(bool make = true);
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    // --- Painting
    Graphics* BeginPaint();  // with the screen's own context
    void EndPaint();
    /// Without a context it takes the screen's own; null when that one is painting already. Mesh -1: all of them.
    Graphics* BeginPaint(Graphics* g, int meshId);
    void EndPaint(Graphics* g, int meshId);
    Graphics* BeginAlterStaticRender(Graphics* g, int meshId);
    void EndAlterStaticRender(Graphics* g, int meshId);
    Graphics* GetGraphicsInstance() const { return graphics_; }
    void SetBackground(int32_t argb) { background_ = argb; }
    void SetBackColor(int32_t argb) { background_ = argb; }
    int32_t GetBackColor() const { return background_; }
    void DrawStringBG(Graphics& g, const std::string& text, int x, int y, int fontSize,
                      int32_t textColor, int32_t bgColor, int anchor);
    void DrawDebugInfo(Graphics& g);

    // --- Soft keys
    void SetSoftLabel(const SoftLabel& left, const SoftLabel& right, const SoftLabel& soft3 = {},
                      const SoftLabel& soft4 = {});
    void SetSoftLabel(int type, const SoftLabel& label);  // takes effect at once
    void UpdateSoftLabel();
    const SoftLabel& GetSoftLabel(int id) const;
    const SoftLabel& GetSoftLabelL() const { return GetSoftLabel(SOFT_KEY_1); }
    const SoftLabel& GetSoftLabelR() const { return GetSoftLabel(SOFT_KEY_2); }
    /// Labels that make a soft key answer to the back or menu key of the machine, whatever their case.
    void RegistBackSoftLabel(const std::string& label);
    void UnregistBackSoftLabel(const std::string& label);
    void RegistMenuSoftLabel(const std::string& label);
    void UnregistMenuSoftLabel(const std::string& label);
    int32_t GetShowBackSoftKey() const;  // KEY_SOFT1, KEY_SOFT2 or -1

    // --- Keys. Queries answer from the last latch, and false while the input guard holds.
    void DecideKeyState();
    void ClearKeyBuffer();
    bool CheckKeyState(int32_t key);
    bool CheckKeyPulse(int32_t key);  // true once a press
    bool GetKeyPulse(int32_t key);
    bool CheckKeyRepeat(int32_t key);
    bool CheckKeyRepeat(int32_t key, int interval);
    bool CheckKeyDouble(int32_t key);
    bool CheckKeyDouble(int32_t key, int interval);
    int32_t GetKeyState() const { return CurrentKeypad().GetKeyState(); }
    int32_t GetKeypadState() const { return CurrentKeypad().GetKeypadState(); }
    /// What the keyboard holds down, also after a message box or a new screen has cleared the keys.
    int32_t GetKeyboardState() const;
    void SetKeyRepeatInterval(int frames) { defaultKeyRepeatInterval_ = frames; }
    int GetKeyRepeatInterval() const { return defaultKeyRepeatInterval_; }
    void SetKeyDoubleInterval(int frames) { defaultKeyDoubleInterval_ = frames; }
    int GetKeyDoubleInterval() const { return defaultKeyDoubleInterval_; }
    // Keys pressed by pads on the screen; -1 does nothing.
    void KeyDown(int32_t key, bool pulse);
    void KeyUp(int32_t key);
    void KeyClick(int32_t key);           // held for the next latch
    void KeyClickImmediate(int32_t key);  // a pulse that is seen at once
    bool OnKeyDown(host::Key keyCode, const KeyEvent& event, std::span<Keypad* const> keypads = {});
    bool OnKeyUp(host::Key keyCode, const KeyEvent& event, std::span<Keypad* const> keypads = {});
    static int GetKeyID(host::Key keyCode);
    Keypad& GetFocusKeypad();
    Keypad& CurrentKeypad() const { return currentKeypad_ ? *currentKeypad_ : *keypad_; }
    void SetCurrentKeypad(Keypad* keypad) { currentKeypad_ = keypad; }  // null: the canvas's own
    void SetDisableKeyBits(int32_t keyBits) { disableKeyBits_ = keyBits; }
    void SetInputGuard(int64_t ms);
    bool CheckInputGuard();
    bool HasKeyboard() const { return pressKeyboardCount_ > 0; }

    // --- Fingers, mouse, wheel
    void OnInputUpdate();                         // fingers have changed
    bool OnTouchEvent(const MotionEvent& event);  // to every surface
    void CancelTouch();                           // on every surface
    bool OnTrackballEvent(const MotionEvent& event);
    // The editor's ways to hurry: the right button or a Control key, and a double click that is held.
    bool IsGameSkip() const;
    bool IsTimeSkip() const;
    void DrawTimeSkip(Graphics& g, SurfaceBase& surface) const;
    bool IsMessageSkip() const { return false; }

    // --- Screen
    void SetSurfaceManager(SurfaceManagerBase* manager) { surfaceManager_ = manager; }
    Ptr<SurfaceManagerBase> GetSurfaceManager() const { return surfaceManager_; }
    int GetWidth() const;
    int GetWidth2() const { return GetWidth(); }
    int GetHeight() const;
    int GetHeight2() const { return GetHeight(); }
    void SetAspectRatio(int width, int height);
    void SetAspectRatio();  // the screen's own again
    int GetStatusBarPosition() const;
    int GetStatusBarHeight() const;
    bool IsGetStatusBarHeight() const { return true; }
    bool IsGetStatusBarPosition() const { return false; }
    bool IsFullscreen() const;
    void Fullscreen(bool enable);
    bool IsLinearFilterEnable() const { return false; }
    void SetLinearFilterEnable(bool) {}

    // --- Banner, browser, device
    bool UpdateAdMobView();  // true: a banner is being made or removed
    Ptr<AdMobView> GetAdMobView() const { return admobView_.get(); }
    /// Opens a web address in the system's browser; false when that failed.
    static bool OpenBrowser(const std::string& url);
    static int lastOpenBrowserFrame_;
    std::string ImeOnBlock(const std::string& text, int displayMode, int inputMode);
    static void Vibrator(bool on);
    static void Vibrator(int64_t ms);
    static void Vibrator(std::span<const int64_t> pattern);

    // --- Screen cursor
    void InitScreenCursor();
    void SetScreenPointer(float x, float y);
    void SetScreenCursor(float x, float y);
    void JumpScreenCursor(float x, float y);
    std::optional<std::array<float, 2>> GetScreenCursor() const;  // none unless IsPointingMode()
    bool IsPointingMode() const { return !IsJoystick(); }
    void DrawScreenCursor(Graphics& g);

    // Meant for other machines; without effect here.
    void SetDisplayCurrent(IApplication*) {}
    void Paint(const void*) {}
    void LockAndUnlock() {}
    void RemoveView() {}
    static void BackLight(bool) {}
    static void VersionUp(const std::string&) {}
    static bool JumpStore(int64_t) { return false; }
    static bool JumpStore(const std::string&) { return false; }
    static bool JumpStorePellwick() { return false; }
    int GetSyncMillSecound(int) const { return 0; }

private:
    Canvas();
    void Init();
    void ProbeDepth();
    Graphics* TakeGraphics(Graphics* g);
    Graphics* PreparePaint(Graphics* g, int meshId);
    void ReleaseGraphics(Graphics* g);
    static std::string ToWebAddress(std::string url);
    /// The soft key whose label is the first of `labels` to be shown; -1 when none is.
    int32_t FindSoftKey(const std::vector<std::string>& labels, int count) const;
    std::vector<Keypad*> GetKeypads();
    void PollKeyboard();
    void OnBackOrMenuKey(host::Key keyCode);

    std::unique_ptr<Graphics> graphicsBuffer_;  // the screen's context
    Graphics* graphics_ = nullptr;              // the same during a paint
    int32_t background_ = 0;
    std::unique_ptr<Font> defaultFont_;
    SurfaceManagerBase* surfaceManager_ = nullptr;
    float aspectRatio_ = std::numeric_limits<float>::quiet_NaN();  // height in percent of the width
    std::shared_ptr<AdMobView> admobView_;
    bool updateAdMobViewRun_ = false;

    std::array<SoftLabel, 4> softLabel_{"", ""};      // asked for
    std::array<SoftLabel, 4> showSoftLabel_{"", ""};  // in effect
    std::vector<std::string> backSoftLabels_;
    std::vector<std::string> menuSoftLabels_;

    std::unique_ptr<Keypad> keypad_;
    Keypad* currentKeypad_ = nullptr;
    int defaultKeyRepeatInterval_ = 10;
    int defaultKeyDoubleInterval_ = 4;
    int32_t disableKeyBits_ = 0;
    std::bitset<32> onValidKeys_;  // groups of the keyboard that were down at the last poll
    int pressKeyboardCount_ = 0;
    int64_t inputGuard_ = 0;

    std::array<float, 2> screenPointer_{};
    std::array<float, 2> screenCursor_{};
    int screenCursorResumptionFrame_ = 0;
    int screenCursorDrawFrame_ = 0;

    std::unique_ptr<PointerInput> pointers_;
};

}  // namespace tovan::orrin::ui
