// The readers, each on a few lines of its file.
#include "kest/navdb/loadall.h"
#include "kest/navdb/lookups.h"
#include "kest/navdb/queries.h"
#include "tests/kest/navdb/fixture.h"

// Two airports, each with a runway, and something of everything that a file may refer to.
class Load : public Navdb {
protected:
    Load()
    {
        WriteTable("aprt.ndb", "v3.0", "@APT",
            "KAAA,K2,N37000000,W122000000,13.5,100,18000,18000,9000\n"
            "KBBB,K2,N38000000,W121000000,13.5,5,18000,18000,9000\n");
        Write("rwy.ndb",
            "QXVNDBv3.0\n@RWY 2\n"
            "KAAA,K2,-1,2\n"
            "@,RW09,N37000000,W122010000,9000,77.0,100,0,50,150,90.5\n"
            "@,RW27,N37000000,W121590000,9000,257.0,95,_,_,_,_\n"
            "KBBB,K2,1,1\n"
            "@,RW18,N38000000,W121000000,5000,166.0,5,0,50,100,180\n");
        WriteTable("vhf.ndb", "v3.0", "@VHF",
            "ABC,K2,113.50,VTHW,N37000000,W121300000,ABC,N37000000,W121300000,15.0,1200,0\n");
        WriteTable("adf.ndb", "v3.0", "@ADF", "ABC,K2A,350,HOW,N37000000,W121590000,15.0\n");
        WriteTable("wpt.ndb", "v3.0", "@WPT",
            "ALPHA,K2,N37100000,W121300000,13.5\n"
            "FF09,K2,N37000000,W122060000,13.5,KAAA,K2\n"
            "FF18,K2,N38050000,W121000000,13.5,KBBB,K2\n"
            "FF27,K2,N37000000,W121540000,13.5,KAAA,K2\n"
            "FFXX,K2,N37000000,W121540000,13.5,KAAA,_\n");
        EXPECT_EQ(NDBloadAirports("aprt.ndb"), ndbComplete);
        EXPECT_EQ(NDBloadRunways("rwy.ndb"), ndbComplete);
        EXPECT_EQ(NDBloadVhf("vhf.ndb"), ndbComplete);
        EXPECT_EQ(NDBloadAdf("adf.ndb"), ndbComplete);
        EXPECT_EQ(NDBloadWaypoints("wpt.ndb"), ndbComplete);
        EXPECT_EQ(LastWarning(), "");
        kaaa = NDBfindAirport("KAAA");
    }

    NdbAirport* kaaa = nullptr;
};

TEST_F(Load, RunwaysStandAtTheirAirport)
{
    EXPECT_FLOAT_EQ(kaaa->elevation, 100);
    ASSERT_EQ(kaaa->runways.size(), 2);
    EXPECT_EQ(NDBfindRunway("RW27", "KAAA"), &kaaa->runways[1]);
    EXPECT_EQ(kaaa->runways[1].airport, kaaa);
    EXPECT_FLOAT_EQ(kaaa->runways[0].trueBearing, 90.5);
    EXPECT_EQ(kaaa->runways[1].trueBearing, noValue);
    EXPECT_TRUE(NDBfindRunway("RW18", "KBBB", "K2"));
}

TEST_F(Load, AGroupWithoutLinesEmptiesOnlyTheGates)
{
    Write("gate.ndb", "QXVNDBv3.0\n@GAT 2\nKAAA,K2,-1,1\n@,A1,N37000000,W122000000\nKAAA,K2,-1,0\n");
    Write("rwy.ndb", "QXVNDBv3.0\n@RWY 1\nKAAA,K2,-1,0\n");
    EXPECT_EQ(NDBloadGates("gate.ndb"), ndbComplete);
    EXPECT_EQ(NDBloadRunways("rwy.ndb"), ndbComplete);
    EXPECT_EQ(kaaa->gates.size(), 0);
    EXPECT_EQ(kaaa->runways.size(), 2);
}

TEST_F(Load, TerminalWaypointsBelongToTheirAirport)
{
    ASSERT_EQ(kaaa->terminalWaypoints.size(), 2u);
    EXPECT_STREQ(kaaa->terminalWaypoints[0]->ident, "FF09");
    EXPECT_EQ(kaaa->terminalWaypoints[1], NDBfindWaypoint("FF27"));
    EXPECT_EQ(NDBfindWaypoint("FFXX")->terminal, 0);
}

