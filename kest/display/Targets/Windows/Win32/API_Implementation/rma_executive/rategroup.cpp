#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rategroup.h"

#include <algorithm>
#include <mutex>
#include <optional>

static std::array<std::optional<RateGroup>, 10> groups;
static std::mutex tableLock;

RateGroup* RateGroup::Allocate()
{
    std::lock_guard lock(tableLock);
    for (std::optional<RateGroup>& group : groups) {
        if (!group)
            return &group.emplace();
    }
    return nullptr;
}

RateGroup* RateGroup::Find(int index)
{
    std::lock_guard lock(tableLock);
    for (std::optional<RateGroup>& group : groups) {
        if (group && group->index == index)
            return &*group;
    }
    return nullptr;
}

void RateGroup::EndAll()
{
    for (std::optional<RateGroup>& group : groups) {
        if (!group)
            continue;
        group->ending = true;
        group->semaphore.Signal();
        group->thread.Join();
    }
    std::lock_guard lock(tableLock);
    for (std::optional<RateGroup>& group : groups)
        group.reset();
}

bool RateGroup::Create(
    int ownPeriod, int ownPriority, int ownIndex, const char* name, void* stack, int stackSize)
{
    period = ownPeriod;
    priority = ownPriority;
    index = ownIndex;
    semaphore.Create(name);
    thread.Create(name, ThreadMain, index, stack, stackSize, priority);
    return true;
}

// Whatever a task throws only locks that task out.
static void Call(Task& task, void (Task::*step)())
{
    try {
        (task.*step)();
    } catch (...) {
        task.LockOut();
    }
}

void RateGroup::AttachTasks(const ScheduleRecord* schedule)
{
    tasks = TaskApplication::GetTasks(schedule, this);
    for (Task* task : tasks) {
        task->SetPeriod(uint16_t(period));
        Call(*task, &Task::Restart);
    }
}

void RateGroup::CheckOverrun(uint16_t millisecond)
{
    if (!IsDue(millisecond))
        return;
    passedOver = busy;
    if (!thread.IsRunning(512))
        throw thread.GetName();
    if (!thread.IsRunning())
        overrunCount++;
    else if (overrunCount > 0)
        overrunCount--;
    if (overrunCount >= 5)
        throw thread.GetName();
}

void RateGroup::OutputAll(uint16_t millisecond)
{
    if (TakesPart(millisecond))
        CallEnabled(&Task::Output);
}

void RateGroup::InputAll(uint16_t millisecond)
{
    if (TakesPart(millisecond))
        CallEnabled(&Task::Input);
}

void RateGroup::CallEnabled(void (Task::*step)())
{
    for (Task* task : tasks) {
        if (task->IsEnabled())
            Call(*task, step);
    }
}

CycleNeed RateGroup::GetNeed() const
{
    CycleNeed need = CycleNeed::Late;
    for (const Task* task : tasks)
        need = std::max(need, task->GetNeed());
    return need;
}

void RateGroup::Release(uint16_t millisecond)
{
    if (!TakesPart(millisecond))
        return;
    if (GetNeed() != CycleNeed::OwnThread) {
        RunCycle();
        return;
    }
    busy = true;
    semaphore.Signal();
}

void RateGroup::ThreadMain(int index)
{
    RateGroup& group = *Find(index);
    while (group.semaphore.Wait() && !group.ending) {
        if (!group.busy) // the semaphore has a name, so anybody may have signalled it
            continue;
        group.RunCycle();
        group.busy = false;
    }
}

void RateGroup::RunCycle()
{
    cycle++;
    for (Task* task : tasks) {
        if (task->IsEnabled()) {
            task->SetCycle(cycle);
            Call(*task, &Task::Run);
        } else {
            Call(*task, &Task::CountDownLockout);
        }
    }
}
