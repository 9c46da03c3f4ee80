/*
 * Answers questions of plane geometry without any state: overlaps, crossings, sides, angles,
 * normals and the circles of a triangle. The rectangle tests share one template for whole and
 * fractional numbers, and the inscribed and escribed circles share one weighted mean. GetCrossLine
 * and the circles do not reject degenerate input: a division by zero then gives infinite or
 * not-a-number results, which callers have to expect.
 */
#include "framework/core/tovan_math.h"

#include <cmath>
#include <numbers>

#include "framework/core/fast_math.h"

namespace tovan::orrin::util {

namespace {

template <class T>
bool Touch(T x1, T y1, T w1, T h1, T x2, T y2, T w2, T h2) {
    // Edges count: a span from 0 to 10 meets one that starts at 10.
    return x1 + w1 >= x2 && x2 + w2 >= x1 && y1 + h1 >= y2 && y2 + h2 >= y1;
}

float Length(float x, float y) { return std::sqrt(x * x + y * y); }

/// The point weighted by the three numbers, with the radius that belongs to that sum.
TovanMath::Circle WeightedCircle(float ax, float ay, float bx, float by, float cx, float cy,
                                 float a, float b, float c) {
    // With side lengths as weights, twice the area over their sum is the radius. For (0, 0), (3,
    // 0), (0, 4) the weights are 5, 4, 3 and the area is 6: centre (1, 1), radius 1.
    float sum = a + b + c;
    return {(a * ax + b * bx + c * cx) / sum, (a * ay + b * by + c * cy) / sum,
            2 * TovanMath::GetTriangleArea(ax, ay, bx, by, cx, cy) / sum};
}

}  // namespace

bool TovanMath::CheckHitRect(int32_t x1, int32_t y1, int32_t w1, int32_t h1, int32_t x2, int32_t y2,
                             int32_t w2, int32_t h2) {
    return Touch(x1, y1, w1, h1, x2, y2, w2, h2);
}

bool TovanMath::CheckHitRect(float x1, float y1, float w1, float h1, float x2, float y2, float w2,
                             float h2) {
    return Touch(x1, y1, w1, h1, x2, y2, w2, h2);
}

bool TovanMath::CheckHitRect(const Rect& a, const Rect& b) {
    return Touch(a.X, a.Y, a.Width, a.Height, b.X, b.Y, b.Width, b.Height);
}

bool TovanMath::CheckHitRect(const RectF& a, const RectF& b) {
    return Touch(a.X, a.Y, a.Width, a.Height, b.X, b.Y, b.Width, b.Height);
}

std::array<float, 2> TovanMath::GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x,
                                             float v3y, float v4x, float v4y) {
    float ax = v2x - v1x, ay = v2y - v1y, bx = v4x - v3x, by = v4y - v3y;
    // The share of the way from v1 to v2, below 0 or above 1 outside them. For (0, 0) to (2, 2)
    // and (0, 2) to (2, 0) it is -4 / -8 = 0.5, which gives (1, 1).
    float along = ((v3x - v1x) * by - (v3y - v1y) * bx) / (ax * by - ay * bx);
    return {v1x + ax * along, v1y + ay * along};
}

float TovanMath::GetTriangleArea(float ax, float ay, float bx, float by, float cx, float cy) {
    return std::abs((bx - ax) * (cy - ay) - (by - ay) * (cx - ax)) / 2;
}

float TovanMath::VecToAngle(float x, float z) {
    if (x == 0 && z == 0) return 0;
    // x comes first so that 0 lies on +z; (1, 0) gives 90.
    double degrees = std::atan2(x, z) * (180 / std::numbers::pi);
    auto angle = static_cast<float>(degrees < 0 ? degrees + 360 : degrees);
    // A tiny negative angle plus 360 rounds to 360 itself, which is out of range.
    return angle >= 360 ? 0 : angle;
}

float TovanMath::DotProduct(float ax, float ay, float bx, float by, float cx, float cy) {
    return (cx - ax) * (bx - ax) + (cy - ay) * (by - ay);
}

int32_t TovanMath::GetLineSide(float px, float py, float ax, float ay, float bx, float by) {
    // The cross product of a to b and a to the point, multiplied out; positive means left of the
    // way with y upwards.
    float side = (py - ay) * bx + (ay - by) * px + (by - py) * ax;
    return side > 0 ? 1 : side < 0 ? -1 : 0;
}

float TovanMath::GetArrivalSpeed(float gravity, float degrees, float distance) {
    // Holds for start and landing at one height. Gravity 10, 45 degrees and distance 40 give
    // sqrt(40 / (1 / 10)) = 20.
    return std::sqrt(distance / (FastMath::Sin(2 * degrees) / gravity));
}

TovanMath::Circle TovanMath::GetInscribedCircle(float ax, float ay, float bx, float by, float cx,
                                                float cy) {
    // Each corner is weighted with the length of the side opposite to it.
    return WeightedCircle(ax, ay, bx, by, cx, cy, Length(cx - bx, cy - by),
                          Length(ax - cx, ay - cy), Length(bx - ax, by - ay));
}

TovanMath::Circle TovanMath::GetEscribedCircle(float ax, float ay, float bx, float by, float cx,
                                               float cy, int32_t side) {
    float a = Length(cx - bx, cy - by), b = Length(ax - cx, ay - cy), c = Length(bx - ax, by - ay);
    // The minus moves the centre across that side: (0, 0), (3, 0), (0, 4) with side 0 has the sum
    // 2, centre (6, 6) and radius 6.
    return WeightedCircle(ax, ay, bx, by, cx, cy, side == 0 ? -a : a, side == 1 ? -b : b,
                          side == 2 ? -c : c);
}

TovanMath::Circle TovanMath::GetCircumscribedCircle(float ax, float ay, float bx, float by,
                                                    float cx, float cy) {
    // Seen from a, so that far triangles lose no precision.
    float ux = bx - ax, uy = by - ay, vx = cx - ax, vy = cy - ay;
    // Points on one line make the divisor 0.
    float u = ux * ux + uy * uy, v = vx * vx + vy * vy, twice = 2 * (ux * vy - uy * vx);
    float x = (vy * u - uy * v) / twice, y = (ux * v - vx * u) / twice;
    return {ax + x, ay + y, Length(x, y)};
}

Vector3D TovanMath::GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3) {
    Vector3D a{p2.x - p1.x, p2.y - p1.y, p2.z - p1.z}, b{p3.x - p1.x, p3.y - p1.y, p3.z - p1.z};
    // Swapping p2 and p3 turns the normal round.
    return a.Cross(b).Normalize();
}

std::array<float, 2> TovanMath::GetNormalVector2D(float x1, float y1, float x2, float y2) {
    float x = y2 - y1, y = -(x2 - x1), length = Length(x, y);
    // Equal points have no direction; this avoids dividing by 0.
    if (length == 0) return {x, y};
    return {x / length, y / length};
}

}  // namespace tovan::orrin::util
