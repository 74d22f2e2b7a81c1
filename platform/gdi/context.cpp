#include "platform/gdi/context.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <utility>
#include <winbase.h>
#include <winspool.h>
#include <winuser.h>

#include "platform/base/codepage.h"
#include "platform/print/job.h"

namespace Layer {

// Context records are used again and never freed, so that a handle is looked up without a common lock.
// A handle holds the record's place and how often it was used before.
constexpr uint32_t places = 0x3FFF;
static std::array<std::atomic<Context*>, places> contexts;
static std::mutex makingContexts;

static Context* RecordOf(HDC dc)
{
    uint32_t place = (uint32_t(reinterpret_cast<uintptr_t>(dc)) & 0xFFFF) - firstContext;
    return place < places ? contexts[place].load() : nullptr;
}

LockedContext::LockedContext(HDC dc)
    : context(RecordOf(dc))
{
    if (context) {
        guard = std::unique_lock(context->lock);
        if (context->handle == dc)
            return;
        guard.unlock();
        context = nullptr;
    }
    SetLastError(ERROR_INVALID_HANDLE);
}

struct FreeRecord {
    Context* record;
    HDC nextHandle;
};
// The one that is free for longest is used first. A ring, so that taking and giving back allocates nothing.
static std::array<FreeRecord, places> freeRecords;
static size_t firstFree, freeCount;

static FreeRecord TakeRecord()
{
    static uint32_t made;
    std::lock_guard guard(makingContexts);
    if (freeCount > 0) {
        FreeRecord free = freeRecords[firstFree];
        firstFree = (firstFree + 1) % places;
        freeCount--;
        return free;
    }
    if (made == places)
        return {};
    auto* record = new Context;
    contexts[made] = record;
    return { record, reinterpret_cast<HDC>(uintptr_t(firstContext + made++)) };
}

static HDC NewContext(std::shared_ptr<Surface> surface, POINT origin, const Region& visible,
    std::shared_ptr<Bitmap> bitmap = nullptr)
{
    auto pen = Stock<Pen>(BLACK_PEN);
    auto brush = Stock<Brush>(WHITE_BRUSH);
    auto font = Stock<Font>(SYSTEM_FONT);
    auto palette = Stock<Palette>(DEFAULT_PALETTE);
    auto [record, handle] = TakeRecord();
    if (!record) {
        SetLastError(ERROR_NOT_ENOUGH_MEMORY);
        return nullptr;
    }
    std::lock_guard guard(record->lock);
    record->surface = std::move(surface);
    record->origin = origin;
    record->visible = visible;
    record->state = { pen, brush, font, palette, std::move(bitmap) };
    record->UpdateDrawable();
    record->handle = handle;
    return handle;
}

static bool EndContext(HDC dc)
{
    LockedContext context(dc);
    if (!context)
        return false;
    context->handle = nullptr;
    context->surface.reset();
    context->job.reset();
    context->state = {};
    context->saved.clear();
    context->path.reset();
    context->pathIsOpen = false;
    uint32_t next = uint32_t(reinterpret_cast<uintptr_t>(dc)) + 0x10000;
    std::lock_guard guard(makingContexts);
    freeRecords[(firstFree + freeCount++) % places]
        = { &*context, reinterpret_cast<HDC>(uintptr_t(next & 0x7FFFFFFF)) };
    return true;
}

static Region WholeOf(const Surface& surface) { return Region(RECT { 0, 0, surface.width, surface.height }); }

static const std::shared_ptr<Surface>& ScreenStandIn()
{
    static auto& surface = *new std::shared_ptr<Surface>(MakeSurface(1, 1, 32));
    return surface;
}

bool Context::IsScreen() const { return surface == ScreenStandIn(); }

void Context::UpdateDrawable()
{
    drawable = WholeOf(*surface);
    drawable.Intersect(visible);
    if (state.clip)
        drawable.Intersect(Region(*state.clip).Move(origin.x, origin.y));
}

static LONG Add(int64_t position, int64_t origin, int64_t viewportOrigin)
{
    return LONG(
        std::clamp<int64_t>(position + origin + viewportOrigin, -farthestCoordinate, farthestCoordinate));
}

POINT Context::At(int x, int y) const
{
    return { Add(x, origin.x, state.viewportOrigin.x), Add(y, origin.y, state.viewportOrigin.y) };
}

RECT Context::At(int left, int top, int right, int bottom) const
{
    POINT first = At(left, top), second = At(right, bottom);
    return { std::min(first.x, second.x), std::min(first.y, second.y), std::max(first.x, second.x),
        std::max(first.y, second.y) };
}

uint32_t Context::ValueFor(COLORREF color) const
{
    if (color >> 24 == 1) { // an index into the selected palette
        std::lock_guard guard(state.palette->lock);
        const auto& entries = state.palette->entries;
        size_t index = color & 0xFFFF;
        color = index < entries.size()
            ? RGB(entries[index].peRed, entries[index].peGreen, entries[index].peBlue)
            : 0;
    }
    return ValueOf(*surface, SwapRedAndBlue(color));
}

HDC OpenContext(std::shared_ptr<Surface> surface, POINT origin, const Region& visible)
{
    return NewContext(std::move(surface), origin, visible);
}

void RetargetContext(HDC dc, std::shared_ptr<Surface> surface, POINT origin, const Region& visible)
{
    LockedContext context(dc);
    if (!context)
        return;
    context->surface = std::move(surface);
    context->origin = origin;
    context->visible = visible;
    context->UpdateDrawable();
}

void CloseContext(HDC dc) { EndContext(dc); }

// What a new memory context holds until a bitmap is selected: one black-and-white pixel.
static std::shared_ptr<Bitmap> FirstBitmap()
{
    static HGDIOBJ handle = [] {
        HGDIOBJ bitmap = CreateBitmap(1, 1, 1, 1, nullptr);
        FindGraphic(bitmap)->isPermanent = true;
        return bitmap;
    }();
    return Find<Bitmap>(handle);
}

static void TargetBitmap(Context& context)
{
    context.surface = context.state.bitmap->surface;
    context.visible = WholeOf(*context.surface);
    context.UpdateDrawable();
}

template <typename Type>
static HGDIOBJ Exchange(std::shared_ptr<Type>& selected, const std::shared_ptr<GraphicObject>& object)
{
    HGDIOBJ previous = selected->handle;
    selected = std::static_pointer_cast<Type>(object);
    return previous;
}

template <typename Value>
static Value Exchange(HDC dc, Value ContextState::*member, Value value, Value failure)
{
    LockedContext context(dc);
    return context ? std::exchange(context->state.*member, value) : failure;
}

}

