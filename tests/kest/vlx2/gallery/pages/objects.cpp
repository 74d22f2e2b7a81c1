#include "kest/vlx2/draw/vlxisp.h"
#include "tests/kest/vlx2/gallery/sheet.h"

// clang-format off
constexpr double balloon[] = { 7, 0,
    vlxPenRecord, 0,       amberPen, 0,
    vlxPieRecord, 0,       0, -16,   24, 24,   0, 180,
    vlxEllipseRecord, 0,   0, -16,   24, 24,
    vlxPenRecord, 0,       whitePen, 0,
    vlxPolylineRecord, 0,  4, 0,     -21, -4,   -6, 28,   6, 28,   21, -4,
    vlxFilledPolygonRecord, 0, 4, 0, -6, 28,   6, 28,   5, 38,   -5, 38,
    vlxDashedArcRecord, 0, 0, -16,   32, 32,   20, 160,   5, 0,
};
// clang-format on

void DrawPlainObjects(const VLXGroup& group, VLXpoint at)
{
    for (const VLXCommandList* object : group.Objects()) {
        object->Draw(at);
        at.x += 130;
    }
}

void DrawTables(const VLXObjectLibrary& tables, VLXpoint at)
{
    for (const VLXColorEntry& color : tables.colors) {
        VLXpenColor(color.pen);
        VLXrectFillOffset(at, { 0, 0, 110, 14 });
        at.y += 18;
    }
    VLXpenColor(whitePen);
    for (const VLXVectorEntry& style : tables.vectors) {
        at.y += 12;
        VLXstippleLineStyle({ at, at + VLXpoint { 110, 0 } }, style.lineStyle);
    }
}

static void Dot(const VLXpoint& at, int pen)
{
    VLXpenColor(pen);
    VLXfillEllipse(at, { 2, 2 });
}

static void DrawHits(const VLXCommandList& airport)
{
    Caption({ 400, 440 }, "INSIDE: GREEN / ON THE EDGE: AMBER");
    const VLXpoint arrow[] = { { 410, 480 }, { 530, 480 }, { 490, 525 }, { 530, 570 }, { 410, 570 } };
    const VLXrect rect { 560, 495, 650, 555 };
    VLXpoly(arrow, 5, 1);
    VLXrectFrame(rect);
    VLXellipse({ 740, 525 }, { 60, 45 });
    for (VLXpoint at { 395, 465 }; at.y <= 585;
         at = at.x < 815 ? at + VLXpoint { 15, 0 } : VLXpoint { 395, at.y + 15 }) {
        bool onEdge = false;
        const bool isInside = at.x < 545 ? VLXpointInPolygon(arrow, 5, at, &onEdge)
            : at.x < 665                 ? VLXpointInRect(rect, at, &onEdge)
                                         : VLXpointInEllipse({ 740, 525 }, { 60, 45 }, at, &onEdge);
        Dot(at, !isInside ? 16 : onEdge ? amberPen : greenPen);
    }

    Caption({ 20, 610 }, "NEAREST POINT / CROSSING / CUT BY AN ELLIPSE");
    const VLXsegment leg { { 60, 730 }, { 220, 670 } }, other { { 200, 740 }, { 170, 650 } };
    VLXstippleLine(leg, nullptr);
    VLXstippleLine(other, nullptr);
    VLXpoint found;
    for (VLXpoint at : { VLXpoint { 25, 700 }, { 100, 660 }, { 270, 690 } }) {
        VLXdistanceToSegment(leg, at, &found);
        Dot(at, cyanPen);
        VLXdashLine({ at, found }, 3, 3);
    }
    bool overlaps;
    VLXsegment cut;
    if (VLXsegmentIntersection(leg, other, &found, &overlaps, &cut))
        Dot(found, redPen);
    cut = { { 310, 740 }, { 500, 650 } };
    VLXpenColor(greyPen);
    VLXstippleLine(cut, nullptr);
    VLXellipse({ 400, 690 }, { 60, 40 });
    VLXclipSegmentToEllipse(&cut, { 400, 690 }, { 60, 40 });
    VLXpenColor(greenPen);
    VLXstippleLine(cut, nullptr);

    Caption({ 600, 610 }, "NEAREST OBJECT: IN ITS COLOUR");
    airport.Draw({ 640, 690 });
    for (int y = -32; y <= 32; y += 8) {
        for (int x = -40; x <= 40; x += 8) {
            const VLXObject* hit = airport.Nearest({ double(x), double(y) });
            Dot({ 750.0 + x, 690.0 + y }, hit ? hit->GetColorIndex() : 16);
        }
    }
}

void DrawObjectsPage(Sheet& sheet)
{
    const VLXObjectLibrary& library = SampleLibrary(sheet);
    Caption({ 20, 60 }, "PLAIN");
    Caption({ 20, 180 }, "TURNED");
    Caption({ 20, 330 }, "SCALED");
    DrawPlainObjects(library, { 170, 66 });
    for (double x = 170; const VLXCommandList* object : library.Objects()) {
        object->DrawAngle({ x, 186 }, 30);
        object->DrawAngleScaled({ x, 336 }, 0, 1.5, 1.8);
        x += 130;
    }

    VLXObjectLibrary tables;
    VLXloadColorTable(&tables, Sample("terrain.clr").c_str());
    VLXloadVectorTable(&tables, Sample("airspace.vct").c_str());
    Caption({ 895, 16 }, "TABLES");
    DrawTables(tables, { 895, 40 });
    Caption({ 895, 200 }, "GROUPS");
    VLXGroup& instruments = *library.FindGroup("Instruments");
    for (double y = 250; const VLXGroup* group :
         { &instruments, instruments.FindGroup("Pointers"), instruments.FindGroup("Marks") }) {
        for (const VLXCommandList* object : group->Objects()) {
            const VLXrect box = object->GetBounds();
            VLXpenColor(whitePen);
            object->Draw({ 950, y - (box.y1 + box.y2) / 2 });
            y += 50;
        }
    }

    Caption({ 20, 440 }, "A SYMBOL / AS OBJECTS");
    VLXdrawSymbolAt({ 70, 530 }, balloon, 0, 1.2);
    VLXCommandList converted;
    converted.FromSymbol(balloon);
    converted.DrawScaled({ 180, 530 }, 0, 1.2);
    DrawHits(*library.FindObject("Airport"));
}
