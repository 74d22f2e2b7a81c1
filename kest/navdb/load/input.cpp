#include "kest/navdb/load/input.h"

#include "kest/components/warning.h"
#include "kest/navdb/store.h"

#include <algorithm>
#include <utility>

// No honest record takes less, however short its line.
constexpr int leastBytes = 8;
// A small file may announce more room than it fills.
constexpr int64_t alwaysAllowed = 10000; // records

NdbInput::NdbInput(std::string_view body, int count, NdbForm form, const NdbFileKind& kind)
    : count(count)
    , form(form)
    , newer(form == &NdbMessage::newer)
    , kind(kind)
    , rest(body)
    , mayHold(std::max<int64_t>(body.size() / leastBytes + ndbBuckets, alwaysAllowed))
{
}

bool NdbInput::Claim(int records)
{
    if (records < 0 || records > mayHold)
        return false;
    mayHold -= records;
    return true;
}

void NdbInput::RefuseLoad(int records)
{
    ShowError(kind.noMemory.*form, records, int(kind.recordSize), kind.word.*form);
    throw NdbNoMemory();
}

void NdbInput::RefuseInnerArray(const NdbMessage& noMemory)
{
    if (IsNew(noMemory.*form))
        ShowError(noMemory.*form, kind.word.*form);
    if (form == &NdbMessage::binary)
        throw NdbNoMemory();
}

bool NdbInput::IsNew(const char* text)
{
    if (!text || std::ranges::count(shown, text) > 0)
        return false;
    shown.push_back(text);
    return true;
}

void NdbInput::Warn(const NdbMessage& message, const char* detail)
{
    if (IsNew(message.*form))
        ShowWarning(message.*form, detail);
}

void NdbInput::EndedEarly(const NdbMessage& message)
{
    if (!std::exchange(endedEarly, true))
        (kind.whenEndedEarly == ndbComplete ? ShowError : ShowWarning)("%s", message.*form);
}

void NdbInput::LogSurplus()
{
    if (loggedSurplus)
        return;
    loggedSurplus = true;
    OutputDebugStringA(
        (std::string(kind.tag) + ": more records than the file announces were dropped\n").c_str());
}
