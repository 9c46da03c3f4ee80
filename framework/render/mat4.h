// 4 x 4 matrices for column vectors: in a product the right factor acts first.
#pragma once
#include "host/base.h"

namespace tovan::orrin::graphics {

inline host::Mat4 Translation(float x, float y, float z) {
    return {{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, y, z, 1}};
}

inline host::Mat4 operator*(const host::Mat4& a, const host::Mat4& b) {
    host::Mat4 result;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row) {
            float sum = 0;
            for (int i = 0; i < 4; ++i) sum += a.m[i * 4 + row] * b.m[column * 4 + i];
            result.m[column * 4 + row] = sum;
        }
    return result;
}

}  // namespace tovan::orrin::graphics
