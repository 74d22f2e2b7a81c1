#include "kest/blocks/ios.h"
#include "kest/blocks/ndb.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/shwpfd.h"
#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/generic/include/text.h"
#include "kest/models/sensors/csnvvhf.h"
#include "kest/navdb/navref.h"
#include "kest/navdb/nearest.h"
#include "tests/kest/modules.h"

// One VOR with DME at 50 north, 8 east, and a runway to the east 60 miles north of it, with an ILS and its
// DME.
class VhfReceiver : public ModuleTest {
protected:
    VhfReceiver()
    {
        Place(vor, "ABC", 50);
        vor.frequency = 113.2f;
        vor.variation = 5;
        vor.elevation = 1000;
        SetText(vor.station, "VTHW");

        Place(ilsDme, "IXY", 51);
        ilsDme.frequency = 110.3f;
        ilsDme.elevation = 1000;
        ilsDme.dmeBias = 0.5f;
        SetText(ilsDme.station, " IL");

        SetText(airport.ident, "EDXX");
        airport.elevation = 1000;
        airport.ils = NdbArray<NdbIls>(1);
        NdbIls& ils = airport.ils[0];
        ils.type = 'I';
        SetText(ils.ident, "IXY");
        ils.latitude = 51;
        ils.longitude = 8;
        ils.frequency = 110.3f;
        ils.course = 85;
        ils.trueCourse = 90;
        ils.variation = 5;
        ils.glideSlopeLatitude = 51;
        ils.glideSlopeLongitude = 8;
        ils.airport = &airport;

        NDBclearNearest();
        ndbNearest.vhfs.Insert(&vor, 50);
        ndbNearest.vhfs.Insert(&ilsDme, 50);
        ndbNearest.airports.Insert(&airport, 50);
        database.searchState = ndbSearchComplete;

        SharedData.GSENV = &env;
        SharedData.GSHWCONTROL = &control;
        SharedData.GSHWPFD = &display;
        SharedData.GNDB = &database;
        SharedData.GIOS = &instructor;
        env.onGround = false;
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
    }
    ~VhfReceiver() override
    {
        NDBclearNearest();
        NDBclearStore();
    }

    static void Place(NdbVhf& station, const char* ident, float latitude)
    {
        station.type = 'D';
        SetText(station.ident, ident);
        SetText(station.dmeIdent, ident);
        station.latitude = station.dmeLatitude = latitude;
        station.longitude = station.dmeLongitude = 8;
    }

    // Puts the aircraft to the true bearing from a place and at a height above it, and lets the receiver
    // settle.
    const VhfBlock& Show(double latitude, float bearing, float distance, double height)
    {
        env.latitude = latitude;
        env.longitude = 8;
        MovePositionD(bearing, distance, &env.latitude, &env.longitude);
        env.altitude = height + 1000;
        env.heightAboveGround = height;
        Step(50);
        return receiver.published;
    }

    NdbVhf& vor = (ndb.vhfs.Bucket('A') = NdbArray<NdbVhf>(1))[0];
    NdbVhf& ilsDme = (ndb.vhfs.Bucket('I') = NdbArray<NdbVhf>(1))[0];
    NdbAirport airport;
    EnvOutput env;
    ControlHeadBlock control;
    PfdLinkBlock display;
    NdbInterface database;
    IOSInterface instructor;
    CSNVVHF receiver { "CSNVVHF@test" };
};

TEST_F(VhfReceiver, AVorShowsWhereItIs)
{
    control.navFrequency = 113.2;
    const VhfBlock& out = Show(50, 180, 20, 5000); // south of it
    EXPECT_STREQ(out.ident, "ABC");
    EXPECT_EQ(out.navStatus, vhfReceived);
    EXPECT_FALSE(out.ilsTuned);
    EXPECT_NEAR(out.bearingDeg, 355, 0.01); // magnetic
    EXPECT_NEAR(out.stationDistanceNm, 20, 0.01);
    EXPECT_NEAR(out.dmeDistanceNm, 20.017, 0.01);
    EXPECT_NEAR(out.fixLatDeg, env.latitude, 0.1);

    env.magneticHeading = 340;
    display.courseError = 5; // selects 345
    Step(1);
    EXPECT_EQ(out.toFrom, vhfTo);
    EXPECT_NEAR(out.deviation, 10 * 0.2, 0.01);
    display.courseError = 185; // selects 165
    Step(1);
    EXPECT_EQ(out.toFrom, vhfFrom);
    EXPECT_NEAR(out.deviation, -10 * 0.2, 0.01);
    display.courseError = -999; // selects none
    Step(1);
    EXPECT_EQ(out.toFrom, 0);
    EXPECT_EQ(out.deviation, -99999);
}

