// How much food, wood and ore the village holds, and whether visitors may buy it where it is made.
#include <array>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/boxed_window.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/village/map.h"
#include "game/village/people/human.h"

namespace vadrin::form {

namespace {

/// In the village's stores and workplaces, and in its people's hands. What is in a house is the family's.
int CountMaterial(const AppData& game, int item) {
    int total = 0;
    for (const Ptr<Building> building : game.map_->buildings_) {
        // A building may have an empty stock list, so its size is tested before the item is used
        // as an index.
        if (building->stock_.size() > 0 && building->model_->type_ != ChipModel::TYPE_HOUSE &&
            game.map_->CheckLot(building)) {
            total += building->stock_[item];
        }
    }
    // Only villagers are asked; the other kinds of people in humans_ don't count.
    for (const Ptr<Human> villager : game.humans_[Human::TYPE_VILLAGER]) {
        total += villager->cargo_.GetPick(item);
    }
    return total;
}

// Two numberings meet here: amounts_ is indexed by item, while the cursor select_ is a row in
// known_. If items 0 and 2 are known, row 1 is item 2, so a row must go through known_ before it
// is used as an item. The amounts are taken in SetUp and not counted again at each paint.
class MaterialsWindow final : public BoxedWindow {
public:
    explicit MaterialsWindow(int item) : BoxedWindow(TYPE_MATERIAL), first_(item) {}

private:
    void SetUp() override {
        for (int item = 0; item < AppData::ITEM_MATERIAL_END; ++item) {
            if (apdat_->itemData_[item]->state_ == ItemData::STATE_COMPLETE) known_.Add(item);
            amounts_.at(item) = CountMaterial(*apdat_, item);
        }
        // An item that isn't known is not found in the list, and the cursor then begins on the
        // first row.
        select_ = std::max(known_.IndexOf(first_), 0);
    }

    void Step() override {
        ScrollControl(known_.Size(), AppData::ITEM_MATERIAL_END);
        // Left, right and select all do the same, because there are only two states to switch
        // between. The list may be empty, and then there is no row to read.
        if ((CheckSideKeys() != 0 || CheckSelect()) && !known_.IsEmpty()) {
            const int item = known_.ElementAt(select_);
            // The save isn't written here: the opposite of the present state is handed on under
            // the policy's number.
            SetTouchValue(PolicyOf(item), !IsForSale(item));
        }
        if (CheckBack()) Pop();
    }

    void Paint(Graphics& g) override {
        const Inside box = DrawFrame(g, 208, 147, "材料情報");
        const Pen head(g, Pen::LABEL, Pen::SMALL);
        head.Left("材料", box.left + (Jp() ? 30 : 10), box.Header());
        head.Right("在庫", box.left + 100, box.Header());
        head.Center("販売許可", box.right - 42, box.Header());
        // The loop runs over all materials and not only the known ones, so each keeps its place:
        // item 2 is at top + 60 even if item 1 shows dashes.
        for (int item = 0; item < AppData::ITEM_MATERIAL_END; ++item) {
            const int y = box.top + 12 + 24 * item;
            if (known_.Contains(item)) {
                DrawMaterial(g, box, item, y);
            } else {
                head.In(Pen::ABSENT).Left("----", box.left + 30, y);
                head.In(Pen::ABSENT).Right("--", box.left + 100, y);
            }
        }
        DrawHint(g, box, "左右キーで販売許可の切り替え");
    }

    void DrawMaterial(Graphics& g, const Inside& box, int item, int y) const {
        const ItemData& material = *apdat_->itemData_[item];
        const Pen pen(g, Pen::VALUE, Pen::SMALL);
        apdat_->resCom_->DrawSeb(g, box.left + 10, y - 1, AppData::RESCOM_SEB_ICON, material.icon_);
        pen.Left(material.name_, box.left + 30, y, 38);
        pen.Right(LT("<0>個", amounts_.at(item)), box.left + 100, y);

        const int row = known_.IndexOf(item);
        if (row == select_) g.FillRect(box.right - 65, y - 1, 46, 14, AppData::COLOR_SELECT_BG);
        pen.In(row == select_ ? AppData::COLOR_SELECT_TEXT : Pen::VALUE)
            .Center(IsForSale(item) ? "する" : "しない", box.right - 42, y);
        // The arrows carry the same number and value as the keys in Step, so touching either arrow
        // switches the permission just as a key does.
        const int switched = Tv(PolicyOf(item), !IsForSale(item));
        DrawArrows(g, {box.right - 72, box.right - 16, y + 6, row, switched, switched}, 40, 5, 20);
    }

    // The item sits above the low 16 bits: item 1 adds 65536 and item 2 adds 131072, so one base
    // number serves all materials.
    static int PolicyOf(int item) { return GameView::VALUE_POLICY_FOODS + (item << 16); }
    bool IsForSale(int item) const {
        // Only 1 means for sale; every other value reads as not.
        return apdat_->save_->ints[AppData::SAVEI_POLICY_FOODS + item] == 1;
    }

    const int first_;    // the item on which the cursor begins
    Vector<int> known_;  // the cursor moves over these
    std::array<int, AppData::ITEM_MATERIAL_END> amounts_{};
};

}  // namespace

Ref<SubForm> OpenMaterials(int item) { return Open(MakeRef<MaterialsWindow>(item)); }

}  // namespace vadrin::form
