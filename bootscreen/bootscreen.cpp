#include "bootscreen/bootscreen.h"

#include <mmsystem.h>

// An event that is set again and again; null when no timer can be had.
class PeriodicTimer {
public:
    explicit PeriodicTimer(UINT period)
        : event(CreateEventA(nullptr, FALSE, FALSE, nullptr))
        , id(timeSetEvent(
              period, 1, reinterpret_cast<LPTIMECALLBACK>(event), 0, TIME_PERIODIC | TIME_CALLBACK_EVENT_SET))
    {
    }
    ~PeriodicTimer()
    {
        timeKillEvent(id);
        CloseHandle(event);
    }
    HANDLE Event() const { return id ? event : nullptr; }

private:
    const HANDLE event;
    const MMRESULT id;
};

CBootScreen::~CBootScreen()
{
    Close();
    if (thread.handle)
        WaitForSingleObject(thread.handle, INFINITE);
}

bool CBootScreen::SetApplication(const char* simulationPath, HICON newIcon)
{
    icon = newIcon;
    return simulation.Load(simulationPath);
}

bool CBootScreen::LoadOptions(const char* folders)
{
    options = ReadBootOptions(TextOf(folders));
    return true; // without its file there is no picture, and the main window shows at once
}

const char* CBootScreen::SetApplicationTitle(const char* newTitle)
{
    shownTitle = TextOf(newTitle);
    return shownTitle.c_str();
}

void CBootScreen::Run(HWND newMainWindow, int show)
{
    mainWindow = newMainWindow;
    showCommand = show;
    if (IsRunning())
        return; // the splash that stands hands over to the window given last
    standing = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    if (thread.Begin(ThreadMain, this)) {
        // What the caller opens next must come later, or it lies hidden under the splash.
        HANDLE either[] = { standing, thread.handle };
        MsgWaitForMultipleObjects(2, either, FALSE, INFINITE, 0); // the main window answers meanwhile
    } else {
        ::ShowWindow(mainWindow, showCommand);
    }
    CloseHandle(standing);
}

void CBootScreen::Close()
{
    if (thread.handle)
        PostThreadMessageA(thread.id, WM_QUIT, 0, 0);
}

unsigned CBootScreen::ThreadMain(void* object)
{
    static_cast<CBootScreen*>(object)->ShowUntilReady();
    return 0;
}

static bool HandleMessages()
{
    MSG message;
    while (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) {
        if (message.message == WM_QUIT)
            return false;
        TranslateMessage(&message);
        DispatchMessageA(&message);
    }
    return true;
}

void CBootScreen::ShowUntilReady()
{
    PeriodicTimer timer(10);
    HANDLE tick = timer.Event();
    if (!tick || !CreateBootWindow()) {
        ::ShowWindow(mainWindow, showCommand);
        return;
    }
    SetEvent(standing);
    do {
        if (MsgWaitForMultipleObjects(1, &tick, FALSE, INFINITE, QS_ALLINPUT) == WAIT_OBJECT_0)
            Poll();
    } while (HandleMessages());
    waitsForSimulation = false; // Close ends the splash alone, not the main window
    if (m_hWnd)
        DestroyWindow();
    UnregisterClass();
}

bool CBootScreen::CreateBootWindow()
{
    progress = 0;
    moduleName[0] = 0;
    if (!options.found || !picture.emplace().Load(options))
        return false;
    if (!RegisterClassStyled(0, icon, LoadCursorA(nullptr, IDC_ARROW), HBRUSH(intptr_t(COLOR_WINDOW + 1)),
            nullptr, "BootScreen", icon))
        return false;
    SIZE size = picture->Size();
    int left = GetSystemMetrics(SM_CXSCREEN) / 2 - size.cx / 2,
        top = GetSystemMetrics(SM_CYSCREEN) / 2 - size.cy / 2;
    picture->title = shownTitle;
    title = shownTitle.empty() ? "Boot Screen" : shownTitle;
    if (!Create(WS_POPUPWINDOW | WS_CLIPCHILDREN, { left, top, left + size.cx, top + size.cy }, nullptr))
        return false;
    ShowWindow(SW_SHOW);
    UpdateWindow();
    return true;
}

void CBootScreen::Poll()
{
    bool ready = simulation.RtxGetInitProgress(&progress, moduleName);
    DrawProgress();
    if (ready)
        HandOver();
    else
        waitsForSimulation = true;
}

void CBootScreen::HandOver()
{
    waitsForSimulation = false;
    ::ShowWindow(mainWindow, showCommand);
    ::SetFocus(mainWindow);
    PostMessage(WM_CLOSE, 0, 0);
}

// Only what has changed is drawn and shown again.
void CBootScreen::DrawProgress()
{
    int percent = progress > 0 ? int(std::min(progress, 1.0) * 100) : 0;
    for (const RECT& changed : picture->Draw(moduleName, percent))
        InvalidateRect(&changed, FALSE);
    POINT place = picture->BarPlace();
    progressBar.Move(place.x, place.y);
    progressBar.SetPos(percent);
    UpdateWindow();
}

void CBootScreen::OnCreate(HWND window)
{
    m_hWnd = window;
    progressMessage = RegisterWindowMessageA("Torvane_ProgressBar"); // a host may send it
    POINT place = options.barPlace;
    progressBar.Create(window, place.x, place.y, options.barSize.cx, options.barSize.cy, progressSmooth);
    progressBar.SetRange(100, 1);
    DrawProgress();
}

void CBootScreen::OnDestroy()
{
    if (waitsForSimulation)
        PostMessageA(mainWindow, WM_CLOSE, 0, 0);
    waitsForSimulation = false;
    options = {}; // the next run needs its own
    m_hWnd = nullptr;
    PostQuitMessage(0);
}

void CBootScreen::OnPaint(HWND window)
{
    PAINTSTRUCT paint;
    HDC dc = BeginPaint(window, &paint);
    picture->CopyTo(dc, paint.rcPaint);
    EndPaint(window, &paint);
}

LRESULT CBootScreen::WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (progressMessage && message == progressMessage) {
        DrawProgress();
        return 0;
    }
    switch (message) {
    case WM_CREATE:
        OnCreate(window);
        return 0;
    case WM_DESTROY:
        OnDestroy();
        break;
    case WM_ACTIVATE:
        if (LOWORD(wParam) != WA_INACTIVE)
            ::InvalidateRect(window, nullptr, FALSE);
        break;
    case WM_PAINT:
        OnPaint(window);
        return 0;
    case WM_CLOSE:
        ::DestroyWindow(window);
        return 0;
    case WM_ERASEBKGND:
        return 1;
    }
    return DefWindowProcA(window, message, wParam, lParam);
}
