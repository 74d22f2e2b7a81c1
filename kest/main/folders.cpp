#include "kest/main/folders.h"

#include "kest/generic/include/text.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/createfolder.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/unsaved.h"

#include <algorithm>
#include <windows.h>

bool SetSnapshotFolder(const std::string& folder)
{
    if (!CreateFolderPath(folder))
        return false;
    SimSettings.PATH_SNP = folder;
    return true;
}

std::string FullPath(const std::string& path)
{
    char full[MAX_PATH] = "";
    DWORD length = GetFullPathNameA(path.c_str(), sizeof full, full, nullptr);
    if (length == 0 || length >= sizeof full)
        return "";
    std::string result = full;
    std::ranges::replace(result, '/', '\\');
    while (result.ends_with('\\'))
        result.pop_back();
    return result;
}

OwnFolder TakeTemporaryFolder(const std::string& shared)
{
    char machines[MAX_PATH] = "";
    GetTempPathA(sizeof machines, machines);
    OwnFolder own;
    if (CreateFolderPath(shared))
        own = TakeFolder(FullPath(shared));
    if (own.path.empty())
        own = TakeFolder(FullPath(machines));
    PurgeFolder(own.path);
    return own;
}

// After a crash it is all that is left of an author's work.
static bool IsUnsavedWork(const std::string& folder, const std::string& name)
{
    return SameIgnoringCase(name, workingCopyName) || name.ends_with(unsavedNote)
        || !UnsavedFile(folder + "\\" + name).empty();
}

// Named by the instructor station's quickslots.cpp.
static bool IsQuickSlot(const std::string& name) { return name.starts_with("studentsnap"); }

void PurgeFolder(const std::string& folder)
{
    if (folder.empty())
        return;
    WIN32_FIND_DATAA found;
    const HANDLE search = FindFirstFileA((folder + "\\*").c_str(), &found);
    for (BOOL isFound = search != INVALID_HANDLE_VALUE; isFound; isFound = FindNextFileA(search, &found)) {
        const std::string name = found.cFileName, path = folder + "\\" + name;
        const bool isOurs = !(found.dwFileAttributes & (FILE_ATTRIBUTE_DIRECTORY | FILE_ATTRIBUTE_HIDDEN));
        if (!isOurs || IsUnsavedWork(folder, name) || IsQuickSlot(name))
            continue;
        SetFileAttributesA(path.c_str(), FILE_ATTRIBUTE_NORMAL);
        DeleteFileA(path.c_str());
    }
    FindClose(search);
}
