// Shapes in the current view, with its current pen. Coordinates are drawing units, y grows downwards; angles
// are degrees, counter-clockwise on the screen.
#pragma once

#include "kest/generic/include/vlxpoint.h"

// 2 to 999 points, or nothing is drawn. An outline is closed by 1.
void VLXpoly(const VLXpoint* points, int count, int closed);
void VLXpolyFill(const VLXpoint* points, int count);
void VLXpolyOffset(const VLXpoint& offset, const VLXpoint* points, int count, int closed);
void VLXpolyFillOffset(const VLXpoint& offset, const VLXpoint* points, int count);

void VLXellipse(const VLXpoint& centre, const VLXpoint& radii);
inline void VLXdrawEllipse(const VLXpoint& centre, const VLXpoint& radii) { VLXellipse(centre, radii); }
void VLXfillEllipse(const VLXpoint& centre, const VLXpoint& radii);
// As many points as the arc's size in pixels asks for; none without radius or sweep.
void VLXarcPoints(const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation,
    int mostPoints, VLXpoint* points, int* count);

void VLXrotatePoint(VLXpoint* point, double angle); // round the origin
void VLXrotateXY(double* x, double* y, double angle);

// From units to pixels; whole ones in a view that draws with GDI.
void VLXsetScaling(bool on);
void VLXscalePoint(VLXpoint* point);
void VLXscalePoints(VLXpoint* points, int count);
void VLXroundPoint(VLXpoint* point);
double VLXroundCoord(double value);

// What lies wholly outside the view isn't handed on.
void VLXsetClipTest(bool on);
void VLXgetClipBounds(VLXrect* bounds);
bool VLXrectVisible(const VLXrect& shape, const VLXrect& bounds); // touching counts
