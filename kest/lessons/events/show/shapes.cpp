#include "kest/lessons/events/show/shapes.h"

#include "kest/lessons/engine/displaywindow.h"

#include <algorithm>

std::vector<POINT> YLPE_RectToPoints(const LessonRect& rect)
{
    const LONG right = rect.x + rect.width, bottom = rect.y + rect.height;
    return { { rect.x, rect.y }, { right, rect.y }, { right, bottom }, { rect.x, bottom } };
}

void YLPE_AreaSetRectPoints(YLPE_AreaEvData& area, const LessonRect& rect)
{
    area.points = YLPE_RectToPoints(rect);
}

RECT YLPE_AreaRectFromPoints(const YLPE_AreaEvData& area)
{
    if (area.points.size() < 3)
        return {};
    return { area.points[0].x, area.points[0].y, area.points[2].x, area.points[2].y };
}

LessonRect AsLessonRect(const RECT& rect)
{
    return { rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top };
}

RECT YLPE_AreaEvBounds(const YLPE_AreaEvData& area, bool onScreen)
{
    RECT box = { 3000, 3000, -3000, -3000 }; // inside out: no point lies in it
    if (!area.points.empty()) {
        const auto [left, right] = std::ranges::minmax(area.points, {}, &POINT::x);
        const auto [top, bottom] = std::ranges::minmax(area.points, {}, &POINT::y);
        box = { left.x, top.y, right.x, bottom.y };
        if (onScreen)
            box = YLPE_RectClientToScreen(sharedEngine.simulatorWindow, box);
    }
    const int margin = std::max(area.lineWidth, 1);
    InflateRect(&box, margin, margin);
    return box;
}

HitZone YLPE_RectHitZone(const RECT& rect, POINT point)
{
    constexpr int margin = 3;
    const auto [x, y] = point;
    const bool left = std::abs(rect.left - x) <= margin, right = std::abs(rect.right - x) <= margin;
    const bool top = std::abs(rect.top - y) <= margin, bottom = std::abs(rect.bottom - y) <= margin;
    const bool alongSide = rect.top + margin < y && y < rect.bottom - margin;
    const bool alongTop = rect.left + margin < x && x < rect.right - margin;
    const std::pair<bool, HitZone> zones[] = {
        { right && alongSide, zoneRight },
        { left && alongSide, zoneLeft },
        { top && alongTop, zoneTop },
        { bottom && alongTop, zoneBottom },
        { right && top, zoneTopRight },
        { left && top, zoneTopLeft },
        { right && bottom, zoneBottomRight },
        { left && bottom, zoneBottomLeft },
        { rect.left <= x && x <= rect.right && rect.top <= y && y <= rect.bottom, zoneInside },
    };
    for (const auto& [isHit, zone] : zones) {
        if (isHit)
            return zone;
    }
    return zoneNone;
}

bool YLPE_RectDragEdit(HitZone zone, POINT point, POINT& last, RECT& rect)
{
    constexpr int least = 5;
    if (zone == zoneNone)
        return false;
    const RECT before = rect;
    if (zone == zoneInside)
        OffsetRect(&rect, point.x - last.x, point.y - last.y);
    if ((zone == zoneLeft || zone == zoneTopLeft || zone == zoneBottomLeft) && point.x < rect.right - least)
        rect.left = point.x;
    if ((zone == zoneRight || zone == zoneTopRight || zone == zoneBottomRight) && rect.left + least < point.x)
        rect.right = point.x;
    if ((zone == zoneTop || zone == zoneTopLeft || zone == zoneTopRight) && point.y < rect.bottom - least)
        rect.top = point.y;
    if ((zone == zoneBottom || zone == zoneBottomLeft || zone == zoneBottomRight)
        && rect.top + least < point.y)
        rect.bottom = point.y;
    last = point;
    return zone == zoneInside || !EqualRect(&before, &rect);
}

