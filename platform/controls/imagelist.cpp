#include "platform/controls/imagelist.h"

#include <algorithm>
#include <utility>

namespace Layer {

constexpr uint32_t opaque = 0xFF000000;
constexpr int largestSide = 4096, mostImages = 0x10000;

static bool IsPossible(int width, int height)
{
    return width > 0 && height > 0 && width <= largestSide && height <= largestSide;
}

static Sprite Filled(SIZE size, uint32_t pixel)
{
    return { size.cx, size.cy, {}, std::vector<uint32_t>(size_t(size.cx) * size_t(size.cy), pixel) };
}

ImageList::~ImageList()
{
    for (HBITMAP bitmap : { strip, maskStrip }) {
        if (bitmap)
            DeleteObject(bitmap);
    }
}

Sprite ImageList::Blank() const { return Filled(size, isMasked ? 0 : opaque); }

HIMAGELIST MakeImageList(std::vector<Sprite> images)
{
    auto list = std::make_shared<ImageList>();
    list->size = { images.at(0).width, images.at(0).height };
    list->isMasked = true;
    list->images = std::move(images);
    return HIMAGELIST(AddGraphic(list));
}

SIZE ImageSize(HIMAGELIST handle)
{
    auto list = FindImageList(handle);
    return list ? list->size : SIZE {};
}

HIMAGELIST PaintedImage(SIZE size, const std::function<void(HDC)>& paint)
{
    constexpr COLORREF unpainted = RGB(255, 0, 255);
    HIMAGELIST list = ImageList_Create(size.cx, size.cy, ILC_MASK, 1, 1);
    if (!list)
        return nullptr;
    HDC dc = CreateCompatibleDC(nullptr);
    HBITMAP bitmap = CreateBitmap(size.cx, size.cy, 1, 32, nullptr);
    HGDIOBJ previous = SelectObject(dc, bitmap);
    const RECT all = { 0, 0, size.cx, size.cy };
    SetBkColor(dc, unpainted);
    ExtTextOutA(dc, 0, 0, ETO_OPAQUE, &all, "", 0, nullptr);
    paint(dc);
    SelectObject(dc, previous);
    ImageList_AddMasked(list, bitmap, unpainted);
    DeleteObject(bitmap);
    DeleteDC(dc);
    return list;
}

// Draws one picture over another, which keeps its size.
static void Lay(const Sprite& above, Sprite& below, int left, int top)
{
    for (int y = std::max(top, 0); y < std::min(top + above.height, below.height); y++) {
        for (int x = std::max(left, 0); x < std::min(left + above.width, below.width); x++) {
            const uint32_t pixel = above.pixels[size_t((y - top) * above.width + x - left)];
            uint32_t& target = below.pixels[size_t(y * below.width + x)];
            if (!target)
                target = pixel;
            else
                target = (std::max(target, pixel) & opaque) | Mix(target, pixel, pixel >> 24);
        }
    }
}

static std::optional<Sprite> PixelsOf(HBITMAP handle)
{
    auto bitmap = handle ? Find<Bitmap>(handle) : nullptr;
    if (!bitmap)
        return {};
    Surface& surface = *bitmap->surface;
    std::lock_guard guard(surface.lock);
    Sprite sprite = Filled({ surface.width, surface.height }, 0);
    for (int y = 0; y < sprite.height; y++)
        ReadRow(surface, 0, y, sprite.width, sprite.pixels.data() + y * sprite.width);
    for (uint32_t& pixel : sprite.pixels)
        pixel = ColorOf(surface, pixel) | opaque;
    return sprite;
}

// Transparent where the mask isn't black.
static std::optional<Sprite> PixelsOf(const ImageList& list, HBITMAP bitmap, HBITMAP maskBitmap)
{
    auto sprite = PixelsOf(bitmap);
    const auto mask = sprite && list.isMasked ? PixelsOf(maskBitmap) : std::nullopt;
    for (int y = 0; mask && y < std::min(sprite->height, mask->height); y++) {
        for (int x = 0; x < std::min(sprite->width, mask->width); x++) {
            if (mask->pixels[size_t(y * mask->width + x)] != opaque)
                sprite->pixels[size_t(y * sprite->width + x)] = 0;
        }
    }
    return sprite;
}

static Sprite ImageFrom(const ImageList& list, const Sprite& strip, int number)
{
    Sprite image = list.Blank();
    Lay(strip, image, -number * list.size.cx, 0);
    return image;
}

static int AddStrip(ImageList& list, const std::optional<Sprite>& strip)
{
    if (!strip)
        return -1;
    const int first = int(list.images.size());
    for (int number = 0; number < std::max<int>(strip->width / list.size.cx, 1); number++)
        list.images.push_back(ImageFrom(list, *strip, number));
    return first;
}

static Sprite Resized(const Sprite& sprite, SIZE size)
{
    Sprite resized = Filled(size, 0);
    for (int i = 0; i < size.cx * size.cy; i++) {
        const int x = i % size.cx * sprite.width / size.cx, y = i / size.cx * sprite.height / size.cy;
        resized.pixels[size_t(i)] = sprite.pixels[size_t(y * sprite.width + x)];
    }
    return resized;
}

// The image as a style shows it: with its overlay, tinted, on a background, or as its mask.
static Sprite Styled(const ImageList& list, int index, UINT style, COLORREF background, COLORREF tint)
{
    Sprite image = list.images[size_t(index)];
    const int overlay = int(style & ILD_OVERLAYMASK) >> 8;
    if (overlay && list.Has(list.overlays[size_t(overlay - 1)]))
        Lay(list.images[size_t(list.overlays[size_t(overlay - 1)])], image, 0, 0);
    const uint32_t share = style & ILD_SELECTED ? 128 : style & ILD_FOCUS ? 64 : 0;
    for (uint32_t& pixel : image.pixels) {
        if (share && pixel)
            pixel = (pixel & opaque) | Mix(pixel, SwapRedAndBlue(tint), share);
        if (style & ILD_MASK)
            pixel = pixel >> 31 ? opaque : 0xFFFFFFFF;
        else if (background != CLR_NONE)
            pixel = opaque | Mix(SwapRedAndBlue(background), pixel, pixel >> 24);
    }
    return image;
}

// All images one below the other.
static void MakeStrip(const ImageList& list, UINT style, HBITMAP& strip)
{
    std::vector<uint32_t> pixels;
    for (int index = 0; list.Has(index); index++) {
        for (uint32_t pixel : Styled(list, index, style, RGB(0, 0, 0), 0).pixels)
            pixels.push_back(pixel & ~opaque);
    }
    if (strip)
        DeleteObject(strip);
    strip = CreateBitmap(list.size.cx, list.size.cy * int(list.images.size()), 1, 32, pixels.data());
}

}

