// The title's window of saved games: one slot at a time, its weekly save above the player's own.
#pragma once
#include "game/names.h"
#include "game/state/saves/save_record.h"

namespace vadrin::form {

class SlotView {
public:
    static constexpr int ROW_AUTO = 0, ROW_MANUAL = 1;

    SaveRecord GetRecord() const { return {selectSave_, IsOnAuto()}; }  // under the cursor
    /// The slot's game that goes on by itself, or the player's own where there is no other. It may be empty.
    SaveRecord GetLatest() const;
    /// The weekly save isn't the same as the player's own: whoever goes on from that loses it.
    bool HasOtherWeekly() const;
    bool IsWeeklyAhead() const;  // and it is the newer one
    void PointAtLatest();
    bool IsOnAuto() const { return selectSaveType_ == ROW_AUTO; }
    void MoveCursor(Canvas& keys);

    /// In a view 240 wide, `top` below its place in 240 x 240. `active`: no window lies above it.
    void Draw(Graphics& g, int top, int frame, bool active) const;

    static std::string DateOf(const SaveRecord::Summary& game);  // as the player reads it

    int selectSave_ = 0;  // the slot
    int selectSaveType_ = ROW_MANUAL;

private:
    void DrawRow(Graphics& g, int row, int top, bool active) const;
};

}  // namespace vadrin::form
