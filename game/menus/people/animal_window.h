// The animals of the village, one on a page: pets that fight beside their owner, and mounts.
#pragma once
#include "framework/core/java/vector.h"
#include "game/menus/boxed_window.h"

namespace vadrin::form {

// An animal is worn as a special item.
int GetAnimalOf(const ItemData& item);       // its character; -1 for any other item
Ptr<ItemData> FindItemOfAnimal(int animal);  // or none

class AnimalWindow final : public BoxedWindow {
public:
    /// `first` is shown first, even if it is not among them.
    explicit AnimalWindow(const Ints& animals, int first = -1);

    const Character& GetShown() const;

private:
    void Step() override;
    void Paint(Graphics& g) override;

    void DrawRidersBonuses(Graphics& g, const Inside& box) const;
    void DrawSkill(Graphics& g, const Inside& box) const;

    Vector<int> animals_;  // with none the window closes at once
};

}  // namespace vadrin::form
