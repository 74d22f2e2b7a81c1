#include "platform/user/threads.h"

#include <algorithm>
#include <memory>
#include <unordered_map>

#include "platform/sync/queue.h"
#include "platform/user/create.h"
#include "platform/user/hooks.h"
#include "platform/user/window.h"

namespace Layer {

static auto& Threads()
{
    static auto& threads = *new std::unordered_map<DWORD, std::unique_ptr<WindowThread>>;
    return threads;
}

static void EndThisThread()
{
    DestroyWindowsOfThread();
    ForgetHooks();
    WindowsLock lock;
    LeaveInput(ThisThread());
    Threads().erase(GetCurrentThreadId());
}

WindowThread& ThisThread()
{
    WindowsLock lock;
    auto& thread = Threads()[GetCurrentThreadId()];
    if (!thread) {
        thread = std::make_unique<WindowThread>(WindowThread { GetCurrentThreadId() });
        AtThreadEnd(EndThisThread);
    }
    return *thread;
}

WindowThread* FindThread(DWORD thread)
{
    auto found = Threads().find(thread);
    return found == Threads().end() ? nullptr : found->second.get();
}

void AnnouncePaint(DWORD id)
{
    if (WindowThread* thread = FindThread(id)) {
        thread->mayHavePaint = true;
        WakeForNews(id, QS_PAINT);
    }
}

MessageFilter::MessageFilter(HWND window, UINT first, UINT last)
    : first(first)
    , last(last)
{
    if (!window)
        return;
    windows.push_back(window);
    WindowsLock lock;
    if (Window* outer = Lookup(window))
        EachWithin(*outer, [&](const Window& inner) { windows.push_back(inner.handle); });
}

bool MessageFilter::Fits(HWND target, UINT message) const
{
    if ((first || last) && (message < first || message > last))
        return false;
    return windows.empty() || std::ranges::count(windows, target) > 0;
}

}
