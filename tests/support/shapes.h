// Rectangles as one mesh, in the order of the calls.
#pragma once
#include "host/screen.h"

// add() appends four vertices to at, uv and color alike, so the three stay equally long and index
// fits them all.
struct Shapes {
    std::vector<host::Vec3> at;
    std::vector<host::Vec2> uv;
    std::vector<host::Color> color;
    std::vector<int32_t> index;

    void add(host::Rect r, float depth, host::Color c) {
        int32_t first = int32_t(at.size());
        for (auto [right, up] : {std::pair(0.0f, 0.0f), {1, 0}, {1, 1}, {0, 1}}) {
            at.push_back({r.x + r.w * right, r.y + r.h * up, depth});
            uv.push_back({right, up});
            color.push_back(c);
        }
        // Two triangles share the diagonal from corner 0 to 2. The second rectangle has first = 4
        // and adds 4, 5, 6, 4, 6, 7.
        for (int32_t corner : {0, 1, 2, 0, 2, 3}) index.push_back(first + corner);
    }
    void clear() {
        at.clear();
        uv.clear();
        color.clear();
        index.clear();
    }
    operator host::MeshData() const { return {at, uv, color, index}; }
};
