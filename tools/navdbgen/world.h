// What a navigation database is made from. Positions in degrees, directions true, heights in feet.
#pragma once

#include <string>
#include <vector>

struct Place {
    double latitude = 0, longitude = 0;

    Place Moved(double course, double nm) const;
};

struct Named {
    std::string ident;
    Place place;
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

struct Airway {
    std::string name;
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

struct World {
    std::string region;
    std::vector<Airport> airports;
    std::vector<Vor> vors;
    std::vector<Beacon> beacons;
    std::vector<Named> fixes;
    std::vector<Airway> airways;
    std::vector<Route> routes;
    std::vector<Hold> holds;

    // The letter of the record that a fix stands for, 0 when there is none; a VOR goes before all others.
    char KindOf(const std::string& ident) const;
    const Named* Find(const std::string& ident) const;
};

// Both end the program with a message that names the line when something doesn't fit together.
World ReadTables(const std::string& folder);
World MakeLargeWorld(int records);

void WriteDatabase(const World& world, const MagneticField& field, const std::string& folder);
