#include "kest/navdb/nearest.h"

#include "kest/generic/include/text.h"
#include "kest/navdb/radius.h"
#include "tests/kest/navdb/fixture.h"

class NearestSearch : public Navdb {
protected:
    ~NearestSearch() override
    {
        NDBclearNearest();
        ndbSearchOptions = {};
    }

    // Stations on the equator, at these longitudes.
    static void PlaceStations(std::initializer_list<float> longitudes)
    {
        NdbArray<NdbVhf>& bucket = ndb.vhfs.Bucket('V');
        bucket = NdbArray<NdbVhf>(longitudes.size());
        for (int i = 0; i < bucket.size(); i++) {
            bucket[i].type = 'D';
            bucket[i].longitude = longitudes.begin()[i];
        }
    }

    static std::vector<unsigned> Distances()
    {
        std::vector<unsigned> distances;
        for (const NdbVhf* vhf : ndbNearest.vhfs)
            distances.push_back(vhf->distance);
        return distances;
    }
};

TEST_F(NearestSearch, KeepsTheNearestInOrder)
{
    ndbSearchOptions.vhfs = 3;
    PlaceStations({ 4, 1, 3, 0.001, 2, 30, 1 });
    NDBnearest(0, 0, true);
    EXPECT_EQ(Distances(), (std::vector<unsigned> { 1, 60, 60 }));
    EXPECT_LT(ndbNearest.vhfs[1], ndbNearest.vhfs[2]) << "equally near ones as the database has them";
}

TEST_F(NearestSearch, SeesAcrossTheDateLine)
{
    PlaceStations({ -179, 178, 0 });
    NDBnearest(0, 179.5, true);
    EXPECT_EQ(Distances(), (std::vector<unsigned> { 90, 90 }));
}

// "_IHW": no VOR, but the station of an ILS.
TEST_F(NearestSearch, LeavesOutTheStationsOfAnIls)
{
    const std::string place = "N00000000,E000300000,ABC,N00000000,E000300000,15.0,1200,0\n";
    WriteTable("vhf.ndb", "v1.1", "@VHF",
        "ABC,K2,113.50,VTHW," + place + "ABD,K2,108.20,_IHW," + place + "ABE,K2,108.20,_ITHW," + place);
    EXPECT_EQ(NDBloadVhf("vhf.ndb"), ndbComplete);
    ndbSearchOptions.withoutLocalizerStations = true;
    NDBnearest(0, 0, true);
    ASSERT_EQ(ndbNearest.vhfs.size(), 2);
    EXPECT_STREQ(ndbNearest.vhfs[1]->ident, "ABE");
}

TEST_F(NearestSearch, StartsAnewTenMilesAway)
{
    PlaceStations({ 1 });
    NDBnearest(45, 0, true);
    EXPECT_EQ(NDBnearest(45.09, 0, false), ndbSearchComplete);
    PlaceStations({});
    ndb.waypoints.Bucket('W') = NdbArray<NdbWaypoint>(1000);
    for (int frame = 0; frame < 3; frame++)
        EXPECT_EQ(NDBnearest(45.2, 0, false), ndbSearchRunning);
    EXPECT_EQ(NDBnearest(45.2, 0, false), ndbSearchComplete);
    EXPECT_EQ(ndbNearest.vhfs.size(), 0);
}

TEST_F(NearestSearch, LeavesOutWhatServesAnIls)
{
    ndbSearchOptions.withoutLocalizerStations = true;
    struct {
        const char* station;
        float frequency;
        bool isListed;
    } cases[] = { { "VTHW", 109.1f, false }, { "VIT", 109.1f, true }, { "VIDW", 110.2f, false },
        { "VDHW", 110.2f, true }, { "VDHW", 113.1f, true } };
    for (auto [station, frequency, isListed] : cases) {
        PlaceStations({ 1 });
        SetText(ndb.vhfs.Bucket('V')[0].station, station);
        ndb.vhfs.Bucket('V')[0].frequency = frequency;
        NDBnearest(0, 0, true);
        EXPECT_EQ(ndbNearest.vhfs.size() == 1, isListed) << station << ' ' << frequency;
    }
}

TEST_F(NearestSearch, RadiusKeepsTwoResultsSideBySide)
{
    PlaceStations({ 1, 2, 3 });
    EXPECT_TRUE(NDBfindWithinRadius(0, 0, 130, 0));
    EXPECT_TRUE(NDBfindWithinRadius(0, 3, 70, 1));
    EXPECT_FALSE(NDBfindWithinRadius(0, 0, 100, 2));
    EXPECT_EQ(ndbRadiusSlots[0].vhfs.size(), 2u);
    EXPECT_EQ(ndbRadiusSlots[1].vhfs.size(), 2u);
    EXPECT_TRUE(NDBfindWithinRadius(0, 0, 130, 0, ndbNearAirports));
    EXPECT_TRUE(ndbRadiusSlots[0].vhfs.empty());
    NDBfreeRadiusSlots();
}

TEST_F(NearestSearch, RadiusCountsWholeMilesInsideItsBox)
{
    struct {
        float north, east; // nm
        bool isListed;
    } cases[] = { { 7.7f, 7.7f, true }, { 10.9f, 0, false }, { 7.92f, 7.92f, false } };
    for (auto [north, east, isListed] : cases) {
        PlaceStations({ east / 60 });
        ndb.vhfs.Bucket('V')[0].latitude = north / 60;
        EXPECT_EQ(NDBfindWithinRadius(0, 0, 10, 0), 2);
        EXPECT_EQ(ndbRadiusSlots[0].vhfs.size() == 1, isListed) << north << ' ' << east;
    }
    NDBfreeRadiusSlots();
}

TEST_F(NearestSearch, TerminalWaypointsTakeNoTime)
{
    ndb.waypoints.Bucket('W') = NdbArray<NdbWaypoint>(1000);
    for (NdbWaypoint& waypoint : ndb.waypoints.Bucket('W'))
        waypoint.terminal = 'T';
    EXPECT_EQ(NDBnearest(0, 0, false), ndbSearchRunning);
    NDBclearNearest();
    ndbSearchOptions.withoutTerminalWaypoints = true;
    EXPECT_EQ(NDBnearest(0, 0, false), ndbSearchComplete);
}
