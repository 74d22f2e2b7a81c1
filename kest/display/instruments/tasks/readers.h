// The block clients of the primary instruments. Each task reads its own; its widgets and models ask them.
#pragma once

#include "kest/display/blocks/altimeter.h"
#include "kest/display/blocks/companion.h"
#include "kest/display/blocks/engine.h"
#include "kest/display/blocks/flightdirector.h"
#include "kest/display/blocks/gpsnav.h"
#include "kest/display/blocks/gpsposition.h"
#include "kest/display/blocks/kfc.h"
#include "kest/display/blocks/ra.h"
#include "kest/display/blocks/vhfnav.h"

#include <cmath>

// Throws for an infinity or a NaN, like a client for an invalid value.
template <typename Number> Number Finite(Number value)
{
    if (!std::isfinite(value))
        throw Bel::Client::Exception();
    return value;
}

// Of the KFC autopilot's roll discretes.
constexpr int32_t kfcFlightDirectorShown = 128, kfcAutopilotEngaged = 512;

struct AttitudeReaders {
    Ahrs1Client ahrs;
    HsiClient hsi;
    VHFNavClient vhf1 { "PFD_VHF1NavData" }, vhf2 { "PFD_VHF2NavData" };
    FlightDirectorClient flightDirector;
    KfcClient kfc;
};

struct VerticalReaders {
    Adc1Client adc;
    FlightDirectorClient flightDirector;
    CompanionPfdClient companion;

    float Altitude() const { return Finite(adc.GetBaroCorrectedAlt()); }
    float VerticalSpeed() const { return Finite(adc.GetAltitudeRate()); }
    bool IsCutOff() const; // a copilot's unit whose bugs no longer reach the autopilot
};

struct AirspeedReaders {
    Adc1Client adc;
    GPSPositionClient gps1 { "PFD_GPS1PositionData" }, gps2 { "PFD_GPS2PositionData" };
    EngineClient engine, rightEngine { "PFD_ENGINE_RIGHT_DATA" };
};

struct AnnunciatorReaders {
    FlightDirectorClient flightDirector;
    HsiClient hsi;
    KfcClient kfc;
    VHFNavClient vhf1 { "PFD_VHF1NavData" }, vhf2 { "PFD_VHF2NavData" };
    GPSNavClient gps1 { "PFD_GPS1NavigationData" };
    RaClient radioAltimeter;
    AltimeterClient altimeter;
};

extern AttitudeReaders attitudeReaders;
extern VerticalReaders altitudeReaders, vsiReaders;
extern AirspeedReaders airspeedReaders;
extern AnnunciatorReaders annunciatorReaders;