void YLPE_PointsDrag(HitZone zone, POINT point, POINT& last, std::span<POINT> points)
{
    if (zone != zoneInside)
        return;
    for (POINT& moved : points)
        moved = { moved.x + point.x - last.x, moved.y + point.y - last.y };
    last = point;
}

int YLPE_AreaHitVertex(const YLPE_AreaEvData& area, POINT point)
{
    auto squared = [](int64_t length) { return length * length; };
    int64_t nearest = std::min<int64_t>(3000, squared(area.lineWidth + 3)); // the reach, in pixels squared
    int found = -1;
    for (int index = 0; index < int(area.points.size()); index++) {
        const int64_t distance
            = squared(area.points[index].x - point.x) + squared(area.points[index].y - point.y);
        if (distance < nearest) {
            nearest = distance;
            found = index;
        }
    }
    return found;
}

bool YLPE_AreaPtInPolygon(const YLPE_AreaEvData& area, POINT point)
{
    const HRGN region = CreatePolygonRgn(area.points.data(), int(area.points.size()), ALTERNATE);
    const bool isInside = PtInRegion(region, point.x, point.y);
    DeleteObject(region);
    return isInside;
}

void DrawClosedShape(HDC dc, const YLPE_AreaEvData& area)
{
    const RECT box = YLPE_AreaRectFromPoints(area);
    if (area.type == YLPE_AreaEvData::ellipse)
        Ellipse(dc, box.left, box.top, box.right, box.bottom);
    else
        Polygon(dc, area.points.data(), int(area.points.size()));
}

namespace {

struct Sketch {
    YLPE_AreaEvData area;
    bool isClosed;
    LessonRect rect;
};

// A window of its own: the displays would paint over lines that were drawn straight onto the screen.
class SketchWindow : public DisplayWindow {
public:
    explicit SketchWindow(const Opening& opening)
        : DisplayWindow(opening)
    {
        closingMessage = 0;
        hidesDialog = writesPosition = false;
    }

private:
    LessonRect& Rect() override { return event->As<Sketch>().rect; }
    COLORREF Key() const { return Complement(event->As<Sketch>().area.color); }

    void Opened() override
    {
        CutToShape(Key());
        BringCockpitBeforeEditor();
    }

    void Paint(HDC dc) override
    {
        const auto& [area, isClosed, rect] = event->As<Sketch>();
        const RECT client = ClientRect();
        const HBRUSH brush = CreateSolidBrush(Key());
        const HPEN pen = CreatePen(PS_SOLID, area.lineWidth, area.color);
        FillRect(dc, &client, brush);
        SaveDC(dc);
        SetViewportOrgEx(dc, -rect.x, -rect.y, nullptr);
        SelectObject(dc, pen);
        SelectObject(dc, GetStockObject(NULL_BRUSH));
        if (area.points.size() == 1) {
            const POINT dot[] = { area.points[0], area.points[0] };
            Polyline(dc, dot, 2);
        } else if (isClosed) {
            DrawClosedShape(dc, area);
            const int radius = area.lineWidth + 4;
            for (const auto [x, y] : area.points)
                Ellipse(dc, x - radius, y - radius, x + radius, y + radius);
        } else {
            Polyline(dc, area.points.data(), int(area.points.size()));
        }
        RestoreDC(dc, -1);
        DeleteObject(pen);
        DeleteObject(brush);
    }
};

}

void YLPE_AreaDrawOutline(YLPE_Event& sketch, const YLPE_AreaEvData& area, bool isClosed)
{
    CloseEventWindow(sketch);
    if (area.points.empty())
        return;
    RECT bounds = YLPE_AreaEvBounds(area);
    InflateRect(&bounds, area.lineWidth + 5, area.lineWidth + 5); // for the handles
    sketch.data = Sketch { area, isClosed, AsLessonRect(bounds) };
    OpenPositionWindow(sketch, plainWindow, DisplayWindow::Procedure<SketchWindow>);
}
