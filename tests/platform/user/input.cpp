// The mouse and the keys, as windows hear of them.
#include <map>
#include <string>

#include "platform/user/input.h"
#include "tests/platform/sync/start.h"
#include "tests/platform/user/stage.h"

using namespace Layer;

static const std::map<UINT, const char*> names = {
    { WM_MOUSEACTIVATE, "ask" },
    { WM_ACTIVATEAPP, "program" },
    { WM_ACTIVATE, "activate" },
    { WM_SETFOCUS, "focus" },
    { WM_KILLFOCUS, "unfocus" },
    { WM_PARENTNOTIFY, "notify" },
    { WM_LBUTTONDOWN, "down" },
    { WM_LBUTTONUP, "up" },
    { WM_LBUTTONDBLCLK, "double" },
    { WM_RBUTTONDOWN, "right" },
    { WM_NCLBUTTONDOWN, "frame" },
    { WM_MOUSEWHEEL, "wheel" },
    { WM_CAPTURECHANGED, "uncapture" },
    { WM_KEYDOWN, "key" },
    { WM_KEYUP, "release" },
    { WM_CHAR, "char" },
    { WM_SYSKEYDOWN, "syskey" },
    { WM_HOTKEY, "hotkey" },
    { WM_CLOSE, "close" },
};

static Answer Log(std::string& log, std::string who)
{
    return [&log, who](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        if (auto name = names.find(message); name != names.end())
            log += who + ":" + name->second + " ";
        return {};
    };
}

TEST(Keyboard, GoesToNoTipWhenABoxCloses)
{
    const HWND main = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, {});
    const HWND tip = CreateWindowExA(WS_EX_TOOLWINDOW | WS_EX_TOPMOST, "STATIC", "", WS_POPUP, 20, 20, 50, 20,
        nullptr, nullptr, nullptr, nullptr);
    const HWND box = Open(WS_POPUP | WS_VISIBLE, { 50, 0, 100, 100 }, nullptr, {});
    ShowWindow(tip, SW_SHOWNA);
    SetActiveWindow(box);
    DestroyWindow(box);
    EXPECT_EQ(GetActiveWindow(), main);
    DestroyWindow(tip);
}

TEST(Mouse, APressAsksNotifiesActivatesAndThenArrives)
{
    std::string log;
    HWND first = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, Log(log, "first"));
    HWND second = Open(WS_POPUP, { 200, 0, 100, 100 }, nullptr, Log(log, "second"));
    HWND child = Open(WS_CHILD | WS_VISIBLE, { 10, 10, 50, 50 }, second, Log(log, "child"));
    ShowWindow(second, SW_SHOWNA);
    EXPECT_EQ(GetActiveWindow(), first);
    log.clear();
    Click(220, 20);
    EXPECT_EQ(log,
        "second:notify child:ask second:ask first:activate second:activate first:unfocus second:focus "
        "child:down "
        "child:up ");
    EXPECT_EQ(GetActiveWindow(), second);
    EXPECT_TRUE(IsWindow(child));
    log.clear();
    Click(220, 20);
    EXPECT_EQ(log, "second:notify child:ask second:ask child:double child:up ") << "nothing to activate";
}

TEST(Mouse, AParentLearnsWhereItsChildWasPressed)
{
    std::vector<int> heard;
    HWND parent = Open(WS_POPUP | WS_VISIBLE, { 100, 50, 100, 100 }, nullptr,
        [&](HWND, UINT message, WPARAM what, LPARAM at) {
            if (message == WM_PARENTNOTIFY && LOWORD(what) == WM_LBUTTONDOWN)
                heard = { LOWORD(at), HIWORD(at) };
            return std::optional<LRESULT>();
        });
    Open(WS_CHILD | WS_VISIBLE, { 10, 10, 50, 50 }, parent);
    Click(130, 90);
    EXPECT_EQ(heard, (std::vector<int> { 30, 40 }));
}

TEST(Mouse, DoubleClicksNeedTheSamePlaceTheSameButtonAndHaste)
{
    StopClock();
    std::string log;
    Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, Log(log, ""));
    auto second = [&](int x, int wait) {
        Advance(1000);
        Click(20, 20);
        Advance(wait);
        log.clear();
        Click(x, 20);
        return log.find("double") != std::string::npos;
    };
    EXPECT_TRUE(second(20, 0));
    EXPECT_TRUE(second(22, 490));
    EXPECT_FALSE(second(20, 510));
    EXPECT_FALSE(second(30, 0));
    EXPECT_TRUE(second(20, 0));
    log.clear();
    Click(20, 20);
    EXPECT_EQ(log.find("double"), std::string::npos) << "a third click starts anew";
}

