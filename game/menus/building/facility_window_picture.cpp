// The two pages of a facility's window.
#include "framework/render/graphics_scopes.h"
#include "framework/text/text_layout.h"
#include "game/drawing/model_drawing.h"
#include "game/menus/building/facility_window.h"
#include "game/menus/building/models.h"
#include "game/state/app_data.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/gauges.h"
#include "game/toolkit/sprites.h"
#include "game/village/map.h"

namespace vadrin::form {

namespace {

constexpr int32_t TABLE_LINE = 0xFFCEBB99;
constexpr int TABLE_ROW = 18;
constexpr int MARGIN = 10, VALUE_WIDTH = 40;  // at the right edge of the box
constexpr char NOTHING[] = "------";

/// The two cells of a table's row, which ends at the box's margin.
struct TableRow {
    // With left 100 and boxRight 200 the first cell is 200 - 10 - 40 - 100 = 50 wide, its middle
    // is at 125 and that of the value cell at 170.
    TableRow(Graphics& g, int left, int boxRight, int top)
        : width(boxRight - MARGIN - VALUE_WIDTH - left),
          name(left + width / 2),
          value(left + width + VALUE_WIDTH / 2) {
        g.DrawRect2(left, top, width + VALUE_WIDTH + 1, TABLE_ROW, TABLE_LINE);
        g.FillRect(left + width, top, 1, TABLE_ROW, TABLE_LINE);
    }
    // This must stay declared before the two middles: members are initialised in order of
    // declaration, and both middles are computed from it.
    const int width;        // of the first
    const int name, value;  // their middles
};

}  // namespace

void FacilityWindow::Paint(Graphics& g) {
    const Inside box = DrawFrame(g, 218, 186, "施設情報", GetPages());
    // The second page replaces everything below the frame, so nothing of the first is drawn under
    // it.
    if (page_ == BUILDINFOPAGE_EFFECT) return DrawNeighbors(g, box);

    // The picture lies left of the split and the column starts 5 to its right. Outside Japanese
    // the split moves from 95 to 87, which leaves the column's texts 8 more. A facility without a
    // column lets its picture run to the right edge instead.
    const int split = HasColumn() && !Jp() ? 87 : 95, column = split + 5;
    DrawHeading(g, box);
    DrawPicture(g, box, HasColumn() ? split : box.right - 7);
    if (HasStock()) DrawStock(g, box, column);
    if (IsA(ChipModel::TYPE_HOUSE)) DrawResident(g, box, column);
    if (model_.GetSpec(ChipModel::SPEC_TYPE) != -1) DrawPower(g, box, column);
    DrawExplanation(g, box);
    if (building_) DrawCommandLine(g, box);
}

void FacilityWindow::DrawHeading(Graphics& g, const Inside& box) const {
    constexpr int NAME_END = 144;
    const Pen pen(g, Pen::VALUE, Pen::SMALL);
    // A building implies a cell, as both are set by the same constructor, so mapchip_ needs no
    // test of its own.
    const std::string name = building_ ? mapchip_->GetModelAndBuildingName() : model_.name_;
    // Without upkeep the name has the whole header to itself. Otherwise it is centred in the part
    // that ends at 144, and the label is placed 3 left of the measured amount, so it moves with
    // the number's width.
    if (model_.upkeep_ == 0) return pen.Center(name, CENTER, box.Header(), box.Width());
    const std::string upkeep = YEN(model_.upkeep_);
    pen.Center(name, (box.left + NAME_END) / 2, box.Header(), NAME_END - box.left);
    pen.In(Pen::LABEL).Right("維持費", box.right - g.StringWidth(upkeep) - 3, box.Header());
    pen.Right(upkeep, box.right, box.Header());
}

void FacilityWindow::DrawPicture(Graphics& g, const Inside& box, int right) const {
    const int left = box.left + 2, center = (left + right) / 2;
    // The clip lasts to the end of the method, so it also cuts the resident's figure at the
    // picture's edge.
    const ClipScope clip(g, left, box.top + 2, right - left, 80);
    // Each cell by which the model is wider than it is high moves it 15 to the right. A 3 by 2
    // model has a lean of 1 and is drawn at center - 15, a square one at center - 30.
    const int lean = model_.GetWidthNum(buildFrame_) - model_.GetHeightNum(buildFrame_);
    const int frame = mapchip_ ? GetLook(model_, buildFrame_, *mapchip_) : buildFrame_;
    DrawModelWithin(g, model_, frame, center + 15 * lean - 30, box.top + 43 + model_.viewOffset_,
                    {left, box.top + 2, right - left, 80});
    // Drawn after the model, so that the resident stands in front of the house.
    if (const Ptr<Character> resident = GetResident()) {
        toolkit::DrawFigure(g, center + 18, box.top + 72, *resident, loopCounter_,
                            AppData::MOTION_IDLE);
    }
}

void FacilityWindow::DrawStock(Graphics& g, const Inside& box, int left) const {
    const Pen label(g, Pen::LABEL, Pen::SMALL), value = label.In(Pen::VALUE);
    const Ptr<ItemData> item = GetItem();
    const int stock = building_ ? building_->GetStockTotal() : 0, y = box.top + 16;
    label.Left("在庫", left, y, 28);
    // A factory shows its stock as a number alone, without a gauge.
    if (!IsA(ChipModel::TYPE_FACTORY)) {
        // A gauge without a maximum would be full.
        const int capacity = building_ ? building_->GetStockMax() : 0;
        toolkit::DrawRankingGauge(g, left + 29, y, box.right - left - (Jp() ? 71 : 60), stock,
                                  std::max(capacity, 1), 0);
    }
    if (item) value.Right(LT("<0>個", stock), box.right - MARGIN, y, 28);

    // The second row starts 17 below the first, one less than a row's height, so the two share a
    // border instead of doubling it.
    const int headTop = box.top + 36, rowTop = headTop + TABLE_ROW - 1;
    const TableRow head(g, left, box.right, headTop), row(g, left, box.right, rowTop);
    // The longer headings outside Japanese move 8 to the right when there is an item, to make room
    // for its icon at the left of the cell.
    label.Center(IsA(ChipModel::TYPE_SHOP) ? "商品" : "生産", head.name + (item && !Jp() ? 8 : 0),
                 headTop + 3);
    label.Center("価格", head.value, headTop + 3);
    value.Center(item ? item->name_ : NOTHING, row.name, rowTop + 3, row.width - 4);
    // Dashes already stand in the name's cell; the icon and the price need a real item.
    if (!item) return;
    toolkit::DrawIcon(g, left + 3, headTop + 2, item->icon_);
    value.Center(YEN(item->price_), row.value, rowTop + 3, VALUE_WIDTH - 2);
}

void FacilityWindow::DrawResident(Graphics& g, const Inside& box, int left) const {
    const Pen label(g, Pen::LABEL, Pen::SMALL), value = label.In(Pen::VALUE);
    const Ptr<Character> resident = GetResident();
    const int y = box.top + 16;
    label.Left("住民", left, y, box.right - 84 - left);
    value.Center(resident ? resident->name_ : NOTHING, box.right - 46, y, 72);

    // Each status number serves both as index into the names and as key to the resident's value.
    // The line is divided for two, so a list given here must not hold more than two statuses. An
    // empty house keeps the labels and shows dashes for the values.
    auto statusRow = [&](const Ints& statuses, const Array<std::string>& names, int top) {
        for (int i = 0; i < statuses.Length(); ++i) {
            const auto [x0, x1] =
                AppData::GetEvenlyDivisionArea(left, box.right - MARGIN, 10, i, 2);
            const std::string number =
                resident ? std::to_string(resident->GetStatus(statuses[i])) : "--";
            label.Left(names[statuses[i]], x0, top, x1 - x0 - 19);
            value.Right(number, x1, top);
        }
    };
    statusRow(Character::HPMP_STATUS, Character::STATUSNAME, y + 25);
    statusRow(Character::OFFDEF_STATUS, Character::STATUSNAME_OMIT, y + 42);
}

void FacilityWindow::DrawPower(Graphics& g, const Inside& box, int left) const {
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    const TableRow row(g, left, box.right, box.bottom - 44);
    const int x = box.right - 20, y = box.bottom - 40;
    // The type is used directly as an index into the names, which is why Paint calls this only
    // when it isn't -1.
    label.Center(ChipModel::SPECEFFNAMES_LONG[model_.GetSpec(ChipModel::SPEC_TYPE)], row.name,
                 y - 1);
    // The value is asked of the building and not of the model, so a model alone has none to show.
    if (!building_) return label.In(Pen::VALUE).Right("--", x, y - 1);
    toolkit::DrawNumImage(g, AppData::RESCOM_SEB_NUM11, building_->GetSpec(ChipModel::SPEC_VALUE),
                          x, y, 0, Graphics::ANCHOR_RIGHT);
}

void FacilityWindow::DrawExplanation(Graphics& g, const Inside& box) const {
    // These three kinds get 28 of height for their text instead of 12, and it starts 16 higher to
    // make room for the second line.
    const bool twoLines =
        IsA(ChipModel::TYPE_INTERIOR) || IsA(ChipModel::TYPE_WOODS) || IsA(ChipModel::TYPE_MINE);
    const int y = box.bottom - (twoLines ? 35 : 19), width = box.right - box.left - 16;
    // A trouble takes the place of the explanation, so the two never overlap.
    if (const char* trouble = GetTrouble()) {
        return Pen(g, Pen::WARNING, Pen::SMALL).Center(trouble, CENTER, y, width);
    }
    TextLayout::Draw(LF(Pen::SMALL), g, model_.explain_, box.left + 8, y, width, twoLines ? 28 : 12,
                     Pen::VALUE, 4, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

// These cases must match RunCommand, so that the line names what the key will do. The order
// differs there without effect, since a model has one type and only a house has a resident. An
// empty house gets a hint and no command.
void FacilityWindow::DrawCommandLine(Graphics& g, const Inside& box) {
    if (IsA(ChipModel::TYPE_SHOP)) {
        DrawFooterCommand(g, box, "商品を変更する");
    } else if (IsA(ChipModel::TYPE_PRODUCT)) {
        DrawFooterCommand(g, box, "材料情報を見る");
    } else if (GetResident()) {
        DrawFooterCommand(g, box, "住民の情報を見る");
    } else if (IsA(ChipModel::TYPE_HOUSE)) {
        DrawHint(g, box, "この家は空き家です");
    }
}

// Reached only on the second page, which exists only while effects_ has a value; hence no test
// before it is used.
void FacilityWindow::DrawNeighbors(Graphics& g, const Inside& box) const {
    const Pen label(g, Pen::LABEL, Pen::SMALL), value = label.In(Pen::VALUE);
    label.Left("周りの施設", box.left + MARGIN, box.Header());
    value.Right(ChipModel::SPECEFFNAMES_LONG[model_.GetSpec(ChipModel::SPEC_TYPE)],
                box.right - MARGIN, box.Header());
    DrawScroll(g, box.wnd, effects_->Size(), SHOW_EFFECT_H, 0, -1);
    for (int i = scrollValue_; i < GetRowsEnd(effects_->Size(), SHOW_EFFECT_H); ++i) {
        const auto [xi, yi, effect] = effects_->ElementAt(i);
        // Rows are placed relative to the scroll position: when it is 3, entry 3 is at top + 7 and
        // entry 4 at top + 23.
        const int y = box.top + 7 + 16 * (i - scrollValue_);
        label.Left("(" + Format(xi, 2) + "," + Format(yi, 2) + ")", box.left + MARGIN, y);
        // The list holds positions, and the name is looked up on the map at each paint. It is the
        // model's name, not one the player gave the building.
        label.Left(apdat_->map_->GetCell(xi, yi)->GetModel()->name_, box.left + 60, y, 96);
        // A negative number brings its own sign, so only a positive one needs it added: 5 becomes
        // +5, -3 stays as it is, and 0 has none.
        value.Right((effect > 0 ? "+" : "") + std::to_string(effect), box.right - 22, y);
        g.DrawLine(box.left + 2, y + 13, box.right - 3, y + 13, 1, TABLE_LINE);
    }
    DrawHint(g, box, "周囲から受けている影響です");
}

}  // namespace vadrin::form
