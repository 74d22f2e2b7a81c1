// Points, rectangles and the transformations between them.
#pragma once

#include <array>

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    void Set(float newX, float newY, float newWidth, float newHeight)
    {
        *this = { newX, newY, newWidth, newHeight };
    }
};

// A rectangle by its four edges, on the screen (y upwards) or in an image (texels, rows upwards).
struct Edges {
    float left = 0, right = 0, bottom = 0, top = 0;

    void Set(float newLeft, float newRight, float newBottom, float newTop)
    {
        *this = { newLeft, newRight, newBottom, newTop };
    }
    constexpr float Width() const { return right - left; }
    constexpr float Height() const { return top - bottom; }
    constexpr float CentreX() const { return (left + right) / 2; }
    constexpr float CentreY() const { return (bottom + top) / 2; }
    constexpr Rect AsRect() const { return { left, bottom, Width(), Height() }; }
};

struct Extent {
    float width, height;
};

// A homogeneous point: unless w is set to 1, translations don't move it.
struct Vector3 {
    float x = 0, y = 0, w = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float w)
        : x(x)
        , y(y)
        , w(w)
    {
    }
    void Set(float newX, float newY, float newW) { *this = { newX, newY, newW }; }
    float& At(int index) { return index == 0 ? x : index == 1 ? y : w; }
};

class Matrix3 {
public:
    void Set(
        float m00, float m01, float m02, float m10, float m11, float m12, float m20, float m21, float m22);
    void SetIdentity();
    Matrix3 Multiply(const Matrix3& other) const;
    Vector3 Transform(const Vector3& v) const
    {
        return { m[0] * v.x + m[1] * v.y + m[2] * v.w, m[3] * v.x + m[4] * v.y + m[5] * v.w,
            m[6] * v.x + m[7] * v.y + m[8] * v.w };
    }

    // Each acts on a point before those that were applied earlier.
    void Translate(float tx, float ty);
    void Scale(float sx, float sy);
    void Rotate(float degrees); // counter-clockwise with y upwards

private:
    std::array<float, 9> m {}; // row after row
};

// A push on a full stack does nothing, nor does a pop on an empty one.
class MatrixStack {
public:
    Matrix3 current;

    void Push();
    void Pop();

private:
    static constexpr int capacity = 30;

    std::array<Matrix3, capacity> saved;
    int depth = 0;
};
