// Input on its way from outside into the queue of the thread that it is meant for.
#include "platform/user/input.h"

#include <algorithm>
#include <utility>

#include "platform/desk/desk.h"
#include "platform/sync/queue.h"
#include "platform/user/activation.h"
#include "platform/user/hotkeys.h"
#include "platform/user/keyboard.h"
#include "platform/user/places.h"
#include "platform/user/threads.h"

namespace Layer {

static bool IsKey(const InputEvent& event) { return event.message <= WM_KEYLAST; }

static UINT KindOf(const InputEvent& event)
{
    return IsKey(event) ? QS_KEY : event.message == WM_MOUSEMOVE ? QS_MOUSEMOVE : QS_MOUSEBUTTON;
}

static void Note(const InputEvent& event, BYTE* keys)
{
    if (event.message != WM_MOUSEMOVE && event.message != WM_MOUSEWHEEL)
        NoteSwitch(keys[event.detail], event.message == WM_KEYDOWN || IsPress(event.message));
}

void LeaveInput(const WindowThread& thread)
{
    for (const InputEvent& event : thread.input)
        Note(event, Input().keys);
}

void GiveInput(DWORD id, const InputEvent& event)
{
    WindowsLock lock;
    WindowThread* thread = FindThread(id);
    if (!thread)
        return Note(event, Input().keys);
    auto& input = thread->input;
    if (event.message == WM_MOUSEMOVE && !input.empty() && input.back().message == WM_MOUSEMOVE)
        input.back() = event; // of moves in a row only the last counts
    else
        input.push_back(event);
    WakeForNews(id, KindOf(event));
}

bool IsPress(UINT message)
{
    return message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN || message == WM_MBUTTONDOWN;
}

static bool IsButtonHeld(const InputState& input)
{
    return (input.held[VK_LBUTTON] | input.held[VK_RBUTTON] | input.held[VK_MBUTTON]) & keyDown;
}

static DWORD ReceiverOf(InputEvent& event)
{
    InputState& input = Input();
    if (input.fetching && event.message == WM_KEYDOWN && event.detail == VK_ESCAPE)
        return input.fetching;
    Window* target;
    if (IsKey(event) || event.message == WM_MOUSEWHEEL)
        target = input.clicked ? Lookup(input.clicked) : KeyTarget();
    else if (input.capture)
        target = Lookup(input.capture);
    else if (IsButtonHeld(input) && input.pressed)
        target = Lookup(input.pressed);
    else
        target = WindowAt(event.position);
    event.target = target ? target->handle : nullptr;
    if (IsPress(event.message))
        input.pressed = input.clicked = event.target;
    return target ? target->thread : 0;
}

static void Enter(InputEvent event)
{
    WindowsLock lock;
    InputState& input = Input();
    event.position = input.cursor;
    event.time = GetTickCount();
    const DWORD receiver = ReceiverOf(event);
    Note(event, input.held);
    if (receiver)
        GiveInput(receiver, event);
    else // no window to tell
        Note(event, input.keys);
}

struct DoubledKey {
    int key, plain;
    bool isExtended;
};

constexpr DoubledKey doubledKeys[] = {
    { VK_LSHIFT, VK_SHIFT, false },
    { VK_RSHIFT, VK_SHIFT, false },
    { VK_LCONTROL, VK_CONTROL, false },
    { VK_RCONTROL, VK_CONTROL, true },
    { VK_LMENU, VK_MENU, false },
    { VK_RMENU, VK_MENU, true },
    { VK_PRIOR, VK_PRIOR, true },
    { VK_NEXT, VK_NEXT, true },
    { VK_END, VK_END, true },
    { VK_HOME, VK_HOME, true },
    { VK_LEFT, VK_LEFT, true },
    { VK_UP, VK_UP, true },
    { VK_RIGHT, VK_RIGHT, true },
    { VK_DOWN, VK_DOWN, true },
    { VK_INSERT, VK_INSERT, true },
    { VK_DELETE, VK_DELETE, true },
    { VK_DIVIDE, VK_DIVIDE, true },
    { VK_NUMLOCK, VK_NUMLOCK, true },
};

static InputEvent EventOf(int key, bool down)
{
    InputEvent event = { UINT(down ? WM_KEYDOWN : WM_KEYUP), key & 0xFF };
    for (const DoubledKey& doubled : doubledKeys) {
        if (doubled.key == key) {
            event.detail = doubled.plain;
            event.isExtended = doubled.isExtended;
        }
    }
    return event;
}

void NoteKey(int key, bool down)
{
    InputEvent event = EventOf(key, down);
    event.isQuiet = true;
    Enter(event);
}

void PressKeyFor(int key, bool down, char character)
{
    InputEvent event = EventOf(key, down);
    event.character = character;
    if (down && TakeHotKey(event.detail))
        return;
    Enter(event);
}

void PressKey(int key, bool down) { PressKeyFor(key, down, 0); }

void MoveMouse(int x, int y)
{
    {
        WindowsLock lock;
        if (const std::optional<RECT>& limits = Input().cursorLimits) {
            x = std::max(std::min(x, limits->right - 1), limits->left);
            y = std::max(std::min(y, limits->bottom - 1), limits->top);
        }
        Input().cursor = { x, y };
    }
    Enter({ WM_MOUSEMOVE });
}

void PressButton(int button, bool down)
{
    const UINT pressed = button == VK_LBUTTON ? WM_LBUTTONDOWN
        : button == VK_RBUTTON                ? WM_RBUTTONDOWN
                                              : WM_MBUTTONDOWN;
    Enter({ down ? pressed : pressed + 1, button & 0xFF });
}

void TurnWheel(int delta) { Enter({ WM_MOUSEWHEEL, delta }); }

void Click(int x, int y)
{
    MoveMouse(x, y);
    PressButton(VK_LBUTTON, true);
    PressButton(VK_LBUTTON, false);
    WaitUntilIdle();
}

void TypeKey(int key)
{
    PressKey(key, true);
    PressKey(key, false);
    WaitUntilIdle();
}

void TypeText(const std::string& text)
{
    for (char character : text) {
        const int key = KeyFor(character);
        PressKeyFor(key, true, character);
        PressKeyFor(key, false, character);
    }
    WaitUntilIdle();
}

static std::optional<InputEvent> PopInput()
{
    WindowsLock lock;
    auto& input = ThisThread().input;
    if (input.empty())
        return {};
    const InputEvent event = input.front();
    input.pop_front();
    return event;
}

static void EndClick(HWND target)
{
    WindowsLock lock;
    if (Input().clicked == target)
        Input().clicked = nullptr;
}

bool TakeInput(MSG* message, const MessageFilter& filter, bool remove)
{
    if ((filter.first || filter.last) && (filter.last < WM_NCMOUSEMOVE || filter.first > WM_MOUSELAST))
        return false;
    std::vector<InputEvent> waiting;
    bool isTaken = false;
    while (auto event = isTaken ? std::nullopt : PopInput()) {
        const Fate fate = IsKey(*event) ? TakeKey(*event, message, filter, remove)
                                        : TakeMouse(*event, message, filter, remove);
        isTaken = fate == Fate::Taken;
        if (fate == Fate::Waits || (isTaken && !remove))
            waiting.push_back(*event);
        else if (IsPress(event->message))
            EndClick(event->target);
        if (isTaken && remove) {
            message->time = event->time;
            message->pt = event->position;
        }
    }
    WindowsLock lock;
    auto& input = ThisThread().input;
    input.insert(input.begin(), waiting.begin(), waiting.end());
    return isTaken;
}

bool TakeBackKey(int key, DWORD since)
{
    WindowsLock lock;
    return std::erase_if(ThisThread().input, [&](const InputEvent& event) {
        return event.message == WM_KEYDOWN && event.detail == key && int32_t(event.time - since) >= 0;
    }) > 0;
}

}

using namespace Layer;

SHORT GetKeyState(int key)
{
    WindowsLock lock;
    const BYTE state = Input().keys[key & 0xFF];
    return SHORT((state & keyDown ? 0xFF80 : 0) | (state & keyToggled));
}

SHORT GetAsyncKeyState(int key)
{
    WindowsLock lock;
    return SHORT(Input().held[key & 0xFF] & keyDown ? 0x8000 : 0);
}

BOOL GetCursorPos(POINT* point)
{
    WindowsLock lock;
    *point = Input().cursor;
    return TRUE;
}

BOOL SetCursorPos(int x, int y)
{
    MoveMouse(x, y);
    return TRUE;
}

BOOL ClipCursor(const RECT* onScreen)
{
    POINT cursor;
    {
        WindowsLock lock;
        Input().cursorLimits = onScreen ? std::optional(*onScreen) : std::nullopt;
        cursor = Input().cursor;
    }
    DesktopChanged();
    if (onScreen && !PtInRect(onScreen, cursor))
        MoveMouse(cursor.x, cursor.y);
    return TRUE;
}

UINT GetDoubleClickTime() { return 500; }
