#include "kest/navdb/load/procedures.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/navdb/config.h"
#include "kest/navdb/load/loaders.h"
#include "kest/navdb/load/tables.h"
#include "kest/navdb/lookups.h"

constexpr int legArc = 1, legArcOfVendors = 23; // an arc around the recommended station

// Many airports have fixes of the same names: the airport's own goes before the nearest.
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
        file.Warn({ "Warning: Got an unexpected trans fix record", "Got an unexpected trans fix record" });
    NdbWaypoint* own = kind == 'E' || kind == 'P' ? FindOwnFix(airport, reference) : nullptr;
    return own ? own : reference.Find(kind, file.form == &NdbMessage::older ? &airport : nullptr);
}

NdbFacility* NDBresolveRecommendedNavaid(NdbTextFile& line, const NdbPlace* fix, const NdbAirport& airport)
{
    const bool isThere = line.HasTwoFieldsLeft();
    const NdbReference reference = line.Reference();
    if (!isThere || reference.index < -1)
        line.Warn({ "Warning: Cannot resolve procedure recommended VHF" });
    if (!isThere || reference.index < -1 || !reference.ident[0])
        return nullptr;
    const NdbPlace& from = fix ? *fix : airport;
    NdbFacility* const candidates[] = { reference.Find('D', &from), reference.Find('B', &from),
        reference.Find('E', &from), NDBairportIls(airport, reference.ident) };

    NdbFacility* nearest = nullptr;
    float least = 250; // nm
    for (NdbFacility* candidate : candidates) {
        if (!candidate || strcmp(candidate->ident, reference.ident) != 0
            || !NDBisInRegion(*candidate, reference.Region()))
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

// Newer files (v3.0) name the kind of the station, and any distance will do.
static NdbFacility* ReadRecommendedNavaid(NdbTextFile& line, const NdbPlace* fix, const NdbAirport& airport)
{
    const char kind = line.Letter();
    const NdbReference reference = line.Reference();
    if (kind == 'I')
        return NDBairportIls(airport, reference.ident);
    return kind == 'D' || kind == 'B' ? reference.Find(kind, fix ? fix : &airport) : nullptr;
}

// A VHF station goes before an NDB, unless the fix is that NDB itself.
static NdbFacility* ReadRecommendedNavaid(NdbBinaryFile& file, char fixKind, const char* fixIdent)
{
    const NdbReference reference = file.Reference(8);
    if (reference.ident[0] == '_')
        return nullptr;
    NdbFacility *vhf = reference.Find('D'), *adf = reference.Find('B');
    const bool isTheFix = fixKind == 'B' && strcmp(fixIdent, reference.ident) == 0;
    return !vhf || (isTheFix && adf) ? adf : vhf;
}

// Older files (v1.1) leave out the radius of an arc when the transition's name gives it: D138K is 11 miles.
static void CompleteArc(NdbProcedureFix& fix)
{
    if (fix.leg == legArcOfVendors && !ndbConfig.MatchesRegionStart()) // any vendor but 'U'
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
    fix.recommended = line.newer ? ReadRecommendedNavaid(line, fix.record, airport)
                                 : NDBresolveRecommendedNavaid(line, fix.record, airport);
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
    const bool isApproach = line.kind.type == ndbApproach;
    fix.verticalAngle = isApproach ? line.OptionalNumber() : noValue;
    if (fix.verticalAngle == -1)
        fix.verticalAngle = noValue;
    CompleteArc(fix);
}

// Every fix gets its transition here, also those that a file that ends early leaves unread.
template <typename File> static void MakeFixes(File& file, NdbTransition& transition, int count)
{
    transition.fixes = file.template MakeInnerArray<NdbProcedureFix>(count,
        { "ERROR: Not enough mem for %s proc fix Data Base.", "Not enough mem for %s proc fix Data Base." });
    for (NdbProcedureFix& fix : transition.fixes)
        fix.transition = &transition;
}

template <typename File> static void MakeTransitions(File& file, NdbProcedure& procedure, int count)
{
    procedure.transitions = file.template MakeInnerArray<NdbTransition>(count,
        { .newer = "Not enough mem for %s trans Data Base.",
            .binary = "ERROR: Not enough mem for %s proc trans Data Base." });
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
        if (!line.NextLineBelow(transition.ident,
                { "Warning: Could not find all the trans fix records",
                    "Could not find all the trans fix records" },
                { "Warning: reached end of file before all awys read",
                    "Reached end of file before all awys read" }))
            return;
        Read(line, fix);
    }
}

static void Read(NdbTextFile& line, NdbProcedure& procedure)
{
    line.Text(procedure.ident, 6);
    MakeTransitions(line, procedure, line.Integer());
    if (!line.newer) {
        if (line.Letter() == 'C')
            procedure.type += ndbVariant;
        procedure.marks[0] = line.OptionalLetter('Z');
        procedure.marks[1] = line.OptionalLetter('U');
    }
    for (NdbTransition& transition : procedure.transitions) {
        if (!line.NextLineBelow(procedure.ident,
                { "Warning: Could not find all the trans records", "Could not find all the trans records" },
                { "Warning: reached end of file before all trans read",
                    "Reached end of file before all awys read" }))
            return;
        if (line.newer)
            procedure.marks[0] = 'Z';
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
    fix.recommended = ReadRecommendedNavaid(file, fix.kind, reference.ident);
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
    kind.noMemory = { "ERROR: Not enough memory[%d,%d] for %s Data Base.",
        "Not enough memory[%d,%d] for %s Data Base." };
    kind.endedEarly = kind.endedInGroup = { "Warning: reached end of file before all procs read",
        "Reached end of file before all procs read" };
    kind.strayLine = { "WARNING: encountered a proc record before an aprt header",
        "Encountered a proc record before an aprt header" };
    kind.missingLines
        = { "Warning: Could not find all the proc records", "Could not find all the proc records" };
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
            .wrongTag = "Error: Invalid SID header file %s",
            .word = { "SID" },
            .unknownAirport = { "WARNING: found a SID record[%s] without an aprt record",
                "Found a SID record[%s] without an aprt record", "ERROR: Unknown airport %s in SID." },
        }) },
    { "STR",
        Complete<&NdbAirport::stars>({
            .type = ndbStar,
            .tag = "@ST",
            .wrongTag = "Error: Invalid STR header file %s",
            .word = { "STAR" },
            .unknownAirport = { "WARNING: found a STAR record[%s] without an aprt record",
                "Found a STAR record[%s] without an aprt record", "ERROR: Unknown airport %s in STAR." },
        }) },
    { "APP",
        Complete<&NdbAirport::approaches>({
            .type = ndbApproach,
            .tag = "@AP",
            .wrongTag = "Error: Invalid APP header file %s",
            .word = { .older = "APP", .binary = "Approach" },
            .unknownAirport = { "WARNING: found a APP record[%s] without an aprt record",
                "Found a APP record[%s] without an aprt record", "ERROR: Unknown airport %s in Approach." },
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
