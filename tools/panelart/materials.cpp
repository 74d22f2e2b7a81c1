#include "tools/panelart/materials.h"

#include "kest/components/nav/angles.h"

static void DrawScrew(Canvas& canvas, double x, double y, double slotDegrees)
{
    canvas.Circle(x, y, 5.5, Gray(0.05), Gray(0.25));
    canvas.Circle(x, y, 4.5, Gray(0.38), Gray(0.20));
    double dx = 3.5 * Cos(slotDegrees), dy = 3.5 * Sin(slotDegrees);
    canvas.Line(x - dx, y - dy, x + dx, y + dy, Gray(0.08), 1.4);
}

void DrawUnit(Canvas& canvas, const Box& box)
{
    canvas.Fill(box.Moved(0, 3), 16, Gray(0, 0.45));
    canvas.Fill(box, 15, Gray(0.30), Gray(0.02));
    canvas.Fill(box.Inset(1.5), 14, unitTop, unitBottom);
    DrawScrew(canvas, box.x + 16, box.y + 16, 40);
    DrawScrew(canvas, box.Right() - 16, box.y + 16, 110);
    DrawScrew(canvas, box.x + 16, box.Bottom() - 16, 75);
    DrawScrew(canvas, box.Right() - 16, box.Bottom() - 16, 15);
}

void DrawGlass(Canvas& canvas, const Box& box)
{
    canvas.Fill(box.Inset(-7), 8, Gray(0.015), Gray(0.22));
    canvas.Fill(box.Inset(-5.5), 7, Gray(0.035));
    canvas.Fill(box, 0, Gray(0));
}

void DrawCap(Canvas& canvas, const Box& box, double radius, bool pressed, double shade)
{
    auto shaded = [&](Color color) {
        return Color { color.red * shade, color.green * shade, color.blue * shade };
    };
    canvas.Fill(box, radius, Gray(0.02));
    Box cap = box.Inset(pressed ? 2.0 : 1.5);
    if (pressed) {
        canvas.Fill(cap, radius - 1, shaded(keyBottom), shaded(keyTop));
        canvas.Fill({ cap.x, cap.y, cap.w, 4 }, radius - 2, Gray(0, 0.35), Gray(0, 0));
        return;
    }
    canvas.Fill(cap, radius - 1, shaded(keyTop), shaded(keyBottom));
    canvas.Line(cap.x + radius, cap.y + 0.7, cap.Right() - radius, cap.y + 0.7, Gray(1, 0.28), 1);
}

void DrawRecess(Canvas& canvas, const Box& box, double radius, Color inside)
{
    canvas.Fill(box, radius, Gray(0.01), Gray(0.34));
    canvas.Fill(box.Inset(1.5), radius - 1, inside);
}
