// Clip regions: add and subtract shapes, start, draw, stop. Regions nest, but only the innermost clips.
#pragma once

#include "kest/generic/include/vlxpoint.h"

void VLXrgnStart();
void VLXrgnStop();

// A polygon has at most vlxMostPoints points.
void VLXellipseRgn(const VLXpoint& centre, const VLXpoint& radii);
void VLXpieRgn(const VLXpoint& centre, const VLXpoint& radii, double start, double stop);
void VLXpolygonRgn(const VLXpoint* points, int count);
void VLXpolygonRgnOffset(const VLXpoint* points, const VLXpoint& offset, int count);
void VLXrectRgn(const VLXrect& rect);
void VLXrectRgnOffset(const VLXpoint& offset, const VLXrect& rect);
void VLXroundRectRgn(const VLXrect& rect, const VLXpoint& radii);
void VLXroundRectRgnOffset(const VLXpoint& offset, const VLXrect& rect, const VLXpoint& radii);

void VLXellipseRgnSubtract(const VLXpoint& centre, const VLXpoint& radii);
void VLXpieRgnSubtract(const VLXpoint& centre, const VLXpoint& radii, double start, double stop);
void VLXpolygonRgnSubtract(const VLXpoint* points, int count);
void VLXpolygonRgnOffsetSubtract(const VLXpoint* points, const VLXpoint& offset, int count);
void VLXrectRgnSubtract(const VLXrect& rect);
void VLXrectRgnOffsetSubtract(const VLXpoint& offset, const VLXrect& rect);
void VLXroundRectRgnSubtract(const VLXrect& rect, const VLXpoint& radii);
void VLXroundRectRgnOffsetSubtract(const VLXpoint& offset, const VLXrect& rect, const VLXpoint& radii);

// Second names
inline constexpr auto& VLXellipseRgnAt = VLXellipseRgn;
inline constexpr auto& VLXellipseRgnSubtractAt = VLXellipseRgnSubtract;
inline constexpr auto& VLXpieRgnAt = VLXpieRgn;
inline constexpr auto& VLXpieRgnSubtractAt = VLXpieRgnSubtract;
inline constexpr auto& VLXpolygonRgnOffsetAt = VLXpolygonRgnOffset;
inline constexpr auto& VLXpolygonRgnOffsetSubtractAt = VLXpolygonRgnOffsetSubtract;
inline constexpr auto& VLXrectRgnAt = VLXrectRgn;
inline constexpr auto& VLXrectRgnSubtractAt = VLXrectRgnSubtract;
inline constexpr auto& VLXrectRgnOffsetAt = VLXrectRgnOffset;
inline constexpr auto& VLXrectRgnOffsetSubtractAt = VLXrectRgnOffsetSubtract;
inline constexpr auto& VLXroundRectRgnAt = VLXroundRectRgn;
inline constexpr auto& VLXroundRectRgnSubtractAt = VLXroundRectRgnSubtract;
inline constexpr auto& VLXroundRectRgnOffsetAt = VLXroundRectRgnOffset;
inline constexpr auto& VLXroundRectRgnOffsetSubtractAt = VLXroundRectRgnOffsetSubtract;
