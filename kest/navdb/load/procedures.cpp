#include "kest/navdb/load/procedures.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/navdb/config.h"
#include "kest/navdb/load/loaders.h"
#include "kest/navdb/load/tables.h"
#include "kest/navdb/lookups.h"

constexpr int legArc = 1, legArcOfVendors = 23; // an arc around the recommended station

// Many airports have fixes of the same names: its own goes before the nearest.
static NdbWaypoint* FindOwnFix(const NdbAirport& airport, const NdbReference& reference)
{
    if (reference.index != -1)
        return nullptr;
    for (NdbWaypoint* waypoint : airport.terminalWaypoints) {
        if (strcmp(waypoint->ident, reference.ident) == 0)
            return waypoint;
    }
    return nullptr;
}

static NdbPlace* FindFix(NdbInput& file, char kind, const NdbReference& reference, const NdbAirport& airport)
{
    if (kind == 0 || kind == '_')
        return nullptr;
    if (kind == 'G' && reference.index != -1)
        return airport.runways.At(reference.index);
    if (kind == 'G')
        return NDBairportRunway(airport, reference.ident);
    if (!strchr("ABDEP", kind))
        file.Warn("Warning: Got an unexpected trans fix record");
    NdbWaypoint* own = kind == 'E' || kind == 'P' ? FindOwnFix(airport, reference) : nullptr;
    return own ? own : reference.Find(kind, &airport);
}

NdbFacility* NDBresolveRecommendedNavaid(
    const NdbReference& reference, char kind, const NdbPlace* fix, const NdbAirport& airport)
{
    if (!reference.ident[0])
        return nullptr;
    const NdbPlace& from = fix ? *fix : airport;
    NdbFacility* const candidates[] = { reference.Find('D', &from), reference.Find('B', &from),
        reference.Find('E', &from), NDBairportIls(airport, reference.ident) };

    NdbFacility* nearest = nullptr;
    float least = 250; // nm
    for (NdbFacility* candidate : candidates) {
        if (!candidate || (kind && candidate->type != kind) || strcmp(candidate->ident, reference.ident) != 0
            || !NDBmatchesRegion(*candidate, reference.region))
            continue;
        float distance
            = GreatCircleDistance(from.latitude, from.longitude, candidate->latitude, candidate->longitude);
        if (distance >= least || (nearest && candidate->type == 'I'))
            continue;
        nearest = candidate;
        least = distance;
    }
    return nearest;
}

// The first generation leaves out the radius of an arc that its transition is named after: D138K, 11 miles.
static void CompleteArc(NdbProcedureFix& fix)
{
    if (fix.leg == legArcOfVendors && !ndbConfig.MatchesRegionStart())
        fix.leg = legArc;
    std::string_view name = fix.transition->ident;
    if (fix.leg == legArc && fix.rho <= 0 && !name.empty())
        fix.rho = name.back() - '@';
}

static void Read(NdbTextFile& line, NdbProcedureFix& fix)
{
    const NdbAirport& airport = *fix.transition->procedure->airport;
    fix.kind = line.Letter();
    fix.record = FindFix(line, fix.kind, line.Reference(), airport);
    char recommendedKind = line.newer ? line.Letter() : 0;
    fix.recommended = NDBresolveRecommendedNavaid(line.Reference(), recommendedKind, fix.record, airport);
    fix.theta = line.Number();
    fix.rho = line.Number();
    line.Text(fix.description, 4);
    fix.turn = line.Letter();
    fix.turnValid = line.Letter();
    fix.leg = line.Integer();
    fix.course = line.Number();
    fix.distance = line.Length();
    fix.altitudeRule = line.Letter();
    fix.altitude = line.Number();
    fix.altitude2 = line.Number();
    fix.speed = line.Number();
    if (line.newer)
        return;
    fix.verticalAngle = line.OptionalNumber();
    if (fix.verticalAngle == -1)
        fix.verticalAngle = noValue;
    CompleteArc(fix);
}

// What a file that ends early leaves unread knows where it belongs, too.
template <typename File> static void MakeFixes(File& file, NdbTransition& transition, int count)
{
    transition.fixes = file.template MakeArray<NdbProcedureFix>(count);
    for (NdbProcedureFix& fix : transition.fixes)
        fix.transition = &transition;
}

template <typename File> static void MakeTransitions(File& file, NdbProcedure& procedure, int count)
{
    procedure.transitions = file.template MakeArray<NdbTransition>(count);
    for (NdbTransition& transition : procedure.transitions) {
        transition.type = 'q';
        transition.procedure = &procedure;
    }
}

static void Read(NdbTextFile& line, NdbTransition& transition)
{
    SetText(transition.ident, line.Field().substr(0, line.newer ? 5 : 6)); // one without a name is called "_"
    MakeFixes(line, transition, line.Integer());
    transition.routeType = line.Letter();
    transition.transitionAltitude = line.Number();
    transition.minimumAltitude = line.Number();
    for (NdbProcedureFix& fix : transition.fixes) {
        if (!line.NextLineBelow(transition.ident, "Warning: Could not find all the trans fix records"))
            return;
        Read(line, fix);
    }
}

