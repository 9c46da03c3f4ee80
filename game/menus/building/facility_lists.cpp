// The facilities that keep books of their own: first by kind, then one by one. Choosing one closes both lists, and the
// camera flies to it.
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/boxed_window.h"
#include "game/menus/building/models.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/village/map.h"

namespace vadrin::form {

namespace {

// The second list hands this to Pop(), and the first compares TakeAnswer() with it to know that it
// must close too.
constexpr int WENT_THERE = 1;  // result of the second list

/// What both have in common: seven rows under the cursor, with a column of names.
class FacilityRows : public BoxedWindow {
protected:
    using BoxedWindow::BoxedWindow;

    static constexpr int COUNT_COLUMN = 80, LAST_COLUMN = 10;  // from the right edge of the box

    // `pen` already has the colour for a lit or unlit row, so the row's text should be drawn with
    // it or with a pen made from it.
    virtual void DrawEntry(Graphics& g, const Inside& box, const Pen& pen, int row,
                           int y) const = 0;

    void DrawRows(Graphics& g, const Inside& box, int count) const {
        DrawScroll(g, box.wnd, count, SHOW_FACILITY_H, 0, GameView::VALUE_SELECT);
        Pen(g, Pen::LABEL, Pen::SMALL).Left("名前", box.left + 10, box.Header());
        for (int row = scrollValue_; row < GetRowsEnd(count, SHOW_FACILITY_H); ++row) {
            // Rows follow each other by 16: with 2 scrolled away, row 5 is at top + 7 + 48. The
            // lit band is 14 high, which leaves a gap of 2.
            const int y = box.top + 7 + 16 * (row - scrollValue_);
            // DrawRow() is worked out as an argument, so the light and the touch area are in place
            // before the entry is written over them.
            DrawEntry(g, box, DrawRow(g, row, box.left + 9, y, box.right - box.left - 18, false),
                      row, y);
            if (row == select_) DrawRowFinger(g, box, y);
        }
    }

    static void DrawProfitHeads(Graphics& g, const Inside& box, std::string_view countHead) {
        const Pen head(g, Pen::LABEL, Pen::SMALL);
        // Ends at the same x as the figures below it, which are aligned to the right as well.
        head.Right(countHead, box.right - COUNT_COLUMN, box.Header(), 66);
        head.Right("先月利益", box.right - LAST_COLUMN, box.Header());
    }

    static void DrawProfit(const Pen& pen, const Inside& box, int profit, int y) {
        pen.ForProfit(profit).Right(YEN(profit), box.right - LAST_COLUMN, y);
    }
};

class FacilityListWindow final : public FacilityRows {
public:
    /// None: those of all kinds.
    explicit FacilityListWindow(Ptr<const ChipModel> model)
        : FacilityRows(TYPE_FACILITY_LIST), model_(model) {}

private:
    static constexpr int PAGE_GOODS = 0, PAGES = 2;

    void SetUp() override {
        Map& map = *apdat_->map_;
        // One kind comes from the map's table by model id; without a kind it is every building
        // whose model counts for FLAG_VOTES. Step() and Paint() both index this list with select_,
        // so they see the same order.
        buildings_ = model_ ? map.modelTable_[model_->id_] : map.GetMapChips(ChipModel::FLAG_VOTES);
    }

    void Step() override {
        ScrollControl(buildings_.Size(), SHOW_FACILITY_H);
        // Both pages show the same buildings in other columns, so the cursor stays where it is and
        // the result isn't needed.
        TurnPage(PAGES);
        // In an empty list there is nothing at select_, so the key does nothing.
        if (CheckSelect() && !buildings_.IsEmpty()) {
            // Sends the camera off before closing. The result then makes the list of kinds below
            // close as well.
            apdat_->frmGame_->StartCatch(buildings_.ElementAt(select_)->mapchip_);
            Pop(WENT_THERE);
        } else if (CheckBack()) {
            Pop();
        }
    }

    void Paint(Graphics& g) override {
        const Inside box =
            DrawFrame(g, 218, 186, LT("<0>一覧", model_ ? model_->name_ : "全ての施設"), PAGES);
        page_ == PAGE_GOODS ? DrawGoodsHeads(g, box) : DrawProfitHeads(g, box, "年間利用");
        DrawRows(g, box, buildings_.Size());
        // With a single kind the footer holds a hint. In the mixed list it names the kind and the
        // address of the building under the cursor, which needs the check for an empty list first.
        if (model_) return DrawHint(g, box, "タッチでその施設へ移動します");
        if (buildings_.IsEmpty()) return;

        const Building& building = *buildings_.ElementAt(select_);
        const Pen label(g, Pen::LABEL, Pen::SMALL);
        const std::string cell =
            std::to_string(building.mapchip_->xi_) + "\t" + std::to_string(building.mapchip_->yi_);
        label.Left(building.model_->name_, box.left + 10, box.Footer(), 92);
        label.In(Pen::VALUE).Right(LT("住所(<0>,<1>)", cell), box.right - 10, box.Footer(), 86);
    }

