// The window that plays a sound or a film by itself. It says in a box of its own why it can't open a file.
#pragma once

#include <mmsystem.h>
#include <winuser.h>

#pragma GCC visibility push(default)

#define MCIWND_WINDOW_CLASSA "MCIWndClass"

#define MCIWNDF_NOPLAYBAR 0x0002
#define MCIWNDF_NOMENU 0x0008

// It takes MCI_PLAY, MCI_PAUSE, MCI_RESUME, MCI_SEEK (to lParam) and MCI_CLOSE as messages too. Times are
// milliseconds, and 0 without a file.
#define MCIWNDM_GETPOSITION (WM_USER + 102)
#define MCIWNDM_GETLENGTH (WM_USER + 104)
#define MCIWNDM_GETEND (WM_USER + 105)
#define MCIWNDM_GETMODE (WM_USER + 106) // MCI_MODE_PLAY, or else MCI_MODE_STOP
#define MCIWNDM_OPEN (WM_USER + 153) // lParam is the path; the answer is an MCIERROR

// Without window styles it is a visible child with a border. It has no size yet; a film fills what it gets.
HWND MCIWndCreateA(HWND parent, HINSTANCE instance, DWORD style, LPCSTR file);

#pragma GCC visibility pop
