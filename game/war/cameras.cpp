/*
 * Works out left edges for one camera, or for two halves kept by side in halves_. Split puts both
 * halves where the single camera stands and picks their goals, and Glide eases them there. Trail,
 * Chase, Hold and GiveWay shift one half, with the sign of ForwardOf as that side's way ahead, and
 * KeepOn clamps both.
 */
#include "game/war/cameras.h"

#include "framework/core/graph.h"

namespace vadrin::battle {

namespace {

// Room before the foremost soldier, and behind the hindmost
constexpr int WARMODE_TARGETCAMERA_SPACE = 60, WARMODE_CAVALRYCAMERA_SPACE = 40;
constexpr int WARMODE_CAMERA_SPACE = 40;

}  // namespace

bool Cameras::Sees(float x) const {
    return x > static_cast<float>(camX_) && x < static_cast<float>(camX_ + viewWidth_);
}

void Cameras::Split(const Troops& troops, int soldierType) {
    const int space = soldierType == LordData::SOLDIERTYPE_CAVALRY ? WARMODE_CAVALRYCAMERA_SPACE
                                                                   : WARMODE_TARGETCAMERA_SPACE;
    for (int side : SIDES) {
        halves_[side] = {camX_, camX_, camX_};
        Ptr<Fighter> head = troops.GetHead(side, soldierType);
        if (!head) head = troops.GetHead(side);  // those whom the others come for
        if (head) {
            // The target is an edge, not a centre. With the foremost soldier at 500 and a space of
            // 60 both sides get 440; cavalry, with 40, gets 420 for the player and 460 for the
            // enemy.
            SetTarget(side,
                      TruncInt(head->x_) + (side == SIDE_PLAYER ? space - HALF_VIEW : -space));
        }
    }
    doubleCameraMode_ = true;
}

bool Cameras::Glide(int frame) {
    constexpr int LENGTH = 5;
    for (HalfView& half : halves_) half.x = Graph::Easing(half.start, half.to, LENGTH, frame, 80);
    return frame >= LENGTH;
}

void Cameras::Trail(int side, float x) {
    halves_[side].x += TruncInt(x - static_cast<float>(Half(side))) / 3;
}

void Cameras::Chase(int side, float x) {
    // Multiplying before the division keeps the thirds in whole numbers: 10 away gives 6, but 1
    // away gives 0, so the half stops a pixel short.
    const int step = TruncInt(x - static_cast<float>(Half(side))) * 2 / 3;
    if (step * ForwardOf(side) > 0) halves_[side].x += step;
}

void Cameras::Hold(int side, int x) {
    if ((Half(side) - x) * ForwardOf(side) > 0) halves_[side].x = x;
}

void Cameras::GiveWay(int side) {
    const int other = Half(Opposite(side));
    if ((Half(side) - other) * ForwardOf(side) > 0) halves_[side].x = other;
}

void Cameras::KeepOn(const Troops& troops) {
    // An army without a hindmost fighter leaves its limit as it was.
    if (const Ptr<Fighter> last = troops.GetEnd(SIDE_PLAYER)) {
        cameraBeginLimit_ = TruncInt(last->x_) - WARMODE_CAMERA_SPACE;
    }
    if (const Ptr<Fighter> last = troops.GetEnd(SIDE_ENEMY)) {
        cameraLastLimit_ = TruncInt(last->x_) + WARMODE_CAMERA_SPACE - HALF_VIEW;
    }
    for (HalfView& half : halves_)
        half.x = AppData::Clamp(half.x, cameraBeginLimit_, cameraLastLimit_);
}

bool Cameras::Overlap() const {
    return std::abs(Half(SIDE_PLAYER) - Half(SIDE_ENEMY)) <= viewWidth_ / 2;
}

}  // namespace vadrin::battle
