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
    uint8_t validity = 255; // as the telegram had it: a bit that is set is a fault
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

// How far the sensor is with its alignment: "PFD_Countdown1_DATA". The states have the numbers that it sends.
struct [[gnu::packed]] AdahrsSection {
    uint8_t sequence = 0;
    enum State : int32_t { Starting = 1, InitialAlignment, Aligning, FastErect, QuickRestart };
    int32_t state = Starting;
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

    float GetMagHeading() const
    {
        return Checked<Bel::Client::BadMagHeading>(record.heading, record.headingStatus);
    }
    float GetPitch() const { return Checked<Bel::Client::BadPitch>(record.pitch, record.pitchStatus); }
    float GetRoll() const { return Checked<Bel::Client::BadRoll>(record.roll, record.rollStatus); }
    float GetLateralAcceleration() const
    {
        return Checked<Bel::Client::BadLateralAcceleration>(
            record.lateralAcceleration, record.lateralAccelerationStatus);
    }
    float GetTurnRate() const
    {
        return Checked<Bel::Client::BadTurnRate>(record.turnRate, record.turnRateStatus);
    }
    bool GetFastErectFlag() const
    {
        return Checked<Bel::Client::BadAHRS>(record.fastErect, record.fastErectStatus);
    }
};

class AhrsApClient : public TypedClient<AhrsApData> {
public:
    explicit AhrsApClient(const char* name = "PFD_AHRS1_AP_DATA")
        : TypedClient(name, 1.0f)
    {
    }

    // As last read, whatever their status.
    uint8_t GetModeFlags() const { return record.flags[0]; }
    uint8_t GetAuxFlags() const { return record.flags[2]; }
    double GetAccelX() const { return record.accelerations[0]; }
    double GetAccelY() const { return record.accelerations[1]; }
    double GetAccelZ() const { return record.accelerations[2]; }
};

class CountdownClient : public TypedClient<AdahrsSection> {
public:
    explicit CountdownClient(const char* name = "PFD_Countdown1_DATA")
        : TypedClient(name, 5.0f)
    {
    }

    int32_t GetState() const { return Checked<Bel::Client::BadCountdown>(record.state, record.stateStatus); }
    double GetTimeA() const
    {
        return Checked<Bel::Client::BadCountdown>(record.firstTime, record.firstTimeStatus);
    }
    double GetTaxiTime() const
    {
        return Checked<Bel::Client::BadCountdown>(record.secondTime, record.secondTimeStatus);
    }
    double GetSeconds() const
    {
        return Checked<Bel::Client::BadCountdown>(record.countdown, record.countdownStatus);
    }
};
