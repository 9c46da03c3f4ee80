/*
 * Drives the windows over a village with keys and touches, and finds out what is on top. Press and
 * Tap let a frame pass after each input, so a caller can check its effect straight away.
 * SitThroughStories builds on Press and TopType to clear talks, events and waits, while Build
 * prepares the map for tests that need a house.
 */
#include "tests/game/menus/village_windows.h"

#include "game/menus/story/dialog_window.h"

namespace vadrin {

void VillageWindows::Press(std::initializer_list<Key> keys) {
    for (Key key : keys) {
        village.Press(key);
        Run(1);
    }
}

void VillageWindows::Tap(int id, int value) {
    const Ptr<TouchComponent> area = GameView::GetInstance()->GetComponent(id, value);
    ASSERT_TRUE(area) << "nothing to touch: " << id << ", " << value;
    // Only the part on the 240 wide screen counts: an area from -10 to 30 is touched at 15, not at
    // 10.
    const int left = std::max(area->x, 0), right = std::min(area->x + area->width, 240);
    village.Tap({(left + right) / 2, area->y + area->height / 2});
    Run(1);
}

Ref<SubForm> VillageWindows::Show(const Ref<SubForm>& window) {
    Run(4);
    return window;
}

void VillageWindows::SitThroughStories() {
    // The limit turns a story that never ends into a failure instead of a hang.
    for (int presses = 0; presses < 500; ++presses) {
        const int type = TopType();
        if (type != SubForm::TYPE_TALK && type != SubForm::TYPE_EVENT &&
            type != SubForm::TYPE_WAIT) {
            return;
        }
        Press({SELECT});
    }
    FAIL() << "a story without an end";
}

Ref<SubForm> VillageWindows::Top() {
    return FormManager::GetInstance()->GetTopForm().As<SubForm>();
}

int VillageWindows::CountForms() { return FormManager::GetInstance()->GetFormsNum(); }

bool VillageWindows::Says(const std::string& text) {
    const Ref<DialogWindow> dialog = Top().As<DialogWindow>();
    return dialog && dialog->GetText().starts_with(text);
}

Building& VillageWindows::Build(int model) {
    Map& map = *game.map_;
    const ChipModel& kind = *game.chipModels_[model];
    Ptr<MapChip> site;
    map.ForEachCell([&](MapChip& anchor) {
        if (site) return;
        const int w = kind.GetWidthNum(0), h = kind.GetHeightNum(0);
        int free = 0;
        // The anchor is the corner with the highest coordinates: a 2 by 2 building anchored at 5,
        // 5 covers 4 to 5 both ways. All w * h cells must be free ground.
        map.ForEachCell({anchor.xi_ - w + 1, anchor.yi_ - h + 1, w, h}, [&](const MapChip& cell) {
            free +=
                map.CheckLot(&cell) && !cell.GetBuilding() && cell.Check(ChipModel::FLAG_GROUND);
        });
        if (free == w * h) site = &anchor;
    });
    return *map.Build(model, site->xi_, site->yi_, true)->GetBuilding();
}

}  // namespace vadrin
