// The drives, and the system's version.
#include <cstring>
#include <string>
#include <winbase.h>

DWORD GetLogicalDrives()
{
    DWORD drives = 0;
    for (char letter = 'A'; letter <= 'Z'; letter++) {
        const char root[] = { letter, ':', '\\', 0 };
        if (letter == 'C' || GetFileAttributesA(root) != INVALID_FILE_ATTRIBUTES)
            drives |= 1u << (letter - 'A');
    }
    return drives;
}

DWORD GetLogicalDriveStringsA(DWORD size, LPSTR buffer)
{
    std::string roots;
    const DWORD drives = GetLogicalDrives();
    for (char letter = 'A'; letter <= 'Z'; letter++) {
        if (drives >> (letter - 'A') & 1)
            roots += { letter, ':', '\\', 0 };
    }
    if (roots.size() >= size || !buffer)
        return DWORD(roots.size() + 1);
    memcpy(buffer, roots.c_str(), roots.size() + 1);
    return DWORD(roots.size());
}

BOOL GetVersionExA(OSVERSIONINFOA* version)
{
    if (!version || version->dwOSVersionInfoSize != sizeof *version) {
        SetLastError(ERROR_INSUFFICIENT_BUFFER);
        return FALSE;
    }
    *version = { .dwOSVersionInfoSize = sizeof *version,
        .dwMajorVersion = 5,
        .dwMinorVersion = 1,
        .dwPlatformId = VER_PLATFORM_WIN32_NT };
    return TRUE;
}
