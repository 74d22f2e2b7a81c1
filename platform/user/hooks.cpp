#include "platform/user/hooks.h"

#include <algorithm>
#include <atomic>
#include <cassert>
#include <vector>

#include "platform/user/window.h"

namespace Layer {

struct Hook {
    HHOOK handle;
    int kind;
    HOOKPROC procedure;
    DWORD thread; // 0: all
};

static std::vector<Hook>& Hooks()
{
    static std::vector<Hook>& hooks = *new std::vector<Hook>; // the latest last
    return hooks;
}

static std::atomic<int> hookCount; // while it is 0, messages needn't take the lock

// The chain that is being run: each procedure calls the next one itself.
struct RunningChain {
    int kind;
    HHOOK current;
    RunningChain* outer;
};
static thread_local RunningChain* running;

// Hooks may come and go while the chain runs, so it is followed by their handles, which count upwards.
static HOOKPROC NextOf(RunningChain& chain)
{
    WindowsLock lock;
    const auto& hooks = Hooks();
    for (auto hook = hooks.rbegin(); hook != hooks.rend(); ++hook) {
        if (hook->kind != chain.kind || (hook->thread && hook->thread != GetCurrentThreadId()))
            continue;
        if (chain.current && hook->handle >= chain.current)
            continue;
        chain.current = hook->handle;
        return hook->procedure;
    }
    return nullptr;
}

LRESULT RunHooks(int kind, int code, WPARAM wParam, LPARAM lParam)
{
    assert(!WindowsLock::IsHeldHere());
    if (hookCount == 0)
        return 0;
    RunningChain chain = { kind, nullptr, running };
    HOOKPROC procedure = NextOf(chain);
    if (!procedure)
        return 0;
    running = &chain;
    const LRESULT result = procedure(code, wParam, lParam);
    running = chain.outer;
    return result;
}

void ForgetHooks()
{
    WindowsLock lock;
    std::erase_if(Hooks(), [](const Hook& hook) { return hook.thread == GetCurrentThreadId(); });
    hookCount = int(Hooks().size());
}

}

using namespace Layer;

HHOOK SetWindowsHookExA(int kind, HOOKPROC procedure, HINSTANCE, DWORD thread)
{
    if (!procedure) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return nullptr;
    }
    WindowsLock lock;
    static uintptr_t last;
    const HHOOK handle = reinterpret_cast<HHOOK>(++last);
    Hooks().push_back({ handle, kind, procedure, thread });
    hookCount = int(Hooks().size());
    return handle;
}

BOOL UnhookWindowsHookEx(HHOOK handle)
{
    WindowsLock lock;
    const bool isFound = std::erase_if(Hooks(), [&](const Hook& hook) { return hook.handle == handle; }) > 0;
    hookCount = int(Hooks().size());
    if (!isFound)
        SetLastError(ERROR_INVALID_HANDLE);
    return isFound;
}

LRESULT CallNextHookEx(HHOOK, int code, WPARAM wParam, LPARAM lParam)
{
    RunningChain* chain = running;
    if (!chain)
        return 0;
    const HHOOK current = chain->current;
    HOOKPROC procedure = NextOf(*chain);
    const LRESULT result = procedure ? procedure(code, wParam, lParam) : 0;
    chain->current = current;
    return result;
}
