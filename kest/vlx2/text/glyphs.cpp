// The built-in glyphs, in a cell of 12 by 18 whose origin is its upper left corner. Several characters stand
// for symbols of the cockpit displays.
#include "kest/vlx2/text/stroketext.h"

#include <vector>

using Numbers = std::vector<double>;

static Numbers Record(VLXrecordKind kind, bool isClosed, Numbers points)
{
    points.insert(points.begin(), { double(kind), 0, double(points.size() / 2), double(isClosed) });
    return points;
}

static Numbers Open(const Numbers& points) { return Record(vlxPolylineRecord, false, points); }
static Numbers Closed(const Numbers& points) { return Record(vlxPolylineRecord, true, points); }
static Numbers Filled(const Numbers& points) { return Record(vlxFilledPolygonRecord, true, points); }

static Numbers Program(std::initializer_list<Numbers> records)
{
    Numbers program { double(records.size()), 0 };
    for (const Numbers& record : records)
        program.insert(program.end(), record.begin(), record.end());
    return program;
}

// clang-format off
static const Numbers glyphs[vlxGlyphCount] = {
    Program({ Closed({ 4,0, 10,0, 12,3, 12,15, 10,18, 4,18, 0,15, 0,3 }) }), // 0
    Program({ Open({ 4,3, 6,0, 6,18, 4,18, 8,18 }) }), // 1
    Program({ Open({ 0,3, 4,0, 8,0, 12,3, 12,6, 0,17, 0,18, 12,18 }) }), // 2
    Program({ Open({ 0,3, 4,0, 8,0, 12,3, 12,6, 8,9, 4,9, 8,9, 12,12, 12,15, 8,18, 4,18, 0,15 }) }), // 3
    Program({ Open({ 8,18, 8,0, 0,12, 12,12 }) }), // 4
    Program({ Open({ 12,0, 0,0, 0,8, 8,8, 12,11, 12,14, 8,18, 4,18, 0,14 }) }), // 5
    Program({ Open({ 11,0, 4,0, 0,3, 0,15, 4,18, 8,18, 12,15, 12,12, 8,9, 4,9, 0,12 }) }), // 6
    Program({ Open({ 0,0, 12,0, 3,18 }) }), // 7
    Program({ Closed({ 4,0, 8,0, 12,3, 12,6, 8,9, 12,12, 12,15, 8,18, 4,18, 0,15, 0,12, 4,9, 8,9, 4,9, 0,6, 0,3 }) }), // 8
    Program({ Open({ 1,18, 8,18, 12,15, 12,3, 8,0, 4,0, 0,3, 0,6, 4,9, 8,9, 12,6 }) }), // 9
    Program({ Open({ 0,18, 6,0, 10,12, 2,12, 10,12, 12,18 }) }), // A
    Program({ Closed({ 0,0, 7,0, 12,3, 12,6, 7,9, 0,9, 7,9, 12,12, 12,15, 7,18, 0,18 }) }), // B
    Program({ Open({ 12,4, 8,0, 4,0, 0,4, 0,14, 4,18, 8,18, 12,14 }) }), // C
    Program({ Closed({ 0,0, 6,0, 12,4, 12,14, 6,18, 0,18 }) }), // D
    Program({ Open({ 12,0, 0,0, 0,8, 10,8, 0,8, 0,18, 12,18 }) }), // E
    Program({ Open({ 12,0, 0,0, 0,8, 10,8, 0,8, 0,18 }) }), // F
    Program({ Open({ 12,4, 8,0, 4,0, 0,4, 0,14, 4,18, 8,18, 12,14, 12,10, 7,10 }) }), // G
    Program({ Open({ 0,0, 0,18, 0,8, 12,8, 12,0, 12,18 }) }), // H
    Program({ Open({ 6,0, 6,18 }) }), // I
    Program({ Open({ 12,0, 12,14, 8,18, 4,18, 0,14, 0,12 }) }), // J
    Program({ Open({ 0,0, 0,18, 0,12, 12,0, 3,9, 12,18 }) }), // K
    Program({ Open({ 0,0, 0,18, 12,18 }) }), // L
    Program({ Open({ 0,18, 0,0, 6,9, 12,0, 12,18 }) }), // M
    Program({ Open({ 0,18, 0,0, 12,18, 12,0 }) }), // N
    Program({ Closed({ 4,0, 8,0, 12,4, 12,14, 8,18, 4,18, 0,14, 0,4 }) }), // O
    Program({ Open({ 0,18, 0,0, 7,0, 12,3, 12,6, 7,9, 0,9 }) }), // P
    Program({ Closed({ 4,0, 8,0, 12,4, 12,14, 10,16, 6,14, 12,18, 10,16, 8,18, 4,18, 0,14, 0,4 }) }), // Q
    Program({ Open({ 0,18, 0,0, 7,0, 12,3, 12,6, 7,9, 0,9, 4,9, 12,18 }) }), // R
    Program({ Open({ 12,3, 8,0, 4,0, 0,3, 0,6, 4,9, 8,9, 12,12, 12,15, 8,18, 4,18, 0,15 }) }), // S
    Program({ Open({ 0,0, 12,0, 6,0, 6,18 }) }), // T
    Program({ Open({ 0,0, 0,14, 4,18, 8,18, 12,14, 12,0 }) }), // U
    Program({ Open({ 0,0, 6,18, 12,0 }) }), // V
    Program({ Open({ 0,0, 0,18, 6,9, 12,18, 12,0 }) }), // W
    Program({ Open({ 0,0, 12,18, 6,9, 12,0, 0,18 }) }), // X
    Program({ Open({ 0,0, 6,9, 6,18, 6,9, 12,0 }) }), // Y
    Program({ Open({ 0,0, 12,0, 0,18, 12,18 }) }), // Z
    Program({ Open({ 2,9, 10,9 }) }), // -
    Program({ Open({ 11,1, 1,18 }) }), // /
    Program({ Open({ 6,17, 7,17, 7,18, 6,18 }) }), // .
    Program({ Closed({ 3,1, 5,3, 3,5, 1,3 }),
              Open({ 1,17, 10,1 }),
              Closed({ 8,12, 10,14, 8,16, 6,14 }) }), // %
    Program({ Closed({ 5,3, 7,3, 5,5, 7,5 }), Closed({ 5,13, 7,13, 7,15, 5,15 }) }), // :
    Program({ Closed({ 4,3, 8,3, 11,7, 11,11, 8,15, 4,15, 1,11, 1,7 }) }), // ring
    Program({ Closed({ 6,3, 11,9, 6,15, 1,9 }) }), // diamond
    Program({ Open({ 6,5, 2,9, 6,13 }), Open({ 2,9, 11,9 }) }), // arrow left
    Program({ Closed({ 0,18, 12,18 }) }), // _
    Program({ Open({ 6,5, 10,9, 6,13 }), Open({ 1,9, 10,9 }) }), // arrow right
    Program({ Open({ 0,9, 12,9 }), Open({ 6,3, 6,15 }), Open({ 2,5, 10,13 }), Open({ 2,13, 10,5 }) }), // *
    Program({ Closed({ 2,2, 4,2, 5,3, 5,5, 4,6, 2,6, 1,5, 1,3 }) }), // degree
    Program({ Open({ 2,9, 10,9 }), Open({ 6,5, 6,13 }) }), // +
    Program({ Open({ 8,0, 5,3, 4,6, 4,12, 5,15, 8,18 }) }), // (
    Program({ Open({ 4,0, 7,3, 8,6, 8,12, 7,15, 4,18 }) }), // )
    Program({ Closed({ 2,1, 4,1, 6,3, 6,4, 4,6, 2,6, 0,4, 0,3 }),
              Open({ 18,8, 16,6, 11,6, 9,8, 9,14, 11,16, 16,16, 18,14 }) }), // degree Celsius
    Program({ Closed({ 3,0, 9,0, 12,3, 12,15, 9,18, 3,18, 0,15, 0,3 }),
              Open({ 12,0, 0,18 }) }), // slashed zero
    Program({ Open({ 4,1, 12,9, 4,17 }) }), // >
    Program({ Open({ 8,1, 0,9, 8,17 }) }), // <
    Program({ Open({ 8,0, 4,0, 4,18, 8,18 }) }), // [
    Program({ Open({ 4,0, 8,0, 8,18, 4,18 }) }), // ]
    Program({ Open({ 3,5, 6,2, 9,5 }), Open({ 6,2, 6,16 }) }), // arrow up
    Program({ Open({ 3,13, 6,16, 9,13 }), Open({ 6,2, 6,16 }) }), // arrow down
    Program({ Open({ 5,3, 4,8 }), Open({ 8,3, 7,8 }) }), // quote
    Program({ Open({ 3,8, 9,8 }), Open({ 3,11, 9,11 }) }), // =
    Program({ Closed({ -3,0, 14,0, 14,18, -3,18 }) }), // wide box
    Program({ Open({ 18,0, -3,0, -3,18, 18,18 }) }), // open frame
    Program({ Open({ 2,2, 4,0, 8,0, 10,2, 10,6, 6,10, 6,14 }), Closed({ 5,16, 7,16, 7,18, 5,18 }) }), // ?
    Program({ Open({ 2,0, 10,0 }), Open({ 6,0, 6,18 }), Open({ 2,18, 10,18 }) }), // I with serifs
    Program({ Closed({ 0,0, 12,0, 12,18, 0,18 }) }), // box
    Program({ Open({ 3,3, 3,15 }), Open({ 9,3, 9,15 }), Open({ 0,5, 12,5 }), Open({ 0,11, 12,11 }) }), // grid
    Program({ Open({ 11,5, 6,5, 4,7, 4,10, 6,12, 11,12, 11,4, 7,0, 4,0, 0,4, 0,12, 4,17 }) }), // at sign
    Program({ Filled({ -3,0, 14,0, 14,18, -3,18 }) }), // wide block
    Program({ Open({ 4,3, 4,8 }) }), // tick
    Program({ Filled({ 0,0, 14,9, 0,18 }) }), // triangle right
    Program({ Filled({ 14,0, 0,9, 14,18 }) }), // triangle left
};
// clang-format on

VLXsymbol VLXglyphProgram(int glyph)
{
    return glyph >= 0 && glyph < vlxGlyphCount ? VLXsymbol(glyphs[glyph]) : VLXsymbol();
}
