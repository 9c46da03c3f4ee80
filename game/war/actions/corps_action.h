// What the corps of one soldier type do when it is their turn, both sides at once. The Battle makes one for each such
// turn and steps it until it is over.
#pragma once
#include "game/war/field.h"

namespace vadrin::battle {

class CorpsAction {
public:
    explicit CorpsAction(Field& field) : field_(field), troops_(field.troops_) {}
    virtual ~CorpsAction() = default;
    CorpsAction(const CorpsAction&) = delete;
    CorpsAction& operator=(const CorpsAction&) = delete;

    /// Before the cameras start in the first turn: may move that side's target back, so that more is seen.
    virtual void WidenView(int /*side*/) {}
    /// Gives the orders of a step and leads the cameras. False: the action is over.
    virtual bool Step(int frame) = 0;
    /// Later in the same step, when everybody knows where he goes and nobody has gone yet.
    virtual void Collide() {}

protected:
    Field& field_;
    const Troops& troops_;
};

}  // namespace vadrin::battle
