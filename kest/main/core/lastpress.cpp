#include "kest/main/core/lastpress.h"

#include <algorithm>
#include <atomic>
#include <utility>

enum class Presser { person, lesson, lessonFromTheWeb };

static std::atomic<Presser> lastPresser = Presser::person;
static std::atomic<DWORD> personsInput = 0; // when he has pressed or released something

static void Note(bool isPress)
{
    personsInput = GetTickCount();
    if (isPress)
        lastPresser = Presser::person;
}

void NotePersonsInput(UINT message)
{
    constexpr UINT presses[] = { WM_LBUTTONDOWN, WM_LBUTTONDBLCLK, WM_RBUTTONDOWN, WM_RBUTTONDBLCLK,
        WM_NCLBUTTONDOWN, WM_NCLBUTTONDBLCLK, WM_NCRBUTTONDOWN };
    if (message != WM_MOUSEMOVE && message != WM_NCMOUSEMOVE)
        Note(std::ranges::count(presses, message) > 0);
}

static LRESULT HearMouse(int code, WPARAM message, LPARAM detail)
{
    NotePersonsInput(UINT(message));
    return CallNextHookEx(nullptr, code, message, detail);
}

static LRESULT HearKey(int code, WPARAM key, LPARAM detail)
{
    constexpr LPARAM isReleased = LPARAM(1) << 31;
    Note(!(detail & isReleased));
    return CallNextHookEx(nullptr, code, key, detail);
}

// These hooks hear only what comes from the desktop, not the messages that a lesson posts.
void ListenToPresses(bool isOn)
{
    static HHOOK hooks[2];
    for (HHOOK& hook : hooks)
        UnhookWindowsHookEx(std::exchange(hook, nullptr));
    if (!isOn)
        return;
    hooks[0] = SetWindowsHookExA(WH_MOUSE, HearMouse, nullptr, 0);
    hooks[1] = SetWindowsHookExA(WH_KEYBOARD, HearKey, nullptr, 0);
}

void NotePlayedPress(bool isFromTheWeb)
{
    lastPresser = isFromTheWeb ? Presser::lessonFromTheWeb : Presser::lesson;
}

// Once a web lesson's last press is answered, presses are a person's: no hook hears those that a host posts.
void FollowPlayedPresses(bool isLessonFromTheWeb)
{
    constexpr int usualAnswer = 50; // frames
    static int framesSinceLesson;
    framesSinceLesson = isLessonFromTheWeb ? 0 : std::min(framesSinceLesson + 1, usualAnswer);
    if (framesSinceLesson == usualAnswer && !MayKeep())
        lastPresser = Presser::person;
}

bool HasPersonPressed() { return lastPresser == Presser::person; }

bool IsPersonAnswered()
{
    constexpr DWORD usualAnswer = 300; // ms
    return GetKeyState(VK_LBUTTON) < 0 || GetTickCount() - personsInput < usualAnswer;
}

bool MayKeep() { return lastPresser != Presser::lessonFromTheWeb; }
