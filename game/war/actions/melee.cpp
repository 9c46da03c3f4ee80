/*
 * Leads the foot soldiers' turn. Each Step runs the clock, orders the throws once, and then gives
 * every free fighter an order: foot soldiers advance, the others do so when Defend tells them to.
 * Advance strikes if FindTarget yields somebody, queues behind a comrade, or marches on. When the
 * clock has run out, or IsStuck ends a fight without one, no more orders are given and CallOff
 * waits for the blows in progress. The cameras follow in each step.
 */
#include "game/war/actions/melee.h"

#include <cmath>

#include "game/war/actions/orders.h"

namespace vadrin::battle {

namespace {

constexpr int FOOT = LordData::SOLDIERTYPE_SWORD;
// Steps of the action
constexpr int THROW = 5, CLOCK_STARTS = 10, THROWS_LAND = 30;

Ptr<ItemData> MissileOf(const Fighter& fighter) {
    return fighter.soldierType_ == FOOT ? fighter.GetSpecial(ItemData::EQUIPSPECIAL_THROW)
                                        : nullptr;
}

void Attack(Fighter& fighter, const Fighter& target) {
    // Whatever he was doing, such as marching, ends here; otherwise the blow would queue behind
    // it.
    fighter.ClearScript();
    fighter.actTarget_ = target.id_;
    if (fighter.GetSkillType() == SkillData::TYPE_ATTACK && fighter.UseActiveSkill()) {
        fighter.actType_ = Fighter::ACTION_SKILL;
        fighter.actSkill_ = fighter.GetSkill()->id_;
        AddCommandAttack(fighter, Range::Volley);
    } else {
        fighter.actType_ = Fighter::ACTION_ATTACK;
        // The random waits, 0 to 2 steps before the blow and 2 to 4 after, keep fighters from
        // striking in unison.
        fighter.AddCommandWait(AppData::Random(3));
        AddCommandAttack(fighter, Range::Melee);
    }
    fighter.AddCommandWait(AppData::Random(3) + 2);
}

}  // namespace

Melee::Melee(Field& field, bool timed) : CorpsAction(field), timed_(timed) {
    for (int side : SIDES) {
        // Searches against the side's direction, so the one furthest back is found. A side without
        // throwers keeps an empty view, which the other methods check.
        const Ptr<Fighter> hindmost =
            troops_.Furthest(side, -ForwardOf(side),
                             [](const Fighter& fighter) { return MissileOf(fighter) != nullptr; });
        if (hindmost) throwerView_[side] = TruncInt(hindmost->x_) - (side == SIDE_PLAYER ? 20 : 80);
    }
}

void Melee::WidenView(int side) {
    const std::optional<int> view = throwerView_[side];
    // The product is positive only if the view lies behind the target: with a direction of 1, a
    // target of 300 and a view of 250 give 50, and the target moves back.
    if (view && (field_.cameras_.Target(side) - *view) * ForwardOf(side) > 0) {
        field_.cameras_.SetTarget(side, *view);
    }
}

bool Melee::Step(int frame) {
    RunClock(frame);
    if (frame == THROW) OrderThrows();
    // The clock stands at -1 until it starts, which isn't 0, so a timed turn can't be over before
    // it. IsStuck counts its calls and is asked only after CLOCK_STARTS.
    const bool over = timed_ ? warAttackTime_ == 0 : frame > CLOCK_STARTS && IsStuck();
    if (frame > CLOCK_STARTS && !over) GiveOrders();

    if (field_.cameras_.Overlap()) field_.shots_.StopTracking();
    for (int side : SIDES) FollowFoot(side, frame);
    // While blows are still in progress the action goes on. Without a clock, damage from one of
    // them resets IsStuck's count, and the fight resumes.
    return !(over && CallOff());
}

void Melee::RunClock(int frame) {
    constexpr int WITHOUT_FOOT = 20;
    if (frame == CLOCK_STARTS) {
        // Set to 120 in step 10 and lowered from step 11 on, it reaches 0 in step 130.
        warAttackTime_ = WARATTACK_TIME_MAX;
    } else if (warAttackTime_ > 0) {
        --warAttackTime_;
        // With no foot soldiers left, 95 remaining steps shrink to 20; fewer than that stay as
        // they are.
        if (!field_.AnybodyOf(FOOT)) warAttackTime_ = std::min(warAttackTime_, WITHOUT_FOOT);
    }
}

/// Without a clock: archers who stand out of each other's range, or only ever parry, would do so for good.
bool Melee::IsStuck() {
    constexpr int IDLE_LIMIT = 60, HARMLESS_LIMIT = 600;
    auto busy = [&](int side) {
        return !std::ranges::all_of(troops_.Of(side), [](Ptr<Fighter> f) { return f->IsIdle(); });
    };
    const int damage = field_.WarDamage(SIDE_PLAYER) + field_.WarDamage(SIDE_ENEMY);
    // One fighter who isn't idle, on either side, starts this count afresh.
    idleSteps_ = busy(SIDE_PLAYER) || busy(SIDE_ENEMY) ? 0 : idleSteps_ + 1;
    // The exchange stores the new total and returns that of the step before, so any change in the
    // damage of either side resets the count.
    harmlessSteps_ = damage != std::exchange(damageSeen_, damage) ? 0 : harmlessSteps_ + 1;
    return idleSteps_ >= IDLE_LIMIT || harmlessSteps_ >= HARMLESS_LIMIT;
}

void Melee::OrderThrows() const {
    for (const Ptr<Fighter> fighter : troops_.All()) {
        const Ptr<ItemData> missile = MissileOf(*fighter);
        // Comes before the table is read, as -1 is no index.
        if (!missile || missile->shot_ == -1) continue;
        const int type = Game().flightData_[missile->shot_]->type_;
        const bool heavy = type == FlightData::TYPE_BOMB || type == FlightData::TYPE_BALL;
        fighter->AddCommandAttack(heavy ? AppData::MOTION_THROW_OVER : AppData::MOTION_THROW_SIDE);
    }
}

void Melee::GiveOrders() const {
    // Both sides are surveyed before anybody gets an order. Defend changes `counterAttack_`, and
    // all of one side shall go by the same `alarmed`, whatever their place in the list.
    std::array<Front, 2> fronts;
    for (int side : SIDES) {
        fronts.at(side) = {troops_.GetHead(side),
                           std::ranges::any_of(troops_.Of(side), [](Ptr<Fighter> f) {
                               return f->soldierType_ != FOOT && f->counterAttack_;
                           })};
    }
    for (int side : SIDES) {
        const Ptr<Fighter> foe = fronts.at(Opposite(side)).head;
        for (const Ptr<Fighter> fighter : troops_.Of(side)) {
            if (!fighter->IsFree()) continue;
            if (fighter->soldierType_ == FOOT || Defend(*fighter, fronts.at(side), foe)) {
                Advance(*fighter, foe);
            }
        }
    }
}

/// For those whose turn it is not; `foe` is the enemy's foremost. True: he joins in like a foot soldier.
bool Melee::Defend(Fighter& fighter, const Front& own, Ptr<Fighter> foe) const {
    constexpr int SHOT_RANGE = 200, COVER_RANGE = 120, SHOT_REST = 20;
    constexpr float JOIN = 60, JOIN_ALARMED = 100, LET_GO_BEYOND = 10;
    const WarGrid& grid = field_.grid_;
    // Without a foe the distance is infinite, so he neither shoots nor joins in.
    const float distance = foe ? std::abs(foe->x_ - fighter.x_) : INFINITY;
    if (distance <= SHOT_RANGE && !fighter.CheckShortRange()) {
        const Ptr<Fighter> ahead = grid.GetFrontFighter(fighter, SHOT_RANGE);
        // The first in front, of either side, must be an enemy: a comrade in the line of fire
        // prevents the shot.
        if (ahead && ahead->type_ != fighter.type_) {
            OrderCloseShot(fighter, SHOT_REST);
            return false;
        }
    }
    const Ptr<Fighter> ahead = grid.GetFrontFighter(fighter, COVER_RANGE);
    const bool covered = ahead && ahead->type_ == fighter.type_;
    const float join = own.alarmed ? JOIN_ALARMED : JOIN;
    // The limits differ so that he doesn't waver at the border. He joins below 60 and stays until
    // beyond 70; when alarmed, it is 100 and 110. At 65 one who fights back goes on, while another
    // doesn't start.
    const bool near = fighter.counterAttack_ ? distance <= join + LET_GO_BEYOND : distance < join;
    fighter.counterAttack_ = near && !covered;
    // Drops a march that Advance gave him earlier, so that he holds his ground again.
    if (!fighter.counterAttack_) fighter.ClearScript();
    return fighter.counterAttack_;
}

void Melee::Advance(Fighter& fighter, Ptr<Fighter> foe) const {
    constexpr int QUEUE_DISTANCE = 45;
    const int reach = fighter.GetReach();
    const auto forward = static_cast<float>(fighter.Forward());
    // If even the foremost enemy is out of reach, the search of the grid is spared. His `vx_` is
    // added because he still moves in this step.
    if (foe && forward * (foe->x_ + foe->vx_ - fighter.x_) < static_cast<float>(reach)) {
        if (const Ptr<Fighter> target = FindTarget(fighter, reach)) return Attack(fighter, *target);
    }
    if (field_.grid_.GetFrontFighter(fighter, QUEUE_DISTANCE, fighter.type_)) {
        // Somebody of his own side is close ahead: he stops and stands in line instead of walking
        // into him.
        fighter.ClearScript();
    } else if (fighter.IsIdle()) {
        // Ordered only when he is idle, so that march orders don't pile up in his script.
        fighter.AddCommandMove(field_.FarEnd(fighter.Side()), TruncInt(fighter.z_));
    }
}

/// The nearest who faces him, his own line before the others, provided that anybody is within reach.
Ptr<Fighter> Melee::FindTarget(const Fighter& fighter, int reach) const {
    Ptr<Fighter> target;
    int least = 0;
    bool inReach = false;
    field_.grid_.ForEach(field_.grid_.Ahead(fighter, reach), [&](Fighter& other) {
        // One who looks the same way as the fighter has his back to him, and is no target.
        if (other.type_ == fighter.type_ || other.dir_ == fighter.dir_) return;
        const int dx = std::abs(TruncInt(other.x_ + other.vx_ - fighter.x_));
        // Sideways distance counts double: 20 ahead and 10 aside make 40, and lose to 30 straight
        // ahead.
        const int distance = dx + 2 * TruncInt(std::abs(other.z_ - fighter.z_));
        // Asked of each candidate, not just of the chosen one, and along x alone.
        inReach |= dx <= reach;
        if (target && distance >= least) return;
        target = &other;
        least = distance;
    });
    return inReach ? target : nullptr;
}

/// Blows that have begun are dealt; true when the last of them is.
bool Melee::CallOff() const {
    bool striking = false;
    for (const Ptr<Fighter> fighter : troops_.All()) {
        const int doing = fighter->Doing();
        const bool waits = doing == Fighter::SCR_MOVE || doing == Fighter::SCR_WAIT;
        // The other corps stop moving and waiting at once; foot soldiers keep their scripts until
        // the last blow is dealt.
        if (waits && fighter->soldierType_ != FOOT) fighter->ClearScript();
        striking |= doing == Fighter::SCR_ATTACK;
    }
    if (striking) return false;
    for (const Ptr<Fighter> fighter : troops_.All()) fighter->ClearScript();
    return true;
}

/// The foremost foot soldier; at first the throwers, and then what they have thrown.
void Melee::FollowFoot(int side, int frame) {
    const auto forward = static_cast<float>(ForwardOf(side));
    auto further = [&](float a, float b) { return forward * a > forward * b ? a : b; };
    const auto home = static_cast<float>(field_.FarEnd(Opposite(side)));
    const Ptr<Fighter> head = troops_.GetHead(side, FOOT);
    const Ptr<const Flight> missile = field_.shots_.GetLeading(side, FOOT);

    float x = head ? further(head->x_, home) : home;
    // The throwers stay in view through step 10, or through step 30 while a missile of theirs is
    // in the air.
    if (throwerView_[side] && frame <= (missile ? THROWS_LAND : CLOCK_STARTS)) {
        const auto throwers = static_cast<float>(*throwerView_[side]);
        if (forward * x > forward * throwers) x = throwers;
    }
    // Comes after the hold on the throwers, so that a missile can draw the camera forward from
    // them.
    if (missile) x = further(x, missile->x_);
    // At the side's own end of the field there is nothing to follow, and this camera leaves the
    // room to the other.
    if (forward * x > forward * home) field_.cameras_.Trail(side, x - Cameras::HALF_VIEW / 2);
    else field_.cameras_.GiveWay(side);
}

}  // namespace vadrin::battle
