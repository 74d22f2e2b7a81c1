// What the pitot-static sensor publishes, in Pa; -999 where nothing is measured.
#pragma once

struct PitotBlock {
    double staticPressure1 = -999, totalPressure1 = -999;
    double staticPressure2 = -999, totalPressure2 = -999;
    double staticPressure3 = -999, spare = -999;
};
