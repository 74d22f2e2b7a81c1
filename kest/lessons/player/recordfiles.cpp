#include "kest/lessons/player/recordfiles.h"

#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/lessons/model/paths.h"

#include <array>
#include <windows.h>

constexpr size_t recordCount = 1000; // the names end in three digits

std::string RecordFileName(RecordKind kind, int number)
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

int TakeRecordNumber(std::span<const int> inUse)
{
    const std::string folder = FolderOf(RecordFileName(testRecord, 0));
    CreateDirectoryA(folder.c_str(), nullptr);

    std::array<uint64_t, recordCount> lastWritten {}; // 0 without a file
    WIN32_FIND_DATAA found;
    const HANDLE search = FindFirstFileA((folder + "\\$?report$.*").c_str(), &found);
    for (BOOL isFound = search != INVALID_HANDLE_VALUE; isFound; isFound = FindNextFileA(search, &found)) {
        const std::string name = found.cFileName;
        const auto number = LeadingNumber<uint32_t>(std::string_view(name).substr(name.rfind('.') + 1));
        if (number < recordCount)
            lastWritten[number] = std::max(lastWritten[number], TimeOf(found));
    }
    FindClose(search);
    for (const int number : inUse)
        lastWritten[number] = UINT64_MAX;

    const int taken = int(std::ranges::min_element(lastWritten) - lastWritten.begin());
    if (lastWritten[taken] != 0) {
        for (const RecordKind kind : { testRecord, timerRecord })
            DeleteFileA(RecordFileName(kind, taken).c_str());
    }
    return taken;
}
