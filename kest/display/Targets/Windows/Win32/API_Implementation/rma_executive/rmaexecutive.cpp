#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rategroup.h"
#include "kest/display/host/hooks.h"

#include <algorithm>

constexpr int tickFault = 4;

RmaExecutive& RmaExecutive::Instance()
{
    static RmaExecutive executive;
    return executive;
}

void RmaExecutive::Begin(TaskApplication& tasks)
{
    application = &tasks;
    millisecond = 1000;
    ApplySchedule(nullptr);
}

void RmaExecutive::Tick()
{
    tickCount++;
    try {
        if (millisecond == 1000 && !BeginSecond())
            return;
        for (auto step :
            { &RateGroup::CheckOverrun, &RateGroup::OutputAll, &RateGroup::InputAll, &RateGroup::Release }) {
            for (RateGroup* group : groups)
                (group->*step)(millisecond);
        }
        millisecond += tickPeriod;
    } catch (...) {
        PlatformReportFault(tickFault); // the next tick tries the same millisecond again
    }
}

bool RmaExecutive::IsNeeded(int time) const
{
    return time >= 1000 || std::ranges::any_of(groups, [=](const RateGroup* group) {
        return group->IsDue(uint16_t(time)) && group->GetNeed() != CycleNeed::Late;
    });
}

int RmaExecutive::CountTicksToNeeded() const
{
    int count = 1;
    for (int time = millisecond; !IsNeeded(time); time += tickPeriod)
        count++;
    return count;
}

// False while a new schedule has to wait for a group to finish.
bool RmaExecutive::BeginSecond()
{
    const ScheduleRecord* schedule = application->GetSchedule();
    bool changes = schedule != activeSchedule;
    if (changes && std::ranges::any_of(groups, &RateGroup::IsBusy))
        return false;
    millisecond = 0;
    PlatformCycleHook();
    if (changes)
        ApplySchedule(schedule);
    return true;
}

void RmaExecutive::ApplySchedule(const ScheduleRecord* schedule)
{
    activeSchedule = schedule;
    groups = TaskApplication::GetRateGroups(schedule);
    for (RateGroup* group : groups)
        group->AttachTasks(schedule);
}

bool RmaExecutive::IsNormalSchedule() const
{
    const ScheduleRecord* schedule = activeSchedule;
    return schedule && schedule->id == NormalSchedule;
}
