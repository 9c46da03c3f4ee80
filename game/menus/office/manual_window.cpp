// How to play, page by page. The last page tells whose game this is.
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "framework/text/text_layout.h"
#include "game/menus/sub_form.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/frames.h"

namespace vadrin::form {

namespace {

// Turns through manualTexts_ with the left and right key. The last entry counts as a page, but
// PaintAbout is drawn in place of its text.
class ManualWindow final : public SubForm {
public:
    ManualWindow() : SubForm(TYPE_MANUAL) {}

private:
    /// Letters need more room than signs: so much at each side.
    static int Wider() { return Jp() ? 0 : 20; }

    void SetUp() override {
        pagesNum_ = apdat_->manualTexts_.Length();
        textLay_ = TextLayout();
        textLay_.SetSize(146 + 2 * Wider(), 124);
        textLay_.SetLineSpace(Jp() ? 6 : 8);
        if (!Jp()) textLay_.SetFontSize(10);
        textLay_.SetTextCheckSize(-1);
        textLay_.SetColor(AppData::COLOR_FONT_BLACK);
        // Comes last, because the text is to be laid out with the size, spacing and font set
        // above. page_ isn't reset here.
        TurnTo(page_);
    }

    void TurnTo(int page) {
        // Wraps at both ends: of 8 pages, -1 becomes 7 and 8 becomes 0. There has to be at least
        // one page, or this divides by zero.
        page_ = (page + pagesNum_) % pagesNum_;
        textLay_.SetText(apdat_->manualTexts_[page_]);
        textLay_.Flush();
    }

    void Step() override {
        frame_ = Next(frame_);
        // If both keys are down, right wins.
        if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
            TurnTo(page_ + 1);
        } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
            TurnTo(page_ - 1);
        }
        if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU, Canvas::KEY_SELECT)) Pop();
    }

    void Paint(Graphics& g) override {
        // The window grows by this much on each side, so left edges subtract it and right edges
        // add it: 180 pixels become 220 in other languages than Japanese.
        const int side = Wider();
        toolkit::DrawWindow(
            g, 180 + 2 * side, 180, 0,
            "遊び方 " + std::to_string(page_ + 1) + "/" + std::to_string(pagesNum_));
        DrawPageArrows(g, 44 - side, 193 + side, 37, frame_);
        DrawBox(g, 37 - side, 55, 203 + side, 202);
        page_ + 1 < pagesNum_ ? textLay_.Draw(g, 48 - side, 70) : PaintAbout(g);
        // Given no area and the lowest priority, so that the arrows come before it.
        GameView::AddTouch(GameView::ID_DLGCMD,
                           TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
    }

    void PaintAbout(Graphics& g) const {
        constexpr int LEADER = 8;
        // The last two characters of the table run along with number 8. With 20 characters these
        // are 18 and 19; the table needs at least nine, as nothing is checked here.
        const int last = apdat_->characters_.Length() - 1;
        const struct {
            int chara, x, y;
        } runners[] = {{LEADER, 150, 145}, {last - 1, 90, 140}, {last, 76, 147}};
        for (const auto& [id, x, y] : runners) {
            const Character& chara = *apdat_->characters_[id];
            DrawFigure(g, x, y, chara, loopCounter_, AppData::MOTION_RUN);
        }
        g.SetColor(AppData::COLOR_FONT_BLACK);
        g.DrawString("このゲームについて", 120, 70, Graphics::ANCHOR_CENTER);
        g.DrawString("ばどりん村", 120, 162, Graphics::ANCHOR_CENTER);
        g.DrawString("作：里のみんな", 120, 178, Graphics::ANCHOR_CENTER);
    }

    TextLayout textLay_;
};

}  // namespace

Ref<SubForm> OpenManual() { return Open(MakeRef<ManualWindow>()); }

}  // namespace vadrin::form
