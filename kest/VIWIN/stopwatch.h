// How long something takes, in words.
#pragma once

#include <cstdint>
#include <string>

class Stopwatch {
public:
    void Start();
    void Stop();
    void ShowElapsed(const char* label = nullptr) const;
    void TraceElapsed(const char* label = nullptr) const; // to the debugger

private:
    int64_t start = 0, stop = 0; // ms
};
