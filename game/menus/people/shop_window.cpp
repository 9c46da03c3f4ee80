/*
 * Sells wares from tabs that are put together once, when the window opens. The tabs hold pointers
 * to the game's own items, so one ware can stand in several of them and must leave them together
 * when it sells out. Tab, cursor and scroll position are shared by keys and picture, and have to
 * be fitted again whenever the tab or its length changes. Painting also notes which new wares came
 * into view; their mark is taken away when the window closes.
 */
#include "game/menus/people/shop_window.h"

#include <algorithm>
#include <utility>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/people/item_figures.h"
#include "game/menus/people/person_figures.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/sprites.h"
#include "game/village/wares.h"

namespace vadrin::form {
namespace {

/// The middles of the columns, from the right of the box. Latin names need more of the row.
struct Columns {
    // The count owned and the two bonuses take turns in the same space, as showsBonuses_ says.
    int owned, offense, defense;
};
// Smaller numbers lie nearer the right edge: the name gains 10 pixels beside the count and 9
// beside the bonuses.
Columns GetColumns() { return MyFormBase::Jp() ? Columns{76, 89, 74} : Columns{66, 80, 62}; }

}  // namespace

Ref<SubForm> OpenShop() { return Open(MakeRef<ShopWindow>()); }

// ---- Opening and closing

void ShopWindow::SetUp() {
    Vector<Ptr<ItemData>> wares;
    for (ItemData& item : apdat_->itemData_) {
        if (IsOnSale(item)) wares.Add(&item);
    }
    // Wares that can't be worn come first. The partition is stable, so both groups keep the order
    // of itemData_.
    std::stable_partition(wares.begin(), wares.end(),
                          [](Ptr<ItemData> item) { return !item->CheckEquip(); });

    // This tab is added even when nothing is for sale, because GetWares needs a current tab and
    // Purchase looks at the first one.
    tabs_ = {{"全て", wares}};
    // A kind without wares gets no tab. One may still run empty later through purchases, and it
    // then stays.
    const auto addTab = [&](const std::string& name, auto belongs) {
        Tab tab{name, {}};
        for (Ptr<ItemData> item : wares) {
            if (belongs(*item)) tab.wares.Add(item);
        }
        if (!tab.wares.IsEmpty()) tabs_.Add(std::move(tab));
    };
    addTab("その他", [](const ItemData& item) { return !item.CheckEquip(); });
    for (int category : {ItemData::CATEGORY_ARMS, ItemData::CATEGORY_ARMOR, ItemData::CATEGORY_HELM,
                         ItemData::CATEGORY_SPECIAL}) {
        addTab(ItemData::CATEGORYNAMES[category],
               [category](const ItemData& item) { return item.category_ == category; });
    }
    apdat_->ExecEventOnce(AppData::EVENT_SHOP_IN);
}

void ShopWindow::TearDown() {
    // The marks go only now, so a new ware keeps its sign for as long as the window is open.
    for (Ptr<ItemData> item : seen_) item->new_ = false;
}

// ---- Keys

Ptr<ItemData> ShopWindow::GetChosen() const {
    return GetWares().IsEmpty() ? nullptr : GetWares().ElementAt(select_);
}

// Keeps the cursor within the tab and pulls the scroll position up if the cursor would lie above
// it. To be called after the tab or its number of wares has changed.
void ShopWindow::MoveCursorTo(int row) {
    select_ = AppData::Clamp(row, 0, GetWares().Size() - 1);
    scrollValue_ = std::min(scrollValue_, select_);
    ScrollUpdate(GetWares().Size(), SHOW_SHOP_H);
}

void ShopWindow::Step() {
    // The new tab starts unscrolled, with the cursor at the same height on the screen: cursor 12
    // with scroll 9 becomes row 3, or the last row of a shorter tab.
    if (TurnPage(tabs_.Size())) MoveCursorTo(select_ - std::exchange(scrollValue_, 0));
    ScrollControl(GetWares().Size(), SHOW_SHOP_H);
    if (CheckSelect()) {
        if (const Ptr<ItemData> item = GetChosen()) Purchase(*item);
    } else if (CheckBack()) {
        apdat_->ExecEventOnce(AppData::EVENT_SHOP_OUT);
        Pop();
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_KIRIKAE)) {
        showsBonuses_ = !showsBonuses_;
    }
}

void ShopWindow::Purchase(ItemData& item) {
    if (!CheckPrice(item.price_)) return;
    Buy(item);
    // Whether the ware is still for sale can be known only after buying. If not, it leaves the tab
    // of everything and that of its kind alike.
    if (!IsOnSale(item)) {
        for (Tab& tab : tabs_) tab.wares.Remove(&item);
    }
    // The removal may have left the cursor past the end: on row 4 of five wares it moves to row 3.
    MoveCursorTo(select_);
    apdat_->ExecuteScript(item.purchaseScript_);

    // The first tab holds everything, so when it is empty the whole shop is. That closes the
    // window, with the leaving event in place of the buying one.
    const bool soldOut = tabs_.FirstElement().wares.IsEmpty();
    apdat_->ExecEvent(soldOut ? AppData::EVENT_SHOP_OUT : AppData::EVENT_SHOP_BUY);
    if (soldOut) Pop();
}

