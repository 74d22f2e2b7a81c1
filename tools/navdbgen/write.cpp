// The files of a database folder: records as text of version 3.0, their names as version 1.1.
#include "tools/navdbgen/world.h"

#include "kest/components/print.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>

constexpr int transitionAltitude = 18000; // ft, in North America
enum PathAndTerminator { initialFix = 15, trackToFix = 18 };

static std::string Angle(double degrees, const char* letters, int digits)
{
    long hundredths = lround(std::abs(degrees) * 360000);
    return Printed("%c%0*ld%02ld%02ld%02ld", letters[degrees < 0], digits, hundredths / 360000,
        hundredths / 6000 % 60, hundredths / 100 % 60, hundredths % 100);
}

static std::string Position(Place place)
{
    return Angle(place.latitude, "NS", 2) + ',' + Angle(place.longitude, "EW", 3);
}

static double Magnetic(double direction, double variation)
{
    double magnetic = std::fmod(direction - variation + 360, 360);
    return magnetic < 0.05 ? 360 : magnetic;
}

static void Finish(std::ofstream& file, const std::string& path)
{
    if (file.flush())
        return;
    fprintf(stderr, "%s can't be written\n", path.c_str());
    exit(1);
}

// The lines of a file, each with what belongs below it.
class File {
public:
    void Add(const std::string& ident, const std::string& line) { records.push_back({ ident, line + "\n" }); }
    void AddBelow(const std::string& line) { records.back().lines += "@" + line + "\n"; }

    // Records of one identifier must stand together.
    void WriteTable(const std::string& path, const char* tag, const char* version = "3.0")
    {
        std::ranges::stable_sort(records, {}, &Record::ident);
        int buckets[27] = {};
        for (const Record& record : records)
            buckets[std::clamp(record.ident[0] - '@', 0, 26)]++;
        std::string counts;
        for (int i = 0; i < 27; i++)
            counts += Printed("%c: %d\n", '@' + i, buckets[i]);
        Write(path, tag, version, counts);
    }
    void WriteGroups(const std::string& path, const char* tag) { Write(path, tag, "3.0", ""); }

private:
    void Write(const std::string& path, const char* tag, const char* version, const std::string& counts)
    {
        std::ofstream file(path, std::ios::binary);
        file << "QXVNDBv" << version << '\n' << tag << ' ' << records.size() << '\n' << counts;
        for (const Record& record : records)
            file << record.lines;
        Finish(file, path);
    }

    struct Record {
        std::string ident, lines;
    };
    std::vector<Record> records;
};

class Writer {
public:
    Writer(const World& world, const MagneticField& field, const std::string& folder)
        : world(world)
        , field(field)
        , folder(folder + "/")
    {
    }

    void Airports()
    {
        File airports, names;
        for (const Airport& airport : world.airports) {
            double longest = 0;
            for (const Runway& runway : airport.runways)
                longest = std::max(longest, runway.length);
            airports.Add(airport.ident,
                airport.ident + Region(airport) + Position(airport.place)
                    + Printed(",%.1f,%.0f,%d,%d,%.0f", Variation(airport), airport.elevation,
                        transitionAltitude, transitionAltitude, longest));
            names.Add(airport.ident, airport.ident + ',' + airport.name);
        }
        airports.WriteTable(folder + "aprt.ndb", "@APT");
        names.WriteTable(folder + "aprtnm.ndb", "@APTNM", "1.1");
    }

    void Gates()
    {
        File gates;
        for (const Airport& airport : world.airports) {
            if (!Begin(gates, airport, airport.gates.size()))
                continue;
            for (const Named& gate : airport.gates)
                gates.AddBelow(',' + gate.ident + ',' + Position(gate.place));
        }
        gates.WriteGroups(folder + "gate.ndb", "@GAT");
    }

    void Runways()
    {
        File runways;
        for (const Airport& airport : world.airports) {
            if (!Begin(runways, airport, airport.runways.size()))
                continue;
            for (const Runway& runway : airport.runways)
                runways.AddBelow(',' + runway.ident + ',' + Position(runway.place)
                    + Printed(",%.0f,%.1f,%.0f,0,50,%.0f,%.1f", runway.length,
                        Magnetic(runway.direction, Variation(airport)), airport.elevation, runway.width,
                        runway.direction));
        }
        runways.WriteGroups(folder + "rwy.ndb", "@RWY");
    }

