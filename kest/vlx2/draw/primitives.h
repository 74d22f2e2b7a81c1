// Shapes in the current view, with its current pen. Coordinates are drawing units, y grows downwards; angles
// are degrees, counter-clockwise on the screen.
//
// A pattern is a count of up to 127, followed by that many cells, each on or off and one stipple unit long.
// Drawing toggles from run to run, also where the pattern begins again.
#pragma once

#include "kest/vlx2/draw/geometry.h"

#include <cstddef>

// Single lines
int VLXline(double x1, double y1, double x2, double y2); // 0 when it lies outside the view
void VLXlineRaw(double x1, double y1, double x2, double y2); // in pixels
void VLXdashLine(const VLXsegment& segment, double dash, double gap); // lengths in pixels
void VLXdashLineOffset(const VLXpoint& offset, const VLXsegment& segment, double dash, double gap);
void VLXdashDotLine(const VLXsegment& segment, double firstDash, double secondDash, double gap);
void VLXstippleLine(const VLXsegment& segment, const char* pattern); // solid with one cell or none
void VLXstippleLineStyle(const VLXsegment& segment, int style);
void VLXsetStippleUnit(double unit); // only above 0
// From the position (1 is the first cell): how many are on, then how many are off. It moves behind them.
void VLXstippleRunLengths(int* position, int* onLength, int* offLength, const char* pattern);

// Polygons: 2 to 999 points, or nothing is drawn. closed = 1 joins the last point to the first.
constexpr int vlxMostPoints = 999;
void VLXpoly(const VLXpoint* points, int count, int closed);
void VLXpolyFill(const VLXpoint* points, int count);
void VLXpolyOffset(const VLXpoint& offset, const VLXpoint* points, int count, int closed);
void VLXpolyFillOffset(const VLXpoint& offset, const VLXpoint* points, int count);
void VLXpolypolyline(const VLXpoint* points, const int* counts, int lines); // in pixels
void VLXdashPoly(const VLXpoint* points, int count, int closed, double dash, double gap);
void VLXstipplePoly(const VLXpoint* points, int count, int closed, const char* pattern); // runs past corners
void VLXpolyLineStyle(const VLXpoint* points, int count, int closed, int style);

// Rectangles
void VLXrectFrame(const VLXrect& rect);
void VLXrectFill(const VLXrect& rect); // without its right and lower edge
void VLXrectFrameOffset(const VLXpoint& offset, const VLXrect& rect);
void VLXrectFillOffset(const VLXpoint& offset, const VLXrect& rect);

// Ellipses
void VLXcircle(double x, double y, double radius);
void VLXellipse(const VLXpoint& centre, const VLXpoint& radii);
void VLXellipseOffset(const VLXpoint& centre, const VLXpoint& offset, const VLXpoint& radii);
void VLXellipseRotated(const VLXpoint& centre, const VLXpoint& radii, double rotation);
void VLXfillEllipse(const VLXpoint& centre, const VLXpoint& radii);
void VLXfillEllipseOffset(const VLXpoint& centre, const VLXpoint& offset, const VLXpoint& radii);
void VLXfillEllipseRotated(const VLXpoint& centre, const VLXpoint& radii, double rotation);
void VLXdashEllipse(const VLXpoint& centre, const VLXpoint& radii, double dash);
void VLXdashEllipseOffset(const VLXpoint& centre, const VLXpoint& offset, const VLXpoint& radii, double dash);
void VLXellipsePattern(const VLXpoint& centre, const VLXpoint& radii, const char* pattern);
void VLXellipsePatternRotated(
    const VLXpoint& centre, const VLXpoint& radii, const char* pattern, double rotation);
void VLXellipseLineStyle(const VLXpoint& centre, const VLXpoint& radii, int style);
void VLXellipseLineStyleRotated(const VLXpoint& centre, const VLXpoint& radii, int style, double rotation);

// Pies: arcs that are closed through their centre
void VLXarc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop);
void VLXarcRotated(const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation);
void VLXfillArc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop);
void VLXfillArcRotated(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation);

