// What all database files have in common: two header lines, then either lines of fields between commas or
// binary records.
#pragma once

#include "kest/navdb/store.h"
#include "kest/navdb/text.h"

#include <string>
#include <string_view>

class NdbTextFile;
class NdbBinaryFile;

enum NdbLoaded { ndbFailed = 0, ndbComplete = 1, ndbEndedEarly = 2 };

// The wording is that of the first generation; the second drops what stands before the colon.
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

enum class NdbAbsence { Fails, IsReported, IsSilent };

NdbLoaded NDBloadFile(const char* fileName, const NdbFileKind& kind, NdbAbsence absence = NdbAbsence::Fails);

// How files name another record: by identifier and region, or by its place among those of its first letter.
struct NdbReference {
    char ident[8] = "";
    char region[4] = "";
    int index = -1;

    NdbAirport* Airport() const;
    // By the letter of its type, 'P' for a waypoint too; null for any other letter. Without an index it is
    // the nearest one to a place, if that is given.
    NdbFacility* Find(char kind, const NdbPlace* near = nullptr) const;
};

class NdbInput {
public:
    NdbInput(std::string_view body, int count, bool newer, const NdbFileKind& kind);

    const int count; // records or groups, as the header announces them
    const bool newer; // v3.0
    const NdbFileKind& kind;

    // Room for the records that the file announces. A number that it could never hold counts as one for which
    // there is no memory.
    template <typename Record> NdbArray<Record> MakeArray(int records)
    {
        Claim(records);
        return NdbArray<Record>(records);
    }

    void Warn(const char* text, const char* detail = ""); // once for a file; null says nothing
    void LogSurplus(); // a record for which the file itself announced no room
    void EndedEarly(); // what was read stays
    NdbLoaded Result() const { return endedEarly ? ndbEndedEarly : ndbComplete; }

protected:
    std::string_view rest;

private:
    void Claim(int records);

    int64_t mayHold;
    std::vector<const char*> shown;
    bool loggedSurplus = false, endedEarly = false;
};

// Lines of fields. A run of commas is one separator, so every field holds something: '_' stands for "no
// value", and in places of the first generation so does any single character.
class NdbTextFile : public NdbInput {
public:
    using NdbInput::NdbInput;

    // The next line that doesn't belong below another one.
    bool NextRecord();
    // The next line, if it belongs below the parent: it then begins with '@' and, in some files, its name.
    bool NextLineBelow(std::string_view parent = "", const char* missingLines = nullptr);
    void PassLinesBelow();

    bool IsEmpty() const { return line.empty(); }
    char First() const { return line.empty() ? 0 : line[0]; }
    int BucketCount();

    std::string_view Field(); // as it stands; empty behind the last
    char Letter(char absent = 0);
    int Integer(int absent = 0);
    float Number();
    float MarkedNumber(float absent = noValue); // may be marked as absent in both generations
    float OptionalNumber(float absent = noValue); // in the first generation the last ones of a line
    float Length(); // "T1.5": minutes, given below zero
    template <size_t size> void Text(char (&target)[size], size_t longest = size - 1);
    void Region(char (&region)[4]);
    void Position(float& latitude, float& longitude); // half a position is none
    NdbReference Reference();

private:
    void NextLine();
    static bool IsAbsent(std::string_view field) { return field.empty() || field[0] == '_'; }

    std::string_view line;
};

template <size_t size> void NdbTextFile::Text(char (&target)[size], size_t longest)
{
    std::string_view field = Field();
    CopyText(target, IsAbsent(field) ? "" : field, longest);
    if (newer)
        std::replace(target, target + size, ';', ',');
}

// Packed records. Whatever is read behind the end is zero.
class NdbBinaryFile : public NdbInput {
public:
    using NdbInput::NdbInput;

    bool Holds(size_t bytes); // or else the file has ended early
    bool NextRecord() { return Holds(kind.recordSize); }
    bool IsEmpty() const { return false; }
    char First() const { return rest.size() > identifierAt ? rest[identifierAt] : 0; }
    int BucketCount() { return Int32(); }

    char Letter() { return Take<char>(); }
    int Int16() { return Take<int16_t>(); }
    int Int32() { return Take<int32_t>(); }
    float Number(); // noValue for each of the files' own signs for it
    void Position(float& latitude, float& longitude);
    template <size_t size> void Text(char (&target)[size], size_t width);
    void Skip(size_t bytes);
    NdbReference Reference(size_t identWidth = 6);

    size_t identifierAt = 1; // in the next record

private:
    template <typename Value> Value Take()
    {
        Value value {};
        if (rest.size() >= sizeof value)
            memcpy(&value, rest.data(), sizeof value);
        Skip(sizeof value);
        return value;
    }
};

template <size_t size> void NdbBinaryFile::Text(char (&target)[size], size_t width)
{
    std::string_view field = rest.substr(0, width);
    CopyText(target, field.substr(0, field.find('\0')));
    Skip(width);
}
