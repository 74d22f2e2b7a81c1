// What stands for a missing number.
#pragma once

constexpr float noValue = -999; // angles, places, speeds
constexpr float noAltitude = -10000; // ft
constexpr float noData = -99999; // whatever a computer or a display would send

// The same two, where a working instrument just has nothing to compute it from.
constexpr float notComputed = -888, notComputedData = -88888;
