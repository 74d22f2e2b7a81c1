#include "kest/display/instruments/shapes.h"

#include <algorithm>
#include <cmath>
#include <cstdarg>
#include <cstdio>

void FillFan(GraphicsContext& context, std::initializer_list<Corner> corners)
{
    const Corner* c = corners.begin();
    context.DrawTriangle(c[0].x, c[0].y, c[1].x, c[1].y, c[2].x, c[2].y);
    for (c += 3; c != corners.end(); c++)
        context.FanVertex(c->x, c->y);
}

void DrawPath(GraphicsContext& context, std::initializer_list<Corner> corners)
{
    const Corner* c = corners.begin();
    context.DrawLine(c[0].x, c[0].y, c[1].x, c[1].y);
    for (c += 2; c != corners.end(); c++)
        context.LineTo(c->x, c->y);
}

void DrawOutline(GraphicsContext& context, std::initializer_list<Corner> corners)
{
    DrawPath(context, corners);
    context.LineTo(corners.begin()->x, corners.begin()->y);
}

void DrawFailureCross(GraphicsContext& context, const Edges& area)
{
    context.SetColor(Color::Red);
    context.SetLineWidth(3);
    context.DrawLine(area.left, area.bottom, area.right, area.top);
    context.DrawLine(area.left, area.top, area.right, area.bottom);
    context.SetLineWidth(1);
}

void DrawTurned(
    GraphicsContext& context, const TextureImage* image, const Turned& texels, const Edges& screen)
{
    context.SetTexture(image);
    context.DrawTexturedTriangle(screen.left, screen.top, screen.right, screen.top, screen.left,
        screen.bottom, texels.topColumn, texels.leftRow, texels.topColumn, texels.rightRow,
        texels.bottomColumn, texels.leftRow);
    context.TexturedStripVertex(screen.right, screen.bottom, texels.bottomColumn, texels.rightRow);
}

void DrawOn(GraphicsContext& context, const Sector& sector, const SectorPlace& place)
{
    context.SetTexture(sector.image);
    context.DrawTexturedTriangle(place.startOuter.x, place.startOuter.y, place.startInner.x,
        place.startInner.y, place.endOuter.x, place.endOuter.y, sector.startOuter.u, sector.startOuter.v,
        sector.startInner.u, sector.startInner.v, sector.endOuter.u, sector.endOuter.v);
    context.TexturedStripVertex(place.endInner.x, place.endInner.y, sector.endInner.u, sector.endInner.v);
}

template <typename Point> static Point Between(Point first, Point second, float fraction)
{
    auto [x0, y0] = first;
    auto [x1, y1] = second;
    return { std::lerp(x0, x1, fraction), std::lerp(y0, y1, fraction) };
}

template <typename Corners> static Corners Cut(const Corners& whole, float from, float to)
{
    Corners part = whole;
    part.startOuter = Between(whole.startOuter, whole.endOuter, from);
    part.startInner = Between(whole.startInner, whole.endInner, from);
    part.endOuter = Between(whole.startOuter, whole.endOuter, to);
    part.endInner = Between(whole.startInner, whole.endInner, to);
    return part;
}

Sector PartOf(const Sector& sector, float from, float to) { return Cut(sector, from, to); }

SectorPlace PartOf(const SectorPlace& place, float from, float to) { return Cut(place, from, to); }

ClipScope ClipTo(GraphicsContext& context, const Edges& area)
{
    Vector3 a = context.TransformPoint({ area.left, area.bottom, 1 });
    Vector3 b = context.TransformPoint({ area.right, area.top, 1 });
    return { context, std::min(a.y, b.y), std::min(a.x, b.x), std::max(a.y, b.y), std::max(a.x, b.x) };
}

ClipScope ClipToScreen(GraphicsContext& context, const Edges& area)
{
    float height = GraphicsContext::GetScreenHeight();
    return { context, height - area.top, area.left, height - area.bottom, area.right };
}

TextRenderer TextOn(GraphicsContext& context, float size, int align)
{
    TextRenderer text(context, GetRegularFont());
    text.GetFont().SetSize(size);
    text.SetAlign(align);
    return text;
}

ShortText::ShortText(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    vsnprintf(characters, sizeof characters, format, arguments);
    va_end(arguments);
}
