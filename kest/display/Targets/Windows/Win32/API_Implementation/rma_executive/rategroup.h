// Tasks with one period, and the thread that runs them.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/ntsemaphore.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/ntthread.h"
#include "kest/display/host/application.h"

class RateGroup {
public:
    static RateGroup* Allocate(); // null once there are ten
    static RateGroup* Find(int index);
    static void EndAll(); // lets each finish its cycle, and waits for its thread

    bool Create(int period, int priority, int index, const char* name, void* stack, int stackSize);
    void AttachTasks(const ScheduleRecord* schedule);

    bool IsDue(uint16_t millisecond) const { return millisecond % period == 0; }
    bool IsHealthy() const { return overrunCount == 0; }
    bool IsBusy() const { return busy; } // from its release until its last task has run
    uint32_t GetCycle() const { return cycle; }
    CycleNeed GetNeed() const; // the greatest of its tasks'

    // The four steps of a tick, in this order. A group that is busy at the first takes no part in the others.
    void CheckOverrun(uint16_t millisecond); // throws the group's name when its thread is gone
    void OutputAll(uint16_t millisecond);
    void InputAll(uint16_t millisecond);
    void Release(uint16_t millisecond);

private:
    static void ThreadMain(int index);
    bool TakesPart(uint16_t millisecond) const { return IsDue(millisecond) && IsHealthy() && !passedOver; }
    void CallEnabled(void (Task::*step)());
    void RunCycle();

    NtSemaphore semaphore;
    NtThread thread;
    std::span<Task* const> tasks;
    int period = 1000, priority = 0, index = -1;
    uint8_t overrunCount = 0;
    bool passedOver = false;
    std::atomic<uint32_t> cycle = 0;
    std::atomic<bool> busy = false, ending = false;
};