    void Ils()
    {
        File ils;
        for (const Airport& airport : world.airports) {
            if (!Begin(ils, airport, airport.ils.size()))
                continue;
            double variation = Variation(airport);
            for (const ::Ils& record : airport.ils)
                ils.AddBelow(',' + record.ident + Region(airport) + Printed("%.2f,", record.frequency)
                    + record.runway + ',' + Position(record.place)
                    + Printed(",%.1f,", Magnetic(record.direction, variation)) + Position(record.glideSlope)
                    + Printed(",3.0,%.1f,%d,%.1f", variation, record.category, record.direction));
        }
        ils.WriteGroups(folder + "ils.ndb", "@ILS");
    }

    // The DME of an ILS carries its identifier, and an 'I' that keeps it out of the lists of VORs.
    void Vhf()
    {
        File stations, names;
        auto add = [&](const Vor& vor, double variation) {
            std::string position = Position(vor.place);
            stations.Add(vor.ident,
                vor.ident + Region(vor) + Printed("%.2f,", vor.frequency) + vor.station + ',' + position + ','
                    + vor.ident + ',' + position + Printed(",%.1f,%.0f,0", variation, vor.elevation));
            names.Add(vor.ident, vor.ident + ',' + vor.name);
        };
        for (const Vor& vor : world.vors)
            add(vor, vor.alignment);
        for (const Airport& airport : world.airports) {
            for (const ::Ils& ils : airport.ils)
                add({ { ils.ident, ils.place, airport.region }, airport.name, "DILW", ils.frequency,
                        airport.elevation },
                    Variation(airport));
        }
        stations.WriteTable(folder + "vhf.ndb", "@VHF");
        names.WriteTable(folder + "vhfnm.ndb", "@VHFNM", "1.1");
    }

    void Adf()
    {
        File beacons, names;
        for (const Beacon& beacon : world.beacons) {
            beacons.Add(beacon.ident,
                beacon.ident + Region(beacon) + Printed("%g,HOW,", beacon.frequency) + Position(beacon.place)
                    + Printed(",%.1f", Variation(beacon)));
            names.Add(beacon.ident, beacon.ident + ',' + beacon.name);
        }
        beacons.WriteTable(folder + "adf.ndb", "@ADF");
        names.WriteTable(folder + "adfnm.ndb", "@ADFNM", "1.1");
    }

    void Waypoints()
    {
        File waypoints;
        auto add = [&](const Named& fix, const std::string& region, const std::string& airport) {
            waypoints.Add(fix.ident,
                fix.ident + region + Position(fix.place) + Printed(",%.1f", Variation(fix)) + airport);
        };
        for (const Named& fix : world.fixes)
            add(fix, Region(fix), "");
        for (const Airport& airport : world.airports) {
            for (const Named& fix : airport.fixes)
                add(fix, Region(airport), ',' + airport.ident + ',' + world.RegionOf(airport));
        }
        waypoints.WriteTable(folder + "wpt.ndb", "@WPT");
    }

    void Airways()
    {
        File airways;
        for (const Airway& airway : world.airways) {
            airways.Add(airway.ident, Printed("%s,%zu,O", airway.ident.c_str(), airway.fixes.size()));
            for (const std::string& fix : airway.fixes)
                airways.AddBelow(',' + Reference(fix));
        }
        airways.WriteTable(folder + "awy.ndb", "@AWY");
    }

    void Procedures(const char* name, const char* tag, std::vector<Procedure> Airport::*list)
    {
        File procedures;
        for (const Airport& airport : world.airports) {
            if (!Begin(procedures, airport, (airport.*list).size()))
                continue;
            for (const Procedure& procedure : airport.*list) {
                procedures.AddBelow(
                    airport.ident + ',' + procedure.name + Printed(",%zu", procedure.transitions.size()));
                for (const Procedure::Transition& transition : procedure.transitions)
                    AddTransition(procedures, airport, procedure.name, transition);
            }
        }
        procedures.WriteGroups(folder + name, tag);
    }

    void Holds()
    {
        File holds;
        for (const Hold& hold : world.holds) {
            std::string length = hold.leg.substr(0, hold.leg.find_first_not_of("0123456789."));
            const auto [kind, fix, _] = world.Find(hold.fix);
            holds.Add(fix->ident,
                fix->ident + Region(*fix) + "-1," + kind + ',' + hold.inbound + ','
                    + (hold.leg.ends_with("min") ? "T" : "") + length + ',' + hold.turn + ',' + hold.speed);
        }
        holds.WriteTable(folder + "hold.ndb", "@HLD");
    }

