// What all database files have in common: two header lines, then comma-separated fields or binary records.
#pragma once

#include <cstddef>

class NdbTextFile;
class NdbBinaryFile;

enum NdbLoaded { ndbFailed = 0, ndbComplete = 1, ndbEndedEarly = 2 };

// A message as each form of a file words it. Null says nothing.
struct NdbMessage {
    const char* older = nullptr; // v1.1
    const char* newer = older; // v3.0
    const char* binary = older;
    const char* flat = older; // v1.7
};
using NdbForm = const char* NdbMessage::*;

bool NDBbeginsAirportGroup(NdbTextFile& line);

// What one file of a database folder has of its own: its header, its messages and its readers.
struct NdbFileKind {
    char type; // of its records
    const char* tag; // of the second header line
    const char* cannotOpen = "Error: Unable to open %s";
    const char* wrongTag; // may name the file
    const char* wrongForm;
    NdbMessage word; // for the procedures' messages
    NdbMessage noMemory; // may name the count, the records' size and the word
    NdbMessage endedEarly;
    NdbMessage endedInGroup = endedEarly;
    NdbLoaded whenEndedEarly = ndbEndedEarly; // ndbComplete shows an error, the others a warning
    NdbMessage strayLine; // a line that belongs below another one
    NdbMessage unknownAirport; // may name the airport; ends the load of a binary file
    NdbMessage missingLines;
    bool (*beginsGroup)(NdbTextFile&) = NDBbeginsAirportGroup; // tells a group's own line from a damaged one
    bool keepsWhatIsThere = false; // when a group of a text file announces no lines
    NdbLoaded (*readText)(NdbTextFile&);
    NdbLoaded (*readBinary)(NdbBinaryFile&) = nullptr;
    NdbLoaded (*readFlatText)(NdbTextFile&) = nullptr;
    NdbLoaded (*readFlatBinary)(NdbBinaryFile&) = nullptr;
    size_t recordSize = 0; // bytes in a binary file
    bool hasNewerForm = true; // v3.0
    bool linesNameTheirParent = false; // behind the '@'
};

// What it means that a file isn't there.
enum class NdbAbsence { Fails, IsReported, IsSilent };

NdbLoaded NDBloadFile(const char* fileName, const NdbFileKind& kind, NdbAbsence absence = NdbAbsence::Fails);
