// The bars along a window's edges. Each finds its place in the parent by itself whenever it gets WM_SIZE.
#pragma once

#include <commctrl/notify.h>

#pragma GCC visibility push(default)

#define CCS_TOP 1
#define CCS_NORESIZE 4 // it stays as it was made
#define CCS_NOPARENTALIGN 8 // it chooses only its height
#define CCS_NODIVIDER 0x40

// Tool bars. Their tips ask the parent with TTN_GETDISPINFO; what controls on them tell goes on to it too.
#define TOOLBARCLASSNAMEA "ToolbarWindow32"
#define TBSTYLE_TOOLTIPS 0x100
#define TBSTYLE_WRAPABLE 0x200
#define TB_ENABLEBUTTON (WM_USER + 1)
#define TB_CHECKBUTTON (WM_USER + 2)
#define TB_HIDEBUTTON (WM_USER + 4)
#define TB_ISBUTTONENABLED (WM_USER + 9)
#define TB_ISBUTTONCHECKED (WM_USER + 10)
#define TB_ISBUTTONHIDDEN (WM_USER + 12)
#define TB_GETSTATE (WM_USER + 18)
#define TB_ADDBUTTONSA (WM_USER + 20)
#define TB_BUTTONCOUNT (WM_USER + 24)
#define TB_GETITEMRECT (WM_USER + 29) // by index; all others name a button by its command
#define TB_AUTOSIZE (WM_USER + 33)
#define TB_GETTOOLTIPS (WM_USER + 35)
#define TB_CHANGEBITMAP (WM_USER + 43)
#define TB_GETBITMAP (WM_USER + 44)
#define TB_SETIMAGELIST (WM_USER + 48)
#define TB_GETRECT (WM_USER + 51)
#define TB_SETBUTTONINFOA (WM_USER + 66)
#define TBSTATE_CHECKED 1
#define TBSTATE_ENABLED 4
#define TBSTATE_HIDDEN 8
#define TBSTATE_INDETERMINATE 0x10
#define TBSTYLE_BUTTON 0
#define TBSTYLE_SEP 1
#define TBSTYLE_CHECK 2
#define TBSTYLE_AUTOSIZE 0x10 // as wide as its picture, which all buttons here are
#define TBIF_IMAGE 1
#define TBIF_STATE 4

struct TBBUTTON {
    int iBitmap, idCommand;
    BYTE fsState, fsStyle;
    DWORD_PTR dwData;
    INT_PTR iString;
};

struct TBBUTTONINFOA {
    UINT cbSize;
    DWORD dwMask;
    int idCommand, iImage;
    BYTE fsState, fsStyle;
    WORD cx;
    DWORD_PTR lParam;
    LPSTR pszText;
    int cchText;
};

// The pictures stand side by side in a bitmap resource; RGB(192, 192, 192) in them is the button's face.
HWND CreateToolbarEx(HWND parent, DWORD style, UINT id, int pictures, HINSTANCE library, UINT_PTR bitmap,
    const TBBUTTON* buttons, int count, int buttonWidth, int buttonHeight, int pictureWidth,
    int pictureHeight, UINT recordSize);

// Status bars
#define STATUSCLASSNAMEA "msctls_statusbar32"
#define SBT_TOOLTIPS 0x800
#define SBT_NOBORDERS 0x100
#define SBT_POPOUT 0x200
#define SB_SETTEXTA (WM_USER + 1) // the part, with its SBT_ look
#define SB_GETTEXTA (WM_USER + 2)
#define SB_GETTEXTLENGTHA (WM_USER + 3)
#define SB_SETPARTS (WM_USER + 4) // their right edges; -1 is the bar's
#define SB_GETPARTS (WM_USER + 6)
#define SB_GETRECT (WM_USER + 10)
#define SB_SETTIPTEXTA (WM_USER + 16)

HWND CreateStatusWindowA(LONG style, LPCSTR text, HWND parent, UINT id);

// Rebars: rows of bands, each with a control, which the user arranges by their grippers.
#define REBARCLASSNAMEA "ReBarWindow32"
#define RB_SETBARINFO (WM_USER + 4)
#define RB_INSERTBANDA (WM_USER + 1) // at -1 it is appended
#define RB_GETRECT (WM_USER + 9)
#define RB_GETBANDCOUNT (WM_USER + 12)
#define RB_GETROWCOUNT (WM_USER + 13)
#define RB_GETBARHEIGHT (WM_USER + 27)
#define RBN_HEIGHTCHANGE UINT(-831)
#define RBN_BEGINDRAG UINT(-835)
#define RBN_ENDDRAG UINT(-836)
#define RBIM_IMAGELIST 1
#define RBBIM_STYLE 1
#define RBBIM_TEXT 4
#define RBBIM_IMAGE 8
#define RBBIM_CHILD 0x10
#define RBBIM_CHILDSIZE 0x20
#define RBBIM_SIZE 0x40
#define RBBIM_BACKGROUND 0x80
#define RBBIM_ID 0x100
#define RBBS_BREAK 1
#define RBBS_CHILDEDGE 4
#define RBBS_FIXEDBMP 0x20 // the background doesn't move with its band
#define RBBS_GRIPPERALWAYS 0x80

struct REBARINFO {
    UINT cbSize, fMask;
    HIMAGELIST himl;
};

struct REBARBANDINFOA {
    UINT cbSize, fMask, fStyle;
    LPSTR lpText;
    UINT cch;
    int iImage;
    HWND hwndChild;
    UINT cxMinChild, cyMinChild, cx;
    HBITMAP hbmBack;
    UINT wID;
};

struct NMREBAR {
    NMHDR hdr;
    UINT uBand, wID;
};

#pragma GCC visibility pop
