#include <algorithm>
#include <iterator>
#include <plainnumbers.h>
#include <pthread.h>
#include <sched.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "platform/sync/kernel.h"
#include "platform/sync/queue.h"

namespace Layer {

static std::atomic<DWORD> lastId;
static thread_local Thread* current;

Thread::Thread()
    : id(lastId += 4)
{
}

// The first thread ends with the program: then nobody is told anything any more.
struct EndOfThread {
    ~EndOfThread()
    {
        if (current && current->systemId != getpid())
            current->End();
    }
};
static thread_local EndOfThread endOfThread;

void Thread::Begin()
{
    [[maybe_unused]] volatile auto armed = &endOfThread; // constructed, so destroyed when the thread ends
    current = this;
    KernelLock lock;
    systemId = int(syscall(SYS_gettid));
    if (priority != THREAD_PRIORITY_NORMAL)
        ApplyPriority();
}

Thread& Thread::Current()
{
    if (!current) {
        auto thread = std::make_shared<Thread>();
        thread->isOutsider = true;
        thread->Begin();
        KernelLock().Add(thread);
    }
    return *current;
}

struct PriorityLevel {
    int priority, niceness; // added to the one that the program was started with
};

constexpr PriorityLevel levels[] = {
    { THREAD_PRIORITY_LOWEST, 10 },
    { THREAD_PRIORITY_BELOW_NORMAL, 5 },
    { THREAD_PRIORITY_NORMAL, 0 },
    { THREAD_PRIORITY_ABOVE_NORMAL, -5 },
    { THREAD_PRIORITY_HIGHEST, -10 },
    { THREAD_PRIORITY_TIME_CRITICAL, -15 },
};

static const PriorityLevel* FindLevel(int priority)
{
    auto level = std::ranges::find(levels, priority, &PriorityLevel::priority);
    return level == std::end(levels) ? nullptr : level;
}

// Where the system doesn't let the program raise a priority, the thread keeps the one that it has.
void Thread::ApplyPriority()
{
    static const int usual = getpriority(PRIO_PROCESS, 0); // no thread has another one yet
    sched_param first { .sched_priority = 1 };
    bool critical = priority == THREAD_PRIORITY_TIME_CRITICAL;
    if (!critical || sched_setscheduler(systemId, SCHED_FIFO, &first) != 0)
        setpriority(PRIO_PROCESS, id_t(systemId), usual + FindLevel(priority)->niceness);
}

void Thread::RunEndWork()
{
    while (!endWork.empty()) {
        std::function<void()> work = std::move(endWork.back());
        endWork.pop_back();
        work();
    }
}

void Thread::End()
{
    RunEndWork();
    current = nullptr;
    if (isShownHolder)
        HideHolder(HolderKey(id));
    DropCalls();
    std::shared_ptr<Thread> self; // ends after the lock

    KernelLock lock;
    ended = true;
    lock.Changed(*this);
    self = lock.Remove(*this);
}

void Thread::DropCalls()
{
    std::deque<std::shared_ptr<Call>> undone; // ends after the lock
    KernelLock lock;
    dropsCalls = true;
    undone.swap(calls);
    undone.insert(undone.end(), served.begin(), served.end());
    served.clear();
    for (const auto& call : undone) {
        call->dropped = call->finished = true;
        lock.Changed(*call);
    }
}

void LeaveOutsiders()
{
    constexpr int64_t patience = 1'000'000; // microseconds: begun calls still read their callers' data
    Thread& self = Thread::Current();
    std::vector<std::shared_ptr<Thread>> outsiders;
    std::vector<std::shared_ptr<Waitable>> begun;
    {
        KernelLock lock;
        for (const std::shared_ptr<Thread>& thread : lock.Threads()) {
            if (!thread->isOutsider || thread.get() == &self)
                continue;
            outsiders.push_back(thread);
            begun.insert(begun.end(), thread->served.begin(), thread->served.end());
        }
    }
    self.DropCalls();
    if (!begun.empty())
        WaitFor({ .objects = begun, .all = true, .until = ClockNow() + patience });
    for (const std::shared_ptr<Thread>& outsider : outsiders)
        outsider->DropCalls();
}

void Thread::ShowAsHolder()
{
    if (!isShownHolder)
        ShowHolder(HolderKey(id));
    isShownHolder = true;
}

void AtThreadEnd(std::function<void()> work) { Thread::Current().endWork.push_back(std::move(work)); }

struct ThreadStart {
    std::shared_ptr<Thread> thread;
    LPTHREAD_START_ROUTINE routine;
    LPVOID argument;
};

static void* RunThread(void* given)
{
    auto start = std::unique_ptr<ThreadStart>(static_cast<ThreadStart*>(given));
    Thread& thread = *start->thread;
    const PlainNumbers plain(PlainNumbers::thread);
    thread.Begin();
    KernelLock().AwaitTurn(thread);
    thread.exitCode = start->routine(start->argument);
    thread.RunEndWork(); // while the thread's own data still stand
    return nullptr;
}

// A requested stack size is a minimum: drivers and libraries run on these threads too.
static bool StartDetached(SIZE_T stackSize, ThreadStart* start)
{
    pthread_attr_t attributes;
    pthread_attr_init(&attributes);
    pthread_attr_setdetachstate(&attributes, PTHREAD_CREATE_DETACHED);
    constexpr size_t unit = 0x10000;
    size_t usual = 0;
    pthread_attr_getstacksize(&attributes, &usual);
    pthread_attr_setstacksize(&attributes, std::max<size_t>(usual, (stackSize + unit - 1) / unit * unit));
    pthread_t system;
    int error = pthread_create(&system, &attributes, RunThread, start);
    pthread_attr_destroy(&attributes);
    return error == 0;
}

}

