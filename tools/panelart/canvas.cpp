#include "tools/panelart/canvas.h"

#include "platform/base/codepage.h"

#include <algorithm>
#include <cairo/cairo-ft.h>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <fstream>
#include <stdexcept>
#include <vector>

static constexpr double pi = 3.14159265358979;

// One face for all lettering, loaded by path so that every machine draws the same pixels.
static cairo_font_face_t* LetteringFace()
{
    static cairo_font_face_t* face = [] {
        FT_Library library;
        FT_Face letters;
        FT_Init_FreeType(&library);
        for (const std::string folder : { "liberation2", "liberation" }) { // the latter since Debian 13
            const std::string path = "/usr/share/fonts/truetype/" + folder + "/LiberationSans-Bold.ttf";
            if (FT_New_Face(library, path.c_str(), 0, &letters) == 0)
                return cairo_ft_font_face_create_for_ft_face(letters, 0);
        }
        throw std::runtime_error("the lettering's font is missing: install fonts-liberation2");
    }();
    return face;
}

static void Use(cairo_t* pen, Color color)
{
    cairo_set_source_rgba(pen, color.red, color.green, color.blue, color.alpha);
}

static void Shade(cairo_t* pen, double top, double bottom, Color first, Color last)
{
    cairo_pattern_t* pattern = cairo_pattern_create_linear(0, top, 0, bottom);
    cairo_pattern_add_color_stop_rgba(pattern, 0, first.red, first.green, first.blue, first.alpha);
    cairo_pattern_add_color_stop_rgba(pattern, 1, last.red, last.green, last.blue, last.alpha);
    cairo_set_source(pen, pattern);
    cairo_pattern_destroy(pattern);
}

Canvas::Canvas(int width, int height, double scale)
    : width(int(std::lround(width * scale)))
    , height(int(std::lround(height * scale)))
    , scale(scale)
    , surface(
          cairo_image_surface_create(CAIRO_FORMAT_RGB24, this->width, this->height), cairo_surface_destroy)
    , pen(cairo_create(surface.get()), cairo_destroy)
{
    cairo_scale(pen.get(), scale, scale);
    cairo_set_font_face(pen.get(), LetteringFace());
}

Canvas Canvas::Copy() const
{
    Canvas copy(int(std::lround(width / scale)), int(std::lround(height / scale)), scale);
    cairo_t* target = copy.pen.get();
    cairo_save(target);
    cairo_identity_matrix(target);
    cairo_set_source_surface(target, surface.get(), 0, 0);
    cairo_paint(target);
    cairo_restore(target);
    return copy;
}

void Canvas::Trace(const Box& box, double radius)
{
    cairo_t* p = pen.get();
    cairo_new_path(p);
    if (radius <= 0) {
        cairo_rectangle(p, box.x, box.y, box.w, box.h);
        return;
    }
    cairo_arc(p, box.Right() - radius, box.y + radius, radius, -pi / 2, 0);
    cairo_arc(p, box.Right() - radius, box.Bottom() - radius, radius, 0, pi / 2);
    cairo_arc(p, box.x + radius, box.Bottom() - radius, radius, pi / 2, pi);
    cairo_arc(p, box.x + radius, box.y + radius, radius, pi, 3 * pi / 2);
    cairo_close_path(p);
}

void Canvas::Fill(const Box& box, double radius, Color color) { Fill(box, radius, color, color); }

void Canvas::Fill(const Box& box, double radius, Color top, Color bottom)
{
    Trace(box, radius);
    Shade(pen.get(), box.y, box.Bottom(), top, bottom);
    cairo_fill(pen.get());
}

void Canvas::Frame(const Box& box, double radius, Color color, double lineWidth)
{
    Trace(box.Inset(lineWidth / 2), radius);
    Use(pen.get(), color);
    cairo_set_line_width(pen.get(), lineWidth);
    cairo_stroke(pen.get());
}

void Canvas::Circle(double x, double y, double radius, Color color) { Circle(x, y, radius, color, color); }

void Canvas::Circle(double x, double y, double radius, Color top, Color bottom)
{
    cairo_new_path(pen.get());
    cairo_arc(pen.get(), x, y, radius, 0, 2 * pi);
    Shade(pen.get(), y - radius, y + radius, top, bottom);
    cairo_fill(pen.get());
}

void Canvas::Arc(double x, double y, double radius, double from, double to, Color color, double lineWidth)
{
    cairo_new_path(pen.get());
    cairo_arc(pen.get(), x, y, radius, from * pi / 180, to * pi / 180);
    Use(pen.get(), color);
    cairo_set_line_width(pen.get(), lineWidth);
    cairo_stroke(pen.get());
}

void Canvas::Line(double x1, double y1, double x2, double y2, Color color, double lineWidth)
{
    cairo_new_path(pen.get());
    cairo_move_to(pen.get(), x1, y1);
    cairo_line_to(pen.get(), x2, y2);
    Use(pen.get(), color);
    cairo_set_line_width(pen.get(), lineWidth);
    cairo_stroke(pen.get());
}

