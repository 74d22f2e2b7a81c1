// What the text and the binary files have in common.
#pragma once

#include "kest/navdb/load/file.h"
#include "kest/navdb/records.h"

#include <string>
#include <string_view>

// A message. The wording given is that of the first generation; the second drops what stands before the
// colon.
std::string NDBwording(const char* text, bool newer);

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
