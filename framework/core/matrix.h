// A transformation of the plane for row vectors: x' = x m0 + y m3 + m6, y' = x m1 + y m4 + m7.
#pragma once
#include <array>

#include "framework/names.h"

namespace tovan::orrin::util {

/// New ones change nothing. "Post" adds a step after this one, "Pre" before it. Positive angles turn
/// clockwise on the screen. Arguments that are not a number throw IllegalArgumentException.
class Matrix {
public:
    bool IsIdentity() const { return m_ == Matrix().m_; }
    Matrix& Reset() { return *this = Matrix(); }
    Matrix& Set(const Matrix& other) { return *this = other; }
    Matrix& SetConcat(const Matrix& a, const Matrix& b);  // a, then b
    Matrix& PostConcat(const Matrix& m) { return SetConcat(*this, m); }
    Matrix& PostScale(float sx, float sy, float px, float py);
    Matrix& PostTranslate(float dx, float dy);
    Matrix& PreTranslate(float dx, float dy);
    Matrix& PreScale(float sx, float sy, float px = 0, float py = 0);

    std::array<float, 2> MapPoints(float x, float y) const {
        return {x * m_[0] + y * m_[3] + m_[6], x * m_[1] + y * m_[4] + m_[7]};
    }
    float operator[](int32_t index) const { return m_[static_cast<size_t>(index)]; }  // 0 to 8

    static Matrix TranslateTemporary(float dx, float dy);
    static Matrix ScaleTemporary(float sx, float sy, float px = 0, float py = 0);
    static Matrix RotateTemporary(float degrees, float px, float py);

    friend bool operator==(const Matrix&, const Matrix&) = default;

private:
    std::array<float, 9> m_ = {1, 0, 0, 0, 1, 0, 0, 0, 1};
};

}  // namespace tovan::orrin::util
