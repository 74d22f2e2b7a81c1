#include "kest/models/aero/csaero.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/snap.h"
#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"
#include "kest/generic/include/within.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/models/aero/diagnostics.h"
#include "kest/models/aero/perf.h"
#include "kest/models/aero/wind.h"
#include "kest/navdb/magvar.h"

#include <algorithm>
#include <cmath>
#include <utility>

constexpr double rotationSpeed = AeroOutput().rotationSpeed, highestBank = AeroOutput::highestBank;
constexpr double highestPitch = 60, takeoffPitch = 15;
constexpr double gPerKnotPerSecond = 0.052454201996720004;

void CSAERO::PreRun()
{
    const EnvOutput& env = *SharedData.GSENV;
    const IOSInterface& ios = *SharedData.GIOS;
    const ControlHeadBlock& control = *SharedData.GSHWCONTROL;
    in.onGround = env.onGround;
    in.touchdown = env.touchdown;
    in.grossWeight = env.grossWeight;
    in.altitude = env.altitude;
    in.magneticVariation = env.magneticVariation;
    in.windSpeed = env.windSpeed;
    in.windDirection = env.windDirection;
    in.theta = env.theta;

    in.frozen = ios.flightFreeze || ios.totalFreeze;
    in.isaDeviation = ios.oatDeviationRounded;
    in.reposition = ios.reposition;
    in.repositionHeading = ios.repositionHeading;
    in.repositionCas = ios.repositionSpeed;
    in.takingOff = ios.takeoffStarted;
    in.brakes = !ios.readyForTakeoff && !ios.takeoffStarted;
    in.snapshotRestored = SharedData.GSNAP->restoreDone;

    in.verticalSpeed = control.verticalSpeedCommand;
    in.turnRate = control.turnRateCommand;
    in.fuelFlow = control.fuelFlowCommand;
    if (in.reposition)
        ReadTarget();

    if (*SharedData.GRTX)
        ReadOptions();
}

// In the frame of a reposition the environment still publishes the old place. Speeds and a heading worked out
// from that would stay for as long as the flight is frozen.
void CSAERO::ReadTarget()
{
    const IOSInterface& ios = *SharedData.GIOS;
    const EnvOutput& env = *SharedData.GSENV;
    if (ios.repositionLatitude != noValue || ios.repositionLongitude != noValue) {
        in.magneticVariation
            = NDBmagVar(ios.repositionLatitude == noValue ? env.latitude : ios.repositionLatitude,
                ios.repositionLongitude == noValue ? env.longitude : ios.repositionLongitude);
    }
    if (ios.repositionAltitude != noAltitude) {
        in.altitude = ios.repositionAltitude;
        in.onGround = false;
        AtmosphereRatios(in.altitude, in.isaDeviation, nullptr, &in.theta, nullptr, nullptr, 100);
        const Wind wind = WindAtAltitude(ios, in.altitude);
        in.windSpeed = wind.speed;
        in.windDirection = wind.direction;
    }
    if ((in.repositionCas == noValue ? published.cas : in.repositionCas) < 1)
        in.onGround = true;
}

void CSAERO::ReadOptions()
{
    const Options standard;
    options = standard;
    ReadDoubles(OptionsDat,
        {
            { "A/C DEFAULTS", "DEFAULT_HDG", options.heading },
            { "A/C DEFAULTS", "DEFAULT_MAGVAR", options.magneticVariation },
            { "AERO", "ROLL_RATE", options.rollRate },
            { "AERO", "ROLL_GAIN", options.rollGain },
            { "AERO", "PITCH_RATE", options.pitchRate },
            { "AERO", "PITCH_GAIN", options.pitchGain },
            { "AERO", "GEAR_DG", options.gearDrag },
            { "AERO", "FLAP_DG", options.flapDrag },
            { "AERO", "SPLR_DG", options.spoilerDrag },
            { "AERO", "AOG_CAS_DECEL", options.groundDeceleration },
            { "AERO", "MAX_CAS_ACCEL", options.maxAcceleration },
            { "AERO", "MAX_CAS", options.maxCas },
            { "AERO", "MAX_PITCH", options.maxPitch },
            { "AERO", "ONGNDACCELGAIN", options.takeoffRollGain },
        });

    // An aircraft that can't roll or pitch is a mistake in the file.
    if (options.rollRate <= 0.001)
        options.rollRate = standard.rollRate;
    if (options.rollGain <= 0.001)
        options.rollGain = standard.rollGain;
    if (options.pitchRate <= 0.001)
        options.pitchRate = standard.pitchRate;
    if (options.pitchGain <= 0.001)
        options.pitchGain = standard.pitchGain;
    if (options.takeoffRollGain < 0.1)
        options.takeoffRollGain = 400; // what 0 means in users' files; a missing line means the default
}

