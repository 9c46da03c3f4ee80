// Windows that show one person at a time and page through a list of them; page_ is the place in that list.
#pragma once
#include "game/menus/boxed_window.h"

namespace vadrin::form {

class PersonPages : public BoxedWindow {
protected:
    PersonPages(int type, Ints list, int index);

    Character& GetShown() const;
    /// With the name and the level above the box.
    Inside DrawPersonFrame(Graphics& g, int height, const std::string& title);
    /// The four values of the body, from `y` down.
    void DrawMainGauges(Graphics& g, int left, int right, int y, int step) const;

    const Ints list_;  // characters; with none the window closes at once
};

/// A villager's house, equipment, skill and values: to change what he wears, or to pay for his training.
class PersonWindow final : public PersonPages {
public:
    static constexpr int FOLLOWED = 0;  // the result when the player has gone to look for him

    PersonWindow(Ints list, int index, bool training);

private:
    void Step() override;
    void Paint(Graphics& g) override;

    void ChooseRow();
    void BuyTraining();
    void Follow();

    void DrawPortrait(Graphics& g, const Inside& box) const;
    void DrawSlotRow(Graphics& g, const Inside& box, int row) const;
    void DrawValues(Graphics& g, const Inside& box) const;
    void DrawFooter(Graphics& g, const Inside& box);

    const bool training_;
};

}  // namespace vadrin::form