static void Read(NdbTextFile& line, NdbProcedure& procedure)
{
    line.Text(procedure.ident, 6);
    MakeTransitions(line, procedure, line.Integer());
    if (line.Letter() == 'C')
        procedure.type += ndbVariant;
    procedure.marks[0] = line.Letter('Z');
    procedure.marks[1] = line.Letter('U');
    for (NdbTransition& transition : procedure.transitions) {
        if (!line.NextLineBelow(procedure.ident, "Warning: Could not find all the trans records"))
            return;
        Read(line, transition);
    }
}

constexpr size_t transitionSize = 30, fixSize = 69;

static void Read(NdbBinaryFile& file, NdbProcedureFix& fix)
{
    const NdbAirport& airport = *fix.transition->procedure->airport;
    NdbReference reference = file.Reference(8);
    fix.kind = file.Letter();
    fix.record = FindFix(file, fix.kind, reference, airport);
    fix.recommended = NDBresolveRecommendedNavaid(file.Reference(8), 0, fix.record, airport);
    fix.theta = file.Number();
    fix.rho = file.Number();
    file.Text(fix.description, 4);
    fix.leg = file.Letter();
    fix.turn = file.Letter();
    fix.turnValid = file.Letter();
    fix.course = file.Number();
    fix.distance = file.Number();
    fix.altitudeRule = file.Letter();
    fix.altitude = file.Number();
    fix.altitude2 = file.Number();
    fix.speed = file.Number();
}

static void Read(NdbBinaryFile& file, NdbTransition& transition)
{
    file.Skip(1);
    file.Text(transition.ident, 8);
    int count = file.Int32();
    transition.routeType = file.Letter();
    file.Skip(4);
    transition.transitionAltitude = file.Number();
    transition.minimumAltitude = file.Number();
    file.Skip(4);
    MakeFixes(file, transition, count);
    for (NdbProcedureFix& fix : transition.fixes) {
        if (!file.Holds(fixSize))
            return;
        Read(file, fix);
    }
}

static void Read(NdbBinaryFile& file, NdbProcedure& procedure)
{
    if (file.Letter() > ndbVariant)
        procedure.type += ndbVariant;
    file.Text(procedure.ident, 7);
    file.Skip(1);
    int count = file.Int32();
    file.Skip(8);
    procedure.marks[0] = file.Letter();
    procedure.marks[1] = file.Letter();
    MakeTransitions(file, procedure, count);
    for (NdbTransition& transition : procedure.transitions) {
        if (!file.Holds(transitionSize))
            return;
        Read(file, transition);
    }
}

struct ProcedureFile {
    const char* kindWord;
    NdbFileKind kind;
};

template <NdbArray<NdbProcedure> NdbAirport::*list> static NdbFileKind Complete(NdbFileKind kind)
{
    kind.wrongForm = "Error: invalid header formatt in proc ndb file";
    kind.endedEarly = "Warning: reached end of file before all procs read";
    kind.strayLine = "WARNING: encountered a proc record before an aprt header";
    kind.missingLines = "Warning: Could not find all the proc records";
    kind.readText = [](NdbTextFile& file) { return ReadBelowAirports(file, list); };
    kind.readBinary = [](NdbBinaryFile& file) { return ReadBelowAirports(file, list); };
    kind.recordSize = 23;
    kind.linesNameTheirParent = true;
    return kind;
}

static const ProcedureFile files[] = {
    { "SID",
        Complete<&NdbAirport::sids>({
            .type = ndbSid,
            .tag = "@SI",
            .wrongTag = "Error: Invalid SID header file",
            .noMemory = "ERROR: Not enough memory for SID Data Base.",
            .unknownAirport = "WARNING: found a SID record[%s] without an aprt record",
            .unknownAirportInBinary = "ERROR: Unknown airport %s in SID.",
        }) },
    { "STR",
        Complete<&NdbAirport::stars>({
            .type = ndbStar,
            .tag = "@ST",
            .wrongTag = "Error: Invalid STR header file",
            .noMemory = "ERROR: Not enough memory for STAR Data Base.",
            .unknownAirport = "WARNING: found a STAR record[%s] without an aprt record",
            .unknownAirportInBinary = "ERROR: Unknown airport %s in STAR.",
        }) },
    { "APP",
        Complete<&NdbAirport::approaches>({
            .type = ndbApproach,
            .tag = "@AP",
            .wrongTag = "Error: Invalid APP header file",
            .noMemory = "ERROR: Not enough memory for APP Data Base.",
            .unknownAirport = "WARNING: found a APP record[%s] without an aprt record",
            .unknownAirportInBinary = "ERROR: Unknown airport %s in Approach.",
        }) },
};

NdbLoaded NDBloadProcedures(const char* fileName, const char* kindWord)
{
    for (const ProcedureFile& file : files) {
        if (strcmp(file.kindWord, kindWord) == 0)
            return NDBloadFile(fileName, file.kind);
    }
    return ndbFailed;
}
