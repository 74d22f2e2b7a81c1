#include "kest/navdb/load/loaders.h"
#include "kest/navdb/load/tables.h"
#include "kest/navdb/lookups.h"

static void SetFix(NdbHold& hold, const NdbReference& reference, char kind)
{
    SetText(hold.ident, reference.ident);
    if (kind == 'D' || kind == 'B' || kind == 'E')
        hold.fix = reference.Find(kind);
}

static void Read(NdbTextFile& line, NdbHold& hold)
{
    NdbReference reference = line.Reference();
    SetFix(hold, reference, line.Letter());
    hold.course = line.Number();
    hold.leg = line.Length();
    hold.turn = line.Letter();
    hold.speed = line.Number();
}

static void Read(NdbBinaryFile& file, NdbHold& hold)
{
    NdbReference reference = file.Reference();
    SetFix(hold, reference, file.Letter());
    file.Skip(7);
    hold.turn = file.Letter();
    hold.course = file.Number();
    file.Skip(1);
    hold.leg = file.Number();
    hold.speed = file.Number();
}

static const NdbFileKind holds = {
    .type = 'H',
    .tag = "@HLD",
    .wrongTag = "Error: invalid hold header file",
    .wrongForm = "Error: invalid hold header file",
    .noMemory = { "ERROR: Not enough memory for HOLD Data Base." },
    .endedEarly = { "Warning: reached end of file before all HOLD navaids read" },
    .whenEndedEarly = ndbFailed,
    .readText = [](NdbTextFile& file) { return ReadTable(file, ndb.holds); },
    .readBinary =
        [](NdbBinaryFile& file) {
            file.identifierAt = 0;
            return ReadTable(file, ndb.holds);
        },
    .recordSize = 15 + 21, // the fix's reference, then the record
};

NdbLoaded NDBloadHolds(const char* fileName) { return NDBloadFile(fileName, holds); }
