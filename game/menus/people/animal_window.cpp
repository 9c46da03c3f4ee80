/*
 * Pages through animals given by character id, showing for each its figure, its values and its
 * skill. A fighting animal shows its own status gauges, while a mount shows the bonuses of the
 * item by which it is worn, found by searching the item data. The constructor settles the list and
 * the first page; after that Step turns pages or closes, and Paint draws whichever animal GetShown
 * gives for the current page.
 */
#include "game/menus/people/animal_window.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/people/item_figures.h"
#include "game/menus/people/person_figures.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/toolkit/figures.h"

namespace vadrin::form {
namespace {

// Two rows fit above the skill box: they start at 13 and end at 13 + 2 * 17 = 47, and the box
// begins at 50.
constexpr int VALUES_X = 80, ROW_STEP = 17, VALUE_ROWS = 2;

}  // namespace

// In a pet item's equipSpecial_ the first entry is the kind and the second the character's id. The
// size is checked before either is read.
int GetAnimalOf(const ItemData& item) {
    const bool isPet = item.category_ == ItemData::CATEGORY_SPECIAL &&
                       item.equipSpecial_.size() >= 2 &&
                       item.equipSpecial_[0] == ItemData::EQUIPSPECIAL_PET;
    return isPet ? item.equipSpecial_[1] : -1;
}

// Gives the first match, pointing into the game's own item data. Pass a real character id: -1
// would match the first item that is not an animal.
Ptr<ItemData> FindItemOfAnimal(int animal) {
    for (ItemData& item : Game().itemData_) {
        if (GetAnimalOf(item) == animal) return &item;
    }
    return nullptr;
}

Ref<SubForm> OpenAnimals() { return Open(MakeRef<AnimalWindow>(Game().GetAnimalList())); }
Ref<SubForm> OpenAnimal(Character& animal) { return Open(MakeRef<AnimalWindow>(Ints{animal.id_})); }

// Without `first` the window opens on page 0. If it is missing from the list it is added at the
// end: animals 4 and 7 with `first` 9 become 4, 7, 9, opened on page 2.
AnimalWindow::AnimalWindow(const Ints& animals, int first) : BoxedWindow(TYPE_ANIMAL) {
    for (int animal : animals) animals_.Add(animal);
    if (first == -1) return;
    if (!animals_.Contains(first)) animals_.Add(first);
    page_ = animals_.IndexOf(first);
}

// Needs at least one animal in the list, which Step and Paint check before going on.
const Character& AnimalWindow::GetShown() const {
    return *apdat_->characters_[animals_.ElementAt(page_)];
}

void AnimalWindow::Step() {
    TurnPage(animals_.Size());
    if (animals_.IsEmpty() || CheckSelect() || CheckBack()) Pop();
}

void AnimalWindow::Paint(Graphics& g) {
    if (animals_.IsEmpty()) return;
    const Inside box = DrawFrame(g, 218, 154, "動物の情報", animals_.Size());
    const Character& animal = GetShown();
    const bool isMount = animal.Check(Character::FLAG_RIDE);
    Pen(g, Graphics::BLACK).Center(animal.name_, CENTER, box.Header());
    DrawFigure(g, box.left + 32, box.top + 41, animal, loopCounter_, AppData::MOTION_READY);
    if (isMount) {
        DrawRidersBonuses(g, box);
    } else {
        int y = box.top + 13;
        for (int status : Character::OFFHP_STATUS) {
            DrawStatusGauge(g, VALUES_X, box.right - 10, y, animal, status);
            y += ROW_STEP;
        }
    }
    DrawSkill(g, box);
    DrawHint(g, box, isMount ? "装備した人が騎乗出来ます" : "装備すると戦闘に参加します");
}

/// What doesn't fit above the skill goes on in a second column.
void AnimalWindow::DrawRidersBonuses(Graphics& g, const Inside& box) const {
    const Ptr<ItemData> item = FindItemOfAnimal(GetShown().id_);
    if (!item) return;
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    int shown = 0;
    for (int status = 0; status < Character::STATUS_END; ++status) {
        const int bonus = item->equipStatus_[status];
        if (bonus == 0) continue;
        // Only bonuses other than zero take a place. The third one, with shown at 2, goes to x =
        // 80 + 73 = 153 and back to the upper row. x has to be worked out before the next line
        // raises the count.
        const int x = VALUES_X + 73 * (shown / VALUE_ROWS);
        const int y = box.top + 13 + ROW_STEP * (shown++ % VALUE_ROWS);
        label.Left(Character::STATUSNAME[status], x, y, 40);
        label.In(Pen::VALUE).ForProfit(bonus).Left(FormatBonus(bonus), x + 42, y);
    }
}

/// Its name above, what it does below. The Japanese label stands beside both, a sign in each row.
void AnimalWindow::DrawSkill(Graphics& g, const Inside& box) const {
    const int left = box.left + 9, right = box.right - 10, top = box.top + 50;
    // In Japanese the label column takes 18 across both rows, so name and explanation start after
    // it. Otherwise the label takes 33 of the upper row only, and the explanation gets the full
    // width.
    const int nameLeft = left + (Jp() ? 18 : 33), textLeft = Jp() ? nameLeft : left;
    const Pen label(g, Pen::LABEL, Pen::SMALL), value = label.In(Pen::VALUE);
    g.DrawRect(left, top, right - left, 2 * ROW_STEP, AppData::COLOR_RULED_LINE);
    g.DrawLine(textLeft, top + ROW_STEP, right, top + ROW_STEP, 1, AppData::COLOR_RULED_LINE);
    if (Jp()) {
        g.DrawLine(nameLeft, top, nameLeft, top + 2 * ROW_STEP, 1, AppData::COLOR_RULED_LINE);
        // Fills just inside the ruled lines and before the signs are written, which it would
        // otherwise cover.
        g.FillRect(left + 1, top + 1, 17, 33, Graphics::WHITE);
        label.Left("技 ", left + 4, top + 4);
        label.Left("能 ", left + 4, top + 19);
    } else {
        label.Center("技 ", left + 16, top + 3);
    }

    const Ptr<SkillData> skill = GetShown().GetSkill();
    // Without a skill a dash stands in place of the name, and the lower row stays empty.
    if (!skill) return value.Center("-", (nameLeft + right) / 2, top + 3);
    apdat_->resCom_->DrawSeb(g, nameLeft + 2, top + 1, AppData::RESCOM_SEB_ICON, skill->icon_);
    value.Left(skill->name_, nameLeft + 19, top + 3);
    value.Center(skill->explain_, (textLeft + right) / 2 + 1, top + 20, right - textLeft - 4);
}

}  // namespace vadrin::form
