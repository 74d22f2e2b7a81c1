#include "tools/navdbgen/table.h"
#include "tools/navdbgen/world.h"

#include "kest/components/nav/greatcircle.h"

constexpr double feetPerMile = 6076.12;

static void ReadRunways(Table& line, Airport& airport)
{
    std::string names = line.Word();
    Place middle = line.Position();
    double direction = line.Number(), length = line.Number(), width = line.Number();
    size_t slash = names.find('/');
    for (bool first : { true, false }) {
        Runway runway;
        runway.ident = "RW" + (first ? names.substr(0, slash) : names.substr(slash + 1));
        runway.direction = first ? direction : direction + 180;
        if (runway.direction >= 360)
            runway.direction -= 360;
        runway.place = middle.Moved(runway.direction + 180, length / 2 / feetPerMile);
        runway.length = length;
        runway.width = width;
        airport.runways.push_back(runway);
    }
}

static const Runway& RunwayOf(Table& line, const Airport& airport, const std::string& number)
{
    const Runway* runway = airport.FindRunway(number);
    if (!runway)
        line.Fail(airport.ident + " has no runway " + number);
    return *runway;
}

// From the final approach over the runway to where the aircraft turns away.
static void AddApproach(Airport& airport, const Runway& runway)
{
    std::string number = runway.ident.substr(2);
    auto altitudeAt
        = [&](double nm) { return std::to_string(int((airport.elevation + nm * 318) / 100 + 1) * 100); };
    auto addFix = [&](const char* kind, double nm) {
        airport.fixes.push_back({ kind + number, runway.place.Moved(runway.direction + 180, nm) });
        return kind + number;
    };
    std::string intermediate = addFix("CF", 10), final = addFix("FF", 5), missed = addFix("MA", -8);
    airport.approaches.push_back({ "I" + number,
        { { "_",
            { { intermediate, "+" + altitudeAt(10) }, { final, altitudeAt(5) }, { runway.ident, "" },
                { missed, "+" + altitudeAt(10) } } } } });
}

// The localizer stands behind the runway's far end, the glide slope beside the touchdown point.
static void ReadIls(Table& line, Airport& airport)
{
    Ils ils;
    const Runway& runway = RunwayOf(line, airport, line.Word());
    ils.runway = runway.ident;
    ils.ident = line.Word();
    ils.frequency = line.Number();
    ils.category = line.Number();
    ils.direction = runway.direction;
    ils.place = runway.place.Moved(runway.direction, (runway.length + 1000) / feetPerMile);
    ils.glideSlope = runway.place.Moved(runway.direction, 1000 / feetPerMile)
                         .Moved(runway.direction + 270, 400 / feetPerMile);
    airport.ils.push_back(ils);
    AddApproach(airport, runway);
}

static void ReadMarker(Table& line, Airport& airport, World& world)
{
    std::string name = line.Word();
    const Runway& runway = RunwayOf(line, airport, name.substr(2));
    Place place = runway.place.Moved(runway.direction + 180, line.Number());
    airport.markers.push_back({ name, place });
    if (!line.MoreWords())
        return;
    std::string ident = line.Word();
    double frequency = line.Number();
    world.beacons.push_back({ { ident, place }, line.Rest(), frequency });
}

static void ReadAirports(Table line, World& world)
{
    while (line.NextLine()) {
        std::string word = line.Word();
        if (word.size() == 4 && word[0] == 'K') {
            Place place = line.Position();
            double elevation = line.Number();
            world.airports.push_back({ { word, place }, line.Rest(), elevation });
            continue;
        }
        if (world.airports.empty())
            line.Fail("an airport must come first");
        Airport& airport = world.airports.back();
        if (word == "runway") {
            ReadRunways(line, airport);
        } else if (word == "ils") {
            ReadIls(line, airport);
        } else if (word == "marker") {
            ReadMarker(line, airport, world);
        } else if (word == "gate") {
            std::string name = line.Word();
            airport.gates.push_back({ name, line.Position() });
        } else {
            line.Fail("what is '" + word + "'?");
        }
    }
}

static void ReadStations(Table line, World& world)
{
    while (line.NextLine()) {
        std::string kind = line.Word(), ident = line.Word();
        double frequency = line.Number();
        if (kind == "ndb") {
            Place place = line.Position();
            world.beacons.push_back({ { ident, place }, line.Rest(), frequency });
            continue;
        }
        std::string station = line.Word();
        Place place = line.Position();
        double elevation = line.Number(), alignment = line.Number();
        world.vors.push_back({ { ident, place }, line.Rest(), station, frequency, elevation, alignment });
    }
}

