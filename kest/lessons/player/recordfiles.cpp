#include "kest/lessons/player/recordfiles.h"

#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/lessons/model/paths.h"

#include <ownfolder.h>
#include <set>
#include <windows.h>

constexpr char claimed = 'c'; // in place of a RecordKind: the empty file that reserves a number

// Of this trainer's lessons, which may call one another. Needed where no file can be made to reserve one.
static std::set<int> ownNumbers;

static std::string NameWith(char kind, int number)
{
    char folder[MAX_PATH] = "";
    GetWindowsDirectoryA(folder, sizeof folder);
    return Printed("%s\\$%creport$.%03d", folder, kind, number);
}

static std::set<int> NumbersWithRecords(const std::string& folder)
{
    std::set<int> numbers;
    WIN32_FIND_DATAA found;
    const HANDLE search = FindFirstFileA((folder + "\\$?report$.*").c_str(), &found);
    for (BOOL isFound = search != INVALID_HANDLE_VALUE; isFound; isFound = FindNextFileA(search, &found)) {
        const std::string_view name = found.cFileName;
        if (name[1] != claimed)
            numbers.insert(LeadingNumber<int>(name.substr(name.rfind('.') + 1)));
    }
    FindClose(search);
    return numbers;
}

RecordNumber::RecordNumber()
{
    const std::string folder = FolderOf(NameWith(testRecord, 0));
    CreateDirectoryA(folder.c_str(), nullptr);
    const std::set<int> taken = NumbersWithRecords(folder);
    while (taken.contains(number) || ownNumbers.contains(number) || !Claim())
        number++;
    ownNumbers.insert(number);
}

RecordNumber::~RecordNumber()
{
    ownNumbers.erase(number);
    Release();
}

// Creates the file; false when it was there before.
static bool IsMade(const std::string& file)
{
    const HANDLE made = CreateFileA(file.c_str(), GENERIC_WRITE, 0, nullptr, CREATE_NEW, 0, nullptr);
    const DWORD error = GetLastError();
    CloseHandle(made);
    return made != INVALID_HANDLE_VALUE || (error != ERROR_FILE_EXISTS && error != ERROR_ALREADY_EXISTS);
}

// Where the disk has no locks, the file belongs to whoever has created it. A file that a crash leaves behind
// only costs its number.
bool RecordNumber::Claim()
{
    const std::string file = NameWith(claimed, number);
    const bool isMade = IsMade(file);
    claim = HoldFile(file);
    if (!claim && (!isMade || GetLastError() == ERROR_NOT_OWNER))
        return false;
    if (!Exists(FileName(testRecord)) && !Exists(FileName(timerRecord)))
        return true;
    Release(); // another trainer's lesson has just ended, and left its records
    return false;
}

void RecordNumber::Release()
{
    DeleteFileA(NameWith(claimed, number).c_str());
    claim.reset();
}

std::string RecordNumber::FileName(RecordKind kind) const { return NameWith(kind, number); }
