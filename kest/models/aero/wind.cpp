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
    const double turn = WrapTurn(ios.windDirection[surface] - ios.windDirection[aloft]); // from aloft down
    return { std::lerp(double(ios.windSpeed[surface]), double(ios.windSpeed[aloft]), share),
        NormalizeCourse(ios.windDirection[surface] - turn * share) };
}
