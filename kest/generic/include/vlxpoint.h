// Points and rectangles that the vector display library shares with its back ends.
#pragma once

struct VLXpoint {
    double x = 0, y = 0;

    bool operator==(const VLXpoint&) const = default;
    constexpr VLXpoint operator+(const VLXpoint& other) const { return { x + other.x, y + other.y }; }
    constexpr VLXpoint operator-(const VLXpoint& other) const { return { x - other.x, y - other.y }; }
    constexpr VLXpoint operator*(double factor) const { return { x * factor, y * factor }; }
    constexpr VLXpoint operator*(const VLXpoint& factors) const { return { x * factors.x, y * factors.y }; }
};

struct VLXsegment {
    VLXpoint start, end;

    bool operator==(const VLXsegment&) const = default;
    constexpr VLXsegment operator+(const VLXpoint& offset) const { return { start + offset, end + offset }; }
};

// Two opposite corners, in any order.
struct VLXrect {
    double x1 = 0, y1 = 0, x2 = 0, y2 = 0;

    bool operator==(const VLXrect&) const = default;
    constexpr VLXrect operator+(const VLXpoint& offset) const
    {
        return { x1 + offset.x, y1 + offset.y, x2 + offset.x, y2 + offset.y };
    }
};
