// Gathers immediate drawing into few draws without changing a pixel. A shape joins the earliest batch of its
// material that comes after everything beneath the shape; forty balloons with their texts are then all frames
// and all texts, and only those that lie on each other cost more.
#pragma once
#include <array>
#include <span>
#include <vector>

#include "host/screen.h"

namespace host {

bool same(const Mat4&, const Mat4&);
bool same(const Material&, const Material&);

class Batches {
public:
    struct Batch {
        Mat4 matrix{};
        Material material;
        std::vector<Vec3> at;
        std::vector<Vec2> uv;
        std::vector<Color> color;
        std::vector<uint32_t> index;
    };

    // Of `data` the first `used` vertices. False: no batch is left, draw them and begin anew.
    bool add(const MeshData& data, size_t used, const Mat4&, const Material&);
    std::span<const Batch> inOrder() const { return {batches_.data(), count_}; }
    void clear();  // the storage is kept

private:
    static constexpr int SIDE = 128;  // cells of the target, whatever its size
    struct Cells {
        int left, top, right, bottom;  // right and bottom lie outside
    };
    static Cells cover(std::span<const Vec3> at, const Mat4&);
    size_t highest(const Cells&) const;
    void raise(const Cells&, size_t batch);

    std::array<Batch, 32> batches_;
    size_t count_ = 0;
    // The last batch that draws into each cell.
    std::array<std::array<uint8_t, SIDE>, SIDE> last_{};
};

}  // namespace host
