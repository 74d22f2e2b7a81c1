// Once this library is loaded, a crash of the program leaves its report in the user's folder.
#include <crashreport.h>
#include <windows.h>

EXPORTED int LibraryMain(HINSTANCE, DWORD reason)
{
    if (reason == DLL_PROCESS_ATTACH) {
        CreateDirectoryA("C:\\trainer", nullptr);
        ReportCrashesTo("C:\\trainer\\crash.log");
    }
    return TRUE;
}
