#include "kest/display/draw/geometry.h"

#include <cmath>

void Matrix3::Set(
    float m00, float m01, float m02, float m10, float m11, float m12, float m20, float m21, float m22)
{
    m = { m00, m01, m02, m10, m11, m12, m20, m21, m22 };
}

void Matrix3::SetIdentity() { Set(1, 0, 0, 0, 1, 0, 0, 0, 1); }

Matrix3 Matrix3::Multiply(const Matrix3& other) const
{
    Matrix3 product;
    for (int row = 0; row < 9; row += 3) {
        for (int column = 0; column < 3; column++) {
            product.m[row + column] = m[row] * other.m[column] + m[row + 1] * other.m[3 + column]
                + m[row + 2] * other.m[6 + column];
        }
    }
    return product;
}

void Matrix3::Translate(float tx, float ty)
{
    Matrix3 step;
    step.Set(1, 0, tx, 0, 1, ty, 0, 0, 1);
    *this = Multiply(step);
}

void Matrix3::Scale(float sx, float sy)
{
    Matrix3 step;
    step.Set(sx, 0, 0, 0, sy, 0, 0, 0, 1);
    *this = Multiply(step);
}

void Matrix3::Rotate(float degrees)
{
    const double angle = degrees * 0.017453292519943295;
    const float cosine = std::cos(angle), sine = std::sin(angle);
    Matrix3 step;
    step.Set(cosine, -sine, 0, sine, cosine, 0, 0, 0, 1);
    *this = Multiply(step);
}

void MatrixStack::Push()
{
    if (depth < capacity)
        saved[depth++] = current;
}

void MatrixStack::Pop()
{
    if (depth > 0)
        current = saved[--depth];
}
