// Functions given by points, straight in between; the outer lines reach beyond the points.
//     static const Table1D limit = { { 0, 30 }, { 250, 20 }, { 400, 10 } };
#pragma once

#include <cstddef>
#include <initializer_list>
#include <vector>

class Table1D {
public:
    struct Point {
        float x, y;
        float slope = 0; // of the line to the next point; the last point repeats the one before
    };

    Table1D() = default;
    Table1D(std::initializer_list<Point> points);

    void Reserve(size_t count) { points.reserve(count); }
    void Clear() { points.clear(); } // keeps the memory
    void Add(float x, float y); // x all ascending or all descending
    const std::vector<Point>& Points() const { return points; }

    float Lookup(float x) const;

    // Where y rises and falls, the occurrence says which crossing is meant. What lies before the start is
    // answered by the first line, what is never reached by the last one, and a level stretch by one of its
    // ends.
    float InverseLookup(float y, int occurrence = 1) const;

private:
    std::vector<Point> points;
};

// Tables side by side, blended by a further input, for which the outer two reach beyond the range as well.
class Table2D {
public:
    struct Curve {
        float z;
        Table1D table;
    };
    Table2D(std::initializer_list<Curve> curves)
        : curves(curves)
    {
    }
    float Lookup(float x, float z) const;

private:
    std::vector<Curve> curves;
};

class Table3D {
public:
    struct Sheet {
        float w;
        Table2D table;
    };
    Table3D(std::initializer_list<Sheet> sheets)
        : sheets(sheets)
    {
    }
    float Lookup(float x, float z, float w) const;

private:
    std::vector<Sheet> sheets;
};
