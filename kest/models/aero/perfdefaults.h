// The tables of a twin jet of 25,000 to 37,000 lb: they serve where the aircraft's own file has none.
#pragma once

#include <span>

namespace PerfDefaults {

extern const std::span<const float> liftCurve, maxN1, idleN1, n1ByFuelFlow, stallSpeeds, thrustLever;
extern const std::span<const float> performance; // the 4-D table

}
