#include "kest/display/draw/context.h"

#include <cmath>

#include "kest/display/draw/device.h"
#include "kest/display/draw/text.h"

static const TextureImage* currentTexture = nullptr;

void GraphicsContext::Init(GraphicsContext* newParent)
{
    *this = GraphicsContext();
    parent = newParent;
}

void GraphicsContext::InitFonts()
{
    GetBoldFont().Bind();
    GetRegularFont().Bind();
}

void GraphicsContext::ResetTransform()
{
    matrices.current.SetIdentity();
    if (parent)
        return;
    Translate(0, GetScreenHeight());
    Scale(1, -1);
}

void GraphicsContext::SetTexture(const TextureImage* image)
{
    if (image)
        currentTexture = image;
}

void GraphicsContext::SetClipRect(float minY, float minX, float maxY, float maxX)
{
    if (minY <= maxY && minX <= maxX)
        clip = { minY, minX, maxY, maxX, true };
    else
        clip.enabled = false;
}

void GraphicsContext::EnableClip() { clip.enabled = true; } // SetClipRect stores only valid boxes

// Leaves the texture coordinates as they are.
void GraphicsContext::Place(Vertex& vertex, float x, float y) const
{
    const Vector3 point = TransformPoint({ x, y, 1 });
    vertex.x = point.x;
    vertex.y = point.y;
}

void GraphicsContext::DrawTriangle(float x0, float y0, float x1, float y1, float x2, float y2)
{
    Place(last[0], x0, y0);
    Place(last[1], x1, y1);
    Place(last[2], x2, y2);
    FinishTriangle();
}

void GraphicsContext::StripVertex(float x, float y)
{
    last[0] = last[1];
    FanVertex(x, y);
}

void GraphicsContext::FanVertex(float x, float y)
{
    last[1] = last[2];
    Place(last[2], x, y);
    FinishTriangle();
}

void GraphicsContext::FillRect(const Edges& area)
{
    DrawTriangle(area.left, area.top, area.left, area.bottom, area.right, area.top);
    StripVertex(area.right, area.bottom);
}

void GraphicsContext::DrawTexturedTriangle(float x0, float y0, float x1, float y1, float x2, float y2,
    float u0, float v0, float u1, float v1, float u2, float v2)
{
    last = { { { .u = u0, .v = v0 }, { .u = u1, .v = v1 }, { .u = u2, .v = v2 } } };
    Place(last[0], x0, y0);
    Place(last[1], x1, y1);
    Place(last[2], x2, y2);
    FinishTexturedTriangle();
}

void GraphicsContext::TexturedStripVertex(float x, float y, float u, float v)
{
    TexturedStripVertexUv(x, y, last[1].u, last[1].v, last[2].u, last[2].v, u, v);
}

void GraphicsContext::TexturedStripVertexUv(
    float x, float y, float u0, float v0, float u1, float v1, float u2, float v2)
{
    last[0] = { last[1].x, last[1].y, u0, v0 };
    last[1] = { last[2].x, last[2].y, u1, v1 };
    last[2] = { .u = u2, .v = v2 };
    Place(last[2], x, y);
    FinishTexturedTriangle();
}

void GraphicsContext::DrawTexturedRect(const Rect& texture, const Rect& screen)
{
    const float right = screen.x + screen.width, top = screen.y + screen.height;
    const float lastColumn = texture.x + texture.width, lastRow = texture.y + texture.height;
    DrawTexturedTriangle(screen.x, screen.y, screen.x, top, right, screen.y, texture.x, texture.y, texture.x,
        lastRow, lastColumn, texture.y);
    TexturedStripVertex(right, top, lastColumn, lastRow);
}

void GraphicsContext::DrawLine(float x0, float y0, float x1, float y1)
{
    Place(last[1], x0, y0);
    LineTo(x1, y1);
}

void GraphicsContext::LineTo(float x, float y)
{
    last[0] = last[1];
    Place(last[1], x, y);
    Vertex from = last[0], to = last[1];
    if (!clip.enabled || ClipLine(from, to, clip))
        EmitLine(from, to);
}

void GraphicsContext::FinishTriangle()
{
    if (!clip.enabled)
        return EmitTriangle(last[0], last[1], last[2]);
    const clipping::Polygon rest = ClipTriangle(last, clip);
    for (int i = 2; i < rest.count; i++)
        EmitTriangle(rest.corners[0], rest.corners[i - 1], rest.corners[i]);
}

void GraphicsContext::FinishTexturedTriangle()
{
    if (!clip.enabled)
        return EmitTexturedTriangle(last[0], last[1], last[2]);
    const clipping::Polygon rest = ClipTriangle(last, clip);
    for (int i = 2; i < rest.count; i++)
        EmitTexturedTriangle(rest.corners[0], rest.corners[i - 1], rest.corners[i]);
}

void GraphicsContext::EmitTriangle(const Vertex& a, const Vertex& b, const Vertex& c)
{
    if (parent)
        parent->DrawTriangle(a.x, a.y, b.x, b.y, c.x, c.y);
    else
        DisplayDevice::Instance().DrawTriangle(a.x, a.y, b.x, b.y, c.x, c.y, color);
}

void GraphicsContext::EmitTexturedTriangle(const Vertex& a, const Vertex& b, const Vertex& c)
{
    if (parent)
        return parent->DrawTexturedTriangle(a.x, a.y, b.x, b.y, c.x, c.y, a.u, a.v, b.u, b.v, c.u, c.v);
    DisplayDevice::Instance().DrawTexturedTriangle(
        a.x, a.y, b.x, b.y, c.x, c.y, a.u, a.v, b.u, b.v, c.u, c.v, color, currentTexture);
}

// A wide line is a bundle of thin ones, half a unit apart.
void GraphicsContext::EmitLine(const Vertex& from, const Vertex& to)
{
    if (parent)
        return parent->DrawLine(from.x, from.y, to.x, to.y);
    DisplayDevice& device = DisplayDevice::Instance();
    device.DrawLine(from.x, from.y, to.x, to.y, color);
    if (lineWidth <= 1)
        return;
    const float direction = std::atan2(from.y - to.y, from.x - to.x);
    const float stepX = 0.5f * std::sin(direction), stepY = -0.5f * std::cos(direction);
    for (int i = 1; i < lineWidth; i++) {
        const float x = stepX * i, y = stepY * i;
        device.DrawLine(from.x + x, from.y + y, to.x + x, to.y + y, color);
        device.DrawLine(from.x - x, from.y - y, to.x - x, to.y - y, color);
    }
}
