// The readers of the navigation display. Its task opens and reads them; its widgets, the navigation sources
// and the keys that act on them ask their getters.
#pragma once

#include "kest/display/blocks/adf.h"
#include "kest/display/blocks/companion.h"
#include "kest/display/blocks/dme.h"
#include "kest/display/blocks/engine.h"
#include "kest/display/blocks/flightdirector.h"
#include "kest/display/blocks/gpsnav.h"
#include "kest/display/blocks/gpsposition.h"
#include "kest/display/blocks/gpsroute.h"
#include "kest/display/blocks/kfc.h"
#include "kest/display/blocks/tacan.h"
#include "kest/display/blocks/vhfnav.h"

struct NavClients {
    Adc1Client adc1;
    Ahrs1Client ahrs1;
    AhrsApClient ahrsAp;
    CountdownClient countdown;
    FlightDirectorClient flightDirector;
    GPSPositionClient gps1Position { "PFD_GPS1PositionData" }, gps2Position { "PFD_GPS2PositionData" };
    GPSNavClient gps1Nav { "PFD_GPS1NavigationData" }, gps2Nav { "PFD_GPS2NavigationData" };
    GPSRouteClient gps1Route { "PFD_GPS1RouteData" }, gps2Route { "PFD_GPS2RouteData" };
    VHFNavClient vhf1 { "PFD_VHF1NavData" }, vhf2 { "PFD_VHF2NavData" };
    AdfClient adf;
    DmeClient dmeLeft { "PFD_DME_DATA L$" }, dmeRight { "PFD_DME_DATA R$" };
    TacanClient tacan;
    KfcClient kfc;
    EngineClient engine;
    CompanionPfdClient companion;
};

extern NavClients navClients;
