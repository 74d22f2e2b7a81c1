#include "kest/vlx2/draw/symbols.h"

#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/draw/primitives.h"

#include <cmath>
#include <vector>

namespace {

struct Interpreter {
    VLXsymbolReader reader;
    VLXpoint position, scale;
    double angle;

    VLXpoint Placed(const VLXpoint& point) const { return VLXrotated(point * scale, angle) + position; }

    void DrawPolygon(int kind)
    {
        constexpr size_t mostPoints = 500;
        static std::vector<VLXpoint> points;
        const bool isDashed = kind == vlxDashedPolylineRecord || kind == vlxDashedPolygonRecord;
        const auto [given, closedFlag] = reader.Pair();
        const auto [dash, gap] = isDashed ? reader.Pair() : VLXpoint {};
        points.clear();
        reader.Points(given, [&](const VLXpoint& point) { points.push_back(Placed(point)); });
        if (points.size() > mostPoints)
            return;

        const int count = int(points.size());
        const bool isClosed
            = kind == vlxPolygonRecord || kind == vlxDashedPolygonRecord || ToInt32(closedFlag);
        if (kind == vlxFilledPolygonRecord)
            VLXpolyFill(points.data(), count);
        else if (isDashed)
            VLXdashPoly(points.data(), count, isClosed, std::trunc(dash), std::trunc(gap));
        else
            VLXpoly(points.data(), count, isClosed);
    }

    // The ellipse's axes stay upright.
    void DrawEllipse(int kind)
    {
        const VLXpoint centre = Placed(reader.Pair()), radii = reader.Pair() * scale;
        const double dash = kind == vlxDashedEllipseRecord ? reader.Pair().x : 0;
        if (reader.IsCut())
            return;
        if (kind == vlxEllipseRecord)
            VLXellipse(centre, radii);
        else if (kind == vlxFilledEllipseRecord)
            VLXfillEllipse(centre, radii);
        else
            VLXdashEllipseOffset(centre, {}, radii, dash);
    }

    void DrawArc(int kind)
    {
        const VLXpoint centre = Placed(reader.Pair()), radii = reader.Pair() * scale;
        const auto [start, stop] = reader.Pair() + VLXpoint { angle, angle };
        const double dash = kind == vlxDashedArcRecord ? reader.Pair().x : 0;
        if (reader.IsCut())
            return;
        if (kind == vlxArcRecord)
            VLXdrawArc(centre, radii, start, stop);
        else if (kind == vlxPieRecord)
            VLXfillArc(centre, radii, start, stop);
        else
            VLXdashArc(centre, radii, start, stop, dash);
    }

    // An unknown kind has no operands.
    void RunRecord(int kind)
    {
        switch (kind) {
        case vlxPenRecord:
            if (const int pen = reader.Whole(); !reader.IsCut())
                VLXpenColor(pen);
            return;
        case vlxNoOpRecord:
            for (double value : reader.Take(1))
                VLXpenNoOp(ToInt32(value));
            return;
        case vlxPolylineRecord:
        case vlxFilledPolygonRecord:
        case vlxDashedPolylineRecord:
        case vlxPolygonRecord:
        case vlxDashedPolygonRecord:
            return DrawPolygon(kind);
        case vlxEllipseRecord:
        case vlxFilledEllipseRecord:
        case vlxDashedEllipseRecord:
            return DrawEllipse(kind);
        case vlxArcRecord:
        case vlxPieRecord:
        case vlxDashedArcRecord:
            return DrawArc(kind);
        }
    }
};

}

void VLXrunSymbol(VLXsymbol program, double x, double y, double angle, double scaleX, double scaleY)
{
    Interpreter interpreter { VLXsymbolReader(program), { x, y }, { scaleX, scaleY }, angle };
    for (int kind; interpreter.reader.NextRecord(&kind);)
        interpreter.RunRecord(kind);
}

void VLXdrawSymbol(VLXsymbol program, double x, double y, double angle, double scale)
{
    VLXrunSymbol(program, x, y, angle, scale, scale);
}

void VLXdrawSymbolAt(const VLXpoint& position, VLXsymbol program, double angle, double scale)
{
    VLXdrawSymbol(program, position.x, position.y, angle, scale);
}
