// Small values: points, rectangles, margins, directions.
#pragma once
#include <atomic>
#include <cmath>

#include "framework/names.h"

namespace tovan::orrin::type {

struct Point {
    int32_t X = 0, Y = 0;
    friend bool operator==(const Point&, const Point&) = default;
};

struct PointF {
    float X = 0, Y = 0, H = 0;  // H: height above the ground
    bool IsEmpty = false;       // not saved
    friend bool operator==(const PointF&, const PointF&) = default;
};

struct SizeF {
    float Width = 0, Height = 0;
    friend bool operator==(const SizeF&, const SizeF&) = default;
};

template <class T>
struct RectOf {
    T X = 0, Y = 0, Width = 0, Height = 0;
    bool IsEmpty = true;

    constexpr RectOf() = default;
    constexpr RectOf(T x, T y, T width, T height)
        : X(x), Y(y), Width(width), Height(height), IsEmpty(false) {}
    constexpr T Left() const { return X; }
    constexpr T Top() const { return Y; }
    constexpr T Right() const { return X + Width; }
    constexpr T Bottom() const { return Y + Height; }
    friend bool operator==(const RectOf&, const RectOf&) = default;
};

/// Made from four values a rectangle is not empty, whatever they are; made from none it is Null.
struct Rect : RectOf<int32_t> {
    using RectOf::RectOf;
    static const Rect Null;
};
inline constexpr Rect Rect::Null;

struct RectF : RectOf<float> {
    using RectOf::RectOf;
    static const RectF Null;
};
inline constexpr RectF RectF::Null;

struct Padding {
    int32_t Left = 0, Top = 0, Right = 0, Bottom = 0;
    bool IsEmpty = true;

    constexpr Padding() = default;
    constexpr Padding(int32_t left, int32_t top, int32_t right, int32_t bottom)
        : Left(left), Top(top), Right(right), Bottom(bottom), IsEmpty(false) {}
    friend bool operator==(const Padding&, const Padding&) = default;
};

enum class Alignment : int32_t { None, Left, Top, Right, Bottom };

struct Vector3D {
    float x = 0, y = 0, z = 0;

    Vector3D& Set(float newX, float newY, float newZ) { return *this = {newX, newY, newZ}; }
    void SetX(float value) { x = value; }
    void SetY(float value) { y = value; }
    void SetZ(float value) { z = value; }
    float GetX() const { return x; }
    float GetY() const { return y; }
    float GetZ() const { return z; }

    Vector3D& Add(const Vector3D& v) { return Add(v.x, v.y, v.z); }
    Vector3D& Add(float dx, float dy, float dz) { return Set(x + dx, y + dy, z + dz); }
    float Dot(const Vector3D& v) const { return x * v.x + y * v.y + z * v.z; }
    Vector3D Cross(const Vector3D& v) const {
        return {y * v.z - z * v.y, z * v.x - x * v.z, x * v.y - y * v.x};
    }
    Vector3D& Normalize() {  // a vector without length stays as it is
        float length = std::sqrt(Dot(*this));
        return length == 0 ? *this : Set(x / length, y / length, z / length);
    }
    friend bool operator==(const Vector3D&, const Vector3D&) = default;
};

/// How far a long operation is, 0 to 100; its worker writes it, a screen reads it.
struct Progress {
    std::atomic<int32_t> Value = 0;
};

}  // namespace tovan::orrin::type
