// Sorts the list of people that lies below it, and stays open. Choosing a key again turns the order round.
#include <algorithm>
#include <numeric>

#include "game/menus/menu/menu.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

namespace {

// Gives the value to sort by; MENU_SORT_LEVEL falls to the default. People without a skill count
// as 1000, so in rising order they follow those with a smaller skill id, and in falling order they
// precede them.
int KeyOf(const Character& chara, int menuId) {
    constexpr int NO_SKILL = 1000;
    switch (menuId) {
        case Menu::MENU_SORT_OFFENSE: return chara.GetStatus(Character::STATUS_OFFENSE);
        case Menu::MENU_SORT_DEFENSE: return chara.GetStatus(Character::STATUS_DEFENSE);
        case Menu::MENU_SORT_HP: return chara.GetStatus(Character::STATUS_HP);
        case Menu::MENU_SORT_STR: return chara.GetStatus(Character::STATUS_STR);
        case Menu::MENU_SORT_SHT: return chara.GetStatus(Character::STATUS_SHT);
        case Menu::MENU_SORT_WRK: return chara.GetStatus(Character::STATUS_WRK);
        case Menu::MENU_SORT_CORPS: return chara.GetSoldierType();
        case Menu::MENU_SORT_SKILL: return chara.GetSkill() ? chara.GetSkill()->id_ : NO_SKILL;
        default: return chara.level_;
    }
}

// Each order[i] names the old row that moves to row i: {7, 3, 9} with the order {2, 0, 1} becomes
// {9, 7, 3}. Values are read from before, since the loop overwrites list.
template <class T>
void Reorder(Array<T>& list, const Ints& order) {
    const Array<T> before = list;
    for (int i = 0; i < order.Length(); ++i) list[i] = before[order[i]];
}

class SortMenu final : public Menu {
public:
    SortMenu(Ints& charas, Ptr<Array<bool>> marks, bool byCorps)
        : Menu(TYPE_SORT_MENU, 0, 0, Look::NARROW),
          charas_(charas),
          marks_(marks),
          byCorps_(byCorps) {}

private:
    void AddEntries() override {
        for (int id : {MENU_SORT_LEVEL, MENU_SORT_OFFENSE, MENU_SORT_DEFENSE}) AddMenu(id);
        // The corps is offered as a key just when the caller asks for it.
        if (byCorps_) AddMenu(MENU_SORT_CORPS);
        for (int id :
             {MENU_SORT_HP, MENU_SORT_STR, MENU_SORT_SHT, MENU_SORT_WRK, MENU_SORT_SKILL}) {
            AddMenu(id);
        }
        y_ = view_->GetGameHeight();  // from where it is pulled up to the lower edge
    }

    /// People with equal keys keep their order.
    void Choose(Entry entry) override {
        // The exchange clears fallingBy_ each time. Choosing the level three times sorts falling,
        // rising and falling again; a different key starts with falling.
        const bool rising = std::exchange(fallingBy_, NONE) == entry.id;
        if (!rising) fallingBy_ = entry.id;
        Ints order(charas_.Length());
        std::iota(order.begin(), order.end(), 0);
        // Row numbers are sorted, not the list itself, so that one order can serve both arrays
        // afterwards.
        std::ranges::stable_sort(order, {}, [&](int row) {
            const int key = KeyOf(*apdat_->characters_[charas_[row]], entry.id);
            // Negating the key turns the order round without reversing people whose keys are
            // equal.
            return rising ? key : -key;
        });
        Reorder(charas_, order);
        // The marks move by the same order, so each stays with its person.
        if (marks_) Reorder(*marks_, order);
    }

    void CheckOtherKeys() override {
        if (canvas_->CheckKeyPulse(Canvas::KEY_LEFT | Canvas::KEY_RIGHT)) Pop();
    }

    static constexpr int NONE = -1;

    // This is the caller's own list, reordered in place, and it has to outlive the menu.
    Ints& charas_;
    const Ptr<Array<bool>> marks_;
    const bool byCorps_;
    int fallingBy_ = NONE;  // the entry by which the list has just been sorted, largest first
};

}  // namespace

Ref<SubForm> OpenSortMenu(Ints& charas, Ptr<Array<bool>> marks, bool byCorps) {
    return Open(MakeRef<SortMenu>(charas, marks, byCorps));
}

}  // namespace vadrin::form