bool CSAERO::Run(RtxMode mode, double step)
{
    dt = step;
    if (mode == RtxMode::Initialise)
        Init();
    if (mode == RtxMode::Step)
        Step();
    return true;
}

void CSAERO::Init()
{
    published = {};
    touchdownLock = false;
    driftLimiter.InitPerStep(5, dt);
    headwind = 0;
    previousCas = previousNorth = previousEast = previousVerticalSpeed = 0;
    published.trueHeading = NormalizeCourse(options.heading + options.magneticVariation);
    UpdateDirections(0);
    previousTrack = previousHeading = published.trueHeading;
}

void CSAERO::Step()
{
    if (std::exchange(fuelFlowDiagnosticRequested, false))
        PerfFuelFlowDiagnostic();
    if (std::exchange(climbDiagnosticRequested, false))
        PerfClimbDiagnostic();

    published.gearDragIncrement = in.gear * options.gearDrag;
    published.flapDragIncrement = in.flap * options.flapDrag;
    published.spoilerDragIncrement = in.spoiler * options.spoilerDrag;
    published.dragFactor
        = 1 + published.gearDragIncrement + published.flapDragIncrement + published.spoilerDragIncrement;
    published.stopped = false;

    if (in.reposition) {
        Reposition();
    } else {
        LateralStep();
        if (!in.frozen) {
            VerticalSpeedStep();
            SpeedStep();
            PitchStep();
        } else {
            UpdateSpeeds(); // the instructor changes the air meanwhile, and the drift follows it
        }
    }
    ComputeAccelerations();
    KeepAsPrevious();
}

void CSAERO::Reposition()
{
    if (in.repositionHeading != noValue)
        published.trueHeading = NormalizeCourse(in.repositionHeading + in.magneticVariation);
    if (in.repositionCas != noValue)
        published.cas = in.repositionCas;
    if (in.repositionCas == 0)
        published.verticalSpeed = published.pitch = published.bank = published.flightPathAngle = 0;
    UpdateHeadwind();
    UpdateSpeeds();
    UpdateDirections(driftLimiter.SetOutput(DriftAngle()));
}

void CSAERO::UpdateHeadwind()
{
    headwind = in.onGround ? 0 : WindComponent(in.windSpeed, in.windDirection, published.trueHeading);
    if (headwind == noValue)
        headwind = 0;
}

// How far the wind turns the track away from the heading.
double CSAERO::DriftAngle() const
{
    if (in.onGround)
        return 0;
    double air = Cos(published.flightPathAngle) * published.tas, ground = published.groundSpeed;
    if (air == 0 || ground == 0)
        return 0;
    double cosine = (air * air + ground * ground - in.windSpeed * in.windSpeed) / (2 * air * ground);
    double drift = acos(Limited(cosine, 0.999999999999)) * degreesPerRadian;
    return WrapTurn(in.windDirection - published.trueHeading) >= 0 ? -drift : drift;
}

void CSAERO::UpdateDirections(double drift)
{
    published.trueTrack = NormalizeCourse(published.trueHeading + drift);
    published.magneticHeading = NormalizeCourse(published.trueHeading - in.magneticVariation);
    published.magneticTrack = NormalizeCourse(published.trueTrack - in.magneticVariation);
}

