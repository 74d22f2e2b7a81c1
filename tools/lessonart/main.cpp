// lessonart FOLDER: the sixteen pictures of the pointers, and the runways of Livermore.
#include "tools/panelart/canvas.h"

#include <cmath>
#include <cstdio>

constexpr int side = 65;

// Whether a point lies in the arrow, in pixels from its middle.
static bool IsInArrow(double along, double across, double inset)
{
    constexpr double tip = 30; // that of "ptrnw" must lie at tipInPicture of events/keys/playback.cpp
    constexpr double neck = 4, tail = -27, shaft = 7, slope = 0.75;
    const bool isInHead = along >= neck + inset && std::abs(across) <= (tip - along) * slope - inset * 1.25;
    return isInHead || (along >= tail + inset && along < neck + inset && std::abs(across) <= shaft - inset);
}

// Without anti-aliasing: a window is cut to whatever isn't white, so a soft edge would leave a pale seam.
static void DrawPointer(const std::string& stem, double degrees)
{
    const Box whole { 0, 0, side, side };
    Canvas arrow(side, side, 1), shape(side, side, 1);
    arrow.Fill(whole, 0, Gray(1));
    shape.Fill(whole, 0, Gray(0));
    const double east = std::sin(degrees * M_PI / 180), south = -std::cos(degrees * M_PI / 180);
    for (double y = 0; y < side; y++) {
        for (double x = 0; x < side; x++) {
            const double dx = x - side / 2, dy = y - side / 2;
            const double along = dx * east + dy * south, across = dy * east - dx * south;
            if (!IsInArrow(along, across, 0))
                continue;
            arrow.Fill({ x, y, 1, 1 }, 0, IsInArrow(along, across, 2) ? Color { 1, 0.85, 0.1 } : Gray(0.08));
            shape.Fill({ x, y, 1, 1 }, 0, Gray(1));
        }
    }
    arrow.Save(whole, stem + "1.bmp");
    shape.Save(whole, stem + "2.bmp");
}

static void DrawRunway(Canvas& canvas, const Box& box, const char* west, const char* east, const char* size)
{
    canvas.Fill(box, 0, Gray(0.25));
    for (double x = box.x + 8; x + 18 < box.Right(); x += 20)
        canvas.Line(x, box.MiddleY(), x + 10, box.MiddleY(), Gray(0.95), 1);
    canvas.Text(west, box.x - 22, box.MiddleY(), 15, Gray(0.1));
    canvas.Text(east, box.Right() + 22, box.MiddleY(), 15, Gray(0.1));
    canvas.Text(size, box.MiddleX(), box.Bottom() + 12, 12, Gray(0.25));
}

static void DrawRunways(const std::string& file)
{
    const Box whole { 0, 0, 520, 230 };
    Canvas canvas(int(whole.w), int(whole.h), 1);
    canvas.Fill(whole, 0, { 0.86, 0.91, 0.82 });
    canvas.TextFrom("KLVK  Livermore Municipal", 16, 22, 17, Gray(0.1));
    canvas.TextFrom("Elevation 400 ft", 16, 44, 12, Gray(0.25));
    DrawRunway(canvas, { 60, 95, 400, 16 }, "07L", "25R", "5253 x 100 ft");
    DrawRunway(canvas, { 60, 155, 206, 12 }, "07R", "25L", "2699 x 75 ft");
    canvas.Text("ILS 25R  ILVK  110.50", 425, 205, 13, { 0.5, 0, 0.4 });
    canvas.Triangle(490, 24, 10, -90, Gray(0.1));
    canvas.Text("N", 490, 44, 13, Gray(0.1));
    canvas.Save(whole, file);
}

int main(int count, char** arguments)
{
    if (count != 2) {
        fprintf(stderr, "usage: lessonart FOLDER\n");
        return 2;
    }
    const std::string folder = arguments[1];
    double degrees = 0;
    for (const char* direction : { "n", "ne", "e", "se", "s", "sw", "w", "nw" }) {
        DrawPointer(folder + "/ptr" + direction, degrees); // named as in lessons/events/show/pointer.cpp
        degrees += 45;
    }
    DrawRunways(folder + "/runways.bmp");
    return 0;
}
