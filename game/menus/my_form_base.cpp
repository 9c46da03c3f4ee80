/*
 * Holds what screens and windows share: set-up, counters, dialogs with an answer, and the framed
 * window. Init fetches the singletons that the other methods and the derived windows use through
 * members, so it has to run before anything is updated, drawn or touched. Update and Draw each
 * advance a counter, and the one from Draw moves the page arrows. An answer travels through
 * result_: the window on top stores it and pops itself, and the one below reads it from the dialog
 * it kept.
 */
#include "game/menus/my_form_base.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "game/menus/sub_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_pad.h"
#include "game/surface/game_view.h"
#include "game/surface/touch_effect.h"
#include "game/toolkit/frames.h"

namespace vadrin::form {

// result_ goes back to -1 here, so a window that is opened again doesn't show the answer of its
// last time.
bool MyFormBase::Init() {
    app_ = IApplication::GetCurrentApp();
    apdat_ = AppData::GetInstance();
    canvas_ = Canvas::GetInstance();
    formMan_ = FormManager::GetInstance();
    view_ = GameView::GetInstance();
    pad_ = GamePad::GetInstance();
    result_ = -1;
    canvas_->DecideKeyState();
    TouchEffectManager::GetInstance()->RemoveSurface(view_);
    return true;
}

// Next wraps from 0x7FFFFFFE to 0, so the counter doesn't overflow and stays fit for % however
// long the window is open.
bool MyFormBase::Update() {
    update_ = Next(update_);
    return true;
}

void MyFormBase::Draw(Graphics&) { draw_ = Next(draw_); }

bool MyFormBase::Finish() {
    TouchEffectManager::GetInstance()->RemoveSurface(view_);
    return true;
}

bool MyFormBase::Active() const { return AppData::IsTopForm(this); }

// ---- Windows above this one

bool MyFormBase::Push(const std::string& text) { return Push(SubForm::MakeDialog(text)); }

// A new question replaces the dialog kept in dialog_. The overload for a plain message leaves
// dialog_ alone, since nobody reads its result.
bool MyFormBase::Push(const std::string& text, const std::string& cmds, int defaultSelect) {
    dialog_ = SubForm::MakeDialog(text, cmds, defaultSelect);
    return Push(dialog_);
}

// The result is stored before the form goes, so that it is there as soon as the opener looks.
bool MyFormBase::Pop(int result) {
    result_ = result;
    return Pop();
}

// Both arguments are indices into softLabels_, not texts, and they aren't checked here.
void MyFormBase::SetSoftLabel(int left, int right) {
    FormBase::SetSoftLabel(AppData::softLabels_[left], AppData::softLabels_[right]);
}

// ---- The framed window

MyFormBase::Window MyFormBase::DrawWindow(Graphics& g, int width, int height,
                                          const std::string& title, int sideSpace, int topSpace,
                                          int bottomSpace, int flag, int page, int pageMax,
                                          int pageValue) {
    // Half of the 240 pixels of the screen, for both directions.
    constexpr int CENTER = 120;
    std::string heading = title;
    // Pages count from 0 inside and from 1 in the heading. A single page shows "1/1" but gets no
    // arrows of its own accord.
    if (pageMax > 0) heading += " " + std::to_string(page + 1) + "/" + std::to_string(pageMax);
    if (pageMax > 1) flag |= WNDFLAG_LEFT_ARW | WNDFLAG_RIGHT_ARW;
    toolkit::DrawWindow(g, width + 2, height, 0, heading);

    // A window with another one above it gets neither arrows nor their touch areas. The swing runs
    // 0, 1, 2, 3 and changes with every fifth drawing.
    if (Active()) {
        const int swing = draw_ % 20 / 5, y = (240 - height) / 2 + 8;
        auto arrow = [&](int arrowFlag, int x, int frame, int key, int step) {
            if (!Check(flag, arrowFlag)) return;
            int value = key;
            if (pageValue != -1) {
                const int target = page + step;
                // Adding pageMax before % keeps the step to the left from going negative: page 0
                // of 3 leads to (-1 + 3) % 3 = 2.
                value = pageValue | (pageMax > 0 ? (target + pageMax) % pageMax : target);
            }
            GameView::AddTouch(g, GameView::ID_DLGPAGE, x, y,
                               *apdat_->resCom_->seb[AppData::RESCOM_SEB_BARW], frame, value);
        };
        arrow(WNDFLAG_LEFT_ARW, 135 - width / 2 - swing, 3, GameView::KEYID_LEFT, -1);
        arrow(WNDFLAG_RIGHT_ARW, 100 + width / 2 + swing, 1, GameView::KEYID_RIGHT, 1);
    }

    Window wnd{};
    // Writes six numbers in the order of the WNDRET_ constants, so that order and this one must
    // change together. Both edges belong to the area, hence the + 1 in width and height.
    auto fill = [&wnd](int first, int top, int right, int bottom, int left) {
        const int values[] = {top, right, bottom, left, right - left + 1, bottom - top + 1};
        std::copy(std::begin(values), std::end(values), wnd.begin() + first);
    };
    const int top = TITLE_HEIGHT - height / 2 + CENTER, left = CENTER - width / 2;
    // The box is worked out from the window's right and bottom, so the window is filled in first.
    // With width 200, height 180 and spaces 8, 24 and 21, the window gets top 46, right 220,
    // bottom 210, left 20, and the box top 70, right 212, bottom 189, left 28.
    fill(WNDRET_TOP, top, left + width, top + height - TITLE_HEIGHT, left);
    fill(WNDRET_BOX_TOP, top + topSpace, wnd[WNDRET_RIGHT] - sideSpace,
         wnd[WNDRET_BOTTOM] - bottomSpace, left + sideSpace);
    // The flag decides about the drawing alone; the box's numbers are returned in either case.
    if (Check(flag, WNDFLAG_BOX)) {
        DrawBox(g, wnd[WNDRET_BOX_LEFT], wnd[WNDRET_BOX_TOP], wnd[WNDRET_BOX_RIGHT],
                wnd[WNDRET_BOX_BOTTOM]);
    }
    return wnd;
}

void MyFormBase::DrawStringShadow(Graphics& g, std::string_view str, int x, int y, int anchor) {
    // The black copy comes first, or it would cover the text.
    g.DrawString(str, x + 1, y + 1, anchor, Graphics::BLACK);
    g.DrawString(str, x, y, anchor);
}

}  // namespace vadrin::form
