/*
 * Shows a news text in pages of fixed height. MakeNews fills in the text, and the constructor lays
 * it out once as a whole and works out how many pages it takes. Step then changes page_, and Paint
 * draws the same layout moved up by whole pages.
 */
#include "game/menus/story/news_window.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

Ref<SubForm> SubForm::MakeNews(int id, const std::string& arg) {
    const AppData& game = *AppData::GetInstance();
    return MakeRef<NewsWindow>(game.Replace(LT(game.newsTexts_[id]), arg));
}

NewsWindow::NewsWindow(const std::string& text) : SubForm(TYPE_NEWS) {
    const int lineSpace = TH() ? 8 : 6;
    textLay_ = CreateTextLayout(146, 106, 3000, Graphics::Argb(0xFF252336), lineSpace, text, false);
    textLay_.Flush();
    // A height of 120 with a spacing of 6 makes 126 / 18 = 7 lines, and those take (7 + 5) / 6 = 2
    // pages. The minimum of 1 keeps the modulo in Step valid for an empty text.
    const int lines = (textLay_.GetHeight() + lineSpace) / LINE_HEIGHT;
    pagesNum_ = std::max(1, (lines + NEWS_LINES - 1) / NEWS_LINES);
}

void NewsWindow::Step() {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) page_ = (page_ + pagesNum_ - 1) % pagesNum_;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) page_ = (page_ + 1) % pagesNum_;
    const bool onward = CheckSelectKey();
    // The select key goes forward and closes on the last page, while the arrows go round.
    if (onward && page_ + 1 < pagesNum_) {
        ++page_;
    } else if (onward || apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) {
        Pop();
    }
}

void NewsWindow::Paint(Graphics& g) {
    const Window wnd = DrawWindow(g, 180, 183, "村だより", 8, 40, 8, WNDFLAG_BOX, page_, pagesNum_);
    const int top = wnd[WNDRET_BOX_TOP];
    apdat_->resCom_->DrawSeb(g, wnd[WNDRET_BOX_LEFT], top, AppData::RESCOM_SEB_NEWS);

    const Ints& ints = apdat_->save_->ints;
    // Month and week are stored from 0, so 1 is added for the reader.
    const std::string date =
        LT("<0>月 <1>週", std::to_string(ints[AppData::SAVEI_MONTH] + 1) + "\t" +
                              std::to_string(ints[AppData::SAVEI_WEEK] + 1));
    g.DrawString(LF("10,+3,+5"), date, 174, top - (En() ? 34 : 29), Graphics::ANCHOR_RIGHT,
                 AppData::COLOR_FONT_BLACK);
    // The second page, page_ 1, starts 6 * 18 = 108 pixels down the layout.
    textLay_.Draw(g, 47, top + 9, page_ * NEWS_LINES * LINE_HEIGHT);
    GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

}  // namespace vadrin::form
