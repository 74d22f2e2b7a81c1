// Sending, posting and the calls of a message loop.
#include <algorithm>
#include <cassert>
#include <stillposted.h>

#include "platform/sync/queue.h"
#include "platform/user/dialog.h"
#include "platform/user/hooks.h"
#include "platform/user/keyboard.h"
#include "platform/user/modal.h"
#include "platform/user/paint.h"
#include "platform/user/threads.h"
#include "platform/user/window.h"

namespace Layer {

// On the window's own thread.
static LRESULT Deliver(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    CWPSTRUCT seen = { lParam, wParam, message, window };
    RunHooks(WH_CALLWNDPROC, HC_ACTION, 0, reinterpret_cast<LPARAM>(&seen));
    return CallWindow(window, message, wParam, lParam);
}

void CallOnThreadOf(HWND handle, const std::function<void()>& work)
{
    std::shared_ptr<Call> call;
    {
        WindowsLock lock; // else the window could end before it is asked, and nobody would answer
        if (const Window* window = Lookup(handle))
            call = AskThread(window->thread, &work, handle);
    }
    AwaitAnswer(call);
}

static bool TakePostedMessage(MSG* message, const MessageFilter& filter, bool remove)
{
    auto fits = [&](const MSG& posted) { return filter.Fits(posted.hwnd, posted.message); };
    while (TakePosted(message, fits, remove)) {
        if (!message->hwnd || IsWindow(message->hwnd))
            return true;
        // Its window has gone meanwhile.
        if (!remove)
            TakePosted(message, fits, true);
    }
    return false;
}

static bool TakeQuit(MSG* message, bool remove)
{
    WindowThread& thread = ThisThread();
    if (!thread.exitCode)
        return false;
    *message = { nullptr, WM_QUIT, WPARAM(*thread.exitCode) };
    if (remove)
        thread.exitCode.reset();
    return true;
}

static HWND TakeDueWindow(const MessageFilter& filter)
{
    WindowsLock lock;
    WindowThread& thread = ThisThread();
    if (!thread.mayHavePaint)
        return nullptr;
    HWND due = NextToPaint(thread.id, filter);
    thread.mayHavePaint = due || !filter.TakesAll();
    return due;
}

static bool TakePaint(MSG* message, const MessageFilter& filter)
{
    while (HWND due = TakeDueWindow(filter)) {
        if (DrawFrameOnly(due))
            continue;
        *message = { due, WM_PAINT };
        return true;
    }
    return false;
}

static bool TakeMessage(MSG* message, const MessageFilter& filter, bool remove)
{
    return TakePostedMessage(message, filter, remove) || TakeQuit(message, remove)
        || TakeInput(message, filter, remove) || TakePaint(message, filter)
        || TakeTimer(message, filter, remove);
}

// False where the parameters are records or windows of the system, or mean something else to each class.
static bool MayBroadcast(UINT message)
{
    constexpr UINT ofTheSystem[] = { WM_CREATE, WM_GETTEXT, WM_GETMINMAXINFO, WM_DRAWITEM, WM_MEASUREITEM,
        WM_DELETEITEM, WM_COMPAREITEM, WM_WINDOWPOSCHANGING, WM_WINDOWPOSCHANGED, WM_NOTIFY, WM_HELP,
        WM_STYLECHANGING, WM_STYLECHANGED, WM_NCCREATE, WM_NCCALCSIZE, WM_INITDIALOG, WM_SIZING, WM_MOVING,
        WM_NEXTDLGCTL };
    return std::ranges::count(ofTheSystem, message) == 0 && (message < WM_USER || message >= WM_APP);
}

static std::vector<HWND> ReceiversOfBroadcast(UINT message)
{
    std::vector<HWND> receivers = TopLevels();
    // WM_COMMAND would answer every open dialog, and press buttons in the windows that behave like dialogs.
    if (message == WM_COMMAND)
        std::erase_if(
            receivers, [](HWND window) { return GetWindowLongA(window, GWL_EXSTYLE) & WS_EX_CONTROLPARENT; });
    return receivers;
}

}

using namespace Layer;

LRESULT SendMessageA(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    assert(!WindowsLock::IsHeldHere());
    if (window == HWND_BROADCAST) {
        if (!MayBroadcast(message))
            return FALSE;
        for (HWND topLevel : ReceiversOfBroadcast(message))
            SendMessageA(topLevel, message, wParam, lParam);
        return TRUE;
    }
    if (GetWindowThreadProcessId(window, nullptr) == GetCurrentThreadId())
        return Deliver(window, message, wParam, lParam);
    LRESULT result = 0;
    CallOnThreadOf(window, [&] { result = Deliver(window, message, wParam, lParam); });
    return result;
}