TEST(Mouse, GoesToWhoHasCapturedIt)
{
    std::string log;
    int x = 0;
    HWND window = Open(
        WS_POPUP | WS_VISIBLE, { 100, 100, 50, 50 }, nullptr, [&](HWND, UINT message, WPARAM, LPARAM at) {
            if (message == WM_MOUSEMOVE)
                x = SHORT(LOWORD(at));
            return Log(log, "")(nullptr, message, 0, 0);
        });
    Open(WS_POPUP | WS_VISIBLE, { 0, 0, 50, 50 });
    SetCapture(window);
    MoveMouse(20, 20);
    WaitUntilIdle();
    EXPECT_EQ(x, -80);
    log.clear();
    ReleaseCapture();
    MoveMouse(10, 10);
    WaitUntilIdle();
    EXPECT_EQ(x, -80);
    EXPECT_EQ(log, ":uncapture ");
    SetCapture(window);
    ShowWindow(window, SW_HIDE);
    EXPECT_EQ(GetCapture(), nullptr) << "a hidden window can't hold the mouse";
}

TEST(Mouse, PassesByWhatIsHiddenDisabledOrTransparent)
{
    std::string log;
    HWND parent = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, Log(log, "parent"));
    HWND upper = Open(WS_CHILD, { 0, 0, 50, 50 }, parent, Log(log, "upper"));
    bool isTransparent = false;
    Open(WS_CHILD | WS_VISIBLE, { 0, 0, 50, 50 }, parent, [&](HWND, UINT message, WPARAM, LPARAM) {
        if (message == WM_NCHITTEST && isTransparent)
            return std::optional<LRESULT>(HTTRANSPARENT);
        return Log(log, "lower")(nullptr, message, 0, 0);
    });
    auto clicked = [&] {
        log.clear();
        Click(20, 20);
        const size_t up = log.rfind(":up");
        const size_t start = log.rfind(' ', up);
        return log.substr(start + 1, up - start - 1);
    };
    EXPECT_EQ(clicked(), "lower");
    ShowWindow(upper, SW_SHOW);
    EXPECT_EQ(clicked(), "upper");
    EnableWindow(upper, FALSE);
    EXPECT_EQ(clicked(), "lower");
    isTransparent = true;
    EXPECT_EQ(clicked(), "parent");
    const POINT point = { 20, 20 };
    EXPECT_EQ(ChildWindowFromPointEx(parent, point, CWP_ALL), upper);
    EXPECT_NE(ChildWindowFromPointEx(parent, point, CWP_SKIPDISABLED), upper);
}

TEST(Mouse, ADisabledWindowPointsToTheBoxThatItWaitsFor)
{
    std::string log;
    HWND owner = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, Log(log, "owner"));
    HWND editor = Open(WS_POPUP | WS_VISIBLE, { 400, 0, 50, 50 }, owner);
    HWND box = Open(WS_POPUP | WS_VISIBLE, { 200, 0, 50, 50 }, owner);
    HWND other = Open(WS_POPUP | WS_VISIBLE, { 300, 0, 50, 50 });
    EnableWindow(owner, FALSE);
    for (HWND before : { other, editor, box }) {
        SetActiveWindow(before);
        log.clear();
        Click(20, 20);
        EXPECT_EQ(log, "");
        EXPECT_EQ(GetActiveWindow(), box);
    }
    EnableWindow(box, FALSE); // it waits itself, for a box of another one
    HWND second = Open(WS_POPUP | WS_VISIBLE, { 200, 100, 50, 50 }, box);
    SetActiveWindow(editor);
    Click(20, 20);
    EXPECT_EQ(GetActiveWindow(), second);
}

