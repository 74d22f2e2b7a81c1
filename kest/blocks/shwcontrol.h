// What the control head publishes: what the pilot set and what the guidance commands. Degrees, nm, kt, ft,
// ft/min.
#pragma once

#include "kest/blocks/flightplan.h"

struct ControlHeadBlock {
    // A reposition stands for one frame; what stays as it is holds its marker.
    double repositionLatitude = -999, repositionLongitude = -999, repositionAltitude = -10000,
           repositionHeading = -999, repositionAirspeed = -999;

    // The point 1.5 nm before the active waypoint.
    double legPointValid = 0; // 1 while a leg is flown
    double legPointLatitude = -99999, legPointLongitude = -99999, legPointTrack = -99999,
           legPointAltitude = -99999, legPointAirspeed = -99999;

    double navFrequency = 108; // MHz
    double speedTarget = 0;
    double verticalSpeedCommand = 0;
    double turnRateCommand = 0; // degrees/s
    double speedHoldCommand = 0;
    int32_t lateralMode = 0; // 1 heading, 2 GPS navigation, 3 VHF navigation
    int32_t verticalMode = 0; // 1 vertical speed, 2 altitude hold

    double crossTrack = -99999, desiredTrack = -99999, bearing = -99999, distance = -99999; // true courses
    FlightPlanList flightPlan;
};
