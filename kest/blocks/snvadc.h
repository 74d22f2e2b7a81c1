// What the air-data computer publishes. Heights in ft, speeds in kt. Snapshots rely on these types.
#pragma once

#include "kest/components/nav/novalue.h"

#include <array>
#include <cstdint>

struct AdcBlock {
    bool computing = false;
    std::array<bool, 8> status {};
    bool overspeed = false;
    double pressureAltitudeFt = noData, baroAltitude1Ft = noData;
    double mach = noData, casKt = noData, maxCasKt = noData, maxCasMach = noData, tasKt = noData;
    double measuredTotalTemp = noData; // degrees C
    double verticalSpeedFpm = noData;
    double indicatedStaticTemp = noData;
    double staticPressureInHg = noData, impactPressureInHg = noData;
    double baroAltitude2Ft = noData;
    double angleOfAttack = noData, angleOfAttack2 = noData, angleOfAttack3 = noData;
    double altimeterSetting1Hpa = 1013.25, altimeterSetting1InHg = 29.92;
    double altimeterSetting2Hpa = 1013.25, altimeterSetting2InHg = 29.92;
    double totalPressure = noData; // Pa
    double xcheckAltitude1Ft = noData, xcheckAltitude2Ft = noData, xcheckCasKt = noData;
    bool xcheckAltitude1Valid = false, xcheckAltitude2Valid = false, xcheckCasValid = false;
    int32_t spare = 0;
    bool testActive = false;
    double isaDeviationOut = noData;
    bool overrideActive = false;
    double spareValue = 0;
};
