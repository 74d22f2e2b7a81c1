#include "kest/lessons/model/lesson.h"

#include "kest/components/print.h"
#include "kest/lessons/model/kind.h"

#include <algorithm>
#include <utility>

std::atomic<SIZE> lessonScreen = SIZE { 1280, 960 };

static void Link(const EventPlace& owner, EventList& list, std::vector<YLPE_Event*>& all)
{
    for (size_t index = 0; index < list.size(); index++) {
        YLPE_Event& event = list[index];
        event.place
            = { owner.lesson, owner.segment, &list, index, owner.outline + '.' + std::to_string(index + 1) };
        all.push_back(&event);
        if (event.kind->children)
            Link(event.place, event.kind->children(event), all);
    }
}

static std::vector<YLPE_Event*> LinkAll(YLPE_Lesson& lesson)
{
    std::vector<YLPE_Event*> all;
    int32_t number = 0;
    for (YLPE_Segment& segment : lesson.segments) {
        segment.number = ++number;
        Link({ .lesson = &lesson, .segment = &segment, .outline = std::to_string(number) }, segment.events,
            all);
    }
    return all;
}

void LinkLesson(YLPE_Lesson& lesson)
{
    const std::vector<YLPE_Event*> all = LinkAll(lesson);
    int32_t lastId = 0;
    for (const YLPE_Event* event : all)
        lastId = std::max(lastId, event->id);
    for (YLPE_Event* event : all) {
        if (event->id == 0)
            event->id = ++lastId;
    }
}

int YLPE_ParamFind(const YLPE_Lesson& lesson, std::string_view name)
{
    const auto found = std::ranges::find(lesson.parameters, name, &YLPE_LessonParam::name);
    return found == lesson.parameters.end() ? -1 : int(found - lesson.parameters.begin());
}

YLPE_Segment* FindSegment(YLPE_Lesson& lesson, std::string_view name)
{
    const auto found = std::ranges::find(lesson.segments, name, &YLPE_Segment::name);
    return found == lesson.segments.end() ? nullptr : &*found;
}

std::span<YLPE_Event> EarlierEvents(const YLPE_Event& event)
{
    if (!event.place.list)
        return {};
    return std::span(*event.place.list).first(event.place.index);
}

const YLPE_Event* YLPE_EventFindPrevById(const YLPE_Event& event, int32_t id)
{
    if (event.id == id)
        return &event;
    const std::span<YLPE_Event> earlier = EarlierEvents(event);
    const auto found = std::find_if(
        earlier.rbegin(), earlier.rend(), [&](const YLPE_Event& other) { return other.id == id; });
    return found == earlier.rend() ? nullptr : &*found;
}

YLPE_Event* YLPE_EventFindPrevById(YLPE_Event& event, int32_t id)
{
    return const_cast<YLPE_Event*>(YLPE_EventFindPrevById(std::as_const(event), id));
}

EventList* HelpEvents(YLPE_Segment& segment)
{
    if (segment.events.empty() || segment.events[0].kind->code != YLPE_EventKind::help)
        return nullptr;
    return &segment.events[0].kind->children(segment.events[0]);
}

std::string YLPE_EventIdLabel(const YLPE_Event& event)
{
    if (event.description.empty())
        return Printed("%s[%d]", event.kind->name, event.id);
    return Printed("%s[%d]{%s}", event.kind->name, event.id, event.description.c_str());
}
