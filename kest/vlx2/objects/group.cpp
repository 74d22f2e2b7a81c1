#include "kest/vlx2/objects/library.h"

template <typename Entry> static Entry* NewIn(VLXList<Entry*>& list, const char* name)
{
    Entry* entry = new Entry;
    entry->SetName(name);
    list.AddTail(entry);
    return entry;
}

template <typename Entry> static Entry* FindIn(const VLXList<Entry*>& list, const char* name)
{
    for (Entry* entry : list) {
        if (name && entry->GetName() == name)
            return entry;
    }
    return nullptr;
}

template <typename Entry> static bool Unlink(VLXList<Entry*>& list, VLXNamedEntry* entry)
{
    const auto position = list.Find(dynamic_cast<Entry*>(entry));
    const bool isMember = position;
    list.RemoveAt(position);
    return isMember;
}

VLXGroup* VLXGroup::NewGroup(const char* name) { return NewIn(groups, name); }
VLXCommandList* VLXGroup::NewObject(const char* name) { return NewIn(objects, name); }
VLXGroup* VLXGroup::FindGroup(const char* name) const { return FindIn(groups, name); }
VLXCommandList* VLXGroup::FindObject(const char* name) const { return FindIn(objects, name); }

VLXNamedEntry* VLXGroup::FindEntry(const char* name) const
{
    if (VLXGroup* group = FindGroup(name))
        return group;
    return FindObject(name);
}

void VLXGroup::AddEntry(VLXNamedEntry* entry)
{
    if (auto* group = dynamic_cast<VLXGroup*>(entry); group && entry->GetKind() == vlxGroupEntry)
        groups.AddTail(group);
    if (auto* object = dynamic_cast<VLXCommandList*>(entry);
        object && entry->GetKind() == vlxCommandListEntry)
        objects.AddTail(object);
}

void VLXGroup::RemoveEntry(VLXNamedEntry* entry)
{
    if (Unlink(groups, entry) || Unlink(objects, entry))
        delete entry;
}

void VLXGroup::Empty()
{
    for (VLXGroup* group : groups)
        delete group;
    for (VLXCommandList* object : objects)
        delete object;
    groups.RemoveAll();
    objects.RemoveAll();
}

void VLXGroup::Assign(const VLXGroup* other)
{
    if (!other || other == this)
        return;
    // This group may lie inside the other: it grows only when all has been copied.
    VLXList<VLXGroup*> copies;
    for (const VLXGroup* group : other->groups)
        NewIn(copies, nullptr)->Assign(group);
    for (VLXGroup* copy : copies)
        groups.AddTail(copy);
    for (const VLXCommandList* object : other->objects)
        NewObject(nullptr)->Assign(object);
    SetName(other->GetName().c_str());
}

VLXGroup& VLXGroup::operator=(const VLXGroup* other)
{
    Assign(other);
    return *this;
}

void VLXGroup::DrawObject(const char* name, const VLXpoint& offset) const
{
    if (const VLXCommandList* object = FindObject(name))
        object->Draw(offset);
}

void VLXGroup::DrawObjectAngle(const char* name, const VLXpoint& offset, double angle) const
{
    if (const VLXCommandList* object = FindObject(name))
        object->DrawAngle(offset, angle);
}

void VLXGroup::DrawObjectScaled(const char* name, const VLXpoint& offset, double angle, double scale) const
{
    DrawObjectAngleScaled(name, offset, angle, scale, scale);
}

void VLXGroup::DrawObjectAngleScaled(
    const char* name, const VLXpoint& offset, double angle, double scaleX, double scaleY) const
{
    if (const VLXCommandList* object = FindObject(name))
        object->DrawAngleScaled(offset, angle, scaleX, scaleY);
}
