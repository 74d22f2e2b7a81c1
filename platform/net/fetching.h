// For downloads and cabinets: the cache's limits, and functions of the machine's libraries.
#pragma once

#include <cstdint>
#include <dlfcn.h>
#include <string>

namespace Layer {

constexpr int64_t largestDownload = 500'000'000; // bytes, of an unpacked cabinet too; also in help.html
constexpr int64_t largestCache = 1'000'000'000; // bytes per program; must hold a download; also in help.html

// How many bytes a new file, or all files of a cabinet, may hold so that the cache stays within its limit.
int64_t RoomFor(const std::string& path);

// A function of one of the machine's libraries, which is loaded on first use; null when either is missing.
template <typename Call> Call* MachineCall(const char* library, const char* name)
{
    void* opened = dlopen(library, RTLD_NOW | RTLD_LOCAL);
    return opened ? reinterpret_cast<Call*>(dlsym(opened, name)) : nullptr;
}

}
