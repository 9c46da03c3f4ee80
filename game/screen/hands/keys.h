// The keys of the village screen, read once a frame: the arrows move the cursor, select acts on what it points at, the
// soft keys turn the tool or leave. Pad, keyboard and taps all arrive here as the same keys.
#pragma once
#include <array>
#include <cstdint>

#include "game/names.h"
#include "game/screen/hands/touches.h"

namespace vadrin::form {

class Keys {
public:
    Keys(GameForm& screen, Touches& touches) : screen_(screen), touches_(touches) {}

    void Key();

private:
    bool MoveCursor();  // true: it has moved
    Place GetStep(Directions held) const;
    void Glide();

    void Look();
    void Point(Place cursor, bool moved);
    void OpenWhatIsPointedAt();
    void UseTool();
    void LookAtWorld();
    void OpenFocusedLord() const;

    GameForm& screen_;
    Touches& touches_;
    int64_t lastKeyTime_ = 0;
    float cursorAccel_ = 1;   // slow frames move the cursor further, up to twice as far
    int cursorPressCnt_ = 0;  // frames for which it has been moving
};

}  // namespace vadrin::form
