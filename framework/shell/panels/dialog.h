// The modal message box: it waits for the player, and its answer is there on the next line.
#pragma once
#include <cstdint>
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

    Dialog(int type, const std::string& title);

    /// "<br>" begins a new line. What follows a tab is an address that opens on OK or Yes.
    void SetText(const std::string& msg);
    void SetButtons(std::vector<std::string> labels) { cmds_ = std::move(labels); }
    // The look of a box is not the caller's to choose on this machine: these have no effect.
    void SetFont(const Font&) {}
    void SetBackground(int32_t /*argb*/) {}
    void SetSoftLabel(int /*key*/, const std::string& /*label*/) {}
    /// One of BUTTON_, or -1 when the box was closed without a choice.
    int Show();

private:
    int type_;
    std::string title_;
    std::string msg_;
    std::optional<std::string> url_;
    std::vector<std::string> cmds_;  // empty: the labels that belong to the type
};

}  // namespace tovan::orrin::ui