using namespace Layer;

HDC CreateCompatibleDC(HDC)
{
    auto bitmap = FirstBitmap();
    return NewContext(bitmap->surface, {}, WholeOf(*bitmap->surface), bitmap);
}

// A printer's driver, or the whole screen: that is asked for its properties and copied from, and drawing on
// it does nothing.
HDC CreateDCA(LPCSTR driver, LPCSTR, LPCSTR, LPCVOID data)
{
    if (!driver || SameText(driver, "DISPLAY"))
        return NewContext(ScreenStandIn(), {}, Region());
    const auto* settings = static_cast<const DEVMODEA*>(data);
    const bool isLandscape = settings && settings->dmOrientation == DMORIENT_LANDSCAPE;
    const std::shared_ptr<PrintJob> job = PrintJob::Open(driver, isLandscape);
    const HDC dc = job ? NewContext(job->surface, {}, WholeOf(*job->surface)) : nullptr;
    if (LockedContext context(dc); context)
        context->job = job;
    return dc;
}

DWORD GdiSetBatchLimit(DWORD limit)
{
    constexpr DWORD usual = 20;
    static thread_local DWORD current = usual;
    return std::exchange(current, limit ? limit : usual);
}

BOOL DeleteDC(HDC dc) { return EndContext(dc); }

