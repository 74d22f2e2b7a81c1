// Colour tables that programs keep. Surfaces show true colours, so realizing one changes nothing on them.
#include <algorithm>
#include <winbase.h>

#include "platform/gdi/objects.h"

using namespace Layer;

HPALETTE CreatePalette(const LOGPALETTE* description)
{
    if (!description || description->palVersion != paletteVersion || !description->palNumEntries) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    auto palette = std::make_shared<Palette>();
    const PALETTEENTRY* first = description->palPalEntry;
    palette->entries.assign(first, first + description->palNumEntries);
    return HPALETTE(AddGraphic(std::move(palette)));
}

UINT RealizePalette(HDC) { return 0; }

UINT SetPaletteEntries(HPALETTE handle, UINT start, UINT count, const PALETTEENTRY* entries)
{
    auto palette = Find<Palette>(handle);
    if (!palette || palette->isPermanent)
        return 0;
    std::lock_guard guard(palette->lock);
    UINT size = UINT(palette->entries.size());
    count = start < size ? std::min(count, size - start) : 0;
    std::copy_n(entries, count, palette->entries.begin() + start);
    return count;
}

UINT GetNearestPaletteIndex(HPALETTE handle, COLORREF color)
{
    auto palette = Find<Palette>(handle);
    if (!palette)
        return CLR_INVALID;
    std::lock_guard guard(palette->lock);
    Pixels table;
    table.bitsPerPixel = 8;
    for (const PALETTEENTRY& entry : palette->entries)
        table.colors.push_back(uint32_t(entry.peRed << 16 | entry.peGreen << 8 | entry.peBlue));
    return ValueOf(table, SwapRedAndBlue(color));
}
