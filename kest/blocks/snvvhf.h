// What the VHF navigation receiver publishes. It starts without a station.
#pragma once

#include "kest/components/nav/novalue.h"

#include <cstdint>

enum VhfStatus : uint8_t { vhfNoStation = 1, vhfReceived = 2, vhfNoComputedData = 4, vhfValid = 5 };
enum VhfToFrom : uint8_t { vhfNeither, vhfTo, vhfFrom };

struct VhfBlock {
    char ident[9] = "", dmeIdent[9] = "";
    float frequency = 108; // MHz
    bool receiving = false;
    float bearingDeg = -888; // magnetic, to the station; -888 without one
    float selectedCourseDeg = 0;
    float locCourseDeg = -888, courseDeg = -888;
    float deviation = -88888; // -88888 without a station, noData without a course
    float dmeDistanceNm = -2; // -2 without a station, -1 when suppressed
    float stationDistanceNm = -2;
    float gsDeviation = -88888;
    char classText[7] = "";
    uint8_t navStatus = vhfNoStation, gsStatus = vhfNoStation;
    uint8_t toFrom = vhfNeither;
    double courseRestSeconds = 0; // since the selected course was last turned
    float declinationDeg = 0;
    bool ilsTuned = false;
    double spareValue = -888;
    uint8_t flags = 0; // of the station's record
    bool identSuppressed = false;
    double stationLatDeg = noValue, stationLonDeg = noValue;
    double fixLatDeg = -888, fixLonDeg = -888; // from bearing and distance
    bool testFlag1 = false, testFlag2 = false, testFlag3 = false;
};
