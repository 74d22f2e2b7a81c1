// The flight display is a set of tasks. When a task's rate group is due, the host thread calls Output, then
// Input, and the group's own thread then calls Run; the three never overlap. A task that throws is left out
// for a second and then restarted.
#pragma once

#include <atomic>
#include <cstdint>

// What a task's next cycle asks for.
enum class CycleNeed {
    Nothing, // it may come late, together with one that is needed
    Steps, // Output and Input at their time; its Run does nothing
    Run,
};

class Task {
public:
    virtual ~Task() = default;

    virtual bool Init() = 0; // once, whichever schedule is active; a failure keeps the whole display dark
    virtual void Restart() { } // when a schedule takes the task up, and after a lockout
    virtual void Run() = 0;
    virtual void Input() = 0;
    virtual void Output() = 0;
    virtual CycleNeed GetNeed() const { return CycleNeed::Run; } // asked on the host thread

    uint16_t GetPeriod() const { return period; } // milliseconds; 0 until the first schedule stands
    void SetPeriod(uint16_t milliseconds) { period = milliseconds; }
    uint32_t GetCycle() const { return cycle; }
    void SetCycle(uint32_t number) { cycle = number; }

    bool IsEnabled() const { return lockout == 0; }
    void LockOut() { lockout = 1000; }
    void CountDownLockout();

protected:
    uint32_t runCount = 0; // the derived task's own

private:
    std::atomic<uint16_t> period = 0;
    std::atomic<int32_t> lockout = 0; // milliseconds to go
    std::atomic<uint32_t> cycle = 0;
};
