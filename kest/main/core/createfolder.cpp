#include "kest/main/core/createfolder.h"

#include <algorithm>
#include <windows.h>

static bool IsFolder(const std::string& path)
{
    DWORD attributes = GetFileAttributesA(path.c_str());
    return attributes != INVALID_FILE_ATTRIBUTES && (attributes & FILE_ATTRIBUTE_DIRECTORY);
}

bool CreateFolderPath(const std::string& folder)
{
    for (size_t end = 0; end < folder.size();) {
        end = std::min(folder.find_first_of("\\/", end + 1), folder.size());
        std::string part = folder.substr(0, end);
        if (!IsFolder(part))
            CreateDirectoryA(part.c_str(), nullptr);
    }
    return !folder.empty() && IsFolder(folder);
}
