#include "kest/models/aero/laws.h"

#include "kest/components/guidance/guidancelaws.h"
#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"
#include "kest/components/nav/trackgeometry.h"
#include "kest/models/aero/perf.h"
#include "kest/models/aero/perfdata.h"

constexpr double highestVerticalSpeed = 10000;

static double filteredTurnRate, filteredVerticalSpeed;

static double Quotient(double dividend, double divisor) { return divisor == 0 ? 0 : dividend / divisor; }

static double ZeroBelow(double least, double value) { return std::abs(value) < least ? 0 : value; }

static double CasOf(double mach, double altitude, double isaDeviation = 0)
{
    return CasFromMach(float(mach), float(altitude), float(isaDeviation));
}

double LawSmoothTowards(bool active, double target, double current, double dt, double inactiveValue)
{
    return active ? GuidanceLaws::SmoothTowards(false, target, current, dt) : inactiveValue;
}

double LawAltitudeCapture(bool active, double targetAltitude, double altitude, double holdValue, double dt)
{
    return GuidanceLaws::AltitudeCaptureLaw(!active, targetAltitude, altitude, holdValue, dt);
}

// Never away from the target.
static double TowardsTarget(double verticalSpeed, double targetAltitude, double altitude)
{
    if (targetAltitude == noAltitude)
        return verticalSpeed;
    return Within(verticalSpeed, 0, altitude < targetAltitude ? highestVerticalSpeed : -highestVerticalSpeed);
}

double LawClimbRateForSpeed(bool active, double speed, double targetAltitude, const LawFlight& flight)
{
    if (!active)
        return 0;
    const double rate = PerfEngineSetting(
        flight.altitude, flight.weight, speed, flight.fuelFlow, flight.dragFactor, flight.isaDeviation);
    return TowardsTarget(rate, targetAltitude, flight.altitude);
}

// One step of the filter on a speed error; answers with the change that this asks of the correction.
static double CorrectionStep(LawState& state, double error, double mach, double gainScale, double step)
{
    const double g1 = state.proportionalGain * gainScale, g2 = state.integralGain * gainScale;
    if (state.integrator == 0)
        state.integrator = Quotient(error, g1);
    state.errorTerm = error - g1 * state.integrator;
    state.integrator += step * state.errorTerm;
    const double rate = g2 * state.errorTerm + g1 * state.integrator;
    const double share = (1 - std::clamp(mach - 0.25, 0.001, 0.3)) * (std::abs(error) >= 5 ? 1 : 0.5);
    return rate * state.outputGain * share * state.correctionGain * step;
}

double LawSpeedOnVerticalSpeed(
    bool reset, double speed, double targetAltitude, LawState& state, const LawFlight& flight)
{
    if (reset || flight.dt != flight.previousDt)
        state.integrator = state.errorTerm = 0;
    if (speed <= 1)
        speed = CasOf(speed, flight.altitude);
    const bool isCoarse = flight.dt > 0.2;
    const double change = CorrectionStep(
        state, speed - flight.cas, flight.mach, isCoarse ? 0.1087 : 1, isCoarse ? flight.dt : 0.10098);
    state.correction = Limited(state.correction - change, state.correctionLimit);
    const double rate
        = PerfEngineSetting(flight.altitude, flight.weight, speed, flight.fuelFlow, flight.dragFactor, 0);
    return TowardsTarget(rate + state.correction, targetAltitude, flight.altitude);
}

static double VerticalSpeedOnPath(double altitude, double angle, double speed, double isaDeviation)
{
    double theta;
    AtmosphereRatios(altitude, isaDeviation, nullptr, &theta, nullptr, nullptr);
    const double mach = speed < 2 ? speed : MachFromCas(speed, altitude, isaDeviation);
    return Sin(angle) * sqrt(theta) * mach * soundSpeed / knotsPerFootPerMinute;
}

double LawVerticalSpeedForPath(bool active, double altitude, double a, double b, double speed,
    double isaDeviation, double gain, double resetValue)
{
    if (!active)
        return filteredVerticalSpeed = resetValue;
    const double wanted = VerticalSpeedOnPath(altitude, a - b, speed, isaDeviation);
    return filteredVerticalSpeed += (wanted - filteredVerticalSpeed) * gain;
}

double LawVerticalSpeedForPathNow(
    bool active, double altitude, double a, double b, double speed, double isaDeviation, double holdValue)
{
    return active && speed != noData ? VerticalSpeedOnPath(altitude, a - b, speed, isaDeviation) : holdValue;
}

double LawFlightPathAngle(double verticalSpeed, double bank, double tas)
{
    const double sine = tas > 0 ? verticalSpeed * knotsPerFootPerMinute / tas : 0;
    return Cos(bank) * asin(Limited(sine, 0.999999999999)) * degreesPerRadian;
}

