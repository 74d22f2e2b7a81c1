// The blocks that both the recorder and the health server read, each with clients of its own.
#pragma once

#include "kest/display/blocks/adahrs.h"
#include "kest/display/blocks/flash.h"
#include "kest/display/instruments/tasks/readers.h"

#include <algorithm>

struct RecordingReaders {
    bool Open() { return std::ranges::all_of(all, &BlockClient::Open); }
    void Refresh() { std::ranges::for_each(all, &BlockClient::Refresh); }

    TimeClient time;
    Adc1Client adc;
    Ahrs1Client ahrs;
    FlightDirectorClient flightDirector;
    GPSPositionClient gps1 { "PFD_GPS1PositionData" }, gps2 { "PFD_GPS2PositionData" };
    VHFNavClient vhf1 { "PFD_VHF1NavData" }, vhf2 { "PFD_VHF2NavData" };
    CompanionPfdClient companion;
    EngineClient engine;
    FuelClient leftFuel { "PFD_FUEL_DATA_LEFT" }, rightFuel { "PFD_FUEL_DATA_RIGHT" };
    AdahrsClient adahrs;
    FlashManagerClient flashManager;
    AhrsApClient rates;

private:
    BlockClient* const all[15] = { &time, &adc, &ahrs, &flightDirector, &gps1, &gps2, &vhf1, &vhf2,
        &companion, &engine, &leftFuel, &rightFuel, &adahrs, &flashManager, &rates };
};
