#include "platform/gdi/objects.h"

#include <algorithm>
#include <cstring>
#include <deque>
#include <winbase.h>
#include <winuser.h>

namespace Layer {

// A handle holds a place in the table and how often that place was used before.
struct ObjectPlace {
    std::shared_ptr<GraphicObject> object;
    uint32_t uses = 0;
};

constexpr uint32_t firstPlace = 0x40; // small numbers stand for system colours

struct ObjectTable {
    std::mutex lock;
    std::vector<ObjectPlace> places;
    std::deque<uint32_t> free; // the longest free is used first, so stale handles stay stale

    ObjectPlace* At(HGDIOBJ handle)
    {
        uint32_t value = uint32_t(reinterpret_cast<uintptr_t>(handle));
        uint32_t place = (value & 0xFFFF) - firstPlace;
        if (place >= places.size() || places[place].uses != value >> 16 || !places[place].object)
            return nullptr;
        return &places[place];
    }
};

// Never destroyed: threads may draw until the very end of the process.
static ObjectTable& Objects()
{
    static ObjectTable& table = *new ObjectTable;
    return table;
}

size_t GraphicCount()
{
    std::lock_guard guard(Objects().lock);
    return Objects().places.size() - Objects().free.size();
}

HGDIOBJ AddGraphic(std::shared_ptr<GraphicObject> object)
{
    ObjectTable& table = Objects();
    std::lock_guard guard(table.lock);
    uint32_t place = uint32_t(table.places.size());
    if (!table.free.empty()) {
        place = table.free.front();
        table.free.pop_front();
    } else if (place + firstPlace < firstContext) {
        table.places.emplace_back();
    } else {
        SetLastError(ERROR_NOT_ENOUGH_MEMORY);
        return nullptr;
    }
    ObjectPlace& home = table.places[place];
    object->handle = reinterpret_cast<HGDIOBJ>(uintptr_t(home.uses << 16 | (place + firstPlace)));
    home.object = std::move(object);
    return home.object->handle;
}

void ReplaceGraphic(HGDIOBJ handle, std::shared_ptr<GraphicObject> object)
{
    ObjectTable& table = Objects();
    std::lock_guard guard(table.lock);
    object->handle = handle;
    if (ObjectPlace* place = table.At(handle))
        place->object.swap(object);
}

std::shared_ptr<GraphicObject> FindGraphic(HGDIOBJ handle)
{
    ObjectTable& table = Objects();
    std::lock_guard guard(table.lock);
    if (ObjectPlace* place = table.At(handle))
        return place->object;
    SetLastError(ERROR_INVALID_HANDLE);
    return nullptr;
}

static void RemoveGraphic(HGDIOBJ handle)
{
    std::shared_ptr<GraphicObject> object; // ends after the lock is free again
    ObjectTable& table = Objects();
    std::lock_guard guard(table.lock);
    ObjectPlace* place = table.At(handle);
    if (!place)
        return;
    object.swap(place->object);
    place->uses = (place->uses + 1) & 0x7FFF; // handles fit signed fields of 32 bits
    table.free.push_back(uint32_t(place - table.places.data()));
}

std::shared_ptr<Brush> FindBrush(HBRUSH handle)
{
    auto color = reinterpret_cast<uintptr_t>(handle);
    return Find<Brush>(color && color < firstPlace ? GetSysColorBrush(int(color) - 1) : handle);
}

// Copies as much as the caller has room for and says how much that was.
template <typename Record> static int CopyOut(const Record& record, int size, void* buffer)
{
    if (!buffer)
        return int(sizeof record);
    size = std::clamp(size, 0, int(sizeof record));
    memcpy(buffer, &record, size_t(size));
    return size;
}

static int DescribeBitmap(const Bitmap& bitmap, int size, void* buffer)
{
    const Surface& surface = *bitmap.surface;
    int rowBytes = std::abs(surface.rowBytes);
    uint8_t* lowest = surface.rowBytes < 0 ? surface.Row(surface.height - 1) : surface.bits;
    BITMAP plain = { 0, surface.width, surface.height, rowBytes, 1, WORD(surface.bitsPerPixel),
        bitmap.isSection ? lowest : nullptr };
    if (!bitmap.isSection || size < int(sizeof(DIBSECTION)))
        return CopyOut(plain, size, buffer);
    DIBSECTION section = { plain };
    section.dsBmih
        = { sizeof(BITMAPINFOHEADER), surface.width, surface.rowBytes < 0 ? surface.height : -surface.height,
              1, WORD(surface.bitsPerPixel), BI_RGB, DWORD(rowBytes * surface.height) };
    section.dsBmih.biClrUsed = DWORD(surface.colors.size());
    return CopyOut(section, size, buffer);
}

}

using namespace Layer;

BOOL DeleteObject(HGDIOBJ handle)
{
    auto object = FindGraphic(handle);
    if (!object)
        return FALSE;
    if (!object->isPermanent)
        RemoveGraphic(handle);
    return TRUE;
}

int GetObjectA(HGDIOBJ handle, int size, LPVOID buffer)
{
    auto object = FindGraphic(handle);
    if (!object)
        return 0;
    switch (object->kind) {
    case Kind::Pen: {
        const Pen& pen = static_cast<const Pen&>(*object);
        return CopyOut(LOGPEN { UINT(pen.style), { pen.width, 0 }, pen.color }, size, buffer);
    }
    case Kind::Brush: {
        const Brush& brush = static_cast<const Brush&>(*object);
        return CopyOut(LOGBRUSH { brush.style, brush.color, 0 }, size, buffer);
    }
    case Kind::Font:
        return CopyOut(static_cast<const Font&>(*object).description, size, buffer);
    case Kind::Bitmap:
        return DescribeBitmap(static_cast<const Bitmap&>(*object), size, buffer);
    case Kind::Palette:
        return CopyOut(WORD(static_cast<const Palette&>(*object).entries.size()), size, buffer);
    case Kind::Region:
    case Kind::Icon:
    case Kind::ImageList:
        break;
    }
    SetLastError(ERROR_INVALID_HANDLE);
    return 0;
}
