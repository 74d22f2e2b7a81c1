// The materials of the cockpit: a dark painted panel, black display units, keys of soft grey plastic.
#pragma once

#include "tools/panelart/canvas.h"

constexpr Color plate { 0.169, 0.177, 0.190 };
constexpr Color unitTop { 0.115, 0.118, 0.125 }, unitBottom { 0.070, 0.072, 0.078 };
constexpr Color keyTop { 0.335, 0.345, 0.360 }, keyBottom { 0.225, 0.232, 0.245 };
constexpr Color engraved { 0.780, 0.800, 0.820 }; // lettering filled with paint
constexpr Color unlit { 0.640, 0.660, 0.680 }, backlit { 0.870, 0.960, 1.000 };
constexpr Color amber { 1.000, 0.720, 0.200 }, green { 0.350, 0.900, 0.450 };
constexpr Color red { 1.000, 0.300, 0.250 };
constexpr Color quiet { 0.560, 0.580, 0.610 }; // units, limits and remarks

// Sizes of lettering: on keys and units, beside fields, in remarks.
constexpr double lettering = 11, labels = 13, remarks = 12;

void DrawUnit(Canvas& canvas, const Box& box); // a display unit with its screws
void DrawGlass(Canvas& canvas, const Box& box); // its screen, dark
// A key cap that stands out of its surface, or is pressed into it.
void DrawCap(Canvas& canvas, const Box& box, double radius, bool pressed, double shade = 1);
void DrawRecess(Canvas& canvas, const Box& box, double radius, Color inside);
