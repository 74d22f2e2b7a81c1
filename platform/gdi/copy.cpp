#include "platform/gdi/copy.h"

#include <algorithm>
#include <cstdlib>

#include "platform/gdi/converter.h"
#include "platform/gdi/scale.h"

namespace Layer {

// One source pixel for each target pixel.
static void CopyPlain(
    Canvas& canvas, Area to, const CopySource& source, int sourceX, int sourceY, int operation)
{
    const Pixels& pixels = source.pixels;
    Surface& target = *canvas->surface;
    auto extents = canvas.Extents();
    int skipX = std::max({ 0, -sourceX, extents.x1 - to.x }),
        skipY = std::max({ 0, -sourceY, extents.y1 - to.y });
    int right = std::min({ to.width, pixels.width - sourceX, extents.x2 - to.x });
    int bottom = std::min({ to.height, pixels.height - sourceY, extents.y2 - to.y });
    if (skipX >= right || skipY >= bottom)
        return;
    Converter converter(source, target, &*canvas);
    Ink brush = UsesPattern(operation) ? canvas.InkOf(*canvas->state.brush) : Ink();
    std::vector<uint32_t> buffer;
    // Within one surface no row may be overwritten before it is read.
    bool isSame = pixels.bits == target.bits;
    bool isUpwards = isSame && sourceY < to.y;
    for (int i = skipY; i < bottom; i++) {
        int row = isUpwards ? bottom - 1 - (i - skipY) : i;
        const uint32_t* values = converter.Row(sourceX + skipX, sourceY + row, right - skipX, buffer);
        if (isSame && sourceY == to.y && values != buffer.data()) {
            buffer.assign(values, values + right - skipX);
            values = buffer.data();
        }
        canvas.PaintValues(to.y + row, to.x + skipX, to.x + right, values, operation, brush);
    }
}

// Each target pixel takes the source pixel that falls on it.
static void CopyPicked(
    Canvas& canvas, const CopySource& source, const Axis& columns, const Axis& rows, int operation)
{
    Converter converter(source, *canvas->surface, &*canvas);
    Ink brush = UsesPattern(operation) ? canvas.InkOf(*canvas->state.brush) : Ink();
    auto [left, right] = columns.SourceRange();
    std::vector<uint32_t> buffer, row(columns.parts.size());
    int lastRow = -1, y = rows.first;
    for (Axis::Part part : rows.parts) {
        if (part.from != lastRow) {
            const uint32_t* values = converter.Row(left, part.from, right - left, buffer);
            for (size_t i = 0; i < row.size(); i++)
                row[i] = values[columns.parts[i].from - left];
            lastRow = part.from;
        }
        canvas.PaintValues(y++, columns.first, columns.first + int(row.size()), row.data(), operation, brush);
    }
}

// Target pixels are made of several source pixels: of their colours, not of table indexes.
static void CopyMixed(
    Canvas& canvas, const CopySource& source, const Axis& columns, const Axis& rows, int operation)
{
    auto [left, right] = columns.SourceRange();
    auto [top, bottom] = rows.SourceRange();
    Picture colors(right - left, bottom - top, left, top);
    Converter converter(source, colors, &*canvas);
    for (int y = top; y < bottom; y++)
        converter.Read(left, y, right - left, colors.Row32(y - top));
    Picture scaled(int(columns.parts.size()), int(rows.parts.size()));
    int mode = canvas->state.stretchMode;
    // Mixing neighbours leaves out no source pixel as long as each target pixel stands for less than two.
    if (mode == HALFTONE && std::abs(columns.scale) < 2 && std::abs(rows.scale) < 2)
        Interpolate(colors, columns, rows, scaled);
    else
        Shrink(colors, columns, rows, mode, scaled);
    Area to = { columns.first, rows.first, scaled.width, scaled.height };
    CopyPlain(canvas, to, { scaled, source.backColor }, 0, 0, operation);
}

void CopyPixels(Canvas& canvas, const Area& to, const CopySource& source, const Area& from, int operation)
{
    if (!to.width || !to.height || !from.width || !from.height)
        return;
    if (to.width > 0 && to.height > 0 && to.width == from.width && to.height == from.height)
        return CopyPlain(canvas, to, source, from.x, from.y, operation);
    auto extents = canvas.Extents();
    Axis columns(to.x, to.width, from.x, from.width, source.pixels.width, extents.x1, extents.x2);
    Axis rows(to.y, to.height, from.y, from.height, source.pixels.height, extents.y1, extents.y2);
    if (columns.parts.empty() || rows.parts.empty())
        return;
    int mode = canvas->state.stretchMode;
    bool grows = std::abs(to.width) >= std::abs(from.width) && std::abs(to.height) >= std::abs(from.height);
    if (mode == COLORONCOLOR || (grows && mode != HALFTONE))
        CopyPicked(canvas, source, columns, rows, operation);
    else
        CopyMixed(canvas, source, columns, rows, operation);
}

}