using namespace Layer;

HIMAGELIST ImageList_Create(int width, int height, UINT flags, int, int)
{
    if (!IsPossible(width, height))
        return nullptr;
    auto list = std::make_shared<ImageList>();
    list->size = { width, height };
    list->isMasked = flags & ILC_MASK;
    return HIMAGELIST(AddGraphic(list));
}

HIMAGELIST ImageList_LoadImageA(
    HINSTANCE library, LPCSTR name, int width, int, COLORREF mask, UINT kind, UINT flags)
{
    HANDLE picture = LoadImageA(library, name, kind, 0, 0, flags);
    HIMAGELIST list = nullptr;
    if (auto icon = FindIcon(HICON(picture)); icon && !icon->sprite.pixels.empty()) {
        list = MakeImageList({ icon->sprite });
    } else if (const auto strip = PixelsOf(HBITMAP(picture))) {
        list = ImageList_Create(
            width ? width : strip->height, strip->height, mask == CLR_NONE ? 0 : ILC_MASK, 0, 0);
        ImageList_AddMasked(list, HBITMAP(picture), mask);
    }
    DeleteObject(picture);
    return list;
}

HIMAGELIST ImageList_Duplicate(HIMAGELIST handle)
{
    auto list = FindImageList(handle);
    if (!list)
        return nullptr;
    auto copy = std::make_shared<ImageList>(*list);
    copy->isPermanent = false;
    copy->strip = copy->maskStrip = nullptr;
    return HIMAGELIST(AddGraphic(copy));
}

