#include "kest/display/host/application.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rategroup.h"

// -1 for a group that the schedule doesn't have.
static int PlaceOf(const ScheduleRecord* schedule, const RateGroup* group)
{
    for (int place = 0; schedule && group && place < schedule->groupCount; place++) {
        if (schedule->groups[place] == group)
            return place;
    }
    return -1;
}

bool TaskApplication::Start()
{
    current = nullptr;
    scheduleCount = 0;
    return Init() && Schedule();
}

bool TaskApplication::SelectSchedule(int id)
{
    for (ScheduleRecord& schedule : std::span(schedules).first(scheduleCount)) {
        if (schedule.id == id) {
            current = &schedule;
            return true;
        }
    }
    current = nullptr;
    return false;
}

bool TaskApplication::AddSchedule(int id)
{
    if (scheduleCount == int(schedules.size()) || SelectSchedule(id))
        return false;
    schedules[scheduleCount++] = { .id = uint8_t(id) };
    return SelectSchedule(id);
}

bool TaskApplication::AddRateGroup(int index)
{
    ScheduleRecord* schedule = current;
    RateGroup* group = RateGroup::Find(index);
    if (!schedule || !group || schedule->groupCount == ScheduleRecord::groupLimit)
        return false;
    schedule->groups[schedule->groupCount++] = group;
    return true;
}

bool TaskApplication::AddTask(int index, Task& task)
{
    ScheduleRecord* schedule = current;
    int place = PlaceOf(schedule, RateGroup::Find(index));
    if (place < 0)
        return false;
    ScheduleRecord::TaskList& list = schedule->taskLists[place];
    if (list.count == ScheduleRecord::taskLimit)
        return false;
    list.tasks[list.count++] = &task;
    return true;
}

void TaskApplication::AddGroup(int index, std::initializer_list<Task*> tasks)
{
    AddRateGroup(index);
    for (Task* task : tasks)
        AddTask(index, *task);
}

std::span<RateGroup* const> TaskApplication::GetRateGroups(const ScheduleRecord* schedule)
{
    if (!schedule)
        return {};
    return std::span(schedule->groups).first(schedule->groupCount);
}

std::span<Task* const> TaskApplication::GetTasks(const ScheduleRecord* schedule, const RateGroup* group)
{
    int place = PlaceOf(schedule, group);
    if (place < 0)
        return {};
    const ScheduleRecord::TaskList& list = schedule->taskLists[place];
    return std::span(list.tasks).first(list.count);
}
