// The base class of the readers of text and binary files: room for the records, and messages.
#pragma once

#include "kest/navdb/load/file.h"
#include "kest/navdb/records.h"

#include <string>
#include <string_view>

// Ends a load, after its message.
struct NdbNoMemory { };

class NdbInput {
public:
    NdbInput(std::string_view body, int count, NdbForm form, const NdbFileKind& kind);

    const int count; // records or groups, as the header announces them
    const NdbForm form;
    const bool newer; // v3.0
    const NdbFileKind& kind;

    // Room for the records that the file announces. More than it could hold count as a lack of memory.
    template <typename Record> NdbArray<Record> MakeArray(int records)
    {
        if (!Claim(records))
            RefuseLoad(records);
        return NdbArray<Record>(records);
    }
    // The same for records that a text file can do without: the reading then goes on without them.
    template <typename Record> NdbArray<Record> MakeInnerArray(int records, const NdbMessage& noMemory)
    {
        if (Claim(records))
            return NdbArray<Record>(records);
        RefuseInnerArray(noMemory);
        return {};
    }

    void Warn(const NdbMessage& message, const char* detail = ""); // each message once for a file
    void LogSurplus(); // a record for which the file itself announced no room
    void EndedEarly(const NdbMessage& message); // what was read stays
    NdbLoaded Result() const { return endedEarly ? kind.whenEndedEarly : ndbComplete; }

protected:
    std::string_view rest;

private:
    bool Claim(int records);
    [[noreturn]] void RefuseLoad(int records);
    void RefuseInnerArray(const NdbMessage& noMemory);
    bool IsNew(const char* text);

    int64_t mayHold;
    std::vector<const char*> shown;
    bool loggedSurplus = false, endedEarly = false;
};
