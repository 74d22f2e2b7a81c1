// Triangles and lines on their way into the list.
#include <algorithm>
#include <cmath>

#include "platform/gl/glcontext.h"

using namespace Layer;

static RunState PlainState(const GlContext& gl)
{
    if (!gl.blends)
        return { .viewport = gl.viewport };
    return { gl.viewport, Shading::Plain, true, gl.sourceFactor, gl.destinationFactor };
}

// A line is a narrow rectangle; a smooth one fades over a pixel to either side of its middle.
static void AddLine(GlContext& gl)
{
    const ListVertex &from = gl.corners[0], &to = gl.corners[1];
    const float pixelX = 2.0f / gl.viewport.width, pixelY = 2.0f / gl.viewport.height;
    const float dx = (to.x - from.x) / pixelX, dy = (to.y - from.y) / pixelY;
    const float length = std::sqrt(dx * dx + dy * dy);
    if (!(length > 0) || !std::isfinite(length))
        return;

    const bool isSmooth = gl.smoothsLines && gl.blends;
    const float halfWidth = isSmooth ? 1 : 0.5f, overshoot = isSmooth ? 0.4f : 0; // closes the corners
    auto corner = [&](const ListVertex& end, float along, float side) {
        return ListVertex {
            .x = end.x + (dx * along * overshoot - dy * side * halfWidth) / length * pixelX,
            .y = end.y + (dy * along * overshoot + dx * side * halfWidth) / length * pixelY,
            .s = isSmooth ? side : 0,
            .color = end.color,
        };
    };
    const ListVertex a = corner(from, -1, -1), b = corner(from, -1, 1), c = corner(to, 1, -1),
                     d = corner(to, 1, 1);
    gl.list.Add(PlainState(gl), nullptr, { a, b, c, b, d, c });
}

// A linear filter sees two texels. Where a pixel covers more, strokes of small lettering would fall between
// the pixels, so four samples are taken: this far, in texels, to either side.
static float SpreadFor(float texelsPerPixel)
{
    constexpr float unnoticed = 1.5f, widest = 0.6f;
    if (!(texelsPerPixel > unnoticed))
        return 0;
    return std::min(std::sqrt((texelsPerPixel * texelsPerPixel - 2) / 12), widest);
}

static bool SpreadSamples(
    std::array<ListVertex, 3>& corners, const Viewport& viewport, const TextureTexels& texels)
{
    const auto& [a, b, c] = corners;
    const float x1 = (b.x - a.x) * viewport.width / 2, y1 = (b.y - a.y) * viewport.height / 2;
    const float x2 = (c.x - a.x) * viewport.width / 2, y2 = (c.y - a.y) * viewport.height / 2;
    const float area = std::abs(x1 * y2 - x2 * y1);
    auto spread = [&](float rise1, float rise2, int side) {
        const float alongX = rise1 * y2 - rise2 * y1, alongY = rise2 * x1 - rise1 * x2;
        return SpreadFor(std::sqrt(alongX * alongX + alongY * alongY) * side / area) / side;
    };
    const float spreadS = spread(b.s - a.s, c.s - a.s, texels.width);
    const float spreadT = spread(b.t - a.t, c.t - a.t, texels.height);
    for (ListVertex& corner : corners) {
        corner.spreadS = spreadS;
        corner.spreadT = spreadT;
    }
    return spreadS > 0 || spreadT > 0;
}

static void AddTriangle(GlContext& gl)
{
    auto& [a, b, c] = gl.corners;
    if (!std::isfinite(a.x + a.y + b.x + b.y + c.x + c.y))
        return;
    RunState state = PlainState(gl);
    const Texture& texture = *gl.bound;
    if (!gl.isTextured || !texture.IsComplete()) {
        for (ListVertex& corner : gl.corners)
            corner.s = corner.t = 0;
        gl.list.Add(state, nullptr, { a, b, c });
        return;
    }

    if (gl.environment == GL_REPLACE) {
        for (ListVertex& corner : gl.corners)
            corner.color |= texture.texels->hasAlpha ? 0xFFFFFFFF : 0x00FFFFFF;
    }
    const bool isShrunk = gl.blends && texture.sampling.minify == GL_LINEAR
        && SpreadSamples(gl.corners, gl.viewport, *texture.texels);
    state.shading = isShrunk ? Shading::Shrunk : Shading::Textured;
    state.sampling = texture.sampling;
    gl.list.Add(state, texture.texels, { a, b, c });
}

void glClear(GLbitfield buffers)
{
    if (currentGl && buffers & GL_COLOR_BUFFER_BIT)
        currentGl->list.Clear();
}

void glBegin(GLenum primitive)
{
    if (!currentGl)
        return;
    currentGl->cornersNeeded = primitive == GL_TRIANGLES ? 3 : primitive == GL_LINES ? 2 : 0;
    currentGl->cornersGiven = 0;
}

void glEnd()
{
    if (currentGl)
        currentGl->cornersNeeded = 0;
}

static uint32_t ByteOf(float share)
{
    return share >= 1 ? 255 : share > 0 ? uint32_t(share * 255 + 0.5f) : 0;
}

void glColor4f(GLfloat red, GLfloat green, GLfloat blue, GLfloat alpha)
{
    if (currentGl)
        currentGl->next.color = ByteOf(alpha) << 24 | ByteOf(red) << 16 | ByteOf(green) << 8 | ByteOf(blue);
}

void glColor3f(GLfloat red, GLfloat green, GLfloat blue) { glColor4f(red, green, blue, 1); }

void glTexCoord2f(GLfloat s, GLfloat t)
{
    if (!currentGl)
        return;
    currentGl->next.s = s;
    currentGl->next.t = t;
}

void glVertex2f(GLfloat x, GLfloat y)
{
    if (!currentGl || !currentGl->cornersNeeded)
        return;
    GlContext& gl = *currentGl;
    const Stretch both = gl.projection.After(gl.modelView);
    ListVertex& corner = gl.corners[gl.cornersGiven++] = gl.next;
    corner.x = x * both.scaleX + both.shiftX;
    corner.y = y * both.scaleY + both.shiftY;
    if (gl.cornersGiven < gl.cornersNeeded)
        return;
    gl.cornersGiven = 0;
    if (gl.viewport.width == 0 || gl.viewport.height == 0)
        return;
    if (gl.cornersNeeded == 2)
        AddLine(gl);
    else
        AddTriangle(gl);
}

void glFlush() { } // nothing is drawn before the swap
