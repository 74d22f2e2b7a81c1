#include "kest/components/guidance/guidancelaws.h"

#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"
#include "kest/components/nav/trackgeometry.h"
#include "kest/components/tables/table1d.h"
#include "kest/generic/include/within.h"

#include <algorithm>
#include <cmath>

constexpr double highestVerticalSpeed = 10000;

static double NoClimb(double, double, double, double, double, double) { return 0; }
decltype(GuidanceEngineSetting) GuidanceEngineSetting = NoClimb;

double ShortWay(double turn) { return turn == -180 ? turn : WrapTurn(turn); }

void GuidanceLaws::Init(double dt)
{
    *this = {};
    headingControl.Init(float(dt), 2, 0, 0.97f, -0.5f, 0.5f);
    // Without this the integrator would stay at its lower limit: half a degree beside each heading.
    headingControl.Reset(0);
}

double GuidanceLaws::TurnRateFromBank(double bank, double speed)
{
    if (bank == noValue)
        return noValue;
    if (bank == 0 || speed == 0)
        return 0;
    double radius = TurnRadius(bank, speed);
    if (std::abs(radius) < 0.0001)
        radius = std::copysign(0.0001, radius);
    return speed / 3600 / radius * degreesPerRadian;
}

double GuidanceLaws::HeadingSelectLaw(
    bool reset, TurnBetween headings, double speed, double bankLimit, TurnDirection direction)
{
    static const Table1D gains = { { 0, 0.4f }, { 150, 0.4f }, { 500, 2.2f }, { 600, 2.2f } };
    const double wanted = headings.wanted == noValue ? 0 : headings.wanted;
    const double error = headings.present == noValue ? 0 : ShortWay(wanted - headings.present);
    double bank
        = reset ? headingControl.Reset(0) : headingControl.Run(float(gains.Lookup(float(speed)) * error));
    if (headings.wanted != noValue && direction == rightOnly)
        bank = std::abs(bank);
    if (headings.wanted != noValue && direction == leftOnly)
        bank = -std::abs(bank);
    return TurnRateFromBank(Limited(bank, bankLimit), speed);
}

CourseBank::CourseBank(double courseError, double deviation, double distance, double speed, double bankLimit)
    : offTrack(Limited(-Sin(deviation) * distance, 0.0708 * speed))
    , turn(Sin(courseError) * speed * GuidanceLaws::courseErrorGain)
    , bank(Limited(turn + offTrack * GuidanceLaws::crossTrackGain, bankLimit))
{
}

double GuidanceLaws::CourseInterceptLaw(bool arm, TurnBetween courses, double deviation, double distance,
    double bankLimit, double speed, double turnRateSpeed, bool turnFirst)
{
    const double error = WrapTurn(courses.wanted - courses.present);
    const CourseBank command(error, deviation, distance, speed, bankLimit);
    if (arm)
        turnsFirst = turnFirst;
    turnsFirst = turnsFirst && command.TurnsAway() && std::abs(error) > 15;
    return TurnRateFromBank(turnsFirst ? 0 : command.bank, turnRateSpeed);
}

bool GuidanceLaws::CaptureTest(double course, double desiredCourse, double deviation,
    double previousDeviation, bool armed, bool mustConverge)
{
    const bool converges = std::abs(previousDeviation) > std::abs(deviation);
    const double turn = std::abs(WrapTurn(course - desiredCourse));
    return armed && (converges || !mustConverge) && std::abs(deviation) < captureGain * Sin(turn);
}

bool GuidanceLaws::TurnAnticipation(
    double course, double turnAngle, double distance, double bank, double speed, double nextCourse)
{
    const double turn = std::abs(turnAngle);
    if (turn <= 1 || turn >= 179)
        return true;
    if (speed < 0)
        speed = 180;
    const double radius = speed == 0 ? 0 : TurnRadius(std::max(bank, 10.0), speed);
    const double rollIn = std::min(bank - 2.5, 10.0) * rollInTimeFactor * speed / 10800 + 3 * speed / 3600;
    const double change = std::abs(course - nextCourse) - 90;
    return std::abs(distance) <= radius * Sin(change) + radius + std::abs(Cos(change)) * rollIn;
}

