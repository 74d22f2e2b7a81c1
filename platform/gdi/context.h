// What a device context remembers between two calls.
#pragma once

#include <optional>

#include "platform/gdi/objects.h"

namespace Layer {

class PrintJob;

// Lines and curves that are collected first, then drawn together: corners in sixteenths of a pixel.
struct Path {
    struct Figure {
        std::vector<POINT> points;
        bool isClosed = false;
    };
    std::vector<Figure> figures;
};

// Pixels from 0 in either direction. Coordinates are cut there, so that their sixteenths fit 32 bits too.
constexpr LONG farthestCoordinate = 1 << 26;

// What SaveDC keeps.
struct ContextState {
    std::shared_ptr<Pen> pen;
    std::shared_ptr<Brush> brush;
    std::shared_ptr<Font> font;
    std::shared_ptr<Palette> palette;
    std::shared_ptr<Bitmap> bitmap; // of a memory context
    POINT viewportOrigin = {}, position = {};
    COLORREF textColor = RGB(0, 0, 0), backColor = RGB(255, 255, 255);
    int backMode = OPAQUE, rop2 = R2_COPYPEN, stretchMode = BLACKONWHITE;
    UINT textAlign = TA_LEFT | TA_TOP;
    std::optional<Region> clip; // counted from Context::origin, whatever the viewport's is
};

struct Context {
    std::mutex lock; // taken before a surface's; no thread holds two contexts' locks at once
    HDC handle = nullptr; // null while nobody uses this record
    std::shared_ptr<Surface> surface;
    std::shared_ptr<PrintJob> job; // of a printer's context
    POINT origin = {};
    Region visible;
    Region drawable; // visible and clip together, in the surface's coordinates
    ContextState state;
    std::vector<ContextState> saved;
    std::optional<Path> path; // from BeginPath to the call that uses it up
    bool pathIsOpen = false; // from BeginPath to EndPath

    bool IsMemory() const { return state.bitmap != nullptr; }
    bool IsScreen() const; // made for "DISPLAY": drawing on it does nothing
    void UpdateDrawable();
    // From logical to surface coordinates.
    POINT At(int x, int y) const;
    RECT At(int left, int top, int right, int bottom) const;
    // What the surface stores for a colour.
    uint32_t ValueFor(COLORREF color) const;
};

// A context that nobody else can touch meanwhile.
class LockedContext {
public:
    // An unknown handle sets the last error.
    explicit LockedContext(HDC dc);
    explicit operator bool() const { return context; }
    Context* operator->() const { return context; }
    Context& operator*() const { return *context; }

protected:
    Context* context;
    std::unique_lock<std::mutex> guard;
};

}
