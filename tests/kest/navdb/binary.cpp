// The binary forms of the files: packed records, little-endian.
#include "kest/navdb/lookups.h"
#include "kest/navdb/queries.h"
#include "tests/kest/navdb/fixture.h"

#include <algorithm>

class Bytes : public std::string {
public:
    Bytes& Text(const char* text, size_t width)
    {
        std::string field = text;
        field.resize(width);
        append(field);
        return *this;
    }
    Bytes& Skip(size_t width) // what readers pass over may hold anything
    {
        append(width, '\x7F');
        return *this;
    }
    Bytes& Int(int32_t value) { return Raw(value); }
    Bytes& Short(int16_t value) { return Raw(value); }
    Bytes& Letter(char value) { return Raw(value); }
    Bytes& Floats(std::initializer_list<float> values)
    {
        for (float value : values)
            Raw(value);
        return *this;
    }
    Bytes& Reference(const char* ident, int identWidth = 6)
    {
        return Text(ident, identWidth).Text("K2", 4).Int(-1);
    }
    Bytes& Facility(const char* ident, float latitude, float longitude)
    {
        return Letter('?').Text(ident, 8).Floats({ latitude, longitude }).Letter(0).Skip(4).Text("K2", 3);
    }

private:
    template <typename Value> Bytes& Raw(Value value)
    {
        append(reinterpret_cast<const char*>(&value), sizeof value);
        return *this;
    }
};

class Binary : public Navdb {
protected:
    static std::string Header(const char* tag, int count) { return Header("2.0", tag, count); }
    static std::string Header(const std::string& version, const char* tag, int count)
    {
        return "QXVNDBv" + version + "\r\n" + tag + " " + std::to_string(count) + "\r\n";
    }
    static std::string Buckets(const char* firstLetters)
    {
        Bytes buckets;
        for (int i = 0; i < ndbBuckets; i++)
            buckets.Int(std::ranges::count(std::string_view(firstLetters), char('@' + i)));
        return buckets;
    }
    static Bytes Ils()
    {
        return Bytes()
            .Facility("IAAA", -200, -200)
            .Floats({ 110.3f })
            .Text("RW27", 6)
            .Floats({ 257.5, 37, -122, 3.5 })
            .Skip(4)
            .Floats({ 13 })
            .Letter('2')
            .Floats({ 270.5 })
            .Skip(4);
    }

    Binary()
    {
        Write("aprt.ndb",
            Header("@APT", 1) + Buckets("K")
                + Bytes().Facility("KAAA", 37, -122).Floats({ 13.5, 100, 18000, 18000, 9000 }).Skip(60));
        Write("rwy.ndb",
            Header("@RWY", 1)
                + Bytes()
                      .Reference("KAAA")
                      .Int(1)
                      .Letter('G')
                      .Text("RW27", 8)
                      .Floats({ 37, -122 })
                      .Skip(1)
                      .Floats({ 9000, 257, 95 })
                      .Short(0)
                      .Short(50)
                      .Short(150)
                      .Floats({ 270 })
                      .Skip(4));
        Write("vhf.ndb",
            Header("@VHF", 1) + Buckets("A")
                + Bytes()
                      .Facility("ABC", -200, -200)
                      .Floats({ 113.5 })
                      .Text("VTHW", 6)
                      .Text("ABCDE", 5)
                      .Floats({ 38, -121, -99999, 1200, 0.5 }));
        Write("wpt.ndb",
            Header("@WPT", 1) + Buckets("A")
                + Bytes().Facility("ALPHA", 37.5, -121.5).Floats({ 13 }).Letter('T'));
        EXPECT_EQ(NDBloadAirports("aprt.ndb"), ndbComplete);
        EXPECT_EQ(NDBloadRunways("rwy.ndb"), ndbComplete);
        EXPECT_EQ(NDBloadVhf("vhf.ndb"), ndbComplete);
        EXPECT_EQ(NDBloadWaypoints("wpt.ndb"), ndbComplete);
        EXPECT_EQ(LastWarning(), "");
    }
};

TEST_F(Binary, AirportsAndStations)
{
    const NdbAirport* airport = NDBfindAirport("KAAA", "K2");
    ASSERT_TRUE(airport);
    EXPECT_EQ(airport->type, 'A') << "whatever the file says";
    EXPECT_FLOAT_EQ(airport->elevation, 100);
    EXPECT_EQ(airport->sids.size(), 0);
    EXPECT_FLOAT_EQ(NDBfindRunway("RW27", "KAAA")->trueBearing, 270);

    const NdbVhf* vhf = NDBfindVhf("ABC");
    ASSERT_TRUE(vhf);
    EXPECT_FLOAT_EQ(vhf->latitude, 38) << "the place of its DME";
    EXPECT_STREQ(vhf->dmeIdent, "ABCDE");
    EXPECT_EQ(vhf->variation, noValue);
    EXPECT_FLOAT_EQ(vhf->dmeBias, 0.5);

    Write("adf.ndb",
        Header("@ADF", 1) + Buckets("A")
            + Bytes().Facility("AB", 37, -122).Floats({ 35 }).Text("HOW", 6).Floats({ 13 }));
    EXPECT_EQ(NDBloadAdf("adf.ndb"), ndbComplete);
    EXPECT_FLOAT_EQ(NDBfindAdf("AB")->frequency, 350);
}

