#include "kest/navdb/area.h"

#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"

#include <algorithm>
#include <cmath>
#include <utility>

NdbBox::NdbBox(double latitude, double longitude, float radius)
{
    auto move = [&](float course) {
        std::pair place { latitude, longitude };
        MovePositionD(course, radius, &place.first, &place.second);
        return place;
    };
    north = move(0).first;
    south = move(180).first;
    east = move(90).second;
    west = move(270).second;
}

bool NdbBox::Holds(float latitude, float longitude) const
{
    return latitude <= north && latitude >= south && WrapLongitude(longitude - east) <= 0
        && WrapLongitude(west - longitude) <= 0;
}

double NDBflatDistance(double fromLatitude, double fromLongitude, float latitude, float longitude)
{
    double north = (fromLatitude - latitude) * radiansPerDegree;
    double east = WrapLongitude(fromLongitude - longitude) * radiansPerDegree;
    double narrowing = Cos(fromLatitude) * Cos(latitude);
    return std::max(1.0, milesPerRadian * sqrt(north * north + narrowing * east * east));
}
