// Where a Field is looked at: by one camera, or by two that share the view while a corps acts, one for each side. They
// are part of the rules: soldiers draw their weapons when they come into sight, and a shot ends when it leaves it.
//
// A position is the left edge of a view 240 wide, or of its half. The screen adds what it has beyond that.
#pragma once
#include <array>

#include "game/war/troops.h"

namespace vadrin::battle {

class Cameras {
public:
    static constexpr int VIEW = 240, HALF_VIEW = 120;

    // ---- The one

    void Centre(float x) { camX_ = TruncInt(x) - HALF_VIEW; }
    bool Sees(float x) const;

    // ---- The two

    /// Both start where the one stands, and are to go to the foremost soldiers of that type, or of any when there are
    /// none.
    void Split(const Troops& troops, int soldierType);
    void Join() { doubleCameraMode_ = false; }
    bool IsSplit() const { return doubleCameraMode_; }
    int Half(int side) const { return halves_[side].x; }
    int Target(int side) const { return halves_[side].to; }
    void SetTarget(int side, int x) { halves_[side].to = x; }
    /// Toward the targets; true in the step in which they get there.
    bool Glide(int frame);
    /// A third of the way to `x`.
    void Trail(int side, float x);
    /// Two thirds of the way, and never back.
    void Chase(int side, float x);
    /// No further toward the other side than that.
    void Hold(int side, int x);
    /// Goes along with the other camera that comes over, or both halves would show the same army.
    void GiveWay(int side);
    void KeepOn(const Troops& troops);  // between the rears of the armies
    bool Overlap() const;

    int viewWidth_ = VIEW;
    int camX_ = 0;

private:
    struct HalfView {
        int x = 0, start = 0, to = 0;
    };

    Array<HalfView> halves_ = Array<HalfView>(2);
    bool doubleCameraMode_ = false;
    int cameraBeginLimit_ = 0, cameraLastLimit_ = 0;
};

}  // namespace vadrin::battle
