#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportlist.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportcontroller.h"

// A record's first word is the offset of the next.
static uint16_t Next(uint16_t offset) { return dualPortController.ReadShort(offset); }
static void Link(uint16_t offset, uint16_t next) { dualPortController.WriteShort(offset, next); }

int DualPortList::Count() const
{
    int count = 0;
    for (uint16_t offset = IsEmpty() ? 0 : head; offset; offset = Next(offset))
        count++;
    return count;
}

uint16_t DualPortList::Pop()
{
    if (IsEmpty())
        return 0;
    uint16_t first = head;
    head = Next(first);
    if (!head)
        tail = 0;
    Link(first, 0);
    return first;
}

void DualPortList::Append(uint16_t offset)
{
    if (!offset)
        return;
    Link(offset, 0);
    AppendList({ offset, offset });
}

void DualPortList::AppendList(const DualPortList& other)
{
    if (other.IsEmpty())
        return;
    if (IsEmpty())
        head = other.head;
    else
        Link(tail, other.head);
    tail = other.tail;
}

void DualPortList::Store(uint16_t at) const
{
    dualPortController.WriteShort(at, head);
    dualPortController.WriteShort(at + 2, tail);
}

void DualPortList::Load(uint16_t at)
{
    head = dualPortController.ReadShort(at);
    tail = dualPortController.ReadShort(at + 2);
}
