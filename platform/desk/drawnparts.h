// A window's dirty rectangles. They are kept apart, so that what lies between two of them isn't shown anew.
#pragma once

#include <vector>
#include <winuser.h>

namespace Layer {

class DrawnParts {
public:
    void Add(const RECT& rect)
    {
        RECT common;
        for (RECT& part : parts) {
            if (IntersectRect(&common, &part, &rect) || parts.size() == most) {
                UnionRect(&part, &part, &rect);
                return;
            }
        }
        parts.push_back(rect);
    }

    void Clear() { parts.clear(); } // keeps the memory

    bool IsEmpty() const { return parts.empty(); }
    auto begin() const { return parts.begin(); }
    auto end() const { return parts.end(); }

private:
    static constexpr size_t most = 16;
    std::vector<RECT> parts;
};

}
