#include "kest/main/core/lmsbridge.h"

#include <atomic>
#include <string>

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

int LMSFinish(const char* parameter)
{
    struct Kept {
        std::string argument;
        char name[10] = "LMSFinish";
        LmsCall call;
    };
    static Kept& kept = *new Kept; // the host reads it later, when this library may be gone
    kept.argument = parameter ? parameter : "";
    kept.call = { kept.argument.c_str(), nullptr, 0, kept.name };
    if (hostWindow)
        PostMessageA(hostWindow, lmsMessage, 0, reinterpret_cast<LPARAM>(&kept.call));
    return 0;
}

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
    return call.second == value && value[0] == untouched ? nullptr : call.second;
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
