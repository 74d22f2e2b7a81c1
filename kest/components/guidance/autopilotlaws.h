// The inner and outer loops of an autopilot. Degrees, knots, feet, feet per minute. A law that is reset takes
// its state from what is measured, so that it starts without a jump.
#pragma once

#include "kest/components/guidance/guidancelaws.h"
#include "kest/components/tables/table1d.h"

struct AutopilotLaws {
    struct PitchInput {
        double command = 0, pitch = 0, pitchRate = 0, speed = 0;
        double bank = 0, rollRate = 0; // for TurnCompensation
        bool inhibit = false, engage = false;
    };
    // Measured values for PathAngleLaw, and for the laws that end in it.
    struct PathInput {
        double verticalSpeed = 0, speed = 0, pitch = 0;
        double fifthInput = 0;
        bool hold = false; // corrects the present pitch, without the integrator
    };
    struct SpeedInput {
        double speed = 0; // below 3 a Mach number
        double targetSpeed = 0, altitude = 0, isaDeviation = 0;
        double acceleration = 0, dt = 0;
    };
    struct RollInput {
        double command = 0, bank = 0, bankLimit = 0, rollRate = 0;
        bool engage = false, inhibit = false;
    };
    struct CourseInput {
        TurnBetween courses;
        double deviation = 0, distance = 0; // an angle; nm
        double bankLimit = 0, speed = 0;
        bool latchRequest = false;
    };

    void Init(double dt);

    // The inner loops answer with a command for elevator and aileron.
    double PitchLaw(bool reset, const PitchInput& in);
    double RollLaw(bool reset, const RollInput& in);

    // These answer with a pitch command.
    double PathAngleLaw(bool reset, double verticalSpeedCommand, double lagTime, const PathInput& in);
    double AltitudeCaptureLaw(
        bool reset, bool capturing, double targetAltitude, double altitude, const PathInput& in);
    double SpeedOnPitchLaw(bool reset, const SpeedInput& in, const PathInput& path);
    double AltitudeHoldLaw(bool reset, bool fine, double altitudeError, double pitch, double scheduleInput);

    // These answer with a bank command.
    double HeadingLaw(
        bool reset, TurnBetween headings, double bankLimit, GuidanceLaws::TurnDirection direction);
    double CourseLaw(bool arm, const CourseInput& in);

    static double TurnCompensation(double bank, double rollRate);
    static double PathAngle(double verticalSpeed, double speed);
    static double ZeroTerm() { return 0; }

    bool bypassRateLimiters = false;
    double elevatorLimit = 6.25, aileronLimit = 6.25, rollErrorLimit = 20, pitchCommandLimit = 35;
    double pathAngleRate = 0; // an output

    struct {
        RateLimiter commandLimiter;
        LeadLag rateShaping;
        LaggedDerivative errorRate;
        Fader engagement;
        FirstOrderLag elevatorLag;
        Table1D gainBySpeed;
        double gain = 6.0857, errorRateGain = 0.5601, pitchRateGain = 1.1131, turnGain = 1.5;
    } pitch;

    struct {
        LaggedRateLimiter targetLimiter;
        Derivative angleRate, errorRate;
        FirstOrderLag errorLag, fifthInputLag;
        LimitedIntegrator integrator;
        double proportionalGain = 0.40557, integralGain = 0.26133, fifthInputGain = 0;
        double holdGain = 2, holdRateGain = 4;
        double proportionalError = 0, targetAngle = 0, integralError = 0;
    } path;

    struct {
        Table1D gainByError;
        bool latch = false;
        double accelerationFactor = 0.03; // in g
        double gain = 0.9;
        double lagTime = 1.1, capturingLagTime = 1.1;
    } capture;

    struct {
        Derivative errorRate, accelerationRate;
        double previousError = 0, verticalSpeedCommand = 0, commandLimit = 6000;
        double windowHalfWidth = 4, windowCentreGain = 4;
        double errorGain = -0.3, errorRateGain = -4.5, accelerationGain = 0;
        double lagTime = 4.2101;
    } speed;

    struct {
        PidController control;
        Table1D gainSchedule;
        double fineLimit = 10;
        bool latch = false; // the error counts as 0 until it has been small
        double latchRelease = 0.2, previousError = 0;
    } hold;

    struct {
        RateLimiter commandLimiter;
        Derivative errorRate;
        Fader engagement;
        double errorGain = 2, errorRateGain = 3, outputGain = 0.67;
    } roll;

    PidController headingControl;
    bool courseLatch = false; // while it is set, no turn away from the course

private:
    double VerticalAcceleration(double speedError, double acceleration, double verticalSpeed);
};
