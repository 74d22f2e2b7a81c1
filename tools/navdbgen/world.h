// What a navigation database is made from. Positions in degrees, directions true, heights in feet.
#pragma once

#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

struct Place {
    double latitude = 0, longitude = 0;

    Place Moved(double course, double nm) const;
};

struct Named {
    std::string ident;
    Place place;
    std::string region = {}; // empty for the world's own
};

// Records in the order of the tables, found by their identifiers without a search.
template <typename Record> class Records {
public:
    Record& Add(Record record)
    {
        indices[record.ident].push_back(records.size());
        return records.emplace_back(std::move(record));
    }

    template <typename Visit> void EachCalled(const std::string& ident, Visit visit) const
    {
        if (const auto found = indices.find(ident); found != indices.end()) {
            for (size_t index : found->second)
                visit(records[index]);
        }
    }

    Record* Find(const std::string& ident)
    {
        const auto found = indices.find(ident);
        return found == indices.end() ? nullptr : &records[found->second.front()];
    }

    auto begin() const { return records.begin(); }
    auto end() const { return records.end(); }
    Record& back() { return records.back(); }
    bool empty() const { return records.empty(); }
    const Record& operator[](size_t index) const { return records[index]; }

private:
    std::vector<Record> records;
    std::unordered_map<std::string, std::vector<size_t>> indices;
};

struct Runway : Named { // placed at its threshold
    double direction = 0, length = 0, width = 0;
};

struct Ils : Named { // placed at its localizer
    std::string runway;
    Place glideSlope;
    double frequency = 0, direction = 0;
    int category = 1;
};

struct Procedure {
    struct Leg {
        std::string fix;
        std::string altitude; // with + or - before it
    };
    struct Transition {
        std::string name;
        std::vector<Leg> legs;
    };
    std::string name;
    std::vector<Transition> transitions;
};

struct Airport : Named {
    std::string name;
    double elevation = 0;
    std::vector<Runway> runways;
    std::vector<Ils> ils;
    std::vector<Named> markers, gates, fixes; // its own fixes serve its approaches
    std::vector<Procedure> sids, stars, approaches;

    const Runway* FindRunway(const std::string& number) const; // "28L"
};

struct Vor : Named {
    std::string name, station;
    double frequency = 0, elevation = 0, alignment = 0;
};

struct Beacon : Named {
    std::string name;
    double frequency = 0;
};

// Its fixes stand here as in the table: "SUNOL", or with the region "SUNOL/K2".
struct Airway {
    std::string ident;
    std::vector<std::string> fixes;
};

struct Route {
    std::string name, from, to, cost, altitude;
    std::vector<std::pair<std::string, std::string>> legs; // via, to
};

struct Hold {
    std::string fix, inbound, turn, leg, speed;
};

class MagneticField {
public:
    explicit MagneticField(const std::string& path);
    double VariationAt(Place place) const; // east positive

private:
    struct Term {
        int degree, order;
        double g, h;
    };
    std::vector<Term> terms;
};

// The record that a fix's name stands for.
struct Fix {
    char kind = 0; // the letter of its record
    const Named* record = nullptr;
    bool isDoubtful = false; // others of its name lie in other regions, and none in the world's own
};

struct World {
    std::string region;
    Records<Airport> airports;
    Records<Vor> vors;
    Records<Beacon> beacons;
    Records<Named> fixes;
    Records<Airway> airways;
    std::vector<Route> routes;
    std::vector<Hold> holds;

    const std::string& RegionOf(const Named& record) const
    {
        return record.region.empty() ? region : record.region;
    }

    // Of "SUNOL" the one in the world's own region, of "SUNOL/K2" that of K2. A VOR goes before all others.
    Fix Find(const std::string& name) const;
};

// Throws a WrongLine, which names all the lines that are wrong, when something doesn't fit together.
World ReadTables(const std::string& folder, const MagneticField& field);
World MakeLargeWorld(int records);

void WriteDatabase(const World& world, const MagneticField& field, const std::string& folder);
