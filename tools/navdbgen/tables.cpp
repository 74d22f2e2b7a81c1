#include "tools/navdbgen/world.h"
#include "tools/tables/table.h"

#include "kest/components/nav/greatcircle.h"

#include <algorithm>
#include <array>
#include <cmath>

constexpr double feetPerMile = 6076.12, descent = 318; // ft a mile, at three degrees
constexpr Range elevations { -1500, 20000 }, directions { 0, 360 }, altitudes { 0, 60000 },
    beaconFrequencies { 190, 1750 };

static Place ReadPlace(Table& line)
{
    const auto [latitude, longitude] = line.Place();
    return { latitude, longitude };
}

// MHz, of the navigation receivers' channels.
static double ReadFrequency(Table& line, const char* what, Range range)
{
    const double frequency = line.Number(what, range), channels = frequency * 20;
    if (std::abs(channels - std::round(channels)) > 0.001)
        line.Fail(std::string(what) + " is a multiple of 0.05");
    return frequency;
}

// Commas separate the fields of the database.
static void RefuseComma(Table& line, const std::string& name)
{
    if (name.find(',') != name.npos)
        line.Fail("a name has no comma, unlike '" + name + "'");
}

// "SUNOL", or with the region that it lies in "SUNOL/K2".
static Named ToNamed(Table& line, const std::string& word, const char* what, size_t longest)
{
    const size_t slash = std::min(word.find('/'), word.size());
    Named named { line.ToIdent(word.substr(0, slash), what, 1, longest), {} };
    if (slash < word.size())
        named.region = line.ToIdent(word.substr(slash + 1), "a region", 2, 2);
    return named;
}

static Named ReadNamed(Table& line, const char* what, size_t longest)
{
    return ToNamed(line, line.Word(what), what, longest);
}

static std::string ReadName(Table& line)
{
    const std::string name = line.Rest();
    if (name.empty())
        line.Fail("the name is missing at the end");
    RefuseComma(line, name);
    return name;
}

// The database would cut a longer name.
static std::string ReadShortName(Table& line, const char* what, size_t longest)
{
    const std::string name = line.Word(what);
    RefuseComma(line, name);
    if (name.size() > longest)
        line.Fail(std::string(what) + " has at most " + std::to_string(longest) + " letters, unlike '" + name
            + "'");
    return name;
}

// 1 to 36 from "12R"; 0 when no runway is called so.
static int RunwayNumber(std::string_view name)
{
    const bool isNamed
        = (name.size() == 2 || (name.size() == 3 && std::string_view("LCR").find(name[2]) != name.npos))
        && std::ranges::all_of(name.substr(0, 2), [](char c) { return c >= '0' && c <= '9'; });
    const int number = isNamed ? (name[0] - '0') * 10 + name[1] - '0' : 0;
    return number <= 36 ? number : 0;
}

// Both ends of "12R/30L", which the direction of the first must suit.
static std::array<std::string, 2> ReadRunwayNames(Table& line)
{
    const std::string names = line.Word("a runway's name");
    const size_t slash = std::min(names.find('/'), names.size());
    const std::array<std::string, 2> ends { names.substr(0, slash),
        names.substr(std::min(slash + 1, names.size())) };
    const int first = RunwayNumber(ends[0]), second = RunwayNumber(ends[1]);
    constexpr std::string_view sides = "LCR", otherSides = "RCL";
    const bool hasSide = ends[0].size() == 3;
    if (!first || !second || std::abs(first - second) != 18 || ends[0].size() != ends[1].size()
        || (hasSide && otherSides[sides.find(ends[0][2])] != ends[1][2]))
        line.Fail("a runway is named like 12R/30L, by both its ends, and not '" + names + "'");
    return ends;
}

// How far a magnetic direction is from what the runway is called by.
static double OffItsName(double magnetic, int number)
{
    return std::abs(std::remainder(magnetic - number * 10, 360));
}

