// The goods that a shop may sell. It changes nothing itself: the result is the chosen item, STOP_SELLING or UNCHANGED.
#pragma once
#include "framework/core/java/vector.h"
#include "game/menus/boxed_window.h"

namespace vadrin::form {

/// It takes a material that the village has not found yet.
bool LacksMaterial(const ItemData& goods);

class SaleListWindow final : public BoxedWindow {
public:
    static constexpr int STOP_SELLING = -1, UNCHANGED = -99;

    /// `onSale`: what the shop sells now, or -1.
    SaleListWindow(const ChipModel& shop, int onSale)
        : BoxedWindow(TYPE_SALELIST), shop_(shop), onSale_(onSale) {}

private:
    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;

    Ptr<ItemData> GetGoods(int row) const;  // none: no such row, or the one that stops the sale
    void DrawEntry(Graphics& g, const Inside& box, int row) const;
    void DrawMaterials(Graphics& g, const Inside& box) const;

    const ChipModel& shop_;
    const int onSale_;
    Vector<int> entries_;
};

}  // namespace vadrin::form
