// Ellipses, arcs and rounded corners, exact to the pixel.
#pragma once

#include <vector>
#include <wingdi.h>

namespace Layer {

// The outline's pixels in one row: outer to inner, both included, counted from the left and from the right.
struct EllipseRow {
    int outer, inner;
};

// The rows of an ellipse that touches all sides of a box of that size.
std::vector<EllipseRow> EllipseRows(int width, int height);
// The rows of a rectangle whose corners are the quarters of an ellipse.
std::vector<EllipseRow> RoundRectRows(int width, int height, int ellipseWidth, int ellipseHeight);

// The directions from one radial counter-clockwise to another, seen from the centre.
class Sector {
public:
    Sector(POINT centre, POINT first, POINT last); // all in half pixels
    bool Contains(int x, int y) const; // in whole pixels

private:
    POINT centre, first, last;
};

// An arc of the ellipse in a box, counter-clockwise from the first radial to the last, all given in pixels.
// The polyline is in sixteenths of a pixel.
std::vector<POINT> ArcCorners(const RECT& box, POINT first, POINT last);

}
