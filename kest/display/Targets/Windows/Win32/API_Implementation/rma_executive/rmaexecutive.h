// Turns the host's ticks of 5 ms into the cycles of the rate groups.
#pragma once

#include "kest/display/host/application.h"

class RmaExecutive {
public:
    static constexpr int tickPeriod = 5; // milliseconds

    static RmaExecutive& Instance();

    void Begin(TaskApplication& application); // the next tick applies its schedule
    void Tick();
    int CountTicksToNeeded() const; // up to the first that may not come late; 1 is the next tick
    void ApplySchedule(const ScheduleRecord* schedule); // while no group runs

    // From any thread. No schedule is active before the first tick.
    const ScheduleRecord* GetActiveSchedule() const { return activeSchedule; }
    bool IsNormalSchedule() const;
    void RestartTasks() { activeSchedule = nullptr; } // at the next full second

private:
    bool BeginSecond();
    bool IsNeeded(int time) const;

    TaskApplication* application = nullptr;
    std::span<RateGroup* const> groups;
    std::atomic<const ScheduleRecord*> activeSchedule = nullptr;
    uint16_t millisecond = 1000;
    uint32_t tickCount = ~0u;
};