// The simulation's window is a child of the start-up program's, on another thread.
TEST(Mouse, FindsTheChildOfAnotherThread)
{
    std::string log;
    HWND host = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 100, 100 });
    HWND child = nullptr;
    DWORD id = 0, heardOn = 0;
    HANDLE thread = Start(
        [&] {
            child = Open(
                WS_CHILD | WS_VISIBLE, { 50, 50, 50, 50 }, host, [&](HWND, UINT message, WPARAM, LPARAM at) {
                    if (message == WM_LBUTTONDOWN) {
                        heardOn = GetCurrentThreadId();
                        log = std::to_string(LOWORD(at)) + "," + std::to_string(HIWORD(at));
                    }
                    return std::optional<LRESULT>();
                });
            MSG message;
            while (GetMessageA(&message, nullptr, 0, 0))
                DispatchMessageA(&message);
        },
        &id);
    WaitUntilIdle();
    Click(60, 70);
    EXPECT_EQ(log, "10,20");
    EXPECT_EQ(heardOn, id);
    EXPECT_EQ(WindowFromPoint({ 60, 70 }), child);
    PostThreadMessageA(id, WM_QUIT, 0, 0);
    HandleMessagesUntil(thread);
}

TEST(Keys, GoToTheFocusAndTypeCharacters)
{
    std::string log, typed;
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND child = Open(WS_CHILD | WS_VISIBLE, {}, window, [&](HWND, UINT message, WPARAM key, LPARAM) {
        if (message == WM_CHAR)
            typed += char(key);
        return std::optional<LRESULT>();
    });
    SetFocus(child);
    TypeText("Ab 9+\xE4");
    TypeKey('A');
    PressKey(VK_SHIFT, true);
    TypeKey('A');
    TypeKey('1');
    PressKey(VK_SHIFT, false);
    PressKey(VK_CONTROL, true);
    TypeKey('C');
    PressKey(VK_CONTROL, false);
    TypeKey(VK_CAPITAL);
    TypeKey('A');
    TypeKey(VK_F5);
    PressKey(VK_RMENU, true);
    PressKeyFor('Q', true, '@'); // as keyboards of other countries have it
    TypeKey('Q'); // meant for the window, not for its text
    PressKey(VK_RMENU, false);
    WaitUntilIdle();
    EXPECT_EQ(typed,
        "Ab 9+\xE4"
        "aA!\x03"
        "A@");
}

TEST(Keys, AreHeldForAsLongAsTheyArePressed)
{
    Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    PressKey(VK_RETURN, true);
    WaitUntilIdle();
    EXPECT_LT(GetKeyState(VK_RETURN), 0);
    EXPECT_LT(GetKeyState(VK_RETURN), 0);
    PressKey(VK_RETURN, false);
    WaitUntilIdle();
    EXPECT_GE(GetKeyState(VK_RETURN), 0);
}

// As Alt is when Alt+Tab leads to another program: nobody is told of it.
TEST(Keys, AreNotLetGoBeforeTheyCount)
{
    Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    PressKey(VK_LMENU, true);
    NoteKey(VK_LMENU, false);
    MSG message;
    PeekMessageA(&message, nullptr, WM_TIMER, WM_TIMER, PM_REMOVE); // by whom keys have to wait
    WaitUntilIdle();
    EXPECT_GE(GetKeyState(VK_MENU), 0);
}

TEST(Keys, TellWhichOfTwoLikeKeysItWas)
{
    std::vector<bool> extended;
    Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr,
        [&](HWND, UINT message, WPARAM key, LPARAM details) {
            if (message == WM_KEYDOWN && key == VK_CONTROL)
                extended.push_back(details & 1 << 24);
            return std::optional<LRESULT>();
        });
    TypeKey(VK_LCONTROL);
    TypeKey(VK_RCONTROL);
    EXPECT_EQ(extended, (std::vector<bool> { false, true }));
}

TEST(Keys, AltF4Closes)
{
    std::string log;
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, Log(log, ""));
    PressKey(VK_MENU, true);
    TypeKey(VK_F4);
    PressKey(VK_MENU, false);
    WaitUntilIdle();
    EXPECT_NE(log.find("close"), std::string::npos);
    EXPECT_FALSE(IsWindow(window));
}

