// Pictures of one size, kept together and known by their index.
#pragma once

#include <winuser.h>

#pragma GCC visibility push(default)

#define CLR_NONE 0xFFFFFFFFu
#define CLR_DEFAULT 0xFF000000u
#define ILC_COLOR 0
#define ILC_MASK 1
#define ILC_COLOR24 0x18
#define ILC_COLOR32 0x20
#define ILC_COLORDDB 0xFE
#define ILD_NORMAL 0
#define ILD_TRANSPARENT 1
#define ILD_FOCUS 2 // a quarter of the foreground colour is mixed in
#define ILD_SELECTED 4 // half of it
#define ILD_MASK 0x10
#define ILD_OVERLAYMASK 0xF00
#define ILCF_MOVE 0
#define ILCF_SWAP 1

// The bitmaps are the list's: all images one below the other, as they are at the call.
struct IMAGEINFO {
    HBITMAP hbmImage, hbmMask;
    int Unused1, Unused2;
    RECT rcImage;
};

struct IMAGELISTDRAWPARAMS {
    DWORD cbSize;
    HIMAGELIST himl;
    int i;
    HDC hdcDst;
    int x, y, cx, cy, xBitmap, yBitmap;
    COLORREF rgbBk, rgbFg;
    UINT fStyle;
};

HIMAGELIST ImageList_Create(int width, int height, UINT flags, int initial, int growth);
HIMAGELIST ImageList_LoadImageA(
    HINSTANCE library, LPCSTR name, int width, int growth, COLORREF mask, UINT kind, UINT flags);
HIMAGELIST ImageList_Duplicate(HIMAGELIST list);
HIMAGELIST ImageList_Merge(HIMAGELIST first, int index, HIMAGELIST second, int secondIndex, int x, int y);
BOOL ImageList_Destroy(HIMAGELIST list);

// A wide bitmap gives several images. The index of the first; -1 for a failure.
int ImageList_Add(HIMAGELIST list, HBITMAP bitmap, HBITMAP mask);
int ImageList_AddMasked(HIMAGELIST list, HBITMAP bitmap, COLORREF transparent);
int ImageList_ReplaceIcon(HIMAGELIST list, int index, HICON icon); // -1 appends
BOOL ImageList_Replace(HIMAGELIST list, int index, HBITMAP bitmap, HBITMAP mask);
BOOL ImageList_Copy(HIMAGELIST list, int index, HIMAGELIST source, int sourceIndex, UINT flags);
BOOL ImageList_Remove(HIMAGELIST list, int index); // -1: all

int ImageList_GetImageCount(HIMAGELIST list);
BOOL ImageList_SetImageCount(HIMAGELIST list, UINT count);
BOOL ImageList_GetIconSize(HIMAGELIST list, int* width, int* height);
BOOL ImageList_SetIconSize(HIMAGELIST list, int width, int height); // empties the list
COLORREF ImageList_GetBkColor(HIMAGELIST list);
COLORREF ImageList_SetBkColor(HIMAGELIST list, COLORREF color);
BOOL ImageList_SetOverlayImage(HIMAGELIST list, int index, int overlay); // overlays 1 to 15
BOOL ImageList_GetImageInfo(HIMAGELIST list, int index, IMAGEINFO* info);
HICON ImageList_GetIcon(HIMAGELIST list, int index, UINT style); // the caller's

BOOL ImageList_Draw(HIMAGELIST list, int index, HDC dc, int x, int y, UINT style);
BOOL ImageList_DrawEx(HIMAGELIST list, int index, HDC dc, int x, int y, int width, int height,
    COLORREF background, COLORREF foreground, UINT style);
BOOL ImageList_DrawIndirect(const IMAGELISTDRAWPARAMS* parameters);

// One image at a time follows the pointer. Places count from the corner of the window's frame.
BOOL ImageList_BeginDrag(HIMAGELIST list, int index, int hotSpotX, int hotSpotY);
BOOL ImageList_SetDragCursorImage(HIMAGELIST list, int index, int hotSpotX, int hotSpotY);
BOOL ImageList_DragEnter(HWND window, int x, int y);
BOOL ImageList_DragMove(int x, int y);
BOOL ImageList_DragShowNolock(BOOL show);
BOOL ImageList_DragLeave(HWND window);
void ImageList_EndDrag();
HIMAGELIST ImageList_GetDragImage(POINT* position, POINT* hotSpot);

#pragma GCC visibility pop
