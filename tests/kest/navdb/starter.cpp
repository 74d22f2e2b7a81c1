// The database that the trainer comes with.
#include "kest/components/nav/greatcircle.h"
#include "kest/main/core/coptions.h"
#include "kest/navdb/loadall.h"
#include "kest/navdb/lookups.h"
#include "kest/navdb/magvar.h"
#include "kest/navdb/nearest.h"
#include "kest/navdb/queries.h"
#include "tests/kest/navdb/fixture.h"

#include <algorithm>
#include <cmath>

class Starter : public Navdb {
protected:
    Starter()
    {
        EXPECT_TRUE(NDBloadAll(PROGRAM_FOLDER "/data/navdb"));
        EXPECT_EQ(LastWarning(), "");
    }
    ~Starter() override { NDBfreeAll(); }

    template <typename Record, typename Visit> static void Each(const NdbTable<Record>& table, Visit visit)
    {
        int records = 0;
        for (const NdbArray<Record>& bucket : table) {
            for (const Record& record : bucket) {
                visit(record);
                records++;
            }
        }
        EXPECT_GT(records, 0);
    }
};

static float Apart(float course, float other) { return std::fabs(std::remainder(course - other, 360.0f)); }

TEST_F(Starter, EveryIlsLeadsOntoItsRunway)
{
    int count = 0;
    Each(ndb.airports, [&](const NdbAirport& airport) {
        count += airport.ils.size();
        for (const NdbIls& ils : airport.ils) {
            SCOPED_TRACE(std::string(airport.ident) + " " + ils.ident);
            const NdbRunway* runway = NDBairportRunway(airport, ils.runway);
            ASSERT_TRUE(runway);
            float course = InitialCourse(runway->latitude, runway->longitude, ils.latitude, ils.longitude);
            EXPECT_LT(Apart(course, ils.trueCourse), 0.2);
            EXPECT_LT(Apart(ils.course, ils.trueCourse - ils.variation), 1);
            EXPECT_LT(Apart(ils.course, runway->bearing), 1);
            EXPECT_NEAR(ils.variation, NDBmagVar(ils.latitude, ils.longitude), 0.2);
            EXPECT_LT(GreatCircleDistance(runway->latitude, runway->longitude, ils.glideSlopeLatitude,
                          ils.glideSlopeLongitude),
                0.3);
            const NdbVhf* dme = NDBfindVhfNearest(ils.ident, nullptr, ils.latitude, ils.longitude);
            ASSERT_TRUE(dme);
            EXPECT_EQ(dme->frequency, ils.frequency);
        }
    });
    EXPECT_GT(count, 0);
}

static void ExpectFixes(const NdbArray<NdbProcedure>& procedures)
{
    for (const NdbProcedure& procedure : procedures) {
        for (const NdbTransition& transition : procedure.transitions) {
            for (const NdbProcedureFix& fix : transition.fixes)
                EXPECT_TRUE(fix.record) << procedure.ident << ' ' << transition.ident;
        }
    }
}

TEST_F(Starter, EverythingNamedIsThere)
{
    Each(ndb.airways, [](const NdbAirway& airway) {
        const NdbPlace* before = airway.fixes[0].record;
        for (const NdbAirwayFix& fix : airway.fixes) {
            ASSERT_TRUE(fix.record) << airway.ident;
            const NdbPlace& here = *fix.record;
            EXPECT_LT(
                GreatCircleDistance(before->latitude, before->longitude, here.latitude, here.longitude), 300)
                << airway.ident << ' ' << here.ident;
            before = &here;
        }
    });
    Each(ndb.airports, [](const NdbAirport& airport) {
        ExpectFixes(airport.sids);
        ExpectFixes(airport.stars);
        ExpectFixes(airport.approaches);
    });
    const NdbProcedure* approach = NDBfindProcedure("I28L", ndbApproach, NDBfindAirport("KHWD"));
    ASSERT_TRUE(approach);
    EXPECT_EQ(std::ranges::count(
                  NDBfindAirport("KHWD")->terminalWaypoints, approach->transitions[0].fixes[0].record),
        1)
        << "not the namesake of San Francisco, which lies nearer";
    Each(ndb.holds, [](const NdbHold& hold) { EXPECT_TRUE(hold.fix) << hold.ident; });
    Each(ndb.vhfs, [](const NdbVhf& vhf) { EXPECT_NE(vhf.variation, noValue) << vhf.ident; });
    EXPECT_TRUE(ndb.companyRoutes.size() > 0 && ndb.markerGroups.size() > 0);
    for (const NdbCompanyRoute& route : ndb.companyRoutes)
        EXPECT_TRUE(route.origin && route.destination) << route.name;
    for (const NdbMarkerGroup& group : ndb.markerGroups) {
        for (const NdbMarker& marker : group.markers)
            EXPECT_TRUE(marker.runway) << group.airport->ident << ' ' << marker.name;
    }
}

TEST_F(Starter, TheAircraftBeginsOnARunway)
{
    COptionFile options("options.dat");
    ASSERT_EQ(options.LoadPath(PROGRAM_FOLDER "/data/options.dat"), 0);
    float latitude = 0, longitude = 0, heading = 0, elevation = 0;
    options.GetFloat("A/C DEFAULTS", "DEFAULT_LAT", &latitude);
    options.GetFloat("A/C DEFAULTS", "DEFAULT_LON", &longitude);
    options.GetFloat("A/C DEFAULTS", "DEFAULT_HDG", &heading);
    options.GetFloat("A/C DEFAULTS", "DEFAULT_ELEV", &elevation);

    NDBnearest(latitude, longitude, true);
    bool isOnRunway = false;
    for (const NdbRunway& runway : NDBnearestAirport()->runways)
        isOnRunway |= GreatCircleDistance(latitude, longitude, runway.latitude, runway.longitude) < 0.05
            && Apart(heading, runway.bearing) < 2 && elevation == runway.elevation;
    EXPECT_TRUE(isOnRunway) << "near " << NDBnearestAirport()->ident;
}

