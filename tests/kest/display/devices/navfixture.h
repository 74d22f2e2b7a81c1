// The navigation display's clients, with records that the test fills itself.
#pragma once

#include "kest/display/devices/navigation/hsiserver.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/host/serialtasks.h"
#include "kest/display/setup/systemsetup.h"

#include <gtest/gtest.h>

// In an SR22 heading north, with the first GPS on a leg and the first VHF receiver on a VOR.
struct NavFixture : testing::Test {
    NavFixture()
    {
        Install(Model::sr22);
        serialInputTask.SetPeriod(10);
        attitude = { .heading = 360, .headingStatus = StatusValid };
        gps = { .waypoint = "ALTAM",
            .distance = 7.84,
            .bearing = 12,
            .desiredTrack = 15,
            .ete = 235,
            .horizontalDeviation = -0.4 };
        gps.waypointStatus = gps.distanceStatus = gps.bearingStatus = gps.desiredTrackStatus = gps.eteStatus
            = gps.horizontalDeviationStatus = gps.flightPlanStatus = StatusValid;
        vhf = { .frequency = 116,
            .bearing = 75,
            .course = 70,
            .horizontalDeviation = 0.5,
            .flags = { .toFrom = FlagTo } };
        vhf.frequencyStatus = vhf.bearingStatus = vhf.courseStatus = vhf.horizontalDeviationStatus
            = vhf.flagsStatus = StatusValid;
        Freshen(navClients.ahrs1, navClients.gps1Nav, navClients.gps1Position, navClients.vhf1);
    }

    static void Install(int32_t model)
    {
        systemSetup.SetModel(model);
        BuildLists();
    }

    static void BuildLists()
    {
        UpdateAdfFitted();
        cdiNavSelection.BuildList();
        brg1NavSelection.BuildList();
        brg2NavSelection.BuildList();
    }

    static void Freshen(auto&... clients) { ((clients.record.sequence++, clients.UpdateStale()), ...); }
    static void Expire(BlockClient& client)
    {
        serialInputTask.SetCycle(serialInputTask.GetCycle() + 1000);
        client.UpdateStale();
    }

    Ahrs1Data& attitude = navClients.ahrs1.record;
    GPSNavData& gps = navClients.gps1Nav.record;
    GPSNavFlags& gpsFlags = navClients.gps1Position.record.flags;
    VHFNavData& vhf = navClients.vhf1.record;
    TacanData& tacan = navClients.tacan.record;
};