double GuidanceLaws::AltitudeCaptureLaw(
    bool hold, double targetAltitude, double altitude, double holdValue, double dt)
{
    const double error = targetAltitude - altitude, distance = std::abs(error);
    if (hold)
        return Limited(holdValue, highestVerticalSpeed);
    if (distance < 5)
        return 0;
    const double gain = distance < 10 && dt > 0.2 ? 0.5 : 1;
    return Limited(std::copysign(sqrt(distance * altitudeCaptureGain), error) * gain, highestVerticalSpeed);
}

double GuidanceLaws::SmoothTowards(bool reset, double target, double current, double dt)
{
    return reset ? current : current + (target - current) * smoothingGain * dt;
}

void GuidanceLaws::Atmosphere(
    double altitude, double isaDeviation, double* temperature, double* theta, double* delta, double* sigma)
{
    AtmosphereRatios(altitude, isaDeviation, temperature, theta, delta, sigma, 100);
}

static double VerticalSpeedOnPath(double angle, double altitude, double speed, double isaDeviation)
{
    double theta;
    GuidanceLaws::Atmosphere(altitude, isaDeviation, nullptr, &theta, nullptr, nullptr);
    const double mach = speed < 2 ? speed : MachFromCas(speed, altitude, isaDeviation);
    return Sin(angle) * sqrt(theta) * mach * soundSpeed / knotsPerFootPerMinute;
}

double GuidanceLaws::VerticalSpeedForPath(bool reset, double angle, double altitude, double speed,
    double resetValue, double angleOfAttack, double isaDeviation, double gain)
{
    if (reset)
        return filteredVerticalSpeed = resetValue;
    const double wanted = VerticalSpeedOnPath(angle - angleOfAttack, altitude, speed, isaDeviation);
    return filteredVerticalSpeed += (wanted - filteredVerticalSpeed) * gain;
}

double GuidanceLaws::PathVerticalSpeed(
    double altitude, double angle, double angleOfAttack, double speed, double isaDeviation, double fallback)
{
    if (altitude == noAltitude || speed < 0 || fallback == noValue)
        return fallback;
    return VerticalSpeedOnPath(angle - angleOfAttack, altitude, speed, isaDeviation);
}

// What the tables promise, corrected as long as the speed isn't right.
double GuidanceLaws::SpeedLaw(bool reset, const SpeedLawInput& in)
{
    if (reset || in.dt != in.previousDt)
        speedEstimate = speedResidual = speedCorrection = 0;
    const double target = in.targetSpeed <= 1
        ? CasFromMach(float(in.targetSpeed), float(in.altitude), float(in.isaDeviation))
        : in.targetSpeed;
    const double error = target - in.speed;

    const bool isCoarse = in.dt > 0.2;
    const double scale = isCoarse ? 0.1087 : 1, step = isCoarse ? in.dt : 0.1098;
    const double estimateGain = speedEstimateGain * scale, residualGain = speedResidualGain * scale;
    if (speedEstimate == 0)
        speedEstimate = error / estimateGain;
    speedResidual = error - estimateGain * speedEstimate;
    speedEstimate += step * speedResidual;
    const double rate = estimateGain * speedEstimate + residualGain * speedResidual;
    const double share = 1 - std::clamp(in.mach - 0.25, 0.001, 0.3);
    speedCorrection
        = Limited(speedCorrection - rate * speedCorrectionGain * share * speedIntegrationGain * step,
            speedCorrectionLimit);

    const double command = speedCorrection
        + GuidanceEngineSetting(in.altitude, in.weight, target, in.fuelFlow, in.dragFactor, in.isaDeviation);
    if (in.targetAltitude == noAltitude)
        return command;
    return in.altitude < in.targetAltitude ? std::clamp(command, 0.0, highestVerticalSpeed)
                                           : std::clamp(command, -highestVerticalSpeed, 0.0);
}

double GuidanceLaws::LimitedStep(
    bool reset, double error, double base, double upper, double lower, double step)
{
    return reset ? 0 : Within(base + Limited(-error * 10000, 200 * step), lower, upper);
}
