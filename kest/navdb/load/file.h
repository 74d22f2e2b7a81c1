// What all database files have in common: two header lines, then either lines of fields between commas or
// binary records.
#pragma once

#include <cstddef>

class NdbTextFile;
class NdbBinaryFile;

enum NdbLoaded { ndbFailed = 0, ndbComplete = 1, ndbEndedEarly = 2 };

// What tells one file of a database folder from the others.
struct NdbFileKind {
    char type; // of its records
    const char* tag; // of the second header line
    const char* wrongTag;
    const char* wrongForm;
    const char* noMemory;
    const char* endedEarly;
    const char* strayLine = nullptr; // a line that belongs below another one
    const char* unknownAirport = nullptr; // may name it
    const char* missingLines = nullptr;
    NdbLoaded (*readText)(NdbTextFile&);
    NdbLoaded (*readBinary)(NdbBinaryFile&) = nullptr;
    NdbLoaded (*readFlatText)(NdbTextFile&) = nullptr;
    NdbLoaded (*readFlatBinary)(NdbBinaryFile&) = nullptr;
    size_t recordSize = 0; // bytes in a binary file
    const char* unknownAirportInBinary = nullptr; // ends the load
    bool linesNameTheirParent = false; // behind the '@'
};

// What it means that a file isn't there.
enum class NdbAbsence { Fails, IsReported, IsSilent };

NdbLoaded NDBloadFile(const char* fileName, const NdbFileKind& kind, NdbAbsence absence = NdbAbsence::Fails);
