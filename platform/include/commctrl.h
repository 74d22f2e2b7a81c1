// The common controls.
#pragma once

#include <commctrl/bars.h>
#include <commctrl/imagelist.h>
#include <commctrl/listview.h>
#include <commctrl/notify.h>
#include <commctrl/tabs.h>
#include <commctrl/tooltips.h>
#include <commctrl/treeview.h>
#include <commctrl/updown.h>

#pragma GCC visibility push(default)

#define ICC_LISTVIEW_CLASSES 1
#define ICC_TREEVIEW_CLASSES 2
#define ICC_BAR_CLASSES 4
#define ICC_TAB_CLASSES 8
#define ICC_UPDOWN_CLASS 0x10
#define ICC_PROGRESS_CLASS 0x20
#define ICC_USEREX_CLASSES 0x200
#define ICC_COOL_CLASSES 0x400

struct INITCOMMONCONTROLSEX {
    DWORD dwSize, dwICC;
};

void InitCommonControls();
BOOL InitCommonControlsEx(const INITCOMMONCONTROLSEX* controls);

// Progress bars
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

// Combo boxes whose items have images and indents. They take the messages of plain ones too.
#define WC_COMBOBOXEXA "ComboBoxEx32"
#define CBEM_INSERTITEM (WM_USER + 1)
#define CBEM_SETIMAGELIST (WM_USER + 2)
#define CBEM_GETIMAGELIST (WM_USER + 3)
#define CBEM_GETITEM (WM_USER + 4)
#define CBEM_SETITEM (WM_USER + 5)
#define CBEM_DELETEITEM CB_DELETESTRING
#define CBEIF_TEXT 1
#define CBEIF_IMAGE 2
#define CBEIF_SELECTEDIMAGE 4
#define CBEIF_INDENT 0x10
#define CBEIF_LPARAM 0x20

struct COMBOBOXEXITEMA {
    UINT mask;
    INT_PTR iItem; // to insert at -1 appends
    LPSTR pszText;
    int cchTextMax, iImage, iSelectedImage, iOverlay, iIndent;
    LPARAM lParam;
};

// List boxes whose items are dragged. The parent gets the registered message with the list's identifier and
// a DRAGLISTINFO; it answers DL_BEGINDRAG with whether to go on, DL_DRAGGING with the cursor.
#define DRAGLISTMSGSTRING "commctrl_DragListMsg"
#define DL_BEGINDRAG (WM_USER + 133)
#define DL_DRAGGING (WM_USER + 134)
#define DL_DROPPED (WM_USER + 135)
#define DL_CANCELDRAG (WM_USER + 136)
#define DL_CURSORSET 0
#define DL_STOPCURSOR 1
#define DL_COPYCURSOR 2
#define DL_MOVECURSOR 3

struct DRAGLISTINFO {
    UINT uNotification;
    HWND hWnd;
    POINT ptCursor; // on the screen
};

BOOL MakeDragList(HWND list);
int LBItemFromPt(HWND list, POINT onScreen, BOOL scrolls); // -1 for none
void DrawInsert(HWND parent, HWND list, int item); // -1 takes the mark away

#pragma GCC visibility pop
