// Which threads run, which sleep and what for. All of it, with every object that can be waited for, stands
// under one lock: so a look at several objects is atomic, and "everybody sleeps" is known exactly.
#pragma once

#include <array>
#include <atomic>
#include <deque>
#include <functional>
#include <optional>
#include <span>
#include <vector>
#include <winuser.h>

#include "platform/base/clock.h"
#include "platform/base/handles.h"
#include "platform/sync/names.h"

namespace Layer {

class Thread;

// Something to wait for. The calls come with the kernel locked.
class Waitable : public KernelObject {
public:
    virtual bool IsSignalled(const Thread& waiter) = 0;
    // The wait succeeds: WAIT_OBJECT_0, or WAIT_ABANDONED_0 when the last owner ended without giving it back.
    virtual DWORD Take(Thread&) { return WAIT_OBJECT_0; }
    virtual void Expire() { } // an alarm for this object goes off

    uint32_t bell = 0; // the bit of Bell() that wakes other processes; 0 when none can know it by name
    const void* identity = this; // the same for objects that were opened by one name
    bool ownerMayDie = false; // in another process, and then nobody rings the bell
};

constexpr DWORD everybodySleeps = 0x10000;

struct Wait {
    std::span<const std::shared_ptr<Waitable>> objects;
    bool all = false;
    UINT news = 0; // QS_ bits that end the wait too
    bool servesCalls = false; // does what other threads ask for meanwhile
    bool untilIdle = false; // ends with everybodySleeps
    int64_t until = never;
    int64_t drivesClockTo = -1; // with untilIdle: all that is due by then on the stopped clock happens first

    uint32_t bells = 0;
    bool ownerMayDie = false;
    std::optional<DWORD> result; // set by whoever makes the wait succeed
};

// The index of the object, with WAIT_ABANDONED_0 added where that is due; the number of objects for news;
// WAIT_TIMEOUT.
DWORD WaitFor(Wait wait);

// Signals an object at a moment without a timer's thread: whoever waits for the object wakes by itself then.
// Only while the clock runs: on the stopped one threads take turns, and each timer needs its own thread.
struct Alarm {
    UINT id;
    std::shared_ptr<Waitable> object;
    int64_t due;
    int64_t period; // 0: only once
};

// The first moment of the period that hasn't passed: those before it melt into one.
int64_t NextMoment(int64_t due, int64_t period);

void GiveAlarmsThreads(); // when the clock has been stopped

// The thread runs, or waits for something that the layer doesn't know.
bool IsAtWork(DWORD thread);

// Work that another thread asks for, signalled when it's done.
struct Call : Waitable {
    explicit Call(std::function<void()> work, DWORD caller = 0, const void* subject = nullptr)
        : work(std::move(work))
        , caller(caller)
        , subject(subject)
    {
    }
    bool IsSignalled(const Thread&) override { return finished; }

    const std::function<void()> work;
    const DWORD caller; // the thread that waits for it; 0: none
    const void* const subject; // with whose end the call loses its sense; null: never
    bool finished = false;
    bool dropped = false; // its thread or its subject ended first
};

class Thread : public Waitable {
public:
    Thread();

    // A thread that the layer didn't start is known from its first call that comes here.
    static Thread& Current();
    static Thread* Find(DWORD id); // with the kernel locked; null when it has ended
    void Begin(); // on the thread itself, as RunEndWork and End
    void RunEndWork();
    void End();
    void DropCalls(); // now and later: whoever waits for this thread goes on
    void ApplyPriority();
    void ShowAsHolder(); // to other processes, of named mutexes

    bool IsSignalled(const Thread&) override { return ended; }

    const DWORD id;
    DWORD exitCode = 0;

    // Under the kernel's lock
    int systemId = 0; // 0 until it runs
    bool isOutsider = false; // the layer hasn't started it
    int priority = THREAD_PRIORITY_NORMAL;
    bool ended = false;
    std::deque<MSG> arrived;
    std::deque<std::shared_ptr<Call>> calls;
    std::vector<std::shared_ptr<Call>> served; // begun, the innermost last
    bool dropsCalls = false;
    UINT news = 0;
    int64_t nextNews = never;
    Wait* wait = nullptr; // null while it runs
    bool awaitsTurn = false;
    int processor = -1; // to which it is pinned
    std::atomic<uint32_t> wakeUps = 0;

    std::deque<MSG> posted; // messages that it has looked at; the thread itself reads this without the lock

    // Used by the thread alone
    std::vector<std::function<void()>> endWork, workAfterAnswer;
    bool isShownHolder = false;
};

// At the program's end: nobody waits any more for this thread, nor for those that the layer hasn't started.
void LeaveOutsiders();

// Nobody is woken before the lock is free again, and no foreign code runs while it is held.
class KernelLock {
public:
    explicit KernelLock(uint32_t bells = 0); // with bells, the names are locked too
    ~KernelLock();

    const std::vector<std::shared_ptr<Thread>>& Threads() const;
    void Add(std::shared_ptr<Thread> thread); // it counts as running from now on
    std::shared_ptr<Thread> Remove(Thread& thread); // to be let go after the lock
    void Changed(const Waitable& object); // hands it to those who wait for it, first come, first served
    void TellNews(Thread& thread, UINT kinds);
    void Wake(Thread& thread); // from this moment it counts as running
    void Sleep(Thread& self, Wait& wait);
    void CountAsleepOutside(int change);

    void Arm(Alarm alarm);
    bool Disarm(UINT id); // false when it has gone off for the last time
    std::vector<Alarm> TakeAlarms();
    void RingAlarms(); // before anybody looks at an object

    // On the stopped clock threads run one at a time, in the order in which they were started or woken, each
    // until it waits again: so runs repeat exactly. Beside them run the one that drives the clock and,
    // until they wait again, those that the layer didn't start or that come back from an OutsideWait.
    void QueueForTurn(Thread& thread);
    void AwaitTurn(Thread& self);

private:
    // Moves the stopped clock to the next deadline, if that isn't after `latest`, and wakes its thread. Of
    // several with the same deadline it wakes one, the driver first; the next when everybody sleeps again.
    bool WakeNextDue(int64_t latest, Thread* driver = nullptr);
    void Ring(std::vector<Alarm>::iterator alarm);
    void EndTurn(const Thread& thread);
    void Rouse(Thread& thread);
    void Lock();
    void Unlock();
    void ActWhenAllSleep();

    const uint32_t bells;
    uint32_t rung = 0;
    std::array<const void*, 16> woken;
    size_t wokenCount = 0;
};

// While this lives, the thread counts as waiting: it is in a call outside the layer, such as a socket's read.
class OutsideWait {
public:
    OutsideWait();
    ~OutsideWait();
};

}
