// The records of the logs, as they are stored and downloaded: little-endian, without gaps.
#pragma once

#include "kest/display/blocks/flightdirector.h"
#include "kest/display/blocks/timedata.h"
#include "kest/display/maintenance/storage/recordfile.h"
#include "kest/generic/include/toint32.h"

// Cut toward zero. What doesn't fit keeps its low 16 bits.
constexpr int16_t Low16(double value) { return int16_t(ToInt32(value)); }

struct [[gnu::packed]] EventRecord {
    static constexpr uint8_t logCleared = 2; // the Event Log page shows nothing older

    uint32_t milliseconds = 0; // since the start
    int32_t hobbsMinutes = 0;
    TimeDataDate date;
    TimeDataClock time;
    uint8_t code = 0;
};
static_assert(sizeof(EventRecord) == eventsLog.recordSize);

struct [[gnu::packed]] SysInfoRecord {
    enum Type : uint8_t {
        adcEngineering = 1,
        ahrsEngineering,
        attitudeTelegram,
        airDataTelegram,
        ratesTelegram,
        hxbValues,
        bnrwValues,
        dlntValues,
        flightDirector,
        linkStatus,
    };

    uint32_t milliseconds = 0;
    int32_t hobbsMinutes = 0;
    uint8_t value = 0; // whether the data were stale, for the types that know it
    uint8_t data[80] = {};
    Type type {};
};
static_assert(sizeof(SysInfoRecord) == sysInfoLog.recordSize);

struct [[gnu::packed]] FdrRecord {
    enum Type : uint16_t {
        start = 1,
        hobbs,
        pilotSettings,
        attitude,
        airData,
        flightDirector,
        hsi,
        navigation,
        position,
    };

    Type recordType {};
    uint8_t payload[38] = {};
};
static_assert(sizeof(FdrRecord) == fdrLog.recordSize);

// The payloads follow.

struct [[gnu::packed]] FdrPilotSettings {
    float baroSetting;
    int16_t altitudeBug; // feet + 2000
    int16_t headingBug, vsiBug, minimums;
    uint8_t viewMode, mapRangeIndex;
};
static_assert(sizeof(FdrPilotSettings) == 14);

// Also a snapshot of the health server.
struct [[gnu::packed]] FlightDirectorSummary {
    static FlightDirectorSummary Of(const FlightDirectorData& director);

    uint32_t annunciators = 0;
    int16_t pitchCommand = 0, rollCommand = 0; // hundredths of a degree
    uint8_t flags = 0; // bit 0 the autopilot follows; valid: 1 the display flag, 2 pitch, 3 roll
    uint8_t sequence = 0;
};
static_assert(sizeof(FlightDirectorSummary) == 10);

struct [[gnu::packed]] FdrHsiState {
    int16_t activeCourse, activeBearing; // hundredths of a degree
    int16_t lateralDeviation, verticalDeviation; // thousandths of full scale
    int16_t selectedCourse; // hundredths of a degree
    uint8_t lateralKind, verticalKind, source, gpsReserved;
    uint8_t flags; // valid: bit 0 course, 1 bearing, 2 lateral, 3 vertical; 4 back course
};
static_assert(sizeof(FdrHsiState) == 15);

struct [[gnu::packed]] FdrNavigation {
    enum Direction : uint8_t { none, isCourse, isBearing };

    int32_t spare = 0;
    int16_t distance = 0; // tenths of a nautical mile
    int16_t degrees = 0;
    int16_t frequency = 0; // hundredths of a MHz
    int16_t ete = 0; // seconds
    Direction direction = none;
    char waypoint[9] = {};
};
static_assert(sizeof(FdrNavigation) == 22);

struct [[gnu::packed]] FdrPosition {
    uint32_t milliseconds = 0;
    float longitude = 0, latitude = 0;
    TimeDataDate date;
    TimeDataClock time;
    int16_t groundSpeed = 0;
};
static_assert(sizeof(FdrPosition) == 21);
