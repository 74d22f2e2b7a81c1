// The pictures of the VOR lesson. It plays at Livermore, on the radial 079 of Oakland.
#pragma once

#include "tools/panelart/canvas.h"

Canvas StationCard(); // round, on white, like the next two
Canvas AircraftBadge();
Canvas TurningNeedle(double phase); // from 0 to 1 the course swings to both sides and back

// These fill the glass of a display.
Canvas Passage(double progress); // over the station, from 0 to 1
Canvas Approach(double progress); // 640 x 480
Canvas TuningSlide();
Canvas CourseSlide();
Canvas FlyingSlide();
