// The menu of the village, and the base of those that open beside it. The village screen keeps one main menu for its
// whole life, so that it opens again on the entry chosen last.
#pragma once
#include "game/menus/menu/menu.h"

namespace vadrin::form {

class MainMenu final : public Menu {
public:
    MainMenu() : Menu(TYPE_MAIN_MENU, 5, 25, Look::MAIN) {}

private:
    void AddEntries() override;
    void Choose(Entry entry) override;
    void CheckOtherKeys() override;
    void Decorate(Graphics& g, int id, int x, int y) override;
    void UpdateMenuLayout() override;
    void Paint(Graphics& g) override;

    void OpenResearch();
    void DrawResearch(Graphics& g) const;
};

/// Its first entry stands beside the one that opened it. The parent lies below it on the stack.
class SubMenu : public Menu {
protected:
    SubMenu(int type, const Menu& parent);

private:
    void UpdateMenuLayout() override;

    const Menu& submenuParent_;
    const int submenuIndex_;
};

}  // namespace vadrin::form
