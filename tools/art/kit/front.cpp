/*
 * Composes the front of a wall and roof from texels, each a ramp and a step, with z counted
 * upwards; Drawn turns them into palette letters with y downwards. Later parts replace earlier
 * ones, and a roof darkens the texels already below its eaves, so walls have to be put up before
 * the roof over them.
 */
#include "front.h"

#include <algorithm>
#include <cmath>

namespace art {

void Front::Wall(int x0, int x1, int z0, int z1, const Texture& t) {
    for (int z = z0; z < z1; z++)
        for (int x = x0; x < x1; x++) Put(x, z, t({x - x0, z - z0, x1 - x0, z1 - z0}));
}

void Front::ShadeBelow(int x, int eaves) {
    // The two texels next to the eaves lose 2 steps, the two below them 1.
    for (int k = 1; k < 5; k++)
        if (Inside(x, eaves - k)) texels_[size_t((eaves - k) * w_ + x)].step -= k < 3 ? 2 : 1;
}

void Front::Slope(const Roof& r) {
    const int wide = r.x1 - r.x0, ridge = r.z + r.high;
    const double mid = (r.x0 + r.x1 - 1) / 2., half = wide / 2.;
    for (int x = r.x0; x < r.x1; x++) {
        // Positive only on the hips. With width 20 and hip 5, the end column has far 9.5 and out
        // .9, the fifth column out .1; at high 12 the fifth rises 12 * .9^1.5, about 10.
        const double far = std::abs(x - mid), out = (far - half + r.hip) / std::max(1, r.hip);
        const int lift = int(std::lround(r.swing * std::pow(far / half, 5))), eaves = r.z + lift;
        int top = ridge;
        // The floor of eaves + 2 keeps room for both rows of the edge.
        if (out > 0)  // hollow, as if it sagged
            top = std::max(eaves + 2,
                           r.z + int(std::lround(r.high * std::pow(std::max(0., 1 - out), 1.5))));
        ShadeBelow(x, eaves);
        for (int z = eaves; z < top; z++) {
            // Tiles count their rows down from the ridge, unlike walls, so courses stay level
            // where the eaves swing up.
            Texel t = z < eaves + 2 ? r.edge({x - r.x0, z - eaves, wide, 2})
                                    : r.tiles({x - r.x0, ridge - 1 - z, wide, r.high});
            if (out > 0) t.step = z == top - 1 ? 4 : t.step + (x < mid ? 1 : -1);
            Put(x, z, t);
        }
    }
    if (!r.ridge) return;
    const int from = r.x0 + r.hip, to = r.x1 - r.hip;
    Wall(from, to, ridge - 1, ridge + 1, [&](Spot s) { return Texel{r.ridge, s.v ? 5 : 2}; });
    for (int x : {from - 1, to - 1})
        Wall(x, x + 2, ridge - 1, ridge + 2, [&](Spot) { return Texel{r.ridge, 3}; });
}

void Front::Gable(const Roof& r, const Texture& wall) {
    constexpr int TILES = 3, BOARD = 2;
    const double mid = (r.x0 + r.x1 - 1) / 2., half = (r.x1 - r.x0) / 2.;
    for (int x = r.x0; x < r.x1; x++) {
        const double in = 1 - std::abs(x - mid) / half;
        // At the ends this falls to r.z - 1, so the loops below start no lower than r.z.
        const int low = r.z - 1 + int(std::lround(r.high * std::pow(in, 1.2))), tiles = low + BOARD;
        for (int z = r.z; z < low; z++) Put(x, z, wall({x - r.x0, z - r.z, r.x1 - r.x0, r.high}));
        ShadeBelow(x, low);
        for (int z = std::max(r.z, low); z < tiles; z++) Put(x, z, {ramp::WOOD, x > mid ? 3 : 4});
        for (int z = std::max(r.z, tiles); z < tiles + TILES; z++)
            Put(x, z, r.tiles({x - r.x0, tiles + TILES - 1 - z, r.x1 - r.x0, TILES}));
    }
}

Canvas Front::Drawn() const {
    Canvas c(w_, h_);
    for (int z = 0; z < h_; z++)
        for (int x = 0; x < w_; x++) {
            const int y = h_ - 1 - z;
            if (const Texel t = At(x, z); t.ramp) {
                // Step 0 is kept for the outline.
                c.Set(x, y, Pick(t.ramp, std::max(t.step, 1)));
                continue;
            }
            // An empty texel takes tone 0 of its first painted neighbour: below, right, left, then
            // above. Neighbours are read from the texels, not from the picture, so the outline
            // stays one pixel wide.
            for (auto [dx, dz] : {std::pair{0, -1}, {1, 0}, {-1, 0}, {0, 1}})
                if (const Texel n = At(x + dx, z + dz); n.ramp) {
                    c.Set(x, y, n.ramp[0]);
                    break;
                }
        }
    return c;
}

}  // namespace art
