// Memory blocks by handle. Here a block never moves, so its handle is its address.
#include <cstdlib>
#include <cstring>
#include <winbase.h>

struct BlockHead {
    alignas(16) SIZE_T size;
};

static BlockHead* HeadOf(HGLOBAL memory) { return static_cast<BlockHead*>(memory) - 1; }

static HGLOBAL Failed()
{
    SetLastError(ERROR_NOT_ENOUGH_MEMORY);
    return nullptr;
}

HGLOBAL GlobalAlloc(UINT flags, SIZE_T bytes) { return GlobalReAlloc(nullptr, bytes, flags); }

HGLOBAL GlobalReAlloc(HGLOBAL memory, SIZE_T bytes, UINT flags)
{
    SIZE_T old = GlobalSize(memory);
    if (bytes > PTRDIFF_MAX - sizeof(BlockHead))
        return Failed();
    auto head
        = static_cast<BlockHead*>(realloc(memory ? HeadOf(memory) : nullptr, sizeof(BlockHead) + bytes));
    if (!head)
        return Failed();
    head->size = bytes;
    if (flags & GMEM_ZEROINIT && bytes > old)
        memset(reinterpret_cast<char*>(head + 1) + old, 0, bytes - old);
    return head + 1;
}

HGLOBAL GlobalFree(HGLOBAL memory)
{
    if (memory)
        free(HeadOf(memory));
    return nullptr;
}

SIZE_T GlobalSize(HGLOBAL memory) { return memory ? HeadOf(memory)->size : 0; }

LPVOID GlobalLock(HGLOBAL memory) { return memory; }

BOOL GlobalUnlock(HGLOBAL) { return TRUE; }
