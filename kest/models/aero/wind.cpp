#include "kest/models/aero/wind.h"

#include "kest/components/nav/angles.h"

#include <algorithm>
#include <cmath>

Wind WindAtAltitude(const IOSInterface& ios, double altitude)
{
    constexpr int surface = 0, aloft = 1; // the other layers stay empty
    if (ios.windAltitude[aloft] <= 0)
        return {};
    const double share = std::clamp(altitude / ios.windAltitude[aloft], 0.0, 1.0);
    double below = ios.windDirection[surface], above = ios.windDirection[aloft];
    if (!ios.windSpeed[aloft]) // a calm has no direction, so it turns no wind
        above = below;
    else if (!ios.windSpeed[surface])
        below = above;
    return { std::lerp(double(ios.windSpeed[surface]), double(ios.windSpeed[aloft]), share),
        NormalizeCourse(below - WrapTurn(below - above) * share) };
}
