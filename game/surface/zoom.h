// How large a map is shown, in percent of its pixels. Village, world and battlefield have one each.
#pragma once
#include "game/names.h"

namespace vadrin::surface {

class Zoom {
public:
    static constexpr int MOST = 200;
    static int Least();  // a wide window shows enough before

    int Get() const { return scale_; }
    void Set(int scale);  // within these limits
    /// Two fingers went so much further apart. They rest for a while at 100, to find their way back there.
    void Pinch(int change);
    /// Fingers, or the wheel, which goes from one round figure to the next.
    void Follow(const TouchEvent& pinch);

private:
    static constexpr int REST = 40;

    void Turn(int notches);

    int scale_ = 100, fingers_ = 100 + REST / 2;
};

}  // namespace vadrin::surface
