#include "kest/components/guidance/autopilotlaws.h"

#include "kest/components/guidance/guidancelaws.h"
#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"

#include <utility>

constexpr float pathRateLimit = 2; // degrees a second
constexpr float engagementRate = 4; // fades in within a quarter of a second

void AutopilotLaws::Init(double dt)
{
    *this = {};
    pitch.commandLimiter.InitPerStep(2, dt);
    pitch.rateShaping.Init(dt, 0.25, 0.15);
    pitch.errorRate.Init(1, dt);
    pitch.engagement.Init(engagementRate, dt, Fader::fadeIn);
    pitch.elevatorLag.Init(0.05, dt);
    pitch.gainBySpeed = { { 0, 1 }, { 130, 1 }, { 200, 1 }, { 250, 1 }, { 340, 1 } };

    path.targetLimiter.Init(pathRateLimit, 4, dt);
    path.errorLag.Init(0.1, dt);
    path.fifthInputLag.Init(0.5, dt);
    path.integrator.Init(dt, -10, 25);
    capture.gainByError = { { 0, 0.25 }, { 90, 1 }, { 100, 1 } };

    // Proportional, integral and derivative gain, lower and upper limit.
    hold.control.Init(dt, -10, -0.05, -10, -10, 20);
    headingControl.Init(dt, 2, 0, 1.5, -0.5, 0.5);
    hold.gainSchedule = { { -1, 0.1 }, { 50, 0.1 }, { 150, 1.5 }, { 600, 2 }, { 1000, 2 }, { 1001, 2 } };

    roll.commandLimiter.Init(4, dt);
    roll.engagement.Init(engagementRate, dt, Fader::fadeIn);

    for (Derivative* rate :
        { &path.angleRate, &path.errorRate, &speed.errorRate, &speed.accelerationRate, &roll.errorRate })
        rate->Init(dt);
}

// The input's rate of change. A reset answers 0, and the next rate counts from the given value.
static double RateOf(Derivative& derivative, double input, bool reset, double startFrom)
{
    if (!reset)
        return derivative.Update(input);
    derivative.SetPrevious(startFrom);
    return 0;
}

double AutopilotLaws::TurnCompensation(double bank, double rollRate)
{
    return (1 - Cos(bank + 1.5 * rollRate)) * 6.25;
}

double AutopilotLaws::PitchLaw(bool reset, const PitchInput& in)
{
    RateLimiter& limiter = pitch.commandLimiter;
    limiter.SetRatePerStep(4);
    double command = in.command;
    if (!bypassRateLimiters)
        command = reset ? limiter.SetOutput(in.pitch) : limiter.UpdatePerStep(command);

    if (reset)
        pitch.rateShaping.Reset(in.pitchRate);
    const double rate = reset ? 0 : pitch.rateShaping.Update(in.pitchRate);
    const double expected = in.pitch + rate * pitch.pitchRateGain;
    const double error
        = (expected - command - TurnCompensation(in.bank, in.rollRate) * pitch.turnGain) * pitch.gain;
    const double errorRate = reset ? pitch.errorRate.Reset(error) : pitch.errorRate.Update(error);
    const double wanted = (error + errorRate * pitch.errorRateGain) * pitch.gainBySpeed.Lookup(in.speed);
    const double elevator = reset ? pitch.elevatorLag.SetOutput(0) : pitch.elevatorLag.Update(wanted);

    pitch.engagement.SetActive(in.engage && !in.inhibit);
    return pitch.engagement.Apply(Limited(elevator, elevatorLimit));
}

double AutopilotLaws::PathAngle(double verticalSpeed, double speed)
{
    return speed > 0 ? asin(Limited(verticalSpeed * knotsPerFootPerMinute / speed, 1)) * degreesPerRadian : 0;
}

double AutopilotLaws::PathAngleLaw(
    bool reset, double verticalSpeedCommand, double lagTime, const PathInput& in)
{
    path.targetLimiter.SetParameters(pathRateLimit, lagTime);
    const double angle = PathAngle(in.verticalSpeed, in.speed);
    path.targetAngle = reset ? path.targetLimiter.Reset(angle)
                             : path.targetLimiter.Update(PathAngle(verticalSpeedCommand, in.speed));
    pathAngleRate = RateOf(path.angleRate, angle, reset, angle);

    const double error = path.targetAngle - angle;
    path.proportionalError = error * path.proportionalGain;
    path.integralError = error * path.integralGain;
    const double proportional = reset ? path.errorLag.SetOutput(path.proportionalError)
                                      : path.errorLag.Update(path.proportionalError);
    const double fifth = path.fifthInputLag.Update(in.fifthInput) * path.fifthInputGain;
    const double integral = reset ? path.integrator.SetValue(in.pitch - path.targetAngle)
                                  : path.integrator.Update(ZeroTerm() + path.integralError - fifth);
    const double rate = RateOf(path.errorRate, proportional, reset, proportional);

    const double command = in.hold ? in.pitch + proportional * path.holdGain + rate * path.holdRateGain
                                   : proportional + path.targetAngle + integral;
    return Limited(command, pitchCommandLimit);
}

