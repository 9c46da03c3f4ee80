// What one villager could wear in a slot, which is page_: to put on, to take off, or to buy and put on at once.
#pragma once
#include "game/menus/boxed_window.h"

namespace vadrin::form {

class EquipWindow final : public BoxedWindow {
public:
    EquipWindow(Character& chara, int slot);

    Ptr<ItemData> GetChosen() const;  // none when there is nothing for this slot

private:
    using Items = Vector<Ptr<ItemData>>;

    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;
    SoftLabels Labels() const override;

    const Items& GetItems() const { return items_[page_]; }
    bool IsWorn(const ItemData& item) const;
    bool SuitsSex(const ItemData& item) const;
    void PointAt(Ptr<ItemData> item);  // if it is listed
    void TakeOverFrom(const Ref<SubForm>& closed);
    void Choose(ItemData& item);
    void PutOn(const ItemData& item);

    void DrawHeader(Graphics& g, const Inside& box) const;
    void DrawItem(Graphics& g, const Inside& box, int row) const;
    void DrawMainBonus(const Pen& pen, const ItemData& item, int right, int y) const;
    void DrawFooter(Graphics& g, const Inside& box, const ItemData& item) const;

    Character& chara_;
    Array<Items> items_;  // by slot, as they were at the opening
    Ptr<const ItemData> refused_;
    int refusalLeft_ = 0;  // frames
};

}  // namespace vadrin::form
