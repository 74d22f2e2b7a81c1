// Functions given by points, with linear interpolation; beyond the points the outer lines go on.
//     static const Table1D limit = { { 0, 30 }, { 250, 20 }, { 400, 10 } };
#pragma once

#include <cstddef>
#include <initializer_list>
#include <optional>
#include <span>
#include <vector>

class Table1D {
public:
    struct Point {
        float x, y;
        float slope = 0; // of the line to the next point; the last point repeats the one before
    };

    Table1D() = default;
    Table1D(std::initializer_list<Point> points);

    void Init(std::initializer_list<Point> list) { InitDynamic(list); }
    void InitDynamic(std::span<const Point> list);
    void Reserve(size_t count) { points.reserve(count); }
    void Clear() { points.clear(), segment = 0; } // keeps the memory
    void Add(float x, float y); // x all ascending or all descending
    const std::vector<Point>& Points() const { return points; }

    float Lookup(float x) const;
    float Run(float x) const { return Lookup(x); }

    // The x at which the curve reaches y; where y rises and falls, the occurrence chooses the crossing. A y
    // before the start is sought on the extended first line, a y that is never reached on the extended last.
    float Crossing(float y, int occurrence) const;
    int CountCrossings(float y) const;
    // The same, but for a y at or beyond a level end it is the last point's x.
    float InverseLookup(float y, int occurrence = 1) const;

private:
    std::vector<Point> points;
    mutable size_t segment = 0; // a cache: the line used last is tried first, so a table serves one thread
};

// From a at the fraction 0 to b at 1.
float BlendTable1D(float x, float fraction, const Table1D& a, const Table1D& b);

// A cache of Table2D and Table3D: their last input, and where it lay between two of their tables.
struct TableBracket {
    std::optional<float> input;
    size_t segment = 0;
    float fraction = 0;
};

// Curves with interpolation between them, too. Beyond the range of z, the two used last are extended.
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
    float Run(float x, float z) const { return Lookup(x, z); }

private:
    std::vector<Curve> curves;
    mutable TableBracket last;
};

float BlendTable2D(float x, float z, float fraction, const Table2D& a, const Table2D& b);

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
    mutable TableBracket last;
};
