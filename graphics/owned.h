// Smart pointers to drawing objects, and a memory device context.
#pragma once

#include <gdiplus.h>
#include <memory>

template <auto release> struct Releaser {
    void operator()(auto* object) const { release(object); }
};

using Bitmap = std::unique_ptr<GpBitmap, Releaser<GdipDisposeImage>>;
using CachedBitmap = std::unique_ptr<GpCachedBitmap, Releaser<GdipDeleteCachedBitmap>>;
using Graphics = std::unique_ptr<GpGraphics, Releaser<GdipDeleteGraphics>>;
using Attributes = std::unique_ptr<GpImageAttributes, Releaser<GdipDisposeImageAttributes>>;

// For the calls that give what they make through their last argument; null when that fails.
template <typename Owner, typename... Arguments> Owner Make(auto create, Arguments... arguments)
{
    typename Owner::pointer made = nullptr;
    create(arguments..., &made);
    return Owner(made);
}

// A memory device context with the bitmap that it is given, which it deletes.
class Sheet {
public:
    explicit Sheet(HBITMAP bitmap)
        : bitmap(bitmap)
        , previous(SelectObject(dc, bitmap))
    {
    }
    explicit Sheet(SIZE size) // 32 bits a pixel
        : Sheet(CreateBitmap(size.cx, size.cy, 1, 32, nullptr))
    {
    }
    Sheet(const Sheet&) = delete;
    ~Sheet()
    {
        SelectObject(dc, previous);
        DeleteDC(dc);
        DeleteObject(bitmap);
    }

    const HDC dc = CreateCompatibleDC(nullptr);
    const HBITMAP bitmap;

private:
    const HGDIOBJ previous;
};
