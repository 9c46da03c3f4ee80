/*
 * Lets the player choose what a shop sells and answers the window that opened it. SetUp builds
 * entries_, a list of item ids that may begin with the entry for stopping the sale; the cursor,
 * the scrolling and the drawing all use its rows. Step closes the window with the chosen entry, or
 * with UNCHANGED when the player goes back. The shop itself isn't changed here: that is left to
 * the receiver of the answer.
 */
#include "game/menus/building/sale_list_window.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/sprites.h"

namespace vadrin::form {

// One material that is still unfound is enough; goods that need no material lack none. Each
// material is a pair, the item's id first and the amount needed second.
bool LacksMaterial(const ItemData& goods) {
    return std::ranges::any_of(goods.productMaterial_, [](const Ints& material) {
        return Game().itemData_[material[0]]->state_ == ItemData::STATE_UNFINDED;
    });
}

void SaleListWindow::SetUp() {
    result_ = UNCHANGED;  // also when the window is closed from outside
    entries_.Clear();
    // Stopping is offered only while something is on sale, and it then takes row 0 and moves the
    // goods down by one.
    if (onSale_ != -1) entries_.Add(STOP_SELLING);
    for (int id : shop_.saleItems_) {
        if (apdat_->itemData_[id]->state_ == ItemData::STATE_COMPLETE) entries_.Add(id);
    }
    // With item 12 on sale and 7 and 12 both complete, the rows are stop, 7, 12 and the cursor
    // starts on row 2. An item missing from the list puts it on row 0.
    select_ = std::max(entries_.IndexOf(onSale_), 0);
    ScrollUpdate(entries_.Size(), SHOW_SALELIST_H);
}

void SaleListWindow::Step() {
    ScrollControl(entries_.Size(), SHOW_SALELIST_H);
    // The list is empty when nothing is on sale and no item is complete. Select then has nothing
    // to return, but the back key still closes the window.
    if (CheckSelect() && !entries_.IsEmpty()) {
        Pop(entries_.ElementAt(select_));
    } else if (CheckBack()) {
        Pop(UNCHANGED);
    }
}

Ptr<ItemData> SaleListWindow::GetGoods(int row) const {
    // Null stands both for the stop entry and for a row past the end, such as row 0 of an empty
    // list. The range must be tested before the entry is read.
    if (row >= entries_.Size() || entries_.ElementAt(row) == STOP_SELLING) return nullptr;
    return apdat_->itemData_[entries_.ElementAt(row)];
}

void SaleListWindow::Paint(Graphics& g) {
    const Inside box = DrawFrame(g, 218, 186, "商品の一覧");
    DrawScroll(g, box.wnd, entries_.Size(), SHOW_SALELIST_H, 0, GameView::VALUE_SELECT);
    const Pen head(g, Pen::LABEL, Pen::SMALL);
    head.Right("材料", box.right - 70, box.Header());
    head.Right("価格", box.right - 6, box.Header());
    for (int row = scrollValue_; row < GetRowsEnd(entries_.Size(), SHOW_SALELIST_H); ++row) {
        DrawEntry(g, box, row);
    }
    DrawMaterials(g, box);
    // The warning only informs: Step still accepts goods whose material can't be had.
    if (const Ptr<ItemData> goods = GetGoods(select_); goods && LacksMaterial(*goods)) {
        DrawHint(g, box, "材料が入手出来ません", Pen::WARNING);
    } else {
        DrawHint(g, box, "タッチで商品を変更します");
    }
}

void SaleListWindow::DrawEntry(Graphics& g, const Inside& box, int row) const {
    constexpr int ICON_STEP = 15;
    const int y = box.top + 9 + 18 * (row - scrollValue_), nameX = box.left + 30;
    const Pen pen = DrawRow(g, row, nameX - 1, y, box.right - box.left - 38, true);
    if (const Ptr<ItemData> goods = GetGoods(row)) {
        toolkit::DrawIcon(g, box.left + 9, y - 1, goods->icon_);
        // The icons end at the right edge of their heading. With three materials x starts at right
        // - 115, and each pass adds 15 before drawing, so the last ends at right - 70. The name
        // gets the width left of them.
        int x = box.right - 70 - ICON_STEP * static_cast<int>(goods->productMaterial_.size());
        pen.Left(goods->name_, nameX, y, x - nameX);
        for (const Ints& material : goods->productMaterial_) {
            x += ICON_STEP;
            apdat_->resCom_->DrawSebAnchor(g, x, y - 1, AppData::RESCOM_SEB_ICON,
                                           apdat_->itemData_[material[0]]->icon_,
                                           Graphics::ANCHOR_RIGHT);
            toolkit::DrawNumImage(g, AppData::RESCOM_SEB_NUM11, material[1], x, y + 12, 0,
                                  Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
        }
        // The rows drawn are within the list, so the null case here is the stop entry.
        pen.Right(YEN(goods->price_), box.right - 10, y);
    } else {
        pen.Center("[ 販売を停止する ]", box.left + box.Width() / 2, y);
    }
    if (row == select_) DrawRowFinger(g, box, y);
}

/// Those of the goods under the cursor, by name.
void SaleListWindow::DrawMaterials(Graphics& g, const Inside& box) const {
    const int y = box.bottom - 16;
    DrawRule(g, box, y - 4);
    g.DrawLine(box.left + 39, y - 4, box.left + 39, box.bottom - 3, 1, AppData::COLOR_RULED_LINE);
    Pen(g, Pen::LABEL, Pen::SMALL).Center("材料 ", box.left + 21, y, 34);
    const Ptr<ItemData> goods = GetGoods(select_);
    const int count = goods ? static_cast<int>(goods->productMaterial_.size()) : 0;
    for (int i = 0; i < count; ++i) {
        const Ints& need = goods->productMaterial_[i];
        const ItemData& material = *apdat_->itemData_[need[0]];
        // The width is shared among the materials there are. Without goods the count is 0 and the
        // loop never asks for a division into no parts.
        const auto [x0, x1] =
            AppData::GetEvenlyDivisionArea(box.left + 44, box.right - 10, 10, i, count);
        const int x = (x0 + x1) / 2 - 34;
        apdat_->resCom_->DrawSeb(g, x, y - 1, AppData::RESCOM_SEB_ICON, material.icon_);
        Pen(g, Pen::VALUE, Pen::SMALL)
            .Left(LT("<0> <1>個", material.name_ + "\t" + std::to_string(need[1])), x + 20, y,
                  x1 - x - 12);
    }
}

}  // namespace vadrin::form
