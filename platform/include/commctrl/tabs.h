// A row of tabs over a frame. The pages are the parent's: its child dialogs, which it shows in the frame.
#pragma once

#include <commctrl/notify.h>

#define WC_TABCONTROLA "SysTabControl32"
#define TCM_GETITEMCOUNT 0x1304
#define TCM_GETITEM 0x1305
#define TCM_INSERTITEM 0x1307
#define TCM_DELETEITEM 0x1308
#define TCM_DELETEALLITEMS 0x1309
#define TCM_GETITEMRECT 0x130A
#define TCM_GETCURSEL 0x130B
#define TCM_SETCURSEL 0x130C
#define TCM_ADJUSTRECT 0x1328 // from the control's rectangle to the page's, or with TRUE the other way
#define TCN_SELCHANGE UINT(-551)
#define TCN_SELCHANGING UINT(-552) // TRUE keeps the tab
#define TCIF_TEXT 1
#define TCIF_IMAGE 2
#define TCIF_PARAM 8

struct TCITEMA {
    UINT mask;
    LPSTR pszText;
    int cchTextMax, iImage;
    LPARAM lParam;
};
