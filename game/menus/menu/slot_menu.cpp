// The menu of a used save slot on the title screen. It only asks: the title does what was chosen.
#include "game/menus/menu/menu.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"

namespace vadrin::form {

namespace {

class SlotMenu final : public Menu {
public:
    SlotMenu(int x, int y, const Array<std::string>& questions)
        : Menu(TYPE_SAVE_MENU, x, y), questions_(questions) {}

private:
    void AddEntries() override {
        for (int id : {MENU_CONTINUE, MENU_NEWGAME, MENU_DELETE}) AddMenu(id);
    }

    void Choose(Entry) override {
        const std::string& question = questions_[select_];
        question.empty() ? Confirmed() : Ask(question);
    }

    void Confirmed() override { Pop(select_); }

    const Array<std::string> questions_;
};

}  // namespace

Ref<SubForm> OpenSlotMenu(int x, int y, const Array<std::string>& questions) {
    return Open(MakeRef<SlotMenu>(x, y, questions));
}

}  // namespace vadrin::form
