/*
 * Sorts shapes into batches that can be drawn one after another with the same result as drawing
 * each shape by itself. add finds the cells of the target that a shape touches, looks up the
 * latest batch already there, and searches onwards from it for one with equal state and room. The
 * grid last_ carries that knowledge from shape to shape. When add returns false, the caller draws
 * inOrder, calls clear and adds the shape again.
 */
#include "host/desktop/batches.h"

#include <algorithm>
#include <cstring>

namespace host {

namespace {

constexpr size_t BATCH_VERTICES = 16384;   // more make no difference to the speed
constexpr size_t MEASURED_VERTICES = 512;  // a mesh with more is taken to lie everywhere

}  // namespace

// Compares bits, so 0 and -0 differ; that costs at most another batch.
bool same(const Mat4& a, const Mat4& b) { return std::memcmp(a.m, b.m, sizeof a.m) == 0; }

bool same(const Material& a, const Material& b) {
    return a.texture == b.texture && a.blend == b.blend && a.alpha == b.alpha &&
           a.stencil == b.stencil && a.source == b.source && a.depthTest == b.depthTest &&
           a.depthWrite == b.depthWrite && a.shading == b.shading &&
           std::memcmp(&a.tint, &b.tint, sizeof a.tint) == 0;
}

bool Batches::add(const MeshData& data, size_t used, const Mat4& matrix, const Material& material) {
    const Cells cells = cover(data.at.first(used), matrix);
    const auto takes = [&](const Batch& b) {
        return b.at.size() + used <= BATCH_VERTICES && same(b.material, material) &&
               same(b.matrix, matrix);
    };
    // The batch beneath may itself take the shape, because within a batch later triangles are
    // drawn later.
    size_t place = highest(cells);
    while (place < count_ && !takes(batches_[place])) ++place;
    // Nothing has been changed up to here, so the same shape can be added again after clear.
    if (place == batches_.size()) return false;
    raise(cells, place);

    Batch& b = batches_[place];
    if (place == count_) ++count_, b.matrix = matrix, b.material = material;
    uint32_t first = uint32_t(b.at.size());
    b.at.insert(b.at.end(), data.at.begin(), data.at.begin() + ptrdiff_t(used));
    // Missing texture places become zeros and missing colors white, which keeps the arrays equally
    // long.
    if (data.uv.empty()) b.uv.resize(first + used);
    else b.uv.insert(b.uv.end(), data.uv.begin(), data.uv.begin() + ptrdiff_t(used));
    if (data.color.empty()) b.color.resize(first + used, Color{1, 1, 1, 1});
    else b.color.insert(b.color.end(), data.color.begin(), data.color.begin() + ptrdiff_t(used));
    // Indices count from the shape's own first vertex: behind 100 vertices, 2 becomes 102.
    for (int32_t i : data.index) b.index.push_back(first + uint32_t(i));
    return true;
}

void Batches::clear() {
    // Batch 0 leaves no mark in last_, so after a single batch the grid is still all zeros.
    if (count_ > 1) last_ = {};
    for (; count_ > 0; --count_) {
        Batch& b = batches_[count_ - 1];
        b.at.clear(), b.uv.clear(), b.color.clear(), b.index.clear();
    }
}

Batches::Cells Batches::cover(std::span<const Vec3> at, const Mat4& matrix) {
    constexpr Cells ALL{0, 0, SIDE, SIDE};
    const float* m = matrix.m;
    // With this bottom row w stays 1, and x and y need no division to be places on the target.
    const bool flat = m[3] == 0 && m[7] == 0 && m[11] == 0 && m[15] == 1;
    if (!flat || at.size() > MEASURED_VERTICES) return ALL;
    // The limits start inside out, so a shape without vertices ends with left beyond right and
    // covers no cell.
    float left = 1, top = 1, right = -1, bottom = -1;
    for (const Vec3& v : at) {
        float x = m[0] * v.x + m[4] * v.y + m[8] * v.z + m[12];
        float y = m[1] * v.x + m[5] * v.y + m[9] * v.z + m[13];
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = std::max(bottom, y);
    }
    // A hair more than the shape: the device rounds its corners to a fraction of a pixel
    const auto cell = [](float edge, float hair) {
        // A shape from 0 to 0.5 goes from 64 - 0.05, cell 63, to 96 + 0.05, cell 96; the end is
        // then 97.
        return int(std::clamp((edge + 1) * SIDE / 2 + hair, 0.0f, SIDE - 1.0f));
    };
    constexpr float HAIR = 0.05f;
    return {cell(left, -HAIR), cell(top, -HAIR), cell(right, HAIR) + 1, cell(bottom, HAIR) + 1};
}

size_t Batches::highest(const Cells& cells) const {
    uint8_t found = 0;
    // Stops early once the last batch in use is found, as no cell can hold a higher one.
    for (int y = cells.top; y < cells.bottom && size_t(found) + 1 < count_; ++y)
        for (int x = cells.left; x < cells.right; ++x) found = std::max(found, last_[y][x]);
    return found;
}

void Batches::raise(const Cells& cells, size_t batch) {
    if (batch == 0 || cells.left >= cells.right) return;
    // Overwriting can't lower a cell, since add starts its search at the highest batch found in
    // these same cells.
    for (int y = cells.top; y < cells.bottom; ++y)
        std::fill(last_[y].begin() + cells.left, last_[y].begin() + cells.right, uint8_t(batch));
}

}  // namespace host
