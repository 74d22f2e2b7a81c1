// Directions in degrees, and where a course lies from a station.
#pragma once

#include "kest/display/blocks/status.h"
#include "kest/display/common/maths.h"

inline double WrapNorthAs0(double degrees)
{
    double wrapped = Wrap360(degrees);
    return wrapped == 360 ? 0 : wrapped;
}

inline double WrapNorthAs360(double degrees)
{
    double wrapped = Wrap360(degrees);
    return wrapped == 0 ? 360 : wrapped;
}

struct StationDeviation {
    double deviation; // 1 is 10 degrees
    ToFrom toFrom; // neither within 5 degrees of abeam
};

// Of a VOR or a TACAN.
StationDeviation DeviationFromStation(double course, double bearing);
