#include "kest/navdb/load/loaders.h"
#include "kest/navdb/load/tables.h"
#include "kest/navdb/lookups.h"

static void Read(NdbTextFile& line, NdbWaypoint& waypoint)
{
    line.Text(waypoint.ident, line.newer ? 5 : 6);
    line.Region(waypoint.region);
    line.Position(waypoint.latitude, waypoint.longitude);
    waypoint.variation = line.MarkedNumber();

    const NdbReference airport = line.Name();
    if (!airport.ident[0] || (line.newer && !airport.region[0]))
        return;
    waypoint.terminal = 'T';
    if (NdbAirport* found = airport.Airport())
        found->terminalWaypoints.push_back(&waypoint);
}

static void Read(NdbBinaryFile& file, NdbWaypoint& waypoint)
{
    ReadFacility(file, waypoint);
    waypoint.variation = file.Number();
    waypoint.terminal = file.Letter();
}

constexpr NdbMessage noRoomForFixes = { "ERROR: Not enough memory for airway Data Base.",
    "Not enough memory for airway Data Base.", "ERROR: Not enough memory for Airway Data Base." };

static NdbAirwayFix MakeFix(NdbInput& file, char kind, NdbPlace* record)
{
    if (kind && strchr("DBEA", kind))
        return { kind, record };
    file.Warn({ "Warning: Got an unexpected awy fix record", "Got an unexpected awy fix record" });
    return { kind, nullptr };
}

static void Read(NdbTextFile& line, NdbAirway& airway)
{
    line.Text(airway.ident, 5);
    airway.fixes = line.MakeInnerArray<NdbAirwayFix>(line.Integer(), noRoomForFixes);
    if (line.newer)
        airway.routeType = line.OptionalLetter('B');
    for (NdbAirwayFix& fix : airway.fixes) {
        if (!line.NextLineBelow())
            return;
        char kind = line.Letter();
        fix = MakeFix(line, kind, line.Reference().Find(kind));
    }
}

static void Read(NdbBinaryFile& file, NdbAirway& airway)
{
    constexpr size_t fixSize = 15;
    file.Skip(1);
    file.Text(airway.ident, 8);
    airway.routeType = file.Letter();
    int count = file.Int32();
    file.Skip(8);
    airway.fixes = file.MakeInnerArray<NdbAirwayFix>(count, noRoomForFixes);
    for (NdbAirwayFix& fix : airway.fixes) {
        if (!file.Holds(fixSize))
            return;
        NdbReference reference = file.Reference();
        char kind = file.Letter();
        fix = MakeFix(file, kind, reference.Find(kind));
    }
}

static const NdbFileKind waypoints = {
    .type = 'E',
    .tag = "@WPT",
    .wrongTag = "Error: invalid wpt header file",
    .wrongForm = "Error: invalid wpt header file",
    .noMemory = { "ERROR: Not enough memory for WPT Data Base.", "Not enough memory for WPT Data Base." },
    .endedEarly
    = { "Warning: reached end of file before all WPTS read", "Reached end of file before all WPTS read" },
    .readText = [](NdbTextFile& file) { return ReadTable(file, ndb.waypoints); },
    .readBinary = [](NdbBinaryFile& file) { return ReadTable(file, ndb.waypoints); },
    .recordSize = 30,
};

static const NdbFileKind airways = {
    .type = 'R',
    .tag = "@AWY",
    .wrongTag = "Error: invalid awy header file",
    .wrongForm = "Error: invalid awy header file",
    .noMemory = { "ERROR: Not enough memory for AWY Data Base.", "Not enough memory for AWY Data Base." },
    .endedEarly
    = { "Warning: reached end of file before all AWY'S read", "Reached end of file before all AWY'S read" },
    .endedInGroup
    = { "Warning: reached end of file before all awys read", "Reached end of file before all awys read" },
    .strayLine = { "WARNING: encountered an wpt record before an awy header",
        "Encountered an wpt record before an awy header" },
    .missingLines = { "Warning: Could not find all the awy records", "Could not find all the awy records" },
    .beginsGroup = [](NdbTextFile& line) { return line.HasCountAt(1); },
    .readText = [](NdbTextFile& file) { return ReadTable(file, ndb.airways); },
    .readBinary = [](NdbBinaryFile& file) { return ReadTable(file, ndb.airways); },
    .recordSize = 22,
};

NdbLoaded NDBloadWaypoints(const char* fileName) { return NDBloadFile(fileName, waypoints); }
NdbLoaded NDBloadAirways(const char* fileName) { return NDBloadFile(fileName, airways); }
