// A set of pixels, kept as banded boxes.
#pragma once

#include <pixman.h>
#include <span>
#include <windef.h>

namespace Layer {

class Region {
public:
    Region();
    explicit Region(const RECT& rect);
    explicit Region(std::span<const RECT> rects);
    Region(const Region& other);
    Region& operator=(const Region& other);
    ~Region();

    bool IsEmpty() const;
    RECT Bounds() const;
    bool Contains(int x, int y) const;
    std::span<const pixman_box32_t> Boxes() const; // from top to bottom, left to right
    std::span<const pixman_box32_t> BoxesFrom(int y) const; // without the bands that end above row y

    Region& Unite(const Region& other);
    Region& Intersect(const Region& other);
    Region& Subtract(const Region& other);
    Region& Move(int x, int y);
    bool operator==(const Region& other) const;

private:
    mutable pixman_region32_t region; // pixman asks for writable ones, also where it only reads
};

}
