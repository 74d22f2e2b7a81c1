// What the link sends on the display's serial channels: the sensor unit's telegrams and the engine's lines.
#include "kest/components/nav/angles.h"
#include "kest/display/common/telegram.h"
#include "kest/links/pfd/cshwpfd.h"

#include <cstdio>

using namespace TelegramCounts;

constexpr int sensorChannel = 0, engineChannel = 7; // where the display's tasks listen

// What doesn't fit keeps its low bits.
static int16_t Field(double value) { return int16_t(ToInt32(value)); }

static int16_t AngleField(double degrees) { return Field(degrees * radiansPerDegree * perRadian); }

template <typename Payload> static void QueueTelegram(PfdHost& host, TelegramId id, const Payload& payload)
{
    struct [[gnu::packed]] {
        TelegramHeader header;
        Payload payload;
    } telegram { { .unitClass = displayUnit, .id = id, .length = sizeof telegram }, payload };
    SealTelegram(&telegram, sizeof telegram);
    host.QueueSerialFrame(sensorChannel, &telegram, sizeof telegram);
}

void CSHWPFD::SendTelegrams()
{
    const auto& attitude = inputs.attitude;
    QueueTelegram(host, TelegramAttitude,
        AhrsTelegram {
            .heading
            = AngleField(WrapTurn(attitude.heading)), // by one turn only: a marker stays out of range
            .pitch = AngleField(attitude.pitch),
            .roll = AngleField(attitude.roll),
            .turnRate = AngleField(attitude.turnRate),
            .lateralAcceleration = Field(attitude.lateralAcceleration * perMetreASecondSquared),
            .validity = attitude.status,
            .sequence = sequence,
        });

    const auto& air = inputs.airData;
    QueueTelegram(host, TelegramAirData,
        AdcTelegram {
            .indicatedAirspeed = uint16_t(Field(air.indicatedAirspeed * perKnot)),
            .trueAirspeed = uint16_t(Field(air.trueAirspeed * perKnot)),
            .pressureAltitude = uint16_t(Field(air.pressureAltitude - lowestAltitude)),
            .altitudeRate = Field(air.altitudeRate),
            .totalTemp = Field(air.totalAirTemperature * perDegreeCelsius),
            .validity = air.invalidBits,
            .sequence = sequence,
        });

    struct [[gnu::packed]] CountdownPayload {
        int16_t state, firstTime, secondTime, remaining, spare;
    };
    const auto& countdown = inputs.countdown;
    QueueTelegram(host, TelegramCountdown,
        CountdownPayload { Field(countdown.state), Field(countdown.firstTime), Field(countdown.secondTime),
            Field(countdown.remaining), 0 });
    sequence++;
}

constexpr size_t longestText = 200;

static void QueueLine(PfdHost& host, const char* text)
{
    int16_t check = 0;
    for (const char* letter = text; *letter; letter++)
        check = int16_t(check + int8_t(*letter));
    char line[longestText + sizeof "FFFFFFFF\r\n"];
    host.QueueSerialFrame(engineChannel, line, snprintf(line, sizeof line, "%s%04X\r\n", text, check));
}

void CSHWPFD::SendEngineLines()
{
    QueueLine(host, R"("AC","MAP","FF","RPM","OILP","OAT","VDC1","VDC2",)");
    const auto& engine = inputs.engine;
    char values[longestText];
    snprintf(values, sizeof values, "%.0f,%.0f,%.0f,%.0f,%.0f,%.0f,%.0f,%.0f,", engine.aircraftCode,
        engine.manifoldPressure, engine.fuelFlow, engine.rpm, engine.oilPressure,
        engine.outsideAirTemperature, engine.firstBusVolts, engine.secondBusVolts);
    QueueLine(host, values);
}
