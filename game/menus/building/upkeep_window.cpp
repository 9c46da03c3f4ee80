// What each kind of facility in the village costs a month.
#include "game/menus/boxed_window.h"
#include "game/menus/building/models.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"

namespace vadrin::form {

namespace {

// Lists the facilities that are built and have a monthly cost, with a line of totals at the foot.
// Models are gathered once in SetUp, and their counts are taken anew in each Paint.
class UpkeepWindow final : public BoxedWindow {
public:
    UpkeepWindow() : BoxedWindow(TYPE_UPKEEP) {}

private:
    void SetUp() override {
        models_ = ListModels(
            [](const ChipModel& model) { return model.upkeep_ != 0 && CountBuilt(model) > 0; });
    }

    void Step() override {
        // Paint gives DrawScroll the same row count and page height, so a change here has to be
        // made there as well.
        ScrollRows(models_.Size(), SHOW_UPKEEP_H);
        if (CheckBack()) Pop();
    }

    void Paint(Graphics& g) override {
        const Inside box = DrawFrame(g, 218, 186, "維持費の詳細");
        const Pen label(g, Pen::LABEL, Pen::SMALL), value = label.In(Pen::VALUE);
        const int nameX = box.left + 10, countX = box.right - 86, costX = box.right - 10;
        DrawScroll(g, box.wnd, models_.Size(), SHOW_UPKEEP_H, 0, -1);
        label.Left("名前", nameX, box.Header());
        label.Right(GetBuiltHead(), countX + 6, box.Header());
        label.Right("維持費", costX, box.Header());

        // The totals cover the whole list and not just the rows in view, so the additions come
        // before the scroll test that skips a row.
        int totalCount = 0, totalCost = 0;
        for (int row = 0; row < models_.Size(); ++row) {
            const ChipModel& model = *models_.ElementAt(row);
            const int count = CountBuilt(model), cost = count * model.upkeep_;
            totalCount += count;
            totalCost += cost;
            if (row < scrollValue_ || row >= scrollValue_ + SHOW_UPKEEP_H) continue;
            // Rows stand 16 apart, counted from the first one in view: with scrollValue_ at 3, row
            // 5 is drawn at box.top + 7 + 32.
            const int y = box.top + 7 + 16 * (row - scrollValue_);
            value.Left(model.name_, nameX, y, countX - nameX - 20);
            value.Right(std::to_string(count), countX, y);
            value.Right(YEN(cost), costX, y);
        }
        label.Left("合計", nameX, box.Footer());
        value.Right(std::to_string(totalCount), countX, box.Footer());
        value.Right(YEN(totalCost), costX, box.Footer());
    }

    Vector<Ptr<ChipModel>> models_;
};

}  // namespace

Ref<SubForm> OpenUpkeep() { return Open(MakeRef<UpkeepWindow>()); }

}  // namespace vadrin::form
