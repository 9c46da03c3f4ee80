/*
 * Shows a text over a centred row of buttons and closes with the index of the chosen one.
 * MakeDialog builds the window, and InitDialog fills it; a derived window may call that again to
 * change the text while it is open, as SaveWindow does. Keys in Step and touches set up in Paint
 * both work on select_, which the base class holds.
 */
#include "game/menus/story/dialog_window.h"

#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "framework/text/text_layout.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/frames.h"
#include "game/toolkit/rows.h"

namespace vadrin::form {

Ref<SubForm> SubForm::MakeDialog(const std::string& text, const std::string& buttons,
                                 int defaultSelect) {
    const Ref<SubForm> dialog = MakeDialog(TYPE_DIALOG, text, buttons);
    // Has to follow the construction, since InitDialog puts select_ back to 0.
    dialog->select_ = defaultSelect;
    return dialog;
}

Ref<SubForm> SubForm::MakeDialog(int type, const std::string& text, const std::string& buttons) {
    return MakeRef<DialogWindow>(type, text, buttons);
}

void DialogWindow::InitDialog(const std::string& text, const std::string& buttons) {
    x_ = y_ = select_ = 0;
    text_ = text;
    // Labels are parted by tabs. An empty string gives one button, so that Step has no modulo by
    // zero.
    selectButtons_ = StringUtil::Split(buttons.empty() ? "了解" : buttons, "\t");
}

void DialogWindow::Paint(Graphics& g) {
    constexpr int STEP = 65, TOP = 153;
    const int32_t textColor = Graphics::GetColorOfRGB(37, 35, 54);
    toolkit::DrawWindow(g, 210, 110, 0, "メッセージ");
    DrawBox(g, 26, 90, 213, 148);
    TextLayout::Draw(g, text_, 26, 105, 187, 32, textColor, 6,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    if (!ShowsButtons()) return;

    const int count = selectButtons_.Length();
    int width = 0;
    // The widest label sets the width for the whole row.
    for (const std::string& label : selectButtons_) width = std::max(width, g.StringWidth(label));
    const int half = (width + 2) / 2;
    for (int i = 0; i < count; ++i) {
        // The row is centred on 120: one button lies at 120, two at 88 and 153 (65 / 2 is cut to
        // 32), three at 55, 120 and 185.
        const int center = 120 + STEP * i - STEP * (count - 1) / 2;
        if (i == select_) {
            toolkit::FillButton(g, {center - half - 9, TOP, width + 20, 16},
                                Graphics::GetColorOfRGB(255, 157, 187));
        }
        g.DrawString(selectButtons_[i], center, TOP + 2, Graphics::ANCHOR_CENTER, textColor);
        if (count > 1) {
            GameView::AddTouch(g, GameView::ID_DLGCMD, center - half - 5, TOP + 1, width + 12, 14,
                               GameView::VALUE_SELECT | i);
        }
    }
    if (count == 1) GameView::AddTouch(GameView::ID_DLGCMD);  // a tap anywhere
}

void DialogWindow::Step() {
    const int count = selectButtons_.Length();
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        select_ = (select_ + 1) % count;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
        // Adding count - 1 instead of taking 1 away keeps the value from going negative: of three
        // buttons, 0 leads to 2.
        select_ = (select_ + count - 1) % count;
    } else if (CheckSelectKey()) {
        Pop(select_);
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) {
        Pop();
    }
}

}  // namespace vadrin::form
