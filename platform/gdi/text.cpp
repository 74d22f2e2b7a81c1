// Texts on the surface, and their measures.
#include <algorithm>
#include <cmath>
#include <string_view>
#include <winbase.h>

#include "platform/base/codepage.h"
#include "platform/gdi/scan.h"
#include "platform/gdi/typeface.h"
#include "platform/print/job.h"

namespace Layer {

static std::shared_ptr<Typeface> TypefaceOf(HDC dc)
{
    LockedContext context(dc);
    return context ? context->state.font->typeface : nullptr;
}

// Smooth letters belong on windows only: programs combine bitmaps by masks and by colour keys, which would
// leave specks of half-covered pixels.
static bool IsSmooth(const Context& context)
{
    if (context.surface->bitsPerPixel != 32)
        return false;
    switch (context.state.font->description.lfQuality) {
    case NONANTIALIASED_QUALITY:
        return false;
    case ANTIALIASED_QUALITY:
        return true;
    }
    return !context.IsMemory();
}

static void PaintSmooth(Canvas& canvas, const Glyph& glyph, POINT at, uint32_t color)
{
    int left = at.x + glyph.left, top = at.y + glyph.top;
    for (const pixman_box32_t& box : canvas.BoxesFrom(top)) {
        if (box.y1 >= top + glyph.height)
            break;
        int firstX = std::max(left, box.x1), endX = std::min(left + glyph.width, box.x2);
        int firstY = std::max(top, box.y1), endY = std::min(top + glyph.height, box.y2);
        if (firstX >= endX || firstY >= endY)
            continue;
        for (int y = firstY; y < endY; y++) {
            const uint8_t* coverage = &glyph.coverage[size_t((y - top) * glyph.width)] - left;
            uint32_t* pixels = canvas->surface->Row32(y);
            for (int x = firstX; x < endX; x++) {
                if (coverage[x] == 255)
                    pixels[x] = color;
                else if (coverage[x])
                    pixels[x] = Mix(pixels[x], color, coverage[x]);
            }
        }
        canvas.Touch(firstX, firstY, endX, endY);
    }
}

// The letters' own widths, or the caller's.
class Spacing {
public:
    Spacing(const Typeface& typeface, const INT* widths)
        : typeface(typeface)
        , widths(widths)
    {
    }
    int Of(std::string_view text, size_t index) const
    {
        return widths ? widths[index] : typeface.Advance(text[index]);
    }
    int Width(std::string_view text) const
    {
        int width = 0;
        for (size_t i = 0; i < text.size(); i++)
            width += Of(text, i);
        return width;
    }

private:
    const Typeface& typeface;
    const INT* widths;
};

// A line of text with its baseline's start, in surface coordinates.
struct TextLine {
    Typeface& typeface;
    std::string_view text;
    Spacing spacing;
    double x, y;

