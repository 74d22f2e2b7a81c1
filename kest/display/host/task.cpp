#include "kest/display/host/task.h"

#include <algorithm>

void Task::CountDownLockout()
{
    // The period may have changed with the schedule, so the count can pass 0.
    lockout = std::max(lockout - period, 0);
    if (lockout == 0)
        Restart();
}