using namespace Layer;

HANDLE CreateThread(
    SECURITY_ATTRIBUTES*, SIZE_T stackSize, LPTHREAD_START_ROUTINE routine, LPVOID argument, DWORD, DWORD* id)
{
    Thread::Current(); // the one who starts it counts as running too, from now on
    auto thread = std::make_shared<Thread>();
    {
        KernelLock lock;
        lock.Add(thread); // messages may be posted to it before it runs
        lock.QueueForTurn(*thread);
    }
    if (id)
        *id = thread->id;
    auto start = new ThreadStart { thread, routine, argument };
    if (!StartDetached(stackSize, start)) {
        delete start;
        KernelLock().Remove(*thread);
        SetLastError(ERROR_NOT_ENOUGH_MEMORY);
        return nullptr;
    }
    return NewHandle(thread);
}

uintptr_t _beginthreadex(
    void*, unsigned stackSize, unsigned (*routine)(void*), void* argument, unsigned flags, unsigned* id)
{
    return reinterpret_cast<uintptr_t>(CreateThread(nullptr, stackSize, routine, argument, flags, id));
}

// Leaves by unwinding, so the callers' objects are destroyed. A "catch (...)" on the way must throw on.
void ExitThread(DWORD exitCode)
{
    Thread& self = Thread::Current();
    self.exitCode = exitCode;
    self.RunEndWork();
    pthread_exit(nullptr);
}

void _endthreadex(unsigned exitCode) { ExitThread(exitCode); }

BOOL GetExitCodeThread(HANDLE handle, DWORD* exitCode)
{
    auto thread = FindObject<Thread>(handle);
    if (!thread)
        return FALSE;
    KernelLock lock;
    *exitCode = thread->ended ? thread->exitCode : STILL_ACTIVE;
    return TRUE;
}

BOOL SetThreadPriority(HANDLE handle, int priority)
{
    auto thread = FindObject<Thread>(handle);
    if (!thread)
        return FALSE;
    if (!FindLevel(priority)) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return FALSE;
    }
    KernelLock lock;
    thread->priority = priority;
    if (thread->systemId && !thread->ended)
        thread->ApplyPriority();
    return TRUE;
}

DWORD GetCurrentThreadId() { return Thread::Current().id; }
