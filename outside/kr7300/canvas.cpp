#include "outside/kr7300/canvas.h"

#include <algorithm>
#include <array>
#include <cairo-ft.h>
#include <cmath>
#include <cstdarg>
#include <cstdio>
#include <numbers>
#include <string>

namespace Mfd {

constexpr double radian = std::numbers::pi / 180;

Point Point::Towards(double degrees, double length) const
{
    return { x + sin(degrees * radian) * length, y - cos(degrees * radian) * length };
}

// Fonts are loaded by their files, so that every machine draws the same pixels. Null for a missing one.
static cairo_font_face_t* FaceOf(Style::Face face)
{
    static const auto faces = [] {
        static FT_Library library;
        FT_Init_FreeType(&library);
        auto load = [](const std::string& name) -> cairo_font_face_t* {
            FT_Face letters;
            if (FT_New_Face(
                    library, ("/usr/share/fonts/truetype/dejavu/" + name + ".ttf").c_str(), 0, &letters))
                return nullptr;
            return cairo_ft_font_face_create_for_ft_face(letters, FT_LOAD_TARGET_LIGHT);
        };
        return std::array { load("DejaVuSans"), load("DejaVuSansCondensed-Bold"), load("DejaVuSansMono") };
    }();
    return faces[face];
}

Canvas::Canvas(cairo_surface_t* pixels, double brightness)
    : brightness(brightness)
{
    Note({ brightness * 100 });
    if (!pixels)
        return;
    pen = cairo_create(pixels);
    cairo_paint(pen);
    cairo_scale(pen, cairo_image_surface_get_width(pixels) / glassWidth,
        cairo_image_surface_get_height(pixels) / glassHeight);
    cairo_set_line_join(pen, CAIRO_LINE_JOIN_ROUND);
    cairo_set_antialias(pen, CAIRO_ANTIALIAS_GOOD);
}

Canvas::~Canvas() { cairo_destroy(pen); }

// Hashes numbers into the fingerprint, in quarters: smaller changes make no new picture.
void Canvas::Note(std::initializer_list<double> numbers)
{
    for (double number : numbers)
        fingerprint = (fingerprint ^ uint64_t(std::llrint(number * 4))) * 0x100000001B3 + 1;
}

void Canvas::Use(Color color)
{
    auto part = [&](int shift) { return (color >> shift & 0xFF) * brightness / 255; };
    cairo_set_source_rgb(pen, part(16), part(8), part(0));
}

void Canvas::Outline(Box box, double rounding)
{
    if (rounding == 0)
        return cairo_rectangle(pen, box.x, box.y, box.width, box.height);
    const double left = box.x + rounding, right = box.x + box.width - rounding;
    const double top = box.y + rounding, bottom = box.y + box.height - rounding;
    for (int quarter = 0;
         Point corner : { Point { right, bottom }, { left, bottom }, { left, top }, { right, top } }) {
        cairo_arc(pen, corner.x, corner.y, rounding, quarter * 90 * radian, (quarter + 1) * 90 * radian);
        quarter++;
    }
    cairo_close_path(pen);
}

void Canvas::Fill(Box box, Color color, double rounding)
{
    Note({ box.x, box.y, box.width, box.height, double(color) });
    if (!pen)
        return;
    Outline(box, rounding);
    Use(color);
    cairo_fill(pen);
}

void Canvas::Frame(Box box, Color color, double rounding)
{
    Note({ box.x, box.y, box.width, box.height });
    if (pen)
        Outline({ box.x + 0.5, box.y + 0.5, box.width - 1, box.height - 1 }, rounding);
    Stroke(color);
}

void Canvas::Arc(Point centre, double radius, double from, double to, Color color, double width)
{
    Note({ centre.x, centre.y, radius, from, to });
    if (pen)
        cairo_arc(pen, centre.x, centre.y, radius, (from - 90) * radian, (to - 90) * radian);
    Stroke(color, width);
}

void Canvas::Line(Point from, Point to, Color color, double width)
{
    MoveTo(from);
    LineTo(to);
    Stroke(color, width);
}

void Canvas::Shape(std::initializer_list<Point> corners, Color color)
{
    for (Point corner : corners)
        LineTo(corner);
    Note({ double(color) });
    if (!pen)
        return;
    cairo_close_path(pen);
    Use(black);
    cairo_set_line_width(pen, 2.5);
    cairo_stroke_preserve(pen);
    Use(color);
    cairo_fill(pen);
}

void Canvas::MoveTo(Point point)
{
    if (pen)
        cairo_new_sub_path(pen);
    LineTo(point);
}

void Canvas::LineTo(Point point)
{
    Note({ point.x, point.y });
    if (pen)
        cairo_line_to(pen, point.x, point.y);
}

void Canvas::Stroke(Color color, double width)
{
    Note({ double(color), width });
    if (!pen)
        return;
    Use(color);
    cairo_set_line_width(pen, width);
    cairo_stroke(pen);
}

void Canvas::Text(Point baseline, std::string_view text, const Style& style)
{
    Note({ baseline.x, baseline.y, double(style.color), style.size });
    char utf8[256], *end = utf8;
    for (uint8_t character : text.substr(0, sizeof utf8 / 2 - 1)) {
        Note({ double(character) });
        if (character >= 0xA0)
            *end++ = char(0xC0 | character >> 6);
        *end++ = character >= 0xA0               ? char(character & 0xBF)
            : character < ' ' || character > '~' ? ' '
                                                 : char(character);
    }
    *end = 0;
    if (!pen)
        return;
    cairo_set_font_face(pen, FaceOf(style.face));
    cairo_set_font_size(pen, style.size);
    cairo_text_extents_t extents = {};
    if (style.anchor != Style::left)
        cairo_text_extents(pen, utf8, &extents);
    cairo_move_to(
        pen, baseline.x - extents.x_advance * (style.anchor == Style::middle ? 0.5 : 1), baseline.y);
    Use(style.color);
    cairo_show_text(pen, utf8);
    cairo_new_path(pen);
}

void Canvas::Print(Point baseline, const Style& style, const char* format, ...)
{
    char text[128];
    va_list arguments;
    va_start(arguments, format);
    vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    Text(baseline, text, style);
}

void Canvas::Place(
    cairo_surface_t* image, uint32_t version, Point origin, Point endOfRows, Point endOfColumns)
{
    Note({ double(version), origin.x, origin.y, endOfRows.x, endOfRows.y, endOfColumns.x, endOfColumns.y });
    const double columns = cairo_image_surface_get_width(image), rows = cairo_image_surface_get_height(image);
    const cairo_matrix_t matrix = { (endOfRows.x - origin.x) / columns, (endOfRows.y - origin.y) / columns,
        (endOfColumns.x - origin.x) / rows, (endOfColumns.y - origin.y) / rows, origin.x, origin.y };
    if (!pen
        || std::abs(matrix.xx * matrix.yy - matrix.xy * matrix.yx) < 1e-4) // a singular matrix breaks the pen
        return;
    cairo_save(pen);
    cairo_transform(pen, &matrix);
    cairo_set_source_surface(pen, image, 0, 0);
    cairo_pattern_set_filter(cairo_get_source(pen), CAIRO_FILTER_NEAREST);
    cairo_paint_with_alpha(pen, brightness);
    cairo_restore(pen);
}

}
