#include "kest/models/aero/csenv.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/components/tables/table1d.h"
#include "kest/generic/include/within.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/models/aero/perfdata.h"
#include "kest/models/aero/wind.h"
#include "kest/navdb/magvar.h"
#include "kest/navdb/nearest.h"

#include <algorithm>
#include <cmath>

constexpr double ceiling = 50000; // ft

void CSENV::PreRun()
{
    if (*SharedData.GRTX)
        ReadOptions();

    const IOSInterface& ios = *SharedData.GIOS;
    in.isaDeviation = ios.oatDeviationRounded;
    in.qnhOffset = (std::round(ios.pressureInHg * 100) / 100 - 29.92) * 3.39;
    bool frozen = ios.totalFreeze || ios.flightFreeze;
    in.positionFrozen = frozen || ios.positionFreeze;
    in.altitudeFrozen = frozen || ios.altitudeFreeze;
    in.grossWeight = { ios.grossWeightSet, ios.grossWeight };
    in.zeroFuelWeight = { ios.zeroFuelWeightSet, ios.zeroFuelWeight };
    in.fuelWeight = { ios.fuelWeightSet, ios.fuelWeight };
    in.runwayElevation = ios.runwayElevation;
    in.runwayLatitude = ios.runwayLatitude;
    in.runwayLongitude = ios.runwayLongitude;
    ReadReposition();

    const AeroOutput& aero = *SharedData.GSAERO;
    in.groundSpeed = aero.groundSpeed;
    in.mach = aero.mach;
    in.rollRate = aero.rollRate;
    in.trueTrack = aero.trueTrack;
    in.trueHeading = aero.trueHeading;
    in.verticalSpeed = aero.verticalSpeed;
    in.cas = aero.cas;
    in.tas = aero.tas;
    FindNearestAirport();
}

// The control head's reposition overrides the instructor's.
void CSENV::ReadReposition()
{
    const IOSInterface& ios = *SharedData.GIOS;
    const ControlHeadBlock& control = *SharedData.GSHWCONTROL;
    in.reposition = ios.reposition;
    in.newLatitude = ios.repositionLatitude;
    in.newLongitude = ios.repositionLongitude;
    in.newAltitude = ios.repositionAltitude;
    in.newCas = ios.repositionSpeed;
    if (control.repositionLatitude == noValue || control.repositionLongitude == noValue)
        return;
    in.reposition = true;
    in.newLatitude = control.repositionLatitude;
    in.newLongitude = control.repositionLongitude;
    in.newAltitude = control.repositionAltitude;
    in.newCas = control.repositionAirspeed;
}

void CSENV::FindNearestAirport()
{
    const NdbAirport* nearest = NDBnearestAirport(published.latitude, published.longitude);
    in.airportElevation = nearest && nearest->elevation != noValue ? nearest->elevation : noAltitude;
}

static void ReadAircraftParameters()
{
    static constexpr struct {
        const char* key;
        double PerfDataRecord::*field;
        double standard;
    } parameters[] = {
        { "AOG_CAS_DECEL", &PerfDataRecord::groundDeceleration, 8 },
        { "MAX_CAS_ACCEL", &PerfDataRecord::maxAcceleration, 1.5 },
        { "MAX_CAS_DECEL", &PerfDataRecord::maxDeceleration, 1.5 },
        { "MAX_ACT_CAS", &PerfDataRecord::maxCas, 400 },
        { "CEIL_ALT", &PerfDataRecord::ceiling, 50000 },
        { "MAX_PITCH", &PerfDataRecord::maxPitch, 35 },
        { "MAX_N1", &PerfDataRecord::maxN1, 117.5 },
        { "IDLE_N1", &PerfDataRecord::idleN1, 22.5 },
        { "FF_OFFSET", &PerfDataRecord::fuelFlowOffset, 1 },
        { "FF_GAIN", &PerfDataRecord::fuelFlowGain, 3e-6 },
        { "ROLL_RATE", &PerfDataRecord::rollRate, 5 },
        { "PITCH_RATE", &PerfDataRecord::pitchRate, 5 },
        { "ROLL_GAIN", &PerfDataRecord::rollGain, 0.2 },
        { "PITCH_GAIN", &PerfDataRecord::pitchGain, 0.5 },
        { "DRAG_FLAPN", &PerfDataRecord::flapDrag, 0.05 },
        { "DRAG_GEARN", &PerfDataRecord::gearDrag, 0.05 },
        { "DRAG_SPLRN", &PerfDataRecord::spoilerDrag, 0.2 },
        { "WING_AREA", &PerfDataRecord::wingArea, 100 },
        { "MIN_GW", &PerfDataRecord::minGrossWeight, 50000 },
        { "MAX_GW", &PerfDataRecord::maxGrossWeight, 200000 },
        { "FF_WT", &PerfDataRecord::referenceWeight, 30000 },
    };
    for (auto [key, field, value] : parameters) {
        OptionsDat.GetDouble("ENV", key, &value);
        PerfData.*field = float(value);
    }
    PerfData.engineCount = 2;
    OptionsDat.GetInt("ENV", "NUM_ENGINES", &PerfData.engineCount);
    PerfData.initialised = true;
}

