// The menu of the war screen: settings, the manual, and the way out of a battle.
#include "game/menus/menu/menu.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/war_screen/action_form.h"

namespace vadrin::form {

namespace {

class WarMenu final : public Menu {
public:
    WarMenu(int x, int y) : Menu(TYPE_WAR_MENU, x, y) {}

private:
    void AddEntries() override {
        AddMenu(MENU_CONFIG);
        AddMenu(MENU_TUTORIAL);
        // Whether a retreat is possible is asked when the menu opens, and the entry is then fixed
        // until the next opening.
        AddMenu(MENU_RETIRE, apdat_->frmAction_->CanRetire());
    }

    void Choose(Entry entry) override {
        if (entry.id == MENU_RETIRE && entry.enabled) {
            Push("戦場から退却します", BUTTONSTR_HAI_IIE);
            // The menu stays on the stack to receive the answer; the first button leads to
            // Confirmed.
            return;
        }
        if (entry.id == MENU_CONFIG) OpenSettings();
        if (entry.id == MENU_TUTORIAL) OpenManual();
        // Reached after the settings or the manual have opened, and also for a disabled retreat,
        // which just closes the menus.
        RemoveAllMenuForms();
    }

    void Confirmed() override {
        apdat_->frmAction_->Retire();
        RemoveAllMenuForms();
    }
};

}  // namespace

Ref<SubForm> OpenWarMenu(int x, int y) { return Open(MakeRef<WarMenu>(x, y)); }

}  // namespace vadrin::form
