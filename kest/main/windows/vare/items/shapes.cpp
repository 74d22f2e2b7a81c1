#include "kest/main/windows/vare/items/shapes.h"

#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/paint.h"

#include <cmath>
#include <numbers>

void RescaleEllipse(VARE_ELLIPSE& ellipse, const VARE_PANEL& panel)
{
    ellipse.rect.Rescale(panel.scaleX, panel.scaleY);
}

void RescalePolygon(VARE_POLYGON& polygon, const VARE_PANEL& panel)
{
    polygon.centre.Rescale(panel.scaleX, panel.scaleY);
    for (size_t i = 0; i < polygon.points.size(); i++)
        polygon.points[i] = Scale(polygon.designPoints[i], panel.scaleX, panel.scaleY);
}

// The pen and the filling of a state, in the context for as long as this lives.
class ShapeTools {
public:
    ShapeTools(const VARE_SHAPESTATE& state, const VARE_PANEL& panel, HDC dc)
        : dc(dc)
        , saved(SaveDC(dc))
        , color(Dimmed(state.penColor, panel))
    {
        LOGBRUSH ink { BS_SOLID, color, 0 };
        pen = ExtCreatePen(
            DWORD(state.penStyle) | PS_GEOMETRIC, DWORD(std::max(state.penWidth, 1)), &ink, 0, nullptr);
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
    ShapeTools tools(*look, panel, dc);
    const RECT& rect = ellipse.rect.current;
    Ellipse(dc, rect.left, rect.top, rect.right, rect.bottom);
}

static std::vector<POINT> RotatedPoints(const VARE_POLYGON& polygon)
{
    std::vector<POINT> points = polygon.points;
    if (polygon.angle == 0)
        return points;
    double angle = polygon.angle * std::numbers::pi / 180, sine = std::sin(angle), cosine = std::cos(angle);
    const POINT& centre = polygon.centre.current;
    for (POINT& point : points) {
        double x = point.x - centre.x, y = point.y - centre.y;
        point = { centre.x + ToInt32(std::round(x * cosine + y * sine)),
            centre.y + ToInt32(std::round(y * cosine - x * sine)) };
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
    ShapeTools tools(*look, panel, dc);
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
        Polygon(dc, &points[count - 4], 3);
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
    RECT area {};
    for (const POINT& point : RotatedPoints(polygon))
        Include(area, point);
    InflateRect(&area, Margin(polygon), Margin(polygon));
    return area;
}

template <typename Shape> static void Change(Shape& shape, const VARE_PANEL& panel, const auto& change)
{
    InvalidateArea(panel, AreaOf(shape));
    change();
    InvalidateArea(panel, AreaOf(shape));
}

void IBISsetEllipseStateByName(VARE_PANEL* start, Text panel, Text name, int state, bool force)
{
    FoundItem ellipse = FindItem(&VARE_PANEL::ellipses, start, panel, name);
    if (!ellipse || state < 0 || state >= int(ellipse->states.size()) || (state == ellipse->state && !force))
        return;
    Change(*ellipse.item, *ellipse.panel, [&] { ellipse->state = state; });
}

void IBISsetPolygonStateByName(VARE_PANEL* start, Text panel, Text name, int state, bool force, double angle)
{
    FoundItem polygon = FindItem(&VARE_PANEL::polygons, start, panel, name);
    if (!polygon || (state == polygon->state && angle == polygon->angle && !force))
        return;
    Change(*polygon.item, *polygon.panel, [&] {
        polygon->state = state;
        polygon->angle = angle;
    });
}
