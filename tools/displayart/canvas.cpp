#include "tools/displayart/canvas.h"

#include <stdexcept>

Pen::Pen(cairo_surface_t* surface, const cairo_matrix_t& toTexels)
    : cairo(cairo_create(surface), cairo_destroy)
{
    cairo_set_matrix(cairo.get(), &toTexels);
    cairo_set_line_join(cairo.get(), CAIRO_LINE_JOIN_ROUND);
}

void Pen::Trace(const Path& path)
{
    for (const Path::Figure& figure : path.figures) {
        cairo_new_sub_path(cairo.get());
        for (const auto [x, y] : figure.points)
            cairo_line_to(cairo.get(), x, y);
        if (figure.isClosed)
            cairo_close_path(cairo.get());
    }
}

void Pen::Use(Color color)
{
    cairo_set_source_rgba(cairo.get(), color.GetRed(), color.GetGreen(), color.GetBlue(), color.GetAlpha());
}

void Pen::Fill(const Path& path, Color color)
{
    Use(color);
    Trace(path);
    cairo_fill(cairo.get());
}

void Pen::Fill(const Path& path, Color bottom, Color top)
{
    const Edges bounds = path.Bounds();
    cairo_pattern_t* shades = cairo_pattern_create_linear(0, bounds.bottom, 0, bounds.top);
    for (const auto& [place, color] : { std::pair(0, bottom), std::pair(1, top) }) {
        cairo_pattern_add_color_stop_rgba(
            shades, place, color.GetRed(), color.GetGreen(), color.GetBlue(), color.GetAlpha());
    }
    cairo_set_source(cairo.get(), shades);
    cairo_pattern_destroy(shades);
    Trace(path);
    cairo_fill(cairo.get());
}

void Pen::Stroke(const Path& path, double width, Color color)
{
    Use(color);
    Trace(path);
    cairo_set_line_width(cairo.get(), width);
    cairo_stroke(cairo.get());
}

void Pen::FillWithRim(const Path& path, double rim, Color color)
{
    Stroke(path, 2 * rim, Grey(0, 0.6f));
    Fill(path, color);
}

void Pen::KeepWithin(const Path& path)
{
    Trace(path);
    cairo_clip(cairo.get());
}

Canvas::Canvas(const TextureImage& image)
    : image(image)
    , surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, side, side), cairo_surface_destroy)
{
}

Pen Canvas::InTexels() { return { surface.get(), { .xx = 1, .yy = 1 } }; }

Pen Canvas::InTexels(const Cell& cell) { return On(cell, { 0, cell.Width(), 0, cell.Height() }); }

Pen Canvas::On(const Sprite& sprite, Top top)
{
    const Edges& texels = sprite.texture;
    return On(Cell(*sprite.image, texels.left, texels.right, texels.bottom, texels.top), sprite.screen, top);
}

Pen Canvas::On(const Cell& cell, const Edges& screen, Top top)
{
    if (cell.image != &image)
        throw std::logic_error(
            std::string(image.name) + " was given a cell of " + std::string(cell.image->name));
    cellsUsed.push_back(cell);

    // From the unit square into the cell.
    const double width = cell.Width(), height = cell.Height();
    cairo_matrix_t matrix = { .xx = width, .yy = height, .x0 = cell.left, .y0 = cell.bottom };
    if (top == Top::AtLastColumn)
        matrix = { .yx = -height, .xy = width, .x0 = cell.left, .y0 = cell.top };
    else if (top == Top::AtFirstColumn)
        matrix = { .yx = height, .xy = -width, .x0 = cell.right, .y0 = cell.bottom };
    cairo_matrix_scale(&matrix, 1.0 / screen.Width(), 1.0 / screen.Height());
    cairo_matrix_translate(&matrix, -screen.left, -screen.bottom);
    return { surface.get(), matrix };
}

uint32_t Canvas::At(int row, int column) const
{
    cairo_surface_flush(surface.get());
    return reinterpret_cast<const uint32_t*>(
        cairo_image_surface_get_data(surface.get()))[row * side + column];
}

void Canvas::SavePng(const std::string& path) const
{
    constexpr int zoom = 4;
    const std::shared_ptr<cairo_surface_t> sheet(
        cairo_image_surface_create(CAIRO_FORMAT_RGB24, side * zoom, side * zoom), cairo_surface_destroy);
    const cairo_matrix_t upright = { .xx = zoom, .yy = -zoom, .y0 = side * zoom };
    Pen pen(sheet.get(), upright);
    pen.Fill(Box(0, side, 0, side), Color(0.2f, 0.25f, 0.35f));

    const std::shared_ptr<cairo_t> copier(cairo_create(sheet.get()), cairo_destroy);
    cairo_set_matrix(copier.get(), &upright);
    cairo_set_source_surface(copier.get(), surface.get(), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(copier.get()), CAIRO_FILTER_NEAREST);
    cairo_paint(copier.get());

    for (const Edges& cell : cellsUsed)
        pen.Stroke(Box(cell.left, cell.right, cell.bottom, cell.top), 1.0 / zoom, Color::Magenta);
    if (cairo_surface_write_to_png(sheet.get(), path.c_str()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error("can't write " + path);
}
