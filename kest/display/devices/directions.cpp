#include "kest/display/devices/directions.h"

static double Reciprocal(double direction)
{
    return direction + 180 > 360 ? direction - 180 : direction + 180;
}

static double Difference(double a, double b)
{
    double difference = a - b;
    if (difference > 180)
        return difference - 360;
    return difference < -179.99999 ? difference + 360 : difference;
}

StationDeviation DeviationFromStation(double course, double bearing)
{
    double radial = Reciprocal(bearing);
    double offRadial = Difference(course, radial);
    double size = std::abs(offRadial);
    return {
        size <= 90 ? offRadial / 10 : Difference(course, Reciprocal(radial)) / -10,
        size <= 85       ? FlagFrom
            : size >= 95 ? FlagTo
                         : NeitherToNorFrom,
    };
}
