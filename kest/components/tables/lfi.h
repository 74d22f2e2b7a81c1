// Look-ups with linear interpolation in tables of measured curves. An array of floats describes a table:
//   a single curve  1, point count, x, y, x, y ...
//   a family        curve count (2 or more), then for each curve: z, point count, x, y, x, y ...
//   a 4-D table     block count, then for each block: w, and a family
// with z and w ascending. Look-ups extend the outer lines of a curve, and stay on the outer curve beyond the
// range of z and w.
#pragma once

#include "kest/components/tables/table1d.h"

#include <memory>
#include <span>
#include <vector>

struct LFICurve {
    float z = 0;
    Table1D table;
};

// The scratch tables have their full size from the start, so that look-ups allocate nothing. They also mean
// that a table serves one look-up at a time.
struct LFI {
    std::vector<LFICurve> curves;
    mutable Table1D scratch;
};

struct LFI4D {
    struct Block {
        float w;
        LFI family;
    };
    std::vector<Block> blocks;
    mutable Table1D scratch;
};

// Null, after a warning, when the array doesn't hold what it announces. Warnings begin with the owner's name.
std::unique_ptr<LFI> LFIinit(std::span<const float> source, const char* owner = "LFI");
std::unique_ptr<LFI4D> LFIinit4D(std::span<const float> source, const char* owner = "LFI");

// A missing table answers 0, with a warning.
float LFIgety(const LFI* table, float x, float z);
float LFIgetx(const LFI* table, float y, float z);
float LFIgetx2(const LFI* table, float y, float z, int occurrence); // where y rises and falls: which crossing
float LFIgetz(const LFI* table, float x, float y);
float LFI4Dgety(const LFI4D* table, float x, float z, float w);
float LFI4Dgetx(const LFI4D* table, float y, float z, float w);
float LFI4Dgetz(const LFI4D* table, float x, float y, float w);

// Whole curves, into a work table that is none of their sources. x must ascend.
void LFIblend(const LFI* table, Table1D* work, float z); // y against x at z
void LFIcreateZY(const LFI* table, Table1D* work, float x, const char* owner = "LFI"); // y against z at x
// The curve at z between a and b, with a point wherever one of them has one.
void LFIcreateData(float za, const Table1D& a, float zb, const Table1D& b, float z, Table1D& work);

// The extremes of the points at z.
float LFIgetMinX(const LFI* table, float z);
float LFIgetMaxX(const LFI* table, float z);
float LFIgetMinY(const LFI* table, float z);
float LFIgetMaxY(const LFI* table, float z);

// The curves around z, and how far z lies between them. Above the last curve nothing is written.
void LFIbracketZ(const LFI* table, float z, float* upper, float* lower, float* fraction);
