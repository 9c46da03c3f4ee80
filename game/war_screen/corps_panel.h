// The panel of the player's corps: their tactics, who knows them, and what the archers aim at. The war stands still
// from the moment it begins to open until it has closed.
#pragma once
#include "game/war_screen/layout.h"

namespace vadrin::battle {

class Field;

class CorpsPanel {
public:
    enum class State { Closed, Opening, Shown, Closing };
    static constexpr int SLOTS = 6;    // further tactics work, but are not shown
    static constexpr int BOW_ROW = 4;  // below those of the soldier types

    void Open(const Field& field);
    void Update();  // once a frame; reads the keys
    void Draw(Graphics& g, const Layout& layout) const;

    State GetState() const { return state_; }
    bool IsClosed() const { return state_ == State::Closed; }

    // Column and row of the cursor in two bytes, as touches carry them
    int GetCursor() const { return column_ << 8 | row_; }
    void SetCursor(int value);

private:
    struct Slot {
        Ptr<SkillData> skill;
        Ptr<Character> user;
    };
    struct Frame {
        int left, right, top;
    };

    void Change(State state);
    void ReadKeys();
    void DrawSlots(Graphics& g, const Frame& box, int row) const;
    void DrawDetails(Graphics& g, const Frame& box, int y) const;
    void DrawBowTarget(Graphics& g, const Frame& box, int y) const;

    State state_ = State::Closed;
    int frame_ = 0;  // in that state
    int column_ = 0, row_ = 0;
    std::array<std::array<Slot, SLOTS>, BOW_ROW> slots_;
};

}  // namespace vadrin::battle
