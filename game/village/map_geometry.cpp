// From pixels to cells and back, and how high the ground is at a pixel.
#include "framework/core/tovan_math.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::village {

namespace {

/// One flat piece of a slope: x and z in the cell's box, y the height.
struct Facet {
    std::array<Vector3D, 3> corners;
    Vector3D normal;

    bool Contains(float x, float z) const {
        bool left = true, right = true;
        for (size_t i = 0; i < 3; ++i) {
            const Vector3D &a = corners[i], &b = corners[(i + 1) % 3];
            const float side = (a.x - x) * (b.z - z) - (b.x - x) * (a.z - z);
            left = left && side >= 0;
            right = right && side <= 0;
        }
        return left || right;
    }

    float GetPlaneHeight(float x, float z) const {
        const Vector3D &v = corners[0], &n = normal;
        if (n.y == 0) return 0;
        return -(n.z * z + n.x * x - (v.x * n.x + v.y * n.y + v.z * n.z)) / n.y;
    }
};

// With its normal upwards, and a little larger than it is, so that no pixel falls between two facets.
Facet MakeFacet(Vector3D e, Vector3D m, Vector3D f) {
    Vector3D normal = TovanMath::GetNormalVector(e, m, f);
    if (normal.y < 0) {
        std::swap(e, f);
        normal = {-normal.x, -normal.y, -normal.z};
    }
    auto moved = [](const Vector3D& before, const Vector3D& corner, const Vector3D& after) {
        const auto in = TovanMath::GetNormalVector2D(before.x, before.z, corner.x, corner.z);
        const auto out = TovanMath::GetNormalVector2D(corner.x, corner.z, after.x, after.z);
        return Vector3D{corner.x - (in[0] + out[0]), corner.y, corner.z - (in[1] + out[1])};
    };
    return {{moved(f, e, m), moved(e, m, f), moved(m, f, e)}, normal};
}

std::vector<std::vector<Facet>> MakeSlopes() {
    // For each shape a strip of corners: each three in a row are a facet
    const std::vector<size_t> SLOPE_INCIDIES[] = {
        {0, 1, 2},    {0, 1, 2},    {0, 1, 2},    {0, 1, 2},    {0, 1, 3, 2}, {0, 1, 3, 2},
        {1, 2, 0, 3}, {1, 2, 0, 3}, {1, 2, 0, 3}, {1, 2, 0, 3}, {2, 3, 1, 0}, {2, 3, 1, 0}};
    std::vector<std::vector<Facet>> slopes;
    for (const std::vector<size_t>& strip : SLOPE_INCIDIES) {
        std::array<Vector3D, 4> corners{
            {{29.5f, 0, 0}, {59, 0, 14.5f}, {29.5f, 0, 29}, {0, 0, 14.5f}}};
        for (size_t i = 0; i < corners.size(); ++i)
            corners[i].y =
                static_cast<float>(Map::SLOPE_ALTITUDE[slopes.size()][i] * Map::ALTITUDE_HEIGHT);
        std::vector<Facet>& facets = slopes.emplace_back();
        for (size_t i = 0; i + 2 < strip.size(); ++i)
            facets.push_back(
                MakeFacet(corners[strip[i]], corners[strip[i + 1]], corners[strip[i + 2]]));
    }
    return slopes;
}

int GetSlopeHeight(int shape, float x, float z) {
    static const std::vector<std::vector<Facet>> slopes = MakeSlopes();
    const std::vector<Facet>& facets = slopes.at(static_cast<size_t>(shape));
    const auto facet = std::find_if(facets.begin(), facets.end() - 1, [&](const Facet& candidate) {
        return candidate.Contains(x, z);
    });
    return TruncInt(facet->GetPlaneHeight(x, z));
}

}  // namespace

Place Map::GetMapChipPosition(int xi, int yi) { return AppData::GetIsometric(xi, yi); }

Place Map::GetCellCenter(int xi, int yi, int ofsX, int ofsY) {
    const auto [x, y] = GetMapChipPosition(xi, yi);
    return {x + STEP_X + (ofsX - ofsY) * 2, y + STEP_Y + ofsX + ofsY};
}

// In half cells along the two axes. These are counted from far outside, so that dividing rounds down.
Place Map::GetCellLocation(int x, int y, int stepX, int stepY) {
    constexpr int FAR = 100;
    const int halfColumns = (x + 2 * y + (FAR - 1) * stepX) / stepX - FAR;
    const int halfRows = (y - x / 2 + (FAR + 1) * stepY) / stepY - FAR;
    return {halfColumns / 2, halfRows / 2};
}

Place Map::GetCellLocation(float x, float y) { return GetCellLocation(TruncInt(x), TruncInt(y)); }

Ptr<MapChip> Map::GetMapChip(float x, float y, bool parent) const {
    const auto [xi, yi] = GetCellLocation(x, y);
    const Ptr<MapChip> cell = GetCell(xi, yi);
    return cell && parent ? cell->GetParent() : cell;
}

Ptr<Building> Map::GetBuilding(float x, float y) const {
    const Ptr<MapChip> cell = GetMapChip(x, y, false);
    return cell ? cell->building_ : nullptr;
}

int Map::GetHeight(const MapChip* cell, float x, float y) {
    if (!cell) return 0;
    const int level = cell->GetAltitudeHeight() + cell->GetHeight();
    const int shape = cell->GetSlopeIndex();
    if (shape == -1) return level;
    return level + GetSlopeHeight(shape, x - static_cast<float>(cell->drawX_),
                                  y - static_cast<float>(cell->drawY_));
}

// A raised cell hides those behind it: the highest level that has a cell of its own at this pixel wins.
int Map::GetPointY(int x, int y) const {
    int best = 0, bestMiss = INT32_MAX;
    for (int level = highestAltitude_; level >= 0 && bestMiss > 0; --level) {
        const auto [xi, yi] = GetCellLocation(x, y + level * ALTITUDE_HEIGHT);
        const Ptr<MapChip> cell = GetCell(xi, yi);
        const int miss = cell ? std::abs(cell->altitude_ - level) : INT32_MAX;
        if (miss < bestMiss || bestMiss == INT32_MAX) best = level, bestMiss = miss;
    }
    return y + best * ALTITUDE_HEIGHT;
}

int Map::GetCursorY() const {
    const Ints& ints = apdat_.save_->ints;
    return GetPointY(ints[AppData::SAVEI_CURSOR_X], ints[AppData::SAVEI_CURSOR_Y]);
}

}  // namespace vadrin::village