void CSENV::ReadOptions()
{
    options = {};
    ReadDoubles(OptionsDat,
        {
            { "A/C DEFAULTS", "DEFAULT_LAT", options.latitude },
            { "A/C DEFAULTS", "DEFAULT_LON", options.longitude },
            { "A/C DEFAULTS", "DEFAULT_ELEV", options.elevation },
            { "A/C DEFAULTS", "DEFAULT_FW", options.fuelWeight },
            { "A/C DEFAULTS", "DEFAULT_ZFW", options.zeroFuelWeight },
            { "ENV", "ZFW_MIN", options.zeroFuelWeightMin },
            { "ENV", "ZFW_MAX", options.zeroFuelWeightMax },
            { "ENV", "FW_MIN", options.fuelWeightMin },
            { "ENV", "FW_MAX", options.fuelWeightMax },
        });
    ReadAircraftParameters();
}

bool CSENV::Run(RtxMode mode, double step)
{
    dt = step;
    if (mode == RtxMode::Initialise)
        Init();
    if (mode == RtxMode::Step)
        Step();
    return true;
}

void CSENV::Init()
{
    NDBloadMagVar("magvar.ndb");
    published = {};
    published.latitude = options.latitude;
    published.longitude = options.longitude;
    published.fuelWeight = options.fuelWeight;
    published.zeroFuelWeight = options.zeroFuelWeight;
    published.groundElevation = published.altitude = options.elevation;
    PublishWeightLimits();

    wasOnGround = true;
    UpdateMagVar();
    Altitude();
    MagneticAngles();
    Atmosphere();
}

void CSENV::PublishWeightLimits()
{
    published.minimumZeroFuelWeight = options.zeroFuelWeightMin;
    published.maximumZeroFuelWeight = options.zeroFuelWeightMax;
    published.minimumFuelWeight = options.fuelWeightMin;
    published.maximumFuelWeight = options.fuelWeightMax;
    published.minimumGrossWeight = options.fuelWeightMin + options.zeroFuelWeightMin;
    published.maximumGrossWeight = options.fuelWeightMax + options.zeroFuelWeightMax;
}

void CSENV::Step()
{
    GroundElevation();
    if (in.reposition) {
        ApplyReposition();
    } else {
        IntegratePosition();
        Altitude();
    }
    UpdateMagVar();
    MagneticAngles();
    Weights();
    WindAtAltitude();
    Atmosphere();
    wasOnGround = published.onGround;
}

// Near the selected runway the ground is as high as its threshold, farther out as the nearest airport.
void CSENV::GroundElevation()
{
    if (in.airportElevation != noAltitude)
        published.groundElevation = in.airportElevation;
    if (in.runwayLatitude == 0 || in.runwayLongitude == 0)
        return;
    static const Table1D airportShare = { { 2.5, 0 }, { 3, 1 } };
    double distance
        = GreatCircleDistance(in.runwayLatitude, in.runwayLongitude, published.latitude, published.longitude);
    double share = std::clamp(airportShare.Lookup(distance), 0.0f, 1.0f);
    published.groundElevation = std::lerp(in.runwayElevation, published.groundElevation, share);
}

void CSENV::ApplyReposition()
{
    if (in.newLatitude != noValue)
        published.latitude = in.newLatitude;
    if (in.newLongitude != noValue)
        published.longitude = in.newLongitude;
    if (in.newAltitude != noAltitude)
        published.altitude = published.altitudeCopy = in.newAltitude;
    published.onGround = in.newCas == 0;
    published.touchdown = published.onGround && !wasOnGround;
    published.liftOff = false;
}

void CSENV::IntegratePosition()
{
    if (in.positionFrozen || std::abs(in.groundSpeed) <= 0.1) // a strong wind carries it backwards
        return;
    double course = NormalizeCourse(in.trueTrack + 0.5 * dt * in.rollRate);
    double distance = in.groundSpeed * hoursPerSecond * dt;
    MovePositionD(course, distance, &published.latitude, &published.longitude);
}

void CSENV::Altitude()
{
    double altitude = published.altitude;
    if (!in.altitudeFrozen)
        altitude += in.verticalSpeed * 0.01666667 * dt; // minutes in a second
    if (in.cas < 1)
        altitude = published.groundElevation;
    altitude = std::clamp(altitude, published.groundElevation, std::max(ceiling, published.groundElevation));

    published.altitude = published.altitudeCopy = altitude;
    published.heightAboveGround = altitude - published.groundElevation;
    published.onGround = published.heightAboveGround <= 0.1;
    published.touchdown = published.onGround && !wasOnGround;
    published.liftOff = !published.onGround && wasOnGround;
}

