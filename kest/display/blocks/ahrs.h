// The blocks of the attitude sensor.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] Ahrs1Data {
    uint8_t sequence = 0;
    float heading = 0; // magnetic, above 0 and up to 360 degrees
    float pitch = 0, roll = 0; // degrees
    float lateralAcceleration = 0; // g
    float turnRate = 0; // degrees a second
    uint8_t fastErect = 0;
    uint8_t validityBit5 = 0, validityBit6 = 0, validityBit7 = 0;
    uint8_t validity = 255; // as the telegram had it
    uint8_t headingStatus = StatusNoData;
    uint8_t pitchStatus = StatusNoData;
    uint8_t rollStatus = StatusNoData;
    uint8_t lateralAccelerationStatus = StatusNoData;
    uint8_t turnRateStatus = StatusNoData;
    uint8_t fastErectStatus = StatusNoData;
};
static_assert(sizeof(Ahrs1Data) == 32);

struct [[gnu::packed]] AhrsApData {
    uint32_t sequence = 0;
    double rates[3] = {}; // about the body's axes, degrees a second
    double accelerations[3] = {}; // metres a second squared
    uint8_t flags[3] = { 255, 255, 255 }; // as the telegram had them
    uint8_t rateStatus[3] = { StatusNoData, StatusNoData, StatusNoData };
    uint8_t accelerationStatus[3] = { StatusNoData, StatusNoData, StatusNoData };
};
static_assert(sizeof(AhrsApData) == 61);

// How far the sensor is with its alignment: "PFD_Countdown1_DATA".
struct [[gnu::packed]] AdahrsSection {
    uint8_t sequence = 0;
    int32_t state = 1; // 1 to 5
    double firstTime = 0, secondTime = 0, countdown = 0; // seconds
    double spare = 0;
    uint8_t stateStatus = StatusNoData;
    uint8_t firstTimeStatus = StatusNoData;
    uint8_t secondTimeStatus = StatusNoData;
    uint8_t countdownStatus = StatusNoData;
};
static_assert(sizeof(AdahrsSection) == 41);

class Ahrs1Client : public TypedClient<Ahrs1Data> {
public:
    explicit Ahrs1Client(const char* name = "PFD_AHRS1_DATA")
        : TypedClient(name, 1.0f)
    {
    }
};

class AhrsApClient : public TypedClient<AhrsApData> {
public:
    explicit AhrsApClient(const char* name = "PFD_AHRS1_AP_DATA")
        : TypedClient(name, 1.0f)
    {
    }
};
