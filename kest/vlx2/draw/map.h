// Geometry for maps. Courses are degrees clockwise from north; a map's rotation is the course that is up.
#pragma once

#include "kest/generic/include/vlxpoint.h"

// In nautical miles. Either course may be null.
double VLXgreatCircleDistance(double lat1, double lon1, double lat2, double lon2);
double VLXgreatCircleCourse(
    double lat1, double lon1, double lat2, double lon2, double* initialCourse, double* finalCourse);

// Where position 2 is drawn when position 1 lies at the origin, and so many pixels show so many miles.
void VLXprojectPosition(double lat1, double lon1, double lat2, double lon2, double* x, double* y,
    double pixels, const VLXpoint& origin, double miles, double mapRotation);

// The direction of a turn is 'R', or anything else for left. Its arc is drawn from the angles' x to their y.

// The turn that leaves the start on the course and reaches the end; 0 when start and end are the same.
int VLXturnGeometry(const VLXpoint& start, const VLXpoint& end, double radius, double course, char direction,
    VLXpoint* centre, VLXpoint* angles, double mapRotation);
// The turn that begins at the point, which moves to the turn's end; 0, and no change, up to 5 degrees.
int VLXturnAngles(VLXpoint* point, double inboundCourse, double outboundCourse, double radius, char direction,
    VLXpoint* centre, VLXpoint* angles, double mapRotation);
