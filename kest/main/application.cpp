#include "kest/main/application.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/layout.h"
#include "kest/blocks/lpn.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/modalpanels.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/popups.h"

#include <algorithm>
#include <waitedfor.h>

constexpr size_t inputQueueSize = 9; // what a host sends beyond that is lost

CApplication::~CApplication()
{
    Close();
    if (thread)
        CloseHandle(thread);
}

int CApplication::SetDirectory(const char* folder)
{
    published.appFolder = folder ? folder : "";
    if (folder)
        SetCurrentDirectoryA(folder);
    return 1;
}

void CApplication::SetWindowSize(int width, int height)
{
    published.windowWidth = width;
    published.windowHeight = height;
}

void CApplication::SetCommandLine(const char* text) { commandLine = text ? text : ""; }

int CApplication::Start(HWND host, int show)
{
    if (RefuseSecondStart())
        return 0;
    if (thread)
        CloseHandle(thread);
    hostWindow = host;
    showCommand = show;
    stopping = false;
    quitWindow = nullptr;
    DWORD id = 0;
    thread = CreateThread(
        nullptr, 0, [](LPVOID self) { return static_cast<CApplication*>(self)->ThreadMain(); }, this, 0, &id);
    threadId = id;
    return 0;
}

int CApplication::Stop()
{
    stopping = true;
    if (IsRunning())
        PostThreadMessageA(threadId, WM_QUIT, 0, 0);
    return 0;
}

bool CApplication::IsRunning() const
{
    DWORD exitCode = 0;
    return thread && GetExitCodeThread(thread, &exitCode) && exitCode == STILL_ACTIVE;
}

// Prevents a deadlock: at its end a lesson sends a report to the host's window, which this thread must serve.
void CApplication::ServeWhileStopping() const
{
    MSG message;
    if (stopping && IsRunning() && GetWindowThreadProcessId(hostWindow, nullptr) == GetCurrentThreadId())
        PeekMessageA(&message, nullptr, 0, 0, PM_NOREMOVE);
}

// The host hears of the window's end only afterwards, and by this handle tells a wanted end from a failure.
HWND CApplication::WindowForHost() const
{
    const HWND window = published.mainWindow;
    return window ? window : quitWindow.load();
}

DWORD CApplication::ThreadMain()
{
    threadId = GetCurrentThreadId();
    if (Init(library, showCommand)) {
        SetWindowsHookExA(WH_MOUSE, DropLeftOverPress, nullptr, GetCurrentThreadId()); // ends with the thread
        do
            RunFrames();
        while (!stopping && !MayEditorsClose()); // a lesson wants to end the trainer, but the user may stay
        if (!stopping)
            quitWindow = published.mainWindow.load();
        Close();
        paused = false; // else the next run would stand still, and its snapshot calls never return
    }
    return 0;
}

void CApplication::RunFrames()
{
    do {
        DWORD woken = MsgWaitForMultipleObjects(1, &frameEvent, FALSE, INFINITE, QS_ALLINPUT);
        if (!IsWindow(published.mainWindow)) // destroyed with the host's
            RefuseSnapshotCalls();
        else if (woken == WAIT_OBJECT_0)
            SendMessageA(published.mainWindow, WM_TIMER, 0, 0);
        if (woken == WAIT_OBJECT_0) {
            needsFrame = false;
            hadKeyboard = GetForegroundWindow();
            busyFrames = IsAnswering() ? busyFrames + 1 : 0;
        }
    } while (HandleMessages());
}

// Ctrl and a letter, typed in the layout editor's own window, count as in the cockpit. While its dialog is
// open they don't: what stands there would be lost.
static bool IsLayoutShortcut(const MSG& message)
{
    const LayoutEditorInterface& editor = *SharedData.GLAYOUT;
    return GetKeyState(VK_CONTROL) < 0 && message.wParam >= 'A' && message.wParam <= 'Z' && !editor.dialog
        && (message.hwnd == editor.window || IsChild(editor.window, message.hwnd));
}

// Keys of the panels' windows reach the main window, which knows what they mean. Entry fields keep theirs.
static bool BelongsToMainWindow(const MSG& message, HWND mainWindow)
{
    if (message.message != WM_KEYDOWN && message.message != WM_KEYUP)
        return false;
    if (message.wParam == VK_F1 || message.wParam == VK_F2 || message.wParam == VK_ESCAPE
        || IsLayoutShortcut(message))
        return true;
    if ((message.wParam == VK_F3 || message.wParam == VK_F11) && IBISgetModalCount() == 0)
        return true;
    const bool isChild = GetWindowLongA(message.hwnd, GWL_STYLE) & WS_CHILD; // a pop-up names its owner
    return isChild && GetParent(message.hwnd) == mainWindow && IBISgetModalCount() == 0;
}

static bool IsForEditorDialog(MSG& message)
{
    const HWND dialog = SharedData.GLAYOUT->dialog;
    const bool isKey = message.message >= WM_KEYFIRST && message.message <= WM_KEYLAST;
    const bool isFunctionKey
        = message.message <= WM_KEYUP && (message.wParam == VK_F1 || message.wParam == VK_F2);
    return dialog && isKey && !isFunctionKey && IsDialogMessageA(dialog, &message);
}