    void Routes()
    {
        File routes;
        for (const Route& route : world.routes) {
            routes.Add(route.name,
                route.name + ',' + AtAirport(route.from) + ',' + AtAirport(route.to) + ',' + route.cost
                    + Printed(",%zu,", route.legs.size()) + route.altitude);
            for (const auto& [via, to] : route.legs) {
                const Fix fix = world.Find(to);
                routes.AddBelow(Printed(",%c,", via == "DIRECT" ? 'D' : 'R') + via + ',' + fix.kind + ','
                    + fix.record->ident);
            }
        }
        routes.WriteGroups(folder + "crte.ndb", "@RTE");
    }

    void Markers()
    {
        File markers;
        for (const Airport& airport : world.airports) {
            if (airport.markers.empty())
                continue;
            markers.Add(
                airport.ident, airport.ident + Region(airport) + std::to_string(airport.markers.size()));
            for (const Named& marker : airport.markers)
                markers.AddBelow(',' + marker.ident + ',' + Position(marker.place) + ',' + marker.ident[0]);
        }
        markers.WriteGroups(folder + "mrkr.ndb", "@MKR");
    }

    // The columns have fixed widths. The yearly change is 0, because readers add ten years of it.
    void MagVar()
    {
        const std::string path = folder + "magvar.ndb";
        std::ofstream file(path, std::ios::binary);
        file << "@QXVMAGVARv1_0 2025.0\n";
        for (int latitude = -90; latitude <= 90; latitude += 2) {
            for (int longitude = -180; longitude <= 180; longitude += 2)
                file << Printed("%9d%8d%8.2f  %7.3f\n", longitude, latitude,
                    field.VariationAt({ double(latitude), double(longitude) }), 0.0);
        }
        Finish(file, path);
    }

private:
    double Variation(const Named& at) const { return field.VariationAt(at.place); }

    std::string Region(const Named& record) const { return ',' + world.RegionOf(record) + ','; }

    // A reference ends with the record's index in its table; at -1 readers look for the name.
    std::string Reference(const std::string& name) const
    {
        const Fix fix = world.Find(name);
        return fix.kind + ("," + fix.record->ident) + Region(*fix.record) + "-1";
    }

    std::string AtAirport(const std::string& ident) const
    {
        std::string text;
        world.airports.EachCalled(
            ident, [&](const Airport& airport) { text = ident + Region(airport) + "-1"; });
        return text;
    }

    bool Begin(File& file, const Airport& airport, size_t count) const
    {
        if (count > 0)
            file.Add(airport.ident, airport.ident + Region(airport) + Printed("-1,%zu", count));
        return count > 0;
    }

    void AddTransition(File& file, const Airport& airport, const std::string& procedure,
        const Procedure::Transition& transition) const
    {
        file.AddBelow(procedure + ',' + transition.name
            + Printed(",%zu,A,%d,_", transition.legs.size(), transitionAltitude));
        for (const Procedure::Leg& leg : transition.legs) {
            bool isRunway = leg.fix.starts_with("RW"),
                 isOwn = std::ranges::count(airport.fixes, leg.fix, &Named::ident);
            const Fix fix = isRunway ? Fix { 'G', &airport }
                : isOwn              ? Fix { 'E', &airport }
                                     : world.Find(leg.fix);
            const std::string& ident = isRunway || isOwn ? leg.fix : fix.record->ident;
            const PathAndTerminator path = &leg == &transition.legs[0] ? initialFix : trackToFix;
            bool hasRule = leg.altitude.starts_with('+') || leg.altitude.starts_with('-');
            std::string altitude = leg.altitude.empty() ? "_" : leg.altitude.substr(hasRule);
            file.AddBelow(transition.name + ',' + fix.kind + ',' + ident + Region(*fix.record)
                + "-1,_,_,_,_,_,_,_,_,_"
                + Printed(",%d,_,_,%s,", path, hasRule ? leg.altitude.substr(0, 1).c_str() : "_") + altitude
                + ",_,_");
        }
    }

    const World& world;
    const MagneticField& field;
    const std::string folder;
};

void WriteDatabase(const World& world, const MagneticField& field, const std::string& folder)
{
    Writer writer(world, field, folder);
    writer.Airports();
    writer.Gates();
    writer.Runways();
    writer.Ils();
    writer.Vhf();
    writer.Adf();
    writer.Waypoints();
    writer.Airways();
    writer.Procedures("sid.ndb", "@SID", &Airport::sids);
    writer.Procedures("star.ndb", "@STR", &Airport::stars);
    writer.Procedures("appr.ndb", "@APP", &Airport::approaches);
    writer.Holds();
    writer.Routes();
    writer.Markers();
    writer.MagVar();
}
