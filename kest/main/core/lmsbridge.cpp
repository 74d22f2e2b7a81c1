#include "kest/main/core/lmsbridge.h"

#include <atomic>
#include <cstdio>
#include <cstring>
#include <stillposted.h>

static std::atomic<HWND> hostWindow;

int SetLmsHostWindow(HWND window)
{
    hostWindow = window;
    return 0;
}

static int Send(LmsCall& call)
{
    if (hostWindow)
        SendMessageA(hostWindow, lmsMessage, 0, reinterpret_cast<LPARAM>(&call));
    return call.result;
}

int LMSInitialize(const char* parameter)
{
    LmsCall call { parameter, nullptr, 0, "LMSInitialize" };
    return Send(call);
}

struct PostedCall {
    char argument[lmsValueSize], name[10];
    LmsCall call;
};

// For a call that the host reads later, when this library may be unloaded: the memory is never freed.
static PostedCall* LastingCall()
{
    const HANDLE memory
        = CreateFileMappingA(INVALID_HANDLE_VALUE, nullptr, PAGE_READWRITE, 0, sizeof(PostedCall), nullptr);
    void* const view = MapViewOfFile(memory, FILE_MAP_ALL_ACCESS, 0, 0, sizeof(PostedCall));
    CloseHandle(memory);
    return static_cast<PostedCall*>(view);
}

int LMSFinish(const char* parameter)
{
    static PostedCall* const posted = LastingCall();
    if (!posted || !hostWindow)
        return 0;
    snprintf(posted->argument, sizeof posted->argument, "%s", parameter ? parameter : "");
    strcpy(posted->name, "LMSFinish");
    posted->call = { posted->argument, nullptr, 0, posted->name };
    PostMessageA(hostWindow, lmsMessage, 0, reinterpret_cast<LPARAM>(&posted->call));
    return 0;
}

bool HasHostTakenFinish() { return !IsStillPosted(hostWindow, lmsMessage); }

int LMSCommit(const char* parameter)
{
    LmsCall call { parameter, nullptr, 0, "LMSCommit" };
    return Send(call);
}

const char* ValueFromHost(const char* element)
{
    constexpr char untouched = 1;
    static char value[lmsValueSize];
    value[0] = untouched;
    value[1] = 0;
    LmsCall call { element, value, 0, "LMSGetValue" };
    Send(call);
    value[lmsValueSize - 1] = 0;
    if (call.second != value || value[0] != untouched)
        return call.second;
    return value[1] ? value + 1 : nullptr; // some hosts append their answer
}

const char* LMSGetValue(const char* element)
{
    const char* const value = ValueFromHost(element);
    return value ? value : "";
}

int LMSSetValue(const char* element, const char* value)
{
    LmsCall call { element, value, 0, "LMSSetValue" };
    return Send(call);
}
