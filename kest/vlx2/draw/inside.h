// Shared by the drawing operations: culling, the points of arcs, dash patterns.
#pragma once

#include "kest/vlx2/draw/primitives.h"

#include <span>

// The most dashes or ticks that one call draws. The finest dashes of an ellipse still fit.
constexpr int vlxMostPieces = 400'000;

bool VLXisCulled(const VLXrect& shape);
bool VLXisCulled(VLXsegment* segment);
VLXrect VLXrectInPixels(const VLXrect& rect);
double VLXstippleUnit();

struct VLXarcBuffer {
    VLXarcBuffer(
        const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation = 0)
    {
        VLXarcPoints(centre, radii, start, stop, rotation, mostPoints, points, &count);
    }

    void CloseThrough(const VLXpoint& centre)
    {
        if (count)
            points[count++] = centre;
    }

    static constexpr int mostPoints = 400;
    static inline VLXpoint points[mostPoints + 1]; // good until the next arc
    int count;
};

// A dash pattern: lengths that are drawn and left out in turn.
class VLXrhythm {
public:
    VLXrhythm(std::initializer_list<double> lengths); // the first is drawn
    VLXrhythm(const char* pattern, double cellLength);

    static int CellsOf(const char* pattern) { return pattern ? static_cast<signed char>(pattern[0]) : 0; }

    // Calls draw(from, to) for each dash that begins before the end; the last may reach beyond it. The phase
    // is how much of the rhythm has gone by at 0.
    template <typename Draw> void Walk(double end, double phase, Draw draw) const
    {
        if (!Advances())
            return;
        double at = -phase;
        for (int piece = 0; at < end && piece < vlxMostPieces; piece++) {
            const double to = at + runs[piece % count];
            if ((piece % 2 == 0) == beginsOn && to > 0)
                draw(at > 0 ? at : 0, to);
            at = to;
        }
    }

private:
    bool Advances() const;

    double runs[127];
    int count = 0;
    bool beginsOn = true;
};
