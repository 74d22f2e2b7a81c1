#include "launcher/binders/library.h"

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
