// The small window that explains what the pointer rests on.
#pragma once

#include <commctrl/notify.h>

#define TOOLTIPS_CLASSA "tooltips_class32"
#define TTS_ALWAYSTIP 1 // also over windows that aren't active
#define TTS_NOPREFIX 2

#define TTF_IDISHWND 1 // the tool is the whole window that its identifier names
#define TTF_SUBCLASS 0x10 // the tip watches the mouse by itself; else it needs TTM_RELAYEVENT

#define TTM_ACTIVATE (WM_USER + 1)
#define TTM_SETDELAYTIME (WM_USER + 3)
#define TTM_ADDTOOL (WM_USER + 4)
#define TTM_DELTOOL (WM_USER + 5)
#define TTM_NEWTOOLRECT (WM_USER + 6)
#define TTM_RELAYEVENT (WM_USER + 7)
#define TTM_GETTOOLINFO (WM_USER + 8) // gives 80 characters of the text at most
#define TTM_UPDATETIPTEXT (WM_USER + 12)
#define TTM_GETTOOLCOUNT (WM_USER + 13)
#define TTM_POP (WM_USER + 28)
#define TTDT_RESHOW 1
#define TTDT_AUTOPOP 2
#define TTDT_INITIAL 3

#define TTN_GETDISPINFO UINT(-520)

struct TOOLINFOA {
    UINT cbSize, uFlags;
    HWND hwnd;
    UINT_PTR uId;
    RECT rect;
    HINSTANCE hinst;
    LPSTR lpszText;
    LPARAM lParam;
};

struct NMTTDISPINFOA {
    NMHDR hdr;
    LPSTR lpszText;
    char szText[80];
    HINSTANCE hinst;
    UINT uFlags;
    LPARAM lParam;
};