TEST_F(Load, GroupsOfUnknownAirportsArePassedOver)
{
    Write("ils.ndb",
        "QXVNDBv3.0\n@ILS 3\n"
        "KZZZ,K2,-1,2\n"
        "@,IZZZ,K2,110.30,RW01,N37000000,W122000000,1,N37000000,W122000000,3.0,13.5,1,14\n"
        "@,IZZY,K2,110.30,RW19,N37000000,W122000000,1,N37000000,W122000000,3.0,13.5,1,14\n"
        "KAAA,K2,-1,3\n"
        "@,IAAA,K2,110.30,RW27,_,_,257.5,N37000000,W121590000,_,13.5,1,270.4\n"
        "KBBB,K2,-1,1 ; one\n"
        "@,IBBB,K2,111.10,RW18,N37500000,W121000000,166,N38000000,W121000000,3.5,13.5,3,180\n");
    EXPECT_EQ(NDBloadIls("ils.ndb"), ndbComplete);
    EXPECT_EQ(LastWarning(), "Could not find all the ils records");

    EXPECT_FALSE(NDBfindAnyIls("IZZZ"));
    ASSERT_EQ(kaaa->ils.size(), 3) << "as announced; two stay empty";
    EXPECT_FLOAT_EQ(kaaa->ils[0].course, 258);
    EXPECT_FLOAT_EQ(kaaa->ils[0].trueCourse, 270.4);
    EXPECT_FLOAT_EQ(kaaa->ils[0].glideSlopeAngle, 3);
    EXPECT_FLOAT_EQ(kaaa->ils[0].latitude, 37) << "the glide slope's place";
    EXPECT_EQ(NDBfindAnyIls("IBBB")->airport, NDBfindAirport("KBBB"));
}

TEST_F(Load, AirwaysJoinRecordsOfEveryKind)
{
    WriteTable("awy.ndb", "v3.0", "@AWY",
        "V1,5,O\n"
        "@,D,ABC,K2,-1\n"
        "@,E,ALPHA,K2,0\n"
        "@,A,KAAA,K2,-1\n"
        "@,B,ABC,K2A,-1\n"
        "@,P,ALPHA,K2,-1\n" // only procedures know this kind
        "V1,1\n"
        "@,E,FF18,K2,-1\n"
        "V2,0\n"
        "V1,0\n");
    EXPECT_EQ(NDBloadAirways("awy.ndb"), ndbComplete);
    EXPECT_EQ(LastWarning(), "Got an unexpected awy fix record");

    const NdbAirway& airway = *NDBfindAirway("V1");
    NdbPlace* expected[] = { NDBfindVhf("ABC"), NDBfindWaypoint("ALPHA"), kaaa, NDBfindAdf("ABC"), nullptr };
    for (int i = 0; i < 5; i++)
        EXPECT_EQ(airway.fixes[i].record, expected[i]) << i;

    EXPECT_EQ(NDBcountAirwaySegments("V1"), 2) << "the third belongs to another V1";
    NdbAirwaySearch result;
    EXPECT_EQ(NDBfindAirwayWithFix("V1", "FF18", &result), &airway + 1);
    EXPECT_FALSE(NDBfindAirwayWithFix("V1", "FF09", &result));
    EXPECT_EQ(result, NdbAirwaySearch::NotAlongIt);
    EXPECT_FALSE(NDBfindAirwaySegment("V1", 2, &result));
}

TEST_F(Load, NamesHaveNoNewerForm)
{
    WriteTable("vhfnm.ndb", "v3.0", "@VHFNM", "ABC,ALPHABET\n");
    EXPECT_EQ(NDBloadVhfNames("vhfnm.ndb"), ndbFailed);
}

TEST_F(Load, NoFolderEmptiesTheDatabase)
{
    ASSERT_TRUE(NDBfindVhf("ABC"));
    EXPECT_TRUE(NDBloadAll(nullptr));
    EXPECT_FALSE(NDBfindVhf("ABC"));
}

