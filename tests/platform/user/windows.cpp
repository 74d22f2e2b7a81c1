// The beginning, the place and the end of windows.
#include <algorithm>
#include <string>
#include <thread>

#include "tests/platform/sync/start.h"
#include "tests/platform/user/stage.h"

static const std::pair<UINT, const char*> names[] = { { WM_NCCREATE, "nccreate" }, { WM_CREATE, "create" },
    { WM_SIZE, "size" }, { WM_MOVE, "move" }, { WM_SHOWWINDOW, "show" }, { WM_DESTROY, "destroy" },
    { WM_NCDESTROY, "ncdestroy" }, { WM_PARENTNOTIFY, "notify" } };

// Writes the life of a window into a text: "parent:create child:create ..."
static Answer Log(std::string& log, std::string who)
{
    return [&log, who](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        for (auto [number, name] : names) {
            if (number == message)
                log += who + ":" + name + " ";
        }
        return {};
    };
}

TEST(Windows, TellTheirLifeAndThatOfTheirChildren)
{
    std::string log;
    HWND parent = Open(WS_POPUP, { 10, 10, 200, 100 }, nullptr, Log(log, "parent"));
    EXPECT_EQ(log, "parent:nccreate parent:create parent:move parent:size ");
    log.clear();
    HWND child = Open(WS_CHILD | WS_VISIBLE, { 5, 5, 20, 20 }, parent, Log(log, "child"));
    EXPECT_EQ(log, "child:nccreate child:create child:move child:size parent:notify child:show ");
    log.clear();
    DestroyWindow(parent);
    EXPECT_EQ(log, "parent:destroy child:destroy child:ncdestroy parent:ncdestroy ");
    EXPECT_FALSE(IsWindow(parent) || IsWindow(child));
}

TEST(Windows, AreNotMadeWhenTheirProcedureRefuses)
{
    auto refuse = [](UINT refused, LRESULT result) {
        return [=](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
            return message == refused ? std::optional(result) : std::nullopt;
        };
    };
    const HWND top = GetTopWindow(nullptr);
    EXPECT_EQ(Open(WS_POPUP, {}, nullptr, refuse(WM_NCCREATE, 0)), nullptr);
    EXPECT_EQ(Open(WS_POPUP, {}, nullptr, refuse(WM_CREATE, -1)), nullptr);
    EXPECT_EQ(Open(WS_CHILD, {}), nullptr);
    EXPECT_EQ(GetTopWindow(nullptr), top) << "something is left of a window that was refused";
}

TEST(Windows, StaleHandlesFailQuietly)
{
    HWND window = Open(WS_POPUP, { 0, 0, 10, 10 });
    DestroyWindow(window);
    RECT rect;
    POINT point = {};
    SetLastError(0);
    EXPECT_FALSE(GetWindowRect(window, &rect));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_INVALID_WINDOW_HANDLE));
    EXPECT_FALSE(ClientToScreen(window, &point) || ShowWindow(window, SW_SHOW) || UpdateWindow(window)
        || SetWindowPos(window, nullptr, 0, 0, 1, 1, 0) || InvalidateRect(window, nullptr, TRUE));
    EXPECT_FALSE(PostMessageA(window, WM_USER, 0, 0) || SendMessageA(window, WM_USER, 0, 0));
    EXPECT_EQ(GetDC(window), nullptr);
    EXPECT_EQ(SetFocus(window), nullptr);
}

TEST(Windows, KeepPointersAndStackedProcedures)
{
    HWND window = Open(WS_POPUP, {});
    int something = 0;
    const LONG_PTR pointer = reinterpret_cast<LONG_PTR>(&something);
    SetPropA(window, "This", &something);
    EXPECT_EQ(GetPropA(window, "THIS"), &something);
    EXPECT_EQ(RemovePropA(window, "this"), &something);
    EXPECT_EQ(GetPropA(window, "THIS"), nullptr);

    static WNDPROC below;
    const WNDPROC above = [](HWND handle, UINT message, WPARAM wParam, LPARAM lParam) -> LRESULT {
        return message == WM_USER ? 5 : CallWindowProcA(below, handle, message, wParam, lParam);
    };
    below = reinterpret_cast<WNDPROC>(SetWindowLongA(window, GWL_WNDPROC, reinterpret_cast<LONG_PTR>(above)));
    EXPECT_EQ(below, StageProcedure);
    EXPECT_EQ(SendMessageA(window, WM_USER, 0, 0), 5);
    SetWindowTextA(window, "through both");
    char text[8];
    EXPECT_EQ(GetWindowTextA(window, text, sizeof text), 7);
    EXPECT_STREQ(text, "through");
    SetWindowLongA(window, GWL_USERDATA, 0);
    EXPECT_EQ(SetWindowLongA(window, GWL_USERDATA, pointer), 0);
    EXPECT_EQ(GetWindowLongA(window, GWL_USERDATA), pointer);
    SetWindowLongA(window, GWL_USERDATA, 0);
}

