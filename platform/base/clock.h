// The layer's clock. Nothing else in the program asks for the time, so a test can stop it and step it.
#pragma once

#include <cstdint>

namespace Layer {

constexpr int64_t never = INT64_MAX;

// Microseconds since the program started.
int64_t ClockNow();

// Stopped and moved only by the thread scheduler (sync).
bool ClockIsStopped();
void SetStoppedClock(int64_t now);
void StopClockAtFixedDate(); // at 0, before anybody has asked for the time

}
