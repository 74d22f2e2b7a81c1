// What an instrument works out over time means nothing where the flight, or its wind, is suddenly another.
#pragma once

#include <algorithm>
#include <atomic>
#include <utility>

// How many there have been; raised from any thread. The winds are those that have changed in a freeze.
inline std::atomic<int> otherFlights = 0, otherWinds = 0;

// The time after such a change in which the sensors still tell of what was before.
class Aftermath {
public:
    explicit Aftermath(int length)
        : length(length)
    {
    }

    // Once a cycle, with its length; all in milliseconds.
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