// The start-up program reserves its keys while it is active, under numbers made from its process number.
TEST(HotKeys, WorkWhileTheProgramIsActive)
{
    constexpr int id = 4'194'304 + 4;
    std::vector<int> heard;
    std::string log;
    HWND host
        = Open(WS_POPUP, { 0, 0, 100, 100 }, nullptr, [&](HWND window, UINT message, WPARAM wParam, LPARAM) {
              if (message == WM_ACTIVATEAPP && wParam)
                  RegisterHotKey(window, id, 0, VK_F4);
              if (message == WM_ACTIVATEAPP && !wParam)
                  UnregisterHotKey(window, id);
              if (message == WM_HOTKEY)
                  heard.push_back(int(wParam));
              return std::optional<LRESULT>();
          });
    HWND other = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, Log(log, ""));
    log.clear();
    EXPECT_FALSE(RegisterHotKey(other, 1, 0, VK_F4)) << "taken";
    TypeKey(VK_F4);
    EXPECT_EQ(heard, std::vector<int> { id });
    EXPECT_EQ(log.find("key"), std::string::npos);
    ShowWindow(other, SW_HIDE); // no window of the program is active any more
    EXPECT_EQ(GetForegroundWindow(), nullptr);
    TypeKey(VK_F4);
    EXPECT_EQ(heard.size(), 1u);
    EXPECT_FALSE(UnregisterHotKey(host, id));
}

TEST(Focus, GoesToTheNextWindowWhenItsOwnIsHidden)
{
    HWND first = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND second = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND child = Open(WS_CHILD | WS_VISIBLE, {}, second);
    SetFocus(child);
    EXPECT_EQ(GetActiveWindow(), second);
    ShowWindow(child, SW_HIDE);
    EXPECT_EQ(GetFocus(), second);
    DestroyWindow(second);
    EXPECT_EQ(GetActiveWindow(), first);
    EXPECT_EQ(GetFocus(), first);
    EnableWindow(first, FALSE);
    EXPECT_EQ(GetFocus(), nullptr);
    EXPECT_EQ(SetFocus(first), nullptr);
}

TEST(Focus, IsBackInItsFieldAfterAVisitToAnotherProgram)
{
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND field = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 10, 10 }, window);
    SetFocus(field);
    for (const bool isShown : { true, false }) {
        ApplicationDeactivated();
        ShowWindow(field, isShown ? SW_SHOW : SW_HIDE);
        ApplicationActivated(window);
        Layer::WaitUntilIdle();
        EXPECT_EQ(GetFocus(), isShown ? field : window);
    }
}

TEST(Focus, GetsTheKeysThatStillWaitedWhenAnotherProgramTookTheKeyboard)
{
    std::string typed;
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND field = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 10, 10 }, window,
        [&](HWND, UINT message, WPARAM key, LPARAM) -> std::optional<LRESULT> {
            if (message == WM_KEYDOWN)
                typed += char(key);
            return {};
        });
    SetFocus(field);
    PressKey('7', true);
    PressKey('7', false);
    ApplicationDeactivated();
    Layer::WaitUntilIdle();
    EXPECT_EQ(typed, "");
    ApplicationActivated(window);
    Layer::WaitUntilIdle();
    EXPECT_EQ(typed, "7");
    EXPECT_GE(GetKeyState('7'), 0) << "and its release";
}

// Keys for the cockpit would go into a field that was left before.
TEST(Focus, HasWhatWasTypedBehindTheClickThatBringsItBack)
{
    std::string typed;
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr,
        [&](HWND handle, UINT message, WPARAM key, LPARAM) -> std::optional<LRESULT> {
            if (message == WM_LBUTTONDOWN)
                SetFocus(handle);
            if (message == WM_KEYDOWN)
                typed += char(key);
            return {};
        });
    WaitUntilIdle();
    ApplicationDeactivated();
    WaitUntilIdle();
    PressKey('6', true); // the other program's
    MoveMouse(50, 50);
    PressButton(VK_LBUTTON, true);
    PressButton(VK_LBUTTON, false);
    PressKey('7', true);
    WaitUntilIdle();
    EXPECT_EQ(typed, "7");
    EXPECT_EQ(GetFocus(), window);
}

TEST(Focus, StaysWithAWindowThatHadItItselfDuringAVisitElsewhere)
{
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND other = Open(WS_POPUP | WS_VISIBLE, { 100, 0, 200, 100 });
    HWND field = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 10, 10 }, window);
    for (const bool isInOtherProgram : { true, false }) {
        SetFocus(field);
        SetFocus(window);
        isInOtherProgram ? ApplicationDeactivated() : ApplicationActivated(other);
        ApplicationActivated(window);
        Layer::WaitUntilIdle();
        EXPECT_EQ(GetFocus(), window);
    }
}

