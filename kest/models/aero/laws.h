// Guidance and autothrottle laws on the performance tables, for other aircraft: nothing here calls them. This
// one flies by GuidanceLaws, whose like-named laws differ in some figures on purpose. Units as in perf.h,
// turn rates in degrees a second. A target altitude may be noAltitude.
#pragma once

// What a caller keeps for LawSpeedOnVerticalSpeed or for LawAutothrottle.
struct LawState {
    double proportionalGain = 0, integralGain = 0;
    double outputGain = 0, correctionLimit = 0, correctionGain = 0;
    double nearFactor = 0,
           approachFactor = 0; // of the vertical speed, 10 to 50 and 50 to 700 ft from the target
    double integrator = 0, errorTerm = 0, correction = 0;
    double verticalSpeedFactor = 0, verticalSpeedTerm = 0;
    bool initialised = false;
};

// The aircraft, as the speed laws see it.
struct LawFlight {
    double altitude = 0, verticalSpeed = 0;
    double cas = 0, mach = 0;
    double weight = 0, fuelFlow = 0, dragFactor = 1, isaDeviation = 0;
    double dt = 0, previousDt = 0;
};

double LawSmoothTowards(bool active, double target, double current, double dt, double inactiveValue);

// These answer with a vertical speed.
double LawAltitudeCapture(bool active, double targetAltitude, double altitude, double holdValue, double dt);
double LawClimbRateForSpeed(bool active, double speed, double targetAltitude, const LawFlight& flight);
double LawSpeedOnVerticalSpeed( // up to 1 the speed is a Mach number
    bool reset, double speed, double targetAltitude, LawState& state, const LawFlight& flight);

// The path climbs at the angle a - b. Below 2 the speed is a Mach number. All callers of the first law share
// its filter.
double LawVerticalSpeedForPath(bool active, double altitude, double a, double b, double speed,
    double isaDeviation, double gain, double resetValue);
double LawVerticalSpeedForPathNow(
    bool active, double altitude, double a, double b, double speed, double isaDeviation, double holdValue);

double LawFlightPathAngle(double verticalSpeed, double bank, double tas);
double LawVerticalSpeedForAngle(double angle, double bank, double tas);

// These answer with a turn rate. The heading law's mode 1 takes the first present heading, 2 the second, 0
// resets its filter, which all callers share. The direction is -1 or 1, or 0 for the short way.
double LawHeadingTurnRate(int mode, double wantedHeading, double bankLimit, double direction,
    double rateLimit, double dt, double firstPresent, double secondPresent, double speed);
double LawCourseCapture(bool active, double offsetAngle, double course, double distance, double speed,
    double previousCommand, double dt, double track);
double LawCourseIntercept(
    double desiredCourse, double bearing, double distance, double track, double groundSpeed, double tas);

// These answer with the fuel flow of all engines. In mode 2 the speed is a Mach number.
double LawFuelFlowForN1(double n1, double altitude, double mach, double isaDeviation);
double LawFuelFlowForSpeed(int mode, double speed, double altitude, double isaDeviation, double factor,
    double verticalSpeed, double weight);

struct LawThrottleTargets {
    double speed = 0, currentTarget = 0; // below 3, Mach numbers
    double currentSpeed = 0; // what the speed is compared with
    double altitude = 0, n1Limit = 0;
};
void LawAutothrottle(const LawThrottleTargets& targets, LawState& state, const LawFlight& flight, double* n1,
    double* fuelFlow);
