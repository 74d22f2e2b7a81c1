// What the sensor unit says about itself, for the maintenance pages.
#pragma once

#include "kest/display/blocks/blockclient.h"

#include <algorithm>

// "PFD_AHRS1_ENGR_DATA"
struct [[gnu::packed]] Telegram2Data {
    Telegram2Data() { std::fill_n(statuses, sizeof statuses, StatusNoData); }

    uint32_t sequence = 0, timeStamp = 0;
    float angles[3] = {}; // degrees
    float values[19] = {};
    uint16_t words[2] = {};
    uint8_t bytes[4] = {};
    uint8_t spare[2] = {};
    uint8_t flags = 0;
    uint16_t lastWord = 0;
    uint8_t statuses[30];
};
static_assert(sizeof(Telegram2Data) == 139);

// "PFD_AHRS1_MINI_ENGR_DATA"
struct [[gnu::packed]] Ahrs1MiniEngineeringData {
    uint32_t sequence = 0; // the time stamp
    float verticalMisalignment = 0; // degrees
    float derivedVerticalRate = 0; // metres a second squared
    float gyroBias[3] = {}; // degrees a second
    float biasRateDrift[3] = {}; // thousandths of a degree a second squared
    int16_t iruTempCounts = 0;
    float iruTemp = 0; // degrees Celsius
    uint16_t spareFlops = 0;
    uint16_t outOfSequenceMessages = 0;
    int32_t magField[3] = {}; // nanotesla
    uint8_t magSequence = 0;
    uint8_t sequenceIncrement = 0;
};
static_assert(sizeof(Ahrs1MiniEngineeringData) == 60);

// "PFD_ADC1_MINI_ENGR_DATA"
struct [[gnu::packed]] Adc1MiniEngineeringData {
    uint32_t sequence = 0; // the time stamp
    int32_t statusWord = 0;
    int32_t rawDifferentialPressure = 0, rawStaticPressure = 0;
    float differentialPressure = 0, staticPressure = 0; // millibar
    int16_t rawDifferentialTemp = 0, rawStaticTemp = 0; // of the transducers
    float differentialTemp = 0, staticTemp = 0; // degrees Celsius
    int16_t differentialHeater = 0, staticHeater = 0;
    int16_t rawBoardTemp = 0, rawChipTemp = 0;
    float boardTemp = 0;
    int16_t voltage5 = 0, voltage8 = 0;
    uint8_t telegramSequence = 0;
};
static_assert(sizeof(Adc1MiniEngineeringData) == 53);

class Ahrs1EngineeringClient : public TypedClient<Ahrs1MiniEngineeringData> {
public:
    explicit Ahrs1EngineeringClient(const char* name = "PFD_AHRS1_MINI_ENGR_DATA")
        : TypedClient(name, 2.0f)
    {
    }
};

class Adc1EngineeringClient : public TypedClient<Adc1MiniEngineeringData> {
public:
    explicit Adc1EngineeringClient(const char* name = "PFD_ADC1_MINI_ENGR_DATA")
        : TypedClient(name, 2.0f)
    {
    }
};
