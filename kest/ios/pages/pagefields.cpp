#include "kest/ios/pages/pagefields.h"

#include "kest/components/print.h"
#include "kest/generic/include/text.h"
#include "kest/generic/include/toint32.h"

#include <cmath>

constexpr PageField fields[] = {
    { "GROSS_WT", commandGrossWeight, "TBGWENTRY", &IOSItems::grossWeight, "Enter Gross Weight:", "",
        "Gross Weight should be a number" },
    { "ZFW", commandZeroFuelWeight, "TBZFWENTRY", &IOSItems::zeroFuelWeight, "Enter Zero Fuel Weight:", "",
        "Zero Fuel Weight should be a number" },
    { "FUEL_WT", commandFuelWeight, "TBFWENTRY", &IOSItems::fuelWeight, "Enter Fuel Weight:", "",
        "Fuel Weight should be a number" },

    { "WIND_AT_ALT", commandWindAltitude, "TBWIND_AT_ALTENTRY", &IOSItems::windAltitude,
        "Enter Wind @ Altitude:", "Ft", "Wind @ Altitude should be a number", "Wind @ Altitude",
        "Wind @ Altitude" },
    { "WIND_ALT_DIR", commandWindDirectionAloft, "TBWIND_ALT_DIRENTRY", &IOSItems::windDirectionAloft,
        "Enter Wind Direction @ Altitude:", "Deg", "Wind Directioin @ Altitude should be a number",
        "Wind Direction @ Altitude", "Wind Direction @ Altitude" },
    { "WIND_ALT_SPD", commandWindSpeedAloft, "TBWIND_ALT_SPDENTRY", &IOSItems::windSpeedAloft,
        "Enter Wind Speed @ Altitude:", "Kts", "Wind Speed @ Altitude should be a number",
        "Wind Speed @ Altitude", "Wind Speed @ Altitude" },
    { "WIND_GND_DIR", commandSurfaceWindDirection, "TBWIND_GND_DIRENTRY", &IOSItems::surfaceWindDirection,
        "Enter Wind Dir @ Sea Level:", "Deg", "Wind Direction @ Sea Level should be a number",
        "Wind Dir @ Sea Level", "Wind Direction @ Sea Level" },
    { "WIND_GND_SPD", commandSurfaceWindSpeed, "TBWIND_GND_SPDENTRY", &IOSItems::surfaceWindSpeed,
        "Enter Wind Speed @ Sea Level:", "Kts", "Wind Speed @ Sea Level should be a number",
        "Wind Speed @ Sea Level", "Wind Speed @ Sea Level" },

    { "OAT_ALTITUDE", commandOatAltitude, "OAT_ALTITUDE", &IOSItems::oatAltitude, "Enter Altitude", "Ft",
        "OAT Altitude should be a number.", "OAT Altitude", "OAT Altitude" },
    { "OAT_TEMPERATURE", commandOatTemperature, "OAT_TEMPERATURE", &IOSItems::oatTemperature,
        "Enter OAT Temperature", "C'", "OAT Temperature should be a number.", "OAT Temperature",
        "OAT Temperature" },
    { "TEMP_DEV", commandTemperatureDeviation, "TBTEMP_DEVENTRY", &IOSItems::temperatureDeviation,
        "Enter Deviation:", "C'", "Temperature Deviation should be a number", "Temperature Deviation",
        "Temperature Deviation" },

    { "PRESSURE_inHg", commandPressureInHg, "TBPRESSURE_ENTRY", &IOSItems::pressure, "Enter Pressure:",
        "inHg", "Pressure Deviation should be a number", "Pressure Deviation", "Pressure Deviation" },
    { "PRESSURE_mB", commandPressureMb, "", &IOSItems::pressureMb, "Enter Pressure:", "mB",
        "Pressure Mb should be a number", "Pressure in Mb", "Pressure Mb" },
    { "PRESSURE_hPa", commandPressureHpa, "", &IOSItems::pressureHpa, "Enter Pressure:", "hPa",
        "Pressure hPa should be a number", "Pressure hPa", "Pressure hPa" },

    { "Clock", commandClock, "CLOCK", &IOSItems::clock, "", "", "Clock value should be a number" },
    { "TBDISTANCE_EDIT", commandApproachDistance, "", &IOSItems::approachDistance, "Distance from threshold",
        "NM", "", "Distance from threshold", "Distance from threshold" },
};

std::span<const PageField> PageFields() { return fields; }

const PageField* FieldOfCommand(int command)
{
    const PageField* found = std::ranges::find(fields, command, &PageField::command);
    return found != std::end(fields) ? found : nullptr;
}

const PageField* FieldNamed(std::string_view name)
{
    const PageField* found = std::ranges::find_if(
        fields, [&](const PageField& field) { return SameIgnoringCase(field.name, name); });
    return found != std::end(fields) ? found : nullptr;
}

const char* UnitOf(const PageField& field, const IOSConfiguration& config)
{
    if (field.command == commandFuelWeight)
        return config.items.fuelWeight.unitText.c_str();
    return field.IsWeight() ? config.WeightUnit() : field.unit;
}

int32_t& WindOf(const PageField& wind, IOSInterface& published)
{
    enum { surface, aloft };
    switch (wind.command) {
    case commandWindAltitude:
        return published.windAltitude[aloft];
    case commandWindDirectionAloft:
        return published.windDirection[aloft];
    case commandWindSpeedAloft:
        return published.windSpeed[aloft];
    case commandSurfaceWindDirection:
        return published.windDirection[surface];
    default:
        return published.windSpeed[surface];
    }
}

void SetPressureInHg(IOSInterface& published, double inches)
{
    published.pressureInHg = inches;
    published.pressureMb = std::round(inches * millibarsPerInch);
    published.pressurePa = std::round(inches * pascalsPerInch);
}

void SetPressureMb(IOSInterface& published, double millibars)
{
    SetPressureInHg(published, millibars * inchesPerMillibar);
    published.pressureMb = millibars;
}

void SetPressurePa(IOSInterface& published, double pascals)
{
    SetPressureInHg(published, pascals * inchesPerPascal);
    published.pressurePa = pascals;
}

std::string Whole(double value) { return std::to_string(ToInt32(value)); }

std::string Rounded(double value) { return WithDecimals(value, 0); }
std::string Hectopascals(double pascals) { return Whole(std::round(pascals) / 100); }

std::string WithDecimals(double value, int decimals)
{
    std::string text = Printed("%.*f", decimals, value);
    const bool isZero = text.find_first_of("123456789") == text.npos;
    return isZero && text.starts_with('-') ? text.substr(1) : text;
}
