// What the flight model publishes. Degrees, kt, and g unless said otherwise. Snapshots rely on these types.
#pragma once

struct AeroOutput {
    double cas = 0;
    double casRate = 0; // kt/s
    double groundSpeed = 0;
    double tas = 0;
    double mach = 0;
    double verticalSpeed = 0; // ft/min
    double northGroundSpeed = 0, eastGroundSpeed = 0;
    double verticalSpeedKt = 0;
    double northAcceleration = 0, eastAcceleration = 0, verticalAcceleration = 0;
    double driftResolvedLongitudinal = 0, driftResolvedLateral = 0;
    double pitchResolvedLongitudinal = 0, bankResolvedLateral = 0;
    double pathResolvedLongitudinal = 0, pathResolvedLateral = 0;
    double magneticHeading = 0;
    double angleOfAttack = 0;
    double pitch = 0;
    double bank = 0; // right positive
    static constexpr double highestBank = 25;
    double magneticTrack = 0;
    double dragFactor = 1; // 1 plus the three increments
    double gearDragIncrement = 0, flapDragIncrement = 0, spoilerDragIncrement = 0;
    double trueHeading = 0;
    double headingRate = 0; // degrees/s
    double trueTrack = 0;
    double trackRate = 0; // degrees/s
    double turnRadius = 0; // nm
    double flightPathAngle = 0;
    bool stopped = false; // in the frame in which the aircraft comes to a stop
    double reserved1 = 0;
    double rollRate = 0, pitchRate = 0; // degrees/s
    double reserved2 = 0;
    double pathAcceleration = 0;
    double bankLateral = 0, bankNormal = 0;
    double longitudinalLoad = 0, lateralLoad = 0, normalLoad = 0;
    double rotationSpeed = 73;
};
