// Parse the autopilot's messages into the flight director's record. True when the record is to be written.
#pragma once

#include "kest/display/blocks/flightdirector.h"

bool ParseAnalogInputs(FlightDirectorData& director, const uint8_t* payload, int32_t autopilotType);
bool ParseModeDiscretes(FlightDirectorData& director, const uint8_t* payload);
