// A person's two turns in a tick: deciding or working, then following the commands and taking a step.
#include <cmath>

#include "game/state/app_data.h"
#include "game/village/building.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "game/village/people/interpreter.h"
#include "game/village/people/villager.h"
#include "game/village/people/visitor.h"
#include "game/village/people/work.h"

namespace vadrin::village {
namespace {

// Far enough below INT_MAX that frame_ plus a step still fits before the remainder is taken.
constexpr int FRAME_LIMIT = (1 << 30) - 1;
constexpr int CATCH_BREATH_TICKS = 5;

bool HasWoodLying(Ptr<Building> tree) {
    return tree && tree->model_->type_ == ChipModel::TYPE_WOODS &&
           tree->param_[Building::WOODPARAM_STOCK] > 0;
}

}  // namespace

void Human::Control() {
    // Commands come first: as long as one is left, neither work nor a decision takes place. The
    // states not listed below do nothing by themselves.
    if (!script_.IsEmpty()) return;
    switch (state_) {
        case STATE_NORMAL: Action(); break;
        case STATE_WORKSHOP: WorkInWorkshop(*this); break;
        case STATE_HOME: RestAtHome(*this); break;
        case STATE_LOGGING: FellTree(*this); break;
        case STATE_MINING: DigOre(*this); break;
        case STATE_VISIT: BuyAtCounter(*this); break;
        default: break;
    }
}

// An animal decides nothing here.
void Human::Action() {
    if (type_ == TYPE_VILLAGER) VillagerAction(*this);
    if (type_ == TYPE_TRAVELER) TravelerAction(*this);
}

bool Human::Update() {
    // True, although the person is gone: false would ask for the removal.
    if (state_ == STATE_REMOVED) return true;
    if (hideCount_ > 0) --hideCount_;
    if (fukidashiNo_ != -1 && ++fukidashiTime_ >= fukidashiTimeMax_) fukidashiNo_ = -1;
    // Comes before the step, because it is the commands that set vx_ and vy_ for this tick. Frame,
    // direction and stamina all read them, so they are cleared only after SpendStamina.
    if (!Script(*this)) return false;

    AdvanceFrame();
    if (IsWalking()) FaceTheWay();
    x_ += vx_;
    y_ += vy_;
    SpendStamina();
    vx_ = vy_ = 0;
    GiveUpWhenExhausted();
    return true;
}

void Human::AdvanceFrame() {
    const auto advance = [this](int step) { frame_ = (frame_ + step) % FRAME_LIMIT; };
    const auto pace = [this] { return GetCharacter()->GetWorkMagnifying(); };
    switch (state_) {
        case STATE_NORMAL:
            // The cases that return keep their frame; those that break fall through to the reset,
            // so somebody standing still is back at frame 0.
            if (IsWalking()) return advance(pace());
            break;
        case STATE_WORKSHOP:
        case STATE_MINING: return advance(pace());
        case STATE_HOME:
        case STATE_VISIT: return advance(1);
        case STATE_LOGGING:
            // Once the tree is down, the axe is not raised again
            advance(pace());
            // A stroke beyond phase 1 is finished. In an earlier phase, with wood lying, the frame
            // goes back to 0.
            if (GetAxePhase(frame_) > 1 || !HasWoodLying(GetBuilding())) return;
            break;
        default: break;
    }
    frame_ = 0;
}

void Human::FaceTheWay() {
    const float speed = GetMoveSpeed();
    // Compares squares to avoid a root: a quarter of the squared speed means half the speed, so at
    // 2.23 a step shorter than about 1.1 pixels doesn't count.
    if (vx_ * vx_ + vy_ * vy_ < 0.25f * speed * speed) return;  // a last small step turns nobody
    // Turns the step on the screen into the map's slanting axes. A step of (2, 1) gives 4 and 0,
    // which is right; (-2, 1) gives 0 and 2, which is down. If both are equally long, the old
    // direction stays.
    const float alongX = vx_ + vy_ * 2, alongY = vy_ - vx_ / 2;
    if (std::abs(alongX) > std::abs(alongY)) dir_ = alongX < 0 ? DIR_LEFT : DIR_RIGHT;
    if (std::abs(alongX) < std::abs(alongY)) dir_ = alongY < 0 ? DIR_UP : DIR_DOWN;
}

void Human::SpendStamina() {
    if (IsWalking()) {
        const Ptr<MapChip> cell = GetMapChip();
        AddStamina(cell && cell->GetSlopeIndex() != -1 ? STAMINA_SLOPE : STAMINA_WALK);
    } else if (state_ != STATE_HOME) {
        // Also paid by those who work. At one hundredth a tick, a point lasts 100 ticks; walking
        // costs one in 50 and a slope one in 10.
        AddStamina(STAMINA_IDLE);
    }
}

/// Whoever has goods brings them in first.
void Human::GiveUpWhenExhausted() {
    // Read first, since ClearQueue resets it. The wait is added last because ClearScript would
    // remove it; it keeps Control from deciding anew for a few ticks.
    const int errand = line_.queueType_;
    const bool goingToWork =
        errand == QUEUETYPE_WORKSHOP || errand == QUEUETYPE_LOGGING || errand == QUEUETYPE_MINING;
    if (!workshop_ || !goingToWork || !cargo_.IsEmpty() || power_ > 0) return;
    ClearQueue();
    ClearScript();
    LeaveWorkshop();
    script_.AddCommandWait(CATCH_BREATH_TICKS);
}

void Human::LeaveWorkshop() {
    SetWorkshop(nullptr);
    ChangeState(STATE_NORMAL);
}

}  // namespace vadrin::village
