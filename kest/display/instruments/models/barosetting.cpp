#include "kest/display/instruments/models/barosetting.h"

#include "kest/display/setup/systemsetup.h"

#include <algorithm>
#include <cmath>

BaroSetting baroSetting;

// Not the physical factor: this one turns the standard 29.92 inches into 1013 hPa, nearly.
constexpr float hectopascalsPerInch = 33.85695f;

static float Converted(float value, int from, int to)
{
    if (BaroSetting::IsMetric(from) == BaroSetting::IsMetric(to))
        return value;
    return BaroSetting::IsMetric(to) ? value * hectopascalsPerInch : value / hectopascalsPerInch;
}

float BaroSetting::Clamp(float value, int units)
{
    return IsMetric(units) ? std::clamp(value, 931.0f, 1067.0f) : std::clamp(value, 27.5f, 31.5f);
}

void BaroSetting::Store(float value, int units)
{
    if (!std::isnan(value))
        setting = { Clamp(value, units), units };
}

void BaroSetting::Layout() { SetUnits(systemSetup.GetBaroUnit()); }

float BaroSetting::GetValue(int units) const
{
    Setting now = setting;
    return Clamp(Converted(now.value, now.units, units), units);
}

// The inches of a whole number of hectopascals give that number again, not a hair less.
void BaroSetting::SetInches(float inches)
{
    int units = GetUnits();
    float value = Converted(inches, BaroUnit::inHg, units), whole = std::ceil(value);
    bool cameFromWhole = Clamp(Converted(whole, units, BaroUnit::inHg), BaroUnit::inHg) == inches;
    Store(IsMetric(units) && cameFromWhole ? whole : value, units);
}

void BaroSetting::SetStandard()
{
    int units = GetUnits();
    Store(IsMetric(units) ? 1013 : 29.92f, units);
}

void BaroSetting::SetUnits(int units) { Store(GetValue(units), units); }

// A change of units leaves a fraction, which the readout cuts off; the first step drops it.
void BaroSetting::Adjust(float steps)
{
    Setting now = setting;
    Store(IsMetric(now.units) ? std::trunc(now.value) + steps : now.value + steps / 100, now.units);
}
