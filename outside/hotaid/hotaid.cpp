// The window that the start-up program opens with F4: the simulation's version, frame and module times.
#include <cstdio>
#include <string>
#include <windows.h>

static constexpr UINT refresh = 500; // ms
static constexpr int lineHeight = 18, columns[] = { 10, 330, 420 };

static HMODULE simulation;
static std::string version;
static HANDLE thread;
static DWORD threadId;

template <typename Function> static Function* Find(const char* name)
{
    return reinterpret_cast<Function*>(GetProcAddress(simulation, name));
}

static std::string Milliseconds(double time)
{
    char text[32];
    snprintf(text, sizeof text, "%.3f ms", time);
    return text;
}

class Page {
public:
    explicit Page(HDC dc)
        : dc(dc)
    {
    }

    void Add(const std::string& name, const std::string& second = "", const std::string& third = "")
    {
        int column = 0;
        for (const std::string& text : { name, second, third })
            TextOutA(dc, columns[column++], top, text.c_str(), int(text.size()));
        top += lineHeight;
    }

private:
    HDC dc;
    int top = 10;
};

static void Draw(HDC dc)
{
    Page page(dc);
    page.Add("Version " + version);
    double period = 0, last = 0, average = 0, longest = 0;
    if (auto timing = Find<void(double*, double*, double*, double*)>("RtxGetApplicationTiming"))
        timing(&period, &last, &average, &longest);
    page.Add("Frames come every", Milliseconds(period));
    page.Add("", "average", "longest");
    page.Add("Frame", Milliseconds(average), Milliseconds(longest));
    auto moduleTiming = Find<bool(int, char*, double*, double*)>("RtxGetModuleTiming");
    char name[256] = "";
    for (int number = 1; moduleTiming && moduleTiming(number, name, &average, &longest); number++)
        page.Add(name, Milliseconds(average), Milliseconds(longest));
}

static LRESULT CALLBACK WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_TIMER:
        InvalidateRect(window, nullptr, TRUE);
        return 0;
    case WM_PAINT: {
        PAINTSTRUCT paint;
        Draw(BeginPaint(window, &paint));
        EndPaint(window, &paint);
        return 0;
    }
    case WM_DESTROY:
        PostQuitMessage(0);
        return 0;
    }
    return DefWindowProcA(window, message, wParam, lParam);
}

static DWORD ShowWindowUntilClosed(LPVOID)
{
    HINSTANCE program = GetModuleHandleA(nullptr);
    WNDCLASSA description = { .lpfnWndProc = WindowProc,
        .hInstance = program,
        .hCursor = LoadCursorA(nullptr, IDC_ARROW),
        .hbrBackground = HBRUSH(intptr_t(COLOR_WINDOW + 1)),
        .lpszClassName = "Hotaid" };
    RegisterClassA(&description);
    HWND window = CreateWindowExA(0, "Hotaid", "Simulation times", WS_OVERLAPPEDWINDOW | WS_VISIBLE, 60, 60,
        520, 540, nullptr, nullptr, program, nullptr);
    SetTimer(window, 1, refresh, nullptr);
    MSG message;
    while (window && GetMessageA(&message, nullptr, 0, 0) > 0) {
        TranslateMessage(&message);
        DispatchMessageA(&message);
    }
    DestroyWindow(window); // Stop ends the loop while it stands
    UnregisterClassA("Hotaid", program);
    return 0;
}

EXPORTED bool IsRunning()
{
    DWORD exitCode;
    return thread && GetExitCodeThread(thread, &exitCode) && exitCode == STILL_ACTIVE;
}

EXPORTED int Run(HWND, int)
{
    if (IsRunning())
        return 1;
    CloseHandle(thread);
    thread = CreateThread(nullptr, 0, ShowWindowUntilClosed, nullptr, 0, &threadId);
    return thread != nullptr;
}

EXPORTED int Stop()
{
    if (IsRunning())
        PostThreadMessageA(threadId, WM_QUIT, 0, 0);
    return 1;
}

EXPORTED int SetApplication(const char* path)
{
    if (!simulation)
        simulation = LoadLibraryA(path);
    return simulation != nullptr;
}

EXPORTED int SetApplicationTitle(const char* title)
{
    version = title;
    return 1;
}

EXPORTED int LibraryMain(HINSTANCE, DWORD reason)
{
    if (reason == DLL_PROCESS_DETACH) {
        CloseHandle(thread);
        FreeLibrary(simulation);
    }
    return TRUE;
}
