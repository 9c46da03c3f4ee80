// The end of a game: its points are counted up line by line, on two pages. Then the best score and what the next game
// may take over are stored, and the closing events run.
#include "framework/render/graphics.h"
#include "game/menus/boxed_window.h"
#include "game/menus/office/clear_points.h"
#include "game/menus/office/system_saving.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

namespace {

using P = ClearPoints;

// The blanks line the numbers up, and belong to the texts' translations.
constexpr const char* POINT_STR[P::POINT_END] = {
    "最終資金  <0>",   "幕府兵力  <0>  ", "攻略勢力  <0>個", "村人Lv    <0>  ",
    "演習場Lv  <0>  ", "小計 <0>P",       "村人      <0>人", "研究      <0>個",
    "来里      <0>人", "天下統一  <0>  ", "合計 <0>P !!"};
/// The first line of each page, and the end of the last.
constexpr int POINT_PAGE[] = {P::POINT_MONEY, P::POINT_VILLAGE, P::POINT_END};

/// The cursor is the line that is being counted.
class PointsWindow final : public BoxedWindow {
public:
    PointsWindow() : BoxedWindow(TYPE_CLEARPOINT) {}

private:
    static constexpr int POINT_ADD = 400, SUM_ADD = 1000000;  // a frame
    static constexpr int ROW_HEIGHT = 16;
    static constexpr int32_t POINTS_COLOR = 0xFF00003C;

    void SetUp() override { score_ = P::Count(*apdat_); }

    int GetPageEnd() const { return POINT_PAGE[page_ + 1]; }
    int GetUnionWeek() const { return apdat_->save_->ints[AppData::SAVEI_COUNTRY_UNION]; }

    void Step() override {
        const bool selected = CheckSelect();
        if (select_ < GetPageEnd()) {
            counted_ += P::IsSum(select_) ? SUM_ADD : POINT_ADD;
            if (counted_ < score_.points.at(select_) && !selected) return;
            counted_ = 0;
            ++select_;
        } else if (selected) {
            select_ == P::POINT_END ? Close() : void(++page_);
        }
    }

    /// Each event's window comes to lie below those opened before it: they are seen in this order.
    void Close() {
        // Whoever leaves during the last talks has had his ending. A war that waits would be lost.
        if (apdat_->frmGame_->IsQuiet()) apdat_->frmGame_->CopyNow();
        const int64_t total = score_.points[P::POINT_TOTAL2];
        const std::string name = apdat_->save_->strs[AppData::SAVES_NAME].value_or("");
        Property& system = *apdat_->sysSave_;
        const bool best = total > system.lngs[AppData::SYSSAVEL_HIGHSCORE];
        if (best) {
            system.lngs[AppData::SYSSAVEL_HIGHSCORE] = total;
            system.strs[AppData::SYSSAVES_HIGHSCORE_NAME] = name;
        }
        apdat_->ExecEvent(best ? AppData::EVENT_ED_HIGHSCORE : AppData::EVENT_ED_LOWSCORE,
                          name + "\t" + Comma(total));
        MarkWhatIsTakenOver();
        SaveOrTell([this] { apdat_->SaveTakeData(); });
        apdat_->ExecEvent(AppData::EVENT_ED_FIN);
        Pop();
    }

    void MarkWhatIsTakenOver() {
        for (const ChipModel& model : apdat_->chipModels_) {
            if (model.type_ == ChipModel::TYPE_INTERIOR &&
                model.state_ == ChipModel::STATE_FINDED) {
                apdat_->takeChips_[model.id_] = true;
            }
        }
        for (const Character& chara : apdat_->characters_) {
            if (chara.CheckVillage() && chara.type_ != Character::TYPE_ANIMAL) {
                apdat_->takeCharas_[chara.id_] = true;
            }
        }
    }

    // ---- The picture

    void Paint(Graphics& g) override {
        const Inside box = DrawFrame(g, 228, 170, "クリアポイント");
        const Pen pen(g, Pen::VALUE);
        pen.Center(LT("ｸﾘｱﾎﾟｲﾝﾄの計算") + (page_ == 0 ? " A" : " B"), CENTER, box.Header());
        int y = box.top + 10;
        for (int line = POINT_PAGE[page_]; line <= select_ && line < GetPageEnd(); ++line) {
            if (P::IsSum(line)) {
                pen.Center(GetText(line), CENTER, box.Footer(), 140);
            } else {
                y = DrawLine(g, box, line, y);
            }
        }
        if (select_ == GetPageEnd()) {
            g.SetColor(Pen::VALUE);
            DrawCommand(g, "次へ", box.right - 1, box.Footer(), Graphics::ANCHOR_RIGHT, true,
                        false);
        }
        GameView::AddTouch(GameView::ID_DLGCMD);
    }

    /// Gives the y of the next one.
    int DrawLine(Graphics& g, const Inside& box, int line, int y) const {
        const Pen label(g, Pen::LABEL, Pen::SMALL), points = label.In(POINTS_COLOR);
        const bool twoRows = line == P::POINT_MONEY || line == P::POINT_COUNTRY_UNION;
        label.Left(GetText(line), box.left + 6, y, twoRows ? 190 : 116);
        if (twoRows) y += ROW_HEIGHT;
        const int64_t shown = line == select_ ? counted_ : score_.points.at(line);
        const std::string gain = LT("= + <0>P", Comma(shown));
        points.Right(shown < 0 ? Replace(gain, "+", "") : gain, box.right - 6, y);  // a debt
        if (const int week = GetUnionWeek(); line == P::POINT_COUNTRY_UNION && week != 0) {
            const std::string date = std::to_string(week / 48 + 1) + "\t" +
                                     std::to_string(week / 4 % 12 + 1) + "\t" +
                                     std::to_string(week % 4 + 1);
            points.Left(LT("<0>年 <1>月 <2>週", date), 38, y);
        }
        return y + ROW_HEIGHT;
    }

    std::string GetText(int line) const {
        const int64_t value = score_.values.at(line);
        if (line == P::POINT_MONEY) return LT(POINT_STR[line], YEN(value));
        if (line == P::POINT_COUNTRY_UNION) {
            return LT(POINT_STR[line], GetUnionWeek() != 0 ? "達成" : "未達成");
        }
        return LT(POINT_STR[line], Comma(value));
    }

    ClearPoints score_;
    int64_t counted_ = 0;  // of the line under the cursor
};

}  // namespace

Ref<SubForm> OpenPoints() { return Open(MakeRef<PointsWindow>()); }

}  // namespace vadrin::form
