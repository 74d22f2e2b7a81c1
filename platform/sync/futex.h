// How threads sleep and are woken, also across processes.
#pragma once

#include <atomic>
#include <cstdint>

namespace Layer {

// Sleeps while the word has the value, until somebody wakes one of the bits or the time is over. May return
// early: the caller looks again.
void SleepOn(const std::atomic<uint32_t>& word, uint32_t value, uint32_t bits, int64_t microseconds);

// The word is only an address here, its memory may be gone.
void WakeSleepers(const void* word, uint32_t bits);

}
