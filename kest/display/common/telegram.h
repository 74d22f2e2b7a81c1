// The telegrams between the display and the sensor unit, on serial channel 0. Numbers are little-endian.
// Other people's simulations send them too, so no byte may change.
#pragma once

#include <cstdint>

enum TelegramId : uint8_t {
    TelegramAttitude = 1,
    TelegramEngineering = 2,
    TelegramRates = 3,
    TelegramAhrsEngineering = 5,
    TelegramAdcEngineering = 7,
    TelegramConfigBlock = 40,
    TelegramAck = 41,
    TelegramAirData = 47,
    TelegramCountdown = 48,
    TelegramIdent = 54,
    TelegramAduStatus = 58,
    TelegramMagCalId = 61,
};

constexpr uint8_t displayUnit = 5, fastErectCommand = 52;

// The parts of the sensor unit, as telegrams address them.
enum SensorPart : uint8_t { AttitudeProcessor = 1, InertialUnit = 2, Magnetometer = 3, AirDataUnit = 4 };

// The ones' complement of the ones' complement sum of the 16-bit words; an odd last byte is a high one.
uint16_t TelegramPayloadChecksum(const void* data, int length);

struct [[gnu::packed]] TelegramHeader {
    uint8_t ComputeChecksum() const; // what makes the eight bytes sum to 0

    uint8_t start = '$';
    uint8_t unitClass = 0; // for whom it is
    uint8_t variant = 0; // from whom
    uint8_t id = 0;
    uint8_t length = 0; // with this header
    uint8_t check = 0;
    uint16_t payloadChecksum = 0;
};
static_assert(sizeof(TelegramHeader) == 8);

// Stores both checksums in the header of a telegram that is otherwise complete.
void SealTelegram(void* telegram, int length);

// The scales of the sensor unit's whole numbers.
namespace TelegramCounts {
constexpr double perRadian = 1024, perKnot = 64, perMetreASecondSquared = 64, perDegreeCelsius = 10;
constexpr double lowestAltitude = -2000; // feet; counted from here
}

struct [[gnu::packed]] AhrsTelegram {
    int16_t heading = 0, pitch = 0, roll = 0, turnRate = 0, lateralAcceleration = 0;
    // Bit 0 fast erect; not valid: 1 heading, 2 pitch and roll, 3 turn rate, 4 acceleration; 7 crosscheck.
    uint8_t validity = 255;
    uint8_t sequence = 0;
};
static_assert(sizeof(AhrsTelegram) == 12);

struct [[gnu::packed]] AdcTelegram {
    uint16_t indicatedAirspeed = 0, trueAirspeed = 0;
    uint16_t pressureAltitude = 0;
    int16_t altitudeRate = 0; // feet a minute
    int16_t totalTemp = 0;
    // Not valid: bit 0 altitude, 1 indicated airspeed, 2 temperature, 3 true airspeed, 4 altitude rate.
    uint8_t validity = 31;
    uint8_t sequence = 0;
};
static_assert(sizeof(AdcTelegram) == 12);
