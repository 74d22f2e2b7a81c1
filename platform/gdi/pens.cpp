// Making pens and brushes.
#include <algorithm>
#include <winbase.h>

#include "platform/gdi/objects.h"

using namespace Layer;

// Drawn and left out in turn, in pixels.
static std::vector<DWORD> DashesOf(int style)
{
    switch (style) {
    case PS_DASH:
        return { 18, 6 };
    case PS_DOT:
        return { 3, 3 };
    case PS_DASHDOT:
        return { 9, 6, 3, 6 };
    case PS_DASHDOTDOT:
        return { 9, 3, 3, 3, 3, 3 };
    }
    return {};
}

template <typename Handle> static Handle Add(std::shared_ptr<GraphicObject> object)
{
    return Handle(AddGraphic(std::move(object)));
}

// A plain pen wider than one pixel is never dashed.
HPEN CreatePen(int style, int width, COLORREF color)
{
    auto pen = std::make_shared<Pen>();
    pen->width = std::max(width, 1);
    pen->style = style < PS_SOLID || style > PS_INSIDEFRAME ? PS_SOLID : style;
    pen->color = color;
    if (!pen->IsWide())
        pen->dashes = DashesOf(pen->style);
    return Add<HPEN>(pen);
}

HPEN ExtCreatePen(DWORD style, DWORD width, const LOGBRUSH* brush, DWORD count, const DWORD* dashes)
{
    constexpr DWORD mostDashes = 16, styleBits = 0xF, endBits = 0xF00, joinBits = 0xF000;
    bool isGeometric = style & PS_GEOMETRIC;
    bool hasOwnDashes = (style & styleBits) == PS_USERSTYLE;
    if (!brush || (!isGeometric && width != 1) || count > mostDashes || hasOwnDashes != (count > 0)) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    auto pen = std::make_shared<Pen>();
    pen->width = int(std::clamp<DWORD>(width, 1, 10000));
    pen->style = brush->lbStyle == BS_NULL ? PS_NULL : int(style & styleBits);
    pen->color = brush->lbColor;
    pen->ends = style & endBits;
    pen->joins = style & joinBits;
    pen->dashes = DashesOf(pen->style);
    if (hasOwnDashes)
        pen->dashes.assign(dashes, dashes + count);
    // An odd list goes round twice, the second time with drawn and left out changed.
    if (pen->dashes.size() % 2)
        pen->dashes.insert(pen->dashes.end(), dashes, dashes + count);
    for (DWORD& length : pen->dashes)
        length = std::clamp<DWORD>(length, 1, 10000) * (isGeometric ? DWORD(pen->width) : 1);
    return Add<HPEN>(pen);
}

HBRUSH CreateSolidBrush(COLORREF color)
{
    auto brush = std::make_shared<Brush>();
    brush->color = color;
    return Add<HBRUSH>(brush);
}

HBRUSH CreateBrushIndirect(const LOGBRUSH* description)
{
    if (description->lbStyle != BS_SOLID && description->lbStyle != BS_NULL) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    auto brush = std::make_shared<Brush>();
    brush->style = description->lbStyle;
    brush->color = description->lbColor;
    return Add<HBRUSH>(brush);
}