// ---- The picture

void ShopWindow::Paint(Graphics& g) {
    const Inside box = DrawFrame(g, 218, 186, "よろず屋", tabs_.Size());
    const int rows = GetWares().Size();
    DrawScroll(g, box.wnd, rows, SHOW_SHOP_H, 0, GameView::VALUE_SELECT);
    DrawHeader(g, box);
    for (int row = scrollValue_; row < GetRowsEnd(rows, SHOW_SHOP_H); ++row) DrawWare(g, box, row);
    if (rows == 0) Pen(g, Pen::VALUE, Pen::SMALL).Center("在庫切れです", CENTER, box.top + 7);
    DrawDetails(g, box);
}

void ShopWindow::DrawHeader(Graphics& g, const Inside& box) const {
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    const Columns columns = GetColumns();
    const int y = box.Header();
    DrawShopkeeper(g, box.left + 10, box.top - 1);
    label.Left(tabs_.ElementAt(page_).name, box.left + 30, y);
    if (showsBonuses_) {
        const auto& names = Character::STATUSNAME_OMIT2;
        label.Center(names[Character::STATUS_OFFENSE], box.right - columns.offense, y);
        label.Center(names[Character::STATUS_DEFENSE], box.right - columns.defense, y);
    } else {
        label.Center("所有", box.right - columns.owned, y);
    }
    label.Right("価格", box.right - 10, y);
}

// Not const, because it records new wares in seen_. The height counts from the first visible row:
// with scroll 7, row 9 is drawn at 7 + 2 * 16 = 39.
void ShopWindow::DrawWare(Graphics& g, const Inside& box, int row) {
    const Ptr<ItemData> item = GetWares().ElementAt(row);
    const Columns columns = GetColumns();
    const int y = box.top + 7 + 16 * (row - scrollValue_), nameX = box.left + 30;
    const int nameEnd = box.right - (showsBonuses_ ? columns.offense : columns.owned) - 8;
    const Pen pen = DrawRow(g, row, nameX - 1, y, box.right - box.left - 38, true);
    DrawIcon(g, box.left + 10, y - 3, item->GetIcon());
    pen.Left(item->name_, nameX, y, nameEnd - nameX);
    const std::string price = YEN(item->price_);
    pen.For(item->price_).Right(price, box.right - 10, y);

    // From the right: what is wide moves the next one out of its column
    constexpr int GAP = 5;
    const TextFormat format(Pen::SMALL);
    // The right limit for the next number. A price 60 wide puts it 75 from the edge; a bonus 12
    // wide then moves from its column at 74 to 81, and the limit for the one after it becomes 92.
    int end = box.right - 10 - g.StringWidth(format, price) - GAP;
    const auto drawBonus = [&](int status, int column) {
        const int bonus = item->equipStatus_[status];
        if (bonus == 0) return;
        const std::string text = std::to_string(bonus);
        const int half = g.StringWidth(format, text) / 2;
        const int center = std::min(box.right - column, end - half);
        pen.In(Pen::VALUE).ForProfit(bonus).Center(text, center, y);
        end = center - half - GAP;
    };
    if (!showsBonuses_) {
        // Pieces being worn are added to the stock, so the figure doesn't fall when somebody puts
        // one on.
        pen.In(Pen::VALUE)
            .Center(std::to_string(item->stock_ + CountWorn(*item)), box.right - columns.owned, y);
    } else if (item->CheckEquip()) {
        // Defense goes first as it lies nearer the price, and what it takes up pushes offense to
        // the left. A bonus of 0 draws nothing and leaves the limit alone.
        drawBonus(Character::STATUS_DEFENSE, columns.defense);
        drawBonus(Character::STATUS_OFFENSE, columns.offense);
    }
    if (item->new_) {
        apdat_->resCom_->DrawSeb(g, box.left + 4, y - 2, AppData::RESCOM_SEB_NEW);
        // Painting repeats, so the test keeps a ware from being added twice. Rows that were never
        // scrolled into view stay new.
        if (!seen_.Contains(item)) seen_.Add(item);
    }
    if (row == select_) DrawRowFinger(g, box, y);
}

// Equipment shows its values in the box and its description in the footer. Other wares have their
// description in the box, which leaves the footer for the hint; in an empty tab the rule and the
// hint remain.
void ShopWindow::DrawDetails(Graphics& g, const Inside& box) const {
    const Ptr<ItemData> item = GetChosen();
    if (item && item->CheckEquip()) {
        DrawEquipItemSpeck(g, box.wnd, box.bottom - 21, *item);
        return DrawHint(g, box, item->explain_);
    }
    DrawRule(g, box, box.bottom - 21);
    if (item) {
        Pen(g, Pen::LABEL, Pen::SMALL)
            .Center(item->explain_, CENTER, box.bottom - 17, box.Width() - 8);
    }
    DrawHint(g, box, "タッチで購入します");
}

}  // namespace vadrin::form
