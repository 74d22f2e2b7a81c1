#include "tests/launcher/loaded/simulation.h"

#include <cstring>

static TestSimulation simulation;
static HWND host;
static HANDLE thread;
static DWORD threadId;

static LRESULT CALLBACK WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_KEYDOWN)
        simulation.keys++;
    if (message == WM_CLOSE && simulation.isUnsaved)
        return 0;
    if (message == WM_DESTROY)
        PostQuitMessage(0);
    return DefWindowProcA(window, message, wParam, lParam);
}

static DWORD Simulate(LPVOID)
{
    HINSTANCE program = GetModuleHandleA(nullptr);
    WNDCLASSA description
        = { .lpfnWndProc = WindowProc, .hInstance = program, .lpszClassName = "TestSimulation" };
    RegisterClassA(&description);
    simulation.window = CreateWindowExA(0, "TestSimulation", "", WS_CHILD | WS_VISIBLE, 0, 0,
        simulation.size.cx, simulation.size.cy, host, nullptr, program, nullptr);
    MSG message;
    while (GetMessageA(&message, nullptr, 0, 0) > 0)
        DispatchMessageA(&message);
    DestroyWindow(simulation.window);
    UnregisterClassA("TestSimulation", program);
    return 0;
}

EXPORTED TestSimulation* Control() { return &simulation; }

EXPORTED int ApplicationRun(HWND newHost, int)
{
    host = newHost;
    thread = CreateThread(nullptr, 0, Simulate, nullptr, 0, &threadId);
    return 0;
}

EXPORTED int ApplicationStop()
{
    simulation.stops++;
    PostThreadMessageA(threadId, WM_QUIT, 0, 0);
    return 0;
}

EXPORTED bool ApplicationIsRunning()
{
    DWORD exitCode;
    return GetExitCodeThread(thread, &exitCode) && exitCode == STILL_ACTIVE;
}

EXPORTED bool ApplicationAsksToClose() { return simulation.isUnsaved; }

EXPORTED HWND GetApplicationWindow() { return simulation.window; }

EXPORTED void SetApplicationWindowSize(int width, int height) { simulation.size = { width, height }; }

EXPORTED void SetApplicationCommandLine(const char* text) { simulation.commandLine = text; }

EXPORTED bool RtxGetInitProgress(double* fraction, char* moduleName)
{
    *fraction = simulation.progress;
    strcpy(moduleName, simulation.moduleName.c_str());
    return simulation.ready;
}
