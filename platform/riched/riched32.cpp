// The window class "RichEdit" is there while this library is loaded.
#include <windows.h>

#include "platform/richtext/doors.h"

EXPORTED int LibraryMain(HINSTANCE library, DWORD reason)
{
    if (reason == DLL_PROCESS_ATTACH)
        return Layer::RegisterRichEdit(library);
    UnregisterClassA(Layer::richEditClass, library);
    return TRUE;
}
