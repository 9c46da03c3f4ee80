// The player as a builder: a house for everybody, a shop of every kind, workplaces for what the shops need, all along
// a grid of roads around the first workshop.
#pragma once
#include <optional>
#include <random>

#include "game/village/map_chip.h"
#include "tools/playthrough/console.h"
#include "tools/playthrough/wish.h"

namespace vadrin::playthrough {

class Builder {
public:
    Builder(Console& console, const Temper& temper)
        : console_(console), temper_(temper), chance_(temper.seed) {}

    void AddWishes(Wishes& wishes);
    /// What costs nothing: chests are opened, and each shop sells the dearest goods that can be made.
    void LookAround();
    void LookAtHeart();

private:
    void WishHouses(Wishes& wishes);
    void WishBetter(Wishes& wishes, const Buildings& standing, const ChipModel& best);
    void WishShops(Wishes& wishes);
    void WishWorkplaces(Wishes& wishes);
    void WishOrnaments(Wishes& wishes);
    /// One more of the model, as near to the place as a distance of `ring` allows.
    void WishFor(Wishes& wishes, const ChipModel& model, int worth, Place near, int ring = 0);

    std::optional<Place> FindSite(const ChipModel& model, Place near, int ring);
    bool Build(const ChipModel& model, Place site);
    void Pave(Place site);
    void PaveStreet(Place shop);
    bool PointAt(Place cell);
    void ChooseGoods(Building& shop);
    int Share(int count) const { return temper_.lazy ? (count + 1) / 2 : count; }

    Console& console_;
    const Temper temper_;
    std::mt19937 chance_;
};

}  // namespace vadrin::playthrough
