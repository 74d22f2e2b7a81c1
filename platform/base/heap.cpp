// One heap for all threads, in huge pages: the start-up fills 30 MB, and on a virtual machine the page faults
// of small pages take longer than all the work in them.
#include <cstdint>
#include <cstdlib>
#include <malloc.h>
#include <sys/mman.h>

static const bool isHeapReady = [] {
    constexpr size_t page = 2 << 20, reserve = 64 << 20; // what nobody writes to takes no room
    mallopt(M_ARENA_MAX, 1);
    mallopt(M_MMAP_THRESHOLD, 32 << 20); // large blocks, too, lie where others have been freed
    mallopt(M_TOP_PAD, reserve);
    void* first = malloc(page); // the heap grows by it and the reserve
    const uintptr_t start = (uintptr_t(first) + page - 1) / page * page;
    madvise(reinterpret_cast<void*>(start), reserve, MADV_HUGEPAGE); // only a hint to the kernel
    free(first);
    return true;
}();
