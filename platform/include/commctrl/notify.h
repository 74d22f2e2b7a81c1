// What several of the common controls tell their parent by WM_NOTIFY.
#pragma once

#include <winuser.h>

#define NM_CLICK UINT(-2)
#define NM_DBLCLK UINT(-3)
#define NM_RETURN UINT(-4)
#define NM_RCLICK UINT(-5)
#define NM_SETFOCUS UINT(-7)
#define NM_KILLFOCUS UINT(-8)
#define NM_CUSTOMDRAW UINT(-12)

// In place of an item's text: the parent is asked whenever it is needed.
#define LPSTR_TEXTCALLBACKA (reinterpret_cast<LPSTR>(intptr_t { -1 }))

#define CDDS_PREPAINT 1
#define CDDS_ITEMPREPAINT 0x10001
#define CDRF_DODEFAULT 0
#define CDRF_NEWFONT 2
#define CDRF_SKIPDEFAULT 4
#define CDRF_NOTIFYITEMDRAW 0x20
#define CDIS_SELECTED 1
#define CDIS_FOCUS 0x10

struct NMCUSTOMDRAW {
    NMHDR hdr;
    DWORD dwDrawStage;
    HDC hdc;
    RECT rc;
    DWORD_PTR dwItemSpec; // of a tree: the item's handle
    UINT uItemState;
    LPARAM lItemlParam;
};

constexpr UINT INDEXTOOVERLAYMASK(int overlay) { return UINT(overlay) << 8; }
constexpr UINT INDEXTOSTATEIMAGEMASK(int image) { return UINT(image) << 12; }
