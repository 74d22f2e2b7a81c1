// A sixth of the compass card and of the range ring, in texels. Both run on beyond their seams.
#include <cmath>
#include <numbers>

#include "tools/displayart/images/images.h"

// The outer corners of a sector of 60 degrees lie as far from each other as from its centre.
struct Fan {
    explicit Fan(const Sector& sector)
    {
        const Texel &outer = sector.startOuter, &inner = sector.startInner;
        const double side = std::hypot(sector.endOuter.u - outer.u, sector.endOuter.v - outer.v);
        start = std::atan2(outer.v - inner.v, outer.u - inner.u) * 180 / std::numbers::pi;
        centre = Polar({ outer.u, outer.v }, -side, start); // back from the corner
    }

    Point centre;
    double start; // degrees; the sector ends at start - 60
};

void DrawCompassImage(Canvas& canvas)
{
    Pen pen = canvas.InTexels();
    const Fan card(cells::compassCard);
    for (int bearing = -5; bearing <= 55; bearing += 5) { // from one seam to the other
        const bool isTen = bearing % 10 == 0;
        pen.Stroke(Spoke(card.centre, isTen ? 105 : 109, 114.4, card.start - 5 - bearing), isTen ? 2.2 : 1.6);
    }

    const Fan ring(cells::rangeRing);
    pen.Stroke(Arc(ring.centre, 72.5, ring.start + 3, ring.start - 63), 2);
}
