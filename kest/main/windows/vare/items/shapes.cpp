#include "kest/main/windows/vare/items/shapes.h"

#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/paint.h"

#include <cmath>

void RescaleEllipse(VARE_ELLIPSE& ellipse, const VARE_PANEL& panel)
{
    ellipse.rect.Rescale(panel.scaleX, panel.scaleX); // it keeps its proportions
}

void RescalePolygon(VARE_POLYGON& polygon, const VARE_PANEL& panel)
{
    polygon.centre.Rescale(panel.scaleX, panel.scaleY);
    for (size_t i = 0; i < polygon.points.size(); i++)
        polygon.points[i] = Scale(polygon.designPoints[i], panel.scaleX, panel.scaleY);
}

// The outline of an ellipse is never dashed when it is wide.
static HPEN EllipsePen(const VARE_SHAPESTATE& state, COLORREF color)
{
    return CreatePen(state.penStyle, std::max(state.penWidth, 1), color);
}

// The dashes of a polygon's outline grow with its width.
static HPEN PolygonPen(const VARE_SHAPESTATE& state, COLORREF color)
{
    LOGBRUSH ink { BS_SOLID, color, 0 };
    return ExtCreatePen(
        DWORD(state.penStyle) | PS_GEOMETRIC, DWORD(std::max(state.penWidth, 1)), &ink, 0, nullptr);
}

// The pen and the filling of a state, in the context for as long as this lives.
class ShapeTools {
public:
    ShapeTools(const VARE_SHAPESTATE& state, const VARE_PANEL& panel, HDC dc, decltype(EllipsePen)* makePen)
        : dc(dc)
        , saved(SaveDC(dc))
        , color(Dimmed(state.penColor, panel))
    {
        pen = makePen(state, color);
        if (state.fillColor != notFilled)
            brush = CreateSolidBrush(Dimmed(state.fillColor, panel));
        SelectObject(dc, pen);
        SelectObject(dc, brush ? brush : GetStockObject(NULL_BRUSH));
        SetBkMode(dc, TRANSPARENT);
    }
    ~ShapeTools()
    {
        RestoreDC(dc, saved);
        DeleteObject(pen);
        if (brush)
            DeleteObject(brush);
    }
    ShapeTools(const ShapeTools&) = delete;

    // From now on shapes are filled like their outline.
    void FillWithPenColor()
    {
        HBRUSH filling = CreateSolidBrush(color);
        SelectObject(dc, filling);
        if (brush)
            DeleteObject(brush);
        brush = filling;
    }

private:
    HDC dc;
    int saved;
    COLORREF color;
    HPEN pen;
    HBRUSH brush = nullptr;
};

template <typename Shape> static const VARE_SHAPESTATE* LookOf(const Shape& shape)
{
    if (shape.states.empty())
        return nullptr;
    bool isThere = shape.state >= 0 && shape.state < int(shape.states.size());
    return &shape.states[isThere ? shape.state : 0];
}

void DrawEllipse(const VARE_ELLIPSE& ellipse, const VARE_PANEL& panel, HDC dc)
{
    const VARE_SHAPESTATE* look = LookOf(ellipse);
    if (!look)
        return;
    ShapeTools tools(*look, panel, dc, EllipsePen);
    const RECT& rect = ellipse.rect.current;
    Ellipse(dc, rect.left, rect.top, rect.right, rect.bottom);
}

void IBISrotatePoint(POINT* point, double angle)
{
    constexpr double radiansPerDegree = 0.01745329252;
    if (angle < 0)
        angle += 360;
    else if (angle >= 360)
        angle -= 360;
    if (angle == 0)
        return;
    double sine = std::sin(angle * radiansPerDegree), cosine = std::cos(angle * radiansPerDegree);
    *point = { ToInt32(point->x * cosine + point->y * sine), ToInt32(point->y * cosine - point->x * sine) };
}

void IBISpointsBounds(const POINT* points, int count, RECT* bounds)
{
    constexpr int farAway = 99999;
    *bounds = { farAway, farAway, -farAway, -farAway };
    for (int i = 0; i < count; i++) {
        const POINT& point = points[i];
        *bounds = { std::min(bounds->left, point.x), std::min(bounds->top, point.y),
            std::max(bounds->right, point.x), std::max(bounds->bottom, point.y) };
    }
}

static std::vector<POINT> RotatedPoints(const VARE_POLYGON& polygon)
{
    std::vector<POINT> points = polygon.points;
    const POINT& centre = polygon.centre.current;
    for (POINT& point : points) {
        POINT arm { point.x - centre.x, point.y - centre.y };
        IBISrotatePoint(&arm, polygon.angle);
        point = { centre.x + arm.x, centre.y + arm.y };
    }
    return points;
}

