#pragma once

#include <cstdint>

// Trips when two sources have disagreed for a number of updates in a row. The alarm lasts until they agree
// again, but for at least limit + 1 updates.
class ComparisonMonitor {
public:
    explicit ComparisonMonitor(int32_t tripCount = 1, uint32_t limit = 0)
        : tripCount(tripCount)
        , limit(limit)
    {
    }

    void SetTripCount(int32_t updates) { tripCount = updates; }
    void SetLimit(uint32_t updates) { limit = updates; }
    void SetHold(uint32_t updates) { hold = updates; } // the alarm outlasts a disagreement at least by these

    void Update(bool miscompare);
    bool IsAlarm() const { return alarm; }
    void Reset();

private:
    int32_t tripCount;
    uint32_t limit, hold = 0;

    int32_t count = 0;
    uint32_t duration = 0, holdLeft = 0;
    bool tripped = false, alarm = false; // tripped only while they disagree
};
