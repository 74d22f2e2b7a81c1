#include "launcher/binders/library.h"

bool CLibrary::Load(const char* file)
{
    Free();
    module = LoadLibraryA(file);
    return IsLoaded();
}

void CLibrary::Free()
{
    if (module)
        FreeLibrary(module);
    module = nullptr;
}

int CLibrary::Start(HWND window, int show)
{
    stopped = false;
    return OnStart(window, show);
}

void CLibrary::Stop()
{
    if (!stopped)
        OnStop();
    stopped = true;
}
