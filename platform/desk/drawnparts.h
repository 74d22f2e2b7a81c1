// What was drawn of a window since it was last shown. Only rectangles that overlap are joined.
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
    static constexpr size_t most = 16; // what comes then is joined to the first
    std::vector<RECT> parts;
};

}
