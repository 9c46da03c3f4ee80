// All that flies over a Field or has come down on it: where a volley is aimed, whom a shot hits, when it is gone.
#pragma once
#include "game/war/flight.h"
#include "game/war/troops.h"

namespace vadrin::battle {

class Shots {
public:
    explicit Shots(Field& field) : field_(field) {}

    Flight& ShotFlight(const Flight& flight);  // valid until the next one
    /// Lets an arrow come down among the corps that its side aims at, spread as deep as the archers stand.
    void AimVolley(Flight& arrow) const;
    /// Hits first, then the flight. Soldiers of the type that is `acting` are quicker to recover from a parry.
    void Update(int acting);
    void Clear() { flights_.Clear(); }

    const Vector<Flight>& List() const { return flights_; }
    bool CheckFlight() const;  // some shot was aimed at somebody
    bool AnyFlying() const;
    /// The foremost flying shot of a side that a camera follows, or none.
    Ptr<const Flight> GetLeading(int side, int soldierType = Troops::ANY_TYPE) const;
    void StopTracking();

private:
    Ptr<Fighter> FindVictim(const Flight& flight) const;
    bool Hit(Flight& flight, Fighter& victim, int acting);
    bool IsGone(const Flight& flight) const;

    Field& field_;
    Vector<Flight> flights_;
};

}  // namespace vadrin::battle
