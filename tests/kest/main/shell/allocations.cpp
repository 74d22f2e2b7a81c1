// The whole cockpit with nothing to do, and what it takes from the heap.
#include "kest/main/application.h"
#include "kest/main/core/crtx.h"
#include "tests/kest/main/shell/host.h"

#include <cstdlib>
#include <new>

static thread_local bool isCounted = false;
static std::atomic<int> allocations;

[[gnu::noinline]] void* operator new(size_t size, const std::nothrow_t&) noexcept
{
    allocations += isCounted;
    return malloc(size ? size : 1);
}
[[gnu::noinline]] void* operator new(size_t size)
{
    if (void* memory = operator new(size, std::nothrow))
        return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { free(memory); }

// From its first step on the simulation's thread is counted.
struct Counter : CRtx {
    using CRtx::CRtx;
    bool Run(RtxMode mode, double) override
    {
        isCounted = mode == RtxMode::Step;
        return true;
    }
};

class Allocations : public Host {
protected:
    Allocations() { application.SetDirectory(folder.c_str()); }
    ~Allocations() { application.Close(); }

    Counter counter { "COUNTER@counter" };
};

TEST_F(Allocations, QuietFramesNeedNone)
{
    application.Start(window, SW_SHOW);
    Layer::Advance(5000);
    int before = allocations;
    EXPECT_GT(before, 0); // it does count
    Layer::Advance(1000);
    EXPECT_EQ(allocations - before, 0);
}
