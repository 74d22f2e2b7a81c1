#include "platform/sync/queue.h"

#include <algorithm>
#include <iterator>
#include <utility>
#include <waitedfor.h>

#include "platform/sync/kernel.h"

namespace Layer {

constexpr size_t mostArrived = 10'000; // with so many, the thread has stopped looking at its messages

bool PostToThread(DWORD thread, const MSG& message)
{
    KernelLock lock;
    Thread* receiver = Thread::Find(thread);
    if (!receiver || receiver->arrived.size() >= mostArrived)
        return false;
    receiver->arrived.push_back(message);
    lock.TellNews(*receiver, QS_POSTMESSAGE);
    return true;
}

bool TakePosted(MSG* message, const std::function<bool(const MSG&)>& fits, bool remove)
{
    Thread& self = Thread::Current();
    {
        KernelLock lock;
        self.news = 0;
        std::ranges::move(self.arrived, std::back_inserter(self.posted));
        self.arrived.clear();
    }
    auto found = std::ranges::find_if(self.posted, fits);
    if (found == self.posted.end())
        return false;
    *message = *found;
    if (remove) {
        KernelLock lock;
        self.posted.erase(found);
    }
    return true;
}

bool IsPosted(DWORD thread, const std::function<bool(const MSG&)>& fits)
{
    KernelLock lock;
    const Thread* receiver = Thread::Find(thread);
    return receiver
        && (std::ranges::any_of(receiver->arrived, fits) || std::ranges::any_of(receiver->posted, fits));
}

static bool Ask(DWORD thread, const std::shared_ptr<Call>& call)
{
    KernelLock lock;
    Thread* receiver = Thread::Find(thread);
    if (!receiver || receiver->dropsCalls)
        return false;
    receiver->calls.push_back(call);
    lock.TellNews(*receiver, QS_SENDMESSAGE);
    return true;
}

bool CallOnThread(DWORD thread, const std::function<void()>& work)
{
    if (thread == GetCurrentThreadId()) {
        work();
        return true;
    }
    return AwaitAnswer(AskThread(thread, &work, nullptr));
}

std::shared_ptr<Call> AskThread(DWORD thread, const std::function<void()>* work, const void* subject)
{
    auto call = std::make_shared<Call>(std::cref(*work), GetCurrentThreadId(), subject);
    return Ask(thread, call) ? call : nullptr;
}

bool AwaitAnswer(const std::shared_ptr<Call>& call)
{
    if (!call)
        return false;
    const std::shared_ptr<Waitable> end[] = { call };
    WaitFor({ .objects = end, .servesCalls = true });
    return !call->dropped;
}

void DropCallsAbout(const void* subject)
{
    std::vector<std::shared_ptr<Call>> dropped; // ends after the lock
    KernelLock lock;
    std::erase_if(Thread::Current().calls, [&](const auto& call) {
        if (call->subject != subject)
            return false;
        dropped.push_back(call);
        return true;
    });
    for (const auto& call : dropped) {
        call->dropped = call->finished = true;
        lock.Changed(*call);
    }
}

void TellThread(DWORD thread, std::function<void()> work)
{
    Ask(thread, std::make_shared<Call>(std::move(work)));
}

void ServeCalls()
{
    // Also when the call throws or ends the thread, whoever asked for it goes on.
    struct Service {
        Thread& self;
        std::shared_ptr<Call> call;
        ~Service()
        {
            KernelLock lock;
            std::erase(self.served, call); // unless it was dropped
            call->finished = true;
            lock.Changed(*call);
        }
    };

    Thread& self = Thread::Current();
    for (;;) {
        std::shared_ptr<Call> next;
        {
            KernelLock lock;
            if (self.calls.empty())
                return;
            next = std::move(self.calls.front());
            self.calls.pop_front();
            self.served.push_back(next);
        }
        {
            Service service { self, next };
            next->work();
        }
        if (self.served.empty()) {
            for (const auto& work : std::exchange(self.workAfterAnswer, {}))
                work();
        }
    }
}

bool AfterAnswer(std::function<void()> work)
{
    Thread& self = Thread::Current();
    KernelLock lock;
    if (std::ranges::none_of(self.served, [](const auto& call) { return call->caller; }))
        return false;
    self.workAfterAnswer.push_back(std::move(work));
    return true;
}

void WakeForNews(DWORD thread, UINT kinds)
{
    KernelLock lock;
    if (Thread* receiver = Thread::Find(thread))
        lock.TellNews(*receiver, kinds);
}

void SetNextDeadline(int64_t milliseconds)
{
    Thread& self = Thread::Current();
    KernelLock lock;
    self.nextNews = milliseconds < never / 1000 ? milliseconds * 1000 : never;
}

}

BOOL IsWaitedForBy(DWORD thread)
{
    const auto& served = Layer::Thread::Current().served;
    Layer::KernelLock lock;
    return std::ranges::any_of(served, [&](const auto& call) { return call->caller == thread; });
}

BOOL PostThreadMessageA(DWORD thread, UINT message, WPARAM wParam, LPARAM lParam)
{
    MSG posted { nullptr, message, wParam, lParam, GetTickCount(), {} };
    GetCursorPos(&posted.pt);
    if (Layer::PostToThread(thread, posted))
        return TRUE;
    SetLastError(ERROR_INVALID_THREAD_ID);
    return FALSE;
}
