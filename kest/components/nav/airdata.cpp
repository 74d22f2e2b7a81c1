#include "kest/components/nav/airdata.h"

#include "kest/components/nav/angles.h"

#include <algorithm>
#include <cmath>

constexpr double tropopause = 36089;

// Compressible flow, in terms of the pressure rise over the static pressure.
constexpr double fiveSoundSpeedsSquared = 2188183.807;

static double ImpactFromMach(double mach) { return pow(1 + 0.2 * mach * mach, 3.5) - 1; }

static double ImpactFromCas(double cas) { return pow(1 + 4.57091e-7 * cas * cas, 3.5) - 1; }

static double SpeedSquaredFromImpact(double impact) { return pow(impact + 1, 0.285714285) - 1; }

void AtmosphereRatios(double altitude, double deviation, double* temperature, double* theta, double* delta,
    double* sigma, double largestDeviation)
{
    if (deviation == noData)
        deviation = 0;
    deviation = std::clamp(deviation, -largestDeviation, largestDeviation);
    if (altitude == noAltitude)
        altitude = 0;

    double t, th, d, s;
    if (altitude < tropopause) {
        double ratio = 1 - 6.8755856e-6 * altitude;
        t = deviation + seaLevelCelsius - lapseRatePerFoot * altitude;
        th = ratio + deviation / seaLevelKelvin;
        d = pow(ratio, 5.255879746);
        s = pow(th, 4.255879746);
    } else { // it gets no colder, and the air thins exponentially
        double km = altitude * metresPerFoot * 0.001;
        t = deviation + tropopauseCelsius;
        th = 0.7519 + deviation / seaLevelKelvin;
        d = pow(10, 0.1023229 - altitude / 47907.18);
        s = 0.2971 * exp(-0.15769 * (km - 11));
    }
    if (temperature)
        *temperature = t;
    if (theta)
        *theta = th;
    if (delta)
        *delta = d;
    if (sigma)
        *sigma = s;
}

static double Theta(double altitude, double deviation)
{
    double theta;
    AtmosphereRatios(altitude, deviation, nullptr, &theta, nullptr, nullptr);
    return theta;
}

static double Delta(double altitude, double deviation)
{
    double delta;
    AtmosphereRatios(altitude, deviation, nullptr, nullptr, &delta, nullptr);
    return delta > 0 ? delta : 1;
}

float MachFromTas(float tas, float altitude, float deviation)
{
    double theta = Theta(altitude, deviation);
    return tas < 0 || theta <= 0 ? noValue : tas / (soundSpeed * sqrt(theta));
}

double MachFromCas(double cas, double altitude, double deviation)
{
    if (cas <= 0)
        return 0;
    return sqrt(5 * SpeedSquaredFromImpact(ImpactFromCas(cas) / Delta(altitude, deviation)));
}

float MachFromCas(float cas, float altitude, float deviation)
{
    return MachFromCas(double(cas), double(altitude), double(deviation));
}

float CasFromMach(float mach, float altitude, float deviation)
{
    if (mach <= 0)
        return 0;
    double impact = ImpactFromMach(mach) * Delta(altitude, deviation);
    return sqrt(SpeedSquaredFromImpact(impact) * fiveSoundSpeedsSquared);
}

float MachFromTasCorrected(float tas, float altitude, float deviation, float tasIncrement)
{
    double theta = Theta(altitude, deviation);
    return theta <= 0 ? noValue : (tas + tasIncrement) / (sqrt(theta) * soundSpeed);
}

float CasFromTasCorrected(float tas, float altitude, float deviation, float tasIncrement)
{
    float mach = MachFromTasCorrected(tas, altitude, deviation, tasIncrement);
    return mach == noValue ? noValue : CasFromMach(mach, altitude, deviation);
}

double ClimbAngle(double verticalSpeed, double tas)
{
    constexpr double steepest = 0.999999999999;
    return tas > 0 ? asin(Limited(verticalSpeed * knotsPerFootPerMinute / tas, steepest)) * degreesPerRadian
                   : 0;
}

float PressureAltitudeFromCasMach(float cas, float mach)
{
    if (cas == noValue || mach == noValue)
        return noAltitude;
    if (cas == 0 || mach == 0)
        return 0;
    constexpr double atTropopause = 0.2234;
    double delta = (pow(cas * cas / fiveSoundSpeedsSquared + 1, 3.5) - 1) / ImpactFromMach(mach);
    if (delta >= atTropopause)
        return (seaLevelKelvin - seaLevelKelvin * pow(delta, 0.190258751)) * 504.7384614;
    return (-log(delta / atTropopause) / 0.15769 + 11) * 1000 * 3.2808;
}

// What a climb or descent leaves of the speed over the ground.
static double GroundSpeed(double tas, double verticalSpeed, double headwind)
{
    double sine = tas > 0 ? std::clamp(verticalSpeed * knotsPerFootPerMinute / tas, -1.0, 1.0) : 0;
    return cos(asin(sine)) * tas - (headwind == noValue ? 0 : headwind);
}

float GroundSpeedFromAirData(
    float speed, float verticalSpeed, float altitude, float deviation, float headwind)
{
    return speed > 2 ? GroundSpeedFromCas(speed, verticalSpeed, altitude, deviation, headwind)
                     : GroundSpeedFromMach(speed, verticalSpeed, altitude, deviation, headwind);
}

double GroundSpeedFromCas(
    double cas, double verticalSpeed, double altitude, double deviation, double headwind)
{
    return GroundSpeedFromMach(
        MachFromCas(cas, altitude, deviation), verticalSpeed, altitude, deviation, headwind);
}

double GroundSpeedFromMach(
    double mach, double verticalSpeed, double altitude, double deviation, double headwind)
{
    return GroundSpeed(sqrt(Theta(altitude, deviation)) * mach * soundSpeed, verticalSpeed, headwind);
}

float WindComponent(float speed, float direction1, float direction2)
{
    if (speed == noValue || direction1 == noValue || direction2 == noValue)
        return noValue;
    return speed * Cos(direction2 - direction1);
}

double AngleDifference(double a, double b)
{
    double difference = a - b;
    return difference > 180 ? difference - 360 : difference < -180 ? difference + 360 : difference;
}

float BankCommandFromHeadingError(float error)
{
    float size = std::abs(WrapTurn(error));
    if (size < 3)
        return 1.5;
    if (size < 30)
        return size / 2;
    return size < 60 ? (size - 30) * 0.2666 + 15 : 23;
}

void SecondsToHms(float total, int* hours, int* minutes, int* seconds)
{
    int whole = total == -1 ? 0 : int(total);
    *hours = whole / 3600 % 24;
    *minutes = whole / 60 % 60;
    *seconds = whole % 60;
}

void SplitDegrees(double angle, int* degrees, double* minutes, double* seconds)
{
    *degrees = int(std::abs(angle));
    *minutes = (std::abs(angle) - *degrees) * 60;
    *seconds = (*minutes - trunc(*minutes)) * 60;
}
