#include "kest/navdb/load/input.h"

#include "kest/components/warning.h"
#include "kest/navdb/store.h"

#include <algorithm>
#include <cstring>
#include <new>

std::string NDBwording(const char* text, bool newer)
{
    const char* colon = newer ? strstr(text, ": ") : nullptr;
    std::string wording = colon ? colon + 2 : text;
    wording[0] = toupper(wording[0]);
    return wording;
}

// No honest record takes less, however short its line.
constexpr int leastBytes = 8;

NdbInput::NdbInput(std::string_view body, int count, bool newer, const NdbFileKind& kind)
    : count(count)
    , newer(newer)
    , kind(kind)
    , rest(body)
    , mayHold(body.size() / leastBytes + ndbBuckets)
{
}

void NdbInput::Claim(int records)
{
    mayHold -= records;
    if (records < 0 || mayHold < 0)
        throw std::bad_alloc();
}

void NdbInput::Warn(const char* text, const char* detail)
{
    if (!text || std::ranges::count(shown, text) > 0)
        return;
    shown.push_back(text);
    ShowWarning(NDBwording(text, newer).c_str(), detail);
}

void NdbInput::EndedEarly()
{
    endedEarly = true;
    Warn(kind.endedEarly);
}

void NdbInput::LogSurplus()
{
    if (loggedSurplus)
        return;
    loggedSurplus = true;
    OutputDebugStringA(
        (std::string(kind.tag) + ": more records than the file announces were dropped\n").c_str());
}
