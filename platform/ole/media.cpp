// Copying and freeing what carries dragged data.
#include <cstring>
#include <ole2.h>
#include <winbase.h>

#include "platform/controls/control.h"

static HBITMAP CopyOf(HBITMAP bitmap)
{
    BITMAP size = {};
    if (!GetObjectA(bitmap, sizeof size, &size))
        return nullptr;
    const HBITMAP copy
        = CreateBitmap(size.bmWidth, size.bmHeight, 1, size.bmBitsPixel == 1 ? 1 : 32, nullptr);
    const HDC from = CreateCompatibleDC(nullptr), to = CreateCompatibleDC(nullptr);
    {
        Layer::Selection source(from, bitmap), target(to, copy);
        BitBlt(to, 0, 0, size.bmWidth, size.bmHeight, from, 0, 0, SRCCOPY);
    }
    DeleteDC(from);
    DeleteDC(to);
    return copy;
}

HANDLE OleDuplicateData(HANDLE data, CLIPFORMAT format, UINT memoryFlags)
{
    if (!data || format == CF_BITMAP)
        return CopyOf(static_cast<HBITMAP>(data));
    const HGLOBAL copy = GlobalAlloc(memoryFlags, GlobalSize(data));
    return copy ? memcpy(copy, data, GlobalSize(data)) : nullptr;
}

void ReleaseStgMedium(STGMEDIUM* medium)
{
    if (!medium)
        return;
    const bool isOwn = !medium->pUnkForRelease; // else pUnkForRelease frees all but streams and storages
    if (medium->tymed == TYMED_ISTREAM && medium->pstm)
        medium->pstm->Release();
    else if (medium->tymed == TYMED_ISTORAGE && medium->pstg)
        medium->pstg->Release();
    else if (isOwn && medium->tymed == TYMED_GDI)
        DeleteObject(medium->hBitmap);
    else if (isOwn && medium->tymed & (TYMED_HGLOBAL | TYMED_MFPICT | TYMED_ENHMF))
        GlobalFree(medium->hGlobal);
    if (!isOwn)
        medium->pUnkForRelease->Release();
    *medium = {};
}
