// Where the instruments stand on the screen of 800 x 600.
#pragma once

#include "kest/display/draw/geometry.h"

constexpr Edges attitudeArea { 0, 800, 280, 600 };
constexpr Edges airspeedArea { 155, 243, 295, 585 };
constexpr Edges altimeterArea { 557, 645, 295, 585 };
constexpr Edges vsiArea { 650, 800, 295, 585 };
constexpr Edges annunciatorArea { 153, 680, 580, 600 };
constexpr Edges hsiArea { 87, 713, 0, 279 };
