#include "kest/VIWIN/imagelist.h"

HIMAGELIST IImageList::Create(int width, int height, int initial, int growth, UINT flags)
{
    return handle = ImageList_Create(width, height, flags, initial, growth);
}

HIMAGELIST IImageList::LoadImage(HINSTANCE instance, const char* name, int width, int growth, COLORREF mask)
{
    return handle = LoadImage(instance, name, width, growth, mask, IMAGE_BITMAP, LR_DEFAULTCOLOR);
}

bool IImageList::Attach(HIMAGELIST list)
{
    if (handle)
        return false;
    handle = list;
    return true;
}

int IImageList::Detach()
{
    if (isAttached)
        *this = {};
    return 0;
}

int IImageList::AddAndDelete(HBITMAP bitmap) const
{
    if (!bitmap)
        return 0;
    const int index = Add(bitmap);
    DeleteObject(bitmap);
    return index;
}

int IImageList::AddBitmapResource(HINSTANCE instance, const char* name) const
{
    return AddAndDelete(LoadBitmapA(instance, name));
}

int IImageList::AddBitmapFile(const char* file)
{
    const auto bitmap = static_cast<HBITMAP>(LoadImageA(nullptr, file, IMAGE_BITMAP, 0, 0, LR_LOADFROMFILE));
    BITMAP picture;
    if (!handle && bitmap && GetObjectA(bitmap, sizeof picture, &picture))
        Create(picture.bmWidth, picture.bmHeight, 5, 1, ILC_COLOR24);
    return AddAndDelete(bitmap);
}

bool IImageList::GetImageInfo(int index, IMAGEINFO* info) const
{
    ImageList_GetImageInfo(handle, index, info);
    return true;
}
