// Counts what a thread has taken from the heap. For one source of a test program: the operators are replaced
// for the whole of it.
#pragma once

#include <atomic>
#include <cstdlib>
#include <new>

static thread_local size_t allocations;
static std::atomic<size_t> allocationsOfAllThreads;

[[gnu::noinline]] void* operator new(size_t size, const std::nothrow_t&) noexcept
{
    allocations++;
    allocationsOfAllThreads.fetch_add(1, std::memory_order_relaxed);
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
