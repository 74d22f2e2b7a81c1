#include <algorithm>
#include <sched.h>

#include "platform/sync/kernel.h"
#include "platform/sync/queue.h"

namespace Layer {

static int64_t After(DWORD milliseconds)
{
    return milliseconds == INFINITE ? never : ClockNow() + int64_t { milliseconds } * 1000;
}

static bool HasTwice(std::span<const std::shared_ptr<Waitable>> objects)
{
    for (size_t i = 1; i < objects.size(); i++) {
        if (std::ranges::count(objects.first(i), objects[i]))
            return true;
    }
    return false;
}

static DWORD WaitForHandles(DWORD count, const HANDLE* handles, DWORD milliseconds, Wait wait)
{
    std::array<std::shared_ptr<Waitable>, MAXIMUM_WAIT_OBJECTS> objects;
    if (count > objects.size() - (wait.news != 0)) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return WAIT_FAILED;
    }
    for (DWORD i = 0; i < count; i++) {
        objects[i] = FindObject<Waitable>(handles[i]);
        if (!objects[i])
            return WAIT_FAILED;
    }
    wait.objects = std::span(objects.data(), count);
    wait.until = After(milliseconds);
    if (wait.all && HasTwice(wait.objects)) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return WAIT_FAILED;
    }
    return WaitFor(wait);
}

}

using namespace Layer;

DWORD WaitForSingleObject(HANDLE object, DWORD milliseconds)
{
    return WaitForHandles(1, &object, milliseconds, {});
}

DWORD WaitForMultipleObjects(DWORD count, const HANDLE* objects, BOOL waitAll, DWORD milliseconds)
{
    if (count == 0) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return WAIT_FAILED;
    }
    return WaitForHandles(count, objects, milliseconds, { .all = waitAll != FALSE });
}

DWORD MsgWaitForMultipleObjects(
    DWORD count, const HANDLE* objects, BOOL waitAll, DWORD milliseconds, DWORD wakeMask)
{
    return WaitForHandles(count, objects, milliseconds,
        { .all = waitAll != FALSE && count > 0, .news = wakeMask, .servesCalls = true });
}

void Sleep(DWORD milliseconds)
{
    if (milliseconds == 0)
        sched_yield();
    else
        WaitFor({ .until = After(milliseconds) });
}
