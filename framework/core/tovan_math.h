// Plane geometry in single precision, angles in degrees.
#pragma once
#include <array>

#include "framework/core/geometry.h"

namespace tovan::orrin::util {

class TovanMath {
public:
    using Circle = std::array<float, 3>;  // centre x, centre y, radius

    // Rectangles that only touch count as a hit; a point must lie strictly inside.
    static bool CheckHitRect(int32_t x1, int32_t y1, int32_t w1, int32_t h1, int32_t x2, int32_t y2,
                             int32_t w2, int32_t h2);
    static bool CheckHitRect(float x1, float y1, float w1, float h1, float x2, float y2, float w2,
                             float h2);
    static bool CheckHitRect(const Rect& a, const Rect& b);
    static bool CheckHitRect(const RectF& a, const RectF& b);
    static bool CheckHitPointRect(float x, float y, float rx, float ry, float rw, float rh) {
        return rx < x && x < rx + rw && ry < y && y < ry + rh;
    }

    /// Where the endless lines through v1, v2 and v3, v4 cross; infinite or not-a-number when parallel.
    static std::array<float, 2> GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x,
                                             float v3y, float v4x, float v4y);
    static float GetTriangleArea(float ax, float ay, float bx, float by, float cx, float cy);

    /// From +z towards +x, 0 to under 360; 0 for (0, 0).
    static float VecToAngle(float x, float z);
    /// Of the vectors from a to b and from a to c.
    static float DotProduct(float ax, float ay, float bx, float by, float cx, float cy);
    /// On which side of the line from a to b the point lies: -1, 1, or 0 on it.
    static int32_t GetLineSide(float px, float py, float ax, float ay, float bx, float by);
    /// The speed that carries a shot `distance` far.
    static float GetArrivalSpeed(float gravity, float degrees, float distance);

    static Circle GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
    static Circle GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx,
                                         float cy);
    /// The circle outside that touches side 0 (b to c), 1 (c to a) or 2 (a to b).
    static Circle GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy,
                                    int32_t side);

    static Vector3D GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3);
    /// Of length 1, to the right of the way from the first point to the second with y upwards.
    static std::array<float, 2> GetNormalVector2D(float x1, float y1, float x2, float y2);
};

}  // namespace tovan::orrin::util
