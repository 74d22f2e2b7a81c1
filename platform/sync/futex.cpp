#include "platform/sync/futex.h"

#include <climits>
#include <ctime>
#include <linux/futex.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "platform/base/clock.h"

namespace Layer {

void SleepOn(const std::atomic<uint32_t>& word, uint32_t value, uint32_t bits, int64_t microseconds)
{
    timespec end;
    if (microseconds != never) {
        clock_gettime(CLOCK_MONOTONIC, &end);
        int64_t nanoseconds = end.tv_nsec + microseconds % 1'000'000 * 1000;
        end.tv_sec += microseconds / 1'000'000 + nanoseconds / 1'000'000'000;
        end.tv_nsec = nanoseconds % 1'000'000'000;
    }
    syscall(
        SYS_futex, &word, FUTEX_WAIT_BITSET, value, microseconds != never ? &end : nullptr, nullptr, bits);
}

void WakeSleepers(const void* word, uint32_t bits)
{
    syscall(SYS_futex, word, FUTEX_WAKE_BITSET, INT_MAX, nullptr, nullptr, bits);
}

}