HIMAGELIST ImageList_Merge(
    HIMAGELIST firstHandle, int index, HIMAGELIST secondHandle, int secondIndex, int x, int y)
{
    auto first = FindImageList(firstHandle), second = FindImageList(secondHandle);
    if (!first || !second || !first->Has(index) || !second->Has(secondIndex)
        || std::abs(int64_t { x }) > largestSide || std::abs(int64_t { y }) > largestSide)
        return nullptr;
    const int left = std::min(x, 0), top = std::min(y, 0);
    Sprite both = Filled({ std::max(first->size.cx, x + second->size.cx) - left,
                             std::max(first->size.cy, y + second->size.cy) - top },
        0);
    Lay(first->images[size_t(index)], both, -left, -top);
    Lay(second->images[size_t(secondIndex)], both, x - left, y - top);
    return MakeImageList({ both });
}

BOOL ImageList_Destroy(HIMAGELIST handle) { return FindImageList(handle) && DeleteObject(handle); }

int ImageList_Add(HIMAGELIST handle, HBITMAP bitmap, HBITMAP mask)
{
    auto list = FindImageList(handle);
    return list ? AddStrip(*list, PixelsOf(*list, bitmap, mask)) : -1;
}

// CLR_DEFAULT means the colour of the first pixel.
int ImageList_AddMasked(HIMAGELIST handle, HBITMAP bitmap, COLORREF transparent)
{
    auto list = FindImageList(handle);
    auto strip = PixelsOf(bitmap);
    if (!list || !strip)
        return -1;
    const uint32_t key = transparent == CLR_DEFAULT ? strip->pixels[0] : opaque | SwapRedAndBlue(transparent);
    if (list->isMasked && transparent != CLR_NONE)
        std::ranges::replace(strip->pixels, key, 0u);
    return AddStrip(*list, strip);
}

int ImageList_ReplaceIcon(HIMAGELIST handle, int index, HICON iconHandle)
{
    auto list = FindImageList(handle);
    auto icon = FindIcon(iconHandle);
    if (!list || !icon || icon->sprite.pixels.empty() || (index != -1 && !list->Has(index)))
        return -1;
    const Sprite image = Resized(icon->sprite, list->size);
    if (index == -1)
        return AddStrip(*list, image);
    list->images[size_t(index)] = ImageFrom(*list, image, 0);
    return index;
}

BOOL ImageList_Replace(HIMAGELIST handle, int index, HBITMAP bitmap, HBITMAP mask)
{
    auto list = FindImageList(handle);
    const auto image = list && list->Has(index) ? PixelsOf(*list, bitmap, mask) : std::nullopt;
    if (image)
        list->images[size_t(index)] = ImageFrom(*list, *image, 0);
    return image.has_value();
}

BOOL ImageList_Copy(HIMAGELIST handle, int index, HIMAGELIST sourceHandle, int sourceIndex, UINT flags)
{
    auto list = FindImageList(handle), source = FindImageList(sourceHandle);
    if (!list || !source || !list->Has(index) || !source->Has(sourceIndex))
        return FALSE;
    Sprite &target = list->images[size_t(index)], &origin = source->images[size_t(sourceIndex)];
    const Sprite before = std::exchange(target, ImageFrom(*list, origin, 0));
    if (flags & ILCF_SWAP)
        origin = ImageFrom(*source, before, 0);
    return TRUE;
}

BOOL ImageList_Remove(HIMAGELIST handle, int index)
{
    auto list = FindImageList(handle);
    if (!list || (index != -1 && !list->Has(index)))
        return FALSE;
    if (index == -1)
        list->images.clear();
    else
        list->images.erase(list->images.begin() + index);
    return TRUE;
}

int ImageList_GetImageCount(HIMAGELIST handle)
{
    auto list = FindImageList(handle);
    return list ? int(list->images.size()) : 0;
}

BOOL ImageList_SetImageCount(HIMAGELIST handle, UINT count)
{
    auto list = FindImageList(handle);
    if (!list || count > mostImages)
        return FALSE;
    list->images.resize(count, list->Blank());
    return TRUE;
}

