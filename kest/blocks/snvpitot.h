// What the pitot-static sensor publishes, in Pa. Snapshots rely on these types.
#pragma once

#include "kest/components/nav/novalue.h"

struct PitotBlock {
    double staticPressure1 = noValue, totalPressure1 = noValue;
    double staticPressure2 = noValue, totalPressure2 = noValue;
    double staticPressure3 = noValue, spare = noValue;
};