TEST(Focus, IsInTheFieldWhoseClickHasBroughtTheUserBack)
{
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND left = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 10, 10 }, window);
    HWND clicked = Open(WS_CHILD | WS_VISIBLE, { 20, 0, 30, 10 }, window);
    SetFocus(left);
    ApplicationDeactivated();
    ApplicationActivated(window);
    SetFocus(clicked);
    SetFocus(window); // its thread hears of the activation only now
    Layer::WaitUntilIdle();
    EXPECT_EQ(GetFocus(), clicked);
}

// It may only have followed the pointer.
TEST(Focus, FromTheDesktopLeavesTheOrderOfTheWindows)
{
    HWND below = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND above = Open(WS_POPUP | WS_VISIBLE, { 50, 0, 100, 100 });
    ApplicationActivated(below);
    EXPECT_EQ(GetFocus(), below);
    EXPECT_EQ(WindowFromPoint({ 75, 50 }), above);
    SetActiveWindow(above);
    SetActiveWindow(below);
    EXPECT_EQ(WindowFromPoint({ 75, 50 }), below) << "the program's own wish raises";
}

// A window on a thread of its own, which is told things when it has time. A test may put its own windows in.
struct BusyHost {
    explicit BusyHost(Answer answer = {})
        : answer(std::move(answer))
    {
        WaitUntilIdle();
    }
    ~BusyHost()
    {
        PostThreadMessageA(id, WM_QUIT, 0, 0);
        HandleMessagesUntil(thread);
    }

    void Run()
    {
        window = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 100, 100 }, nullptr, answer);
        MSG message;
        while (GetMessageA(&message, nullptr, 0, 0)) {
            DispatchMessageA(&message);
            if (message.message != WM_USER)
                continue;
            SetEvent(isBusy);
            WaitForSingleObject(goesOn, INFINITE);
        }
    }

    void BeBusy()
    {
        PostMessageA(window, WM_USER, 0, 0);
        HandleMessagesUntil(isBusy);
    }

    void GoOn()
    {
        SetEvent(goesOn);
        WaitUntilIdle();
    }

    const Answer answer;
    HWND window = nullptr;
    HANDLE isBusy = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    HANDLE goesOn = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    DWORD id = 0;
    HANDLE thread = Start([this] { Run(); }, &id);
};

// A click in the simulation activates the host.
TEST(Focus, StaysInAChildWhoseHostIsToldLate)
{
    BusyHost host;
    HWND child = Open(WS_CHILD | WS_VISIBLE, { 50, 50, 50, 50 }, host.window);
    HWND other = Open(WS_POPUP | WS_VISIBLE, { 300, 0, 50, 50 });
    WaitUntilIdle();
    EXPECT_EQ(GetActiveWindow(), other);
    host.BeBusy();
    SetFocus(child);
    host.GoOn();
    EXPECT_EQ(GetActiveWindow(), host.window);
    EXPECT_EQ(GetFocus(), child);
}

TEST(Focus, IsBackInItsFieldBeforeTheKeysThatHaveWaited)
{
    std::string typed;
    BusyHost host;
    HWND field = Open(WS_CHILD | WS_VISIBLE, { 50, 50, 50, 50 }, host.window,
        [&](HWND, UINT message, WPARAM key, LPARAM) -> std::optional<LRESULT> {
            if (message == WM_KEYDOWN)
                typed += char(key);
            return {};
        });
    for (const bool isClicked : { false, true }) {
        typed.clear();
        SetFocus(field);
        WaitUntilIdle();
        PressKey('7', true);
        ApplicationDeactivated();
        host.BeBusy();
        ApplicationActivated(host.window);
        if (isClicked)
            SetFocus(field);
        PressKey('8', true);
        WaitUntilIdle();
        EXPECT_EQ(typed, isClicked ? "78" : "");
        EXPECT_EQ(GetForegroundWindow(), isClicked ? host.window : nullptr) << "who may think it was left?";
        host.GoOn();
        EXPECT_EQ(typed, "78");
        EXPECT_EQ(GetForegroundWindow(), host.window);
    }
}

