// The tasks that record, on blocks of a healthy flight that a test may change.
#pragma once

#include "kest/display/maintenance/recording/fdrtask.h"
#include "kest/display/maintenance/recording/healthserver.h"
#include "kest/display/maintenance/storage/flashmanager.h"
#include "kest/display/maintenance/storage/hobbstimetask.h"
#include "tests/kest/display/rig.h"

struct FlightBlocks {
    static constexpr uint8_t ok = StatusValid;

    void Write()
    {
        auto write = [](auto& record, std::initializer_list<const char*> names) {
            record.sequence++;
            for (const char* name : names)
                WriteBlock(name, record);
        };
        write(sensors, { "PFD_ADAHRS_DATA" });
        write(hsi, { "PFD_HSI_DATA" });
        write(pilot, { pilotSettingsBlock });
        write(companion, { "PFD_COMPANIONPFD_DATA" });
        if (!isPowered)
            return;
        write(director, { "PFD_FlightDirectorData" });
        write(gps[0], { "PFD_GPS1PositionData" });
        write(gps[1], { "PFD_GPS2PositionData" });
        write(leg, { "PFD_GPS1NavigationData" });
        write(vhf, { "PFD_VHF1NavData", "PFD_VHF2NavData" });
        write(engine, { "PFD_ENGINE_DATA", "PFD_ENGINE_RIGHT_DATA" });
        write(fuel, { "PFD_FUEL_DATA_LEFT", "PFD_FUEL_DATA_RIGHT" });
    }

    static constexpr GPSPositionData position { .latitude = 42.5,
        .longitude = -71.25,
        .groundSpeed = 150.9,
        .latitudeStatus = ok,
        .longitudeStatus = ok,
        .groundSpeedStatus = ok,
        .timeStatus = ok,
        .time = { 7, 8, 9 },
        .dateStatus = ok,
        .date = { 2004, 6, 15 } };

    bool isPowered = true; // the units outside the display
    AdahrsData sensors { .ownAttitude = { .validity = 0 },
        .ownAirData = { .validity = 0 },
        .ownRates = { '$', 5, 1, 3 },
        .ahrsTelegram = { .heading = 1000, .validity = 0 },
        .ownAttitudeStale = 0,
        .ownAirDataStale = 0 };
    HsiData hsi { .lateralKind = DevGps,
        .lateralDeviation = -0.25,
        .lateralKindStatus = ok,
        .lateralDeviationStatus = ok,
        .activeCourse = 350.5f,
        .activeBearing = 10,
        .cdiSource = SourceGps1,
        .gps1Course = 90,
        .activeCourseStatus = ok };
    PilotSettingsData pilot { .settings = { 29.92f, 4500, 270, -500.9f, 700, 1, 3 } };
    HsiStateData companion;
    FlightDirectorData director { .pitchCommand = 2.5,
        .rollCommand = -12.349,
        .annunciatorStatus = ok,
        .discretesStatus = ok,
        .pitchCommandStatus = ok,
        .rollCommandStatus = ok };
    GPSPositionData gps[2] = { position, position };
    GPSNavData leg { .waypoint = { 'K', 'T', 'O', 'R' },
        .distance = 12.39,
        .bearing = 10.4,
        .desiredTrack = 350.5,
        .ete = 321.9,
        .label275 = 2,
        .waypointStatus = ok,
        .distanceStatus = ok,
        .bearingStatus = ok,
        .desiredTrackStatus = ok,
        .eteStatus = ok,
        .label275Status = ok };
    VHFNavData vhf { .frequency = 109.5,
        .course = 256,
        .flags = { .localizer = 1 },
        .frequencyStatus = ok,
        .courseStatus = ok,
        .flagsStatus = ok };
    EngineData engine;
    FuelData fuel;
};

struct RecordedFlight : FlightBlocks {
    struct Units : StepTask {
        explicit Units(FlightBlocks& blocks)
        {
            output = [&] { blocks.Write(); };
        }
    } units { *this };

    SomeTasks tasks { { Group50Hz, units }, { Group50Hz, flashManager }, { Group50Hz, healthServer },
        { Group25Hz, fdrTask }, { Group10Hz, hobbsTimeTask } };
    DisplayRig rig { tasks };
};
