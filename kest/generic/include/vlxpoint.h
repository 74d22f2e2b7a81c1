// Points of the vector display library, on both sides of its back ends.
#pragma once

struct VLXpoint {
    double x = 0, y = 0;
    bool operator==(const VLXpoint&) const = default;
};