// In a turn the error that has come back from the display is older than the present heading.
TEST_F(VhfReceiver, TheCourseErrorBelongsToTheHeadingThatTheDisplayHad)
{
    env.magneticHeading = 80;
    display.magneticHeading[1] = { 70, statusNormal };
    display.courseError = -5;
    Step(1);
    EXPECT_EQ(receiver.published.selectedCourseDeg, 65);
}

TEST_F(VhfReceiver, StationsAreHeardAsFarAsOneSees)
{
    control.navFrequency = 113.2;
    EXPECT_EQ(Show(50, 180, 120, 10000).navStatus, vhfReceived); // 123 nm
    EXPECT_EQ(Show(50, 180, 126, 10000).navStatus, vhfNoStation);
    EXPECT_EQ(receiver.published.bearingDeg, -888);
    EXPECT_EQ(receiver.published.dmeDistanceNm, -2);
    EXPECT_EQ(Show(50, 180, 29, 0).navStatus, vhfReceived);
    EXPECT_EQ(Show(50, 180, 31, 0).navStatus, vhfNoStation);
}

TEST_F(VhfReceiver, AStationStaysTunedWhenNearerOnesFillTheList)
{
    control.navFrequency = 113.2;
    EXPECT_EQ(Show(50, 180, 100, 10000).navStatus, vhfReceived);
    ndbNearest.vhfs = {};
    Step(1);
    EXPECT_EQ(receiver.published.navStatus, vhfReceived);
}

TEST_F(VhfReceiver, OverTheStationTheBearingSwings)
{
    control.navFrequency = 113.2;
    float first = Show(50, 180, 0.1f, 6080).bearingDeg;
    Step(10);
    EXPECT_NEAR(std::abs(WrapTurn(first - receiver.published.bearingDeg)), 72, 1); // 36 to each side
}

TEST_F(VhfReceiver, AnIlsShowsCourseAndGlideSlope)
{
    control.navFrequency = 110.3;
    // On the approach, two degrees off the course, and a little for the meridians; on a path of 4 degrees.
    const VhfBlock& out = Show(51, 268, 10, 10 * 6080 * 0.069927);
    EXPECT_TRUE(out.ilsTuned);
    EXPECT_STREQ(out.ident, "IXY");
    EXPECT_EQ(out.navStatus, vhfValid);
    EXPECT_EQ(out.gsStatus, vhfValid);
    EXPECT_NEAR(out.deviation, -2.2, 0.05);
    EXPECT_NEAR(out.gsDeviation, 1 * 2.857, 0.05);
    EXPECT_NEAR(out.dmeDistanceNm, 10.02 - 0.5, 0.02);
    EXPECT_EQ(out.locCourseDeg, 85);

    airport.ils[0].glideSlopeLongitude = 7.96f; // its antenna stands nearer
    EXPECT_EQ(Show(51, 270, 31, 31 * 6080 * 0.05).navStatus, vhfNoComputedData);
    EXPECT_EQ(out.gsStatus, vhfValid) << "beyond the localizer's range, but not beyond its own";
    Show(51, 268, 10, 10 * 6080 * 0.069927);
    EXPECT_EQ(out.courseDeg, 90);

    struct {
        float bearing, distance;
        int navStatus;
    } cases[] = {
        { 270, 25, vhfValid },
        { 90, 25, vhfValid }, // behind the antenna
        { 220, 20, vhfNoComputedData }, // 50 degrees off the course
        { 220, 10, vhfValid },
    };
    for (const auto& c : cases)
        EXPECT_EQ(Show(51, c.bearing, c.distance, 3000).navStatus, c.navStatus)
            << c.bearing << ' ' << c.distance;
    EXPECT_EQ(Show(51, 270, 10, 13000).navStatus, vhfNoStation); // too high for an approach
}

TEST_F(VhfReceiver, BothEndsOfARunwayMayShareAFrequency)
{
    NdbArray<NdbIls> both(2);
    both[0] = both[1] = airport.ils[0];
    SetText(both[1].ident, "IYX");
    both[1].trueCourse = 270;
    both[1].longitude = 7.96f; // the far end
    airport.ils = std::move(both);
    control.navFrequency = 110.3;
    const VhfBlock& out = Show(51, 90, 10, 3000);
    EXPECT_STREQ(out.ident, "IYX");
    EXPECT_EQ(out.gsStatus, vhfValid);
    Show(51, 90, 0.1f, 30);
    EXPECT_STREQ(out.ident, "IYX") << "it doesn't change over the threshold";
    Show(51, 270, 10, 3000);
    EXPECT_STREQ(out.ident, "IXY");
}