// The lesson editor's windows and the question before the trainer ends have threads of their own.
TEST(Focus, HasOnlyWhatIsTypedAfterTheClickThatBringsItToAnotherThread)
{
    std::string typed;
    const HANDLE isTyped = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    auto hear = [&](char name) {
        return [&typed, name, isTyped](HWND, UINT message, WPARAM key, LPARAM) -> std::optional<LRESULT> {
            if (message == WM_MOUSEACTIVATE && name == 'b')
                PressKey('3', true); // the click isn't over yet
            if (message == WM_KEYDOWN) {
                typed += { name, char(key) };
                SetEvent(isTyped);
            }
            return {};
        };
    };
    auto click = [](int x) {
        MoveMouse(x, 50);
        PressButton(VK_LBUTTON, true);
        PressButton(VK_LBUTTON, false);
    };
    BusyHost host(hear('b'));
    Open(WS_POPUP | WS_VISIBLE, { 200, 0, 100, 100 }, nullptr, hear('a'));
    WaitUntilIdle();
    PressKey('1', true);
    click(50);
    WaitForSingleObject(isTyped, 5000);
    WaitUntilIdle();
    EXPECT_EQ(typed, "b3a1");

    click(250);
    WaitUntilIdle();
    host.BeBusy();
    PressKey('2', true);
    click(50);
    PressKey('4', true);
    WaitUntilIdle();
    EXPECT_EQ(typed, "b3a1a2");
    host.GoOn();
    EXPECT_EQ(typed, "b3a1a2b4b3");
}

TEST(Frames, TellTheirParts)
{
    HWND window = Open(WS_OVERLAPPEDWINDOW | WS_VSCROLL | WS_VISIBLE, { 100, 100, 200, 150 });
    const struct {
        int x, y, hit;
    } cases[] = {
        { 0, 0, HTTOPLEFT },
        { 100, 1, HTTOP },
        { 199, 1, HTTOPRIGHT },
        { 1, 75, HTLEFT },
        { 199, 75, HTRIGHT },
        { 1, 149, HTBOTTOMLEFT },
        { 100, 149, HTBOTTOM },
        { 199, 149, HTBOTTOMRIGHT },
        { 50, 10, HTCAPTION },
        { 186, 12, HTCLOSE },
        { 190, 75, HTVSCROLL },
        { 50, 75, HTCLIENT },
        { -1, 75, HTNOWHERE },
    };
    for (const auto& each : cases)
        EXPECT_EQ(SendMessageA(window, WM_NCHITTEST, 0, MAKELPARAM(100 + each.x, 100 + each.y)), each.hit)
            << each.x << "," << each.y;
    RECT rect = { 0, 0, 100, 50 };
    AdjustWindowRect(&rect, WS_OVERLAPPEDWINDOW, FALSE);
    MoveWindow(
        window, 0, 0, rect.right - rect.left + GetSystemMetrics(SM_CXVSCROLL), rect.bottom - rect.top, TRUE);
    GetClientRect(window, &rect);
    EXPECT_EQ(rect.right, 100);
    EXPECT_EQ(rect.bottom, 50);
}

TEST(Frames, AreMovedAndSizedByTheMouse)
{
    int ends = 0;
    HWND parent = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 100, 100, 500, 500 });
    // Answering HTCAPTION makes the whole window draggable.
    HWND window = Open(WS_CHILD | WS_VISIBLE | WS_THICKFRAME, { 50, 50, 100, 100 }, parent,
        [&](HWND handle, UINT message, WPARAM wParam, LPARAM lParam) {
            ends += message == WM_EXITSIZEMOVE;
            if (message != WM_NCHITTEST)
                return std::optional<LRESULT>();
            const LRESULT hit = DefWindowProcA(handle, message, wParam, lParam);
            return std::optional<LRESULT>(hit == HTCLIENT ? HTCAPTION : hit);
        });
    auto drag = [&](POINT from, POINT to) {
        MoveMouse(from.x, from.y);
        PressButton(VK_LBUTTON, true);
        MoveMouse(to.x, to.y);
        PressButton(VK_LBUTTON, false);
        WaitUntilIdle();
        RECT frame;
        GetWindowRect(window, &frame);
        return std::vector<int> { frame.left, frame.top, frame.right, frame.bottom };
    };
    EXPECT_EQ(drag({ 200, 200 }, { 210, 230 }), (std::vector<int> { 160, 180, 260, 280 }));
    EXPECT_EQ(drag({ 259, 279 }, { 279, 289 }), (std::vector<int> { 160, 180, 280, 290 }));
    EXPECT_EQ(drag({ 160, 220 }, { 1000, 220 }), (std::vector<int> { 272, 180, 280, 290 }))
        << "the frame is left";
    EXPECT_EQ(ends, 3);

    // Sent instead of pressed, the loop starts too, from where the mouse was, and a later release ends it.
    MoveMouse(275, 200);
    PostMessageA(window, WM_NCLBUTTONDOWN, HTCAPTION, MAKELPARAM(3, 4));
    EXPECT_EQ(drag({ 285, 200 }, { 305, 210 }), (std::vector<int> { 302, 190, 310, 300 }));
    EXPECT_EQ(ends, 4);
}

