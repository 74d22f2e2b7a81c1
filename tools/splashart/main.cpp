// splashart FILE: one of the cockpit's display units, in level flight. Below its horizon a light strip
// takes the progress, at the place that bootscreen.dat gives.
#include "tools/panelart/materials.h"

#include <cmath>
#include <cstdio>

constexpr Box picture { 0, 0, 560, 320 }, glass { 32, 30, 496, 260 }, view { 32, 30, 496, 196 };
static const double middleX = view.MiddleX(), horizon = view.MiddleY();
constexpr Color marking = Gray(0.92);

static void DrawAttitude(Canvas& canvas)
{
    canvas.Fill({ view.x, view.y, view.w, view.h / 2 }, 0, { 0.05, 0.13, 0.24 }, { 0.16, 0.32, 0.48 });
    canvas.Fill({ view.x, horizon, view.w, view.h / 2 }, 0, { 0.27, 0.20, 0.13 }, { 0.12, 0.09, 0.06 });
    canvas.Line(view.x, horizon, view.Right(), horizon, marking, 1.5);
    for (int step = -4; step <= 4; step++) {
        const double y = horizon - step * 18, half = step % 2 ? 16 : 34;
        if (step)
            canvas.Line(middleX - half, y, middleX + half, y, marking.Faded(0.6), 1);
        if (step && step % 2 == 0) {
            const std::string degrees = std::to_string(5 * std::abs(step));
            canvas.Text(degrees, middleX - half - 12, y, 10, marking.Faded(0.6));
            canvas.Text(degrees, middleX + half + 12, y, 10, marking.Faded(0.6));
        }
    }
    for (double side : { -1.0, 1.0 }) { // the aircraft
        canvas.Line(middleX + side * 62, horizon, middleX + side * 26, horizon, amber, 4);
        canvas.Line(middleX + side * 26, horizon - 1, middleX + side * 26, horizon + 9, amber, 4);
    }
    canvas.Fill({ middleX - 3, horizon - 3, 6, 6 }, 0, amber);
}

// A scale that passes behind its value.
static void DrawTape(Canvas& canvas, const Box& box, int value, int spacing)
{
    canvas.Fill(box, 0, Gray(0, 0.45));
    for (int step = -3; step <= 3; step++) {
        const double y = horizon - step * 28;
        canvas.Line(box.MiddleX() + 22, y, box.MiddleX() + 28, y, marking.Faded(0.6), 1);
        canvas.Text(std::to_string(value + step * spacing), box.MiddleX(), y, 11, marking.Faded(0.7));
    }
    const Box window { box.x + 2, horizon - 12, box.w - 4, 24 };
    canvas.Fill(window, 2, Gray(0));
    canvas.Frame(window, 2, marking.Faded(0.8));
    canvas.Text(std::to_string(value), window.MiddleX(), horizon, 15, marking);
}

int main(int count, char** arguments)
{
    if (count != 2) {
        fprintf(stderr, "usage: splashart FILE\n");
        return 2;
    }
    Canvas canvas(int(picture.w), int(picture.h), 1);
    canvas.Fill(picture, 0, plate);
    DrawUnit(canvas, picture.Inset(6));
    DrawGlass(canvas, glass);
    canvas.Fill({ view.x, view.y + view.h, view.w, glass.h - view.h }, 0, Gray(1));
    DrawAttitude(canvas);
    DrawTape(canvas, { view.x + 18, view.y, 62, view.h }, 120, 10);
    DrawTape(canvas, { view.Right() - 80, view.y, 62, view.h }, 4500, 100);
    canvas.Save(picture, arguments[1]);
    return 0;
}
