/*
 * Runs the cavalry's charge on the strength in `warOffense_`, which SetOff fills and Trample uses
 * up. Step gives the orders; Collide, later in the same step, finds whom each rider passes and
 * trades strength for hit points. What is left then sets the rider's pace, and the next Step turns
 * back those who have none. The action lasts as long as a rider has strength or is still in his
 * assault.
 */
#include "game/war/actions/charge.h"

#include "framework/core/graph.h"
#include "game/war/actions/orders.h"

namespace vadrin::battle {

namespace {

constexpr int SET_OFF = 5;  // step of the action
constexpr int TROT = 8;

bool IsRider(const Fighter& fighter) {
    return fighter.soldierType_ == LordData::SOLDIERTYPE_CAVALRY;
}

bool Assaults(const Fighter& rider) {
    return rider.Doing() == Fighter::SCR_CHARGE && rider.GetFirstScript()->way.assault;
}

/// By what is left of his strength; without any he reins in.
void SetPace(Fighter& rider) {
    // The way belongs to the script in progress, so a rider who does anything else has no pace to
    // set.
    if (rider.Doing() != Fighter::SCR_CHARGE) return;
    // Zero strength gets its own branch: he shall stop, not trot. It also keeps a rider whose
    // maximum is 0 out of the easing.
    rider.GetFirstScript()->way.arg =
        rider.warOffense_ == 0
            ? 0
            : Graph::Easing(TROT * Way::HUNDREDTHS, Charge::WARCAVALRY_SPEED * Way::HUNDREDTHS,
                            rider.warOffenseMax_, rider.warOffense_, 0);
}

void TurnBackWhenSpent(Fighter& rider) {
    // At the end of a short field his charge is over, whatever he has left
    if (rider.SearchScript(Fighter::SCR_CHARGE) == -1) rider.warOffense_ = 0;
    // Once he is on his way back Assaults is false, so the order to turn is given once and not in
    // each step.
    if (rider.warOffense_ > 0 || !Assaults(rider)) return;
    // SetPace has set his pace to 0, but he turns only after `rapid` has come down as well.
    if (rider.GetFirstScript()->way.rapid > Way::HUNDREDTHS) return;
    rider.ClearScript();
    rider.z_ += 2;
    // Back to `battleX_`, and with false where SetOff passes true: this ride is no assault, so
    // Collide leaves him out and Step doesn't wait for him.
    rider.AddCommandCharge(TruncInt(rider.battleX_), TruncInt(rider.z_), 1, Way::RAMP, TROT, false);
    rider.AddCommandRotate(rider.Forward() > 0 ? Fighter::DIR_RIGHT : Fighter::DIR_LEFT);
}

/// What a rider spends on a victim: on another rider a quarter at most, and never more than it takes.
int ForceOn(const Fighter& rider, const Fighter& victim) {
    // With a maximum of 200 he spends up to 200 on a foot soldier but 50 on a rider; with 30 left,
    // or a victim of 30 hit points, it is 30. The lower bound of 1 lets a maximum below 4 still
    // count against riders.
    const int most = std::max(rider.warOffenseMax_ / (IsRider(victim) ? 4 : 1), 1);
    return std::min({most, rider.warOffense_, victim.hp_});
}

void Trample(Fighter& rider, Fighter& victim, int force) {
    constexpr int SPOILT_SHOT = 10;
    if (force <= 0) return;
    rider.warOffense_ -= force;
    victim.Damage(force, false, &rider);
    // A victim with a ranged weapon loses the shot he was about to make, along with all that was
    // queued after it.
    if (!victim.CheckShortRange() && victim.SearchScript(Fighter::SCR_ATTACK) != -1) {
        victim.ClearScript();
        victim.AddCommandDamage(SPOILT_SHOT);
    }
}

/// Along x, after this step.
float NextGap(const Fighter& a, const Fighter& b) { return (a.x_ + a.vx_) - (b.x_ + b.vx_); }

}  // namespace

bool Charge::Step(int frame) {
    // Before SET_OFF nobody has strength yet, and the action would end at once without this.
    bool riding = frame < SET_OFF;
    if (frame >= SET_OFF) {
        for (int side : SIDES) {
            for (const Ptr<Fighter> fighter : troops_.Of(side)) {
                if (!IsRider(*fighter)) {
                    ShootAtRiders(*fighter);
                    continue;
                }
                // Has to come before TurnBackWhenSpent, which takes all strength from a rider
                // without a charge in his script.
                if (frame == SET_OFF) SetOff(*fighter);
                TurnBackWhenSpent(*fighter);
                // Strength counts while he still draws and waits, before the charge itself begins;
                // the assault counts until a spent rider has turned.
                riding |= fighter->warOffense_ > 0 || Assaults(*fighter);
            }
        }
    }
    for (int side : SIDES) {
        if (const Ptr<Fighter> head = troops_.GetHead(side, LordData::SOLDIERTYPE_CAVALRY)) {
            field_.cameras_.Chase(side, head->x_ - (side == SIDE_PLAYER ? 80.0f : 40.0f));
        } else {
            field_.cameras_.GiveWay(side);
        }
    }
    return riding;
}

void Charge::SetOff(Fighter& rider) const {
    constexpr int BREATH = 10;
    rider.warOffense_ = rider.warOffenseMax_ = rider.GetStatus(Character::STATUS_OFFENSE);
    rider.AddCommandDrow();
    rider.AddCommandWait(BREATH);
    rider.AddCommandCharge(field_.FarEnd(rider.Side()), TruncInt(rider.z_), 1, Way::RAMP,
                           WARCAVALRY_SPEED, true);
}

void Charge::ShootAtRiders(Fighter& fighter) const {
    constexpr int RANGE = 240, REST = 10;
    // Whoever is in the middle of an order keeps it, so a shot isn't ordered anew in each step.
    if (!fighter.IsFree() || fighter.CheckShortRange()) return;
    const Ptr<Fighter> comrade = field_.grid_.GetFrontFighter(fighter, RANGE, fighter.type_);
    if (comrade && !comrade->CheckShortRange()) return;  // that one shoots
    // The foremost foe must be a rider himself; one who stands behind somebody on foot draws no
    // shot.
    const Ptr<Fighter> foe = field_.grid_.GetFrontFighter(fighter, RANGE, Opposite(fighter.Side()));
    if (foe && IsRider(*foe)) OrderCloseShot(fighter, REST);
}

void Charge::Collide() {
    for (int side : SIDES) {
        Fighters& riders = charging_[side];
        riders.Clear();
        for (const Ptr<Fighter> rider : troops_.Of(side)) {
            // Both lists are complete before the first collision. A rider may fall to one who
            // comes before him, hence the second look at `hp_` below.
            if (Assaults(*rider) && rider->warOffense_ != 0) riders.Add(rider);
        }
        // The foremost first
        std::ranges::sort(riders, {}, [](Ptr<Fighter> rider) {
            // Multiplying by the direction makes one rule serve both sides: riding towards larger
            // x, 300 sorts before 250 as -300 < -250. The id settles ties.
            return std::pair(static_cast<float>(-rider->Forward()) * rider->x_, rider->id_);
        });
    }
    clashed_.Clear();
    for (const Fighters& riders : charging_) {
        for (const Ptr<Fighter> rider : riders) {
            if (rider->hp_ > 0) Ride(*rider);
        }
    }
}

void Charge::Ride(Fighter& rider) {
    constexpr float THROUGH = 60;
    const Ptr<Fighter> last = troops_.GetEnd(Opposite(rider.Side()));
    // Past the last enemy by more than THROUGH, or with no enemy at all, he gives up his strength,
    // and SetPace below reins him in.
    if (!last || static_cast<float>(rider.Forward()) * (rider.x_ - last->x_) > THROUGH) {
        rider.warOffense_ = 0;
    } else {
        FindCrossed(rider);
        for (const Ptr<Fighter> victim : crossed_) {
            if (rider.hp_ > 0) Clash(rider, *victim);
        }
    }
    SetPace(rider);
}

/// Those whom he passes in this step, in the order in which he meets them.
void Charge::FindCrossed(const Fighter& rider) {
    constexpr int BREADTH = 10;
    const WarGrid& grid = field_.grid_;
    const int x = TruncInt(rider.x_), z = TruncInt(rider.z_);
    const WarGrid::Area around{grid.GetGridX(x - WARCAVALRY_SPEED),
                               grid.GetGridX(x + WARCAVALRY_SPEED), grid.GetGridZ(z - BREADTH),
                               grid.GetGridZ(z + BREADTH)};
    // The further behind him somebody is after this step, the earlier he was met. At a speed of
    // 16, standing foes 4 and 10 ahead end up 12 and 6 behind, so the nearer comes first.
    auto behind = [&](const Fighter& other) { return std::abs(TruncInt(NextGap(rider, other))); };
    crossed_.Clear();
    grid.ForEach(around, [&](Fighter& other) {
        if (other.type_ == rider.type_ || other.hp_ <= 0) return;
        if (std::abs(rider.z_ - other.z_) > BREADTH) return;
        // Passed means that the gap changes its sign in this step: from 100 to 116 past a foe at
        // 110 it goes from -10 to 6. As 0 counts as positive, an exact meeting is found in one
        // step and not in two.
        if ((rider.x_ - other.x_ >= 0) == (NextGap(rider, other) >= 0)) return;
        int at = crossed_.Size();
        while (at > 0 && behind(*crossed_.ElementAt(at - 1)) < behind(other)) --at;
        crossed_.InsertElementAt(&other, at);
    });
}

void Charge::Clash(Fighter& rider, Fighter& victim) {
    if (!IsRider(victim)) return Trample(rider, victim, ForceOn(rider, victim));

    // Two riders meet in both lists, once as rider and once as victim. Ids 7 and 3 give {3, 7}
    // either way, so the pair clashes once in a step.
    const std::pair<int, int> pair = std::minmax(rider.id_, victim.id_);
    // Both are settled before either is dealt, so a victim whom the first blow fells still strikes
    // back.
    const int dealt = ForceOn(rider, victim), back = ForceOn(victim, rider);
    if (clashed_.Contains(pair) || (dealt <= 0 && back <= 0)) return;
    clashed_.Add(pair);
    Trample(rider, victim, dealt);
    Trample(victim, rider, back);
    // The victim has spent strength too, and his own Ride may be over already or not come at all.
    SetPace(victim);
}

}  // namespace vadrin::battle
