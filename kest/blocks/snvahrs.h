// What the attitude and heading reference publishes. It starts as the invalid output that it also gives after
// a failure.
#pragma once

#include <cstdint>

struct AhrsBlock {
    bool valid = false;
    int16_t attitudeMode = 0, headingMode = 0; // 2 once aligned
    double pitchDeg = -999, rollDeg = -999;
    double headingDeg = -999, heading2Deg = -999; // magnetic and true
    double verticalSpeedFpm = -99999;
    double baroAltitudeFt = -10000;
    double headingCorrectionDeg = -999;
    double turnRateDps = -99999;
    double aux1 = -999, aux2 = -999, aux3 = -999, aux4 = -99999, aux5 = -999;
    double aux6 = -999; // kt/s
    double aux7 = -999, aux8 = -999, aux9 = -999;
    bool headingAdjustFlag = false, headingFreeFlag = false, rollInvalidFlag = false,
         singleSupplyFlag = false, attitudeDegradedFlag = false;
    bool testActive = false;
    int32_t alignStatus = 0; // 1 powering up, 4 aligned, 5 warm start
    bool recoverableFault = false;
    double powerUpRemaining = 0, alignPhase1Remaining = 0, alignPhase2Remaining = 0; // seconds
    bool spareFlag1 = false, spareFlag2 = false, spareFlag3 = false;
};
