// The menu of a used save slot on the title screen. It only asks: the title does what was chosen.
#include "game/menus/menu/menu.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"

namespace vadrin::form {

namespace {

class SlotMenu final : public Menu {
public:
    SlotMenu(int x, int y) : Menu(TYPE_SAVE_MENU, x, y) {}

private:
    void AddEntries() override {
        for (int id : {MENU_CONTINUE, MENU_NEWGAME, MENU_DELETE}) AddMenu(id);
    }

    void Choose(Entry) override { Pop(select_); }  // the title names the game that would be lost
};

}  // namespace

Ref<SubForm> OpenSlotMenu(int x, int y) { return Open(MakeRef<SlotMenu>(x, y)); }

}  // namespace vadrin::form
