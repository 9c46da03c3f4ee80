// One level of training that has been paid for: a while of practice, then the gains count up. The level rises when
// they have; values and skill change when the player confirms.
#pragma once
#include <array>

#include "game/menus/boxed_window.h"

namespace vadrin::form {

class TrainingWindow final : public BoxedWindow {
public:
    explicit TrainingWindow(Character& chara) : BoxedWindow(TYPE_LEVELUP), chara_(chara) {}

private:
    enum class Phase { PRACTICE, COUNTING, MESSAGE, WAITING };
    struct Gain {
        int status, shown;
        int whole, left;  // of the gain: all of it, and what has not been counted yet
    };

    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;

    void Enter(Phase phase);
    bool Count();  // true when nothing is left to count
    void Confirm();

    void DrawRoom(Graphics& g, const Inside& box) const;
    void DrawPractice(Graphics& g, const Inside& box) const;
    void DrawGains(Graphics& g, const Inside& box) const;
    void DrawMessage(Graphics& g, const Inside& box) const;

    Character& chara_;
    std::array<Gain, 4> gains_{};
    Ptr<SkillData> learnt_;
    Phase phase_ = Phase::PRACTICE;
};

}  // namespace vadrin::form
