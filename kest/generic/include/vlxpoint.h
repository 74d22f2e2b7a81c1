// Points and rectangles of the vector display library, on both sides of its back ends.
#pragma once

struct VLXpoint {
    double x = 0, y = 0;
    bool operator==(const VLXpoint&) const = default;
};

// Two opposite corners, in any order.
struct VLXrect {
    double x1 = 0, y1 = 0, x2 = 0, y2 = 0;
    bool operator==(const VLXrect&) const = default;
};
