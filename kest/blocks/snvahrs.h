// Output of the attitude and heading reference; it starts as after a failure. Snapshots rely on these types.
#pragma once

#include "kest/components/nav/novalue.h"

#include <cstdint>

enum AhrsAlignStatus { ahrsPoweringUp = 1, ahrsAligned = 4, ahrsWarmStarted = 5 };

struct AhrsBlock {
    bool valid = false;
    int16_t attitudeMode = 0, headingMode = 0; // 0 until aligned, then 2
    double pitchDeg = noValue, rollDeg = noValue;
    double headingDeg = noValue, heading2Deg = noValue; // magnetic and true
    double verticalSpeedFpm = noData;
    double baroAltitudeFt = noAltitude;
    double headingCorrectionDeg = noValue;
    double turnRateDps = noData;
    double aux1 = noValue, aux2 = noValue, aux3 = noValue, aux4 = noData, aux5 = noValue;
    double aux6 = noValue; // kt/s
    double aux7 = noValue, aux8 = noValue, aux9 = noValue;
    bool headingAdjustFlag = false, headingFreeFlag = false, rollInvalidFlag = false,
         singleSupplyFlag = false, attitudeDegradedFlag = false;
    bool testActive = false;
    int32_t alignStatus = 0; // an AhrsAlignStatus, at first 0; the flight display gets the number
    bool recoverableFault = false;
    double powerUpRemaining = 0, alignPhase1Remaining = 0, alignPhase2Remaining = 0; // seconds
    bool spareFlag1 = false, spareFlag2 = false, spareFlag3 = false;
};
