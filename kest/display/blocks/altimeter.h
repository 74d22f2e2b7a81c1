// What the pilot has set on the altimeter.
#pragma once

#include "kest/display/blocks/hsi.h"

struct [[gnu::packed]] AltimeterData {
    uint32_t sequence = 0;
    double altitudeBug = 0; // feet
    double baroSetting = 0; // inches of mercury
    int32_t altitudeBugMode = 0; // AltimeterBug::VerticalState
    uint8_t minimumsAlert = 0;
    int32_t minimums = 0; // feet
    uint8_t baroSettingStatus = StatusNoData;
    uint8_t altitudeBugStatus = StatusNoData;
    uint8_t altitudeBugModeStatus = StatusNoData;
    HsiStateData companion; // only sequences are set: the last messages taken over from the other display
};
static_assert(sizeof(AltimeterData) == 170);

class AltimeterClient : public TypedClient<AltimeterData> {
public:
    explicit AltimeterClient(const char* name = "PFD_ALTIMETER_DATA")
        : TypedClient(name, 1.0f)
    {
    }

    double GetBaroSetting() const
    {
        return Checked<Bel::Client::BadAltimeter>(record.baroSetting, record.baroSettingStatus);
    }
    bool GetMinimumsAlertFlag() const { return record.minimumsAlert; }
};
