// What the control head publishes: what the pilot set and what the guidance commands. Degrees, nm, kt, ft,
// ft/min. Snapshots rely on these types.
#pragma once

#include "kest/blocks/flightplan.h"
#include "kest/components/nav/novalue.h"

struct ControlHeadBlock {
    enum LateralMode { headingMode = 1, gpsMode, vhfMode };
    enum VerticalMode { verticalSpeedMode = 1, altitudeHoldMode };

    // A reposition stands for one frame. Values that stay as they are hold noValue or noAltitude.
    double repositionLatitude = noValue, repositionLongitude = noValue, repositionAltitude = noAltitude,
           repositionHeading = noValue, repositionAirspeed = noValue;

    // Where the instructor's next-waypoint key puts the aircraft: shortly before a waypoint.
    double legPointValid = 0; // 1 while a leg is flown
    double legPointLatitude = noData, legPointLongitude = noData, legPointTrack = noData,
           legPointAltitude = noData, legPointAirspeed = noData;

    double navFrequency = 108; // MHz
    double speedTarget = 0;
    double verticalSpeedCommand = 0;
    double turnRateCommand = 0; // degrees/s
    static constexpr double lowestTurnSpeed = 60; // a slower aircraft gets the turn rate for this speed
    double fuelFlowCommand = 0;
    int32_t lateralMode = 0, verticalMode = 0; // the enumerations above; lessons compare the numbers

    double crossTrack = noData, desiredTrack = noData, bearing = noData, distance = noData; // true courses
    FlightPlanList flightPlan;
};
