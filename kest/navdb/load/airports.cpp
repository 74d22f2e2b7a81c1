#include "kest/navdb/load/loaders.h"
#include "kest/navdb/load/tables.h"

static void Read(NdbTextFile& line, NdbAirport& airport)
{
    line.Text(airport.ident, line.newer ? 7 : 4);
    line.Region(airport.region);
    line.Position(airport.latitude, airport.longitude);
    airport.variation = line.Number();
    airport.elevation = line.Number();
    airport.transitionAltitude = line.Number();
    airport.transitionLevel = line.Number();
    airport.longestRunway = line.Number();
}

static void Read(NdbBinaryFile& file, NdbAirport& airport)
{
    ReadFacility(file, airport);
    airport.variation = file.Number();
    airport.elevation = file.Number();
    airport.transitionAltitude = file.Number();
    airport.transitionLevel = file.Number();
    airport.longestRunway = file.Number();
    file.Skip(60); // the lists that other files fill
}

static void Read(NdbTextFile& line, NdbGate& gate)
{
    line.Text(gate.ident, 5);
    line.Position(gate.latitude, gate.longitude);
}

static void Read(NdbBinaryFile& file, NdbGate& gate)
{
    ReadPlace(file, gate);
    file.Skip(4);
}

static void Read(NdbTextFile& line, NdbRunway& runway)
{
    line.Text(runway.ident, 5);
    line.Position(runway.latitude, runway.longitude);
    runway.length = line.Number();
    runway.bearing = line.Number();
    runway.elevation = line.Number();
    runway.displacement = line.OptionalNumber(-1);
    runway.thresholdHeight = line.OptionalNumber(-1);
    runway.width = line.OptionalNumber(-1);
    runway.trueBearing = line.OptionalNumber();
}

static void Read(NdbBinaryFile& file, NdbRunway& runway)
{
    ReadPlace(file, runway);
    file.Skip(1);
    runway.length = file.Number();
    runway.bearing = file.Number();
    runway.elevation = file.Number();
    runway.displacement = file.Int16();
    runway.thresholdHeight = file.Int16();
    runway.width = file.Int16();
    runway.trueBearing = file.Number();
    file.Skip(4);
}

static const NdbFileKind airports = {
    .type = 'A',
    .tag = "@APT",
    .wrongTag = "Error: invalid airport header file",
    .wrongForm = "Error: invalid header format in aprt ndb file",
    .noMemory
    = { "ERROR: Not enough memory for Airport Data Base.", "Not enough memory for Airport Data Base." },
    .endedEarly = { "Warning: reached end of file before all aprts read\n",
        "Reached end of file before all aprts read." },
    .whenEndedEarly = ndbComplete,
    .readText = [](NdbTextFile& file) { return ReadTable(file, ndb.airports); },
    .readBinary = [](NdbBinaryFile& file) { return ReadTable(file, ndb.airports); },
    .recordSize = 105,
};

static const NdbFileKind airportNames = {
    .type = 'A',
    .tag = "@APTNM",
    .wrongTag = "Error: invalid airport header file",
    .wrongForm = "Error: invalid header format in aprt names ndb file",
    .noMemory = { "ERROR: Not enough memory for Airport Names Data Base." },
    .endedEarly = { "Warning: reached end of file before all aprt names read\n" },
    .whenEndedEarly = ndbComplete,
    .readText = [](NdbTextFile& file) { return ReadNames(file, ndb.airports); },
    .readBinary = PassBinaryNames,
    .hasNewerForm = false,
};

static const NdbFileKind gates = {
    .type = 'X',
    .tag = "@GAT",
    .cannotOpen = "Error: Unable to open %s\n",
    .wrongTag = "Error: invalid airport header file",
    .wrongForm = "Error: invalid header format in gate ndb file",
    .noMemory = { .older = "Not enough memory for gate Data Base.",
        .binary = "ERROR: Not enough memory for Gate Data Base." },
    .endedEarly = { "Reached end of file before all gates read" },
    .strayLine = { "Encountered a gate record before an aprt header" },
    .unknownAirport = { .older = "Found a gate record without an aprt record",
        .binary = "ERROR: Loading Gates. Airport %s not found." },
    .missingLines = { "Could not find all the gate records" },
    .readText = [](NdbTextFile& file) { return ReadBelowAirports(file, &NdbAirport::gates); },
    .readBinary = [](NdbBinaryFile& file) { return ReadBelowAirports(file, &NdbAirport::gates); },
    .recordSize = 21,
};

static const NdbFileKind runways = {
    .type = 'G',
    .tag = "@RWY",
    .wrongTag = "Error: invalid Runway header file",
    .wrongForm = "Error: invalid header formatt in rwy ndb file",
    .noMemory = { "ERROR: Not enough memory for rwy Data Base.", "Not enough memory for rwy Data Base." },
    .endedEarly
    = { "Warning: reached end of file before all rwys read", "Reached end of file before all rwys read" },
    .strayLine = { "WARNING: encountered a runway record before an aprt header",
        "Encountered a runway record before an aprt header" },
    .unknownAirport = { .binary = "ERROR: Loading Runways. Airport %s not found." },
    .missingLines = { "Warning: Could not find all the rwy records", "Could not find all the rwy records" },
    .keepsWhatIsThere = true,
    .readText = [](NdbTextFile& file) { return ReadBelowAirports(file, &NdbAirport::runways); },
    .readBinary = [](NdbBinaryFile& file) { return ReadBelowAirports(file, &NdbAirport::runways); },
    .recordSize = 44,
};

NdbLoaded NDBloadAirports(const char* fileName) { return NDBloadFile(fileName, airports); }
NdbLoaded NDBloadAirportNames(const char* fileName)
{
    return NDBloadFile(fileName, airportNames, NdbAbsence::IsSilent);
}
NdbLoaded NDBloadGates(const char* fileName) { return NDBloadFile(fileName, gates); }
NdbLoaded NDBloadRunways(const char* fileName) { return NDBloadFile(fileName, runways); }
