#include "kest/display/devices/receivers/flightplanassembler.h"
#include "tests/kest/display/devices/devicerig.h"
#include "tests/kest/display/devices/navigator.h"

struct Route : testing::Test {
    void Take(const Words& words, double variation = 0)
    {
        for (uint32_t word : words)
            assembler.TakeWord(word, variation);
    }

    std::string Idents() const
    {
        std::string idents;
        for (int i = 0; i < route.count; i++)
            idents += route.waypoints[i].ident + std::string(route.waypoints[i].flagged ? "* " : " ");
        return idents;
    }

    FlightPlanAssembler assembler;
    const GPSRouteData& route = assembler.GetRoute();
    const std::vector<PlanRecord> valley { { "KLVK", 37.69, -121.82 }, { "ALTAM", 37.81, -121.75 },
        { "ECA", 37.83, -121.17 } };
};

TEST_F(Route, HasItsWaypointsLegsAndDestination)
{
    assembler.SetLeg(1, 4);
    Take(PlanWords({ { "START", 0, 0, At(13, 2) }, { "NEAR", 0.0005, 0 }, { "GAP", 1, 0, endsInGap },
        { "RW25R", -2, -3, 0, { Word(0300, 3, At(26, 3)) } }, { "MISSED", -2, -4 } }));

    EXPECT_EQ(Idents(), "START NEAR* GAP* RW25R* MISSED ");
    EXPECT_EQ(+route.activeIndex, 3);
    EXPECT_EQ(+route.destinationIndex, 3);
    EXPECT_EQ(+route.lastIndex, 4);
    EXPECT_EQ(+route.waypoints[0].kind, 3);
    EXPECT_EQ(+route.waypoints[3].kind, 7);
    EXPECT_NEAR(route.waypoints[3].longitude, -3, 1e-4);
    EXPECT_EQ(+route.legs[0].distance, 0);
    EXPECT_NEAR(route.legs[1].distance, 59.67, 0.02); // a degree of latitude is shortest at the equator
    EXPECT_EQ(+route.legs[2].type, RouteLeg::Gap);
    EXPECT_EQ(+route.legs[2].distance, 0);
}

TEST_F(Route, AnArcEndsAtAWaypointOfItsOwn)
{
    for (int turn : { 1, -1 }) {
        Take(
            PlanWords({ { "ARC", 0, 0, 0, ArcWords(0, 6, 90, turn > 0) }, { "NEXT", 0.1, turn * 0.6 } }), 14);
        ASSERT_EQ(Idents(), "ARC  NEXT ");
        EXPECT_EQ(+route.legs[0].type, RouteLeg::Arc);
        EXPECT_EQ(+route.legs[0].course, 346);
        EXPECT_EQ(+route.legs[0].angle, turn * 90);
        EXPECT_NEAR(route.legs[0].distance, 9.425, 0.001);
        EXPECT_NEAR(route.waypoints[1].latitude, 0.1, 1e-4);
        EXPECT_NEAR(route.waypoints[1].longitude, turn * 0.1, 1e-4);
        EXPECT_NEAR(route.legs[1].distance, 30.05, 0.02);
    }
}

TEST_F(Route, ASpoiledTransferLeavesTheLastRouteAndTheNextOneIsTaken)
{
    const std::function<void(Words&)> faults[] = {
        [](Words& words) { words[9] = Damaged(words[9]); },
        [](Words& words) { words[9] = Bnr(0306, 5, 1, 9); }, // only the checksum shows it
        [](Words& words) { words.erase(words.begin() + 8); }, // a record's header
        [](Words& words) { words.erase(words.begin() + 7); }, // its checksum
        [](Words& words) { words.erase(words.begin()); },
        [](Words& words) { words.resize(17); },
    };
    for (const auto& fault : faults) {
        Take(PlanWords(valley));
        int sequence = assembler.GetSequence();
        Words words = PlanWords({ { "A" }, { "B" }, { "C" } });
        fault(words);
        Take(words);
        EXPECT_EQ(assembler.GetSequence(), sequence) << &fault - faults;
        EXPECT_EQ(Idents(), "KLVK ALTAM ECA ");
    }
    EXPECT_EQ(assembler.GetSequence(), int(std::size(faults)));
}

TEST_F(Route, TheH90sNavigatorSendsThePlainSum)
{
    Take(PlanWords(valley, true));
    EXPECT_EQ(+route.count, 0);
    systemSetup.SetModel(Model::h90);
    Take(PlanWords(valley, true));
    EXPECT_EQ(+route.count, 3);
}

TEST_F(Route, HoldsAtMost200Waypoints)
{
    Take(PlanWords(std::vector<PlanRecord>(300, { "MANY" }))); // its header has room for 300 modulo 128
    EXPECT_EQ(+route.count, 44);

    Take({ Word(0074, 3) });
    for (int i = 0; i < 300; i++)
        Take(RecordWords({ "EVER" }, 1));
    EXPECT_EQ(assembler.GetSequence(), 1);

    std::vector<PlanRecord> arcs(127, { "ARC", 0, 0, 0, ArcWords(0, 6, 90, true) });
    arcs[0].more.clear();
    Take(PlanWords(arcs));
    EXPECT_EQ(+route.count, 200);
}

TEST(Geodesy, MeasuresOnTheEllipsoidAndAlwaysEnds)
{
    // Flinders Peak to Buninyong, as the surveyors give it.
    Geodesic line = GeodesicInverse({ -37.951033417, 144.424867889 }, { -37.652821139, 143.926495528 });
    EXPECT_NEAR(line.distance * 1852, 54972.271, 0.002);
    EXPECT_NEAR(line.initialAzimuth, 306.868158, 1e-5);
    EXPECT_NEAR(line.finalAzimuth, 307.173631, 1e-5);

    EXPECT_NEAR(GeodesicInverse({ 0, 179.5 }, { 0, -179.5 }).distance, 60.108, 0.001);
    EXPECT_EQ(GeodesicInverse({ 12, 34 }, { 12, 34 }).distance, 0);
    EXPECT_NEAR(GeodesicInverse({ 0, 0 }, { 0.1, 179.8 }).distance, 10790, 20);
    EXPECT_NEAR(GeodesicInverse({ 90, 0 }, { -90, 0 }).distance, 10801, 2);
    EXPECT_NEAR(DestinationPoint({ 89, 0 }, 60, 0).latitude, 90, 1e-5);
    EXPECT_NEAR(DestinationPoint({ 0, 179.5 }, 60, 90).longitude, -179.5, 1e-9);
}
