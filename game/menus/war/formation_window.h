// Where each villager of an army wishes to stand: at the back, in the middle or in front. They are listed under their
// soldier types, and a change is the character's at once.
#pragma once
#include "framework/core/java/vector.h"
#include "game/menus/boxed_window.h"

namespace vadrin::form {

class FormationWindow final : public BoxedWindow {
public:
    explicit FormationWindow(const Ints& army);  // of one villager at least

private:
    struct Row {
        int soldierType;
        Ptr<Character> member;  // none: the heading of that type
    };

    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;

    void MoveCursor(int step);
    void DrawHeading(Graphics& g, const Inside& box, int soldierType, int y) const;
    void DrawMember(Graphics& g, const Inside& box, int row, int y) const;
    void DrawRanks(Graphics& g, const Inside& box, int row, int y) const;
    void DrawFooter(Graphics& g, const Inside& box, const Character& member) const;

    Vector<Row> rows_;
};

}  // namespace vadrin::form
