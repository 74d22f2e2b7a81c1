#include "kest/navdb/cndb.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/snap.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/simsettings.h"
#include "kest/navdb/loadall.h"
#include "kest/navdb/lookups.h"
#include "kest/navdb/navref.h"
#include "kest/navdb/nearest.h"
#include "kest/navdb/queries.h"
#include "tests/kest/navdb/fixture.h"

#include <openfile.h>

static const std::string starter = PROGRAM_FOLDER "/data/navdb";

class Module : public Navdb {
protected:
    Module()
    {
        ndbSettings.folder = starter;
        SimSettings.DEFAULT_LAT = 37.62f;
        SimSettings.DEFAULT_LON = -122.37f;
        env.latitude = 37.62;
        env.longitude = -122.37;
        SharedData.GSENV = &env;
        SharedData.GIOS = &ios;
        SharedData.GSNAP = &snap;
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
    }
    ~Module() override
    {
        CRtx::Execute(RtxMode::Shutdown, 0.1, false);
        SharedData = before;
    }

    static void RunFrames(int count)
    {
        for (int i = 0; i < count; i++)
            CRtx::Execute(RtxMode::Step, 0.1, false);
    }

    SharedDataTable before = SharedData;
    EnvOutput env;
    IOSInterface ios;
    SnapInterface snap;
    CRtx executive;
    CNDB module { "CNDB@cNDB" };
};

TEST_F(Module, KnowsTheSurroundingsFromTheStart)
{
    EXPECT_EQ(LastWarning(), "");
    EXPECT_EQ(module.published.searchState, ndbSearchComplete);
    EXPECT_STREQ(NDBnearestAirport()->ident, "KSFO");
    EXPECT_EQ(SimSettings.NDB_ID, "STARTER-2501");
}

TEST_F(Module, ARepositionIsSearchedWithinItsFrame)
{
    ios.reposition = true;
    ios.repositionLatitude = 39.5;
    ios.repositionLongitude = -119.8;
    RunFrames(10);
    EXPECT_STREQ(NDBnearestAirport()->ident, "KSFO") << "it rests for ten frames at first";
    RunFrames(1);
    EXPECT_STREQ(NDBnearestAirport()->ident, "KRNO");
    EXPECT_EQ(module.published.forcedSearchCountdown, 1);

    ios.reposition = false;
    RunFrames(4);
    EXPECT_STREQ(NDBnearestAirport()->ident, "KSFO") << "where the aircraft is";
}

TEST_F(Module, AFailedExchangeKeepsTheOldDatabase)
{
    NdbHandle<NdbVhf> tuned = NDBfindVhf("SFO");
    std::filesystem::copy(starter, folder);
    std::filesystem::remove(folder + "/vhf.ndb");

    EXPECT_FALSE(CNDB_Reload(folder));
    EXPECT_EQ(LastWarning(), "Error: Unable to open vhf.ndb");
    EXPECT_EQ(ndbSettings.folder, starter);
    EXPECT_FALSE(tuned) << "its record was freed on the way";
    EXPECT_EQ(ndbNearest.vhfs[0], NDBfindVhf("SFO"));

    std::filesystem::copy(starter + "/vhf.ndb", folder);
    const std::string holds = ReadWholeFile(starter + "/hold.ndb").value();
    Write("hold.ndb", holds.substr(0, holds.rfind('\n', holds.size() - 3) + 1));
    EXPECT_FALSE(CNDB_Reload(folder));
    EXPECT_EQ(ndbSettings.folder, starter);

    Write("hold.ndb", holds);
    Write("config.ndb", "@NDB_IDENT=ANOTHER-DATABASE-2502\r\n@USING_VENDER=\r\n");
    EXPECT_TRUE(CNDB_Reload(folder));
    EXPECT_EQ(SimSettings.NDB_ID, "ANOTHER-DATABA");
    EXPECT_EQ(ndbConfig.vendor, 0);
    EXPECT_EQ(ndbSettings.homeFolder, starter);
    EXPECT_FALSE(NDBsameIdent(folder, starter));
}

TEST_F(Module, TheInstructorFailsAStationAndRepairsIt)
{
    module.navaidRequest
        = { NdbNavaidRequest::Fail, NdbNavaidRequest::Signal | NdbNavaidRequest::Dme, "SFO", 37.62f };
    RunFrames(1);
    EXPECT_EQ(NDBfindVhf("SFO")->faults, ndbFaultSignal | ndbFaultDme);
    module.navaidRequest.action = NdbNavaidRequest::Repair;
    RunFrames(1);
    EXPECT_EQ(NDBfindVhf("SFO")->faults, 0);
}

TEST_F(Module, SnapshotsFindTheirRecordsInAnotherEdition)
{
    NdbHandle<NdbVhf> vor = NDBfindVhf("OSI"), none;
    NdbHandle<NdbIls> ils = NDBfindIls("ISFO", "KSFO");
    SnapFields saved;
    saved(vor, none, ils);
    EXPECT_EQ(saved.Written().size(), 2 * snapNavRefSize + 1);

    NDBloadAll(starter);
    EXPECT_FALSE(vor);
    SnapFields restored(saved.Written());
    restored(vor, none, ils);
    EXPECT_FALSE(restored.Failed());
    EXPECT_EQ(vor.get(), NDBfindVhf("OSI"));
    EXPECT_FALSE(none);
    EXPECT_EQ(ils.get(), NDBfindIls("ISFO", "KSFO"));

    SnapFields swapped(saved.Written());
    swapped(ils);
    EXPECT_TRUE(swapped.Failed()) << "a VOR where an ILS belongs";

    NDBfreeAll();
    SnapFields gone(saved.Written());
    gone(vor);
    EXPECT_FALSE(gone.Failed()) << "its receiver looks for it by the frequency";
    EXPECT_FALSE(vor);
    SnapFields needed(saved.Written());
    NdbVhf* station = nullptr;
    needed.NavRef(station, 'D');
    EXPECT_EQ(needed.missingRecords, "VHF> OSI ICAO> K2\n");
}

// The kinds that only the identity itself tells apart.
TEST_F(Module, EveryKindOfRecordHasAnIdentity)
{
    NdbAirport* airport = NDBfindAirport("KSFO");
    NdbProcedure* approach = NDBfindProcedure("I28L", ndbApproach, airport);
    NdbTransition* transition = NDBfindTransition("_", approach);
    ASSERT_TRUE(transition);
    const void* records[]
        = { airport, NDBfindAdf("SC"), NDBfindWaypoint("SUNOL"), NDBfindRunway("RW28L", "KSFO"),
              NDBfindGate("B12", "KSFO"), NDBfindAirway("V25"), approach, transition };
    for (const void* record : records) {
        std::string missing, identity = SnapDescribeNavRecord(record, 0);
        EXPECT_EQ(SnapFindNavRecord(identity, &missing), record) << missing;
    }

    std::string missing, identity = SnapDescribeNavRecord(&transition->fixes[2], 'x');
    EXPECT_EQ(SnapFindNavRecord(identity, &missing), &transition->fixes[2]);
    identity.replace(1, 2, "??");
    EXPECT_EQ(SnapFindNavRecord(identity, &missing), &transition->fixes[2]) << "the unnamed one stands in";
    identity.replace(9, 4, "I99X");
    EXPECT_FALSE(SnapFindNavRecord(identity, &missing));
    EXPECT_EQ(missing, "PFIX> ??");
}