void CSENV::UpdateMagVar()
{
    published.magneticVariation = NDBmagVar(published.latitude, published.longitude);
}

void CSENV::MagneticAngles()
{
    published.trueTrack = in.trueTrack;
    published.trueHeading = in.trueHeading;
    published.magneticTrack = NormalizeCourse(in.trueTrack - published.magneticVariation);
    published.magneticHeading = NormalizeCourse(in.trueHeading - published.magneticVariation);
}

// Entries of the instructor; nothing burns fuel here.
void CSENV::Weights()
{
    double &fuel = published.fuelWeight, &zeroFuel = published.zeroFuelWeight;
    if (in.grossWeight.entered && in.grossWeight.weight > 0)
        zeroFuel = in.grossWeight.weight - fuel;
    if (in.zeroFuelWeight.entered && in.zeroFuelWeight.weight > 0)
        zeroFuel = in.zeroFuelWeight.weight;
    if (in.fuelWeight.entered && in.fuelWeight.weight >= 0)
        fuel = in.fuelWeight.weight;
    zeroFuel = Within(std::round(zeroFuel), options.zeroFuelWeightMin, options.zeroFuelWeightMax);
    fuel = Within(std::round(fuel), options.fuelWeightMin, options.fuelWeightMax);
    published.grossWeight = fuel + zeroFuel;
}

void CSENV::WindAtAltitude()
{
    const Wind wind = ::WindAtAltitude(*SharedData.GIOS, published.altitude);
    published.windSpeed = wind.speed;
    published.windDirection = wind.direction;
}

// The pressure at an altitude in feet, in Pa.
static double StaticPressure(double altitude, double seaLevelPressure)
{
    double metres = altitude * metresPerFoot;
    if (altitude <= tropopauseInFeet)
        return seaLevelPressure * pow((seaLevelKelvin - lapseRatePerMetre * metres) / seaLevelKelvin, 5.253);
    return seaLevelPressure * pow(216.66 / seaLevelKelvin, 5.253)
        * exp((metres - tropopauseInMetres) * -0.0001576);
}

void CSENV::Atmosphere()
{
    EnvOutput& out = published;
    AtmosphereRatios(
        out.altitude, in.isaDeviation, &out.staticAirTemperature, &out.theta, &out.delta, &out.sigma, 100);
    out.staticAirTemperatureCopy = out.staticAirTemperature;
    out.isaDeviation = in.isaDeviation;
    out.seaLevelPressure = in.qnhOffset * 1000 + standardPressure;
    out.seaLevelTemperature = in.isaDeviation + 15;
    out.seaLevelSoundSpeed = 340.3;

    double kelvin = out.staticAirTemperature + zeroCelsius;
    double metresPerSecond = in.tas * metresPerSecondPerKnot;
    out.totalAirTemperature = (1 + 0.2 * in.mach * in.mach) * kelvin - zeroCelsius;
    out.staticPressure = StaticPressure(out.altitude, out.seaLevelPressure);
    out.airDensity = out.staticPressure / (kelvin * gasConstant);
    out.dynamicPressure = 0.5 * out.airDensity * metresPerSecond * metresPerSecond;
}

void CSENV::Snap(SnapFields& fields)
{
    EnvOutput& out = published;
    fields(out.liftOff, out.onGround, out.touchdown, out.altitude, out.altitudeCopy, out.heightAboveGround,
        out.airDensity, out.staticPressure, out.staticAirTemperature, out.reserved1, out.reserved3,
        out.reserved2, out.sigma, out.dynamicPressure, out.groundElevation, out.tankQuantities,
        out.fuelWeight, out.maximumFuelWeight, out.minimumFuelWeight, out.grossWeight, out.maximumGrossWeight,
        out.minimumGrossWeight, out.magneticHeading, out.trueHeading, out.latitude, out.longitude,
        out.magneticVariation, out.isaDeviation, out.delta, out.seaLevelPressure, out.seaLevelSoundSpeed,
        out.seaLevelTemperature, out.staticAirTemperatureCopy, out.theta, out.totalAirTemperature,
        out.magneticTrack, out.trueTrack, out.windDirection, out.windSpeed, out.zeroFuelWeight,
        out.maximumZeroFuelWeight, out.minimumZeroFuelWeight, out.reserved4);
    fields.Unused(59);
    if (!fields.Reading())
        return;
    wasOnGround = out.onGround;
    PublishWeightLimits(); // this aircraft's, where the snapshot comes from another one
}
