#include "framework/core/matrix.h"

#include <cmath>

#include "framework/core/fast_math.h"
#include "framework/core/java/exceptions.h"

namespace tovan::orrin::util {

namespace {

template <class... Numbers>
void CheckNumbers(Numbers... numbers) {
    if ((std::isnan(numbers) || ...)) throw IllegalArgumentException("not a number in a matrix");
}

}  // namespace

Matrix& Matrix::SetConcat(const Matrix& a, const Matrix& b) {
    Matrix product;
    for (size_t row = 0; row < 9; row += 3) {
        for (size_t column = 0; column < 3; ++column) {
            product.m_[row + column] = a.m_[row] * b.m_[column] + a.m_[row + 1] * b.m_[3 + column] +
                                       a.m_[row + 2] * b.m_[6 + column];
        }
    }
    return *this = product;
}

Matrix& Matrix::PostScale(float sx, float sy, float px, float py) {
    return PostConcat(ScaleTemporary(sx, sy, px, py));
}

// The drawing moves the matrix for every picture: only the two numbers that change are touched.
Matrix& Matrix::PostTranslate(float dx, float dy) {
    CheckNumbers(dx, dy);
    m_[6] += dx;
    m_[7] += dy;
    return *this;
}

Matrix& Matrix::PreTranslate(float dx, float dy) {
    return PostTranslate(dx * m_[0] + dy * m_[3], dx * m_[1] + dy * m_[4]);
}

Matrix& Matrix::PreScale(float sx, float sy, float px, float py) {
    return SetConcat(ScaleTemporary(sx, sy, px, py), *this);
}

Matrix Matrix::TranslateTemporary(float dx, float dy) {
    CheckNumbers(dx, dy);
    Matrix m;
    m.m_[6] = dx;
    m.m_[7] = dy;
    return m;
}

Matrix Matrix::ScaleTemporary(float sx, float sy, float px, float py) {
    CheckNumbers(sx, sy, px, py);
    Matrix m;
    m.m_ = {sx, 0, 0, 0, sy, 0, px - px * sx, py - py * sy, 1};
    return m;
}

Matrix Matrix::RotateTemporary(float degrees, float px, float py) {
    CheckNumbers(degrees, px, py);
    float sin = FastMath::Sin(degrees), cos = FastMath::Cos(degrees);
    Matrix m;
    m.m_ = {cos, sin, 0, -sin, cos, 0, px - px * cos + py * sin, py - px * sin - py * cos, 1};
    return m;
}

}  // namespace tovan::orrin::util
