// What stands for a missing number, also in snapshots and in databases.
#pragma once

constexpr float noValue = -999; // angles, places, speeds
constexpr float noAltitude = -10000; // ft
constexpr float noData = -99999; // any number that a computer or a display sends

// As noValue and noData, from an instrument that works but has nothing to compute the number from.
constexpr float notComputed = -888, notComputedData = -88888;
