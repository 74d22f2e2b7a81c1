// Items below items, opened and closed by the user.
#pragma once

#include <commctrl/notify.h>

#define WC_TREEVIEWA "SysTreeView32"
#define TVS_HASBUTTONS 1
#define TVS_HASLINES 2
#define TVS_LINESATROOT 4
#define TVS_EDITLABELS 8
#define TVS_DISABLEDRAGDROP 0x10
#define TVS_SHOWSELALWAYS 0x20
#define TVS_SINGLEEXPAND 0x400
#define TVS_INFOTIP 0x800

using HTREEITEM = struct HTREEITEM_*;
#define TVI_ROOT (reinterpret_cast<HTREEITEM>(intptr_t { -0x10000 }))
#define TVI_FIRST (reinterpret_cast<HTREEITEM>(intptr_t { -0xFFFF }))
#define TVI_LAST (reinterpret_cast<HTREEITEM>(intptr_t { -0xFFFE }))
#define TVI_SORT (reinterpret_cast<HTREEITEM>(intptr_t { -0xFFFD }))

#define TVIF_TEXT 1
#define TVIF_IMAGE 2
#define TVIF_PARAM 4
#define TVIF_STATE 8
#define TVIF_HANDLE 0x10
#define TVIF_SELECTEDIMAGE 0x20
#define TVIF_CHILDREN 0x40
#define TVIS_SELECTED 2
#define TVIS_DROPHILITED 8
#define TVIS_EXPANDED 0x20
#define TVIS_EXPANDEDONCE 0x40
#define TVIS_OVERLAYMASK 0xF00
#define TVIS_STATEIMAGEMASK 0xF000

struct TVITEMA {
    UINT mask;
    HTREEITEM hItem;
    UINT state, stateMask;
    LPSTR pszText;
    int cchTextMax, iImage, iSelectedImage, cChildren;
    LPARAM lParam;
};

struct TVINSERTSTRUCTA {
    HTREEITEM hParent, hInsertAfter;
    TVITEMA item;
};

#define TVHT_NOWHERE 1
#define TVHT_ONITEMICON 2
#define TVHT_ONITEMLABEL 4
#define TVHT_ONITEMINDENT 8
#define TVHT_ONITEMBUTTON 0x10
#define TVHT_ONITEMRIGHT 0x20
#define TVHT_ONITEMSTATEICON 0x40
#define TVHT_ONITEM 0x46
#define TVHT_ABOVE 0x100
#define TVHT_BELOW 0x200
#define TVHT_TORIGHT 0x400
#define TVHT_TOLEFT 0x800

struct TVHITTESTINFO {
    POINT pt;
    UINT flags;
    HTREEITEM hItem;
};

#define TVM_INSERTITEM 0x1100
#define TVM_DELETEITEM 0x1101
#define TVM_EXPAND 0x1102
#define TVM_GETITEMRECT 0x1104 // the rectangle's first eight bytes carry the item
#define TVM_GETCOUNT 0x1105
#define TVM_GETINDENT 0x1106
#define TVM_SETINDENT 0x1107
#define TVM_GETIMAGELIST 0x1108
#define TVM_SETIMAGELIST 0x1109
#define TVM_GETNEXTITEM 0x110A
#define TVM_SELECTITEM 0x110B
#define TVM_GETITEM 0x110C
#define TVM_SETITEM 0x110D
#define TVM_EDITLABEL 0x110E
#define TVM_GETEDITCONTROL 0x110F
#define TVM_GETVISIBLECOUNT 0x1110
#define TVM_HITTEST 0x1111
#define TVM_CREATEDRAGIMAGE 0x1112
#define TVM_SORTCHILDREN 0x1113
#define TVM_ENSUREVISIBLE 0x1114
#define TVM_ENDEDITLABELNOW 0x1116
#define TVM_GETISEARCHSTRING 0x1117
#define TVM_SETTOOLTIPS 0x1118
#define TVM_SETITEMHEIGHT 0x111B
#define TVM_GETITEMHEIGHT 0x111C
#define TVM_SETTEXTCOLOR 0x111E
#define TVM_GETTEXTCOLOR 0x1120
#define TVM_GETITEMSTATE 0x1127

#define TVE_COLLAPSE 1
#define TVE_EXPAND 2
#define TVE_TOGGLE 3
#define TVE_COLLAPSERESET 0x8000
#define TVSIL_NORMAL 0
#define TVSIL_STATE 2
#define TVGN_ROOT 0
#define TVGN_NEXT 1
#define TVGN_PREVIOUS 2
#define TVGN_PARENT 3
#define TVGN_CHILD 4
#define TVGN_FIRSTVISIBLE 5
#define TVGN_NEXTVISIBLE 6
#define TVGN_PREVIOUSVISIBLE 7
#define TVGN_DROPHILITE 8
#define TVGN_CARET 9

#define TVN_SELCHANGING UINT(-401)
#define TVN_SELCHANGED UINT(-402)
#define TVN_ITEMEXPANDING UINT(-405)
#define TVN_ITEMEXPANDED UINT(-406)
#define TVN_BEGINDRAG UINT(-407)
#define TVN_DELETEITEM UINT(-409)
#define TVN_BEGINLABELEDIT UINT(-410)
#define TVN_ENDLABELEDIT UINT(-411)
#define TVN_KEYDOWN UINT(-412)
#define TVN_GETINFOTIP UINT(-413)
#define TVC_UNKNOWN 0
#define TVC_BYMOUSE 1
#define TVC_BYKEYBOARD 2

struct NMTREEVIEWA {
    NMHDR hdr;
    UINT action;
    TVITEMA itemOld, itemNew;
    POINT ptDrag;
};

// Of label editing; an edit that was cancelled ends with a null text.
struct NMTVDISPINFOA {
    NMHDR hdr;
    TVITEMA item;
};

struct NMTVKEYDOWN {
    NMHDR hdr;
    WORD wVKey;
};

struct NMTVGETINFOTIPA {
    NMHDR hdr;
    LPSTR pszText;
    int cchTextMax;
    HTREEITEM hItem;
    LPARAM lParam;
};

struct NMTVCUSTOMDRAW {
    NMCUSTOMDRAW nmcd;
    COLORREF clrText, clrTextBk;
    int iLevel;
};