TEST_F(Binary, IlsBelowTheirAirportsOrInOneList)
{
    Write("ils.ndb", Header("@ILS", 1) + Bytes().Reference("KAAA").Int(1) + Ils());
    EXPECT_EQ(NDBloadIls("ils.ndb"), ndbComplete);
    const NdbIls* ils = NDBfindIlsByRunway("KAAA", nullptr, "RW27");
    ASSERT_TRUE(ils);
    EXPECT_FLOAT_EQ(ils->latitude, 37) << "the glide slope's place";
    EXPECT_FLOAT_EQ(ils->trueCourse, 270.5);

    Write("ils.ndb", Header("2.7", "@ILS", 2) + Ils() + Ils().substr(0, 40));
    EXPECT_EQ(NDBloadIls("ils.ndb"), ndbEndedEarly);
    EXPECT_FLOAT_EQ(NDBfindListedIls(nullptr, 37, -122, 110.3f)->course, 257.5);

    Write("ils.ndb",
        "QXVNDBv1.7\n@ILS "
        "1\nIBBB,K2,111.10,RW18,N37500000,W121000000,166.5,N38000000,W121000000,3.5,13.5,3\n");
    EXPECT_EQ(NDBloadIls("ils.ndb"), ndbComplete);
    EXPECT_FLOAT_EQ(NDBfindListedIls("IBBB", 0, 0, 0)->course, 166.5) << "not rounded";

    Write("ils.ndb", Header("@ILS", 1) + Bytes().Reference("KZZZ").Int(1) + Ils());
    EXPECT_EQ(NDBloadIls("ils.ndb"), ndbFailed);
    EXPECT_EQ(LastWarning(), "ERROR: Loading ILS's. Airport KZZZ not found.");
}

TEST_F(Binary, AirwaysHoldsAndRoutes)
{
    Write("awy.ndb",
        Header("@AWY", 1) + Buckets("V")
            + Bytes()
                  .Letter('R')
                  .Text("V1", 8)
                  .Letter('O')
                  .Int(2)
                  .Skip(8)
                  .Reference("ABC")
                  .Letter('D')
                  .Reference("ALPHA")
            + "E");
    EXPECT_EQ(NDBloadAirways("awy.ndb"), ndbComplete);
    EXPECT_EQ(NDBfindAirway("V1")->fixes[0].record, NDBfindVhf("ABC"));
    EXPECT_EQ(NDBfindAirway("V1")->fixes[1].record, NDBfindWaypoint("ALPHA"));

    Write("hold.ndb",
        Header("@HLD", 1) + Buckets("A")
            + Bytes()
                  .Reference("ABC")
                  .Letter('D')
                  .Skip(6)
                  .Letter('Y')
                  .Letter('R')
                  .Floats({ 90 })
                  .Letter('T')
                  .Floats({ -1.5, 210 }));
    EXPECT_EQ(NDBloadHolds("hold.ndb"), ndbComplete);
    const NdbHold* hold = NDBfindHold(NDBfindVhf("ABC"));
    ASSERT_TRUE(hold);
    EXPECT_EQ(hold->turn, 'R');
    EXPECT_FLOAT_EQ(hold->leg, -1.5);
    EXPECT_FLOAT_EQ(hold->speed, 210);

    Write("crte.ndb",
        Header("@RTE", 1)
            + Bytes()
                  .Text("ROUTE1", 11)
                  .Reference("KAAA", 8)
                  .Reference("KZZZ", 8)
                  .Short(25)
                  .Short(1)
                  .Letter('R')
                  .Text("V1", 8)
                  .Letter('E')
                  .Text("ALPHA", 8)
                  .Text("RW27", 6));
    EXPECT_EQ(NDBloadCompanyRoutes("crte.ndb"), ndbComplete);
    const NdbCompanyRoute* route = NDBfindCompanyRoute("ROUTE1");
    ASSERT_TRUE(route);
    EXPECT_EQ(route->origin, NDBfindAirport("KAAA"));
    EXPECT_FALSE(route->destination);
    EXPECT_STREQ(route->legs[0].runway, "RW27");
}

TEST_F(Binary, Procedures)
{
    Write("appr.ndb",
        Header("@APP", 1)
            + Bytes()
                  .Reference("KAAA")
                  .Int(1)
                  .Letter(13)
                  .Text("V27", 7)
                  .Skip(1)
                  .Int(1)
                  .Skip(8)
                  .Text("ZU", 2)
                  .Letter('q')
                  .Text("ALPHA", 8)
                  .Int(1)
                  .Letter('A')
                  .Skip(4)
                  .Floats({ 18000, 0 })
                  .Skip(4)
                  .Reference("ALPHA", 8)
                  .Letter('E')
                  .Reference("ABC", 8)
                  .Floats({ 90, 10 })
                  .Text("E  F", 4)
                  .Letter(18)
                  .Text("L_", 2)
                  .Floats({ 270, 5 })
                  .Letter('+')
                  .Floats({ 4000, 0, 210 }));
    EXPECT_EQ(NDBloadProcedures("appr.ndb", "APP"), ndbComplete);
    const NdbProcedure* approach = NDBfindProcedure("V27", ndbApproach, NDBfindAirport("KAAA"));
    ASSERT_TRUE(approach);
    EXPECT_EQ(approach->type, ndbApproach + ndbVariant);
    const NdbProcedureFix& fix = NDBfindTransition("ALPHA", approach)->fixes[0];
    EXPECT_EQ(fix.record, NDBfindWaypoint("ALPHA"));
    EXPECT_EQ(fix.recommended, NDBfindVhf("ABC"));
    EXPECT_EQ(fix.leg, 18);
    EXPECT_FLOAT_EQ(fix.speed, 210);
}
