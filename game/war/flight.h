// An arrow, a bullet, a star or a bomb, from the hand that lets it go until it has lain on the ground for a while.
#pragma once
#include "game/war/fighter.h"

namespace vadrin::battle {

class Flight {
public:
    enum class Mode { Flying, Falling, Lying };  // only what flies can hit
    static constexpr float G = 0.25f;

    /// Flat toward the other army, or toward `target`.
    Flight(const Fighter& shooter, const FlightData& model, float x, float z, float h,
           Ptr<Fighter> target, int offense, bool critical);

    /// Upward, so that it comes down so many pixels away.
    void Arc(float distance);
    void Lob();      // as a bomb is thrown
    void Deflect();  // off a blade or a shield
    void Update();
    void LieDown();

    int Type() const { return model_->type_; }
    bool IsFlying() const { return mode_ == Mode::Flying; }
    int Forward() const { return shooter_->Forward(); }

    Ptr<const Fighter> shooter_, target_;
    Ptr<const FlightData> model_;
    float x_, z_, h_;
    float vx_ = 0, vz_ = 0, vh_ = 0, gravity_ = 0;
    int offense_;
    bool critical_;
    Mode mode_ = Mode::Flying;
    int frame_ = 0;           // steps in this mode
    bool collision_ = false;  // has been tested for hits before
    bool track_ = true;       // a camera follows it

private:
    void Advance(float part);
    void Bounce();
    float PartToTheGround() const { return vh_ == 0 ? 0 : h_ / std::abs(vh_); }

    int bound_ = 0;
};

}  // namespace vadrin::battle
