// What the lesson's pictures are made of, in the colours of the flight display.
#pragma once

#include "tools/panelart/canvas.h"

// No colour is pure white: lessons make that one transparent.
constexpr Color night = { 0.04, 0.06, 0.09 }, chalk = Gray(0.92), dim = { 0.5, 0.56, 0.62 },
                green = { 0.1, 0.9, 0.2 }, yellow = { 1, 0.9, 0.1 }, cyan = { 0.25, 0.8, 0.95 };

struct Place {
    double x, y;
};

Place Towards(Place from, double degrees, double distance); // clockwise from the top

// Degrees magnetic.
struct Situation {
    double heading, course;
    double bearing; // from the aircraft to the station
};

void DrawCard(Canvas& canvas, Place middle, double radius, double heading);
// The card with the course arrow, its bar, the dots and the triangle for TO or FROM.
void DrawNeedle(Canvas& canvas, Place middle, double radius, const Situation& situation);
void DrawAircraft(Canvas& canvas, Place middle, double span, double heading, Color color); // from above
void DrawAircraftSide(Canvas& canvas, Place middle, double noseDown); // flying to the right
void DrawStation(Canvas& canvas, Place middle, double radius);
void DrawDashes(Canvas& canvas, Place from, Place to, Color color);

// Turns white whatever lies outside the circle, without anti-aliasing: a soft edge would leave a pale seam.
void CutRound(Canvas& canvas);
