// Text entry: the machine's own panel with one line, opened over the running screen. A panel is described by
// widgets: a label, a text box and two buttons. The frames go on; the form manager asks every frame whether
// the player has finished. An open panel keeps itself alive.
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "framework/core/java/ref.h"
#include "framework/names.h"

namespace tovan::orrin::panel {

/// The machine lays its panel out itself: sizes are nominal, and places without effect.
class Component {
public:
    virtual ~Component() = default;
    virtual int GetWidth() const { return 240; }
    int GetHeight() const { return 12; }
    void SetLocation(int /*x*/, int /*y*/) {}
};

class Label : public Component {
public:
    Label() = default;
    explicit Label(const std::string& text);
    void SetText(const std::string&) {}  // the machine's panel keeps its title

private:
    friend class FepPanel;
    std::string text_;
};

class Button : public Component {
public:
    explicit Button(const std::string& text);
    int GetWidth() const override { return 60; }
    void SetEnabled(bool) {}

private:
    friend class FepPanel;
    std::string label_;
};

class TextBox : public Component {
public:
    static constexpr int DISPLAY_ANY = 0, DISPLAY_PASSWORD = 0;
    /// Kinds of text, for machines with a keyboard for each
    static constexpr int NUMBER = 0, ALPHA = 1, KANA = 2;

    /// Shows the text without end marks, in one line, for KANA.
    TextBox(const std::string& text, int columns, int rows, int displayMode);
    void SetInputMode(int mode) { mode_ = mode; }
    void SetMaxLength(int length) { maxLength_ = length; }
    const std::string& GetText() const { return text_; }

private:
    friend class FepPanel;
    std::string text_;
    int mode_ = KANA;
    int maxLength_ = 0;
};

class FepPanel : public std::enable_shared_from_this<FepPanel> {
public:
    static constexpr int NUMBER = TextBox::NUMBER, ALPHA = TextBox::ALPHA, KANA = TextBox::KANA;
    static constexpr int SOFT_KEY_1 = 0, SOFT_KEY_2 = 1;
    static constexpr int BUTTON_PRESSED = 1, SELECTION_CHANGED = 2, TEXT_CHANGED = 3;
    static constexpr char END_MARK = '\b';  // a name that carries it is never translated

    /// The open panel; null: none.
    static FepPanel* Current() { return current_.get(); }
    static void Abandon() { current_ = nullptr; }  // nobody gets its answer
    virtual ~FepPanel() = default;

    /// The first button confirms, the second goes back. Opening a panel that lacks a widget throws.
    void Add(const Ref<Component>& component);

    void Start() { Start_iOS(text_->maxLength_); }
    void Start_iOS(int maxLen);
    bool Update();  // once a frame; true: the player has finished and the answer is dealt with
    void Show();    // waits for that; the screen stands still

    // Meant for machines on which a panel takes the place of the canvas; without effect here.
    struct Display {
        static void SetCurrent(FepPanel*) {}
        static void SetCurrent(Canvas*) {}
    };
    int GetWidth() const { return 240; }
    int GetHeight() const { return 240; }
    void SetLayoutManager(const void*) {}
    void SetComponentListener(const void*) {}
    void SetSoftLabel(int /*key*/, const std::string&) {}

protected:
    /// The text box holds what was typed. Start() opens the panel again with it.
    virtual void ComponentAction(Component& c, int type, int param) = 0;
    /// In half-width units: ASCII and half-width katakana count 1, everything else 2.
    static int GetStringLength(std::string_view text);

private:
    void Answer(const std::array<std::optional<std::string>, 2>& result);

    static inline std::shared_ptr<FepPanel> current_;

    Ref<Label> label_;
    Ref<TextBox> text_;
    Ref<Button> btn1_, btn2_;
    int delay_ = 0;  // the editor's panel needs a frame to open
};

}  // namespace tovan::orrin::panel
