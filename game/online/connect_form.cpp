/*
 * Draws the box with its moving dots and closes it when another thread asks. A pushed form pops
 * itself in the first Update that finds close_ set, while DrawConnect keeps one form of its own
 * and runs it by hand. Both share frame_, which Init sets back.
 */
#include "game/online/connect_form.h"

#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/pass_over.h"
#include "game/online/tovan_text.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

bool ConnectForm::Init() {
    MyFormBase::Init();
    frame_ = 0;
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    return true;
}

bool ConnectForm::Update() {
    MyFormBase::Update();
    frame_ = Next(frame_);
    if (close_) Pop();
    return true;
}

void ConnectForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const OriginScope middle(g, (view_->GetGameWidth() - 240) / 2,
                             (view_->GetGameHeight() - 240) / 2 + 13);
    const Window box = DrawWindow(g, 212, 102, "", 5, 6, 7, WNDFLAG_BOX);
    const int left = box[WNDRET_BOX_LEFT], top = box[WNDRET_BOX_TOP];
    // Frames 0 to 3 show no dot, 4 to 7 one, 12 to 15 three, and 16 none again. The left anchor
    // keeps the words still meanwhile.
    g.DrawString(LF(",-20"), online::TovanText::LT("通信中") + std::string(frame_ / 4 % 4, '.'),
                 left + (box[WNDRET_BOX_RIGHT] - left) / 2 - 19,
                 top + (box[WNDRET_BOX_BOTTOM] - top) / 2 - 6, Graphics::ANCHOR_LEFT,
                 Graphics::GetColorOfRGB(30, 30, 30));
}

void ConnectForm::DrawConnect(Graphics& g) {
    static Ref<ConnectForm> form;  // never on the stack
    tovan::orrin::system::PassOver([&] {
        if (!form) {
            form = MakeRef<ConnectForm>();
            form->Init();
        }
        form->Draw(g);
        // Without this the dots would stand still, as no stack updates this form.
        form->Update();
    });
}

}  // namespace vadrin::form
