#include "kest/lessons/player/run.h"

#include "kest/lessons/engine/events.h"

#include <algorithm>

void AddPoints(int32_t& sum, int64_t points)
{
    sum = int32_t(std::clamp<int64_t>(sum + points, INT32_MIN, INT32_MAX));
}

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

KeptFlight::~KeptFlight() { DeleteFileA(file.c_str()); }

void PlayerRun::GoTo(YLPE_Segment& next, EventList& events, size_t entry)
{
    segment = &next;
    list = &events;
    index = entry;
    begun.reset();
    isEntered = false;
    LeaveEvent();
}

void PlayerRun::KeepCounts()
{
    if (!begun)
        begun = { played->studentScore, played->maximumScore, Held().lost, played->lesson.parameters };
}

void PlayerRun::BeginAgain()
{
    Held().RemoveEvents(*list);
    if (begun) {
        played->studentScore = begun->studentScore;
        played->maximumScore = begun->maximumScore;
        Held().lost = begun->lost;
        played->lesson.parameters = begun->parameters;
    }
    GoTo(*segment, *list, 0);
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
