// From where the aircraft should go to how it has to turn and climb. Angles in degrees, speeds in kt, heights
// in ft, vertical speeds in ft/min, turn rates in degrees/s, right positive. Angles may be noValue, heights
// noAltitude. Every field is open, as in elements/lags.h.
#pragma once

#include "kest/components/elements/integrators.h"
#include "kest/components/nav/novalue.h"

struct SpeedLawInput {
    double speed = 0, mach = 0;
    double targetSpeed = 0; // up to 1 a Mach number
    double altitude = 0, targetAltitude = noAltitude;
    double weight = 0, fuelFlow = 0, dragFactor = 1, isaDeviation = 0;
    double dt = 0, previousDt = 0;
};

// Headings or courses. Name them at the call: the wrong way round, the aircraft flies away from its target.
struct TurnBetween {
    double wanted = 0, present = 0;
};

// A difference of two headings as the shorter turn. Exactly behind, its sign chooses the side.
double ShortWay(double turn);

// The bank that brings the aircraft onto a course, and the two terms that it is made of.
struct CourseBank {
    double offTrack; // nm, no more than can be made good at this speed
    double turn; // the bank that the difference of the courses alone asks for
    double bank;

    CourseBank(double courseError, double deviation, double distance, double speed, double bankLimit);
    bool TurnsAway() const { return bank * turn < 0; }
};

struct GuidanceLaws {
    enum TurnDirection { shortWay, leftOnly, rightOnly };

    static constexpr double speedEstimateGain = 3.4, speedResidualGain = 40, speedCorrectionGain = 0.5,
                            speedCorrectionLimit = 1000, speedIntegrationGain = 100;
    static constexpr double captureGain = 5.8, smoothingGain = 0.15, rollInTimeFactor = 1,
                            altitudeCaptureGain = 7826.08, crossTrackGain = 37.5, courseErrorGain = 0.28;

    PidController headingControl;
    bool turnsFirst = false; // while it is set, no turn away from the course
    double filteredVerticalSpeed = 0;
    double speedEstimate = 0, speedResidual = 0, speedCorrection = 0;

    void Init(double dt);

    // These answer with a turn rate. A course law's deviation is the angle between course and position.
    double HeadingSelectLaw(
        bool reset, TurnBetween headings, double speed, double bankLimit, TurnDirection direction);
    double CourseInterceptLaw(bool arm, TurnBetween courses, double deviation, double distance,
        double bankLimit, double speed, double turnRateSpeed, bool turnFirst);
    static double TurnRateFromBank(double bank, double speed);

    // Whether it is time to leave the heading for the course, or one course for the next.
    static bool CaptureTest(double course, double desiredCourse, double deviation, double previousDeviation,
        bool armed, bool mustConverge);
    static bool TurnAnticipation(
        double course, double turnAngle, double distance, double bank, double speed, double nextCourse);

    // These answer with a vertical speed.
    static double AltitudeCaptureLaw(
        bool hold, double targetAltitude, double altitude, double holdValue, double dt);
    static double SmoothTowards(bool reset, double target, double current, double dt);
    double VerticalSpeedForPath(bool reset, double angle, double altitude, double speed, double resetValue,
        double angleOfAttack, double isaDeviation, double gain);
    static double PathVerticalSpeed(double altitude, double angle, double angleOfAttack, double speed,
        double isaDeviation, double fallback);
    double SpeedLaw(bool reset, const SpeedLawInput& in);

    // As AtmosphereRatios, for days up to 100 degrees off the standard.
    static void Atmosphere(double altitude, double isaDeviation, double* temperature, double* theta,
        double* delta, double* sigma);

    static double LimitedStep(bool reset, double error, double base, double upper, double lower, double step);
};

// The vertical speed that the aircraft reaches at a speed, by its performance tables. Set by the program.
extern double (*GuidanceEngineSetting)(
    double altitude, double weight, double speed, double fuelFlow, double dragFactor, double isaDeviation);
