#include "kest/display/blocks/dme.h"
#include "kest/display/blocks/tacan.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "tests/kest/display/gallery/flight.h"
#include "tests/kest/display/gallery/gallery.h"

// All four symbols, and an arc to the left about the aircraft.
static Flight OnRoute(Instruments& pfd)
{
    Flight flight(pfd);
    flight.Add("KLVK", Flight::airport, 222, 3);
    flight.Add("ALTAM", Flight::fix, 55, 4.6);
    flight.Activate();
    flight.Add("ECA", Flight::vor, 35, 6.5);
    flight.Add("", Flight::unnamed, 345, 6.5);
    flight.Bend(305, 6.5, -50);
    flight.Add("REIGA", Flight::ndb, 325, 4);
    flight.SetWind(310, 18);
    headingBugModel.SetHeading(70);
    brg1NavSelection.SelectByIndex(SourceVhf1);
    brg2NavSelection.SelectByIndex(SourceGps1);
    pfd.Run(1500);
    return flight;
}

static auto View(int mode, float turnRate = 0, int rangeIndex = 2)
{
    return [=](Instruments& pfd) {
        OnRoute(pfd);
        hsiViewMode.SetMode(mode);
        hsiViewMode.SetRangeIndex(rangeIndex);
        pfd.ahrs.turnRate = turnRate;
        pfd.Run(40);
    };
}

static auto HeadingLost(int mode)
{
    return [=](Instruments& pfd) {
        View(mode)(pfd);
        pfd.ahrs.headingStatus = pfd.ahrs.turnRateStatus = StatusFailed;
    };
}

static void OnVor(Instruments& pfd)
{
    OnRoute(pfd).receiver.horizontalDeviation = 0.8;
    cdiNavSelection.SelectByIndex(SourceVhf1);
    brg1NavSelection.SelectByIndex(SourceGps1);
    pfd.Run(60);
}

static void CourseLine(Instruments& pfd)
{
    OnRoute(pfd).position.flags.activeIsFrom = 1;
    hsiViewMode.SetMode(HsiViewMode::arcWithMap);
}

static void TacanAndDme(Instruments& pfd)
{
    OnRoute(pfd);
    pfd.Block<TacanData>("PFD_TACAN_DATA") = { .channel = { 107, StatusValid },
        .distance = { 23.4, StatusValid },
        .timeToStation = { 11, StatusValid },
        .bearing = { 20, StatusValid },
        .channelMode = { 2, StatusValid } };
    pfd.Block<DmeData>("PFD_DME_DATA L$")
        = { .frequency = { 16, StatusValid }, .distance = { 12.5, StatusValid } };
    pfd.Block<DmeData>("PFD_DME_DATA R$") = {
        .frequency = { 10.5, StatusValid }, .distance = { 7.2, StatusValid }, .mode = { 4, StatusValid }
    };
    cdiNavSelection.SelectByIndex(SourceTacan);
    brg2NavSelection.SelectByIndex(SourceDmeRight);
    pfd.Run(60);
}

static void EngineInTrouble(Instruments& pfd)
{
    pfd.engine.rpm.value = 2730;
    pfd.engine.oilPressure.value = 22;
    pfd.engine.manifoldPressure.status = StatusFailed;
    pfd.Run(200);
}

static const Scenes scenes {
    { "hsi-rose", View(HsiViewMode::rose) },
    { "hsi-rose-map", View(HsiViewMode::roseWithMap, -3) },
    { "hsi-rose-steep-turn", View(HsiViewMode::rose, 6) },
    { "hsi-arc", View(HsiViewMode::arc, -6) },
    { "hsi-arc-map", View(HsiViewMode::arcWithMap, 3) },
    { "hsi-arc-map-5nm", View(HsiViewMode::arcWithMap, 1.5f, 1) },
    { "hsi-vor", OnVor },
    { "hsi-rose-lost", HeadingLost(HsiViewMode::roseWithMap) },
    { "hsi-arc-lost", HeadingLost(HsiViewMode::arc) },
    { "hsi-short-air-data-box", View(HsiViewMode::rose), { .model = Model::sr20Plus } },
    { "hsi-engine-in-trouble", EngineInTrouble },
    { "hsi-course-line", CourseLine, { "Raytheon", Model::h90 } },
    { "hsi-tacan-and-dme", TacanAndDme, { "Raytheon", Model::h90 } },
    { "hsi-adam", View(HsiViewMode::roseWithMap), { "Adam", Model::a500 } },
};