// The lists may have been made up to ten miles back.
TEST_F(Starter, AfterALandingItsAirportIsTheNearest)
{
    int landings = 0;
    for (const NdbArray<NdbAirport>& bucket : ndb.airports) {
        for (const NdbAirport& airport : bucket) {
            for (const NdbRunway& runway : airport.runways) {
                double latitude = runway.latitude, longitude = runway.longitude;
                MovePositionD(runway.bearing + 180, 9.5, &latitude, &longitude);
                NDBnearest(latitude, longitude, true);
                EXPECT_EQ(NDBnearestAirport(runway.latitude, runway.longitude), &airport)
                    << airport.ident << ' ' << runway.ident;
                landings++;
            }
        }
    }
    EXPECT_GT(landings, 100);
}

TEST_F(Starter, ANameMeansItsNearestPlace)
{
    NdbVhf* oakland = NDBfindVhf("OAK");
    EXPECT_EQ(NDBfindFacilityNearest("OAK", oakland->latitude, oakland->longitude), oakland);
    EXPECT_EQ(NDBfindFacilityNearest("KOAK", 0, 0), NDBfindAirport("KOAK"));
    EXPECT_EQ(NDBfindNavaidNearest("KOAK", 0, 0), nullptr);
    EXPECT_EQ(NDBfindFacilityNearest("", 0, 0), nullptr);

    // Every localizer has a fix of its own by these names.
    std::map<std::string, std::vector<const NdbWaypoint*>> namesakes;
    for (const NdbArray<NdbWaypoint>& bucket : ndb.waypoints) {
        for (const NdbWaypoint& waypoint : bucket)
            namesakes[waypoint.ident].push_back(&waypoint);
    }
    for (const auto& [name, waypoints] : namesakes) {
        for (const NdbWaypoint* waypoint : waypoints) {
            const NdbPlace* found
                = NDBfindNavaidNearest(name.c_str(), waypoint->latitude, waypoint->longitude);
            EXPECT_TRUE(found->latitude == waypoint->latitude && found->longitude == waypoint->longitude)
                << name;
        }
    }
}

TEST_F(Starter, TheNearestStationsFollowAFlight)
{
    ndbSearchOptions = { .withoutLocalizerStations = true };
    struct {
        double latitude, longitude;
        const char *airport, *vhf, *nearIls;
    } flight[] = {
        { 37.62, -122.37, "KSFO", "SFO", "ISFO" },
        { 37.95, -122.05, "KCCR", "CCR", "ICCR" },
        { 38.50, -121.50, "KSAC", "SAC", "ISAC" },
        { 39.50, -119.80, "KRNO", "FMG", "IRNO" },
    };
    for (auto [latitude, longitude, airport, vhf, nearIls] : flight) {
        int frames = 1;
        while (NDBnearest(latitude, longitude, false) != ndbSearchComplete)
            frames++;
        EXPECT_GE(frames, 2) << "a slice each frame";
        EXPECT_STREQ(NDBnearestAirport()->ident, airport);
        EXPECT_STREQ(ndbNearest.vhfs[0]->ident, vhf);
        EXPECT_EQ(NDBfindNearbyVhfByFreq(ndbNearest.vhfs[0]->frequency), ndbNearest.vhfs[0]);
        const NdbIls* ils = NDBfindAnyIls(nearIls);
        EXPECT_EQ(NDBfindIlsByFreq(ils->frequency), ils);
        EXPECT_EQ(NDBfindIls(nearIls), ils) << "of the nearest airport";
    }
    ndbSearchOptions = {};
}

// A damaged copy of each file, in many ways: it is refused or read in part, and everything else works on.
TEST_F(Starter, SurvivesDamageToEveryFile)
{
    namespace fs = std::filesystem;
    std::srand(1);
    for (const fs::directory_entry& original : fs::directory_iterator(PROGRAM_FOLDER "/data/navdb")) {
        std::string name = original.path().filename();
        std::ifstream file(original.path(), std::ios::binary);
        const std::string good { std::istreambuf_iterator<char>(file), {} };
        fs::copy(PROGRAM_FOLDER "/data/navdb", folder, fs::copy_options::overwrite_existing);

        ndbSettings.loadMask = name == "magvar.ndb" ? ndbStandardFiles : 0x1ffff; // the grid is slow to read
        size_t body = good.find('\n', good.find('\n') + 1) + 1;
        for (int damage = 0; damage < 24; damage++) {
            std::string bad = good;
            if (damage < 6)
                bad.resize(bad.size() * damage / 6);
            else if (damage < 12)
                bad.erase(body + std::rand() % (bad.size() - body), 40);
            else if (damage < 18) {
                for (int i = 0; i < 50; i++)
                    bad[std::rand() % bad.size()] = char(std::rand());
            } else if (name != "magvar.ndb") { // far too large numbers, or text taken for binary
                for (size_t at = body; (at = bad.find(",2", at)) != bad.npos; at += 9)
                    bad.replace(at, 2, damage < 21 ? ",2000000000" : ",-3");
            }
            if (damage == 23)
                bad.replace(0, std::min<size_t>(10, bad.size()), "QXVNDBv2.0");
            Write(name, bad);
            NDBloadAll(folder);
            NDBnearest(37.6, -122.4, true);
            EXPECT_TRUE(ndb.airports.Bucket('K').size() > 0 || name == "aprt.ndb") << name << ' ' << damage;
        }
    }
}