void DrawPolygon(const VARE_POLYGON& polygon, const VARE_PANEL& panel, HDC dc)
{
    const VARE_SHAPESTATE* look = LookOf(polygon);
    if (!look || polygon.points.size() < 2)
        return;
    std::vector<POINT> points = RotatedPoints(polygon);
    int count = int(points.size());
    ShapeTools tools(*look, panel, dc, PolygonPen);
    if (polygon.isClosed) {
        Polygon(dc, points.data(), count);
        return;
    }
    Polyline(dc, points.data(), count);
    if (count <= 3)
        return;
    tools.FillWithPenColor();
    if (polygon.hasArrowAtStart)
        Polygon(dc, &points[0], 3);
    if (polygon.hasArrowAtEnd)
        Polygon(dc, &points[count - 4], 3); // panel files list this head's points before the last one
}

template <typename Shape> static int Margin(const Shape& shape)
{
    constexpr int sharpestCorner = 5; // how far it reaches out, in widths of the pen
    const VARE_SHAPESTATE* look = LookOf(shape);
    return look ? look->penWidth * sharpestCorner + 1 : 0;
}

static RECT AreaOf(const VARE_ELLIPSE& ellipse)
{
    RECT area = ellipse.rect.current;
    InflateRect(&area, Margin(ellipse), Margin(ellipse));
    return area;
}

static RECT AreaOf(const VARE_POLYGON& polygon)
{
    std::vector<POINT> points = RotatedPoints(polygon);
    RECT area;
    IBISpointsBounds(points.data(), int(points.size()), &area);
    InflateRect(&area, Margin(polygon) + 1, Margin(polygon) + 1);
    return area;
}

template <typename Shape> static void Change(Shape& shape, const VARE_PANEL& panel, const auto& change)
{
    InvalidateArea(panel, AreaOf(shape));
    change();
    InvalidateArea(panel, AreaOf(shape));
}

template <typename Shape> static bool HasState(const Shape& shape, int state)
{
    return state >= 0 && state < int(shape.states.size());
}

VARE_ELLIPSE* IBISdrawEllipse(VARE_PANEL* panel, VARE_ELLIPSE* ellipse, int state)
{
    Change(*ellipse, *panel, [&] { ellipse->state = state; });
    return ellipse;
}

int IBISdrawPolygon(VARE_PANEL* panel, VARE_POLYGON* polygon, int state)
{
    Change(*polygon, *panel,
        [&] { polygon->state = !panel->isVisible || HasState(*polygon, state) ? state : 0; });
    return panel->isVisible;
}

template <typename Shape>
static Shape* FindShape(std::vector<Shape> VARE_PANEL::*shapes, Text panel, Text name, int* index)
{
    int found = FindItemIndex(shapes, panelSystem.root, panel, name);
    if (index && found >= 0)
        *index = found;
    return FindItem(shapes, panelSystem.root, panel, found).item;
}

VARE_ELLIPSE* IBISfindEllipse(Text panel, Text ellipse, int* index)
{
    return FindShape(&VARE_PANEL::ellipses, panel, ellipse, index);
}

VARE_POLYGON* IBISfindPolygon(Text panel, Text polygon, int* index)
{
    return FindShape(&VARE_PANEL::polygons, panel, polygon, index);
}

VARE_POLYGON* IBISfindPolygonSorted(VARE_PANEL* start, Text panelName, Text name)
{
    VARE_PANEL* panel = IBISfindPanel(start, panelName);
    if (!panel)
        return nullptr;
    auto found = std::ranges::lower_bound(panel->polygons, name, ComesBefore, &VARE_POLYGON::name);
    return found != panel->polygons.end() && SameIgnoringCase(found->name, name) ? &*found : nullptr;
}

void IBISsetEllipseState(VARE_PANEL* start, Text panel, int index, int state)
{
    FoundItem ellipse = FindItem(&VARE_PANEL::ellipses, start, panel, index);
    if (ellipse && HasState(*ellipse.item, state))
        IBISdrawEllipse(ellipse.panel, ellipse.item, state);
}

void IBISsetEllipseStateByName(VARE_PANEL* start, Text panel, Text name, int state, bool force)
{
    FoundItem ellipse = FindItem(&VARE_PANEL::ellipses, start, panel, name);
    if (ellipse && HasState(*ellipse.item, state) && (force || state != ellipse->state))
        IBISdrawEllipse(ellipse.panel, ellipse.item, state);
}

void IBISsetPolygonState(VARE_PANEL* start, Text panel, int index, int state, bool force)
{
    FoundItem polygon = FindItem(&VARE_PANEL::polygons, start, panel, index);
    if (polygon && HasState(*polygon.item, state) && (force || state != polygon->state))
        IBISdrawPolygon(polygon.panel, polygon.item, state);
}

void IBISsetPolygonStateByName(
    VARE_PANEL* start, Text panelName, Text name, int state, bool force, double angle)
{
    VARE_POLYGON* polygon = IBISfindPolygonSorted(start, panelName, name);
    if (!polygon || (state == polygon->state && !force))
        return;
    VARE_PANEL* panel = IBISfindPanel(start, panelName);
    Change(*polygon, *panel, [&] { polygon->angle = angle; });
    IBISdrawPolygon(panel, polygon, state);
}
