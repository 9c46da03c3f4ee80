// The modal message box. That of the machine waits for the player, and its answer is there on the next line.
// With Config::GUI_DIALOG it is a DialogForm on the stack, whose answer comes in a later frame.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/names.h"

namespace tovan::orrin::ui {

class Dialog {
public:
    static constexpr int DIALOG_INFO = 0;
    static constexpr int DIALOG_WARNING = 1;
    static constexpr int DIALOG_ERROR = 2;
    static constexpr int DIALOG_YESNO = 3;
    static constexpr int DIALOG_YESNOCANCEL = 4;

    static constexpr int BUTTON_OK = 1;
    static constexpr int BUTTON_CANCEL = 2;
    static constexpr int BUTTON_YES = 4;
    static constexpr int BUTTON_NO = 8;

    static constexpr int NO_ANSWER = -1;  // not yet, or closed without a choice

    using OnFinishMethod = std::function<void(int result)>;
    struct Button {
        std::string text;
        int result = 0;
    };
    /// At least one. Labels are those of `cmds`, between commas, or the type's own. Results are the type's, and
    /// BUTTON_CANCEL beyond them; with labels for a type that is none of the above, their positions.
    static std::vector<Button> GetButtons(int type, const std::optional<std::string>& cmds);

    Dialog(int type, const std::string& title);

    /// "<br>" begins a new line.
    void SetText(const std::string& msg);
    /// The address opens on OK or Yes. It never comes out of the text, which may quote a file or a server.
    void SetLink(std::string address) { url_ = std::move(address); }
    void SetButtons(std::vector<std::string> labels) { cmds_ = std::move(labels); }
    // The look of a box is not the caller's to choose: font and background are only kept for him.
    void SetFont(const Font& font);
    Font GetFont() const;
    void SetBackground(int32_t argb) { background_ = argb; }
    int32_t GetBackground() const { return background_; }
    void SetSoftLabel(int /*key*/, const std::string& /*label*/) {}
    /// One of BUTTON_, or NO_ANSWER; that at once with Config::GUI_DIALOG.
    int Show();
    /// In a box of either kind; `next` gets the answer, before this returns or in a later frame.
    void ShowThen(OnFinishMethod next);

    // --- As a form. It goes on when this object has gone.
    int Show(OnFinishMethod onFinishMethod);  // gives NO_ANSWER
    void Start();
    bool Update();  // the form manager calls it every frame; true: answered
    int GetResult() const { return *result_; }
    /// The last one started, until it is answered.
    static Dialog* Current() { return current_.get(); }
    static void Abandon() { current_ = nullptr; }  // nobody gets its answer

private:
    std::string JoinLabels() const;
    void FollowLink(int answer) const;

    static std::shared_ptr<Dialog> current_;  // a copy

    int type_;
    std::string title_;
    std::string msg_;
    std::optional<std::string> url_;
    std::vector<std::string> cmds_;     // empty: the labels that belong to the type
    std::shared_ptr<const Font> font_;  // none: the default one
    int32_t background_ = static_cast<int32_t>(0xFF000000);
    std::shared_ptr<int> result_ = std::make_shared<int>(0);  // shared with the copy
    int delay_ = 0;  // updates that the editor's form needs to appear
    OnFinishMethod onFinishMethod_;
};

}  // namespace tovan::orrin::ui
