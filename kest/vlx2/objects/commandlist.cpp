#include "kest/vlx2/objects/commandlist.h"

#include "kest/vlx2/backend.h"
#include "kest/vlx2/calllists.h"
#include "kest/vlx2/draw/pens.h"

void VLXCommandList::DropCallList(const char* operation, const char* gap)
{
    if (IsRecorded() && VLXisListAllocated(callList) && VLXdeleteCallList(callList) == 1)
        VLXmessagef("VLX: call list deleted for object %s.%s%s fn.\n", GetName().c_str(), gap, operation);
    callList = -1;
}

void VLXCommandList::AddCommand(VLXObject* object)
{
    if (object)
        objects.AddTail(object);
    bounds.reset();
    DropCallList("AddCommand");
}

void VLXCommandList::RemoveCommand(VLXObject* object)
{
    if (const auto position = objects.Find(object)) {
        objects.RemoveAt(position);
        delete object;
    }
    bounds.reset();
    DropCallList("RemoveCommand");
}

void VLXCommandList::EmptyCommandList()
{
    for (VLXObject* object : objects)
        delete object;
    objects.RemoveAll();
    bounds.reset();
    DropCallList("EmptyCommandList", "  ");
}

template <typename Move> void VLXCommandList::Reorder(VLXObject* object, const char* operation, Move move)
{
    if (objects.IsEmpty())
        return;
    if (const auto position = objects.Find(object))
        move(position);
    DropCallList(operation);
}

void VLXCommandList::PopCommand(VLXObject* object)
{
    Reorder(object, "PopCommand", [&](auto position) { objects.SwapWithPrev(position); });
}

void VLXCommandList::PushCommand(VLXObject* object)
{
    Reorder(object, "PushCommand", [&](auto position) { objects.SwapWithNext(position); });
}

void VLXCommandList::PopCommandToFront(VLXObject* object)
{
    Reorder(object, "PopCommandToFront", [&](auto position) {
        objects.RemoveAt(position);
        objects.AddHead(object);
    });
}

void VLXCommandList::PushCommandToBack(VLXObject* object)
{
    Reorder(object, "PushCommandToBack", [&](auto position) {
        objects.RemoveAt(position);
        objects.AddTail(object);
    });
}

void VLXCommandList::Assign(const VLXCommandList* other)
{
    if (other == this)
        return;
    EmptyCommandList();
    if (!other)
        return;
    SetName(other->GetName().c_str());
    if (other->IsRecorded()) {
        const VLXpoint own = replay.translation;
        replay = other->replay;
        replay.translation = own;
        callList = other->callList;
        VLXregisterCallListUse(callList);
        return;
    }
    replay = {};
    for (const VLXObject* object : other->objects)
        objects.AddTail(object->Clone());
}

VLXCommandList& VLXCommandList::operator=(const VLXCommandList* other)
{
    Assign(other);
    return *this;
}

VLXCommandList& VLXCommandList::operator=(VLXsymbol program)
{
    FromSymbol(program);
    return *this;
}

VLXrect VLXCommandList::GetBounds() const
{
    if (!bounds) {
        for (const VLXObject* object : objects)
            bounds = bounds ? VLXrectUnion(*bounds, object->GetBounds()) : object->GetBounds();
    }
    return bounds.value_or(VLXrect {});
}

VLXObject* VLXCommandList::Nearest(const VLXpoint& point) const
{
    VLXObject* nearest = nullptr;
    double shortest = 0;
    for (VLXObject* object : objects) {
        const VLXrect box = object->GetBounds();
        const double distance = VLXdistance(point, { (box.x1 + box.x2) / 2, (box.y1 + box.y2) / 2 });
        if (VLXrectHolds(box, point) && (!nearest || distance < shortest)) {
            nearest = object;
            shortest = distance;
        }
    }
    return nearest;
}

void VLXCommandList::SetColor(int pen)
{
    replay.pen = pen;
    if (First())
        First()->SetColorIndex(pen);
}

void VLXCommandList::SetLineWidth(double width)
{
    replay.lineWidth = width;
    if (First())
        First()->SetPenWidth(width);
}

void VLXCommandList::SetLineWidthScaled(double width)
{
    replay.lineWidthScaled = width;
    if (First())
        First()->SetPenWidthScaled(width);
}

void VLXCommandList::Translate(const VLXpoint& offset)
{
    VLXpointSum(&replay.translation, offset);
    for (VLXObject* object : objects)
        object->Move(offset);
    bounds.reset();
}

void VLXCommandList::TranslateGeometry(const VLXpoint& offset)
{
    VLXpointSum(&replay.translation, offset);
    for (VLXObject* object : objects)
        object->Translate(offset);
    bounds.reset();
}

void VLXCommandList::Rotate(double angle)
{
    VLXrotatePoint(&replay.translation, angle);
    replay.angle += angle;
    for (VLXObject* object : objects)
        object->Rotate(angle);
    bounds.reset();
}

void VLXCommandList::ScaleXY(double x, double y)
{
    replay.translation = replay.translation * VLXpoint { x, y };
    replay.scale = replay.scale * VLXpoint { x, y };
    for (VLXObject* object : objects)
        object->Scale(x, y);
    bounds.reset();
}

void VLXCommandList::Record()
{
    if (objects.IsEmpty() || IsRecorded())
        return;
    const int list = VLXnewCallList(0);
    if (list >= 0) {
        Draw({});
        VLXendCallList();
    }
    callList = list;
    replay = {};
}

void VLXCommandList::PlayBack(const VLXpoint& offset, double angle, const VLXpoint& scale) const
{
    if (replay.pen != -1)
        VLXpenColor(replay.pen);
    if (replay.lineWidthScaled > 0)
        VLXsetLineWidthScaled(replay.lineWidthScaled);
    if (replay.lineWidth > 0)
        VLXsetLineWidth(replay.lineWidth);
    VLXcallListExtended(callList, offset + VLXrotated(replay.translation * scale, angle),
        angle + replay.angle, scale.x * replay.scale.x, scale.y * replay.scale.y);
}

void VLXCommandList::Draw(const VLXpoint& offset) const
{
    if (IsRecorded())
        return PlayBack(offset, 0, { 1, 1 });
    for (const VLXObject* object : objects)
        object->Draw(offset);
}

void VLXCommandList::DrawAngle(const VLXpoint& offset, double angle) const
{
    if (IsRecorded())
        return PlayBack(offset, angle, { 1, 1 });
    for (const VLXObject* object : objects)
        object->Draw(offset, angle);
}

void VLXCommandList::DrawScaled(const VLXpoint& offset, double angle, double scale) const
{
    DrawAngleScaled(offset, angle, scale, scale);
}

void VLXCommandList::DrawAngleScaled(const VLXpoint& offset, double angle, double scaleX, double scaleY) const
{
    if (IsRecorded())
        return PlayBack(offset, angle, { scaleX, scaleY });
    for (const VLXObject* object : objects)
        object->Draw(offset, angle, scaleX, scaleY);
}
