#include "kest/models/sensors/csnvadc.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/snvpitot.h"
#include "kest/components/nav/airdata.h"
#include "kest/main/core/shareddata.h"

#include <algorithm>
#include <cmath>

constexpr double feetPerMetre = 3.2808;
constexpr double altimeterSetting = 29.92; // inches of mercury
constexpr float highestCas = 270, highestMach = 0.59f;

void CSNVADC::PreRun()
{
    const IOSInterface& ios = *SharedData.GIOS;
    if (failure < 0)
        failure = ios.GetMalfunctionIndex("PFD_ADC_FAIL");
    in.failed = ios.IsMalfunction(failure);
    in.frozen = ios.flightFreeze || ios.altitudeFreeze;
    in.totalPressure = SharedData.GSNVPITOT->totalPressure1;
    in.staticPressure = SharedData.GSNVPITOT->staticPressure1;

    const EnvOutput& env = *SharedData.GSENV;
    in.onGround = env.onGround;
    in.altitudeFt = env.altitude;
    in.totalAirTemp = env.totalAirTemperature;
    in.staticAirTemp = env.staticAirTemperature;
    in.seaLevelPressure = env.seaLevelPressure;
    in.seaLevelSoundSpeed = env.seaLevelSoundSpeed;

    const AeroOutput& aero = *SharedData.GSAERO;
    in.modelTasKt = aero.tas;
    in.modelMach = aero.mach;
    in.modelCasKt = aero.cas;
    in.modelAngleOfAttack = aero.angleOfAttack;
}

static AdcBlock FailedOutput()
{
    AdcBlock block;
    block.computing = true;
    block.altimeterSetting1Hpa = block.altimeterSetting1InHg = noData;
    block.altimeterSetting2Hpa = block.altimeterSetting2InHg = noData;
    block.spareValue = noData;
    return block;
}

bool CSNVADC::Run(RtxMode mode, double step)
{
    dt = step > 0 ? step : 0.1;
    if (mode == RtxMode::Initialise)
        Init();
    if (mode == RtxMode::Step)
        Step();
    published = in.failed ? FailedOutput() : working;
    return true;
}

void CSNVADC::Init()
{
    working = {};
    working.computing = true;
    working.measuredTotalTemp = 15;
    working.staticPressureInHg = working.impactPressureInHg = working.isaDeviationOut = 0;
    previousAltitudeFt = noData;
}

void CSNVADC::Step()
{
    Air air = { noData, noData, 0 };
    if (in.staticPressure > 0) {
        air.kelvin = in.altitudeFt >= tropopauseInFeet
            ? 216.66
            : seaLevelKelvin * pow(in.staticPressure / standardPressure, 0.19036740909956215);
        air.soundSpeed = sqrt(401.87 * air.kelvin);
        air.density = in.staticPressure / (287.05 * air.kelvin); // the unit rounds the gas constant
    }
    working.totalPressure = in.totalPressure;
    working.staticPressureInHg = in.staticPressure * inchesPerPascal;
    working.angleOfAttack = working.angleOfAttack2 = working.angleOfAttack3 = in.modelAngleOfAttack;
    Altitudes(air);
    VerticalSpeed();
    Airspeeds(air);
    SpeedLimit();
    Temperatures();
    working.overspeed = working.maxCasKt > 0 && working.casKt > working.maxCasKt;
    working.xcheckCasKt = working.casKt;
    working.xcheckCasValid = working.casKt != noData;
}

// With the altimeter set to a pressure in inches of mercury.
static float BaroAltitude(double staticPressure, double altitudeFt, double setting)
{
    if (staticPressure <= 0 || setting <= 0)
        return noData;
    double reference = setting * pascalsPerInch;
    if (altitudeFt <= tropopauseInFeet)
        return (1 - pow(staticPressure / reference, 0.1902587519025875)) / 0.00649 * seaLevelKelvin
            * feetPerMetre;
    double atTropopause = reference / standardPressure * 22632.06;
    return (tropopauseInMetres
               - log(staticPressure / atTropopause) * (gasConstant * 216.65 / standardGravity))
        * feetPerMetre;
}

// Heights are kept in single precision, so the vertical speed comes in steps.
void CSNVADC::Altitudes(const Air& air)
{
    float altitude = noData;
    if (in.staticPressure > 0)
        altitude = in.altitudeFt > tropopauseInFeet
            ? (log(in.staticPressure / 22651.99) / -0.0001576 + tropopauseInMetres) * feetPerMetre
            : (seaLevelKelvin - air.kelvin) / lapseRatePerMetre * feetPerMetre;
    working.pressureAltitudeFt = altitude;

    float baroAltitude = BaroAltitude(in.staticPressure, in.altitudeFt, altimeterSetting);
    working.baroAltitude1Ft = working.baroAltitude2Ft = baroAltitude;
    working.xcheckAltitude1Ft = working.xcheckAltitude2Ft = baroAltitude;
    working.xcheckAltitude1Valid = working.xcheckAltitude2Valid = baroAltitude != noData;
    working.altimeterSetting1InHg = working.altimeterSetting2InHg = altimeterSetting;
    working.altimeterSetting1Hpa = working.altimeterSetting2Hpa = altimeterSetting * 33.86530749;
}

