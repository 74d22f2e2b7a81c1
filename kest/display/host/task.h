// The flight display is a set of tasks. When a task's rate group is due, the host thread calls Output, then
// Input, and the group's own thread or the host's then calls Run; the three never overlap. A task that throws
// is left out for a second and then restarted.
#pragma once

#include <atomic>
#include <cstdint>

// How urgent a task's next cycle is. A rate group runs as its most urgent task asks.
enum class CycleNeed {
    Late, // may come late, right before the next cycle that may not; its Run is short
    OnTime, // its Run is short enough for the host's thread
    OwnThread,
};

class Task {
public:
    virtual ~Task() = default;

    virtual bool Init() = 0; // once, whichever schedule is active; a failure keeps the whole display dark
    virtual void Restart() { } // when a schedule takes the task up, and after a lockout
    virtual void Run() = 0;
    virtual void Input() = 0;
    virtual void Output() = 0;
    virtual CycleNeed GetNeed() const { return CycleNeed::OwnThread; } // asked on the host thread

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

// Takes in what equipment sends, and answers it. Nobody sees that before the next picture.
class DeviceTask : public Task {
public:
    CycleNeed GetNeed() const override { return CycleNeed::Late; }
};

// Takes part in a picture.
class PictureTask : public Task {
public:
    CycleNeed GetNeed() const override { return CycleNeed::OnTime; }
};
