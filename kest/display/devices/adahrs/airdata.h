// The air data that the sensor unit does not send.
#pragma once

#include "kest/display/blocks/adc.h"

void ComputeDensityAltitude(Adc1Data& air);

// For aircraft whose temperature probe is wired to the engine data unit; it also corrects the true airspeed.
void ApplyEngineAirTemp(Adc1Data& air, StatusValue9 airTemp);
