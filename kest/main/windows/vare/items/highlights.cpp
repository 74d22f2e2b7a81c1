#include "kest/main/windows/vare/items/highlights.h"

#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/draw/colors.h"
#include "kest/main/windows/vare/draw/fittedtext.h"
#include "kest/main/windows/vare/draw/paint.h"
#include "kest/main/windows/vare/items/hotspotdraw.h"

static RECT OutlineOf(const VARE_HOTSPOT& hotspot)
{
    const POINT& at = hotspot.stylePosition.current;
    const RECT& rect = hotspot.rect.current;
    return { at.x, at.y, at.x + Width(rect), at.y + Height(rect) };
}

// The object's points are in design pixels from the outline's corner.
static std::vector<POINT> ObjectPoints(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel)
{
    std::vector<POINT> points;
    if (!hotspot.object || (hotspot.style != objectInOutline && hotspot.style != objectAlone))
        return points;
    const POINT& at = hotspot.stylePosition.current;
    for (const VARE_OBJECT::Point& point : hotspot.object->points)
        points.push_back({ at.x + Pixels(point.x * panel.scaleX), at.y + Pixels(point.y * panel.scaleY) });
    return points;
}

static void Line(HDC dc, int x1, int y1, int x2, int y2)
{
    MoveToEx(dc, x1, y1, nullptr);
    LineTo(dc, x2, y2);
}

static void DrawSign(HDC dc, const RECT& r, bool isPlus)
{
    int x = (r.left + r.right) / 2, y = (r.top + r.bottom) / 2;
    int besideX = Pixels(0.2 * Width(r)), besideY = Pixels(0.2 * Height(r));
    Line(dc, r.left + besideX, y, r.right - besideX, y);
    if (isPlus)
        Line(dc, x, r.top + besideY, x, r.bottom - besideY);
}

static std::string_view TextOf(const VARE_HOTSPOT& hotspot)
{
    switch (hotspot.style) {
    case 5:
        return "Up";
    case 6:
        return "Dn";
    case 8:
        return "PUSH";
    case 9:
        return "PULL";
    case ownText:
        return hotspot.text;
    }
    return {};
}

static void DrawOutline(const VARE_HOTSPOT& hotspot, HDC dc)
{
    RECT r = OutlineOf(hotspot);
    if (hotspot.style == objectAlone)
        return;
    if (hotspot.style == ellipseOutline)
        Ellipse(dc, r.left, r.top, r.right, r.bottom);
    else
        Rectangle(dc, r.left, r.top, r.right, r.bottom);
    if (hotspot.style == plusSign || hotspot.style == minusSign)
        DrawSign(dc, r, hotspot.style == plusSign);
    else if (hotspot.style >= firstArrow)
        IBISdrawRotationArrow(dc, hotspot.style, r);
    else if (std::string_view text = TextOf(hotspot); !text.empty())
        IBISdrawFittedText(dc, text, r);
}

static void DrawHighlight(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel, HDC dc)
{
    COLORREF color = Dimmed(IBISgetColor(&panel, hotspot.color), panel);
    int saved = SaveDC(dc);
    HPEN pen = CreatePen(PS_SOLID, std::max(hotspot.lineWidth, 1), color);
    SelectObject(dc, pen);
    SelectObject(dc, GetStockObject(NULL_BRUSH));
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, color);
    DrawOutline(hotspot, dc);
    std::vector<POINT> points = ObjectPoints(hotspot, panel);
    if (points.size() > 1)
        Polygon(dc, points.data(), int(points.size()));
    RestoreDC(dc, saved);
    DeleteObject(pen);
}

static bool HasOutline(const VARE_HOTSPOT& hotspot)
{
    return hotspot.style != otherGroup && hotspot.style <= lastArrow;
}

void DrawHighlights(const VARE_PANEL& panel, HDC dc)
{
    for (const VARE_HOTSPOT& hotspot : panel.hotspots) {
        if (hotspot.isHighlighted && HasOutline(hotspot))
            DrawHighlight(hotspot, panel, dc);
    }
}

static void InvalidateHighlight(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel)
{
    if (!HasOutline(hotspot)) {
        InvalidateHotspot(hotspot, panel);
        return;
    }
    RECT area = OutlineOf(hotspot);
    for (const POINT& point : ObjectPoints(hotspot, panel))
        Include(area, point);
    int margin = hotspot.lineWidth / 2 + 1;
    InflateRect(&area, margin, margin);
    InvalidateArea(panel, area);
}

static void SwitchGroup(VARE_HOTSPOT& hotspot, VARE_PANEL& panel, int from, int to)
{
    if (hotspot.group != from || to < 0)
        return;
    hotspot.group = to;
    IBISdrawHotspotState(&hotspot, &panel, hotspot.StateOf(VARE_HOTSPOT::released));
}

void HighlightHotspot(VARE_HOTSPOT& hotspot, VARE_PANEL& panel, bool on)
{
    if (hotspot.isHighlighted == on)
        return;
    hotspot.isHighlighted = on;
    if (hotspot.style != otherGroup)
        InvalidateHighlight(hotspot, panel);
    else if (!on)
        SwitchGroup(hotspot, panel, hotspot.hoverGroup, hotspot.normalGroup);
    else if (!hotspot.isLocked)
        SwitchGroup(hotspot, panel, hotspot.normalGroup, hotspot.hoverGroup);
}

void IBISdrawFittedText(HDC dc, Text text, const RECT& rect)
{
    DrawFitted(dc, text, rect, { .cx = 6, .cy = 12 }, DT_CENTER);
}

// Half an ellipse, open to the middle, with a head at its upper or lower end.
void IBISdrawRotationArrow(HDC dc, int style, const RECT& rect)
{
    constexpr int leftDown = 12, leftUp = 14; // 13 and 15 are the same to the right
    bool bulgesLeft = style == leftDown || style == leftUp, pointsUp = style >= leftUp;
    int third = Width(rect) / 3, sixth = Height(rect) / 6;
    RECT box { rect.left + (bulgesLeft ? third : 0), rect.top + sixth, rect.right - (bulgesLeft ? 0 : third),
        rect.bottom - sixth };
    int width = Width(box), height = Height(box);
    int middle = box.left + width / 2, otherMiddle = box.right - width / 2;
    if (bulgesLeft)
        Arc(dc, box.left, box.top, box.right, box.bottom, middle, box.top, otherMiddle, box.bottom);
    else
        Arc(dc, box.left, box.top, box.right, box.bottom, middle, box.bottom, otherMiddle, box.top);

    int side = bulgesLeft ? -1 : 1, outward = pointsUp ? -1 : 1;
    int end = pointsUp ? box.top : box.bottom;
    POINT head[] = { { middle + side * (width / 4), end + outward * (height / 8) }, { middle, end },
        { middle + side * (width / 8), end - outward * (height / 4) } };
    Polyline(dc, head, 3);
}
