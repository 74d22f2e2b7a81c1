// What moves on the tapes and the vertical speed indicator.
#include "tools/displayart/images/images.h"

static void DrawAltitudeDrum(Canvas& canvas)
{
    constexpr Lettering digits { Face::Regular, 13, Align::Centre, 19 };
    Pen pen = canvas.InTexels(cells::altitudeDrum);
    double row = 7;
    for (const char* feet : { "80", "60", "40", "20", "00", "20", "40", "60", "80" }) {
        pen.Fill(digits.Around({ cells::altitudeDrum.Width() / 2, row }, feet));
        row += cells::altitudeDrumPitch;
    }
}

static void DrawTrendVector(Canvas& canvas)
{
    const Cell &bar = cells::airspeedTrendBar, &head = cells::trendHead;
    canvas.InTexels(bar).Fill(Box(-1, bar.Width() + 1, -1, bar.Height()));
    canvas.On(head, Centred(15, 25)).Fill(Symmetric({ { 0, 12.5 }, { 7.2, -12.5 } }));
}

// The outline of the airspeed's readout, a little inside the cell at its left end and at its point.
static void DrawBelowRange(Canvas& canvas)
{
    constexpr double narrowHalf = 10.63, windowHalf = 26.58, windowLeft = 35.16, windowRight = 58.96;
    const Path outline = Polygon({ { 1.4, narrowHalf }, { windowLeft, narrowHalf },
        { windowLeft, windowHalf }, { windowRight, windowHalf }, { windowRight, 8 }, { 67.8, 0 },
        { windowRight, -8 }, { windowRight, -windowHalf }, { windowLeft, -windowHalf },
        { windowLeft, -narrowHalf }, { 1.4, -narrowHalf } });
    Pen pen = canvas.On(cells::airspeedBelowRange, { 0, 68.96f, -28.58f, 28.58f });
    pen.Fill(outline, Color::Black);
    pen.Stroke(outline, 1.4);
    for (const double x : { 12.0, 27.5, 43.0 })
        pen.Fill(Box(x - 4.5, x + 4.5, -1.1, 1.1));
}

void DrawTopHalfImage(Canvas& canvas)
{
    DrawAltitudeDrum(canvas);
    DrawTrendVector(canvas);
    DrawBelowRange(canvas);
    canvas.On(cells::vsiNeedle, { 0, 48, -3, 3 })
        .FillWithRim(Polygon({ { 0.8, 0 }, { 9, 2.2 }, { 47, 1.8 }, { 47, -1.8 }, { 9, -2.2 } }), 0.5);
}