void Canvas::Triangle(double x, double y, double size, double degrees, Color color)
{
    cairo_new_path(pen.get());
    for (double corner : { 0.0, 120.0, 240.0 }) {
        double angle = (degrees + corner) * pi / 180;
        cairo_line_to(pen.get(), x + size * std::cos(angle), y + size * std::sin(angle));
    }
    Use(pen.get(), color);
    cairo_fill(pen.get());
}

void Canvas::Polygon(std::initializer_list<std::array<double, 2>> corners, Color color)
{
    cairo_new_path(pen.get());
    for (auto [x, y] : corners)
        cairo_line_to(pen.get(), x, y);
    Use(pen.get(), color);
    cairo_fill(pen.get());
}

void Canvas::Turned(double x, double y, double degrees, const std::function<void()>& draw)
{
    cairo_save(pen.get());
    cairo_translate(pen.get(), x, y);
    cairo_rotate(pen.get(), degrees * pi / 180);
    draw();
    cairo_restore(pen.get());
}

// A label from a file is UTF-8, one from the sources is in the program's code page.
static std::string ToDrawn(const std::string& text)
{
    return Layer::IsUtf8(text) ? text : Layer::ToUtf8(text);
}

void Canvas::Text(const std::string& text, double x, double y, double height, Color color)
{
    cairo_t* p = pen.get();
    cairo_set_font_size(p, height);
    cairo_text_extents_t extents, capital;
    const std::string utf8 = ToDrawn(text);
    cairo_text_extents(p, utf8.c_str(), &extents);
    cairo_text_extents(p, "H", &capital);
    // Whole pixels keep the stems sharp.
    double left = std::round((x - extents.width / 2 - extents.x_bearing) * scale) / scale;
    double base = std::round((y + capital.height / 2) * scale) / scale;
    Use(p, color);
    cairo_move_to(p, left, base);
    cairo_show_text(p, utf8.c_str());
}

void Canvas::TextFrom(const std::string& text, double left, double y, double height, Color color)
{
    Text(text, left + TextWidth(text, height) / 2, y, height, color);
}

double Canvas::TextWidth(const std::string& text, double height)
{
    cairo_text_extents_t extents;
    cairo_set_font_size(pen.get(), height);
    cairo_text_extents(pen.get(), ToDrawn(text).c_str(), &extents);
    return extents.width;
}

std::vector<uint8_t> Canvas::Rgb() const
{
    cairo_surface_flush(surface.get());
    const uint8_t* from = cairo_image_surface_get_data(surface.get()); // its rows have no gaps
    std::vector<uint8_t> rgb(size_t(width) * height * 3);
    for (size_t at = 0; at < rgb.size(); at += 3, from += 4)
        std::reverse_copy(from, from + 3, &rgb[at]);
    return rgb;
}

static void Put(std::vector<uint8_t>& bytes, uint32_t value, int size)
{
    for (int i = 0; i < size; i++)
        bytes.push_back(uint8_t(value >> (8 * i)));
}

std::string Canvas::Bitmap(const Box& part) const
{
    cairo_surface_flush(surface.get());
    int left = int(std::lround(part.x * scale)), top = int(std::lround(part.y * scale));
    // What ends at the panel's edge may be rounded beyond it.
    left = std::clamp(left, 0, width - 1);
    top = std::clamp(top, 0, height - 1);
    int columns = std::min(int(std::lround(part.w * scale)), width - left);
    int rows = std::min(int(std::lround(part.h * scale)), height - top);

    constexpr uint32_t infoHeader = 40, headers = 14 + infoHeader; // a BMP file's
    uint32_t rowBytes = uint32_t(columns * 3 + 3) & ~3u, imageBytes = rowBytes * uint32_t(rows);
    std::vector<uint8_t> bytes;
    bytes.reserve(headers + imageBytes);
    bytes = { 'B', 'M' };
    Put(bytes, headers + imageBytes, 4);
    Put(bytes, 0, 4);
    Put(bytes, headers, 4); // where the rows begin
    Put(bytes, infoHeader, 4);
    Put(bytes, uint32_t(columns), 4);
    Put(bytes, uint32_t(rows), 4);
    Put(bytes, 1, 2); // plane
    Put(bytes, 24, 2); // bits a pixel
    Put(bytes, 0, 4); // no compression
    Put(bytes, imageBytes, 4);
    bytes.resize(headers);

    const uint8_t* pixels = cairo_image_surface_get_data(surface.get());
    int stride = cairo_image_surface_get_stride(surface.get());
    for (int row = rows - 1; row >= 0; row--) {
        const uint8_t* from = pixels + (top + row) * stride + left * 4;
        for (int column = 0; column < columns; column++, from += 4)
            bytes.insert(bytes.end(), from, from + 3);
        bytes.resize(headers + size_t(rows - row) * rowBytes);
    }
    return { bytes.begin(), bytes.end() };
}

void Canvas::Save(const Box& part, const std::string& path) const { WriteFile(path, Bitmap(part)); }

void WriteFile(const std::string& path, const std::string& bytes)
{
    std::ofstream file(path, std::ios::binary);
    if (!(file << bytes).flush())
        throw std::runtime_error("cannot write " + path);
}
