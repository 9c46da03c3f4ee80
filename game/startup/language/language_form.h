// The choice of the language: a globe for a corner of the screen, and the form that it opens. The
// form draws nothing; it shows the host's list and carries out the answer.
#pragma once
#include <functional>
#include <vector>

#include "game/menus/my_form_base.h"

namespace vadrin::form {

class LanguageForm final : public MyFormBase {
public:
    static constexpr int FORMID_LANGUAGE = 908;
    using Callback = std::function<void()>;  // after a change: whatever was loaded is out of date

    LanguageForm() : MyFormBase(FORMID_LANGUAGE) {}

    bool Update() override;
    bool CheckMainWindow() override { return false; }
    std::string ToString() const override { return "LanguageForm"; }

    /// Nothing while the language may not be switched. The origin must be the view's.
    static void DrawButton(Graphics& g, Callback callback, int anchor);
    static void DrawButton(Graphics& g, int x, int y, Callback callback);
    /// For the touches of the screen that draws the button. False: it was the button's.
    static bool OnButtonTouch(const TouchEvent& event);

private:
    void OpenPanel();
    void Choose(int row);

    static inline Callback callback_;
    std::vector<Language::PackFile> languages_;
    bool start_ = false;
};

}  // namespace vadrin::form