void CSNVADC::VerticalSpeed()
{
    if (in.frozen)
        return;
    float altitude = working.pressureAltitudeFt;
    if ((previousAltitudeFt == noData) != (altitude == noData))
        previousAltitudeFt = altitude; // the first value is no climb
    working.verticalSpeedFpm = (altitude - previousAltitudeFt) / dt * 60;
    previousAltitudeFt = altitude;
}

void CSNVADC::Airspeeds(const Air& air)
{
    if (in.staticPressure <= 0 || in.seaLevelSoundSpeed == 0) {
        working.mach = in.modelMach;
        working.casKt = in.modelCasKt;
        working.tasKt = in.modelTasKt;
        working.impactPressureInHg = noValue * inchesPerPascal;
        return;
    }
    double impactPressure = std::max(in.totalPressure - in.staticPressure, 0.0);
    double speed = sqrt(2 * impactPressure / air.density);
    double compressed
        = pow(speed * speed * air.density * 0.4 / (in.staticPressure * 2.8) + 1, 3.4999999999999996);
    double atSeaLevel = (compressed - 1) * in.staticPressure / in.seaLevelPressure + 1;
    working.mach = speed / air.soundSpeed;
    working.tasKt = speed * knotsPerMetrePerSecond;
    working.casKt = sqrt(5 * (pow(atSeaLevel, 0.28571428571428575) - 1)) * in.seaLevelSoundSpeed
        * knotsPerMetrePerSecond;
    working.impactPressureInHg = impactPressure * inchesPerPascal;
}

// Below the altitude where both limits are the same speed the airspeed counts, above it the Mach number.
void CSNVADC::SpeedLimit()
{
    float altitude = working.baroAltitude1Ft;
    float limit = highestCas;
    if (altitude == noData)
        altitude = in.altitudeFt;
    else if (PressureAltitudeFromCasMach(highestCas, highestMach) < altitude)
        limit = CasFromMach(highestMach, altitude, 0);
    working.maxCasKt = limit;
    working.maxCasMach = MachFromCas(limit, altitude, 0.0f);
}

static double Quantize(double value, double step)
{
    return trunc(value / step + std::copysign(0.5, value)) * step;
}

// The probe follows a rising temperature at once and cools down slowly.
void CSNVADC::Temperatures()
{
    double& probe = working.measuredTotalTemp;
    bool standing = in.onGround && in.modelTasKt < 10;
    if (!standing && std::abs(probe - in.totalAirTemp) <= 0.0001) {
        probe = Quantize(in.totalAirTemp, 0.0001);
    } else {
        probe -= (standing ? 0.2 : 0.2593) * dt;
        if (standing)
            probe = std::min(probe, 60.0);
        probe = std::max(probe, in.totalAirTemp);
    }

    working.indicatedStaticTemp = probe - in.totalAirTemp + in.staticAirTemp;
    double metres = in.altitudeFt * metresPerFoot;
    double standard
        = metres >= tropopauseInMetres ? tropopauseCelsius : seaLevelCelsius - metres * lapseRatePerMetre;
    working.isaDeviationOut = Quantize(working.indicatedStaticTemp - standard, 0.1);
}

void CSNVADC::Snap(SnapFields& fields)
{
    AdcBlock& out = published;
    fields.Unused(17);
    fields(out.status[5], out.status[2], out.status[0], out.status[6], out.status[1], out.status[7],
        out.status[3], out.status[4], out.overspeed, out.xcheckCasValid, out.testActive,
        out.xcheckAltitude1Valid, out.xcheckAltitude2Valid, out.overrideActive, out.computing,
        out.pressureAltitudeFt, out.baroAltitude1Ft, out.mach, out.casKt, out.maxCasMach, out.maxCasKt,
        out.tasKt, out.measuredTotalTemp, out.verticalSpeedFpm, out.indicatedStaticTemp,
        out.staticPressureInHg, out.baroAltitude2Ft, out.angleOfAttack, out.angleOfAttack2,
        out.angleOfAttack3, out.altimeterSetting1Hpa, out.altimeterSetting1InHg, out.altimeterSetting2Hpa,
        out.altimeterSetting2InHg, out.totalPressure, out.xcheckCasKt, out.xcheckAltitude1Ft,
        out.xcheckAltitude2Ft, out.isaDeviationOut, out.impactPressureInHg);
    fields.Unused(16);
    fields(out.spareValue, out.spare);
    fields.Unused(226);
    if (!fields.Reading())
        return;
    working = published;
    previousAltitudeFt = float(published.pressureAltitudeFt);
    if (working.verticalSpeedFpm == noData) // the computer had failed, and a freeze would keep it
        working.verticalSpeedFpm = 0;
}