    void DrawGoodsHeads(Graphics& g, const Inside& box) const {
        const Pen head(g, Pen::LABEL, Pen::SMALL);
        // Only shops have goods, so the head stands where shops can occur: in their own list and
        // in the mixed one.
        if (!model_ || model_->type_ == ChipModel::TYPE_SHOP) {
            head.Left("商品", box.right - 124, box.Header());
        }
        // The mixed list has no single effect to name, so it is treated like a kind without one,
        // -1, and gets no head.
        if (const int power = model_ ? model_->GetSpec(ChipModel::SPEC_TYPE) : -1; power != -1) {
            head.Right(ChipModel::SPECEFFNAMES_LONG[power], box.right - LAST_COLUMN, box.Header());
        }
    }

    void DrawEntry(Graphics& g, const Inside& box, const Pen& pen, int row, int y) const override {
        const Building& building = *buildings_.ElementAt(row);
        pen.Left(building.name_, box.left + 10, y, 66);
        // The second page ends here; number and goods belong to the first.
        if (page_ != PAGE_GOODS) {
            pen.Right(LT("<0>人", building.GetVisitorNum()), box.right - COUNT_COLUMN, y);
            return DrawProfit(pen, box, building.lastMonthProfit_, y);
        }
        toolkit::DrawNumImage(g, AppData::RESCOM_SEB_NUM11, building.GetSpec(ChipModel::SPEC_VALUE),
                              box.right - LAST_COLUMN, y, 0, Graphics::ANCHOR_RIGHT);
        if (building.model_->type_ != ChipModel::TYPE_SHOP) return;
        // A shop that sells nothing has -1, which must not reach the index into itemData_.
        if (building.saleItem_ == -1) return pen.Left("------", box.right - 104, y);
        const ItemData& goods = *apdat_->itemData_[building.saleItem_];
        apdat_->resCom_->DrawSeb(g, box.right - 124, y - 1, AppData::RESCOM_SEB_ICON, goods.icon_);
        pen.Left(goods.name_, box.right - 104, y, 70);
    }

    const Ptr<const ChipModel> model_;
    Buildings buildings_;
};

class FacilityGroupWindow final : public FacilityRows {
public:
    FacilityGroupWindow() : FacilityRows(TYPE_FACILITY_GROUP_LIST) {}

private:
    struct Group {
        // Also what is handed on when the row is chosen, and a list opened without a model shows
        // all kinds.
        Ptr<const ChipModel> model;  // none: all together
        int count = 0, profit = 0;
    };

    void SetUp() override {
        Group all;
        const auto listed = [](const ChipModel& model) {
            return model.Check(ChipModel::FLAG_VOTES) && CountBuilt(model) > 0;
        };
        // Adds a row for each kind that stands in the village and sums them up on the way: kinds
        // of 3 and 2 buildings with profits of 100 and -40 give a total of 5 and 60.
        for (const ChipModel* model : ListModels(listed)) {
            groups_.Add({model, CountBuilt(*model), model->lastMonthProfit_});
            all.count += groups_.LastElement().count;
            all.profit += model->lastMonthProfit_;
        }
        // The total is put in front only after the loop, as LastElement() there must be the kind
        // just added. Without any kinds the list stays empty, with no row of zeros.
        if (!groups_.IsEmpty()) groups_.InsertElementAt(all, 0);
    }

    void Step() override {
        // Asked before the keys, so that the step which finds the answer does nothing else. No
        // answer and any other result both compare unequal, and the list stays open.
        if (TakeAnswer() == WENT_THERE) {
            Pop();
            return;
        }
        ScrollControl(groups_.Size(), SHOW_FACILITY_H);
        if (CheckSelect() && !groups_.IsEmpty()) {
            dialog_ = Open(MakeRef<FacilityListWindow>(groups_.ElementAt(select_).model));
        } else if (CheckBack()) {
            Pop();
        }
    }

    void Paint(Graphics& g) override {
        const Inside box = DrawFrame(g, 218, 186, "施設の一覧");
        DrawProfitHeads(g, box, GetBuiltHead());
        DrawRows(g, box, groups_.Size());
        const Pen value(g, Pen::VALUE, Pen::SMALL);
        value.In(Pen::LABEL).Left("合計", box.left + 10, box.Footer());
        // The total in front isn't a kind, so it is taken off: 4 rows are 3 kinds. An empty list
        // would give -1 and is held at 0.
        value.Right(LT("<0>種類", std::max(groups_.Size() - 1, 0)), box.left + (Jp() ? 75 : 85),
                    box.Footer());
        // The first row is the total from SetUp(); an empty list has none and shows 0.
        DrawProfit(value, box, groups_.IsEmpty() ? 0 : groups_.FirstElement().profit, box.Footer());
    }

    void DrawEntry(Graphics&, const Inside& box, const Pen& pen, int row, int y) const override {
        const Group& group = groups_.ElementAt(row);
        // Only the total has no model, and so no name of its own to draw.
        if (group.model) {
            pen.Left(group.model->name_, box.left + 10, y, 82);
        } else {
            pen.In(Pen::LABEL).Left("全て", box.left + 10, y);
        }
        pen.Right(LT("<0>個", group.count), box.right - COUNT_COLUMN, y);
        DrawProfit(pen, box, group.profit, y);
    }

    Vector<Group> groups_;
};

}  // namespace

Ref<SubForm> OpenFacilityGroups() { return Open(MakeRef<FacilityGroupWindow>()); }

}  // namespace vadrin::form