TEST(Windows, BelongToTheirThreadAndEndWithIt)
{
    std::string log;
    HWND host = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, Log(log, "host"));
    log.clear();
    HWND child = nullptr;
    BOOL isDestroyedByStranger = TRUE;
    DWORD error = 0;
    HANDLE thread = Start([&] {
        child = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 50, 50 }, host);
        isDestroyedByStranger = DestroyWindow(host);
        error = GetLastError();
    });
    EXPECT_EQ(WaitForSingleObject(thread, 5000), WAIT_OBJECT_0) << "the host's thread needn't listen";
    EXPECT_TRUE(child);
    EXPECT_FALSE(isDestroyedByStranger);
    EXPECT_EQ(error, DWORD(ERROR_ACCESS_DENIED));
    EXPECT_FALSE(IsWindow(child));
    EXPECT_TRUE(IsWindow(host));
    Layer::WaitUntilIdle();
    EXPECT_EQ(log, "host:notify host:notify ") << "the host has to hear of the child's end too";
    CloseHandle(thread);
}

TEST(Windows, HearOfEachNewPlaceBeforeTheCallReturns)
{
    struct Case {
        const char* what;
        std::function<void(HWND)> change;
        std::string heard;
    };
    const Case cases[] = {
        { "moved", [](HWND window) { MoveWindow(window, 20, 30, 100, 80, TRUE); }, "move 20,30 " },
        { "sized", [](HWND window) { MoveWindow(window, 0, 0, 60, 40, FALSE); }, "size 60,40 " },
        { "both", [](HWND window) { SetWindowPos(window, nullptr, 1, 2, 3, 4, SWP_NOZORDER); },
            "move 1,2 size 3,4 " },
        { "neither", [](HWND window) { MoveWindow(window, 0, 0, 100, 80, TRUE); }, "" },
        { "a bar", [](HWND window) { ShowScrollBar(window, SB_VERT, TRUE); }, "size 84,80 " },
        { "maximized", [](HWND window) { ShowWindow(window, SW_MAXIMIZE); }, "size 1280,1024 " },
    };
    for (const Case& each : cases) {
        std::string heard;
        HWND window
            = Open(WS_POPUP, { 0, 0, 100, 80 }, nullptr, [&](HWND, UINT message, WPARAM, LPARAM lParam) {
                  const std::string values
                      = std::to_string(LOWORD(lParam)) + "," + std::to_string(HIWORD(lParam)) + " ";
                  if (message == WM_MOVE)
                      heard += "move " + values;
                  if (message == WM_SIZE)
                      heard += "size " + values;
                  return std::optional<LRESULT>();
              });
        heard.clear();
        each.change(window);
        EXPECT_EQ(heard, each.heard) << each.what;
        DestroyWindow(window);
    }
}

TEST(Windows, OfAThreadThatEndedGiveTheInputBack)
{
    HWND first = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    bool isAlive = true, isAskedTooLate = false;
    HANDLE thread = Start([&] {
        HWND window
            = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, [&](HWND, UINT, WPARAM, LPARAM) {
                  isAskedTooLate |= !isAlive;
                  return std::optional<LRESULT>();
              });
        EXPECT_EQ(GetActiveWindow(), window);
        SetCapture(window);
        isAlive = false;
    });
    HandleMessagesUntil(thread);
    EXPECT_EQ(GetActiveWindow(), first);
    EXPECT_EQ(GetCapture(), nullptr);
    EXPECT_FALSE(isAskedTooLate) << "the objects behind its procedure may be gone";
    Layer::WaitUntilIdle();
    EXPECT_EQ(GetFocus(), first);
}

// A window without a caption puts itself back to its own size, from inside the message that tells of the
// other.
TEST(Windows, MaySizeThemselvesWhileTheyAreSized)
{
    int depth = 0, deepest = 0;
    HWND window = Open(WS_POPUP, { 0, 0, 300, 200 }, nullptr, [&](HWND handle, UINT message, WPARAM, LPARAM) {
        if (message == WM_SIZE) {
            deepest = std::max(deepest, ++depth);
            RECT frame;
            GetWindowRect(handle, &frame);
            if (frame.right - frame.left != 300)
                SetWindowPos(handle, nullptr, 0, 0, 300, 200, SWP_NOMOVE | SWP_SHOWWINDOW);
            depth--;
        }
        return std::optional<LRESULT>();
    });
    EXPECT_FALSE(IsWindowVisible(window));
    MoveWindow(window, 0, 0, 500, 400, TRUE);
    RECT client;
    GetClientRect(window, &client);
    EXPECT_EQ(client.right, 300);
    EXPECT_EQ(client.bottom, 200);
    EXPECT_EQ(deepest, 2);
    EXPECT_TRUE(IsWindowVisible(window));
}

TEST(Windows, AreVisibleOnlyWithAllThatTheyStandIn)
{
    HWND host = Open(WS_POPUP, { 0, 0, 100, 100 });
    HWND child = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 50, 50 }, host);
    EXPECT_FALSE(IsWindowVisible(child));
    ShowWindow(host, SW_SHOW);
    EXPECT_TRUE(IsWindowVisible(child));
}