double LawVerticalSpeedForAngle(double angle, double bank, double tas)
{
    return std::abs(bank) == 90 ? 0 : tas * Sin(angle / Cos(bank)) / knotsPerFootPerMinute;
}

double LawHeadingTurnRate(int mode, double wantedHeading, double bankLimit, double direction,
    double rateLimit, double dt, double firstPresent, double secondPresent, double speed)
{
    if (mode == 0)
        filteredTurnRate = 0;
    if (mode != 1 && mode != 2)
        return filteredTurnRate;
    const double error = ShortWay(wantedHeading - (mode == 1 ? firstPresent : secondPresent));
    double command = std::abs(error) < 1 ? error * 0.3 : 0;
    if (std::abs(error) >= 1 && bankLimit != 0 && speed != 0) {
        const double radius = TurnRadius(bankLimit, speed);
        if (radius == 0)
            return 0;
        const double way = direction != 0 ? std::trunc(direction) : error < 0 ? -1 : 1;
        command = way * degreesPerRadian * speed * hoursPerSecond / radius;
    }
    const double change = (Limited(command, rateLimit) - filteredTurnRate) * 0.3 * dt;
    return filteredTurnRate = ZeroBelow(0.0001, filteredTurnRate + change);
}

double LawCourseCapture(bool active, double offsetAngle, double course, double distance, double speed,
    double previousCommand, double dt, double track)
{
    if (!active)
        return previousCommand;
    const double aside = ZeroBelow(0.00001, Sin(-offsetAngle) * distance);
    const double desired = NormalizeCourse(course - Limited(20 * aside, 45));
    const double fastest = speed * 0.066667;
    const double rate = Limited(ShortWay(desired - track) * fastest * 0.1, fastest);
    return previousCommand + (rate - previousCommand) * 0.3 * dt;
}

double LawCourseIntercept(
    double desiredCourse, double bearing, double distance, double track, double groundSpeed, double tas)
{
    const double angle = std::abs(bearing) < 90 ? -bearing : bearing + 180;
    const double aside = Limited(Sin(angle) * distance, 0.00708 * groundSpeed);
    const double bank = Limited(Sin(desiredCourse - track) * groundSpeed * 0.28 + 17 * aside, 25);
    if (bank == 0 || tas == 0)
        return 0;
    return ZeroBelow(0.0001, Limited(tas * degreesPerRadian * hoursPerSecond / TurnRadius(bank, tas), 10));
}

double LawFuelFlowForN1(double n1, double altitude, double, double)
{
    return double(LFIgetx(PerfData.epr_ff, float(n1), float(altitude))) * PerfData.engineCount;
}

double LawFuelFlowForSpeed(int mode, double speed, double altitude, double isaDeviation, double factor,
    double verticalSpeed, double weight)
{
    const double cas = mode == 2 ? CasOf(speed, altitude, isaDeviation) : speed;
    return PerfFuelFlow(cas * factor, altitude, verticalSpeed, weight, isaDeviation);
}

void LawAutothrottle(
    const LawThrottleTargets& targets, LawState& state, const LawFlight& flight, double* n1, double* fuelFlow)
{
    auto knots = [&](double speed) { return speed < 3 ? CasOf(speed, flight.altitude) : speed; };
    const double target = knots(targets.speed);
    if (std::abs(target - knots(targets.currentTarget)) >= 1 || flight.dt != flight.previousDt)
        state.initialised = false;
    if (!state.initialised)
        state.integrator = state.proportionalGain > 0 ? (target - flight.cas) / state.proportionalGain : 0;
    state.initialised = true;

    const float change
        = float(CorrectionStep(state, target - targets.currentSpeed, flight.mach, 1, flight.dt));
    state.correction = Within(state.correction + change, -state.correctionLimit, 0.5 * state.correctionLimit);

    const double toGo = std::abs(targets.altitude - flight.altitude);
    state.verticalSpeedFactor = toGo < 10 ? 0
        : toGo < 50                       ? state.nearFactor
        : toGo < 700                      ? state.approachFactor
                                          : 1;
    state.verticalSpeedTerm = flight.verticalSpeed * state.verticalSpeedFactor;

    const double steadyFlow
        = PerfFuelFlow(target, flight.altitude, state.verticalSpeedTerm, flight.weight, 0);
    const double steadyN1
        = LFIgety(PerfData.epr_ff, float(Quotient(steadyFlow, PerfData.engineCount)), float(flight.altitude));
    *n1 = std::min(steadyN1 + state.correction, targets.n1Limit);
    *fuelFlow = LawFuelFlowForN1(*n1, flight.altitude, flight.mach, 0);
}