TEST_F(Load, ProceduresLeadFromFixToFix)
{
    Write("appr.ndb",
        "QXVNDBv3.0\n@APP 2\n"
        "KZZZ,K2,-1,1\n"
        "@KZZZ,V09,0\n"
        "KAAA,K2,-1,2\n"
        "@KAAA,V09,2\n"
        "@V09,ALPHA,2,A,18000,_\n"
        "@ALPHA,E,ALPHA,K2,-1,D,ABC,K2,-1,0.0,10.0,E,_,_,15,_,_,+,4000,_,210\n"
        "@ALPHA,_,_,_,_,_,_,_,_,_,_,_,L,_,13,270,T1.5,_,3000,_,_\n"
        "@V09,_,1,V,_,_\n"
        "@_,G,RW09,K2,-1,_,_,_,_,_,_,G,_,_,4,90,5.0\n"
        "@KAAA,N27,0\n");
    EXPECT_EQ(NDBloadProcedures("appr.ndb", "APP"), ndbComplete);
    EXPECT_EQ(LastWarning(), "Found a APP record[KZZZ] without an aprt record");
    EXPECT_EQ(NDBloadProcedures("appr.ndb", "XYZ"), ndbFailed);

    const NdbProcedure* approach = NDBfindProcedure("S09", ndbApproach, kaaa);
    ASSERT_TRUE(approach);
    const NdbTransition* transition = NDBfindTransition("ALPHA", approach);
    ASSERT_TRUE(transition);
    EXPECT_EQ(transition->fixes[0].record, NDBfindWaypoint("ALPHA"));
    EXPECT_EQ(transition->fixes[0].recommended, NDBfindVhf("ABC"));
    EXPECT_FLOAT_EQ(transition->fixes[1].distance, -1.5) << "minutes";
    EXPECT_EQ(NDBfindTransition("_", approach)->fixes[0].record, &kaaa->runways[0]);

    EXPECT_TRUE(NDBfindProcedure("Q27", ndbApproach + ndbVariant, kaaa));
    EXPECT_FALSE(NDBfindProcedure("V09", ndbSid, kaaa));
    EXPECT_FALSE(NDBfindProcedure("V09", ndbApproach + 2 * ndbVariant, kaaa));
    EXPECT_EQ(transition->fixes[0].turn, '_');
    EXPECT_EQ(approach->transitions[1].fixes[0].altitudeRule, 0) << "not given";
}

TEST_F(Load, FixesOfAnUnfinishedProcedureKnowWhereTheyBelong)
{
    Write("appr.ndb", "QXVNDBv3.0\n@APP 1\nKAAA,K2,-1,1\n@KAAA,V09,2\n@V09,ALPHA,2,A,18000,_\n");
    NDBloadProcedures("appr.ndb", "APP");
    const NdbProcedure* approach = NDBfindProcedure("V09", ndbApproach, kaaa);
    ASSERT_TRUE(approach);
    ASSERT_EQ(approach->transitions.size(), 2);
    EXPECT_EQ(approach->transitions[1].procedure, approach);
    ASSERT_EQ(approach->transitions[0].fixes.size(), 2);
    EXPECT_EQ(approach->transitions[0].fixes[1].transition, &approach->transitions[0]);
}

// The first generation: a mark for variants, arcs named by their radius, stations by distance.
TEST_F(Load, FirstGenerationProceduresCompleteThemselves)
{
    WriteTable("vhf.ndb", "v3.0", "@VHF",
        "ABC,K2,113.50,VTHW,N47000000,W121300000,ABC,N47000000,W121300000,15.0,1200,0\n");
    NDBloadVhf("vhf.ndb");
    Write("sid.ndb",
        "QXVNDBv1.1\n@SID 1\n"
        "KAAA,K2,-1,1\n"
        "@KAAA,WEST1,1,C\n"
        "@WEST1,D138K,1,1,0,0\n"
        "@D138K,E,ALPHA,K2,-1,ABC,K2,-1,0.0,0,E,L,_,23,90,5.0,+,4000,0,210\n");
    EXPECT_EQ(NDBloadProcedures("sid.ndb", "SID"), ndbComplete);

    const NdbProcedure* sid = NDBfindProcedure("WEST1", ndbSid, kaaa);
    ASSERT_TRUE(sid);
    EXPECT_EQ(sid->type, ndbSid + ndbVariant);
    const NdbProcedureFix& fix = sid->transitions[0].fixes[0];
    EXPECT_EQ(fix.leg, 1);
    EXPECT_FLOAT_EQ(fix.rho, 11);
    EXPECT_EQ(fix.recommended, NDBfindAdf("ABC")) << "the other ABC is 600 miles away";

    // The second knows no such mark and no such limit.
    Write("sid.ndb",
        "QXVNDBv3.0\n@SID 1\nKAAA,K2,-1,1\n@KAAA,WEST1,1,C\n@WEST1,A,1,1,0,0\n@A,E,ALPHA,K2,-1,D,ABC,K2,0\n");
    NDBloadProcedures("sid.ndb", "SID");
    EXPECT_EQ(kaaa->sids[0].type, ndbSid);
    EXPECT_EQ(kaaa->sids[0].transitions[0].fixes[0].recommended, NDBfindVhf("ABC"));
}

