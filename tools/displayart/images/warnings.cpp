// The frames of the crosscheck warnings. Each lies on the edge of a black fill that the display draws first.
#include "tools/displayart/images/images.h"

void DrawWarningFrames(Canvas& canvas)
{
    constexpr double width = 2;
    canvas.On(cells::airDataWarning, { 0, 91, 0, 50 })
        .Stroke(Polygon({ { 3.5, 20.5 }, { 23, 20.5 }, { 32, 5 }, { 42, 20.5 }, { 87.5, 20.5 },
                    { 87.5, 46.5 }, { 3.5, 46.5 } }),
            width);
    canvas.On(cells::glideslopeWarning, { 0, 91, 0, 51 })
        .Stroke(Polygon({ { 3.5, 3.5 }, { 87.5, 3.5 }, { 87.5, 29.5 }, { 77, 29.5 }, { 70, 46 }, { 62, 29.5 },
                    { 3.5, 29.5 } }),
            width);
    canvas.On(cells::localizerWarning, { 0, 107, 0, 37 }, Top::AtFirstColumn)
        .Stroke(Polygon({ { 3.5, 7.5 }, { 87, 7.5 }, { 97, 5 }, { 87.5, 18 }, { 87.5, 35 }, { 3.5, 35 } }),
            width);

    // The display draws no fill for the heading.
    const Path heading = Polygon(
        { { 23, 2.5 }, { 109, 2.5 }, { 109, 29.5 }, { 23, 29.5 }, { 23, 22 }, { 3, 16 }, { 23, 10 } });
    Pen pen = canvas.On(cells::headingWarning, { 0, 112, 0, 32 }, Top::AtLastColumn);
    pen.Fill(heading, Color::Black);
    pen.Stroke(heading, width);
}
