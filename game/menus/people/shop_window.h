// The general store: what has been researched and is for sale, in tabs by kind.
#pragma once
#include "framework/core/java/vector.h"
#include "game/menus/boxed_window.h"

namespace vadrin::form {

class ShopWindow final : public BoxedWindow {
public:
    ShopWindow() : BoxedWindow(TYPE_SHOP) {}

    Ptr<ItemData> GetChosen() const;  // none in a tab that has sold out

private:
    struct Tab {
        std::string name;
        Vector<Ptr<ItemData>> wares;
    };

    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;
    void TearDown() override;

    const Vector<Ptr<ItemData>>& GetWares() const { return tabs_.ElementAt(page_).wares; }
    void MoveCursorTo(int row);
    void Purchase(ItemData& item);

    void DrawHeader(Graphics& g, const Inside& box) const;
    void DrawWare(Graphics& g, const Inside& box, int row);
    void DrawDetails(Graphics& g, const Inside& box) const;

    Vector<Tab> tabs_;            // the first holds everything
    Vector<Ptr<ItemData>> seen_;  // new wares that have been in view
    bool showsBonuses_ = false;   // in place of how many the village owns
};

}  // namespace vadrin::form
