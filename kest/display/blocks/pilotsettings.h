// What the pilot has set with the bezel, as the display would keep it over a power cut.
#pragma once

#include <cstdint>

constexpr char pilotSettingsBlock[] = "PFD_PILOT_SETTINGS_DATA";

struct PilotSettings {
    float baroSetting = 0; // inches of mercury
    int32_t altitudeBug = 0, headingBug = 0;
    float vsiBug = 0;
    int32_t minimums = 0;
    int32_t viewMode = 0, mapRangeIndex = 0;
    int32_t reserved = 0;

    bool operator==(const PilotSettings&) const = default;
};

struct PilotSettingsData {
    uint32_t sequence = 0; // never advanced
    PilotSettings settings;
};
static_assert(sizeof(PilotSettings) == 32 && sizeof(PilotSettingsData) == 36);
