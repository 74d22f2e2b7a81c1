// The values that the display sends to other avionics, and their ARINC labels.
#pragma once

#include "kest/display/devices/arinc/fieldlist.h"

#include <array>
#include <span>

struct ArincOutputRecord {
    StatusValue9 groundSpeed; // knots
    StatusValue9 outsideAirTemp; // no table sends it
    StatusValue9 selectedAltitude, pressureAltitude, baroCorrectedAltitude; // feet
    StatusValue9 mach, label211, label333; // nothing computes them
    StatusValue9 computedAirspeed, trueAirspeed; // knots
    StatusValue9 altitudeRate; // feet a minute
    StatusValue9 airTemp; // degrees Celsius
    StatusValue9 heading, pitch, roll; // degrees
    StatusValue9 yawRate; // degrees a second
    StatusValue9 baroSetting; // inches of mercury
    StatusValue9 radioHeight; // feet
    StatusValue9 distance; // nautical miles
    StatusValue5 navMode, navSource;

    // Whole words, sent as they are but for their labels and parities.
    uint32_t rollSteering = 0, localizer = 0, glideslope = 0;
    uint32_t utc = 0, date = 0, selectedCourse = 0;
    uint32_t word270 = 0, word371 = 0, word377 = 0;
};

// When a word goes out. How slow the last three are is its task's affair.
enum ArincGroup { EveryCycle, EvenCycles, OddCycles, SlowGroup, SlowerGroup, SlowestGroup };

class ArincLabelTable {
public:
    virtual ~ArincLabelTable() = default;

    std::span<const uint32_t> Collect(int group); // encoded, in the table's order; good until the next call
    virtual void Setup(ArincOutputRecord& record) = 0;

protected:
    ArincFieldList fields;

private:
    std::array<uint32_t, 15> words {};
};

struct NavLabelTable : ArincLabelTable {
    void Setup(ArincOutputRecord& record) override;
};

struct AirDataLabelTable : ArincLabelTable {
    void Setup(ArincOutputRecord& record) override;
};

struct GpsLabelTable : ArincLabelTable {
    void Setup(ArincOutputRecord& record) override;
};

struct AttitudeLabelTable : ArincLabelTable {
    void Setup(ArincOutputRecord& record) override;
};
