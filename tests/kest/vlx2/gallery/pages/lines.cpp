#include "kest/vlx2/draw/regions.h"
#include "tests/kest/vlx2/gallery/sheet.h"

static void DrawStraight(const VLXObjectLibrary& styles)
{
    Caption({ 20, 16 }, "WIDTHS");
    for (int width = 1; width <= 6; width++) {
        VLXsetLineWidth(width);
        VLXline(24, 30 + 20 * width, 170, 20 + 20 * width);
    }
    Caption({ 220, 16 }, "LINE STYLES ROUND CORNERS");
    for (double inset = 0; const VLXVectorEntry& style : styles.vectors) {
        const VLXpoint corners[] = { { 220 + inset, 40 + inset }, { 500 - inset, 40 + inset },
            { 543 - inset, 100 }, { 500 - inset, 160 - inset }, { 220 + inset, 160 - inset } };
        VLXpolyLineStyle(corners, 5, 1, style.lineStyle);
        inset += 13;
    }
    Caption({ 590, 16 }, "DASHES");
    VLXdashLine({ { 590, 44 }, { 780, 44 } }, 10, 5);
    VLXdashLineOffset({ 0, 16 }, { { 590, 44 }, { 780, 54 } }, 3, 6);
    VLXdashDotLine({ { 590, 84 }, { 780, 84 } }, 16, 2, 5);
    const VLXpoint triangle[] = { { 590, 160 }, { 685, 100 }, { 780, 160 } };
    VLXdashPoly(triangle, 3, 1, 8, 4);
    Caption({ 830, 16 }, "AREAS");
    VLXrectFrame({ 830, 40, 900, 90 });
    VLXpenColor(skyPen);
    VLXrectFillOffset({ 90, 0 }, { 830, 40, 900, 90 });
    VLXpenColor(amberPen);
    VLXpolyFillOffset({ 230, 0 }, triangle, 3);
}

static void DrawCurves(double y, double rotation, int dash, int dashDot)
{
    const VLXpoint radii { 44, 28 };
    auto next = [y, x = -35.0]() mutable { return VLXpoint { x += 99, y }; };
    VLXellipseRotated(next(), radii, rotation);
    VLXdrawArcRotated(next(), radii, 30, 300, rotation);
    VLXarcRotated(next(), radii, 30, 300, rotation);
    VLXchordRotated(next(), radii, 30, 300, rotation);
    VLXpenColor(skyPen);
    VLXfillEllipseRotated(next(), radii, rotation);
    VLXfillArcRotated(next(), radii, 30, 300, rotation);
    VLXfillChordRotated(next(), radii, 30, 300, rotation);
    VLXpenColor(cyanPen);
    VLXellipseLineStyleRotated(next(), radii, dashDot, rotation);
    VLXstippleArcLineStyle(next(), radii, 30, 300, dash, rotation);
    VLXstippleChordLineStyle(next(), radii, 30, 300, dash, rotation);
}

static void HatchRegion()
{
    VLXrgnStart();
    VLXpenColor(earthPen);
    VLXrectFill({ 0, 560, 1024, 768 });
    VLXpenColor(whitePen);
    for (int x = -200; x < 1024; x += 12)
        VLXline(x, 760, x + 200, 560);
    VLXrgnStop();
}

void DrawLinesPage(Sheet& sheet)
{
    VLXObjectLibrary& styles = sheet.library;
    VLXdefaultVectorTable(&styles);
    DrawStraight(styles);
    const int dash = styles.VectorNameToStyle("Dash"), dashDot = styles.VectorNameToStyle("Dash Dot");
    Caption({ 20, 190 }, "ELLIPSE - ARC - PIE - CHORD: OUTLINED / FILLED / PATTERNED");
    DrawCurves(250, 0, dash, dashDot);
    Caption({ 20, 300 }, "TURNED BY 30'");
    DrawCurves(365, 30, dash, dashDot);

    Caption({ 20, 425 }, "DASHED CURVES / A CHORD IN ITS BOX");
    VLXdashEllipse({ 64, 490 }, { 44, 36 }, 8);
    VLXdashEllipseOffset({ 64, 490 }, { 99, 0 }, { 36, 36 }, 3);
    VLXdashArc({ 262, 490 }, { 44, 36 }, 300, 240, 12);
    VLXdashDotArc({ 361, 490 }, { 44, 36 }, 0, 0, 16, 2, 6);
    VLXrectFrame({ 420, 454, 508, 526 });
    VLXpenColor(greenPen);
    VLXfillChordBox(420, 454, 508, 526, 508, 490, 420, 470);

    Caption({ 20, 555 }, "CLIP REGIONS");
    VLXellipseRgn({ 110, 665 }, { 80, 80 });
    VLXellipseRgnSubtract({ 110, 665 }, { 40, 40 });
    HatchRegion();
    VLXroundRectRgn({ 240, 590, 520, 740 }, { 40, 30 });
    HatchRegion();
    const VLXpoint diamond[] = { { 0, -50 }, { 50, 0 }, { 0, 50 }, { -50, 0 } };
    VLXrectRgn({ 570, 590, 800, 740 });
    VLXpolygonRgnOffsetSubtract(diamond, { 685, 665 }, 4);
    VLXpieRgn({ 910, 665 }, { 75, 75 }, 120, 60);
    HatchRegion();
}
