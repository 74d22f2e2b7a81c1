#include "kest/main/core/filetime.h"

#include <functional>
#include <openfile.h>
#include <windows.h>

size_t ContentOf(const std::string& file)
{
    const std::optional<std::string> content = ReadWholeFile(file);
    return content ? std::hash<std::string>()(*content) : 0;
}

uint64_t WrittenAt(const std::string& file)
{
    WIN32_FIND_DATAA found;
    const HANDLE search = FindFirstFileA(file.c_str(), &found);
    if (search == INVALID_HANDLE_VALUE)
        return 0;
    FindClose(search);
    return uint64_t(found.ftLastWriteTime.dwHighDateTime) << 32 | found.ftLastWriteTime.dwLowDateTime;
}
