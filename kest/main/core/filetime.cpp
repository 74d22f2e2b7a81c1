#include "kest/main/core/filetime.h"

#include <windows.h>

uint64_t WrittenAt(const std::string& file)
{
    WIN32_FIND_DATAA found;
    const HANDLE search = FindFirstFileA(file.c_str(), &found);
    if (search == INVALID_HANDLE_VALUE)
        return 0;
    FindClose(search);
    return uint64_t(found.ftLastWriteTime.dwHighDateTime) << 32 | found.ftLastWriteTime.dwLowDateTime;
}
