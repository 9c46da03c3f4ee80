// All who may go to war, with a mark for those who do. It can't be left with more marks than the army has places.
#pragma once
#include "game/menus/boxed_window.h"

namespace vadrin::form {

class MembersWindow final : public BoxedWindow {
public:
    /// The present army heads the list.
    MembersWindow(const LordData& enemy, const Ints& army);

    Ints GetMarked() const;  // in the order of the rows

private:
    void Step() override;
    void Paint(Graphics& g) override;
    void DrawTotals(Graphics& g, const Inside& box) const;

    const LordData& enemy_;
    Ints charas_;
    Array<bool> selectList_;  // for each of them
};

}  // namespace vadrin::form
