// Tests that compare what different calls draw.
#pragma once

#include "tests/kest/vlx2/gallery/sheet.h"

#include <algorithm>
#include <functional>
#include <gtest/gtest.h>

inline void PrintTo(const VLXpoint& point, std::ostream* out) { *out << point.x << "," << point.y; }

inline int Differences(const Pixels& one, const Pixels& other)
{
    int count = 0;
    for (size_t i = 0; i < one.size(); i++)
        count += one[i] != other[i];
    return count;
}

class Drawing : public testing::Test {
protected:
    using Draw = std::function<void()>;
    static constexpr int side = 200;

    explicit Drawing(BackEnd backEnd = withGDI)
        : sheet(backEnd, side, side)
    {
    }

    Pixels Picture(const Draw& draw) const
    {
        sheet.Begin();
        draw();
        return sheet.Show();
    }

    int Lit(const Draw& draw) const { return side * side - int(std::ranges::count(Picture(draw), 0)); }

    // '#' for each pixel that isn't black.
    std::string Row(int y, int length, const Draw& draw) const
    {
        const Pixels pixels = Picture(draw);
        std::string row;
        for (int x = 0; x < length; x++)
            row += pixels[y * side + x] ? '#' : '.';
        return row;
    }

    testing::AssertionResult Alike(const Draw& one, const Draw& other, int tolerated = 0) const
    {
        if (Lit(other) == 0)
            return testing::AssertionFailure() << "there is nothing to compare with";
        const int count = Differences(Picture(one), Picture(other));
        return testing::AssertionResult(count <= tolerated) << count << " pixels differ";
    }

    Sheet sheet;
};
