#include "kest/navdb/lookups.h"

#include "tests/kest/navdb/fixture.h"

class Lookups : public Navdb {
protected:
    // Two stations of one identifier on one meridian, in different regions.
    Lookups()
    {
        WriteTable("vhf.ndb", "v3.0", "@VHF",
            "ABC,K1,113.50,VTHW,N45000000,W120000000,ABC,N45000000,W120000000,15.0,1200,0\n"
            "ABC,K2,113.50,VTHW,N46000000,W120000000,ABC,N46000000,W120000000,15.0,1200,0\n"
            "ABD,K2,109.40,VTHW,N45300000,W120000000,ABD,N45300000,W120000000,15.0,1200,0\n");
        EXPECT_EQ(NDBloadVhf("vhf.ndb"), ndbComplete);
    }
};

TEST_F(Lookups, ARegionChoosesByTheVendorsRule)
{
    ASSERT_TRUE(NDBfindVhf("ABC"));
    EXPECT_FLOAT_EQ(NDBfindVhf("ABC")->latitude, 45);
    ASSERT_TRUE(NDBfindVhf("ABC", "K2"));
    EXPECT_FLOAT_EQ(NDBfindVhf("ABC", "K2")->latitude, 46);
    EXPECT_FALSE(NDBfindVhf("ABC", "K"));
    EXPECT_FALSE(NDBfindVhf("AB"));
    EXPECT_FALSE(NDBfindVhf("ABCDEFGHIJ"));
    EXPECT_FALSE(NDBfindVhf(""));

    EXPECT_FALSE(NDBfindVhf("ABC", "")) << "only a station without a region has the empty one";

    ndbConfig.vendor = 'U';
    EXPECT_TRUE(NDBfindVhf("ABC", "K"));
    EXPECT_TRUE(NDBfindVhf("ABC", ""));
    EXPECT_TRUE(NDBfindVhfNearest("ABC", "K", 45, -120));

    WriteTable("wpt.ndb", "v3.0", "@WPT", "ALPHA,K2,N37100000,W121300000,13.5\n");
    NDBloadWaypoints("wpt.ndb");
    EXPECT_TRUE(NDBfindWaypoint("ALPHA", "K"));
    EXPECT_FALSE(NDBfindWaypointNearest("ALPHA", "K", 37, -121));
}

// Files refer to an NDB by its whole region.
TEST_F(Lookups, TheRegionOfAnNdbIsCutToTwoCharacters)
{
    WriteTable("adf.ndb", "v3.0", "@ADF", "AB,K2X,350,HOW,N45000000,W120000000,15.0\n");
    EXPECT_EQ(NDBloadAdf("adf.ndb"), ndbComplete);
    for (char vendor : { 'J', 'U' }) {
        ndbConfig.vendor = vendor;
        EXPECT_TRUE(NDBfindAdf("AB", "K2X")) << vendor;
        EXPECT_FALSE(NDBfindAdf("AB", "K3X")) << vendor;
    }
}

TEST_F(Lookups, APositionChoosesAmongOneIdentifier)
{
    EXPECT_FLOAT_EQ(NDBfindVhfNearest("ABC", nullptr, 45.6, -120)->latitude, 46);
    EXPECT_FLOAT_EQ(NDBfindVhfNearest("ABC", nullptr, 45.5, -120)->latitude, 45) << "equally near";
    EXPECT_FALSE(NDBfindVhfNearest("ABC", "EG", 45.6, -120));

    WriteTable("aprt.ndb", "v3.0", "@APT",
        "KAAA,K1,N37000000,W122000000,13.5,100,18000,18000,9000\n"
        "KAAA,K2,N38000000,W122000000,13.5,100,18000,18000,9000\n");
    ASSERT_EQ(NDBloadAirports("aprt.ndb"), ndbComplete);
    EXPECT_FLOAT_EQ(NDBfindFacilityNearest("KAAA", 39, -122)->latitude, 38);

    EXPECT_FLOAT_EQ(NDBfindVhfAt("ABC", nullptr, 45.995f)->latitude, 46);
    EXPECT_FALSE(NDBfindVhfAt("ABC", nullptr, 45.98f));
    EXPECT_TRUE(NDBfindVhfAt("ABC", nullptr, noValue));
}

TEST_F(Lookups, AFrequencyFindsTheNearestStation)
{
    EXPECT_FLOAT_EQ(NDBfindVhfByFreq(113.5f, nullptr, 46.2, -120)->latitude, 46);
    EXPECT_FALSE(NDBfindVhfByFreq(113.55f, nullptr, 46.2, -120));
    EXPECT_FALSE(NDBfindVhfByFreq(118.0f, nullptr, 46.2, -120));
}

TEST_F(Lookups, AnIndexStaysWithinItsBucket)
{
    EXPECT_STREQ(NDBvhfByIndex('A', 2)->ident, "ABD");
    for (int index : { -1, 3, 1000 })
        EXPECT_FALSE(NDBvhfByIndex('A', index)) << index;
    EXPECT_FALSE(NDBvhfByIndex(0, 0));
}

TEST_F(Lookups, NamesTheRegionOfAnIdentifier)
{
    ndbConfig.vendor = 'J';
    struct {
        const char *ident, *region;
    } cases[] = { { "EDDF", "GERMY" }, { "KBOS", "USA" }, { "CYUL", "CAN" }, { "YSSY", "AUSTA" },
        { "YX", "?????" }, { "7", "?????" }, { "", "" } };
    for (auto [ident, region] : cases)
        EXPECT_EQ(NDBregionOfIdent(ident), region) << ident;

    ndbConfig.vendor = 'U';
    EXPECT_EQ(NDBregionOfIdent("EDDF"), "EDD");
}
