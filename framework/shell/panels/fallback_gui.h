// A text box and a message box that the application draws itself, over the whole window and without any of the
// framework's pictures. While one is open, fingers and mouse are its own. The application owns it; main thread.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "framework/core/geometry.h"
#include "framework/shell/panels/dialog.h"

namespace tovan::orrin::ui {

class FallbackGui {
public:
    static constexpr int GUI_MODE_NONE = 0, GUI_MODE_INPUT = 1, GUI_MODE_DIALOG = 2;
    // In units, which the scale turns into pixels
    static constexpr int BOX_W = 240, OFFSET_FRAME = 4, OFFSET = 12, LABEL_H = 28;
    static constexpr int BUTTON_W = 80, BUTTON_MAX_W = 120, BUTTON_H = 32;
    static constexpr int INPUTFIELD_W = 200, INPUTFIELD_H = 26;
    static constexpr int BOX_H = LABEL_H + INPUTFIELD_H + 2 * OFFSET + BUTTON_H;
    static constexpr int MESSAGE_BOX_H = 160;

    /// Sizes of the letters in pixels. A title or a label that is too wide gets smaller ones.
    struct Styles {
        int input = 20, button = 20, label = 20, message = 12;
    };
    Styles styles;

    /// Pixels a unit in the present window.
    static int GetScale();

    // Each takes the place of a box that is open.
    void StartInput(std::string title, std::string text, std::string positive,
                    std::string negative);
    void StartDialog(int type, std::string title, std::string message,
                     const std::optional<std::string>& cmds);

    int GetMode() const { return guiMode_; }
    bool IsOpen() const { return guiMode_ != GUI_MODE_NONE; }
    // Both stay until the next start.
    int GetResult() const { return guiResult_; }  // one of Dialog's; 0 while it is open
    const std::string& GetText() const { return inputText_; }

    /// Acts on keys, fingers and typed text; may be called several times a frame. True: that has closed the box.
    bool Update();
    void Draw(Graphics& g) const;
    void Close(int result);

    // Where things are, in pixels. Control 0 of the text box is its field; the others are buttons.
    Rect GetBox() const;
    Rect GetControl(int index) const;

private:
    static constexpr int FIELD = 0, NEGATIVE = 1, POSITIVE = 2, NOTHING = -1;

    void Open(int mode, std::string title, std::string text, std::vector<Dialog::Button> controls);
    int Count() const { return static_cast<int>(controls_.size()); }
    bool IsField(int index) const { return guiMode_ == GUI_MODE_INPUT && index == FIELD; }
    void Focus(int index);
    void Choose(int index);
    void ReadInputKeys(Canvas& canvas);
    void ReadDialogKeys(Canvas& canvas);
    void ReadPointers();
    void Point(float x, float y, bool pressed, bool released);
    void DrawField(Graphics& g) const;
    void DrawButton(Graphics& g, int index) const;

    int guiMode_ = GUI_MODE_NONE;
    int guiSelect_ = 0;  // the control with the focus
    int guiResult_ = 0;
    std::string inputTitle_ = "Title";
    std::string inputText_ = "Empty";  // or the message
    std::string composed_;             // not yet confirmed by the input method
    std::vector<Dialog::Button> controls_;
    int pressed_ = NOTHING;     // the control on which a press has begun
    int32_t pointerFrame_ = 0;  // whose fingers have been seen
};

}  // namespace tovan::orrin::ui
