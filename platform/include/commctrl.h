// The common controls.
#pragma once

#include <winuser.h>

#pragma GCC visibility push(default)

#define ICC_PROGRESS_CLASS 0x20

struct INITCOMMONCONTROLSEX {
    DWORD dwSize, dwICC;
};

void InitCommonControls();
BOOL InitCommonControlsEx(const INITCOMMONCONTROLSEX* controls);

#define PROGRESS_CLASSA "msctls_progress32"
#define PBS_SMOOTH 1
#define PBS_VERTICAL 4
#define PBM_SETRANGE (WM_USER + 1)
#define PBM_SETPOS (WM_USER + 2)
#define PBM_DELTAPOS (WM_USER + 3)
#define PBM_SETSTEP (WM_USER + 4)
#define PBM_STEPIT (WM_USER + 5)
#define PBM_SETRANGE32 (WM_USER + 6)
#define PBM_GETRANGE (WM_USER + 7)
#define PBM_GETPOS (WM_USER + 8)
#define PBM_SETBARCOLOR (WM_USER + 9) // the lParam; CLR_DEFAULT for the system's
#define PBM_SETBKCOLOR 0x2001
#define CLR_DEFAULT 0xFF000000u

#pragma GCC visibility pop
