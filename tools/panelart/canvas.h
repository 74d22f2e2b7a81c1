// Drawing in design units, at whatever scale the picture is wanted.
#pragma once

#include <array>
#include <cairo/cairo.h>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

struct Box {
    double x, y, w, h;

    double Right() const { return x + w; }
    double Bottom() const { return y + h; }
    double MiddleX() const { return x + w / 2; }
    double MiddleY() const { return y + h / 2; }
    Box Inset(double by) const { return { x + by, y + by, w - 2 * by, h - 2 * by }; }
    Box Moved(double dx, double dy) const { return { x + dx, y + dy, w, h }; }
};

struct Color {
    double red, green, blue, alpha = 1;

    Color Faded(double to) const { return { red, green, blue, alpha * to }; }
};

constexpr Color Gray(double level, double alpha = 1) { return { level, level, level, alpha }; }

class Canvas {
public:
    Canvas(int width, int height, double scale);

    void Fill(const Box& box, double radius, Color color);
    void Fill(const Box& box, double radius, Color top, Color bottom);
    void Frame(const Box& box, double radius, Color color, double width = 1);
    void Circle(double x, double y, double radius, Color color);
    void Circle(double x, double y, double radius, Color top, Color bottom);
    void Arc(
        double x, double y, double radius, double fromDegrees, double toDegrees, Color color, double width);
    void Line(double x1, double y1, double x2, double y2, Color color, double width = 1);
    void Triangle(
        double x, double y, double size, double degrees, Color color); // pointing right at 0 degrees
    void Polygon(std::initializer_list<std::array<double, 2>> corners, Color color);
    // Centred on the point; height is the font's size.
    void Text(const std::string& text, double x, double y, double height, Color color);
    void TextFrom(const std::string& text, double left, double y, double height, Color color);

    double TextWidth(const std::string& text, double height);

    // While `draw` runs, the point is the origin, and everything is turned clockwise about it.
    void Turned(double x, double y, double degrees, const std::function<void()>& draw);

    int Width() const { return width; } // in pixels
    int Height() const { return height; }
    std::vector<uint8_t> Rgb() const; // three bytes a pixel, from the top left
    // Part of the picture as the bytes of a 24-bit BMP file.
    std::string Bitmap(const Box& part) const;
    void Save(const Box& part, const std::string& path) const;
    Canvas Copy() const;

private:
    void Trace(const Box& box, double radius);

    int width, height;
    double scale;
    std::shared_ptr<cairo_surface_t> surface;
    std::shared_ptr<cairo_t> pen;
};

void WriteFile(const std::string& path, const std::string& bytes); // throws when it can't
