// The lines of a route, in the global context and its colour, by the frame's projection. A line whose
// numbers are no place on the Earth is left out.
#pragma once

#include "kest/display/blocks/gpsroute.h"

void DrawGreatCircleLeg(double lat1, double lon1, double lat2, double lon2); // leaves the line width 1
void DrawArcLeg(const RouteLeg& arc);
