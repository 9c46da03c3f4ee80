// What the last painted frame showed of a person.
#pragma once

namespace vadrin::village {

struct Figure {
    bool draw_ = false;  // was on the screen
    int headCenterX_ = 0, headTopY_ = 0;
};

}  // namespace vadrin::village