double AutopilotLaws::AltitudeCaptureLaw(
    bool reset, bool capturing, double targetAltitude, double altitude, const PathInput& in)
{
    constexpr double gravity = 32.2; // feet a second squared
    const double error = targetAltitude - altitude;
    // The rate from which an even deceleration ends at the altitude.
    const double rate
        = std::copysign(sqrt(std::abs(error * 2 * gravity * capture.accelerationFactor)) * 60, error);
    if (!capturing)
        return PathAngleLaw(reset, rate, capture.lagTime, in);

    const double scheduled = rate * capture.gainByError.Lookup(std::abs(error));
    const bool isOnTheWay = std::abs(in.verticalSpeed) > 100 || std::abs(rate) > 300;
    const bool hasArrived = std::exchange(capture.latch, isOnTheWay) && !isOnTheWay;
    const double command = PathAngleLaw(
        reset || hasArrived, scheduled * (isOnTheWay ? 0.5 : capture.gain), capture.capturingLagTime, in);
    if (std::abs(scheduled) < 50)
        pathAngleRate = 0;
    return command;
}

double AutopilotLaws::SpeedOnPitchLaw(bool reset, const SpeedInput& in, const PathInput& pathInput)
{
    const double airspeed = in.speed < 3 ? CasFromMach(in.speed, in.altitude, in.isaDeviation) : in.speed;
    const double error = airspeed - in.targetSpeed;
    if (std::abs(error - std::exchange(speed.previousError, error)) > 10)
        reset = true;
    double& command = speed.verticalSpeedCommand;
    if (reset) {
        command = pathInput.verticalSpeed;
        speed.errorRate.SetPrevious(error);
        speed.accelerationRate.SetPrevious(in.acceleration);
    } else {
        const double change
            = VerticalAcceleration(error, in.acceleration, pathInput.verticalSpeed) * 60 * in.dt;
        command = Limited(command + change, speed.commandLimit);
    }
    return PathAngleLaw(reset, command, speed.lagTime, pathInput);
}

double AutopilotLaws::VerticalAcceleration(double speedError, double acceleration, double verticalSpeed)
{
    const double jerk = speed.accelerationRate.Update(acceleration);
    const bool descends = verticalSpeed < -500 && speedError > 1;
    const bool dives = verticalSpeed < -1000 && speedError > 1;
    speed.windowCentreGain = descends ? 20 : 4;
    if (descends)
        speed.accelerationGain = 1200;
    if ((std::abs(jerk) < 0.001 || std::abs(verticalSpeed) > 3750) && !dives)
        speed.accelerationGain = 0;

    const double errorRate = speed.errorRate.Update(speedError);
    const double centre = jerk * speed.windowCentreGain;
    const double wanted = Within(
        speedError * speed.errorGain + errorRate * speed.errorRateGain + jerk * speed.accelerationGain,
        centre - speed.windowHalfWidth, centre + speed.windowHalfWidth);
    // An error that shrinks quickly by itself is left alone.
    const bool isShrinking = (speedError > 0 && errorRate < -0.5 && wanted < 0)
        || (speedError < 0 && errorRate > 0.5 && wanted > 0);
    return std::abs(jerk) < 0.01 && isShrinking ? 0 : wanted;
}

double AutopilotLaws::AltitudeHoldLaw(
    bool reset, bool fine, double error, double presentPitch, double scheduleInput)
{
    if (std::abs(error - std::exchange(hold.previousError, error)) > (fine ? 0.5 : 10))
        reset = true;
    if (std::abs(error) < hold.latchRelease)
        hold.latch = false;
    if (hold.latch)
        error = 0;
    pathAngleRate = 0;
    if (reset) {
        hold.latch = true;
        return Limited(hold.control.Reset(presentPitch), pitchCommandLimit);
    }
    if (fine) {
        hold.control.SetLimits(-hold.fineLimit, hold.fineLimit);
        error *= scheduleInput > 0 ? hold.gainSchedule.Lookup(scheduleInput) : 0.5;
    } else {
        hold.control.SetLimits(-10, 20);
        error = Limited(error, 300);
    }
    return Limited(hold.control.Update(error), pitchCommandLimit);
}

double AutopilotLaws::RollLaw(bool reset, const RollInput& in)
{
    double command = Limited(in.command, in.bankLimit);
    if (!bypassRateLimiters)
        command = reset ? roll.commandLimiter.Reset(in.bank) : roll.commandLimiter.Update(command);
    const double error = command - in.bank;
    const double errorRate = RateOf(roll.errorRate, error, reset, in.bank);
    const double wantedRate
        = Limited(error * roll.errorGain + errorRate * roll.errorRateGain, rollErrorLimit);

    roll.engagement.SetActive(in.engage && !in.inhibit);
    return Limited(roll.engagement.Apply((wantedRate - in.rollRate) * roll.outputGain), aileronLimit);
}

double AutopilotLaws::HeadingLaw(
    bool reset, TurnBetween headings, double bankLimit, GuidanceLaws::TurnDirection direction)
{
    if (headings.wanted < 0 || headings.present < 0)
        return 0;
    const double error = Limited(ShortWay(headings.wanted - headings.present), 30);
    double bank = reset ? headingControl.Reset(error) : headingControl.Update(error);
    if (direction == GuidanceLaws::leftOnly)
        bank = -std::abs(bank);
    if (direction == GuidanceLaws::rightOnly)
        bank = std::abs(bank);
    return Limited(bank, bankLimit);
}

double AutopilotLaws::CourseLaw(bool arm, const CourseInput& in)
{
    const CourseBank command(
        WrapTurn(in.courses.wanted - in.courses.present), in.deviation, in.distance, in.speed, in.bankLimit);
    if (arm && in.latchRequest)
        courseLatch = true;
    courseLatch = courseLatch && std::abs(command.offTrack) >= 0.1 && command.TurnsAway();
    return courseLatch ? 0 : command.bank;
}
