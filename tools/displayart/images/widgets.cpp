// The symbols and pointers of the navigation display, and the bugs. All in texels.
#include "tools/displayart/images/images.h"

static constexpr Point origin = { 0, 0 };

static Pen FromMiddle(Canvas& canvas, const Cell& cell)
{
    return canvas.On(cell, Centred(cell.Width(), cell.Height()));
}

static void DrawAircraft(Canvas& canvas)
{
    const Path plane
        = Symmetric({ { 0, 8.8 }, { 1.1, 8 }, { 1.9, 5.5 }, { 2, 2.4 }, { 16.6, 0.8 }, { 17.2, -0.2 },
            { 17, -1.8 }, { 1.9, -2.6 }, { 1, -11.2 }, { 6.6, -12.6 }, { 6.6, -14.8 }, { 0, -14.8 } });
    canvas.InTexels(cells::aircraft).FillWithRim(plane.Moved(19, 17), 0.9);
}

static void DrawHeading(Canvas& canvas)
{
    FromMiddle(canvas, cells::groundTrack).Fill(Box(-0.8, 0.8, -62.5, 61.5));

    const Path box = Symmetric({ { 0, 0.7 }, { 10.8, 11.3 }, { 19.2, 11.3 }, { 19.2, 28.3 } });
    canvas.InTexels(cells::headingBox).Stroke(box.Moved(20.5, 0), 1.5);

    const Path bug = Symmetric({ { 0, -0.3 }, { 5.5, 4.5 }, { 13, 4.5 }, { 13, -4.5 } });
    FromMiddle(canvas, cells::coupledHeadingBug).Fill(bug);
    Pen hollow = FromMiddle(canvas, cells::plainHeadingBug);
    hollow.KeepWithin(bug);
    hollow.Stroke(bug, 3);
}

// Lines run on beyond their ends, where the next piece joins.
static void DrawPointers(Canvas& canvas)
{
    for (const Cell& cell : { cells::courseLine, cells::courseTail })
        canvas.InTexels(cell).Fill(Box(0.3, cell.Width() - 0.3, -1, cell.Height() + 1));
    FromMiddle(canvas, cells::courseHead)
        .Fill(Symmetric({ { 0, 11.3 }, { 7.4, -10.5 }, { 2, -10.5 }, { 2, -12.5 } }));

    FromMiddle(canvas, cells::toFrom).Fill(Symmetric({ { 0, 8.6 }, { 10.2, -8.8 } }));
    for (const Cell& cell : { cells::bearingTail, cells::bearingShaft })
        canvas.InTexels(cell).Fill(Box(1, 3, -1, cell.Height() + 1) + Box(7, 9, -1, cell.Height() + 1));

    canvas.On(cells::windArrow, Centred(8, 20), Top::AtLastColumn)
        .Fill(Symmetric({ { 0, 9.7 }, { 3.8, 1 }, { 1.1, 1 }, { 1.1, -9.3 } }));
}

static void DrawMapSymbols(Canvas& canvas)
{
    Pen airport = FromMiddle(canvas, cells::airport);
    airport.Stroke(Circle(origin, 7.9), 3.8);
    for (int degrees = 0; degrees < 360; degrees += 90)
        airport.Stroke(Spoke(origin, 12, 14.5, degrees), 5);

    Pen vor = FromMiddle(canvas, cells::vor);
    vor.Stroke(Symmetric({ { 6.2, 10.8 }, { 12.4, 0 }, { 6.2, -10.8 } }), 3.2);
    vor.Fill(Circle(origin, 3));

    Pen ndb = FromMiddle(canvas, cells::ndb);
    ndb.Fill(Circle(origin, 4.2));
    for (int degrees = 0; degrees < 360; degrees += 45)
        ndb.Fill(Circle(Polar(origin, 10.6, degrees), 2.5));

    FromMiddle(canvas, cells::waypoint)
        .Fill(Symmetric({ { 0, 14 }, { 4.6, 4.6 }, { 14, 0 }, { 4.6, -4.6 }, { 0, -14 } }));
}

// Altitude and vertical speed cut these cells a little differently; the thick outline meets the fill in both.
static void DrawTapeBug(Canvas& canvas)
{
    auto shape = [](double back, double notch, double front) {
        return Symmetric({ { 0, notch }, { 7, front }, { 14.5, front }, { 14.5, back } }).Moved(16.6, 0);
    };
    for (const Cell& cell : { cells::altitudeBug.fill, cells::altitudeBug.darkFill })
        canvas.InTexels(cell).Fill(shape(0.8, 4.6, 12.2));
    canvas.InTexels(cells::altitudeBug.outline).Stroke(shape(1.7, 6, 14.6), 2.7);
}

static void DrawRateMarks(Canvas& canvas, const Cell& cell, double radius, double standardRateAt)
{
    const Point centre = { cell.Width(), cell.Height() - radius };
    const double arc = radius - 1.8, end = 90 + standardRateAt - 0.25;
    Path marks = Arc(centre, arc, 90.3, end);
    marks.figures[0].points.push_back(Polar(centre, arc - 12, end));
    canvas.InTexels(cell).Stroke(marks + Spoke(centre, arc, arc - 8, 90 + standardRateAt / 2), 1.7);
}

static void DrawTurnRate(Canvas& canvas)
{
    const Point centre = { cells::turnBandFullRose.startOuter.u, cells::turnBandFullRose.startOuter.v - 190 };
    constexpr double radius = 155, head = 90 + 36, end = 90 + 38.9;
    Pen pen = canvas.InTexels();
    pen.Stroke(Arc(centre, radius, 89, head + 0.3), 9);
    pen.Fill(Polygon({ Polar(centre, radius - 8.5, head), Polar(centre, radius, end),
        Polar(centre, radius + 8.5, head) }));

    DrawRateMarks(canvas, cells::rateMarksFullRose, 147.5, 24);
    DrawRateMarks(canvas, cells::rateMarksArc, 220, 15);
}

void DrawWidgetsImage(Canvas& canvas)
{
    DrawAircraft(canvas);
    DrawHeading(canvas);
    DrawPointers(canvas);
    DrawMapSymbols(canvas);
    DrawTapeBug(canvas);
    DrawTurnRate(canvas);
}