static const Named& FixOf(Table& line, const World& world, const std::string& ident)
{
    const Named* fix = world.Find(ident);
    if (!fix)
        line.Fail("nothing is called " + ident);
    return *fix;
}

static void ReadFixes(Table line, World& world)
{
    while (line.NextLine()) {
        std::string ident = line.Word();
        if (world.Find(ident))
            line.Fail(ident + " is there already");
        std::string word = line.Word();
        if (word != "along") {
            world.fixes.push_back({ ident, { std::stod(word), line.Number() } });
            continue;
        }
        Place from = FixOf(line, world, line.Word()).place, to = FixOf(line, world, line.Word()).place;
        double nm = line.Number();
        if (nm >= GreatCircleDistance(from.latitude, from.longitude, to.latitude, to.longitude))
            line.Fail(ident + " lies behind the end of its way");
        double course = InitialCourse(from.latitude, from.longitude, to.latitude, to.longitude);
        world.fixes.push_back({ ident, from.Moved(course, nm) });
    }
}

static void ReadAirways(Table line, World& world)
{
    while (line.NextLine()) {
        Airway airway { line.Word(), {} };
        while (line.MoreWords())
            airway.fixes.push_back(FixOf(line, world, line.Word()).ident);
        world.airways.push_back(airway);
    }
}

static Airport& AirportOf(Table& line, World& world)
{
    std::string ident = line.Word();
    for (Airport& airport : world.airports) {
        if (airport.ident == ident)
            return airport;
    }
    line.Fail("no airport is called " + ident);
}

static void ReadProcedures(Table line, World& world)
{
    Airport* airport = nullptr;
    Procedure* procedure = nullptr;
    while (line.NextLine()) {
        std::string word = line.Word();
        if (word == "sid" || word == "star") {
            airport = &AirportOf(line, world);
            procedure = &(word == "sid" ? airport->sids : airport->stars).emplace_back();
            procedure->name = line.Word();
            continue;
        }
        if (!procedure)
            line.Fail("a sid or star must come first");
        if (word.starts_with("RW"))
            RunwayOf(line, *airport, word.substr(2));
        Procedure::Transition transition { word, {} };
        while (line.MoreWords()) {
            std::string leg = line.Word();
            size_t at = leg.find('@');
            std::string fix = leg.substr(0, at);
            transition.legs.push_back(
                { FixOf(line, world, fix).ident, at == leg.npos ? "" : leg.substr(at + 1) });
        }
        procedure->transitions.push_back(transition);
    }
}

static Route ReadRoute(Table& line, World& world)
{
    Route route;
    route.name = line.Word();
    route.from = AirportOf(line, world).ident;
    route.to = AirportOf(line, world).ident;
    route.cost = line.Word();
    route.altitude = line.Word();
    while (line.MoreWords()) {
        std::string via = line.Word();
        route.legs.emplace_back(via, FixOf(line, world, line.Word()).ident);
    }
    return route;
}

static void ReadRoutes(Table line, World& world)
{
    while (line.NextLine()) {
        if (line.Word() == "route") {
            world.routes.push_back(ReadRoute(line, world));
            continue;
        }
        Hold hold;
        hold.fix = FixOf(line, world, line.Word()).ident;
        for (std::string* field : { &hold.inbound, &hold.turn, &hold.leg, &hold.speed })
            *field = line.Word();
        world.holds.push_back(hold);
    }
}

static std::string ReadRegion(Table line)
{
    const std::string key = "@REGION_1=";
    while (line.NextLine()) {
        if (std::string word = line.Word(); word.starts_with(key))
            return word.substr(key.size());
    }
    line.Fail("names no region");
}

World ReadTables(const std::string& folder)
{
    World world;
    world.region = ReadRegion(Table(folder + "/config.ndb"));
    ReadAirports(Table(folder + "/airports.txt"), world);
    ReadStations(Table(folder + "/stations.txt"), world);
    ReadFixes(Table(folder + "/fixes.txt"), world);
    ReadAirways(Table(folder + "/airways.txt"), world);
    ReadProcedures(Table(folder + "/procedures.txt"), world);
    ReadRoutes(Table(folder + "/routes.txt"), world);
    return world;
}
