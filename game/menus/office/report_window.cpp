// The village's accounts: income and expenses by category, a page for this month and one for this year.
#include "framework/render/graphics.h"
#include "game/menus/boxed_window.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"

namespace vadrin::form {

namespace {

class ReportWindow final : public BoxedWindow {
public:
    ReportWindow() : BoxedWindow(TYPE_REPORT) {}

private:
    struct Column {
        const char* head;
        int type, flag;  // REPORTTYPE_, REPORTFLAG_
        int right;       // from the left edge of the box
        int32_t color;
    };
    static constexpr Column COLUMNS[] = {
        {"収入", AppData::REPORTTYPE_IN, AppData::REPORTFLAG_IN, 119, int32_t(0xFF1E1EE6)},
        {"支出", AppData::REPORTTYPE_OUT, AppData::REPORTFLAG_OUT, 197, int32_t(0xFFE61E1E)},
    };
    static constexpr int NAMES_RIGHT = 53;
    static constexpr int32_t ROW_LINE = 0xFFF0F0FF;

    void Step() override {
        TurnPage(AppData::REPORTTERM_END);
        if (CheckBack()) Pop();
    }

    void Paint(Graphics& g) override {
        const std::string title =
            LT("収支報告(<0>)", page_ == AppData::REPORTTERM_MONTH ? "月間" : "年間");
        const Inside box = DrawFrame(g, 218, 202, title, AppData::REPORTTERM_END);
        const Pen label(g, Pen::LABEL, Pen::SMALL);
        for (int category = 0; category < AppData::REPORT_END; ++category) {
            const int y = RowY(box, category);
            label.Right(AppData::REPORTTEXT[category], box.left + NAMES_RIGHT, y, NAMES_RIGHT - 4);
            g.DrawLine(box.left + 24, y + 12, box.right - 6, y + 12, 1, ROW_LINE);
        }
        label.In(Pen::VALUE).Left("合計", box.left + 10, box.Footer());
        for (const Column& column : COLUMNS) DrawColumn(g, box, column);
    }

    /// A category that never shows this column does so when something was booked there, or the total wouldn't add up:
    /// money from chests and trees counts as the buildings'.
    void DrawColumn(Graphics& g, const Inside& box, const Column& column) const {
        const Array<int64_t>& amounts = apdat_->recordReports_[page_][column.type];
        const Pen pen(g, column.color, Pen::SMALL);
        const int x = box.left + column.right;
        pen.In(Pen::LABEL).Right(column.head, x, box.Header());
        for (int category = 0; category < AppData::REPORT_END; ++category) {
            if (amounts[category] == 0 && !Check(AppData::REPORTFLAGS[category], column.flag))
                continue;
            pen.Right(YEN(amounts[category]), x, RowY(box, category));
        }
        pen.Right(YEN(AppData::Sum(amounts)), x, box.Footer());
    }

    static int RowY(const Inside& box, int category) { return box.top + 9 + 16 * category; }
};

}  // namespace

Ref<SubForm> OpenReport() { return Open(MakeRef<ReportWindow>()); }

}  // namespace vadrin::form
