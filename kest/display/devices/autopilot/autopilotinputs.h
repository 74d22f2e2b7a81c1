// Parse the autopilot's messages into the flight director's record. False: nobody need see it yet.
#pragma once

#include "kest/display/blocks/flightdirector.h"

bool ParseAnalogInputs(FlightDirectorData& director, const uint8_t* payload, int32_t autopilotType);
bool ParseModeDiscretes(FlightDirectorData& director, const uint8_t* payload);
