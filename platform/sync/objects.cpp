#include "platform/sync/objects.h"

namespace Layer {

Event::Event(const State& initial, std::unique_ptr<NamedMemory> named)
    : state(initial, std::move(named))
{
    state.Describe(*this);
}

void Event::Set()
{
    KernelLock lock(bell);
    state->set = true;
    lock.Changed(*this);
}

void Event::Reset()
{
    KernelLock lock(bell);
    lock.RingAlarms(); // what was due before is reset with it
    state->set = false;
}

void Event::Pulse()
{
    KernelLock lock(bell);
    lock.RingAlarms();
    state->set = true;
    lock.Changed(*this);
    state->set = false;
}

DWORD Event::Take(Thread&)
{
    if (!state->manualReset)
        state->set = false;
    return WAIT_OBJECT_0;
}

Semaphore::Semaphore(const State& initial, std::unique_ptr<NamedMemory> named)
    : state(initial, std::move(named))
{
    state.Describe(*this);
}

bool Semaphore::Release(LONG count, LONG* previous)
{
    KernelLock lock(bell);
    if (count > state->maximum - state->count)
        return false;
    if (previous)
        *previous = state->count;
    state->count += count;
    lock.Changed(*this);
    return true;
}

DWORD Semaphore::Take(Thread&)
{
    state->count--;
    return WAIT_OBJECT_0;
}

Mutex::Mutex(const State& initial, std::unique_ptr<NamedMemory> named)
    : state(initial, std::move(named))
{
    state.Describe(*this);
    ownerMayDie = bell != 0;
}

static bool IsOwn(int64_t holder) { return holder >> 32 == HolderKey(0) >> 32; }

// The holder has ended without giving the mutex back.
bool Mutex::IsAbandoned()
{
    if (state->depth == 0)
        return false;
    return IsOwn(state->holder) ? !Thread::Find(DWORD(state->holder)) : !HolderLives(state->holder);
}

bool Mutex::IsSignalled(const Thread& waiter)
{
    return state->depth == 0 || state->holder == HolderKey(waiter.id) || IsAbandoned();
}

DWORD Mutex::Take(Thread& waiter)
{
    bool abandoned = IsAbandoned();
    if (abandoned)
        state->depth = 0;
    state->holder = HolderKey(waiter.id);
    state->depth++;
    if (bell)
        waiter.ShowAsHolder();
    return abandoned ? WAIT_ABANDONED_0 : WAIT_OBJECT_0;
}

bool Mutex::Release()
{
    int64_t self = HolderKey(Thread::Current().id);
    KernelLock lock(bell);
    if (state->depth == 0 || state->holder != self)
        return false;
    if (--state->depth == 0)
        lock.Changed(*this);
    return true;
}

// Makes the object, or opens the one that has the name already.
template <typename Kind>
static HANDLE Create(const char* kind, LPCSTR name, const typename Kind::State& initial)
{
    std::unique_ptr<NamedMemory> named;
    if (name && *name) {
        named = NamedMemory::Open(kind, name, sizeof initial,
            [&](void* bytes) { *static_cast<typename Kind::State*>(bytes) = initial; });
        if (!named)
            return nullptr;
    }
    DWORD error = named && named->existed ? ERROR_ALREADY_EXISTS : NO_ERROR;
    HANDLE handle = NewHandle(std::make_shared<Kind>(initial, std::move(named)));
    SetLastError(error);
    return handle;
}

static BOOL Succeed(bool done, DWORD error)
{
    if (!done)
        SetLastError(error);
    return done;
}

}

using namespace Layer;

HANDLE CreateEventA(SECURITY_ATTRIBUTES*, BOOL manualReset, BOOL initialState, LPCSTR name)
{
    return Create<Event>("event", name, { manualReset != FALSE, initialState != FALSE });
}

BOOL SetEvent(HANDLE handle)
{
    auto event = FindObject<Event>(handle);
    if (event)
        event->Set();
    return event != nullptr;
}

HANDLE CreateMutexA(SECURITY_ATTRIBUTES*, BOOL initialOwner, LPCSTR name)
{
    if (!initialOwner)
        return Create<Mutex>("mutex", name, { 0, 0 });
    Thread& self = Thread::Current();
    if (name && *name && !NamesArePrivate())
        self.ShowAsHolder(); // before another process can see the mutex
    return Create<Mutex>("mutex", name, { HolderKey(self.id), 1 });
}

BOOL ReleaseMutex(HANDLE handle)
{
    auto mutex = FindObject<Mutex>(handle);
    return mutex && Succeed(mutex->Release(), ERROR_NOT_OWNER);
}

HANDLE CreateSemaphoreA(SECURITY_ATTRIBUTES*, LONG initialCount, LONG maximumCount, LPCSTR name)
{
    if (maximumCount <= 0 || initialCount < 0 || initialCount > maximumCount) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    return Create<Semaphore>("semaphore", name, { initialCount, maximumCount });
}

BOOL ReleaseSemaphore(HANDLE handle, LONG count, LONG* previousCount)
{
    auto semaphore = FindObject<Semaphore>(handle);
    if (!semaphore)
        return FALSE;
    if (count <= 0)
        return Succeed(false, ERROR_INVALID_PARAMETER);
    return Succeed(semaphore->Release(count, previousCount), ERROR_TOO_MANY_POSTS);
}
