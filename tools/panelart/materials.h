// The materials of the cockpit: a dark painted panel, black display units, keys of soft grey plastic.
#pragma once

#include "tools/panelart/canvas.h"

constexpr Color plate { 0.169, 0.177, 0.190 };
constexpr Color unitTop { 0.115, 0.118, 0.125 }, unitBottom { 0.070, 0.072, 0.078 };
constexpr Color keyTop { 0.335, 0.345, 0.360 }, keyBottom { 0.225, 0.232, 0.245 };
constexpr Color engraved { 0.780, 0.800, 0.820 }; // lettering filled with paint
constexpr Color unlit { 0.640, 0.660, 0.680 }, backlit { 0.870, 0.960, 1.000 };
constexpr Color amber { 1.000, 0.720, 0.200 }, green { 0.350, 0.900, 0.450 };

void DrawUnit(Canvas& canvas, const Box& box); // a display unit with its screws
void DrawGlass(Canvas& canvas, const Box& box); // its screen, dark