    // Along the text, and down from its baseline.
    POINT At(int along, int below) const
    {
        if (!typeface.IsTurned())
            return { LONG(x) + along, LONG(y) + below };
        return { LONG(std::lround(x + along * typeface.Cosine() + below * typeface.Sine())),
            LONG(std::lround(y - along * typeface.Sine() + below * typeface.Cosine())) };
    }
};

// A bar along the text: its background, a line below or through it.
static void PaintBar(Canvas& canvas, const TextLine& line, int top, int bottom, const Ink& ink)
{
    int width = line.spacing.Width(line.text);
    POINT corner = line.At(0, top), end = line.At(width, bottom);
    if (!line.typeface.IsTurned())
        return canvas.Paint(RECT { corner.x, corner.y, end.x, end.y }, ink);
    Outline& outline = EmptyOutline();
    for (POINT point : { corner, line.At(width, top), end, line.At(0, bottom) })
        outline.AddPixel(point);
    outline.Close();
    auto extents = canvas.Extents();
    canvas.Paint(outline.Scan(ALTERNATE, extents.y1, extents.y2), ink);
}

// A printer draws the letters itself, as finely as it can.
static void PrintLetters(Canvas& canvas, const TextLine& line, const Ink& ink)
{
    const Typeface& typeface = line.typeface;
    const pixman_box32_t clip = canvas.Extents();
    PrintedText text
        = { ToUtf8(line.text), {}, typeface.File(), double(typeface.Em()), typeface.WidthFactor(),
              typeface.Cosine(), typeface.Sine(), ink.value, { clip.x1, clip.y1, clip.x2, clip.y2 } };
    int along = 0;
    for (size_t i = 0; i < line.text.size(); i++) {
        text.places.push_back(line.At(along, 0));
        along += line.spacing.Of(line.text, i);
    }
    canvas->job->Write(std::move(text));
}

static void PaintLetters(Canvas& canvas, const TextLine& line, const Ink& ink)
{
    static thread_local std::vector<Run> memory;
    std::vector<Run>& runs = memory;
    runs.clear();
    bool isSmooth = IsSmooth(*canvas);
    int along = 0;
    for (size_t i = 0; i < line.text.size(); i++) {
        const Glyph& glyph = line.typeface.At(line.text[i], isSmooth);
        POINT at = line.At(along, 0);
        if (isSmooth)
            PaintSmooth(canvas, glyph, at, ink.value);
        for (const Run& run : glyph.runs)
            runs.push_back({ run.y + at.y, run.left + at.x, run.right + at.x });
        along += line.spacing.Of(line.text, i);
    }
    canvas.Paint(runs, ink);
}

static void PaintText(Canvas& canvas, POINT at, std::string_view text, const INT* widths)
{
    const ContextState& state = canvas->state;
    Typeface& typeface = *state.font->typeface;
    const TEXTMETRICA& metrics = typeface.Metrics();
    TextLine line = { typeface, text, Spacing(typeface, widths), double(at.x), double(at.y) };
    double along = 0, below = metrics.tmAscent;
    if ((state.textAlign & TA_CENTER) == TA_CENTER)
        along = -line.spacing.Width(text) / 2;
    else if (state.textAlign & TA_RIGHT)
        along = -line.spacing.Width(text);
    if ((state.textAlign & TA_BASELINE) == TA_BASELINE)
        below = 0;
    else if (state.textAlign & TA_BOTTOM)
        below = -metrics.tmDescent;
    double x = along * typeface.Cosine() + below * typeface.Sine();
    double y = below * typeface.Cosine() - along * typeface.Sine();
    line.x += x;
    line.y += y;

    if (state.backMode == OPAQUE)
        PaintBar(canvas, line, -metrics.tmAscent, metrics.tmDescent, canvas.InkOf(state.backColor));
    Ink ink = canvas.InkOf(state.textColor);
    if (canvas->job)
        PrintLetters(canvas, line, ink);
    else
        PaintLetters(canvas, line, ink);
    int thickness = std::max(1, metrics.tmHeight / 16);
    if (metrics.tmUnderlined)
        PaintBar(canvas, line, 1, 1 + thickness, ink);
    if (metrics.tmStruckOut)
        PaintBar(canvas, line, -metrics.tmAscent / 3, -metrics.tmAscent / 3 + thickness, ink);
}

}

using namespace Layer;

BOOL TextOutA(HDC dc, int x, int y, LPCSTR text, int length)
{
    return ExtTextOutA(dc, x, y, 0, nullptr, text, UINT(length), nullptr);
}

BOOL ExtTextOutA(
    HDC dc, int x, int y, UINT options, const RECT* rect, LPCSTR text, UINT length, const INT* widths)
{
    Canvas canvas(dc);
    if (!canvas)
        return FALSE;
    std::optional<Region> drawable; // as it was
    if (rect) {
        RECT box = canvas->At(rect->left, rect->top, rect->right, rect->bottom);
        if (options & ETO_OPAQUE)
            canvas.Paint(box, canvas.InkOf(canvas->state.backColor));
        if (options & ETO_CLIPPED) {
            drawable = canvas->drawable;
            canvas->drawable.Intersect(Region(box));
        }
    }
    if (text && length)
        PaintText(canvas, canvas->At(x, y), { text, length }, widths);
    if (drawable)
        canvas->drawable = *drawable;
    return TRUE;
}

BOOL GetTextMetricsA(HDC dc, TEXTMETRICA* metrics)
{
    auto typeface = TypefaceOf(dc);
    if (typeface)
        *metrics = typeface->Metrics();
    return typeface != nullptr;
}

BOOL GetTextExtentPoint32A(HDC dc, LPCSTR text, int length, SIZE* size)
{
    return GetTextExtentExPointA(dc, text, length, 0, nullptr, nullptr, size);
}

// Also says how many letters fit the extent, and where each one ends.
BOOL GetTextExtentExPointA(HDC dc, LPCSTR text, int length, int maxExtent, INT* fit, INT* widths, SIZE* size)
{
    auto typeface = TypefaceOf(dc);
    if (!typeface || length < 0)
        return FALSE;
    int width = 0, fitting = 0;
    for (int i = 0; i < length; i++) {
        width += typeface->Advance(text[i]);
        if (width <= maxExtent)
            fitting = i + 1;
        if (widths)
            widths[i] = width;
    }
    if (fit)
        *fit = fitting;
    *size = { width, typeface->Metrics().tmHeight };
    return TRUE;
}