void CSAERO::LateralStep()
{
    UpdateHeadwind();
    double drift = DriftAngle();
    drift = in.snapshotRestored ? driftLimiter.SetOutput(drift) : driftLimiter.UpdatePerStep(drift);
    if (!in.frozen) {
        double tas = published.tas;
        double command = std::abs(in.turnRate) < 0.001 ? 0 : in.turnRate;
        double radius = command == 0 ? 0 : tas * degreesPerRadian * hoursPerSecond / command;
        double bank = radius == 0 ? 0 : atan(tas * tas / (radius * turnConstant)) * degreesPerRadian;
        published.turnRadius = radius;
        published.rollRate = Limited((bank - published.bank) * options.rollGain, options.rollRate);
        published.bank = in.onGround ? 0 : Limited(published.bank + published.rollRate * dt, highestBank);
        if (tas > 1) {
            double turnRate = tan(published.bank * radiansPerDegree) * turnConstant * degreesPerRadian
                * hoursPerSecond / tas;
            published.trueHeading = NormalizeCourse(published.trueHeading + turnRate * dt);
        }
    }
    UpdateDirections(drift);
}

void CSAERO::VerticalSpeedStep()
{
    double target = in.verticalSpeed;
    if (in.onGround)
        target = published.cas < rotationSpeed ? 0 : std::max(target, 0.0);
    double difference = target - published.verticalSpeed;
    if (std::abs(difference) < 50)
        published.verticalSpeed = target;
    else
        published.verticalSpeed += Limited(difference, 500) * dt;
    if (std::abs(published.verticalSpeed) < 0.0001)
        published.verticalSpeed = 0;

    if (in.touchdown && !in.takingOff)
        touchdownLock = true;
    if (published.cas < 0.1)
        touchdownLock = false;
    if (touchdownLock)
        published.verticalSpeed = std::min(published.verticalSpeed, 0.0);
}

// Of the airspeed, in kt/s.
double CSAERO::Acceleration() const
{
    double cas = published.cas, drag = published.dragFactor;
    auto performance = [&] {
        return PerfSpeedRate(published.verticalSpeed, in.fuelFlow, in.altitude, in.grossWeight, cas, drag);
    };
    if (!in.onGround && in.fuelFlow > 10)
        return performance();
    if (!in.onGround) { // gliding
        double target = PerfCasForFuelFlow(
            published.verticalSpeed, in.fuelFlow, in.altitude, in.grossWeight, in.isaDeviation);
        double slowing = drag > 1.01 ? 2 * drag : 1;
        return Within(
            target / drag - cas, -options.maxAcceleration * slowing, options.maxAcceleration / slowing);
    }
    if (in.fuelFlow <= 0 || in.brakes)
        return cas <= 0 ? 0 : -options.groundDeceleration;
    if (cas >= rotationSpeed - 5)
        return std::clamp(performance(), 0.0, 7.0);
    return std::clamp(options.takeoffRollGain / (rotationSpeed - cas + 1), 2.0, 7.0);
}

void CSAERO::SpeedStep()
{
    double cas = published.cas + Acceleration() * dt;
    published.casRate = dt > 0 ? (cas - previousCas) / dt : 0;
    if (std::abs(published.casRate) < 0.001)
        published.casRate = 0;
    published.cas = Within(cas, 0.0, options.maxCas);
    published.stopped = previousCas > 1 && published.cas <= 1;
    UpdateSpeeds();
}

// All that follows from the airspeed.
void CSAERO::UpdateSpeeds()
{
    published.mach = MachFromCas(published.cas, in.altitude, in.isaDeviation);
    published.tas = sqrt(in.theta) * published.mach * soundSpeed;
    published.groundSpeed = Cos(published.flightPathAngle) * published.tas;
    if (!in.onGround && published.cas > 0)
        published.groundSpeed -= headwind;
}

void CSAERO::PitchStep()
{
    published.flightPathAngle = Cos(published.bank) * ClimbAngle(published.verticalSpeed, published.tas);
    published.angleOfAttack = in.onGround ? 0
                                          : PerfAngleOfAttack(in.altitude, in.flap, in.grossWeight,
                                              published.tas, published.flightPathAngle, in.isaDeviation);
    double command = published.angleOfAttack + published.flightPathAngle;
    if (in.takingOff && !in.onGround)
        command = std::min(command, takeoffPitch);
    published.pitchRate = Limited((command - published.pitch) * options.pitchGain, options.pitchRate);
    published.pitch = Within(published.pitch + published.pitchRate * dt, -options.maxPitch, highestPitch);
}

