// Filters and trends must not mix the values of two flights: after a jump to another they pause for a while.
#pragma once

#include <algorithm>
#include <atomic>
#include <utility>

// Counters of restored flights, and of winds changed while the flight was frozen; raised from any thread.
inline std::atomic<int> otherFlights = 0, otherWinds = 0;

// Tells whether the sensors may still send values from before a jump.
class Aftermath {
public:
    explicit Aftermath(int length)
        : length(length)
    {
    }

    // Once a cycle, with one of the counters and the cycle's length; all times in milliseconds.
    bool IsSettling(int changes, int cycle)
    {
        if (std::exchange(seen, changes) != changes)
            left = length;
        left = std::max(left - std::max(cycle, 1), 0);
        return left > 0;
    }

private:
    const int length;
    int seen = 0, left = 0;
};
