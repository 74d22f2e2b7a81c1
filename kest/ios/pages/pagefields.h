// The numbers that can be typed into the pages, or into a keyboard that pops up for them.
#pragma once

#include "kest/ios/core/commands.h"
#include "kest/ios/core/configuration.h"

#include <span>
#include <string_view>

struct PageField {
    const char* name;
    IOSCommand command; // opens its keyboard
    const char* hotspot; // gives that command; may be empty
    IOSItem IOSItems::*item;
    const char *prompt, *unit; // on its keyboard
    const char* notANumber = ""; // the message
    const char *pageLabel = "", *keyboardLabel = ""; // in the message about its range

    bool IsWeight() const { return IsAmong(command, commandGrossWeight, commandFuelWeight); }
    bool IsWind() const { return IsAmong(command, commandWindAltitude, commandSurfaceWindSpeed); }
    bool IsOat() const { return IsAmong(command, commandOatAltitude, commandOatTemperature); }
    bool IsPressure() const { return IsAmong(command, commandPressureInHg, commandPressureHpa); }
};

std::span<const PageField> PageFields();
const PageField* FieldOfCommand(int command);
const PageField* FieldNamed(std::string_view name);

const char* UnitOf(const PageField& field, const IOSConfiguration& config);
int32_t& WindOf(const PageField& wind, IOSInterface& published);

// The block holds the pressure in three units.
void SetPressureInHg(IOSInterface& published, double inches);
void SetPressureMb(IOSInterface& published, double millibars);
void SetPressurePa(IOSInterface& published, double pascals);

std::string Whole(double value); // the fraction dropped
std::string Rounded(double value);
std::string Hectopascals(double pascals); // whole ones, cut off as on the flight display
std::string WithDecimals(double value, int decimals); // never "-0"
