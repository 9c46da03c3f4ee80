// The message box: a text and one or more buttons in a row. Made by SubForm::MakeDialog.
#pragma once
#include <string>

#include "game/menus/sub_form.h"

namespace vadrin::form {

class DialogWindow : public SubForm {
public:
    DialogWindow(int type, const std::string& text, const std::string& buttons) : SubForm(type) {
        InitDialog(text, buttons);
    }
    void InitDialog(const std::string& text, const std::string& buttons);
    const std::string& GetText() const { return text_; }

private:
    virtual bool ShowsButtons() const { return true; }
    void Step() override;
    void Paint(Graphics& g) override;

    std::string text_;
    Array<std::string> selectButtons_;
};

}  // namespace vadrin::form
