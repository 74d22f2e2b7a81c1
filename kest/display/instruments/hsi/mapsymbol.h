#pragma once

#include "kest/display/draw/cells.h"

// A waypoint's symbol in the global context's colour, with its identifier in the text renderer's.
class MapSymbol : public Widget {
public:
    enum Kind { labelHigh, labelLevel, labelLow }; // where its identifier stands
    static constexpr float labelHeights[] = { 1, -0.5f, -1 }; // by kind, in the symbols' size

    // The extents are half of its width and height, in the size that all symbols share.
    MapSymbol(Kind kind, const Cell& picture, float extentX, float extentY)
        : kind(kind)
        , picture(picture)
        , extentX(extentX)
        , extentY(extentY)
    {
    }

    void Layout() override; // sets the size of all symbols
    void Draw() override;
    virtual int GetKind() const { return kind; }

    void DrawAt(double latitude, double longitude, const char* identifier);

private:
    static inline float size = 0, labelX = 0, labelSize = 0;

    const Kind kind;
    const Cell& picture;
    const float extentX, extentY;
};

extern MapSymbol airportSymbol, vorSymbol, ndbSymbol, waypointSymbol;
