// People with what they carry: a villager's goods, a soldier's banner and mount. The figure itself is the toolkit's.
#pragma once
#include <array>
#include <span>

#include "game/names.h"

namespace vadrin::village {

class Cargo;

/// Feet at (x, y), with an animation of resBody_.
void DrawHuman(Graphics& g, int x, int y, int sebId, int frame, const Human& human);
void DrawHuman(Graphics& g, int x, int y, int sebId, int frame, const Fighter& fighter);

/// A carrier's load, stacked in pairs on the frame behind him. What is more than it holds is not shown.
class CarriedGoods {
public:
    struct Unit {
        int x, y, seb;
        bool operator==(const Unit&) const = default;
    };

    /// `sebId`: one of the four animations of carrying.
    CarriedGoods(int x, int y, int sebId, const Cargo& cargo);
    std::span<const Unit> GetUnits() const { return {units_.data(), count_}; }  // as they are drawn
    void Draw(Graphics& g) const;

private:
    std::array<Unit, 20> units_;
    size_t count_ = 0;
    int frame_;
};

}  // namespace vadrin::village
