// Bitmaps, icons and cursors from files and from the resources of a library.
#include <algorithm>
#include <cstring>
#include <map>
#include <openfile.h>
#include <winbase.h>
#include <winuser.h>

#include "platform/gdi/icons.h"
#include "platform/gdi/systemicons.h"

namespace Layer {

static std::string FromResource(HINSTANCE library, LPCSTR name, LPCSTR type)
{
    HRSRC found = FindResourceA(library, name, type);
    const void* data = found ? LockResource(LoadResource(library, found)) : nullptr;
    if (data)
        return std::string(static_cast<const char*>(data), SizeofResource(library, found));
    SetLastError(ERROR_RESOURCE_NAME_NOT_FOUND);
    return {};
}

static std::string FromFile(LPCSTR path)
{
    auto content = IS_INTRESOURCE(path) ? std::nullopt : ReadWholeFile(path);
    if (!content)
        SetLastError(ERROR_FILE_NOT_FOUND);
    return std::move(content).value_or(std::string());
}

static std::span<const uint8_t> Bytes(std::string_view text)
{
    return { reinterpret_cast<const uint8_t*>(text.data()), text.size() };
}

// At another size, each pixel from the nearest one; 0 keeps a side as it is.
static std::shared_ptr<Surface> Resized(std::shared_ptr<Surface> from, int width, int height)
{
    width = width ? width : from->width;
    height = height ? height : from->height;
    if (width == from->width && height == from->height)
        return from;
    auto to = MakeSurface(width, height, from->bitsPerPixel);
    if (!to)
        return nullptr;
    to->colors = from->colors;
    std::vector<uint32_t> source(size_t(from->width)), row(static_cast<size_t>(width));
    for (int y = 0; y < height; y++) {
        ReadRow(*from, 0, int(int64_t { y } * from->height / height), from->width, source.data());
        for (int x = 0; x < width; x++)
            row[size_t(x)] = source[size_t(int64_t { x } * from->width / width)];
        WriteRow(*to, 0, y, width, row.data());
    }
    return to;
}

static void Resize(Sprite& sprite, int width, int height)
{
    width = width ? width : sprite.width;
    height = height ? height : sprite.height;
    auto scaled = [](int64_t value, int to, int from) { return int(value * to / from); };
    Sprite result = { width, height,
        { scaled(sprite.hotSpot.x, width, sprite.width), scaled(sprite.hotSpot.y, height, sprite.height) } };
    for (int y = 0; y < height; y++) {
        const uint32_t* row = &sprite.pixels[size_t(scaled(y, sprite.height, height)) * size_t(sprite.width)];
        for (int x = 0; x < width; x++)
            result.pixels.push_back(row[scaled(x, sprite.width, width)]);
    }
    sprite = std::move(result);
}

// Bitmaps get the screen's depth, black-and-white ones excepted.
static std::shared_ptr<Surface> ForScreen(std::shared_ptr<Surface> from)
{
    if (from->bitsPerPixel == 32 || from->bitsPerPixel == 1)
        return from;
    auto to = MakeSurface(from->width, from->height, 32);
    for (int y = 0; to && y < from->height; y++) {
        uint32_t* row = to->Row32(y);
        ReadRow(*from, 0, y, from->width, row);
        std::transform(row, row + from->width, row, [&](uint32_t value) { return ColorOf(*from, value); });
    }
    return to;
}

static HANDLE MakeBitmap(std::string_view file, int width, int height, UINT flags)
{
    auto surface = ReadBitmapPicture(Bytes(file));
    if (surface)
        surface = Resized(std::move(surface), width, height);
    if (surface && !(flags & LR_CREATEDIBSECTION))
        surface = ForScreen(std::move(surface));
    return AddBitmap(std::move(surface), flags & LR_CREATEDIBSECTION);
}

static HANDLE MakeIcon(std::string_view file, int width, int height)
{
    auto sprite = ReadSprite(Bytes(file), width ? width : GetSystemMetrics(SM_CXICON));
    if (!sprite) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    auto icon = std::make_shared<Icon>();
    icon->sprite = std::move(*sprite);
    Resize(icon->sprite, width, height);
    return AddGraphic(std::move(icon));
}

// A cursor's hot spot stands before its picture.
static HANDLE MakeCursor(std::string_view resource, int width, int height)
{
    WORD hotSpot[2] = {};
    if (resource.size() < sizeof hotSpot)
        return nullptr;
    memcpy(hotSpot, resource.data(), sizeof hotSpot);
    HANDLE cursor = MakeIcon(resource.substr(sizeof hotSpot), width, height);
    if (auto icon = FindIcon(HICON(cursor)))
        icon->sprite.hotSpot = { hotSpot[0], hotSpot[1] };
    return cursor;
}

static HANDLE LoadFromResource(HINSTANCE library, LPCSTR name, UINT kind, int width, int height, UINT flags)
{
    if (kind == IMAGE_BITMAP) {
        std::string file = FromResource(library, name, RT_BITMAP);
        return file.empty() ? nullptr : MakeBitmap(file, width, height, flags);
    }
    std::string file = FromResource(library, name, kind == IMAGE_ICON ? RT_ICON : RT_CURSOR);
    if (file.empty())
        return nullptr;
    return kind == IMAGE_ICON ? MakeIcon(file, width, height) : MakeCursor(file, width, height);
}

// Icons and cursors that are asked for by name alone are shared: asking again gives the same one.
static HICON LoadShared(HINSTANCE library, LPCSTR name, UINT kind)
{
    static std::mutex lock;
    static std::map<std::tuple<HINSTANCE, UINT, std::string>, HICON> known;
    std::string key
        = IS_INTRESOURCE(name) ? "#" + std::to_string(reinterpret_cast<uintptr_t>(name)) : std::string(name);
    std::lock_guard guard(lock);
    HICON& icon = known[{ library, kind, key }];
    if (icon)
        return icon;
    if (!library && IS_INTRESOURCE(name))
        icon = MakeSystemIcon(int(reinterpret_cast<uintptr_t>(name)), kind);
    if (!icon)
        icon = HICON(LoadFromResource(library, name, kind, 0, 0, 0));
    if (auto object = FindIcon(icon))
        object->isPermanent = true;
    return icon;
}

}

using namespace Layer;

HBITMAP LoadBitmapA(HINSTANCE library, LPCSTR name)
{
    return HBITMAP(LoadFromResource(library, name, IMAGE_BITMAP, 0, 0, 0));
}

HICON LoadIconA(HINSTANCE library, LPCSTR name) { return LoadShared(library, name, IMAGE_ICON); }

HCURSOR LoadCursorA(HINSTANCE library, LPCSTR name) { return LoadShared(library, name, IMAGE_CURSOR); }

HANDLE LoadImageA(HINSTANCE library, LPCSTR name, UINT kind, int width, int height, UINT flags)
{
    if (flags & LR_DEFAULTSIZE && kind != IMAGE_BITMAP) {
        width = width ? width : GetSystemMetrics(SM_CXICON);
        height = height ? height : GetSystemMetrics(SM_CYICON);
    }
    if (!(flags & LR_LOADFROMFILE))
        return LoadFromResource(library, name, kind, width, height, flags);
    std::string file = FromFile(name);
    if (file.empty())
        return nullptr;
    return kind == IMAGE_BITMAP ? MakeBitmap(file, width, height, flags) : MakeIcon(file, width, height);
}