// A click on the frame of an entry field comes as a non-client message.
static bool IsPress(UINT message)
{
    constexpr UINT presses[] = { WM_KEYDOWN, WM_SYSKEYDOWN, WM_LBUTTONDOWN, WM_LBUTTONDBLCLK, WM_RBUTTONDOWN,
        WM_RBUTTONDBLCLK, WM_NCLBUTTONDOWN, WM_NCLBUTTONDBLCLK };
    return std::ranges::count(presses, message) > 0;
}

// A click, also into a list or a field, or a key that chooses or leaves something: the next frame answers it.
// While layouts are edited, any key may move a panel.
static bool NeedsFrame(const MSG& message)
{
    constexpr LPARAM isRepeated = 1 << 30;
    const WPARAM key = message.wParam;
    return message.message == WM_LBUTTONUP
        || (message.message == WM_KEYDOWN && !(message.lParam & isRepeated)
            && (key == VK_TAB || key == VK_RETURN || key == VK_ESCAPE || SharedData.GLAYOUT->editing));
}

bool CApplication::IsAnswering() const
{
    const bool isBack = !hadKeyboard && GetForegroundWindow(); // the next frame sees which field has it
    return needsFrame || isBack || IsClickWaiting() || SharedData.GIOS->isAnswering
        || SharedData.GLPN->isAwaited;
}

// What is typed and pressed is meant for what the click or the key before it opens, chooses or leaves. So it
// stays in the queue until the frames have carried that out, but no longer than a second.
bool CApplication::TakeMessage(MSG& message) const
{
    constexpr int longestWait = 10; // frames
    if (!PeekMessageA(&message, nullptr, 0, 0, PM_NOREMOVE))
        return false;
    if (!IsPress(message.message) || !IsAnswering() || busyFrames > longestWait)
        return PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE);
    return PeekMessageA(&message, nullptr, WM_PAINT, WM_PAINT, PM_REMOVE)
        || PeekMessageA(&message, nullptr, WM_TIMER, WM_TIMER, PM_REMOVE);
}

bool CApplication::HandleMessages()
{
    MSG message;
    while (!stopping && TakeMessage(message)) {
        if (message.message == WM_QUIT)
            return false;
        if (IsForEditorDialog(message))
            continue;
        TranslateMessage(&message);
        if (BelongsToMainWindow(message, published.mainWindow))
            message.hwnd = published.mainWindow;
        needsFrame |= NeedsFrame(message);
        DispatchMessageA(&message);
    }
    return !stopping;
}

void CApplication::SetNumberOfInputDevices(int count)
{
    std::lock_guard lock(published.hostLock);
    published.inputDeviceCount = count;
}

void CApplication::QueueInputDeviceMessage(int device, const MSG& message)
{
    std::lock_guard lock(published.hostLock);
    if (published.inputQueue.size() < inputQueueSize)
        published.inputQueue.push_back({ device, message });
}

// Serves what the simulation sends to windows of this thread meanwhile: else both would wait for ever.
static void WaitForAny(const std::vector<HANDLE>& objects)
{
    DWORD count = DWORD(objects.size());
    while (MsgWaitForMultipleObjects(count, objects.data(), FALSE, INFINITE, QS_SENDMESSAGE) == count) {
        MSG message;
        PeekMessageA(&message, nullptr, 0, 0, PM_NOREMOVE);
    }
}

int CApplication::SaveSnapshot(const char* file, const char* folder)
{
    return RequestSnapshot(false, file, folder);
}

int CApplication::RestoreSnapshot(const char* file, const char* folder)
{
    return RequestSnapshot(true, file, folder);
}

int CApplication::RequestSnapshot(bool restore, const char* file, const char* folder)
{
    if (!file || !folder || !IsRunning() || GetCurrentThreadId() == threadId || IsWaitedForBy(threadId))
        return 0;
    SnapshotCall call { 0, CreateEventA(nullptr, TRUE, FALSE, nullptr) };
    {
        std::lock_guard lock(published.hostLock);
        call.serial = ++lastSerial;
        snapshotCalls.push_back(&call);
        published.snapshotRequests.push_back({ call.serial, restore, file, folder });
    }
    WaitForAny({ call.answered, thread });
    {
        std::lock_guard lock(published.hostLock);
        std::erase(snapshotCalls, &call);
        std::erase_if(published.snapshotRequests,
            [&](const HostSnapshotRequest& request) { return request.serial == call.serial; });
    }
    CloseHandle(call.answered);
    return call.succeeded;
}

void CApplication::AnswerSnapshotCalls(const SnapInterface& snapshot)
{
    if (snapshot.hostSerial == answeredSerial)
        return;
    answeredSerial = snapshot.hostSerial;
    std::lock_guard lock(published.hostLock);
    for (SnapshotCall* call : snapshotCalls) {
        if (call->serial == answeredSerial) {
            call->succeeded = snapshot.hostSucceeded;
            SetEvent(call->answered);
        }
    }
}

// Ends the calls that no frame will answer any more.
void CApplication::RefuseSnapshotCalls()
{
    std::lock_guard lock(published.hostLock);
    for (const SnapshotCall* call : snapshotCalls)
        SetEvent(call->answered);
}

void CApplication::Close()
{
    if (IsRunning() && GetCurrentThreadId() != threadId) {
        Stop();
        if (!IsWaitedForBy(threadId)) // else it ends when the host has answered it
            WaitForAny({ thread });
        return;
    }
    CloseDown();
}
