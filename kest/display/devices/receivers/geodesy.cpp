#include "kest/display/devices/receivers/geodesy.h"

#include "kest/display/devices/directions.h"

#include <algorithm>

constexpr double majorAxis = 6378137, flattening = 0.0033528106647474805; // metres
constexpr double minorAxis = majorAxis * (1 - flattening);
constexpr double milesPerDegree = 60;

// A great circle between two latitudes that lie lambda apart in longitude; radians.
struct SphereArc {
    SphereArc(double from, double to, double lambda)
    {
        double sinFrom = std::sin(from), cosFrom = std::cos(from), sinTo = std::sin(to), cosTo = std::cos(to);
        double sinLambda = std::sin(lambda), cosLambda = std::cos(lambda);
        double east = cosTo * sinLambda, north = cosFrom * sinTo - sinFrom * cosTo * cosLambda;
        sinSigma = std::hypot(east, north);
        cosSigma = sinFrom * sinTo + cosFrom * cosTo * cosLambda;
        sigma = std::atan2(sinSigma, cosSigma);
        initialAzimuth = std::atan2(east, north);
        finalAzimuth = std::atan2(cosFrom * sinLambda, cosFrom * sinTo * cosLambda - sinFrom * cosTo);
    }

    Geodesic OfLength(double miles) const
    {
        return { miles, WrapNorthAs0(RadToDeg(initialAzimuth)), WrapNorthAs0(RadToDeg(finalAzimuth)) };
    }

    double sigma, sinSigma, cosSigma; // its length
    double initialAzimuth, finalAzimuth;
};

static double ReducedLatitude(double degrees)
{
    return std::atan2((1 - flattening) * SinDeg(degrees), CosDeg(degrees));
}

static double MetresOnEllipsoid(const SphereArc& arc, double cosSqAlpha, double cos2SigmaM)
{
    double uSq = cosSqAlpha * (majorAxis * majorAxis - minorAxis * minorAxis) / (minorAxis * minorAxis);
    double a = 1 + uSq / 16384 * (4096 + uSq * (-768 + uSq * (320 - 175 * uSq)));
    double b = uSq / 1024 * (256 + uSq * (-128 + uSq * (74 - 47 * uSq)));
    double squared = cos2SigmaM * cos2SigmaM;
    double second = arc.cosSigma * (2 * squared - 1);
    double third = b / 6 * cos2SigmaM * (4 * arc.sinSigma * arc.sinSigma - 3) * (4 * squared - 3);
    return minorAxis * a * (arc.sigma - b * arc.sinSigma * (cos2SigmaM + b / 4 * (second - third)));
}

// Vincenty's iteration. It does not settle between points that are nearly opposite; there the sphere must do.
Geodesic GeodesicInverse(GeoPoint from, GeoPoint to)
{
    double u1 = ReducedLatitude(from.latitude), u2 = ReducedLatitude(to.latitude);
    double apart = WrapPi(DegToRad(to.longitude - from.longitude));
    if (from.latitude == to.latitude && apart == 0)
        return {};

    double lambda = apart;
    for (int round = 0; round < 100; round++) {
        SphereArc arc(u1, u2, lambda);
        double sinAlpha = std::cos(u1) * std::sin(arc.initialAzimuth);
        double cosSqAlpha = 1 - sinAlpha * sinAlpha;
        double cos2SigmaM = cosSqAlpha > 0 ? arc.cosSigma - 2 * std::sin(u1) * std::sin(u2) / cosSqAlpha : 0;
        double c = flattening / 16 * cosSqAlpha * (4 + flattening * (4 - 3 * cosSqAlpha));
        double series = cos2SigmaM + c * arc.cosSigma * (2 * cos2SigmaM * cos2SigmaM - 1);
        double next = apart + (1 - c) * flattening * sinAlpha * (arc.sigma + c * arc.sinSigma * series);
        if (std::abs(next - lambda) <= 1e-12)
            return arc.OfLength(MetresToNm(MetresOnEllipsoid(arc, cosSqAlpha, cos2SigmaM)));
        lambda = next;
    }
    SphereArc arc(DegToRad(from.latitude), DegToRad(to.latitude), apart);
    return arc.OfLength(RadToDeg(arc.sigma) * milesPerDegree);
}

GeoPoint DestinationPoint(GeoPoint from, double distance, double bearing)
{
    double arc = distance / milesPerDegree;
    double sinFrom = SinDeg(from.latitude), cosFrom = CosDeg(from.latitude);
    double sinTo = std::clamp(sinFrom * CosDeg(arc) + cosFrom * SinDeg(arc) * CosDeg(bearing), -1.0, 1.0);
    double eastwards = std::atan2(SinDeg(bearing) * SinDeg(arc) * cosFrom, CosDeg(arc) - sinFrom * sinTo);
    return { RadToDeg(std::asin(sinTo)), RadToDeg(WrapPi(DegToRad(from.longitude) + eastwards)) };
}