// The instructor chose a runway far away that has the same frequency, and then one nearby that lies lower.
TEST_F(VhfReceiver, AnApproachMayLeadToAnotherAirportThanTheChosenOne)
{
    NdbAirport& chosen = (ndb.airports.Bucket('E') = NdbArray<NdbAirport>(1))[0];
    chosen.type = 'A';
    SetText(chosen.ident, "EDYY");
    chosen.ils = NdbArray<NdbIls>(1);
    chosen.ils[0] = airport.ils[0];
    chosen.ils[0].latitude = 40;
    chosen.ils[0].airport = &chosen;
    instructor.airportIdent = "EDYY";
    control.navFrequency = 110.3;
    EXPECT_EQ(Show(51, 270, 10, 10 * 6080 * 0.052408).navStatus, vhfValid);

    instructor.runwayLatitude = 51.2;
    instructor.runwayLongitude = 8;
    instructor.runwayElevation = 200;
    Step(1);
    EXPECT_NEAR(receiver.published.gsDeviation, 0, 0.05);
}

TEST_F(VhfReceiver, ANewFrequencyIsSearchedAfterHalfASecond)
{
    control.navFrequency = 113.2;
    Show(50, 180, 20, 5000);
    control.navFrequency = 110.3;
    Step(1);
    EXPECT_EQ(receiver.published.navStatus, vhfNoStation);
    control.navFrequency = 113.2;
    Step(5);
    EXPECT_EQ(receiver.published.navStatus, vhfNoStation);
    Step(3);
    EXPECT_EQ(receiver.published.navStatus, vhfReceived);
    EXPECT_STREQ(receiver.published.ident, ""); // the Morse code takes its time
    Step(30);
    EXPECT_STREQ(receiver.published.ident, "ABC");
}

TEST_F(VhfReceiver, TheInstructorFailsStations)
{
    control.navFrequency = 110.3;
    airport.ils[0].faults = ndbFaultGlideSlope;
    const VhfBlock& out = Show(51, 270, 10, 3000);
    EXPECT_EQ(out.gsStatus, vhfNoComputedData);
    EXPECT_EQ(out.navStatus, vhfValid);
    ilsDme.faults = ndbFaultDme;
    Step(1);
    EXPECT_EQ(out.dmeDistanceNm, -1);
    EXPECT_STREQ(out.ident, "");
    airport.ils[0].faults = ndbFaultSignal;
    Step(1);
    EXPECT_EQ(out.deviation, -88888);
    EXPECT_EQ(out.bearingDeg, -888);
}

TEST_F(VhfReceiver, AReloadedDatabaseLeavesNothingBehind)
{
    control.navFrequency = 113.2;
    EXPECT_EQ(Show(50, 180, 20, 5000).navStatus, vhfReceived);
    NDBclearNearest();
    NDBclearStore();
    database.searchState = ndbSearchNeeded;
    Step(1);
    EXPECT_EQ(receiver.published.navStatus, vhfNoStation);
}

// Whatever another program keeps behind the published block.
TEST_F(VhfReceiver, GoesOnFromASnapshotOfAnyProgram)
{
    control.navFrequency = 113.2;
    ASSERT_STREQ(Show(50, 180, 20, 5000).ident, "ABC");
    SnapFields saved;
    receiver.Snap(saved);
    std::string block = saved.Written();
    std::fill(block.end() - 142, block.end(), '\x41');

    control.navFrequency = 110.3;
    Step(10);
    SnapFields fields(block);
    receiver.Snap(fields);
    control.navFrequency = 113.2;
    Step(1);
    EXPECT_STREQ(receiver.published.ident, "ABC");
    EXPECT_EQ(receiver.published.frequency, 113.2f);

    control.navFrequency = 110.3; // and from now on a new station takes its three seconds again
    Step(25);
    EXPECT_STREQ(receiver.published.ident, "");
    Step(10);
    EXPECT_STREQ(receiver.published.ident, "IXY");
}

TEST_F(VhfReceiver, TakesASnapshotWhoseStationHasAnotherNameNow)
{
    NDBjoinSnapshots();
    control.navFrequency = 113.2;
    ASSERT_STREQ(Show(50, 180, 20, 5000).ident, "ABC");
    SnapFields saved;
    receiver.Snap(saved);
    SetText(vor.ident, "ABD");
    SnapFields fields(saved.Written());
    receiver.Snap(fields);
    EXPECT_FALSE(fields.Failed()) << fields.missingRecords;
    Step(1);
    EXPECT_STREQ(receiver.published.ident, "ABD");

    vor.frequency = 113.3f;
    Step(1);
    EXPECT_EQ(receiver.published.navStatus, vhfNoStation) << "it has moved to another frequency";
}

TEST_F(VhfReceiver, WithoutAStationItsSnapshotIsSmall)
{
    SnapFields fields;
    receiver.Snap(fields);
    EXPECT_EQ(fields.Written().size(), 257);
}
