#include "platform/base/shortage.h"

#include <atomic>
#include <cstdio>
#include <new>
#include <sys/mman.h>

namespace Layer {

bool IsMemoryShort()
{
    constexpr size_t largeLibrary = 256 << 20;
    void* tried = mmap(nullptr, largeLibrary, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    return tried == MAP_FAILED || munmap(tried, largeLibrary) != 0;
}

void SayThatMemoryIsShort()
{
    static std::atomic<bool> isSaid;
    if (!isSaid.exchange(true))
        fputs("There is too little memory for the program. Does \"ulimit -v\" limit it?\n", stderr);
}

[[maybe_unused]] static const auto previousHandler = std::set_new_handler([] {
    SayThatMemoryIsShort();
    throw std::bad_alloc();
});

}
