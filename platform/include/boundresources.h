// What bind_resources in cmake/ puts into a library or program: its resources, found again by FindResourceA.
#pragma once

#include <windef.h>

#pragma GCC visibility push(default)

struct BoundResource {
    WORD type, number;
    const char* name; // null when it has a number
    const void* data;
    DWORD size;
};

class BoundResources {
public:
    BoundResources(const BoundResource* first, size_t count);
    ~BoundResources();
    BoundResources(const BoundResources&) = delete;

private:
    HMODULE library;
};

#pragma GCC visibility pop
