// Shows what the trainer reads from a navigation database.
//   ndbdump FOLDER           how many records of each kind
//   ndbdump FOLDER IDENT     every record of that identifier
//   ndbdump FOLDER LAT LON   the nearest facilities of that place
#include "kest/components/warning.h"
#include "kest/navdb/loadall.h"
#include "kest/navdb/magvar.h"
#include "kest/navdb/nearest.h"
#include "kest/navdb/settings.h"

#include <cstdio>
#include <cstdlib>

template <typename Record, typename Visit> static void Each(const NdbTable<Record>& table, Visit visit)
{
    for (const NdbArray<Record>& bucket : table) {
        for (Record& record : bucket)
            visit(record);
    }
}

static void PrintCounts()
{
    auto print = [](const char* what, int count) { printf("%-16s %6d\n", what, count); };
    int runways = 0, ils = 0, gates = 0, sids = 0, stars = 0, approaches = 0;
    Each(ndb.airports, [&](const NdbAirport& airport) {
        runways += airport.runways.size();
        ils += airport.ils.size();
        gates += airport.gates.size();
        sids += airport.sids.size();
        stars += airport.stars.size();
        approaches += airport.approaches.size();
    });
    auto count = [](const auto& table) {
        int records = 0;
        Each(table, [&](const auto&) { records++; });
        return records;
    };
    print("airports", count(ndb.airports));
    print("runways", runways);
    print("ILS", ils);
    print("gates", gates);
    print("VHF stations", count(ndb.vhfs));
    print("radio beacons", count(ndb.adfs));
    print("waypoints", count(ndb.waypoints));
    print("airways", count(ndb.airways));
    print("departures", sids);
    print("arrivals", stars);
    print("approaches", approaches);
    print("holds", count(ndb.holds));
    print("company routes", ndb.companyRoutes.size());
    print("marker groups", ndb.markerGroups.size());
    printf("%-16s %6.1f MB\n", "memory", NDBmemoryUsage());
}

static void Print(const char* kind, const NdbFacility& record, float frequency = 0)
{
    printf("%-9s %-7s %-3s %10.5f %11.5f  %5.1f E", kind, record.ident, record.region, record.latitude,
        record.longitude, record.variation);
    if (frequency > 0)
        printf("  %.2f", frequency);
    puts("");
}

static void PrintRecords(const std::string& ident)
{
    auto isIt = [&](const NdbRecord& record) { return record.type && ident == record.ident; };
    Each(ndb.airports, [&](const NdbAirport& airport) {
        if (isIt(airport)) {
            Print("airport", airport);
            printf("  %s, %.0f ft\n", airport.name.c_str(), airport.elevation);
            for (const NdbRunway& runway : airport.runways)
                printf("  %-6s %10.5f %11.5f  %05.1f  %.0f ft\n", runway.ident, runway.latitude,
                    runway.longitude, runway.bearing, runway.length);
        }
        for (const NdbIls& ils : airport.ils) {
            if (isIt(ils) || isIt(airport))
                Print(("ILS " + std::string(ils.runway)).c_str(), ils, ils.frequency);
        }
    });
    Each(ndb.vhfs, [&](const NdbVhf& vhf) {
        if (isIt(vhf))
            Print("VHF", vhf, vhf.frequency);
    });
    Each(ndb.adfs, [&](const NdbAdf& adf) {
        if (isIt(adf))
            Print("beacon", adf, adf.frequency);
    });
    Each(ndb.waypoints, [&](const NdbWaypoint& waypoint) {
        if (isIt(waypoint))
            Print("waypoint", waypoint);
    });
    Each(ndb.airways, [&](const NdbAirway& airway) {
        if (!isIt(airway))
            return;
        printf("airway    %s:", airway.ident);
        for (const NdbAirwayFix& fix : airway.fixes)
            printf(" %s", fix.record ? fix.record->ident : "?");
        puts("");
    });
}

static void PrintNearest(double latitude, double longitude)
{
    NDBnearest(latitude, longitude, true);
    auto print = [](const char* what, const auto& list) {
        printf("%-10s", what);
        for (int i = 0; i < std::min(8, list.size()); i++)
            printf(" %s %.0f", list[i]->ident, double(list[i]->distance));
        puts("");
    };
    print("airports", ndbNearest.airports);
    print("VHF", ndbNearest.vhfs);
    print("beacons", ndbNearest.adfs);
    print("waypoints", ndbNearest.waypoints);
    printf("variation  %.1f E\n", NDBmagVar(latitude, longitude));
}

int main(int count, char** arguments)
{
    if (count < 2 || count > 4) {
        puts("usage: ndbdump FOLDER [IDENT | LATITUDE LONGITUDE]");
        return 2;
    }
    bool loaded = NDBloadAll(arguments[1]);
    if (!LastWarning().empty())
        printf("%s\n", LastWarning().c_str());
    if (!loaded)
        return 1;
    if (count == 2)
        PrintCounts();
    else if (count == 3)
        PrintRecords(arguments[2]);
    else
        PrintNearest(atof(arguments[2]), atof(arguments[3]));
}
