// The Earth around the aircraft, flat and turned as the map shows it.
#pragma once

#include "outside/kr7300/pages/pages.h"

namespace Mfd {

struct Projection {
    static constexpr Point centre = { 280, 212 };
    static constexpr double ringRadius = 164;

    Position aircraft;
    double up; // the true direction at the top
    double range; // nm to the ring

    Point Of(Position position) const;
    Point OfOffset(double north, double east) const; // degrees from the aircraft
    double Narrowing() const; // of a degree of longitude

    static bool IsOnGlass(Point point);
};

// The weather layers that are switched on, and the radar's legend.
void DrawWeather(Canvas& canvas, Situation& now, const Projection& map);
void DrawRadarLegend(Canvas& canvas, const Situation& now);

}