// Charts give magnetic directions, the table has true ones. Far in the north runways are named by true ones.
static void RefuseMagnetic(Table& line, Place place, double direction, int number, const MagneticField& field)
{
    constexpr double usual = 15, northern = 60;
    const double variation = field.VariationAt(place);
    if (std::abs(place.latitude) > northern || OffItsName(direction - variation, number) <= usual
        || OffItsName(direction, number) > usual)
        return;
    line.Fail("the direction is true, not magnetic: where the runway lies "
        + std::to_string(std::lround(direction)) + " magnetic is "
        + std::to_string(std::lround(direction + variation + 360) % 360));
}

static void ReadRunways(Table& line, Airport& airport, World&, const MagneticField& field)
{
    const std::array<std::string, 2> names = ReadRunwayNames(line);
    Place middle = ReadPlace(line);
    double direction = line.Number("a direction", directions),
           length = line.Number("a length", { 300, 40000 }), width = line.Number("a width", { 10, 1000 });
    if (GreatCircleDistance(
            middle.latitude, middle.longitude, airport.place.latitude, airport.place.longitude)
        > 20)
        line.Fail("runway " + names[0] + " lies more than 20 nm from " + airport.ident);
    if (std::abs(std::remainder(direction - RunwayNumber(names[0]) * 10, 360)) > 90)
        line.Fail("the direction is that of runway " + names[0] + ", and can't be "
            + std::to_string(int(direction)));
    RefuseMagnetic(line, middle, direction, RunwayNumber(names[0]), field);
    for (bool first : { true, false }) {
        Runway runway;
        if (airport.FindRunway(names[!first]))
            line.Fail(airport.ident + " has its runway " + names[!first] + " already");
        runway.ident = "RW" + names[!first];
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
        = [&](double nm) { return std::to_string(int((airport.elevation + nm * descent) / 100 + 1) * 100); };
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
static void ReadIls(Table& line, Airport& airport, World&, const MagneticField&)
{
    Ils ils;
    const Runway& runway = RunwayOf(line, airport, line.Word());
    ils.runway = runway.ident;
    ils.ident = line.Ident("a localizer", 2, 4);
    ils.frequency = ReadFrequency(line, "a localizer's frequency", { 108.1, 111.95 });
    if (int(std::lround(ils.frequency * 100)) / 10 % 2 == 0)
        line.Fail("a localizer's frequency has an odd number behind its point");
    ils.category = line.Integer("a category", { 1, 3 });
    if (std::ranges::count(airport.ils, ils.runway, &Ils::runway))
        line.Fail("runway " + ils.runway.substr(2) + " has its ILS already");
    ils.direction = runway.direction;
    ils.place = runway.place.Moved(runway.direction, (runway.length + 1000) / feetPerMile);
    ils.glideSlope = runway.place.Moved(runway.direction, 1000 / feetPerMile)
                         .Moved(runway.direction + 270, 400 / feetPerMile);
    airport.ils.push_back(ils);
    AddApproach(airport, runway);
}

static void ReadMarker(Table& line, Airport& airport, World& world, const MagneticField&)
{
    std::string name = line.Word();
    if (!name.starts_with("OM") && !name.starts_with("MM") && !name.starts_with("IM"))
        line.Fail("a marker is named like OM28L, with OM, MM or IM, and not '" + name + "'");
    const Runway& runway = RunwayOf(line, airport, name.substr(2));
    Place place = runway.place.Moved(runway.direction + 180, line.Number("a distance", { 0, 20 }));
    airport.markers.push_back({ name, place });
    if (!line.MoreWords())
        return;
    std::string ident = line.Ident("a beacon", 1, 4);
    double frequency = line.Number("a beacon's frequency", beaconFrequencies);
    world.beacons.Add({ { ident, place, airport.region }, ReadName(line), frequency });
}

static void ReadGate(Table& line, Airport& airport, World&, const MagneticField&)
{
    std::string name = ReadShortName(line, "a gate", 5);
    airport.gates.push_back({ name, ReadPlace(line) });
}

// KLVK, EDMO, C83 or EDMO/ED: what belongs to an airport begins in small letters.
static bool IsAirport(std::string_view word)
{
    word = word.substr(0, word.find('/'));
    return (word.size() == 3 || word.size() == 4)
        && std::ranges::all_of(word, [](char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); });
}

static void ReadAirport(Table& line, Named airport, World& world)
{
    if (world.airports.Find(airport.ident))
        line.Fail(airport.ident + " is there already");
    airport.place = ReadPlace(line);
    double elevation = line.Number("an elevation", elevations);
    world.airports.Add({ airport, ReadName(line), elevation });
}

struct AirportPart {
    std::string_view word;
    void (*read)(Table& line, Airport& airport, World& world, const MagneticField& field);
};

constexpr AirportPart airportParts[]
    = { { "runway", ReadRunways }, { "ils", ReadIls }, { "marker", ReadMarker }, { "gate", ReadGate } };

static void ReadAirports(Table line, World& world, const MagneticField& field)
{
    bool isWrong = false; // the airport, whose parts are then passed over
    line.ReadLines([&] {
        const std::string word = line.Word();
        const AirportPart* part = std::ranges::find(airportParts, word, &AirportPart::word);
        const bool isPart = part != std::end(airportParts);
        if (isWrong && isPart) {
            line.Rest();
            return;
        }
        isWrong = !isPart;
        if (IsAirport(word)) {
            ReadAirport(line, ToNamed(line, word, "an airport", 4), world);
            isWrong = false;
            return;
        }
        if (world.airports.empty())
            line.Fail("an airport must come first, by its name of 3 or 4 capital letters and digits");
        if (!isPart)
            line.Fail("'" + word
                + "' is no runway, ils, marker or gate, nor an airport's name of 3 or 4 capital letters and "
                  "digits");
        part->read(line, world.airports.back(), world, field);
    });
}

// Such as "VTHW". '_' stands for a letter that the station doesn't have.
static std::string ReadClass(Table& line)
{
    constexpr std::string_view letters[] = { "V_", "DT_", "HLT_", "W_" };
    const std::string word = line.Word("a class");
    bool fits = word.size() == std::size(letters) && !word.starts_with("__");
    for (size_t i = 0; fits && i < word.size(); i++)
        fits = letters[i].find(word[i]) != word.npos;
    if (!fits)
        line.Fail("a class is written like VTHW, as the table's head says, and not '" + word + "'");
    return word;
}

// An alignment of the wrong sign would turn the radials to the other side of north.
static void RefuseWrongSign(Table& line, const Named& station, double alignment, const MagneticField& field)
{
    constexpr double usual = 10; // since a station was aligned the field has moved
    const double variation = field.VariationAt(station.place);
    if (std::abs(alignment - variation) > usual && std::abs(-alignment - variation) <= usual)
        line.Fail("the alignment counts to the east: where " + station.ident + " stands north is "
            + std::to_string(std::lround(variation)) + " degrees off");
}

static void ReadStations(Table line, World& world, const MagneticField& field)
{
    line.ReadLines([&] {
        std::string kind = line.Word();
        if (kind != "vor" && kind != "ndb")
            line.Fail("a station is a vor or an ndb, and no '" + kind + "'");
        Named named = ReadNamed(line, "a station", 4);
        if (kind == "ndb") {
            double frequency = line.Number("a beacon's frequency", beaconFrequencies);
            named.place = ReadPlace(line);
            world.beacons.Add({ named, ReadName(line), frequency });
            return;
        }
        double frequency = ReadFrequency(line, "a VOR's frequency", { 108, 117.95 });
        std::string station = ReadClass(line);
        named.place = ReadPlace(line);
        double elevation = line.Number("an elevation", elevations),
               alignment = line.Number("an alignment", { -180, 180 });
        RefuseWrongSign(line, named, alignment, field);
        world.vors.EachCalled(named.ident, [&](const Vor& other) { // a DME may stand beside its VOR
            if (other.frequency == frequency && other.station[0] == station[0]
                && world.RegionOf(other) == world.RegionOf(named))
                line.Fail("the VOR " + named.ident + " is there already");
        });
        world.vors.Add({ named, ReadName(line), station, frequency, elevation, alignment });
    });
}

static const Named& FixOf(Table& line, const World& world, const std::string& name)
{
    const Fix fix = world.Find(name);
    if (!fix.record)
        line.Fail("nothing is called " + name);
    if (fix.isDoubtful)
        line.Fail("several regions have a " + name + ": name the one that is meant, as " + name + '/'
            + world.RegionOf(*fix.record));
    return *fix.record;
}

static std::string ReadFixName(Table& line, const World& world)
{
    const std::string name = line.Word("a fix");
    FixOf(line, world, name);
    return name;
}

static void ReadFixes(Table line, World& world, const MagneticField&)
{
    line.ReadLines([&] {
        Named fix = ReadNamed(line, "a fix", 5);
        if (world.Find(fix.ident + '/' + world.RegionOf(fix)).record)
            line.Fail(fix.ident + " is there already");
        std::string word = line.Word("a latitude");
        if (word != "along") {
            const double latitude = line.ToNumber(word, "a latitude", { -90, 90 });
            fix.place = { latitude, line.Number("a longitude", { -180, 180 }) };
            world.fixes.Add(fix);
            return;
        }
        Place from = FixOf(line, world, line.Word()).place, to = FixOf(line, world, line.Word()).place;
        double nm = line.Number("a distance", { 0, 5000 });
        if (nm >= GreatCircleDistance(from.latitude, from.longitude, to.latitude, to.longitude))
            line.Fail(fix.ident + " lies behind the end of its way");
        double course = InitialCourse(from.latitude, from.longitude, to.latitude, to.longitude);
        fix.place = from.Moved(course, nm);
        world.fixes.Add(fix);
    });
}

// An airway may come in several pieces.
static void ReadAirways(Table line, World& world, const MagneticField&)
{
    line.ReadLines([&] {
        Airway airway { ReadShortName(line, "an airway", 5), {} };
        while (line.MoreWords())
            airway.fixes.push_back(ReadFixName(line, world));
        if (airway.fixes.size() < 2)
            line.Fail("an airway has at least two fixes");
        world.airways.EachCalled(airway.ident, [&](const Airway& other) {
            if (other.fixes == airway.fixes)
                line.Fail("the airway " + airway.ident + " is there already");
        });
        world.airways.Add(airway);
    });
}

static Airport& AirportOf(Table& line, World& world)
{
    const Named wanted = ReadNamed(line, "an airport", 4);
    Airport* airport = world.airports.Find(wanted.ident);
    if (!airport || (!wanted.region.empty() && wanted.region != world.RegionOf(*airport)))
        line.Fail("no airport is called " + wanted.ident);
    return *airport;
}

static void ReadProcedures(Table line, World& world, const MagneticField&)
{
    Airport* airport = nullptr;
    Procedure* procedure = nullptr;
    bool isWrong = false; // its transitions are then passed over
    line.ReadLines([&] {
        std::string word = ReadShortName(line, "a transition", 5);
        if (word == "sid" || word == "star") {
            isWrong = true;
            airport = &AirportOf(line, world);
            const std::string name = ReadShortName(line, "a procedure", 6);
            procedure = &(word == "sid" ? airport->sids : airport->stars).emplace_back(name);
            isWrong = false;
            return;
        }
        if (isWrong) {
            line.Rest();
            return;
        }
        if (!procedure)
            line.Fail("a sid or star must come first");
        if (word.starts_with("RW"))
            RunwayOf(line, *airport, word.substr(2));
        Procedure::Transition transition { word, {} };
        while (line.MoreWords()) {
            std::string leg = line.Word();
            size_t at = leg.find('@');
            std::string fix = leg.substr(0, at), altitude = at == leg.npos ? "" : leg.substr(at + 1);
            if (at != leg.npos)
                line.ToNumber(
                    altitude.substr(altitude.find_first_not_of("+-") == 1), "an altitude", altitudes);
            FixOf(line, world, fix);
            transition.legs.push_back({ fix, altitude });
        }
        procedure->transitions.push_back(transition);
    });
}

static std::string ReadNumberAsText(Table& line, const char* what, Range range)
{
    std::string word = line.Word(what);
    line.ToNumber(word, what, range);
    return word;
}

// Whether one of the airway's pieces has the fix.
static bool Leads(const World& world, const std::string& airway, const Named& to)
{
    bool leads = false;
    world.airways.EachCalled(airway, [&](const Airway& piece) {
        leads |= std::ranges::any_of(
            piece.fixes, [&](const std::string& fix) { return world.Find(fix).record == &to; });
    });
    return leads;
}

static Route ReadRoute(Table& line, World& world)
{
    Route route;
    route.name = ReadShortName(line, "a route", 10);
    route.from = AirportOf(line, world).ident;
    route.to = AirportOf(line, world).ident;
    route.cost = ReadNumberAsText(line, "a cost", { 0, 999 });
    route.altitude = ReadNumberAsText(line, "an altitude", altitudes);
    while (line.MoreWords()) {
        std::string via = line.Word();
        if (via != "DIRECT" && !world.airways.Find(via))
            line.Fail("the way to a fix is DIRECT or an airway, and there is no " + via);
        const std::string to = ReadFixName(line, world);
        if (via != "DIRECT" && !Leads(world, via, *world.Find(to).record))
            line.Fail(via + " doesn't lead to " + to);
        route.legs.emplace_back(via, to);
    }
    return route;
}

static void ReadRoutes(Table line, World& world, const MagneticField&)
{
    line.ReadLines([&] {
        const std::string kind = line.Word();
        if (kind == "route") {
            world.routes.push_back(ReadRoute(line, world));
            return;
        }
        if (kind != "hold")
            line.Fail("'" + kind + "' is neither a route nor a hold");
        Hold hold;
        hold.fix = ReadFixName(line, world);
        hold.inbound = ReadNumberAsText(line, "a course", directions);
        hold.turn = line.Word("L or R");
        if (hold.turn != "L" && hold.turn != "R")
            line.Fail("a hold turns L or R, and not '" + hold.turn + "'");
        hold.leg = line.Word("the leg's length");
        const size_t unit = std::min(hold.leg.find_first_not_of("0123456789."), hold.leg.size());
        if (hold.leg.substr(unit) != "min" && hold.leg.substr(unit) != "nm")
            line.Fail("a hold's leg is as long as 1min or 4nm, and not '" + hold.leg + "'");
        line.ToNumber(hold.leg.substr(0, unit), "a leg's length", { 0.1, 100 });
        hold.speed = ReadNumberAsText(line, "a speed", { 0, 600 });
        world.holds.push_back(hold);
    });
}

static std::string ReadRegion(Table line)
{
    const std::string key = "@REGION_1=";
    while (line.NextLine()) {
        const std::string word = line.Rest();
        if (!word.starts_with(key))
            continue;
        if (word.size() != key.size() + 2)
            line.Fail("a region has two letters, as ED or K2");
        return word.substr(key.size());
    }
    line.Fail("names no region");
}

World ReadTables(const std::string& folder, const MagneticField& field)
{
    World world;
    world.region = ReadRegion(Table(folder + "/config.ndb"));
    const struct {
        const char* name;
        void (*read)(Table, World&, const MagneticField&);
        bool needsAllBefore;
    } tables[] = {
        { "/airports.txt", ReadAirports },
        { "/stations.txt", ReadStations },
        { "/fixes.txt", ReadFixes, true },
        { "/airways.txt", ReadAirways, true },
        { "/procedures.txt", ReadProcedures, true },
        { "/routes.txt", ReadRoutes },
    };
    WrongLines wrong;
    for (const auto& table : tables) {
        if (table.needsAllBefore)
            wrong.ThrowIfAny();
        wrong.Try([&] { table.read(Table(folder + table.name), world, field); });
    }
    wrong.ThrowIfAny();
    return world;
}