BOOL ImageList_GetIconSize(HIMAGELIST handle, int* width, int* height)
{
    auto list = FindImageList(handle);
    if (!list || !width || !height)
        return FALSE;
    *width = list->size.cx;
    *height = list->size.cy;
    return TRUE;
}

BOOL ImageList_SetIconSize(HIMAGELIST handle, int width, int height)
{
    auto list = FindImageList(handle);
    if (!list || !IsPossible(width, height))
        return FALSE;
    list->size = { width, height };
    list->images.clear();
    return TRUE;
}

COLORREF ImageList_GetBkColor(HIMAGELIST handle)
{
    auto list = FindImageList(handle);
    return list ? list->background : CLR_NONE;
}

COLORREF ImageList_SetBkColor(HIMAGELIST handle, COLORREF color)
{
    auto list = FindImageList(handle);
    return list ? std::exchange(list->background, color) : CLR_NONE;
}

BOOL ImageList_SetOverlayImage(HIMAGELIST handle, int index, int overlay)
{
    auto list = FindImageList(handle);
    if (!list || !list->Has(index) || overlay < 1 || overlay > ImageList::overlayCount)
        return FALSE;
    list->overlays[size_t(overlay - 1)] = index;
    return TRUE;
}

BOOL ImageList_GetImageInfo(HIMAGELIST handle, int index, IMAGEINFO* info)
{
    auto list = FindImageList(handle);
    if (!list || !list->Has(index) || !info)
        return FALSE;
    MakeStrip(*list, ILD_NORMAL, list->strip);
    if (list->isMasked)
        MakeStrip(*list, ILD_MASK, list->maskStrip);
    const SIZE size = list->size;
    *info = { list->strip, list->maskStrip, 0, 0, { 0, index * size.cy, size.cx, (index + 1) * size.cy } };
    return TRUE;
}

HICON ImageList_GetIcon(HIMAGELIST handle, int index, UINT style)
{
    auto list = FindImageList(handle);
    if (!list || !list->Has(index))
        return nullptr;
    auto icon = std::make_shared<Icon>();
    icon->sprite = Styled(*list, index, style, CLR_NONE, GetSysColor(COLOR_HIGHLIGHT));
    return HICON(AddGraphic(icon));
}

BOOL ImageList_Draw(HIMAGELIST list, int index, HDC dc, int x, int y, UINT style)
{
    return ImageList_DrawEx(list, index, dc, x, y, 0, 0, CLR_DEFAULT, CLR_DEFAULT, style);
}

BOOL ImageList_DrawEx(HIMAGELIST list, int index, HDC dc, int x, int y, int width, int height,
    COLORREF background, COLORREF foreground, UINT style)
{
    const IMAGELISTDRAWPARAMS drawing
        = { sizeof drawing, list, index, dc, x, y, width, height, 0, 0, background, foreground, style };
    return ImageList_DrawIndirect(&drawing);
}

// A width or height takes a part of the image; nothing is stretched.
BOOL ImageList_DrawIndirect(const IMAGELISTDRAWPARAMS* drawing)
{
    auto list = drawing ? FindImageList(drawing->himl) : nullptr;
    if (!list || !list->Has(drawing->i))
        return FALSE;
    COLORREF background = drawing->rgbBk == CLR_DEFAULT ? list->background : drawing->rgbBk;
    if (drawing->fStyle & ILD_TRANSPARENT)
        background = CLR_NONE;
    const bool hasTint = drawing->rgbFg != CLR_DEFAULT && drawing->rgbFg != CLR_NONE;
    Sprite image = Styled(*list, drawing->i, drawing->fStyle, background,
        hasTint ? drawing->rgbFg : GetSysColor(COLOR_HIGHLIGHT));
    if (drawing->cx > 0 || drawing->cy > 0 || drawing->xBitmap || drawing->yBitmap) {
        auto side = [](int wanted, int whole) { return wanted > 0 ? std::min(wanted, whole) : whole; };
        Sprite part = Filled({ side(drawing->cx, image.width), side(drawing->cy, image.height) }, 0);
        Lay(image, part, -drawing->xBitmap, -drawing->yBitmap);
        image = std::move(part);
    }
    return DrawSprite(drawing->hdcDst, drawing->x, drawing->y, image);
}
