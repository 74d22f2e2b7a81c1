// Symbol programs: small drawings as flat lists of numbers, read in pairs. The first pair counts the records;
// a record is a pair with its kind, then its operands.
#pragma once

#include "kest/generic/include/toint32.h"
#include "kest/generic/include/vlxpoint.h"

#include <span>

using VLXsymbol = std::span<const double>;

enum VLXrecordKind {
    vlxPenRecord = 10, // pen
    vlxNoOpRecord = 11, // a single number
    vlxPolylineRecord = 50, // count and closed; points
    vlxFilledPolygonRecord = 51, // count; points
    vlxDashedPolylineRecord = 52, // count and closed; dash and gap; points
    vlxPolygonRecord = 53, // count; points
    vlxDashedPolygonRecord = 54, // count; dash and gap; points
    vlxEllipseRecord = 60, // centre; radii
    vlxFilledEllipseRecord = 61,
    vlxDashedEllipseRecord = 62, // centre; radii; dash
    vlxArcRecord = 70, // centre; radii; start and stop
    vlxPieRecord = 71,
    vlxDashedArcRecord = 73, // centre; radii; start and stop; dash
};

// Scaled, turned round its origin, then moved to x, y. A pen that it selects stays selected.
void VLXrunSymbol(VLXsymbol program, double x, double y, double angle, double scaleX, double scaleY);
void VLXdrawSymbol(VLXsymbol program, double x, double y, double angle, double scale);
void VLXdrawSymbolAt(const VLXpoint& position, VLXsymbol program, double angle, double scale);

// Behind the program's end the reader gives zeros, and remembers that the record is cut and not to be drawn.
class VLXsymbolReader {
public:
    explicit VLXsymbolReader(VLXsymbol program)
        : rest(program)
    {
        recordsLeft = Whole();
    }

    bool NextRecord(int* kind)
    {
        if (recordsLeft <= 0)
            return false;
        recordsLeft--;
        *kind = Whole();
        return !isCut;
    }

    VLXsymbol Take(size_t count)
    {
        isCut = isCut || count > rest.size();
        const VLXsymbol taken = rest.first(isCut ? 0 : count);
        rest = rest.subspan(taken.size());
        return taken;
    }

    VLXpoint Pair()
    {
        const VLXsymbol pair = Take(2);
        return isCut ? VLXpoint {} : VLXpoint { pair[0], pair[1] };
    }

    int Whole() { return ToInt32(Pair().x); } // the pair's second number means nothing

    // Calls use(point) for each, unless some are missing.
    template <typename Use> void Points(double count, Use use)
    {
        const VLXsymbol numbers = Take(count >= 1 ? 2 * size_t(count < INT32_MAX ? count : INT32_MAX) : 0);
        for (size_t i = 0; i < numbers.size(); i += 2)
            use(VLXpoint { numbers[i], numbers[i + 1] });
    }

    bool IsCut() const { return isCut; }

private:
    VLXsymbol rest;
    bool isCut = false;
    int recordsLeft;
};
