// splashart FILE: a runway at dusk, as seen on the approach, with a white strip for the progress below.
#include <cstdio>

#include "tools/panelart/canvas.h"

constexpr Box picture { 0, 0, 560, 320 };
constexpr double horizon = 120, strip = 252;

// From the vanishing point at 0 to the lower edge at 1.
static double Depth(int light, int lights) { return 1 / (1 + 0.55 * (lights - light)); }

static void DrawLights(Canvas& canvas)
{
    constexpr int lights = 26;
    for (int light = 0; light <= lights; light++) {
        double depth = Depth(light, lights), y = horizon + depth * (strip - horizon), size = 0.5 + 2 * depth;
        for (double side : { -1.0, 1.0 })
            canvas.Circle(picture.MiddleX() + side * 190 * depth, y, size, { 1, 0.93, 0.7 });
        if (light % 2)
            canvas.Fill(
                { picture.MiddleX() - 4 * depth, y - 5 * depth, 8 * depth, 10 * depth }, 0, Gray(0.85));
    }
    for (int light = 0; light < 4; light++) // the path indicator: two white, two red
        canvas.Circle(150 + 14 * light, 196, 3, light < 2 ? Color { 1, 1, 0.95 } : Color { 1, 0.2, 0.15 });
}

int main(int count, char** arguments)
{
    if (count != 2) {
        fprintf(stderr, "usage: splashart FILE\n");
        return 2;
    }
    Canvas canvas(int(picture.w), int(picture.h), 1);
    canvas.Fill({ 0, 0, picture.w, horizon }, 0, { 0.05, 0.09, 0.22 }, { 0.93, 0.52, 0.3 });
    canvas.Fill({ 0, horizon, picture.w, strip - horizon }, 0, { 0.13, 0.16, 0.15 }, { 0.05, 0.07, 0.07 });
    DrawLights(canvas);
    canvas.Fill({ 0, strip, picture.w, picture.h - strip }, 0, Gray(1));
    canvas.Save(picture, arguments[1]);
    return 0;
}
