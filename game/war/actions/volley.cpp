/*
 * Makes the soldiers of one type on both sides shoot once by a fixed timetable: standing gunners
 * kneel at frame 5, everybody of the type shoots at 15, and whoever sits rises at 60. After the
 * orders of a frame each side's camera goes with its leading shot.
 */
#include "game/war/actions/volley.h"

#include "game/war/actions/orders.h"

namespace vadrin::battle {

namespace {

constexpr int KNEEL = 5, FIRE = 15, RISE = 60;

}  // namespace

bool Volley::Step(int frame) {
    for (const Ptr<Fighter> fighter : troops_.All()) {
        if (fighter->soldierType_ == soldierType_) Order(*fighter, frame);
    }
    for (int side : SIDES) FollowShots(side);
    // Frame 60 itself still goes on, so that the sitting can rise; after it only a flying shot
    // keeps the turn open.
    return frame <= RISE || field_.shots_.AnyFlying();
}

void Volley::Order(Fighter& shooter, int frame) const {
    const bool gunner = soldierType_ == LordData::SOLDIERTYPE_GUN;
    if (frame == KNEEL && gunner && shooter.posture_ == MotionData::POSTURE_STAND) {
        shooter.posture_ = MotionData::POSTURE_SIT;
    } else if (frame == FIRE) {
        AddCommandAttack(shooter, Range::Volley);
    } else if (frame == RISE && shooter.posture_ == MotionData::POSTURE_SIT) {
        shooter.posture_ = MotionData::POSTURE_STAND;
    }
}

void Volley::FollowShots(int side) {
    constexpr int BEYOND_THE_LAST = 20;
    const Ptr<Fighter> last = troops_.GetEnd(Opposite(side));
    if (!last) return;
    Cameras& cameras = field_.cameras_;
    if (const Ptr<const Flight> shot = field_.shots_.GetLeading(side)) {
        cameras.Chase(side, shot->x_ - Cameras::HALF_VIEW / 2);
    } else if (!troops_.GetHead(side, soldierType_)) {
        cameras.GiveWay(side);
    }
    const int margin = side == SIDE_PLAYER ? Cameras::HALF_VIEW - BEYOND_THE_LAST : BEYOND_THE_LAST;
    // With the last opponent at x = 1000, the enemy's camera gets 980 here.
    cameras.Hold(side, TruncInt(last->x_) - margin);
}

}  // namespace vadrin::battle
