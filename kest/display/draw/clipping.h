// Cutting triangles and lines down to a box.
#pragma once

#include <array>

namespace clipping {

// A point with its place in the texture.
struct Vertex {
    float x = 0, y = 0, u = 0, v = 0;
};

struct Box {
    float minY = 0, minX = 0, maxY = 0, maxX = 0;
    bool enabled = false; // the owner's switch: the functions below don't look at it
};

struct Polygon {
    std::array<Vertex, 10> corners;
    int count = 0;
};

Polygon ClipTriangle(const std::array<Vertex, 3>& triangle, const Box& box); // convex, corners in order
bool ClipLine(Vertex& from, Vertex& to, const Box& box); // false when nothing is left

}
