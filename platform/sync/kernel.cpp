#include "platform/sync/kernel.h"

#include <algorithm>
#include <mutex>
#include <sched.h>
#include <utility>

#include "platform/sync/futex.h"
#include "platform/sync/queue.h"

namespace Layer {

struct Kernel {
    std::mutex lock;
    std::vector<std::shared_ptr<Thread>> threads;
    std::vector<Thread*> sleepers; // in the order in which they fell asleep
    std::vector<Alarm> alarms; // none on the stopped clock
    size_t asleepOutside = 0;
    std::vector<Thread*> turns; // on the stopped clock: the first one runs, the others wait for it
};

// Never destroyed: threads may still run while the program ends.
static Kernel& TheKernel()
{
    static Kernel& kernel = *new Kernel;
    return kernel;
}

constexpr int64_t lookForDeadOwners = 20'000; // microseconds

// Tries the wait on the thread's behalf: all or nothing.
static bool Succeeds(Thread& thread, Wait& wait)
{
    auto isSignalled = [&](const auto& object) { return object->IsSignalled(thread); };
    bool hasNews = thread.news & wait.news;
    if (wait.all) {
        if (!std::ranges::all_of(wait.objects, isSignalled) || (wait.news && !hasNews))
            return false;
        wait.result = WAIT_OBJECT_0;
        for (const auto& object : wait.objects)
            *wait.result |= object->Take(thread);
        return true;
    }
    auto found = std::ranges::find_if(wait.objects, isSignalled);
    if (found == wait.objects.end() && !hasNews)
        return false;
    wait.result = DWORD(found - wait.objects.begin());
    if (found != wait.objects.end())
        *wait.result += (*found)->Take(thread);
    return true;
}

// A thread that waits for named objects has to look by itself, with the names locked.
static bool MustWake(Thread& thread) { return thread.wait->bells || Succeeds(thread, *thread.wait); }

static bool WaitsFor(const Thread& thread, const Waitable& object)
{
    return std::ranges::any_of(
        thread.wait->objects, [&](const auto& other) { return other->identity == object.identity; });
}

static int64_t NextDeadline(const Thread& thread)
{
    if (!thread.wait)
        return thread.nextNews;
    return std::min(thread.wait->until, thread.wait->news ? thread.nextNews : never);
}

static int64_t NextAlarm(const Thread& thread)
{
    int64_t next = never;
    for (const Alarm& alarm : TheKernel().alarms) {
        if (alarm.due < next && WaitsFor(thread, *alarm.object))
            next = alarm.due;
    }
    return next;
}

int64_t NextMoment(int64_t due, int64_t period) { return due + ((ClockNow() - due) / period + 1) * period; }

DWORD WaitFor(Wait wait)
{
    Thread& self = Thread::Current();
    for (const auto& object : wait.objects) {
        wait.bells |= object->bell;
        wait.ownerMayDie |= object->ownerMayDie;
    }
    for (;;) {
        if (wait.servesCalls)
            ServeCalls();
        KernelLock lock(wait.bells);
        while (!wait.servesCalls || self.calls.empty()) {
            lock.RingAlarms();
            if (wait.news && self.nextNews <= ClockNow()) {
                self.nextNews = never;
                self.news |= QS_TIMER;
            }
            if (Succeeds(self, wait))
                return *wait.result;
            if (wait.until <= ClockNow())
                return WAIT_TIMEOUT;
            lock.Sleep(self, wait);
            if (wait.result)
                return *wait.result;
        }
    }
}

KernelLock::KernelLock(uint32_t bells)
    : bells(bells)
{
    Lock();
}

KernelLock::~KernelLock() { Unlock(); }

void KernelLock::Lock()
{
    TheKernel().lock.lock();
    if (bells)
        LockNames();
}

void KernelLock::Unlock()
{
    if (rung)
        ++Bell();
    if (bells)
        UnlockNames();
    TheKernel().lock.unlock();
    if (rung)
        WakeSleepers(&Bell(), rung);
    for (size_t i = 0; i < wokenCount; i++)
        WakeSleepers(woken[i], ~0u);
    rung = 0;
    wokenCount = 0;
}

const std::vector<std::shared_ptr<Thread>>& KernelLock::Threads() const { return TheKernel().threads; }

void KernelLock::Add(std::shared_ptr<Thread> thread) { TheKernel().threads.push_back(std::move(thread)); }

std::shared_ptr<Thread> KernelLock::Remove(Thread& thread)
{
    Kernel& kernel = TheKernel();
    auto place = std::ranges::find(kernel.threads, &thread, &std::shared_ptr<Thread>::get);
    std::shared_ptr<Thread> removed = std::move(*place);
    kernel.threads.erase(place);
    EndTurn(thread);
    // Its mutexes are free now.
    for (Thread* sleeper : std::vector(kernel.sleepers)) {
        if (MustWake(*sleeper))
            Wake(*sleeper);
    }
    ActWhenAllSleep();
    return removed;
}

void KernelLock::Changed(const Waitable& object)
{
    rung |= object.bell;
    std::vector<Thread*>& sleepers = TheKernel().sleepers;
    for (size_t i = 0; i < sleepers.size();) {
        Thread& thread = *sleepers[i];
        bool waitsForIt = (thread.wait->bells & object.bell) || WaitsFor(thread, object);
        if (waitsForIt && MustWake(thread))
            Wake(thread);
        else
            i++;
    }
}

void KernelLock::TellNews(Thread& thread, UINT kinds)
{
    thread.news |= kinds;
    if (!thread.wait)
        return;
    bool isCalled = thread.wait->servesCalls && !thread.calls.empty();
    if (isCalled || ((thread.news & thread.wait->news) && MustWake(thread)))
        Wake(thread);
}

void KernelLock::Wake(Thread& thread)
{
    if (!thread.wait)
        return;
    uint32_t itsBells = thread.wait->bells;
    bool drives = thread.wait->result == everybodySleeps;
    thread.wait = nullptr;
    std::erase(TheKernel().sleepers, &thread);
    rung |= itsBells;
    if (!drives)
        QueueForTurn(thread);
    if (!itsBells && !thread.awaitsTurn)
        Rouse(thread);
}

void KernelLock::QueueForTurn(Thread& thread)
{
    if (!ClockIsStopped())
        return;
    thread.awaitsTurn = !TheKernel().turns.empty();
    TheKernel().turns.push_back(&thread);
}

void KernelLock::AwaitTurn(Thread& self)
{
    while (self.awaitsTurn) {
        uint32_t seen = self.wakeUps;
        Unlock();
        SleepOn(self.wakeUps, seen, ~0u, never);
        Lock();
    }
}

void KernelLock::EndTurn(const Thread& thread)
{
    std::vector<Thread*>& turns = TheKernel().turns;
    if (std::erase(turns, &thread) && !turns.empty() && std::exchange(turns.front()->awaitsTurn, false))
        Rouse(*turns.front());
}

// Threads that take turns need only one processor, and waking one there is ten times as fast as on another.
// Now and then the system may choose anew, for others use the machine too.
static void KeepOnThisProcessor(Thread& thread)
{
    constexpr int anywhere = -1, turnsInOnePlace = 500;
    static const cpu_set_t allowed = [] {
        cpu_set_t set;
        sched_getaffinity(0, sizeof set, &set);
        return set;
    }();
    static unsigned turns;
    int processor = ++turns % turnsInOnePlace ? sched_getcpu() : anywhere;
    if (!thread.systemId || std::exchange(thread.processor, processor) == processor)
        return;
    cpu_set_t only {};
    if (processor != anywhere)
        CPU_SET(processor, &only);
    sched_setaffinity(thread.systemId, sizeof only, processor == anywhere ? &allowed : &only);
}

void KernelLock::Rouse(Thread& thread)
{
    if (ClockIsStopped())
        KeepOnThisProcessor(thread);
    ++thread.wakeUps;
    if (wokenCount < woken.size())
        woken[wokenCount++] = &thread.wakeUps;
    else
        WakeSleepers(&thread.wakeUps, ~0u);
}

void KernelLock::Sleep(Thread& self, Wait& wait)
{
    self.wait = &wait;
    TheKernel().sleepers.push_back(&self);
    EndTurn(self);
    ActWhenAllSleep();
    while (self.wait) {
        int64_t left = std::min(NextDeadline(self), NextAlarm(self));
        if (ClockIsStopped())
            left = never; // whoever moves the clock wakes the thread
        else if (left != never && (left -= ClockNow()) <= 0)
            break;
        if (wait.ownerMayDie)
            left = std::min(left, lookForDeadOwners);

        std::atomic<uint32_t>& word = bells ? Bell() : self.wakeUps;
        uint32_t seen = word;
        Unlock();
        SleepOn(word, seen, bells ? bells : ~0u, left);
        Lock();
        if (bells)
            break; // another process may have changed something
    }
    if (self.wait) {
        self.wait = nullptr;
        std::erase(TheKernel().sleepers, &self);
    }
    AwaitTurn(self);
}

void KernelLock::CountAsleepOutside(int change)
{
    TheKernel().asleepOutside += change;
    EndTurn(Thread::Current());
    ActWhenAllSleep();
}

// Nothing can happen any more before the clock moves.
void KernelLock::ActWhenAllSleep()
{
    Kernel& kernel = TheKernel();
    if (kernel.sleepers.size() + kernel.asleepOutside < kernel.threads.size())
        return;
    auto idler
        = std::ranges::find_if(kernel.sleepers, [](Thread* thread) { return thread->wait->untilIdle; });
    if (idler == kernel.sleepers.end()) {
        if (ClockIsStopped())
            WakeNextDue(never - 1);
    } else if (Thread& driver = **idler; !WakeNextDue(driver.wait->drivesClockTo, &driver)) {
        driver.wait->result = everybodySleeps;
        Wake(driver);
    }
}

bool KernelLock::WakeNextDue(int64_t latest, Thread* driver)
{
    Thread* next = driver;
    for (Thread* sleeper : TheKernel().sleepers) {
        if (!next || NextDeadline(*sleeper) < NextDeadline(*next))
            next = sleeper;
    }
    if (!next || NextDeadline(*next) > latest)
        return false;
    SetStoppedClock(std::max(ClockNow(), NextDeadline(*next)));
    Wake(*next);
    return true;
}

void KernelLock::Arm(Alarm alarm)
{
    for (Thread* sleeper : TheKernel().sleepers) {
        if (WaitsFor(*sleeper, *alarm.object)) { // it has to sleep less long
            rung |= sleeper->wait->bells;
            Rouse(*sleeper);
        }
    }
    TheKernel().alarms.push_back(std::move(alarm));
}

bool KernelLock::Disarm(UINT id)
{
    RingAlarms();
    return std::erase_if(TheKernel().alarms, [=](const Alarm& alarm) { return alarm.id == id; }) > 0;
}

std::vector<Alarm> KernelLock::TakeAlarms()
{
    RingAlarms();
    return std::exchange(TheKernel().alarms, {});
}

void KernelLock::RingAlarms()
{
    std::vector<Alarm>& alarms = TheKernel().alarms;
    if (alarms.empty())
        return;
    const int64_t now = ClockNow();
    auto isDue = [=](const Alarm& alarm) { return alarm.due <= now; };
    for (auto due = alarms.begin(); (due = std::ranges::find_if(alarms, isDue)) != alarms.end();)
        Ring(due);
}

void KernelLock::Ring(std::vector<Alarm>::iterator alarm)
{
    std::vector<Alarm>& alarms = TheKernel().alarms;
    const std::shared_ptr<Waitable> object = alarm->object;
    if (alarm->period == 0)
        alarms.erase(alarm);
    else
        alarm->due = NextMoment(alarm->due, alarm->period);
    object->Expire();
    Changed(*object);
}

OutsideWait::OutsideWait()
{
    Thread::Current();
    KernelLock().CountAsleepOutside(1);
}

OutsideWait::~OutsideWait() { KernelLock().CountAsleepOutside(-1); }

bool IsAtWork(DWORD id)
{
    const KernelLock kernel;
    const Thread* thread = Thread::Find(id);
    return thread && !thread->wait;
}

Thread* Thread::Find(DWORD id)
{
    std::vector<std::shared_ptr<Thread>>& threads = TheKernel().threads;
    auto found = std::ranges::find(threads, id, [](const auto& thread) { return thread->id; });
    return found == threads.end() ? nullptr : found->get();
}

}
