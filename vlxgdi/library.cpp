#include "vlxgdi/view.h"

static HMODULE dimmer;
decltype(DimDC) DimDC;

static void vlxgdiStartup()
{
    dimmer = LoadLibraryA("oscompat.dll");
    DimDC = reinterpret_cast<decltype(DimDC)>(dimmer ? GetProcAddress(dimmer, "DimDC") : nullptr);
}

static void vlxgdiShutdown()
{
    FreeViews();
    FreeRegions();
    if (dimmer)
        FreeLibrary(dimmer);
}

EXPORTED int LibraryMain(HINSTANCE, DWORD reason)
{
    if (reason == DLL_PROCESS_ATTACH)
        vlxgdiStartup();
    if (reason == DLL_PROCESS_DETACH)
        vlxgdiShutdown();
    return TRUE;
}
