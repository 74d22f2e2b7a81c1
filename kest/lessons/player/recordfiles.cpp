#include "kest/lessons/player/recordfiles.h"

#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/lessons/model/paths.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <ownfolder.h>
#include <set>
#include <windows.h>

constexpr size_t recordCount = 1000; // the names end in three digits

constexpr char claimed = 'c';

// By this trainer, whose lessons call one another: a disk without locks can't tell.
static std::set<int> ownNumbers;

static std::string NameWith(char kind, int number)
{
    char folder[MAX_PATH] = "";
    GetWindowsDirectoryA(folder, sizeof folder);
    return Printed("%s\\$%creport$.%03d", folder, kind, number);
}

static uint64_t TimeOf(const WIN32_FIND_DATAA& file)
{
    const auto [low, high] = file.ftLastWriteTime;
    return uint64_t(high) << 32 | low;
}

// Those without files come first, then the oldest.
static std::array<int, recordCount> NumbersByAge(const std::string& folder)
{
    std::array<uint64_t, recordCount> lastWritten {}; // 0 without a file
    WIN32_FIND_DATAA found;
    const HANDLE search = FindFirstFileA((folder + "\\$?report$.*").c_str(), &found);
    for (BOOL isFound = search != INVALID_HANDLE_VALUE; isFound; isFound = FindNextFileA(search, &found)) {
        const std::string name = found.cFileName;
        const auto number = LeadingNumber<uint32_t>(std::string_view(name).substr(name.rfind('.') + 1));
        if (number < recordCount && name[1] != claimed)
            lastWritten[number] = std::max(lastWritten[number], TimeOf(found));
    }
    FindClose(search);
    std::array<int, recordCount> numbers;
    std::iota(numbers.begin(), numbers.end(), 0);
    std::ranges::stable_sort(numbers, {}, [&](int number) { return lastWritten[number]; });
    return numbers;
}

RecordNumber::RecordNumber()
{
    const std::string folder = FolderOf(NameWith(testRecord, 0));
    CreateDirectoryA(folder.c_str(), nullptr);
    for (const int free : NumbersByAge(folder)) {
        if (ownNumbers.contains(free))
            continue;
        number = free;
        claim = HoldFile(NameWith(claimed, number));
        if (claim || GetLastError() != ERROR_NOT_OWNER)
            break; // without locks nobody else can be asked
    }
    ownNumbers.insert(number);
    for (const RecordKind kind : { testRecord, timerRecord })
        DeleteFileA(FileName(kind).c_str());
}

RecordNumber::~RecordNumber()
{
    ownNumbers.erase(number);
    if (claim)
        DeleteFileA(NameWith(claimed, number).c_str());
}

std::string RecordNumber::FileName(RecordKind kind) const { return NameWith(kind, number); }