TEST_F(Load, HoldsRoutesAndMarkersFindWhatTheyBelongTo)
{
    WriteTable("hold.ndb", "v3.0", "@HLD", "ABC,K2,-1,D,90.0,T1.0,L,210\nALPHA,K2,-1,E,_,4.5,_,_\n");
    Write("crte.ndb",
        "QXVNDBv3.0\n@RTE 1\n"
        "AAABBB01,KAAA,K2,-1,KBBB,K2,-1,25,2,9000\n"
        "@,D,DIRECT,E,ALPHA\n"
        "@,A,V1,D,ABC,RW18\n");
    Write("mrkr.ndb",
        "QXVNDBv3.0\n@MKR 3\n"
        "KAAA,K2,1\n@,OM27,N37000000,W121540000,O\n"
        "KZZZ,K2,1\n@,OM01,N37000000,W121540000,O\n"
        "KBBB,K2,1\n@,IM18,N38003000,W121000000,I\n");
    EXPECT_EQ(NDBloadHolds("hold.ndb"), ndbComplete);
    EXPECT_EQ(NDBloadCompanyRoutes("crte.ndb"), ndbComplete);
    EXPECT_EQ(NDBloadMarkers("mrkr.ndb"), ndbComplete);
    EXPECT_EQ(LastWarning(), "");

    EXPECT_FLOAT_EQ(NDBfindHold(NDBfindVhf("ABC"))->leg, -1);
    EXPECT_EQ(NDBfindHold(NDBfindWaypoint("ALPHA"))->turn, '_');

    const NdbCompanyRoute* route = NDBfindCompanyRoute("AAABBB01");
    ASSERT_TRUE(route);
    EXPECT_EQ(route->origin, kaaa);
    EXPECT_STREQ(route->legs[1].runway, "RW18");

    ASSERT_EQ(ndb.markerGroups.size(), 2u);
    EXPECT_EQ(ndb.markerGroups[0].markers[0].runway, &kaaa->runways[1]);
    EXPECT_EQ(ndb.markerGroups[1].markers[0].runway, NDBfindRunway("RW18", "KBBB"));
}

TEST_F(Load, NamesFollowTheOrderOfTheirRecords)
{
    WriteTable("aprtnm.ndb", "v1.1", "@APTNM", "KAAA,Alpha Field\nKBBB,Bravo, far away\nKCCC,Surplus\n");
    EXPECT_EQ(NDBloadAirportNames("aprtnm.ndb"), ndbComplete);
    EXPECT_STREQ(NDBfindAirportName("KAAA"), "Alpha Field");
    EXPECT_STREQ(NDBfindAirportName("KBBB"), "Bravo");

    // A binary one would hold airports, and replace those that are there.
    Write("aprtnm.ndb", "QXVNDBv2.0\n@APTNM 2\n" + std::string(400, '\1'));
    EXPECT_EQ(NDBloadAirportNames("aprtnm.ndb"), ndbComplete);
    EXPECT_EQ(NDBfindAirport("KAAA"), kaaa);

    EXPECT_EQ(NDBloadVhfNames("missing.ndb"), ndbComplete);
    EXPECT_EQ(LastWarning(), "") << "names may be missing";
}

TEST_F(Load, TheVendorDecidesHowLongARegionIs)
{
    std::string line = "ABCDEF,K2X,11350.0E-2,VTHW,0,0,_,N37000000,W121300000,0,0\n";
    WriteTable("vhf.ndb", "v1.1", "@VHF", line);
    for (auto [vendor, region] : { std::pair('J', "K2"), std::pair('U', "K2X") }) {
        ndbConfig.vendor = vendor;
        ndbConfig.wasRead = true;
        EXPECT_EQ(NDBloadVhf("vhf.ndb"), ndbComplete);
        const NdbVhf& vhf = *NDBfindVhf("ABCDE");
        EXPECT_STREQ(vhf.region, region);
        EXPECT_FLOAT_EQ(vhf.latitude, 37) << "the place of its DME";
        EXPECT_FLOAT_EQ(vhf.frequency, 113.5);
        EXPECT_FLOAT_EQ(vhf.dmeBias, -1);
    }
}