// For the next frame's rates of change.
void CSAERO::KeepAsPrevious()
{
    previousCas = published.cas;
    previousNorth = published.northGroundSpeed;
    previousEast = published.eastGroundSpeed;
    previousVerticalSpeed = published.verticalSpeed;
    previousTrack = published.trueTrack;
    previousHeading = published.trueHeading;
}

void CSAERO::ComputeAccelerations()
{
    AeroOutput& out = published;
    out.northGroundSpeed = Cos(out.trueTrack) * out.groundSpeed;
    out.eastGroundSpeed = Sin(out.trueTrack) * out.groundSpeed;
    out.verticalSpeedKt = out.verticalSpeed * knotsPerFootPerMinute;

    // A jump to another place is no acceleration.
    double perSecond = in.reposition || dt <= 0 ? 0 : 1 / dt;
    out.northAcceleration = (out.northGroundSpeed - previousNorth) * perSecond * gPerKnotPerSecond;
    out.eastAcceleration = (out.eastGroundSpeed - previousEast) * perSecond * gPerKnotPerSecond;
    out.verticalAcceleration
        = (out.verticalSpeed - previousVerticalSpeed) * perSecond * knotsPerFootPerMinute * gPerKnotPerSecond;
    out.trackRate = (out.trueTrack - previousTrack) * perSecond;
    out.headingRate = (out.trueHeading - previousHeading) * perSecond;

    double sinPitch = Sin(out.pitch), cosPitch = Cos(out.pitch);
    double sinBank = Sin(out.bank), cosBank = Cos(out.bank);
    double sinDrift = Sin(out.trueTrack - out.trueHeading), cosDrift = Cos(out.trueTrack - out.trueHeading);
    double vertical = out.verticalAcceleration;
    out.pathAcceleration = (out.cas > 0.1 ? out.tas / out.cas : 1) * out.casRate * gPerKnotPerSecond;

    out.longitudinalLoad = sinPitch * (vertical - 1) + out.pathAcceleration;
    out.lateralLoad = cosPitch * sinBank * (vertical + 1);
    out.normalLoad = cosBank * cosPitch * vertical;
    out.bankLateral = sinBank * vertical;
    out.bankNormal = cosBank * vertical;
    out.pitchResolvedLongitudinal = cosPitch * out.longitudinalLoad + sinPitch * out.normalLoad;
    out.bankResolvedLateral = cosBank * out.lateralLoad + sinBank * out.normalLoad;
    out.driftResolvedLongitudinal
        = cosDrift * out.pitchResolvedLongitudinal + sinDrift * out.bankResolvedLateral;
    out.driftResolvedLateral = sinDrift * out.pitchResolvedLongitudinal + cosDrift * out.bankResolvedLateral;
    double pathAngle = atan2(out.verticalSpeedKt, out.groundSpeed);
    out.pathResolvedLongitudinal = cos(pathAngle) * out.driftResolvedLongitudinal;
    out.pathResolvedLateral = out.driftResolvedLateral;
}

void CSAERO::Snap(SnapFields& fields)
{
    AeroOutput& out = published;
    fields(out.stopped, out.longitudinalLoad, out.lateralLoad, out.normalLoad, out.pathResolvedLongitudinal,
        out.pitchResolvedLongitudinal, out.driftResolvedLongitudinal, out.angleOfAttack, out.bankLateral,
        out.pathAcceleration, out.bankNormal, out.cas, out.casRate, out.reserved1, out.pathResolvedLateral,
        out.bankResolvedLateral, out.driftResolvedLateral, out.dragFactor, out.flapDragIncrement,
        out.flightPathAngle, out.gearDragIncrement, out.groundSpeed, out.northGroundSpeed,
        out.northAcceleration, out.eastGroundSpeed, out.eastAcceleration, out.verticalSpeedKt,
        out.verticalAcceleration, out.magneticHeading, out.trueHeading, out.headingRate, out.mach, out.pitch,
        out.pitchRate, out.bank, out.rollRate, out.spoilerDragIncrement, out.rotationSpeed, out.tas,
        out.trackRate, out.magneticTrack, out.trueTrack, out.turnRadius, out.verticalSpeed, out.reserved2);
    fields(touchdownLock);
    fields.Unused(26 * sizeof(double));
    if (fields.Reading())
        KeepAsPrevious();
}
