/*
 * Moves one shot step by step. The constructor gives it a flat speed, Arc or Lob may then bend its
 * path, and Update carries it on, taking gravity off the upward speed after the move. An arrow
 * that comes down lies where it met the ground, a bomb bounces until its fuse has run out, and
 * Deflect turns a shot from flying to falling.
 */
#include "game/war/flight.h"

#include "framework/core/fast_math.h"
#include "framework/core/tovan_math.h"

namespace vadrin::battle {

Flight::Flight(const Fighter& shooter, const FlightData& model, float x, float z, float h,
               Ptr<Fighter> target, int offense, bool critical)
    : shooter_(&shooter),
      target_(target),
      model_(&model),
      x_(x),
      z_(z),
      h_(h),
      offense_(offense),
      critical_(critical) {
    // The table's speeds are too fast for the eye to follow across a field
    const float speed = static_cast<float>(model.speed_) / 2;
    vx_ = static_cast<float>(Forward()) * speed;
    if (!target) return;
    const float dx = target->x_ - x, dz = target->z_ - z;
    const float distance = FastMath::Sqrt(dx * dx + dz * dz);
    // On top of the target there is no direction to divide out, so the flat speed set above stays.
    if (distance == 0) return;
    vx_ = dx / distance * speed;
    vz_ = dz / distance * speed;
}

void Flight::Arc(float distance) {
    constexpr float ANGLE = 20;
    distance = std::max(distance, 1.0f);
    gravity_ = G;
    const float speed = TovanMath::GetArrivalSpeed(G, ANGLE, distance) * FastMath::Cos(ANGLE);
    vx_ = static_cast<float>(Forward()) * speed;
    // Brings the shot back to its starting height after distance / speed steps, given that Update
    // moves first and then takes off gravity. For a distance of 100 at speed 5 that is 20 steps
    // and a vh_ of 2.375: 20 * 2.375 = 47.5, just what gravity takes away by then.
    vh_ = G * (distance / speed + 1) * 0.5f - G;
}

void Flight::Lob() {
    vh_ = 6;
    gravity_ = 0.75f;
    h_ += 10;
}

void Flight::Deflect() {
    constexpr float BLADE_HEIGHT = 22;
    const bool arrow = Type() == FlightData::TYPE_ARROW;
    mode_ = Mode::Falling;
    frame_ = 0;
    h_ = std::max(h_, BLADE_HEIGHT);
    vh_ = arrow ? 6 : 4;
    vx_ /= arrow ? 5 : 2;
    vz_ /= arrow ? 5 : 2;
    if (arrow) gravity_ *= 3;
}

void Flight::Update() {
    constexpr int FUSE = 40, BURNT_OUT = 160;
    const bool lands = IsFlying() && h_ + vh_ <= 0;
    if (Type() == FlightData::TYPE_ARROW && lands) {
        // Goes just the part of the step that is left above the ground: from a height of 3 at -4 a
        // step, three quarters. LieDown then clears the speeds, so the Advance below adds nothing.
        Advance(PartToTheGround());
        LieDown();
        frame_ = 0;
    } else if (Type() == FlightData::TYPE_BOMB && IsFlying()) {
        if (frame_ >= FUSE) {
            mode_ = Mode::Falling;
            // Starts late in the count, so that Shots::IsGone drops it some 40 steps later instead
            // of 200.
            frame_ = BURNT_OUT;
        }
        if (lands) return Bounce();
    }
    Advance(1);
    vh_ -= gravity_;
    ++frame_;
}

void Flight::LieDown() {
    mode_ = Mode::Lying;
    h_ = vx_ = vz_ = vh_ = gravity_ = 0;
}

void Flight::Advance(float part) {
    x_ += part * vx_;
    z_ += part * vz_;
    h_ += part * vh_;
}

void Flight::Bounce() {
    constexpr int BOUNCES = 3;
    const float part = PartToTheGround();
    Advance(part);
    vx_ *= 0.6f;
    vz_ *= 0.6f;
    vh_ *= -0.3f;
    if (bound_++ >= BOUNCES) vx_ = vz_ = vh_ = gravity_ = 0;
    Advance(1 - part);
    // Kept just off the ground, so that a bomb at rest does not count as landing again in the next
    // Update.
    h_ = std::max(h_, 0.1f);
    ++frame_;
}

}  // namespace vadrin::battle