BOOL SendNotifyMessageA(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    const DWORD thread = GetWindowThreadProcessId(window, nullptr);
    if (!thread)
        return FALSE;
    if (thread == GetCurrentThreadId())
        Deliver(window, message, wParam, lParam);
    else
        TellThread(thread, [=] { Deliver(window, message, wParam, lParam); });
    return TRUE;
}

static MSG MessageNow(HWND window, UINT number, WPARAM wParam, LPARAM lParam)
{
    MSG message = { window, number, wParam, lParam, GetTickCount() };
    GetCursorPos(&message.pt);
    return message;
}

BOOL PostMessageA(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (window == HWND_BROADCAST) {
        if (!MayBroadcast(message))
            return FALSE;
        for (HWND topLevel : ReceiversOfBroadcast(message))
            PostMessageA(topLevel, message, wParam, lParam);
        return TRUE;
    }
    const DWORD thread = window ? GetWindowThreadProcessId(window, nullptr) : GetCurrentThreadId();
    return thread && PostToThread(thread, MessageNow(window, message, wParam, lParam));
}

BOOL IsStillPosted(HWND window, UINT message)
{
    return IsPosted(GetWindowThreadProcessId(window, nullptr),
        [&](const MSG& posted) { return posted.hwnd == window && posted.message == message; });
}

void PostQuitMessage(int exitCode)
{
    ThisThread().exitCode = exitCode;
    WakeForNews(GetCurrentThreadId(), QS_POSTMESSAGE);
}

BOOL PeekMessageA(MSG* message, HWND window, UINT first, UINT last, UINT remove)
{
    if (!message) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return FALSE;
    }
    const bool take = remove & PM_REMOVE;
    ServeCalls();
    MSG taken;
    if (!TakeMessage(&taken, MessageFilter(window, first, last), take))
        return FALSE;
    if (!taken.time)
        taken = MessageNow(taken.hwnd, taken.message, taken.wParam, taken.lParam);
    if (take) {
        ThisThread().lastPosition = taken.pt;
        ThisThread().lastTime = taken.time;
    }
    RunHooks(WH_GETMESSAGE, HC_ACTION, remove, reinterpret_cast<LPARAM>(&taken));
    *message = taken;
    return TRUE;
}

BOOL GetMessageA(MSG* message, HWND window, UINT first, UINT last)
{
    if (!message || (window && !IsWindow(window)))
        return -1;
    while (!PeekMessageA(message, window, first, last, PM_REMOVE))
        WaitMessage();
    return message->message != WM_QUIT;
}

bool Layer::RunModal(const std::function<bool()>& goesOn, const std::function<bool(const MSG&)>& takes)
{
    while (goesOn()) {
        MSG message;
        if (!GetMessageA(&message, nullptr, 0, 0)) {
            PostQuitMessage(int(message.wParam));
            return false;
        }
        if (takes(message))
            continue;
        TranslateMessage(&message);
        DispatchMessageA(&message);
    }
    return true;
}

BOOL WaitMessage()
{
    return MsgWaitForMultipleObjects(0, nullptr, FALSE, INFINITE, QS_ALLINPUT) != WAIT_FAILED;
}

BOOL TranslateMessage(const MSG* message)
{
    const bool isKey = message
        && (message->message == WM_KEYDOWN || message->message == WM_KEYUP
            || message->message == WM_SYSKEYDOWN || message->message == WM_SYSKEYUP);
    if (!isKey)
        return FALSE;
    const char character = CharacterOf(*message);
    const bool isSystem = message->message == WM_SYSKEYDOWN;
    if (character && (isSystem || message->message == WM_KEYDOWN))
        PostMessageA(message->hwnd, isSystem ? WM_SYSCHAR : WM_CHAR, BYTE(character), message->lParam);
    return TRUE;
}

LRESULT DispatchMessageA(const MSG* message)
{
    if (!message)
        return 0;
    if (message->message == WM_TIMER && message->lParam) {
        reinterpret_cast<TIMERPROC>(message->lParam)(
            message->hwnd, WM_TIMER, message->wParam, GetTickCount());
        return 0;
    }
    if (!message->hwnd)
        return 0;
    if (GetWindowThreadProcessId(message->hwnd, nullptr) != GetCurrentThreadId())
        return 0;
    return CallWindow(message->hwnd, message->message, message->wParam, message->lParam);
}

LRESULT CallWindowProcA(WNDPROC procedure, HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return procedure ? procedure(window, message, wParam, lParam) : 0;
}

LONG GetMessageTime() { return LONG(ThisThread().lastTime); }

DWORD GetMessagePos()
{
    const POINT position = ThisThread().lastPosition;
    return DWORD(MAKELONG(position.x, position.y));
}
