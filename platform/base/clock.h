// The layer's clock. The program above has no other, so a test can stop it and step it.
#pragma once

#include <cstdint>

namespace Layer {

constexpr int64_t never = INT64_MAX;

// Microseconds since the program started.
int64_t ClockNow();

// Once the program runs, only the thread scheduler (sync) stops and moves it.
bool ClockIsStopped();
void SetStoppedClock(int64_t now);
void StopClockAtFixedDate(); // at 0, before anybody has asked for the time

}