TEST(Windows, StandInTheOrderAskedFor)
{
    HWND parent = Open(WS_POPUP, { 0, 0, 100, 100 });
    HWND first = Open(WS_CHILD, {}, parent), second = Open(WS_CHILD, {}, parent),
         third = Open(WS_CHILD, {}, parent);
    auto order = [&] {
        std::string order;
        for (HWND at = GetTopWindow(parent); at; at = GetWindow(at, GW_HWNDNEXT))
            order += at == first ? '1' : at == second ? '2' : '3';
        return order;
    };
    constexpr UINT onlyOrder = SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE;
    EXPECT_EQ(order(), "123");
    BringWindowToTop(third);
    EXPECT_EQ(order(), "312");
    SetWindowPos(third, first, 0, 0, 0, 0, onlyOrder);
    EXPECT_EQ(order(), "132");
    SetWindowPos(first, HWND_BOTTOM, 0, 0, 0, 0, onlyOrder);
    EXPECT_EQ(order(), "321");

    // Among top-level windows the topmost ones stay above, and owned ones above their owner.
    HWND topmost = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 10, 10 });
    SetWindowPos(topmost, HWND_TOPMOST, 0, 0, 0, 0, onlyOrder);
    HWND owned = Open(WS_POPUP, {}, parent);
    BringWindowToTop(parent);
    EXPECT_EQ(GetTopWindow(nullptr), topmost);
    EXPECT_EQ(GetWindow(topmost, GW_HWNDNEXT), owned);
    EXPECT_EQ(GetWindow(owned, GW_HWNDNEXT), parent);
    EXPECT_EQ(GetWindow(owned, GW_OWNER), parent);
}

TEST(Windows, AreMinimizedWithWhatTheyOwn)
{
    HWND owner = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND tool = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 10, 10 }, owner),
         dialog = Open(WS_POPUP | WS_VISIBLE, {}, tool), hidden = Open(WS_POPUP, {}, owner);
    for (const int back : { SW_RESTORE, SW_SHOWMAXIMIZED }) {
        ShowWindow(owner, SW_MINIMIZE);
        EXPECT_FALSE(IsWindowVisible(tool) || IsWindowVisible(dialog));
        ShowWindow(owner, back);
        EXPECT_TRUE(IsWindowVisible(tool) && IsWindowVisible(dialog));
        EXPECT_FALSE(IsWindowVisible(hidden));
    }
    ShowWindow(owner, SW_MINIMIZE);
    ShowWindow(tool, SW_HIDE); // by the program
    ShowWindow(owner, SW_RESTORE);
    EXPECT_FALSE(IsWindowVisible(tool));
}

TEST(Windows, HaveTheKeyboardWhereItWasWhenTheyComeBackFromAnIcon)
{
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND field = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 50, 20 }, window);
    for (const bool isActiveBefore : { false, true }) { // some desktops activate the icon
        SetFocus(field);
        ShowWindow(window, SW_MINIMIZE);
        EXPECT_EQ(GetFocus(), nullptr);
        if (isActiveBefore)
            SetActiveWindow(window);
        ShowWindow(window, SW_RESTORE);
        for (MSG message; PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE);)
            DispatchMessageA(&message);
        EXPECT_EQ(GetFocus(), field);
    }
}

TEST(Windows, MayGetAParentOfAnotherThreadWithoutWaitingForIt)
{
    HWND parent = nullptr;
    HANDLE ready = CreateEventA(nullptr, FALSE, FALSE, nullptr),
           end = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    HANDLE busy = Start([&] {
        parent = Open(WS_POPUP | WS_VISIBLE, { 100, 100, 200, 200 });
        SetEvent(ready);
        WaitForSingleObject(end, INFINITE); // handles no message
    });
    WaitForSingleObject(ready, INFINITE);
    HWND window
        = Open(WS_CHILD | WS_VISIBLE, { 5, 6, 20, 20 }, Open(WS_POPUP | WS_VISIBLE, { 0, 0, 50, 50 }));
    HANDLE third = Start([&] { SetParent(window, parent); });
    EXPECT_EQ(WaitForSingleObject(third, 5000), WAIT_OBJECT_0);
    EXPECT_EQ(GetParent(window), parent);
    POINT corner = {};
    ClientToScreen(window, &corner);
    EXPECT_EQ(corner.x, 105);
    EXPECT_EQ(corner.y, 106);
    SetEvent(end);
    WaitForSingleObject(busy, INFINITE);
    Layer::WaitUntilIdle();
    EXPECT_FALSE(IsWindow(window)) << "a child goes with its parent, whichever thread it belongs to";
}

TEST(Windows, AreMadeByManyThreadsAtOnce)
{
    std::vector<HANDLE> threads;
    for (int i = 0; i < 4; i++) {
        threads.push_back(Start([] {
            for (int window = 0; window < 5000; window++)
                EXPECT_TRUE(DestroyWindow(Open(WS_POPUP, { 0, 0, 10, 10 })));
        }));
    }
    EXPECT_EQ(WaitForMultipleObjects(DWORD(threads.size()), threads.data(), TRUE, 60'000), WAIT_OBJECT_0);
}
