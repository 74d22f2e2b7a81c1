// Events, mutexes and semaphores.
#pragma once

#include "platform/sync/kernel.h"

namespace Layer {

// An object's state: its own, or bytes that processes of all versions share by its name, so without pointers.
template <typename State> class ObjectState {
public:
    ObjectState(const State& initial, std::unique_ptr<NamedMemory> named)
        : own(initial)
        , named(std::move(named))
        , state(this->named ? static_cast<State*>(this->named->bytes) : &own)
    {
    }
    State* operator->() { return state; }
    void Describe(Waitable& object) const
    {
        object.bell = named ? named->bell : 0;
        object.identity = state;
    }

private:
    State own;
    std::unique_ptr<NamedMemory> named;
    State* state;
};

// Base class, too, of what is signalled once and stays so, such as a process that has ended.
class Event : public Waitable {
public:
    struct State {
        bool manualReset, set;
    };
    Event(const State& initial, std::unique_ptr<NamedMemory> named = nullptr);

    void Set();
    void Reset();
    void Pulse(); // for those who wait now
    bool IsSignalled(const Thread&) override { return state->set; }
    DWORD Take(Thread&) override;
    void Expire() override { state->set = true; }

private:
    ObjectState<State> state;
};

class Semaphore : public Waitable {
public:
    struct State {
        LONG count, maximum;
    };
    Semaphore(const State& initial, std::unique_ptr<NamedMemory> named);

    bool Release(LONG count, LONG* previous);
    bool IsSignalled(const Thread&) override { return state->count > 0; }
    DWORD Take(Thread&) override;

private:
    ObjectState<State> state;
};

class Mutex : public Waitable {
public:
    struct State {
        int64_t holder;
        int depth; // how often the holder has taken it; 0: free
    };
    Mutex(const State& initial, std::unique_ptr<NamedMemory> named);

    bool Release();
    bool IsSignalled(const Thread& waiter) override;
    DWORD Take(Thread& waiter) override;

private:
    bool IsAbandoned();

    ObjectState<State> state;
};

}
