/*
 * Keeps the shots of a war from release until they are gone. ShotFlight takes one in, and
 * AimVolley can give an arrow its arc toward a chosen corps. Update first tests the flying shots
 * for hits along the step that lies ahead, and then moves all that are left, so a shot that
 * glances off in the first pass already falls in the second. The queries at the end read the same
 * list.
 */
#include "game/war/shots.h"

#include "game/war/field.h"

namespace vadrin::battle {

namespace {

/// The enemy always aims at those who shoot back; the player may name a corps instead.
bool IsAimedAt(int side, int soldierType) {
    // 0 means no choice of corps; otherwise the setting is the soldier type plus 1, so 1 names
    // type 0.
    const int chosen = side == SIDE_PLAYER ? Game().save_->ints[AppData::SAVEI_BOW_TARGET] : 0;
    if (chosen != 0) return soldierType == chosen - 1;
    return soldierType == LordData::SOLDIERTYPE_BOW || soldierType == LordData::SOLDIERTYPE_GUN;
}

float TopOf(const Fighter& fighter) {
    switch (fighter.posture_) {
        case MotionData::POSTURE_SIT: return fighter.h_ + 23;
        case MotionData::POSTURE_RIDE: return fighter.h_ + 30;
        default: return fighter.h_ + 25;
    }
}

bool Parries(const Fighter& victim, const Flight& flight) {
    switch (victim.GetSkillType()) {
        case SkillData::TYPE_VOID_FLIGHT: return true;
        case SkillData::TYPE_VOID_BULLET: return flight.model_->Check(FlightData::FLAG_BULLET);
        case SkillData::TYPE_VOID_ARROW: return flight.Type() == FlightData::TYPE_ARROW;
        default: return false;
    }
}

}  // namespace

Flight& Shots::ShotFlight(const Flight& flight) {
    flights_.Add(flight);
    return flights_.LastElement();
}

void Shots::AimVolley(Flight& arrow) const {
    constexpr float LEAST_SPREAD = 40, SHORT_BY = 20;
    const Troops& troops = field_.troops_;
    const int side = arrow.shooter_->Side(), other = Opposite(side);
    if (troops.Of(other).IsEmpty()) return;
    auto distanceTo = [&](Ptr<Fighter> fighter) { return std::abs(fighter->x_ - arrow.x_); };

    const float nearest = distanceTo(troops.GetHead(other));
    const float farthest = distanceTo(troops.GetEnd(other));
    const Ptr<Fighter> aimed = troops.Furthest(
        other, ForwardOf(other),
        [&](const Fighter& fighter) { return IsAimedAt(side, fighter.soldierType_); });
    // Without anybody of the wanted kind, the head of the enemy army is aimed at.
    const float aim = aimed ? distanceTo(aimed) : nearest;

    float spread = LEAST_SPREAD;
    const int archers = arrow.shooter_->soldierType_;
    if (const Ptr<Fighter> front = troops.GetHead(side, archers)) {
        spread = std::max(spread, std::abs(front->x_ - troops.GetEnd(side, archers)->x_));
    }
    // A window as deep as the shooter's own corps, pulled back to where enemies stand. With an aim
    // of 300, a spread of 40 and enemies from 250 to 320, it runs from 280 to 320, and the arc is
    // 260 plus a random part below 40.
    const float to = std::min(aim + spread, farthest);
    const float from = std::max(std::min(aim, to - spread), nearest);
    const int chance = to - from > 1 ? AppData::Random(TruncInt(to - from)) : 0;
    arrow.Arc(from - SHORT_BY + static_cast<float>(chance));
}

void Shots::Update(int acting) {
    // Backward, so that removing a shot does not make the loop skip the next one.
    for (int i = flights_.Size() - 1; i >= 0; --i) {
        Flight& flight = flights_.ElementAt(i);
        if (!flight.IsFlying()) continue;
        const Ptr<Fighter> victim = FindVictim(flight);
        flight.collision_ = true;
        if (victim && Hit(flight, *victim, acting)) flights_.RemoveElementAt(i);
    }
    for (int i = flights_.Size() - 1; i >= 0; --i) {
        Flight& flight = flights_.ElementAt(i);
        flight.Update();
        // Laid down before IsGone is asked, since LieDown sets the height to 0 and a height below
        // 0 would count as gone.
        if (flight.mode_ == Flight::Mode::Falling && flight.h_ <= 0) flight.LieDown();
        if (IsGone(flight)) flights_.RemoveElementAt(i);
    }
}

/// Of those whom the shot passes in this step, the nearest in depth.
Ptr<Fighter> Shots::FindVictim(const Flight& flight) const {
    constexpr float HALF_WIDTH = 5;
    const WarGrid& grid = field_.grid_;
    const float nextX = flight.x_ + flight.vx_, nextZ = flight.z_ + flight.vz_;
    const WarGrid::Area swept{grid.GetGridX(TruncInt(std::min(flight.x_, nextX))),
                              grid.GetGridX(TruncInt(std::max(flight.x_, nextX))),
                              grid.GetGridZ(TruncInt(std::min(flight.z_, nextZ) - HALF_WIDTH)),
                              grid.GetGridZ(TruncInt(std::max(flight.z_, nextZ) + HALF_WIDTH))};
    // Shots without gravity fly flat and hit at any height; for the others the victim's top
    // counts.
    const bool arcs = std::abs(flight.gravity_) >= 0.001f;
    const auto forward = static_cast<float>(flight.Forward());
    // The first test reaches back to the shooter, so that an enemy standing between him and the
    // point of release is not missed.
    const float fromX = flight.collision_ ? flight.x_ : flight.shooter_->x_;

    Ptr<Fighter> victim;
    float least = 15;
    grid.ForEach(swept, [&](Fighter& soldier) {
        if (soldier.hp_ <= 0 || soldier.type_ == flight.shooter_->type_) return;
        // Multiplying by forward lets one comparison serve both directions. For a shot going left
        // from 300 to 290 and a soldier standing still at 295, -295 is below -290 and not below
        // -300, so he is passed in this step.
        const bool passed = forward * (soldier.x_ + soldier.vx_) < forward * nextX &&
                            forward * soldier.x_ >= forward * fromX;
        const bool overhead = arcs && TopOf(soldier) < flight.h_ + flight.vh_;
        const float beside = std::abs(soldier.z_ - flight.z_);
        if (!passed || overhead || beside >= least) return;
        victim = &soldier;
        least = beside;
    });
    return victim;
}

/// False when the shot glances off.
bool Shots::Hit(Flight& flight, Fighter& victim, int acting) {
    constexpr int QUICK_PARRY = 4, SLOW_PARRY = 15;
    const bool parried = Parries(victim, flight);
    if (parried || victim.CheckEquipFlag(Character::EQUIP_ARMOR, ItemData::FLAG_TOVAN_ARMOR)) {
        Game().PlaySe(AppData::RESSOUND_SND_KIN);
        flight.Deflect();
        if (parried && victim.IsFree()) {
            // Asked before ClearScript, so that it tells what he was doing when the shot came. An
            // idle soldier whose corps is not the acting one holds the parry for 15, others for 4.
            const bool atLeisure = victim.IsIdle() && victim.soldierType_ != acting;
            victim.ClearScript();
            victim.AddCommandGuard(atLeisure ? SLOW_PARRY : QUICK_PARRY);
        }
        return false;
    }
    if (flight.model_->CheckExplosion()) {
        field_.effects_.AddEffectExplosion(TruncInt(flight.x_), TruncInt(-flight.z_ - flight.h_),
                                           TruncInt((victim.z_ - 1) * 100));
    }
    victim.Damage(flight.offense_, flight.critical_, flight.shooter_, true);
    return true;
}

bool Shots::IsGone(const Flight& flight) const {
    constexpr int LIES_FOR = 200;
    constexpr float MARGIN = 20;
    const auto length = static_cast<float>(field_.stage_.distance_);
    if (flight.x_ < -MARGIN || flight.x_ > length + MARGIN || flight.h_ < 0) return true;
    // A deflected shot's time in the air counts too, as LieDown leaves frame_ alone.
    if (!flight.IsFlying()) return flight.frame_ > LIES_FOR;

    // Out of its own camera's sight, and behind the last of the others
    const int side = flight.shooter_->Side();
    const auto forward = static_cast<float>(flight.Forward());
    const int edge = field_.cameras_.Half(side) + (side == SIDE_PLAYER ? Cameras::HALF_VIEW : 0);
    if (forward * (flight.x_ - static_cast<float>(edge)) <= MARGIN) return false;
    const Ptr<Fighter> last = field_.troops_.GetEnd(Opposite(side));
    // Kept while an enemy still stands ahead of it, even out of sight, since it could yet hit him.
    return !last || forward * flight.x_ > forward * last->x_;
}

bool Shots::CheckFlight() const {
    return std::ranges::any_of(flights_,
                               [](const Flight& flight) { return flight.target_ != nullptr; });
}

bool Shots::AnyFlying() const { return std::ranges::any_of(flights_, &Flight::IsFlying); }

// The foremost in its own direction, or null when none is flying and tracked on that side. It
// points at an element of flights_, which Update may remove.
Ptr<const Flight> Shots::GetLeading(int side, int soldierType) const {
    Ptr<const Flight> leading;
    for (const Flight& flight : flights_) {
        if (!flight.IsFlying() || !flight.track_ || flight.shooter_->Side() != side) continue;
        if (soldierType != Troops::ANY_TYPE && flight.shooter_->soldierType_ != soldierType)
            continue;
        const auto forward = static_cast<float>(flight.Forward());
        if (!leading || forward * flight.x_ > forward * leading->x_) leading = &flight;
    }
    return leading;
}

// Touches the shots that exist now; those added later are tracked again by default.
void Shots::StopTracking() {
    for (Flight& flight : flights_) flight.track_ = false;
}

}  // namespace vadrin::battle
