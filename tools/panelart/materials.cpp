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