// Open arcs. Unlike on a line, a pattern of one cell that is off draws nothing.
void VLXdrawArc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop);
void VLXdrawArcRotated(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation);
void VLXdashArc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double dash);
void VLXdashDotArc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double firstDash,
    double secondDash, double gap);
void VLXstippleArc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop,
    const char* pattern, double rotation);
void VLXstippleArcUpright(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, const char* pattern);
void VLXstippleArcLineStyle(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, int style, double rotation);
void VLXstippleArcLineStyleUpright(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, int style);
// Gives as many points as the arc's size in pixels asks for; none without radius or sweep.
void VLXarcPoints(const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation,
    int mostPoints, VLXpoint* points, int* count);

// Chords: arcs that are closed by a straight line
void VLXchord(const VLXpoint& centre, const VLXpoint& radii, double start, double stop);
void VLXchordRotated(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation);
void VLXfillChord(const VLXpoint& centre, const VLXpoint& radii, double start, double stop);
void VLXfillChordRotated(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation);
// The ellipse fills the box from point 1 to point 2; the chord leads from point 3's direction to point 4's.
void VLXfillChordBox(double x1, double y1, double x2, double y2, double x3, double y3, double x4, double y4);
void VLXstippleChord(const VLXpoint& centre, const VLXpoint& radii, double start, double stop,
    const char* pattern, double rotation);
void VLXstippleChordLineStyle(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, int style, double rotation);

// From units to pixels: whole ones, unless the mode of the current view is 2 or 3.
void VLXsetScaling(bool on);
void VLXscalePoint(VLXpoint* point);
void VLXscalePoints(VLXpoint* points, int count);
void VLXscalePointExact(VLXpoint* point); // never rounded
void VLXscaleRect(VLXrect* rect); // never rounded
void VLXscaleRectToInts(const VLXrect& rect, int* x1, int* y1, int* x2, int* y2);
void VLXroundPoint(VLXpoint* point);
double VLXroundCoord(double value);

// While the test is on, shapes outside the view, but for ellipses and pies, don't reach the back end.
void VLXsetClipTest(bool on);
void VLXgetClipBounds(VLXrect* bounds);
bool VLXrectVisible(const VLXrect& shape, const VLXrect& bounds); // touching counts
bool VLXclipSegment(VLXsegment* segment, const VLXrect& bounds); // false when nothing of it is left
bool VLXsegmentVisible(VLXsegment* segment); // cut to the view

// Buffers for callers
inline VLXpoint* VLXallocPoints(size_t count) { return new VLXpoint[count]; }
inline void VLXfreePoints(VLXpoint* points) { delete[] points; }
inline char* VLXallocBytes(size_t size) { return new char[size]; }
inline void VLXfreeBytes(char* bytes) { delete[] bytes; }

// Second names
inline constexpr auto& VLXpolygon = VLXpolyFill;
inline constexpr auto& VLXpolylineAt = VLXpolyOffset;
inline constexpr auto& VLXpolygonAt = VLXpolyFillOffset;
inline constexpr auto& VLXrectFrameAt = VLXrectFrame;
inline constexpr auto& VLXrectFillAt = VLXrectFill;
inline constexpr auto& VLXrectFrameOffsetAt = VLXrectFrameOffset;
inline constexpr auto& VLXrectFillOffsetAt = VLXrectFillOffset;
inline constexpr auto& VLXdrawEllipse = VLXellipse;
inline constexpr auto& VLXellipseAt = VLXellipse;
inline constexpr auto& VLXdrawEllipseAt = VLXellipse;
inline constexpr auto& VLXellipseOffsetAt = VLXellipseOffset;
inline constexpr auto& VLXellipseOffsetAt2 = VLXellipseOffset;
inline constexpr auto& VLXfillEllipseAt = VLXfillEllipse;
inline constexpr auto& VLXfillEllipseOffsetAt = VLXfillEllipseOffset;
inline constexpr auto& VLXdashEllipseAt = VLXdashEllipse;
inline constexpr auto& VLXdashEllipseOffsetAt = VLXdashEllipseOffset;
