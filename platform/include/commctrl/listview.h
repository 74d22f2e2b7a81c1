// Items with an image and a label: as large icons, or as a list in columns.
#pragma once

#include <commctrl/notify.h>

#define WC_LISTVIEWA "SysListView32"
#define LVS_ICON 0
#define LVS_REPORT 1 // one item a row; its columns are kept, but only the first is shown
#define LVS_SMALLICON 2
#define LVS_LIST 3
#define LVS_TYPEMASK 3
#define LVS_SINGLESEL 4
#define LVS_SHOWSELALWAYS 8
#define LVS_SORTASCENDING 0x10
#define LVS_SHAREIMAGELISTS 0x40
#define LVS_NOLABELWRAP 0x80
#define LVS_AUTOARRANGE 0x100
#define LVS_EDITLABELS 0x200
#define LVS_ALIGNLEFT 0x800
#define LVS_NOCOLUMNHEADER 0x4000
#define LVS_EX_INFOTIP 0x400

#define LVIF_TEXT 1
#define LVIF_IMAGE 2
#define LVIF_PARAM 4
#define LVIF_STATE 8
#define LVIS_FOCUSED 1
#define LVIS_SELECTED 2
#define LVIS_DROPHILITED 8
#define LVIS_OVERLAYMASK 0xF00
#define LVIS_STATEIMAGEMASK 0xF000

struct LVITEMA {
    UINT mask;
    int iItem, iSubItem;
    UINT state, stateMask;
    LPSTR pszText;
    int cchTextMax, iImage;
    LPARAM lParam;
};

#define LVCF_FMT 1
#define LVCF_WIDTH 2
#define LVCF_TEXT 4
#define LVCF_SUBITEM 8
#define LVCFMT_LEFT 0
#define LVCFMT_RIGHT 1
#define LVCFMT_CENTER 2
#define LVSCW_AUTOSIZE (-1)

struct LVCOLUMNA {
    UINT mask;
    int fmt, cx;
    LPSTR pszText;
    int cchTextMax, iSubItem;
};

#define LVFI_PARAM 1
#define LVFI_STRING 2
#define LVFI_PARTIAL 8
#define LVFI_WRAP 0x20

struct LVFINDINFOA {
    UINT flags;
    LPCSTR psz;
    LPARAM lParam;
};

#define LVHT_NOWHERE 1
#define LVHT_ONITEMICON 2
#define LVHT_ONITEMLABEL 4
#define LVHT_ONITEM 0xE

struct LVHITTESTINFO {
    POINT pt;
    UINT flags;
    int iItem, iSubItem;
};

// Of two items' parameters (LVM_SORTITEMS) or indexes (LVM_SORTITEMSEX): below 0 when the first comes first.
using PFNLVCOMPARE = int (*)(LPARAM first, LPARAM second, LPARAM parameter);

#define LVM_GETBKCOLOR 0x1000
#define LVM_SETBKCOLOR 0x1001
#define LVM_GETIMAGELIST 0x1002
#define LVM_SETIMAGELIST 0x1003
#define LVM_GETITEMCOUNT 0x1004
#define LVM_GETITEM 0x1005
#define LVM_SETITEM 0x1006
#define LVM_INSERTITEM 0x1007
#define LVM_DELETEITEM 0x1008
#define LVM_DELETEALLITEMS 0x1009
#define LVM_GETNEXTITEM 0x100C
#define LVM_FINDITEM 0x100D
#define LVM_GETITEMRECT 0x100E
#define LVM_SETITEMPOSITION 0x100F
#define LVM_GETITEMPOSITION 0x1010
#define LVM_GETSTRINGWIDTH 0x1011
#define LVM_HITTEST 0x1012
#define LVM_ENSUREVISIBLE 0x1013
#define LVM_SCROLL 0x1014
#define LVM_REDRAWITEMS 0x1015
#define LVM_ARRANGE 0x1016
#define LVM_EDITLABEL 0x1017
#define LVM_GETEDITCONTROL 0x1018
#define LVM_GETCOLUMN 0x1019
#define LVM_SETCOLUMN 0x101A
#define LVM_INSERTCOLUMN 0x101B
#define LVM_DELETECOLUMN 0x101C
#define LVM_GETCOLUMNWIDTH 0x101D
#define LVM_SETCOLUMNWIDTH 0x101E
#define LVM_GETHEADER 0x101F
#define LVM_CREATEDRAGIMAGE 0x1021
#define LVM_GETVIEWRECT 0x1022
#define LVM_GETTEXTCOLOR 0x1023
#define LVM_SETTEXTCOLOR 0x1024
#define LVM_GETTEXTBKCOLOR 0x1025
#define LVM_SETTEXTBKCOLOR 0x1026
#define LVM_GETTOPINDEX 0x1027
#define LVM_GETCOUNTPERPAGE 0x1028
#define LVM_GETORIGIN 0x1029
#define LVM_UPDATE 0x102A
#define LVM_SETITEMSTATE 0x102B
#define LVM_GETITEMSTATE 0x102C
#define LVM_GETITEMTEXT 0x102D
#define LVM_SETITEMTEXT 0x102E
#define LVM_SETITEMCOUNT 0x102F
#define LVM_SORTITEMS 0x1030
#define LVM_SETITEMPOSITION32 0x1031
#define LVM_GETSELECTEDCOUNT 0x1032
#define LVM_GETITEMSPACING 0x1033
#define LVM_GETISEARCHSTRING 0x1034
#define LVM_SETICONSPACING 0x1035
#define LVM_SETEXTENDEDLISTVIEWSTYLE 0x1036
#define LVM_GETSUBITEMRECT 0x1038
#define LVM_SUBITEMHITTEST 0x1039
#define LVM_GETSELECTIONMARK 0x1042
#define LVM_SORTITEMSEX 0x1051

#define LVSIL_NORMAL 0
#define LVSIL_SMALL 1
#define LVSIL_STATE 2
#define LVNI_ALL 0
#define LVNI_FOCUSED 1
#define LVNI_SELECTED 2
#define LVNI_DROPHILITED 8
#define LVIR_BOUNDS 0
#define LVIR_ICON 1
#define LVIR_LABEL 2
#define LVIR_SELECTBOUNDS 3
#define LVA_DEFAULT 0

#define LVN_ITEMCHANGED UINT(-101)
#define LVN_DELETEITEM UINT(-103)
#define LVN_BEGINLABELEDIT UINT(-105)
#define LVN_ENDLABELEDIT UINT(-106)
#define LVN_BEGINDRAG UINT(-109)
#define LVN_GETDISPINFO UINT(-150)
#define LVN_KEYDOWN UINT(-155)
#define LVN_GETINFOTIP UINT(-157)

// Also of clicks: the item is -1 beside all of them.
struct NMLISTVIEW {
    NMHDR hdr;
    int iItem, iSubItem;
    UINT uNewState, uOldState, uChanged;
    POINT ptAction;
    LPARAM lParam;
};
using NMITEMACTIVATE = NMLISTVIEW;

// Of a text on request and of label editing; an edit that was cancelled ends with a null text.
struct NMLVDISPINFOA {
    NMHDR hdr;
    LVITEMA item;
};

struct NMLVKEYDOWN {
    NMHDR hdr;
    WORD wVKey;
};

struct NMLVGETINFOTIPA {
    NMHDR hdr;
    DWORD dwFlags;
    LPSTR pszText;
    int cchTextMax, iItem, iSubItem;
    LPARAM lParam;
};