int SaveDC(HDC dc)
{
    LockedContext context(dc);
    if (!context)
        return 0;
    context->saved.push_back(context->state);
    return int(context->saved.size());
}

BOOL RestoreDC(HDC dc, int saved)
{
    LockedContext context(dc);
    if (!context)
        return FALSE;
    int count = int(context->saved.size());
    int level = saved < 0 ? count + saved : saved - 1;
    if (level < 0 || level >= count) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return FALSE;
    }
    context->state = context->saved[size_t(level)];
    context->saved.resize(size_t(level));
    if (context->IsMemory())
        TargetBitmap(*context);
    else
        context->UpdateDrawable();
    return TRUE;
}

int GetDeviceCaps(HDC dc, int index)
{
    LockedContext context(dc);
    if (!context)
        return 0;
    int bits = context->surface->bitsPerPixel;
    switch (index) {
    case HORZRES:
        return context->job ? context->surface->width : GetSystemMetrics(SM_CXSCREEN);
    case VERTRES:
        return context->job ? context->surface->height : GetSystemMetrics(SM_CYSCREEN);
    case BITSPIXEL:
        return bits;
    case PLANES:
        return 1;
    case NUMCOLORS:
        return bits > 8 ? -1 : 1 << bits;
    case RASTERCAPS:
        return 0x2A99; // copies, stretches, DIBs, large fonts; no palette device
    case LOGPIXELSX:
    case LOGPIXELSY:
        return context->job ? dotsPerInch : 96;
    }
    return 0;
}

HGDIOBJ SelectObject(HDC dc, HGDIOBJ handle)
{
    auto object = FindGraphic(handle);
    if (object && object->kind == Kind::Region)
        return reinterpret_cast<HGDIOBJ>(intptr_t { SelectClipRgn(dc, HRGN(handle)) });
    LockedContext context(dc);
    if (!context || !object)
        return nullptr;
    ContextState& state = context->state;
    switch (object->kind) {
    case Kind::Pen:
        return Exchange(state.pen, object);
    case Kind::Brush:
        return Exchange(state.brush, object);
    case Kind::Font:
        return Exchange(state.font, object);
    case Kind::Bitmap:
        if (context->IsMemory()) {
            HGDIOBJ previous = Exchange(state.bitmap, object);
            TargetBitmap(*context);
            return previous;
        }
        break;
    default:
        break; // palettes have a call of their own
    }
    SetLastError(ERROR_INVALID_PARAMETER);
    return nullptr;
}

HPALETTE SelectPalette(HDC dc, HPALETTE palette, BOOL)
{
    auto object = Find<Palette>(palette);
    LockedContext context(dc);
    return context && object ? HPALETTE(Exchange(context->state.palette, object)) : nullptr;
}

BOOL SetViewportOrgEx(HDC dc, int x, int y, POINT* previous)
{
    LockedContext context(dc);
    if (!context)
        return FALSE;
    POINT old = std::exchange(context->state.viewportOrigin, { x, y });
    if (previous)
        *previous = old;
    return TRUE;
}

COLORREF SetTextColor(HDC dc, COLORREF color)
{
    return Exchange(dc, &ContextState::textColor, color, CLR_INVALID);
}

COLORREF GetTextColor(HDC dc)
{
    LockedContext context(dc);
    return context ? context->state.textColor : CLR_INVALID;
}

COLORREF SetBkColor(HDC dc, COLORREF color)
{
    return Exchange(dc, &ContextState::backColor, color, CLR_INVALID);
}

int SetBkMode(HDC dc, int mode) { return Exchange(dc, &ContextState::backMode, mode, 0); }

int SetROP2(HDC dc, int mode)
{
    if (mode < R2_BLACK || mode > R2_WHITE)
        return 0;
    return Exchange(dc, &ContextState::rop2, mode, 0);
}

int SetStretchBltMode(HDC dc, int mode) { return Exchange(dc, &ContextState::stretchMode, mode, 0); }

UINT SetTextAlign(HDC dc, UINT align) { return Exchange(dc, &ContextState::textAlign, align, ~0u); }
