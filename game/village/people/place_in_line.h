// Where a person waits and what for: every errand at a building goes through that building's line.
#pragma once

namespace vadrin::village {

struct Errands {
    static constexpr int QUEUETYPE_VISIT = 0, QUEUETYPE_WORKSHOP = 1, QUEUETYPE_PICK = 2,
                         QUEUETYPE_PUT = 3, QUEUETYPE_HOME = 4, QUEUETYPE_LOGGING = 5,
                         QUEUETYPE_MINING = 6, QUEUETYPE_END = 7;
};

/// All -1 for somebody without an errand.
struct PlaceInLine {
    int queueType_ = -1;               // the errand
    int queueXi_ = -1, queueYi_ = -1;  // the cell by which the building is entered
    int queueModelId_ = -1;            // what stood there when the person set out
    int queueDirection_ = -1;          // the side on which the line forms
    int queueIndex_ = -1;              // 0 at the head; -1 while still on the way

    bool IsSet() const { return queueType_ != -1; }
};

}  // namespace vadrin::village
