// What the air-data computer publishes; -99999 where there is no data. Heights in ft, speeds in kt.
#pragma once

#include <array>
#include <cstdint>

struct AdcBlock {
    bool computing = false;
    std::array<bool, 8> status {};
    bool overspeed = false;
    double pressureAltitudeFt = -99999, baroAltitude1Ft = -99999;
    double mach = -99999, casKt = -99999, maxCasKt = -99999, maxCasMach = -99999, tasKt = -99999;
    double measuredTotalTemp = -99999; // degrees C
    double verticalSpeedFpm = -99999;
    double indicatedStaticTemp = -99999;
    double staticPressureInHg = -99999, impactPressureInHg = -99999;
    double baroAltitude2Ft = -99999;
    double angleOfAttack = -99999, angleOfAttack2 = -99999, angleOfAttack3 = -99999;
    double altimeterSetting1Hpa = 1013.25, altimeterSetting1InHg = 29.92;
    double altimeterSetting2Hpa = 1013.25, altimeterSetting2InHg = 29.92;
    double totalPressure = -99999; // Pa
    double xcheckAltitude1Ft = -99999, xcheckAltitude2Ft = -99999, xcheckCasKt = -99999;
    bool xcheckAltitude1Valid = false, xcheckAltitude2Valid = false, xcheckCasValid = false;
    int32_t spare = 0;
    bool testActive = false;
    double isaDeviationOut = -99999;
    bool overrideActive = false;
    double spareValue = 0;
};
