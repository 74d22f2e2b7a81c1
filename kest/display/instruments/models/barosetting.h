// The altimeter setting, with its box under the tape.
#pragma once

#include "kest/display/instruments/models/altimeterwidget.h"
#include "kest/display/setup/optioncodes.h"

#include <atomic>

// Units are those of BaroUnit; any other number counts as inches.
class BaroSetting : public AltimeterWidget {
public:
    void Layout() override;
    void Draw() override;

    float GetInches() const { return GetValue(BaroUnit::inHg); }
    float GetValue(int units) const;
    int GetUnits() const { return setting.load().units; }

    void SetInches(float inches);
    void SetStandard();
    void SetUnits(int units);
    void Adjust(float steps);

    static float Clamp(float value, int units); // telegramconversions.cpp has the same limits
    static bool IsMetric(int units) { return units == BaroUnit::mb || units == BaroUnit::hPa; }

private:
    struct alignas(8) Setting {
        float value;
        int32_t units;
    };
    void Store(float value, int units);

    std::atomic<Setting> setting = Setting { 29.92f, BaroUnit::inHg }; // other rate groups read it
};

extern BaroSetting baroSetting;
