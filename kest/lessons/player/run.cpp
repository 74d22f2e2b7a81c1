#include "kest/lessons/player/run.h"

#include "kest/lessons/engine/events.h"

void HeldLesson::RemoveEvents(EventList& list)
{
    standing.erase(&list);
    for (YLPE_Event& event : list)
        RemoveEvent(event);
}

void HeldLesson::RemoveBackground()
{
    if (YLPE_Segment* background = FindSegment(lesson, backgroundSegmentName))
        RemoveEvents(background->events);
}

PlayerRun::~PlayerRun()
{
    if (!snapshot.empty())
        DeleteFileA(snapshot.c_str());
}

void PlayerRun::GoTo(YLPE_Segment& next, EventList& events, size_t entry)
{
    segment = &next;
    list = &events;
    index = entry;
    isEntered = false;
    LeaveEvent();
}

void PlayerRun::LeaveEvent()
{
    isBegun = isHeld = isPrompting = false;
    status.clear();
}

void PlayerRun::PassEvent()
{
    LeaveEvent();
    index++;
}
