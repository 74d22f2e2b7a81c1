// Pens, brushes, fonts, bitmaps, regions and palettes behind their handles.
//
// Whoever uses an object holds it: one that is deleted while a context has it selected lives on there, but
// its handle is stale at once.
#pragma once

#include <memory>
#include <mutex>
#include <wingdi.h>

#include "platform/gdi/region.h"
#include "platform/gdi/surface.h"

namespace Layer {

enum class Kind : uint8_t { Pen, Brush, Font, Bitmap, Region, Palette, Icon, ImageList };

struct GraphicObject {
    const Kind kind;
    HGDIOBJ handle = nullptr;
    bool isPermanent = false; // a stock object: deleting it does nothing

    explicit GraphicObject(Kind kind)
        : kind(kind)
    {
    }
    virtual ~GraphicObject() = default;
};

template <Kind ownKind> struct ObjectOf : GraphicObject {
    static constexpr Kind is = ownKind;
    ObjectOf()
        : GraphicObject(ownKind)
    {
    }
};

struct Pen : ObjectOf<Kind::Pen> {
    int style = PS_SOLID;
    int width = 1;
    COLORREF color = 0;
    DWORD ends = PS_ENDCAP_ROUND, joins = PS_JOIN_ROUND;
    std::vector<DWORD> dashes; // lengths in turn: drawn, left out

    bool IsWide() const { return width > 1; }
};

struct Brush : ObjectOf<Kind::Brush> {
    UINT style = BS_SOLID;
    COLORREF color = 0;
};

class Typeface;

struct Font : ObjectOf<Kind::Font> {
    LOGFONTA description = {};
    std::shared_ptr<Typeface> typeface;
};

struct Bitmap : ObjectOf<Kind::Bitmap> {
    std::shared_ptr<Surface> surface;
    bool isSection = false; // its owner reads and writes the memory himself
};

struct RegionObject : ObjectOf<Kind::Region> {
    Region region;
};
int Complexity(const Region& region); // NULLREGION, SIMPLEREGION or COMPLEXREGION

constexpr WORD paletteVersion = 0x300; // in each LOGPALETTE

struct Palette : ObjectOf<Kind::Palette> {
    std::mutex lock;
    std::vector<PALETTEENTRY> entries;
};

constexpr uint32_t firstContext = 0xC000; // in a handle's lower half: these objects lie below the contexts
HGDIOBJ AddGraphic(std::shared_ptr<GraphicObject> object);
// Null, with the last error set, without a surface.
HBITMAP AddBitmap(std::shared_ptr<Surface> surface, bool isSection = false);
// Another object under the same handle.
void ReplaceGraphic(HGDIOBJ handle, std::shared_ptr<GraphicObject> object);
// Null, with the last error set, for a handle that is unknown or stale.
std::shared_ptr<GraphicObject> FindGraphic(HGDIOBJ handle);

template <typename Type> std::shared_ptr<Type> Find(HGDIOBJ handle)
{
    auto object = FindGraphic(handle);
    return object && object->kind == Type::is ? std::static_pointer_cast<Type>(object) : nullptr;
}

// Also takes the numbers that stand for system colours: COLOR_WINDOW + 1 and the like.
std::shared_ptr<Brush> FindBrush(HBRUSH handle);
size_t GraphicCount();

template <typename Type> std::shared_ptr<Type> Stock(int number)
{
    return Find<Type>(GetStockObject(number));
}

}
