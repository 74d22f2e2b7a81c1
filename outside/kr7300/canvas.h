// What the pages draw on: 560 x 420 units at any real size. Without pixels it only takes a fingerprint of the
// picture, which tells cheaply whether there is anything new to draw.
#pragma once

#include <cairo.h>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <span>
#include <string_view>

namespace Mfd {

constexpr double glassWidth = 560, glassHeight = 420;

struct Point {
    double x, y;

    Point operator+(Point other) const { return { x + other.x, y + other.y }; }
    Point Towards(double degrees, double length) const; // clockwise from up
};

struct Box {
    double x, y, width, height;
};

enum Color : uint32_t {
    black = 0x000000,
    faint = 0x262C33,
    slate = 0x161B21,
    grey = 0x8A939C,
    white = 0xFFFFFF,
    cyan = 0x3CD6F0,
    magenta = 0xFF4DF0,
    amber = 0xFFB62E,
    green = 0x2FCB55,
    red = 0xFF3B30,
    blue = 0x4F8DFF,
};

struct Style {
    enum Face { plain, bold, fixed };
    enum Anchor { left, middle, right };

    Color color = white;
    double size = 13;
    Anchor anchor = left;
    Face face = plain;
};

struct ImageCloser {
    void operator()(cairo_surface_t* image) const { cairo_surface_destroy(image); }
};
using Image = std::unique_ptr<cairo_surface_t, ImageCloser>;

class Canvas {
public:
    Canvas(cairo_surface_t* pixels, double brightness); // null for the fingerprint alone
    Canvas(const Canvas&) = delete;
    ~Canvas();

    void Fill(Box box, Color color, double rounding = 0);
    void Frame(Box box, Color color, double rounding = 0);
    void Arc(Point centre, double radius, double from, double to, Color color, double width = 1);
    void Line(Point from, Point to, Color color, double width = 1);
    void Shape(std::initializer_list<Point> corners, Color color); // filled, with a black rim

    // Strokes of many pieces.
    void MoveTo(Point point);
    void LineTo(Point point);
    void Stroke(Color color, double width = 1);

    void Text(Point baseline, std::string_view text, const Style& style);
    [[gnu::format(printf, 4, 5)]] void Print(Point baseline, const Style& style, const char* format, ...);

    // An image between three of its corners. Its version stands for its pixels in the fingerprint.
    void Place(cairo_surface_t* image, uint32_t version, Point origin, Point endOfRows, Point endOfColumns);

    uint64_t Fingerprint() const { return fingerprint; }

private:
    void Note(std::initializer_list<double> numbers);
    void Use(Color color);
    void Outline(Box box, double rounding);

    cairo_t* pen = nullptr;
    double brightness;
    uint64_t fingerprint = 0;
};

}
