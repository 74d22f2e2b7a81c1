// A wrapper of an image list. Its destructor leaves the list alive: only Destroy ends that.
#pragma once

#include <commctrl.h>

class IImageList {
public:
    IImageList() = default;
    explicit IImageList(HIMAGELIST list)
        : handle(list)
        , isAttached(true)
    {
    }

    HIMAGELIST Create(int width, int height, int initial, int growth, UINT flags);
    HIMAGELIST LoadImage(HINSTANCE instance, const char* name, int width, int growth, COLORREF mask);
    BOOL Destroy() const { return ImageList_Destroy(handle); }
    bool Attach(HIMAGELIST list); // only while it holds none
    int Detach(); // only a list given to the constructor; always 0

    // These return the index of the first new image, the last two 0 for a failure too. Without a list,
    // AddBitmapFile creates one for images of its size.
    int Add(HBITMAP bitmap, HBITMAP mask = nullptr) const { return ImageList_Add(handle, bitmap, mask); }
    int AddMasked(HBITMAP bitmap, COLORREF mask) const { return ImageList_AddMasked(handle, bitmap, mask); }
    int AddIcon(HICON icon) const { return ReplaceIcon(-1, icon); }
    int AddBitmapResource(HINSTANCE instance, const char* name) const;
    int AddBitmapFile(const char* file);

    BOOL Replace(int index, HBITMAP bitmap, HBITMAP mask) const
    {
        return ImageList_Replace(handle, index, bitmap, mask);
    }
    int ReplaceIcon(int index, HICON icon) const { return ImageList_ReplaceIcon(handle, index, icon); }
    BOOL Copy(int index, HIMAGELIST source, int sourceIndex, UINT flags) const
    {
        return ImageList_Copy(handle, index, source, sourceIndex, flags);
    }
    BOOL Remove(int index) const { return ImageList_Remove(handle, index); }
    BOOL RemoveAll() const { return Remove(-1); }

    int GetImageCount() const { return ImageList_GetImageCount(handle); }
    BOOL SetImageCount(UINT count) const { return ImageList_SetImageCount(handle, count); }
    BOOL GetIconSize(int* width, int* height) const { return ImageList_GetIconSize(handle, width, height); }
    BOOL SetIconSize(int width, int height) const { return ImageList_SetIconSize(handle, width, height); }
    COLORREF GetBkColor() const { return ImageList_GetBkColor(handle); }
    COLORREF SetBkColor(COLORREF color) const { return ImageList_SetBkColor(handle, color); }
    BOOL SetOverlayImage(int index, int overlay) const
    {
        return ImageList_SetOverlayImage(handle, index, overlay);
    }
    bool GetImageInfo(int index, IMAGEINFO* info) const; // always true

    // The caller owns what these return.
    HICON GetIcon(int index, UINT style = ILD_NORMAL) const
    {
        return ImageList_GetIcon(handle, index, style);
    }
    HIMAGELIST Duplicate() const { return ImageList_Duplicate(handle); }
    HIMAGELIST Merge(int index, HIMAGELIST second, int secondIndex, int x, int y) const
    {
        return ImageList_Merge(handle, index, second, secondIndex, x, y);
    }
    static HIMAGELIST LoadImage(
        HINSTANCE instance, const char* name, int width, int growth, COLORREF mask, UINT kind, UINT flags)
    {
        return ImageList_LoadImageA(instance, name, width, growth, mask, kind, flags);
    }

    BOOL Draw(int index, HDC dc, int x, int y, UINT style) const
    {
        return ImageList_Draw(handle, index, dc, x, y, style);
    }
    BOOL DrawEx(int index, HDC dc, int x, int y, int width, int height, COLORREF background,
        COLORREF foreground, UINT style) const
    {
        return ImageList_DrawEx(handle, index, dc, x, y, width, height, background, foreground, style);
    }
    static BOOL DrawIndirect(const IMAGELISTDRAWPARAMS* parameters)
    {
        return ImageList_DrawIndirect(parameters);
    }

    BOOL BeginDrag(int index, int hotSpotX, int hotSpotY) const
    {
        return ImageList_BeginDrag(handle, index, hotSpotX, hotSpotY);
    }
    BOOL SetDragCursorImage(int index, int hotSpotX, int hotSpotY) const
    {
        return ImageList_SetDragCursorImage(handle, index, hotSpotX, hotSpotY);
    }
    static BOOL DragEnter(HWND window, int x, int y) { return ImageList_DragEnter(window, x, y); }
    static BOOL DragMove(int x, int y) { return ImageList_DragMove(x, y); }
    static BOOL DragShowNolock(BOOL show) { return ImageList_DragShowNolock(show); }
    static BOOL DragLeave(HWND window) { return ImageList_DragLeave(window); }
    static void EndDrag() { ImageList_EndDrag(); }
    static HIMAGELIST GetDragImage(POINT* position, POINT* hotSpot)
    {
        return ImageList_GetDragImage(position, hotSpot);
    }

    HIMAGELIST handle = nullptr;

private:
    int AddAndDelete(HBITMAP bitmap) const;

    bool isAttached = false;
};
