// Asks for a line of text, and leaves the stack with the answer. Whoever has pushed it reads the result then.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "game/menus/main_panel.h"
#include "game/menus/my_form_base.h"

namespace vadrin::online {

class KeyboardForm final : public MyFormBase, public std::enable_shared_from_this<KeyboardForm> {
public:
    static constexpr int FORMID_KEYBOARD = 910;

    static Ref<KeyboardForm> MakeKeyboardForm(int inputID, const std::string& title,
                                              const std::string& text, int maxLength) {
        const auto form = MakeRef<KeyboardForm>();
        form->inputID_ = inputID;
        form->title_ = title;
        form->text_ = text;
        form->maxLength_ = maxLength;
        return form;
    }
    KeyboardForm() : MyFormBase(FORMID_KEYBOARD) {}

    bool Init() override {
        MyFormBase::Init();
        frame_ = 0;
        SetSoftLabel("", "");
        return true;
    }
    bool Update() override {
        MyFormBase::Update();
        if (std::exchange(frame_, Next(frame_)) != 0) return true;
        MakeRef<panel::MainPanel>(title_, text_, maxLength_)
            ->Show(canvas_, [self = shared_from_this()](const std::optional<std::string>& text) {
                self->isChange_ = text.has_value();
                self->resultText_ = text.value_or(self->text_);
                self->Pop();
            });
        return true;
    }
    std::string ToString() const override { return "KeyboardForm"; }

    int inputID_ = -1;                       // the caller's own number for it
    std::optional<std::string> resultText_;  // none until then; the first text when he went back
    bool isChange_ = false;                  // he has confirmed a text, be it the same

private:
    using FormBase::SetSoftLabel;

    std::string title_, text_;
    int maxLength_ = 0;
    int frame_ = 0;
};

}  // namespace vadrin::online
