// What the VHF navigation receiver publishes. It starts without a station. Snapshots rely on these types.
#pragma once

#include "kest/components/nav/novalue.h"

#include <cstdint>

enum VhfStatus : uint8_t { vhfNoStation = 1, vhfReceived = 2, vhfNoComputedData = 4, vhfValid = 5 };
enum VhfToFrom : uint8_t { vhfNeither, vhfTo, vhfFrom }; // lessons compare the numbers

struct VhfBlock {
    char ident[9] = "", dmeIdent[9] = "";
    float frequency = 108; // MHz
    bool receiving = false;
    float bearingDeg = notComputed; // magnetic, to the station
    float selectedCourseDeg = 0;
    float locCourseDeg = notComputed, courseDeg = notComputed;
    float deviation = notComputedData; // noData without a course
    float dmeDistanceNm = -2; // -2 without a station, -1 when suppressed
    float stationDistanceNm = -2;
    float gsDeviation = notComputedData;
    char classText[7] = "";
    uint8_t navStatus = vhfNoStation, gsStatus = vhfNoStation;
    uint8_t toFrom = vhfNeither;
    double courseRestSeconds = 0; // since the selected course was last turned
    float declinationDeg = 0;
    bool ilsTuned = false;
    double spareValue = notComputed;
    uint8_t flags = 0; // of the station's record
    bool identSuppressed = false;
    double stationLatDeg = noValue, stationLonDeg = noValue;
    double fixLatDeg = notComputed, fixLonDeg = notComputed; // from bearing and distance
    bool testFlag1 = false, testFlag2 = false, testFlag3 = false;
};
