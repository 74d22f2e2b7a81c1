// A texture while it is drawn: in texels, v upwards, transparent at first.
#pragma once

#include <cairo/cairo.h>
#include <memory>
#include <string>

#include "kest/display/draw/cells.h"
#include "tools/displayart/lettering.h"

// Where the top of a picture lies in its cell. A turned picture is not mirrored.
enum class Top { AtLastRow, AtLastColumn, AtFirstColumn };

class Pen {
public:
    Pen(cairo_surface_t* surface, const cairo_matrix_t& toTexels);

    void Fill(const Path& path, Color color = Color::White);
    void Fill(const Path& path, Color bottom, Color top);
    void Stroke(const Path& path, double width, Color color = Color::White);
    // With a dark rim, which keeps the shape legible on sky and ground alike.
    void FillWithRim(const Path& path, double rim, Color color = Color::White);
    void KeepWithin(const Path& path);

private:
    void Trace(const Path& path);
    void Use(Color color);

    std::shared_ptr<cairo_t> cairo;
};

class Canvas {
public:
    static constexpr int side = TextureImage::side;

    explicit Canvas(const TextureImage& image);

    Pen InTexels();
    Pen InTexels(const Cell& cell); // from its first column and row
    // In the units of the screen: what is round there is drawn round, however the cell is stretched.
    Pen On(const Cell& cell, const Edges& screen, Top top = Top::AtLastRow);
    Pen On(const Sprite& sprite, Top top = Top::AtLastRow);

    uint32_t At(int row, int column) const; // 0xAARRGGBB, premultiplied by alpha
    void SavePng(const std::string& path) const; // enlarged, with the cells outlined

    const TextureImage& image;

private:
    std::shared_ptr<cairo_surface_t> surface;
    std::vector<Edges> cellsUsed;
};

constexpr Color Grey(float level, float alpha = 1) { return { level, level, level, alpha }; }
constexpr Edges Centred(float width, float height)
{
    return { -width / 2, width / 2, -height / 2, height / 2 };
}