TEST(Frames, TheCloseButtonCountsOnlyWhenReleasedOverIt)
{
    std::string log;
    Open(WS_OVERLAPPEDWINDOW | WS_VISIBLE, { 100, 100, 200, 150 }, nullptr, Log(log, ""));
    MoveMouse(286, 112);
    PressButton(VK_LBUTTON, true);
    MoveMouse(200, 200);
    PressButton(VK_LBUTTON, false);
    WaitUntilIdle();
    EXPECT_EQ(log.find("close"), std::string::npos);
    Click(286, 112);
    EXPECT_NE(log.find("close"), std::string::npos);
}

TEST(ScrollBars, TellWhatThePressAskedFor)
{
    StopClock();
    std::string log;
    HWND window = Open(WS_POPUP | WS_VSCROLL | WS_VISIBLE, { 0, 0, 116, 200 }, nullptr,
        [&](HWND, UINT message, WPARAM wParam, LPARAM) {
            if (message == WM_VSCROLL)
                log += std::to_string(LOWORD(wParam)) + ":" + std::to_string(HIWORD(wParam)) + " ";
            return std::optional<LRESULT>();
        });
    const SCROLLINFO info = { sizeof info, SIF_ALL, 0, 99, 50, 0 };
    SetScrollInfo(window, SB_VERT, &info, TRUE);
    auto heard = [&] { return std::exchange(log, {}); };
    Click(108, 190);
    EXPECT_EQ(heard(), "1:0 8:0 ");
    Click(108, 180);
    EXPECT_EQ(heard(), "3:0 8:0 ");
    // The thumb fills half of the 168 pixels between the arrows.
    MoveMouse(108, 20);
    PressButton(VK_LBUTTON, true);
    MoveMouse(108, 62);
    PressButton(VK_LBUTTON, false);
    WaitUntilIdle();
    EXPECT_EQ(heard(), "5:25 4:25 8:0 ");
    // Held, an arrow repeats. The press keeps this thread busy, so another one lets the time pass.
    MoveMouse(108, 190);
    PressButton(VK_LBUTTON, true);
    HANDLE other = Start([] {
        Advance(360);
        PressButton(VK_LBUTTON, false);
    });
    HandleMessagesUntil(other);
    EXPECT_EQ(heard(), "1:0 1:0 1:0 1:0 8:0 ");

    EXPECT_EQ(SetScrollPos(window, SB_VERT, 1000, TRUE), 0);
    EXPECT_EQ(GetScrollPos(window, SB_VERT), 50) << "the last page is the end";
    SetScrollRange(window, SB_VERT, 0, 0, TRUE);
    RECT client;
    GetClientRect(window, &client);
    EXPECT_EQ(client.right, 116) << "a bar with nothing to scroll goes away";
}

TEST(Caret, BlinksAndLeavesNothingBehind)
{
    StopClock();
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    WaitUntilIdle();
    CreateCaret(window, nullptr, 2, 10);
    EXPECT_EQ(Shown(window, 21, 21), white);
    SetCaretPos(20, 20);
    ShowCaret(window);
    EXPECT_EQ(Shown(window, 21, 21), RGB(0, 0, 0));
    Advance(530);
    EXPECT_EQ(Shown(window, 21, 21), white);
    Advance(530);
    EXPECT_EQ(Shown(window, 21, 21), RGB(0, 0, 0));
    SetCaretPos(40, 20);
    EXPECT_EQ(Shown(window, 21, 21), white);
    POINT position;
    GetCaretPos(&position);
    EXPECT_EQ(position.x, 40);
    DestroyCaret();
    EXPECT_EQ(Shown(window, 41, 21), white);
}
