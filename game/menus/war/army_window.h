// The villagers who are to go against a lord, lined up on his battlefield. From here the player changes who goes and
// where they stand, and pays for the march. With the result DEPART the opener lets GetArmy() leave.
#pragma once
#include <array>

#include "game/menus/boxed_window.h"
#include "game/menus/war/stage_preview.h"

namespace vadrin::form {

class ArmyWindow final : public BoxedWindow {
public:
    static constexpr int DEPART = 0;

    explicit ArmyWindow(const LordData& enemy) : BoxedWindow(TYPE_FORCE_EDIT), enemy_(enemy) {}

    const Ints& GetArmy() const { return army_; }
    /// {x, z} of a place from the middle of all: rows of six, the first place on the right.
    static std::array<int, 2> GetSlot(int index, int slots);

private:
    enum Command { MEMBERS, FORMATION, MARCH, COMMANDS };

    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;
    void TearDown() override { preview_.Clear(); }

    void SetArmy(Ints army);
    void ReadMembers();
    void Depart();
    void DrawStage(Graphics& g, const Inside& box);
    void DrawCounts(Graphics& g, const Inside& box) const;
    void DrawCommands(Graphics& g, const Inside& box);

    const LordData& enemy_;
    Ints army_;
    StagePreview preview_;
};

}  // namespace vadrin::form
