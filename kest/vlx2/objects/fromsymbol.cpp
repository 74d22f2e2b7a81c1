// Turns a symbol program into drawing objects. Unlike the interpreter it knows lines of kind 30, reads 11 as
// a pair, takes a closed flag of 0.7 for closed, and ends at a kind that it can neither draw nor pass over.
#include "kest/vlx2/objects/commandlist.h"

#include <algorithm>
#include <memory>

using Object = std::unique_ptr<VLXObject>;

constexpr int lineRecord = 30; // start; end
constexpr int passedWithOperand[] = { vlxNoOpRecord, 20 }, passedAlone[] = { 40, 41, 42, 43, 80, 90 };

static Object ReadLine(VLXsymbolReader& reader)
{
    auto line = std::make_unique<VLXLine>();
    line->SetStart(reader.Pair());
    line->SetEnd(reader.Pair());
    return line;
}

static Object ReadPolygon(VLXsymbolReader& reader, int kind)
{
    auto polygon = std::make_unique<VLXPolygon>();
    const auto [count, closed] = reader.Pair();
    if (kind == vlxDashedPolylineRecord || kind == vlxDashedPolygonRecord)
        reader.Pair();
    reader.Points(count, [&](const VLXpoint& point) { polygon->AddVertex(point); });
    polygon->SetClosed(closed != 0 || (kind != vlxPolylineRecord && kind != vlxDashedPolylineRecord));
    polygon->SetFilled(kind == vlxFilledPolygonRecord);
    return polygon;
}

static Object ReadEllipse(VLXsymbolReader& reader, int kind)
{
    auto ellipse = std::make_unique<VLXEllipse>();
    ellipse->SetCenter(reader.Pair());
    ellipse->SetRadius(reader.Pair());
    if (kind == vlxDashedEllipseRecord)
        reader.Pair();
    ellipse->SetFilled(kind == vlxFilledEllipseRecord);
    return ellipse;
}

static Object ReadArc(VLXsymbolReader& reader, int kind)
{
    auto arc = std::make_unique<VLXArc>();
    arc->SetCenter(reader.Pair());
    arc->SetRadius(reader.Pair());
    const auto [start, stop] = reader.Pair();
    arc->SetStartAngle(start);
    arc->SetSweepAngle(stop - start);
    if (kind == vlxDashedArcRecord)
        reader.Pair();
    arc->SetFilled(kind == vlxPieRecord);
    return arc;
}

static Object ReadObject(VLXsymbolReader& reader, int kind)
{
    if (kind == lineRecord)
        return ReadLine(reader);
    if (kind >= vlxPolylineRecord && kind <= vlxDashedPolygonRecord)
        return ReadPolygon(reader, kind);
    if (kind >= vlxEllipseRecord && kind <= vlxDashedEllipseRecord)
        return ReadEllipse(reader, kind);
    if (kind == vlxArcRecord || kind == vlxPieRecord || kind == vlxDashedArcRecord)
        return ReadArc(reader, kind);
    return nullptr;
}

void VLXCommandList::FromSymbol(VLXsymbol program)
{
    EmptyCommandList();
    VLXsymbolReader reader(program);
    for (int kind, pen = -1; reader.NextRecord(&kind);) {
        if (kind == vlxPenRecord) {
            pen = reader.Whole();
        } else if (std::ranges::count(passedWithOperand, kind)) {
            reader.Pair();
        } else if (!std::ranges::count(passedAlone, kind)) {
            Object object = ReadObject(reader, kind);
            if (!object || reader.IsCut())
                return;
            object->SetColorIndex(pen);
            object->SetPenWidth(1);
            object->SetPenAlpha(1);
            object->SetVectorIndex(-1);
            AddCommand(object.release());
        }
    }
}
