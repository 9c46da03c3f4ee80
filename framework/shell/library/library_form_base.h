// What the framework's own forms share: they take the touches of the game's view for themselves, and a finger on
// one of their rectangles selects it, as the arrow keys do, and presses the select key when it is lifted.
#pragma once
#include <string>
#include <string_view>

#include "framework/shell/forms/form_base.h"

namespace tovan::orrin::form {

class LibraryFormBase : public FormBase {
public:
    static constexpr int32_t ID_DLGCMD = 2;  // the id of all their rectangles
    // A rectangle's value is one of these types and, in its low half, a signed number.
    static constexpr int32_t VALUE_SCROLL = 0x10000, VALUE_SELECT = 0x20000;

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    virtual bool OnTouchEvent(TouchEvent& event);  // false: the view doesn't get it

    static std::string LT(std::string_view text);
    static std::string LT(std::string_view text, std::string_view arg);  // for its "<0>"
    static std::string LT(std::string_view text, int64_t arg);
    static std::string Replace(std::string_view text, std::string_view arg);
    static std::string Replace(std::string_view text, std::string_view old, std::string_view fresh);

    // Touch rectangles; only the top form gets any. With a context they move with its origin.
    static void AddTouch(int32_t id, int x, int y, int w, int h, int32_t value,
                         TouchOption* option);
    static void AddTouch(int32_t id, int x, int y, int w, int h, TouchOption* option) {
        AddTouch(id, x, y, w, h, 0, option);
    }
    static void AddTouch(Graphics& g, int32_t id, int x, int y, int w, int h, int32_t value,
                         TouchOption* option);
    static void AddTouch(Graphics& g, int32_t id, int x, int y, int w, int h, TouchOption* option) {
        AddTouch(g, id, x, y, w, h, 0, option);
    }
    static void AddTouch(int32_t id, TouchOption* option);  // the whole screen

    static int32_t Tv(int32_t type, int32_t value) { return type | (value & 0xFFFF); }
    static int32_t Join(int32_t type, int32_t value);  // the type as it is, or as its high half

protected:
    struct Size {
        int width, height;
    };

    explicit LibraryFormBase(int id) : FormBase(id) {}

    // In game pixels
    static Size GetScreenSize();
    static Size GetRenderSize(const Graphics& g);

    /// Whether the soft key with this label was pressed, or `key` (0: none).
    bool IsPushSoftLabel(const std::string& label, int32_t key);

    // Values of the top form, or of `to`. A rectangle's extended values are set along with it.
    Ptr<TouchValueAccessor> GetTouchValueAccessor() const;
    void Set(int32_t value, const TouchComponent* c) { Set(*GetTouchValueAccessor(), value, c); }
    void Set(int32_t type, int32_t value, const TouchComponent* c) {
        Set(*GetTouchValueAccessor(), type, value, c);
    }
    static void Set(TouchValueAccessor& to, int32_t value, const TouchComponent* c) {
        Set(to, value, static_cast<int16_t>(value), c);
    }
    static void Set(TouchValueAccessor& to, int32_t type, int32_t value, const TouchComponent* c);
    TouchValue Get(int32_t type) const { return Get(*GetTouchValueAccessor(), type); }
    static TouchValue Get(TouchValueAccessor& from, int32_t type);
    static int32_t GetKey(const TouchComponent& c, int32_t defaultKey);
    void OnTouchDlgCmd(int32_t type, int32_t value, TouchEvent& event);

    Ptr<IApplication> app_;  // these three from Init on
    Ptr<Canvas> canvas_;
    Ptr<SurfaceBase> view_;
    int32_t update_ = 0, draw_ = 0;  // calls so far
    int32_t select_ = 0;
};

}  // namespace tovan::orrin::form
