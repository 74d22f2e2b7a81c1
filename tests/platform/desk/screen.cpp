// The same windows on a real desktop.
#include <GL/gl.h>
#include <SDL.h>
#include <gtest/gtest.h>
#include <xcb/xcb.h>

#include "platform/desk/desk.h"
#include "platform/user/input.h"
#include "tests/platform/desk/requests.h"
#include "tests/platform/desk/xserver.h"
#include "tests/platform/sync/start.h"
#include "tests/platform/user/stage.h"

static void Click(HWND window, int x, int y)
{
    POINT point = { x, y };
    ClientToScreen(window, &point);
    Do({ "mousemove", std::to_string(point.x), std::to_string(point.y), "click", "1" });
}

// A window with a button and a text, a round one on a thread of its own, and a third thread that draws into a
// child of the first, twenty times a second.
TEST(Screen, ShowsTheSamePixelsAndTakesRealInput)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    setenv("LC_ALL", "C.UTF-8", 1); // xdotool types accents only then
    int clicks = 0;
    HWND main = Open(
        WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN | WS_VISIBLE, { 100, 100, 400, 300 }, nullptr,
        [&](HWND, UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
            clicks += message == WM_COMMAND && wParam == MAKEWPARAM(7, BN_CLICKED);
            return {};
        },
        red);
    auto addControl = [&](const char* kind, int id, int y) {
        return CreateWindowExA(0, kind, "", WS_CHILD | WS_VISIBLE | WS_BORDER, 10, y, 100, 24, main,
            reinterpret_cast<HMENU>(intptr_t(id)), nullptr, nullptr);
    };
    HWND button = addControl("BUTTON", 7, 10), edit = addControl("EDIT", 8, 40);

    HANDLE opened = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    HANDLE leave = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    HANDLE stop = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    HWND round = nullptr;
    HANDLE splash = Start([&] {
        round = Open(WS_POPUP | WS_VISIBLE, { 300, 200, 200, 200 }, nullptr, {}, green);
        SetWindowRgn(round, CreateEllipticRgn(0, 0, 200, 200), TRUE);
        SetEvent(opened);
        HandleMessagesUntil(leave);
    });
    HandleMessagesUntil(opened);
    HWND canvas = Open(WS_CHILD | WS_VISIBLE, { 150, 10, 100, 100 }, main, {}, white);
    HANDLE painter = Start([&] {
        for (int picture = 0; WaitForSingleObject(stop, 50) == WAIT_TIMEOUT; picture++) {
            HDC dc = GetDC(canvas);
            RECT area = { picture % 100, 0, picture % 100 + 1, 100 };
            HBRUSH brush = CreateSolidBrush(RGB(picture, 0, 255));
            FillRect(dc, &area, brush);
            DeleteObject(brush);
            ReleaseDC(canvas, dc);
        }
    });

    EXPECT_TRUE(
        Becomes([&] { return server.PixelAt(120, 300) == red && server.PixelAt(400, 300) == green; }));
    Click(button, 30, 10);
    EXPECT_TRUE(Becomes([&] { return clicks == 1; }));
    Click(edit, 30, 10);
    EXPECT_TRUE(Becomes([&] { return GetFocus() == edit; }));
    Do({ "type", "FL 350" });
    char text[200] = "";
    EXPECT_TRUE(Becomes([&] { return GetWindowTextA(edit, text, sizeof text) == 6; })) << text;
    EXPECT_STREQ(text, "FL 350");
    // For a letter that no key has, one gets it for a moment, which a busy machine may miss.
    EXPECT_TRUE(Becomes([&] {
        Do({ "type", "\xC3\xA9" });
        GetWindowTextA(edit, text, sizeof text);
        return text[6] == '\xE9';
    }));
    SetFocus(main); // a caret blinks

    HWND box = Open(WS_POPUP | WS_CAPTION | WS_VISIBLE, { 50, 50, 200, 100 }, main, {}, blue);
    SetWindowPos(round, HWND_TOP, 120, 70, 0, 0, SWP_NOSIZE);
    Do({ "mousemove", "1200", "1000" }); // its arrow covers pixels
    SetEvent(stop);
    EXPECT_EQ(WaitForSingleObject(painter, 10'000), WAIT_OBJECT_0);
    auto isSame = [&] {
        for (int y = 0; y < 500; y++) {
            for (int x = y % 7; x < 600; x += 7) { // all of them would take the checkers too long
                const COLORREF expected = Layer::PixelAt(x, y);
                if (expected != GetSysColor(COLOR_BACKGROUND) && server.PixelAt(x, y) != expected)
                    return false;
            }
        }
        return true;
    };
    EXPECT_TRUE(Becomes(isSame));
    EXPECT_EQ(server.PixelAt(220, 80), green); // the round window over the box's caption

    SetEvent(leave);
    EXPECT_EQ(WaitForSingleObject(splash, 10'000), WAIT_OBJECT_0);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(220, 140) == blue; }))
        << "its thread's end takes a window along";
    DestroyWindow(box);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(60, 60) == 0; }));

    // Whoever clicks on a disabled window leaves the active one in front.
    HWND other = Open(WS_POPUP | WS_VISIBLE, { 600, 100, 200, 200 }, nullptr, {}, green);
    EnableWindow(main, FALSE);
    Click(main, 10, 250);
    Click(main, 30, 250);
    POINT clicked = { 30, 250 }, mouse {};
    ClientToScreen(main, &clicked);
    EXPECT_TRUE(Becomes([&] { return GetCursorPos(&mouse) && mouse.x == clicked.x; }));
    EXPECT_EQ(GetActiveWindow(), other);
}

// Somebody moves and raises windows past the program, also to where it has put them before.
TEST(Screen, FollowsWhatTheDesktopDoesWithItsWindows)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    int presses = 0;
    HWND below = Open(
        WS_POPUP | WS_VISIBLE, { 0, 0, 300, 300 }, nullptr,
        [&](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
            presses += message == WM_LBUTTONDOWN;
            return {};
        },
        red);
    SetWindowTextA(below, "Below");
    HWND above = Open(WS_POPUP | WS_VISIBLE, { 250, 250, 300, 300 }, nullptr, {}, blue);
    for (const int place : { 100, 200, 0 }) {
        SetWindowPos(below, nullptr, place, place, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        EXPECT_TRUE(Becomes([&] {
            return server.PixelAt(place + 1, place + 1) == red && server.PixelAt(place + 299, place) == red;
        }));
    }
    for (const int place : { 400, 100 }) {
        const std::string where = std::to_string(place);
        Do({ "search", "--name", "^Below$", "windowmove", where, where });
        RECT frame = {};
        EXPECT_TRUE(Becomes([&] { return GetWindowRect(below, &frame) && frame.left == place; }))
            << frame.left;
    }
    SetActiveWindow(below);
    for (const char* place : { "120", "300" }) { // beside the other window, and where they overlap
        SetWindowPos(above, HWND_TOP, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE);
        EXPECT_TRUE(Becomes([&] { return server.PixelAt(300, 300) == blue; }));
        Do({ "search", "--name", "^Below$", "windowraise" });
        EXPECT_TRUE(Becomes([&] { return server.PixelAt(300, 300) == red; }));
        presses = 0;
        Do({ "mousemove", place, place, "click", "1" });
        EXPECT_TRUE(Becomes([&] { return presses == 1; }));
        EXPECT_EQ(WindowFromPoint({ 300, 300 }), below) << place;
    }
    DestroyWindow(below);
    DestroyWindow(above);
}

template <class Reply> static auto Own(Reply* reply)
{
    return std::unique_ptr<Reply, decltype(&free)>(reply, free);
}

// What the server keeps of each window that shows, and would keep after it.
class ColorTables {
public:
    ~ColorTables() { xcb_disconnect(server); }

    std::vector<xcb_colormap_t> InUse()
    {
        const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(server)).data->root;
        auto tree = Own(xcb_query_tree_reply(server, xcb_query_tree(server, root), nullptr));
        std::vector<xcb_colormap_t> tables;
        for (int i = 0; tree && i < xcb_query_tree_children_length(tree.get()); i++) {
            const xcb_window_t window = xcb_query_tree_children(tree.get())[i];
            auto now = Own(
                xcb_get_window_attributes_reply(server, xcb_get_window_attributes(server, window), nullptr));
            if (now && now->map_state == XCB_MAP_STATE_VIEWABLE)
                tables.push_back(now->colormap);
        }
        return tables;
    }

    bool Exists(xcb_colormap_t table)
    {
        const uint32_t pixel = 0;
        return Own(xcb_query_colors_reply(server, xcb_query_colors(server, table, 1, &pixel), nullptr))
            != nullptr;
    }

private:
    xcb_connection_t* server = xcb_connect(nullptr, nullptr);
};

// At a login both start at the same time.
TEST(Screen, AWindowShowsAlsoWhenTheWindowManagerHasLostTheFirstRequest)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    xcb_connection_t* manager = xcb_connect(nullptr, nullptr);
    const uint32_t requests = XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT;
    xcb_change_window_attributes(
        manager, xcb_setup_roots_iterator(xcb_get_setup(manager)).data->root, XCB_CW_EVENT_MASK, &requests);
    xcb_flush(manager);
    Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, nullptr, {}, red);
    xcb_window_t asked = 0;
    EXPECT_TRUE(Becomes([&] {
        while (const auto event = Own(xcb_poll_for_event(manager))) {
            if (event->response_type != XCB_MAP_REQUEST)
                continue;
            const auto window = reinterpret_cast<xcb_map_request_event_t*>(event.get())->window;
            if (std::exchange(asked, window) == window)
                xcb_map_window(manager, window);
            xcb_flush(manager);
        }
        return server.PixelAt(100, 100) == red;
    }));
    EXPECT_TRUE(Becomes([&] {
        const auto focus = Own(xcb_get_input_focus_reply(manager, xcb_get_input_focus(manager), nullptr));
        return focus && focus->focus == asked;
    }));
    xcb_disconnect(manager);
}

// Some desktops bring only what is new to the front, and make no icons.
TEST(Screen, AWindowComesForwardAndBackOnEveryDesktop)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    xcb_connection_t* manager = xcb_connect(nullptr, nullptr);
    const uint32_t requests = XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT, above = XCB_STACK_MODE_ABOVE;
    xcb_change_window_attributes(
        manager, xcb_setup_roots_iterator(xcb_get_setup(manager)).data->root, XCB_CW_EVENT_MASK, &requests);
    xcb_flush(manager);
    auto becomes = [&](const std::function<bool()>& so) {
        return Becomes([&] {
            while (const auto event = Own(xcb_poll_for_event(manager))) {
                if (event->response_type != XCB_MAP_REQUEST)
                    continue;
                const auto window = reinterpret_cast<xcb_map_request_event_t*>(event.get())->window;
                xcb_configure_window(manager, window, XCB_CONFIG_WINDOW_STACK_MODE, &above);
                xcb_map_window(manager, window);
                xcb_flush(manager);
            }
            return so();
        });
    };
    HWND first = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, nullptr, {}, red);
    EXPECT_TRUE(becomes([&] { return server.PixelAt(100, 100) == red; }));
    HWND second = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, nullptr, {}, blue);
    EXPECT_TRUE(becomes([&] { return server.PixelAt(100, 100) == blue; }));
    SetForegroundWindow(first);
    EXPECT_TRUE(becomes([&] { return server.PixelAt(100, 100) == red; }));

    HWND owned = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, first, {}, green);
    EXPECT_TRUE(becomes([&] { return server.PixelAt(100, 100) == green; }));
    ShowWindow(owned, SW_MINIMIZE);
    EXPECT_TRUE(becomes([&] { return server.PixelAt(100, 100) == red; })) << "it needs no icon";
    ShowWindow(owned, SW_RESTORE);
    EXPECT_TRUE(becomes([&] { return server.PixelAt(100, 100) == green; }));
    DestroyWindow(owned);

    ShowWindow(first, SW_MINIMIZE);
    EXPECT_TRUE(becomes([&] { return !IsIconic(first); }));
    DestroyWindow(second);
    DestroyWindow(first);
    xcb_disconnect(manager);
}

// A message of another program opens while somebody turns a knob, and hears the release in its place.
TEST(Screen, AButtonIsUpAlsoWhenAnotherProgramHearsIt)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    std::string heard;
    HWND window = Open(
        WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, nullptr,
        [&](HWND knob, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
            heard += message == WM_LBUTTONDOWN ? "down " : message == WM_LBUTTONUP ? "up " : "";
            if (message == WM_LBUTTONDOWN)
                SetCapture(knob);
            return {};
        },
        red);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == red && SDL_GetKeyboardFocus(); }));
    xcb_connection_t* other = xcb_connect(nullptr, nullptr);
    const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(other)).data->root;
    const xcb_window_t box = xcb_generate_id(other);
    const uint32_t events = XCB_EVENT_MASK_BUTTON_PRESS | XCB_EVENT_MASK_BUTTON_RELEASE;
    xcb_create_window(other, XCB_COPY_FROM_PARENT, box, root, 300, 300, 100, 100, 0,
        XCB_WINDOW_CLASS_INPUT_OUTPUT, XCB_COPY_FROM_PARENT, XCB_CW_EVENT_MASK, &events);
    xcb_map_window(other, box);

    Do({ "mousemove", "50", "50", "mousedown", "1" });
    EXPECT_TRUE(Becomes([&] { return heard == "down "; }));
    xcb_set_input_focus(other, XCB_INPUT_FOCUS_PARENT, box, XCB_CURRENT_TIME);
    xcb_flush(other);
    EXPECT_TRUE(Becomes([&] { return !GetActiveWindow(); }));
    EXPECT_EQ(heard, "down ") << "it is still held";
    Do({ "mousemove", "350", "350", "mouseup", "1" });
    EXPECT_TRUE(Becomes([&] {
        InvalidateRect(window, nullptr, TRUE); // as a knob that turns
        return heard == "down up ";
    })) << heard;
    Do({ "mousemove", "150", "150", "click", "1" });
    EXPECT_TRUE(Becomes([&] { return heard == "down up down up "; })) << heard;
    xcb_disconnect(other);
    DestroyWindow(window);
}

// As an open menu has the mouse
TEST(Screen, APressOnTheDesktopTakesTheMouseFromAWindow)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, nullptr, {}, red);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == red && SDL_GetKeyboardFocus(); }));
    Do({ "mousemove", "50", "50", "click", "1" });
    SetCapture(window);
    Do({ "mousemove", "350", "350" });
    EXPECT_TRUE(Becomes([&] { return !SDL_GetMouseFocus(); }));
    EXPECT_EQ(GetCapture(), window);
    Do({ "mousedown", "1" });
    EXPECT_TRUE(Becomes([&] { return GetCapture() != window; }));
    Do({ "mouseup", "1" });
    DestroyWindow(window);
}

static xcb_window_t RootOf(xcb_connection_t* server)
{
    return xcb_setup_roots_iterator(xcb_get_setup(server)).data->root;
}

static xcb_atom_t AtomOf(xcb_connection_t* server, const std::string& name)
{
    const auto cookie = xcb_intern_atom(server, 0, uint16_t(name.size()), name.c_str());
    return Own(xcb_intern_atom_reply(server, cookie, nullptr))->atom;
}

static bool IsTold(xcb_connection_t* server, xcb_window_t window, const std::string& property)
{
    const auto cookie
        = xcb_get_property(server, 0, window, AtomOf(server, property), XCB_GET_PROPERTY_TYPE_ANY, 0, 1);
    const auto told = Own(xcb_get_property_reply(server, cookie, nullptr));
    return told && told->value_len > 0;
}

static pid_t StartWindowManager(xcb_connection_t* server)
{
    const pid_t process
        = StartProgram({ "sh", "-c", "exec setpriv --pdeathsig KILL openbox --sm-disable >/dev/null 2>&1" });
    EXPECT_TRUE(Becomes([&] { return IsTold(server, RootOf(server), "_NET_SUPPORTING_WM_CHECK"); }));
    return process;
}

// It answers in turn, and so has done by then what it was asked before.
static void AwaitWindowManager(xcb_connection_t* server)
{
    const xcb_window_t window = xcb_generate_id(server);
    xcb_create_window(server, XCB_COPY_FROM_PARENT, window, RootOf(server), 0, 0, 100, 100, 0,
        XCB_WINDOW_CLASS_INPUT_OUTPUT, XCB_COPY_FROM_PARENT, 0, nullptr);
    const xcb_client_message_event_t question { .response_type = XCB_CLIENT_MESSAGE,
        .format = 32,
        .window = window,
        .type = AtomOf(server, "_NET_REQUEST_FRAME_EXTENTS") };
    xcb_send_event(server, 0, RootOf(server), XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT,
        reinterpret_cast<const char*>(&question));
    for (int waited = 0; waited < 10'000 && !IsTold(server, window, "_NET_FRAME_EXTENTS"); waited++)
        usleep(1000);
    xcb_destroy_window(server, window);
}

static xcb_window_t FocusOn(xcb_connection_t* server)
{
    return Own(xcb_get_input_focus_reply(server, xcb_get_input_focus(server), nullptr))->focus;
}

// Another program's window, at 600, 600
static xcb_window_t OpenBeside(xcb_connection_t* server)
{
    const xcb_window_t window = xcb_generate_id(server);
    xcb_create_window(server, XCB_COPY_FROM_PARENT, window, RootOf(server), 600, 600, 100, 100, 0,
        XCB_WINDOW_CLASS_INPUT_OUTPUT, XCB_COPY_FROM_PARENT, 0, nullptr);
    xcb_map_window(server, window);
    xcb_flush(server);
    return window;
}

TEST(Screen, WindowsThatChangePlacesTogetherDoSoAlsoWhereTheDesktopIsSlow)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    xcb_connection_t* other = xcb_connect(nullptr, nullptr);
    const pid_t manager = StartWindowManager(other);
    auto open = [&](COLORREF color) {
        HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, nullptr, {}, color);
        EXPECT_TRUE(Becomes([&] { return server.PixelAt(100, 100) == color; }));
        return window;
    };
    HWND lowest = open(red), middle = open(green), highest = open(blue);
    AwaitWindowManager(other); // while it sets an icon, it has the X server to itself
    kill(manager, SIGSTOP);
    SetWindowPos(highest, HWND_BOTTOM, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    Layer::WaitUntilShown();
    kill(manager, SIGCONT);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(100, 100) == green; }));
    for (HWND window : { lowest, middle, highest })
        DestroyWindow(window);
    xcb_disconnect(other);
}

// An instructor types elsewhere while a lesson goes on and asks something.
TEST(Screen, ABoxThatOpensByItselfTakesNobodyAwayFromAnotherProgram)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    xcb_connection_t* other = xcb_connect(nullptr, nullptr);
    StartWindowManager(other);
    auto focus = [&] { return FocusOn(other); };
    HWND main = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 300, 300 }, nullptr, {}, red);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == red && SDL_GetKeyboardFocus(); }));
    const xcb_window_t text = OpenBeside(other);
    EXPECT_TRUE(Becomes([&] { return !GetActiveWindow() && focus() == text; }));

    EnableWindow(main, FALSE);
    HWND box = Open(WS_POPUP | WS_VISIBLE, { 100, 100, 100, 100 }, main, {}, blue);
    SetFocus(box);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(150, 150) == blue && !GetForegroundWindow(); }));
    EXPECT_EQ(focus(), text);
    Do({ "mousemove", "50", "50", "click", "1" });
    EXPECT_TRUE(Becomes([&] { return GetForegroundWindow() == box && focus() != text; }));

    // Another window waits for the same box.
    HWND editor = Open(WS_POPUP | WS_VISIBLE, { 400, 0, 100, 100 }, nullptr, {}, red);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(450, 50) == red; }));
    EnableWindow(editor, FALSE);
    Do({ "mousemove", "650", "650", "click", "1" });
    EXPECT_TRUE(Becomes([&] { return !GetActiveWindow() && focus() == text; }));
    Do({ "mousemove", "450", "50", "click", "1" });
    EXPECT_TRUE(Becomes([&] { return GetForegroundWindow() == box && focus() != text; }));
    DestroyWindow(editor);
    xcb_disconnect(other);
    DestroyWindow(box);
    DestroyWindow(main);
}

TEST(Screen, ABoxThatOpensBesideAnIconTakesNobodyAwayFromAnotherProgram)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    xcb_connection_t* other = xcb_connect(nullptr, nullptr);
    StartWindowManager(other);
    const xcb_window_t text = OpenBeside(other);
    HWND main = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 300, 300 }, nullptr, {}, red);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == red && SDL_GetKeyboardFocus(); }));
    ShowWindow(main, SW_MINIMIZE);
    EXPECT_TRUE(Becomes([&] { return FocusOn(other) == text; }));
    HWND box = Open(WS_POPUP | WS_VISIBLE, { 100, 100, 100, 100 }, nullptr, {}, blue);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(150, 150) == blue && !GetActiveWindow(); }));
    EXPECT_EQ(FocusOn(other), text);
    DestroyWindow(box);
    DestroyWindow(main);
    xcb_disconnect(other);
}

// Where the machine hangs, the keyboard has come and gone by the time the program looks.
TEST(Screen, AKeyboardThatComesAndGoesAtOnceIsFollowed)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    xcb_connection_t* other = xcb_connect(nullptr, nullptr);
    StartWindowManager(other);
    auto focus = [&] { return FocusOn(other); };
    auto give = [&](xcb_window_t window) {
        AwaitWindowManager(other);
        xcb_set_input_focus(other, XCB_INPUT_FOCUS_NONE, window, XCB_CURRENT_TIME);
        focus(); // the server has done it
    };
    const xcb_window_t text = OpenBeside(other);
    HWND first = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, {}, red);
    HWND second = Open(WS_POPUP | WS_VISIBLE, { 200, 0, 100, 100 }, nullptr, {}, green);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(250, 50) == green && SDL_GetKeyboardFocus(); }));
    const xcb_window_t shown = focus();

    static std::function<void()> happens; // before the program hears that it has the keyboard
    static std::atomic<bool> isDue = false;
    SDL_AddEventWatch(
        [](void*, SDL_Event* event) {
            if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_FOCUS_GAINED
                && isDue) {
                happens();
                isDue = false;
            }
            return 0;
        },
        nullptr);
    auto atNextFocus = [](std::function<void()> work) {
        happens = std::move(work);
        isDue = true;
    };
    auto opensBehind = [&] {
        HWND box = Open(WS_POPUP | WS_VISIBLE, { 400, 0, 100, 100 }, first, {}, blue);
        EXPECT_TRUE(Becomes([&] { return server.PixelAt(450, 50) == blue && !GetActiveWindow(); }));
        EXPECT_EQ(focus(), text);
        DestroyWindow(box);
        EXPECT_TRUE(Becomes([&] { return server.PixelAt(450, 50) != blue; }));
    };

    atNextFocus([&] { give(text); });
    SetActiveWindow(first);
    EXPECT_TRUE(Becomes([&] { return !GetActiveWindow(); })) << "the user has gone to another program";
    opensBehind();

    Do({ "mousemove", "250", "50", "click", "1" });
    EXPECT_TRUE(Becomes([&] { return GetForegroundWindow() == second; }));
    Layer::ApplicationDeactivated(); // as when a box ends whose owner still waits
    Layer::WaitUntilShown();
    give(text);
    atNextFocus([&] { give(text); });
    give(shown);
    EXPECT_TRUE(Becomes([&] { return !isDue; }));
    opensBehind();

    Do({ "mousemove", "250", "50", "click", "1" });
    EXPECT_TRUE(Becomes([&] { return GetForegroundWindow() == second; }));
    atNextFocus(Layer::ApplicationDeactivated);
    SetActiveWindow(first);
    EXPECT_TRUE(Becomes([&] { return !isDue && GetForegroundWindow() == first; })) << "it has the keyboard";
    DestroyWindow(second);
    DestroyWindow(first);
    xcb_disconnect(other);
}

// Tips show over the cockpit while somebody types into an editor.
TEST(Screen, ATipLeavesTheKeyboardWhereItIs)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    xcb_connection_t* other = xcb_connect(nullptr, nullptr);
    StartWindowManager(other);
    int keys = 0;
    HWND cockpit = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, nullptr, {}, red);
    HWND editor = Open(
        WS_POPUP | WS_VISIBLE, { 300, 0, 200, 200 }, nullptr,
        [&](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
            keys += message == WM_KEYDOWN;
            return {};
        },
        blue);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(350, 50) == blue && SDL_GetKeyboardFocus(); }));
    Do({ "mousemove", "50", "50" });
    EXPECT_TRUE(Becomes([&] { return SDL_GetMouseFocus() != nullptr; }));
    HWND tip = Open(WS_POPUP, { 60, 60, 100, 20 }, cockpit, {}, green);
    SetWindowLongA(tip, GWL_EXSTYLE, WS_EX_TOOLWINDOW | WS_EX_TOPMOST);
    ShowWindow(tip, SW_SHOWNOACTIVATE);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(100, 70) == green; }));
    DestroyWindow(tip);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(100, 70) == red; }));
    Do({ "key", "a" });
    EXPECT_TRUE(Becomes([&] { return keys == 1; }));
    EXPECT_EQ(GetActiveWindow(), editor);
    DestroyWindow(editor);
    DestroyWindow(cockpit);
    xcb_disconnect(other);
}

TEST(Screen, AClickOnAWindowThatWaitsGivesTheKeyboardToItsBoxNotToAnEditor)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    HWND main = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 300, 300 }, nullptr, {}, red);
    HWND editor = Open(WS_POPUP | WS_VISIBLE, { 300, 0, 100, 100 }, main, {}, green);
    EnableWindow(main, FALSE);
    HWND box = Open(WS_POPUP | WS_VISIBLE, { 100, 100, 100, 100 }, main, {}, blue);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(150, 150) == blue && SDL_GetKeyboardFocus(); }));
    for (int time = 0; time < 2; time++) { // each raises another one
        Do({ "mousemove", "350", "50", "click", "1" });
        EXPECT_TRUE(Becomes([&] { return GetActiveWindow() == editor; })) << time;
        Do({ "mousemove", "50", "50", "click", "1" });
        EXPECT_TRUE(Becomes([&] { return GetActiveWindow() == box; })) << time;
    }
    DestroyWindow(main);
}

TEST(Screen, AnEditorStaysAboveTheCockpitAlsoWithoutAWindowManager)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    HWND cockpit = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 300, 300 }, nullptr, {}, red);
    HWND editor = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, cockpit, {}, blue);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == blue && SDL_GetKeyboardFocus(); }));
    EXPECT_EQ(GetActiveWindow(), editor);
    Do({ "mousemove", "200", "200", "click", "1" });
    EXPECT_TRUE(Becomes([&] { return GetActiveWindow() == cockpit; }));
    for (int time = 0; time < 3; time++) // the desktop has been asked, and has answered
        Layer::WaitUntilShown();
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == blue; }));
    DestroyWindow(cockpit);
}

TEST(Screen, AClickTakesTheKeyboardFromAnotherProgramAlsoWithoutAWindowManager)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    HWND lower = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, nullptr, {}, red);
    HWND upper = Open(WS_POPUP | WS_VISIBLE, { 100, 0, 200, 200 }, nullptr, {}, blue);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(150, 50) == blue && SDL_GetKeyboardFocus(); }));
    xcb_connection_t* other = xcb_connect(nullptr, nullptr);
    const xcb_window_t text = OpenBeside(other);
    xcb_set_input_focus(other, XCB_INPUT_FOCUS_NONE, text, XCB_CURRENT_TIME);
    EXPECT_EQ(FocusOn(other), text);
    EXPECT_TRUE(Becomes([&] { return !GetActiveWindow(); }));
    Do({ "mousemove", "50", "50", "click", "1" });
    EXPECT_TRUE(Becomes([&] { return GetForegroundWindow() == lower && FocusOn(other) != text; }));
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(150, 50) == red; }));
    DestroyWindow(upper);
    DestroyWindow(lower);
    xcb_disconnect(other);
}

// Whoever changes from window to window by Alt+Tab holds Alt, and wants no menu.
TEST(Screen, OnlyAnAltKeyOfItsOwnOpensAWindowsMenu)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    int menus = 0;
    HWND other = Open(WS_POPUP | WS_VISIBLE, { 300, 0, 200, 200 }, nullptr, {}, blue);
    HWND window = Open(
        WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, nullptr,
        [&](HWND, UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
            if (message != WM_SYSCOMMAND || wParam != SC_KEYMENU)
                return {};
            menus++;
            return 0;
        },
        red);
    SetMenu(window, CreateMenu());
    SetWindowTextA(window, "Editor");
    SetWindowTextA(other, "Cockpit");
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 150) == red && SDL_GetKeyboardFocus(); }));
    auto changeTo = [](const char* name, HWND next) {
        Do({ "keydown", "alt", "search", "--name", name, "windowfocus" });
        EXPECT_TRUE(Becomes([&] { return GetActiveWindow() == next; })) << name;
        Do({ "keyup", "alt" });
        EXPECT_TRUE(Becomes([&] { return GetAsyncKeyState(VK_MENU) >= 0; }));
        Layer::WaitUntilIdle();
    };
    for (int time = 0; time < 2; time++) {
        changeTo("^Cockpit$", other);
        changeTo("^Editor$", window);
    }
    EXPECT_EQ(menus, 0);
    Do({ "key", "alt" });
    EXPECT_TRUE(Becomes([&] { return menus == 1; }));
    DestroyWindow(window);
    DestroyWindow(other);
}

// Alt+F3 opens some desktops' menu of a window, which hears how Alt is let go.
TEST(Screen, TypesAfterTheDesktopHasKeptTheReleaseOfAlt)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 }, nullptr, {}, red);
    HWND edit = CreateWindowExA(
        0, "EDIT", "", WS_CHILD | WS_VISIBLE, 10, 10, 100, 24, window, nullptr, nullptr, nullptr);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 150) == red && SDL_GetKeyboardFocus(); }));
    SetFocus(edit);

    xcb_connection_t* desktop = xcb_connect(nullptr, nullptr);
    const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(desktop)).data->root;
    constexpr xcb_keycode_t f3 = 69;
    xcb_grab_key(desktop, 1, root, XCB_MOD_MASK_1, f3, XCB_GRAB_MODE_ASYNC, XCB_GRAB_MODE_ASYNC);
    Own(xcb_get_input_focus_reply(desktop, xcb_get_input_focus(desktop), nullptr)); // now it has the key
    Do({ "keydown", "alt", "keydown", "F3", "keyup", "alt", "keyup", "F3", "type", "ab" });
    char text[20] = "";
    EXPECT_TRUE(Becomes([&] { return GetWindowTextA(edit, text, sizeof text) == 2; })) << text;
    EXPECT_STREQ(text, "ab");
    EXPECT_GE(GetAsyncKeyState(VK_MENU), 0);
    xcb_disconnect(desktop);
    DestroyWindow(window);
}

TEST(Screen, LeavesNothingOfAWindowOnTheServer)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    ColorTables tables;
    for (const bool isRound : { false, true }) {
        HWND window = Open(WS_POPUP, { 100, 100, 200, 200 }, nullptr, {}, red);
        if (isRound)
            SetWindowRgn(window, CreateEllipticRgn(0, 0, 200, 200), FALSE);
        ShowWindow(window, SW_SHOW);
        EXPECT_TRUE(Becomes([&] { return server.PixelAt(200, 200) == red; }));
        const std::vector<xcb_colormap_t> used = tables.InUse();
        ASSERT_EQ(used.size(), 1u);
        EXPECT_TRUE(tables.Exists(used[0]));
        DestroyWindow(window);
        EXPECT_TRUE(Becomes([&] { return !tables.Exists(used[0]); })) << isRound;
    }
}

// Another program's window over everything.
class Cover {
public:
    Cover()
    {
        const xcb_screen_t& screen = *xcb_setup_roots_iterator(xcb_get_setup(server)).data;
        const uint32_t unmanaged = 1;
        const xcb_window_t window = xcb_generate_id(server);
        xcb_create_window(server, XCB_COPY_FROM_PARENT, window, screen.root, 0, 0, 1280, 1024, 0,
            XCB_WINDOW_CLASS_INPUT_OUTPUT, screen.root_visual, XCB_CW_OVERRIDE_REDIRECT, &unmanaged);
        xcb_map_window(server, window);
        xcb_flush(server);
    }
    ~Cover() { xcb_disconnect(server); }
    Cover(const Cover&) = delete;

private:
    xcb_connection_t* server = xcb_connect(nullptr, nullptr);
};

TEST(Screen, DrawsNoPicturesWhileOthersCoverThem)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    HWND glass = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    const HDC dc = GetDC(glass);
    const HGLRC context = wglCreateContext(dc);
    wglMakeCurrent(dc, context);
    auto show = [&](COLORREF color) {
        glClear(GL_COLOR_BUFFER_BIT);
        glColor3f(GetRValue(color) / 255.0f, GetGValue(color) / 255.0f, GetBValue(color) / 255.0f);
        glBegin(GL_TRIANGLES); // over the whole window
        glVertex2f(-1, -1);
        glVertex2f(3, -1);
        glVertex2f(-1, 3);
        glEnd();
        SwapBuffers(dc);
    };
    show(red);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == red; }));
    {
        const Cover cover;
        EXPECT_TRUE(Becomes([&] {
            show(green);
            const bool isDrawn = GetPixel(dc, 50, 50) == green;
            show(red);
            return !isDrawn;
        }));
        show(blue);
        EXPECT_NE(GetPixel(dc, 50, 50), blue);
        EXPECT_EQ(Layer::PixelAt(50, 50), blue) << "whoever asks for a picture gets the last one";
        show(green);
    }
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == green; }));
    wglMakeCurrent(nullptr, nullptr);
    wglDeleteContext(context);
    ReleaseDC(glass, dc);
    DestroyWindow(glass);
}

using ProgramOnScreen = WithOther;

TEST_F(ProgramOnScreen, MayEndWhileItsPointerChanges)
{
    if (isOther) {
        Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
        for (const LPCSTR pointer : { IDC_CROSS, IDC_HAND, IDC_IBEAM, IDC_WAIT }) {
            Layer::WaitUntilShown();
            SetCursor(LoadCursorA(nullptr, pointer));
        }
        exit(0);
    }
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    for (int run = 0; run < 10; run++) {
        StartOther();
        int status = -1;
        EXPECT_EQ(waitpid(std::exchange(other, 0), &status, 0) > 0 ? status : -1, 0);
    }
}

// The main monitor is the right one, so that the other lies at negative places. Then it goes.
TEST(Screen, HasSeveralMonitors)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    auto arrange = [](const std::string& arguments) {
        waitpid(StartProgram({ "sh", "-c", "xrandr " + arguments }), nullptr, 0);
    };
    arrange("--setmonitor '*main' 640/160x1024/256+640+0 screen --setmonitor left 640/160x500/125+0+0 none");
    int presses = 0;
    HWND window = Open(
        WS_POPUP | WS_VISIBLE, { -500, 100, 200, 200 }, nullptr,
        [&](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
            presses += message == WM_LBUTTONDOWN;
            return {};
        },
        red);
    EXPECT_EQ(GetSystemMetrics(SM_CXSCREEN), 640);
    EXPECT_EQ(GetSystemMetrics(SM_XVIRTUALSCREEN), -640);
    EXPECT_EQ(GetSystemMetrics(SM_CXVIRTUALSCREEN), 1280);
    EXPECT_EQ(GetSystemMetrics(SM_CMONITORS), 2);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(141, 101) == red && server.PixelAt(139, 101) == 0; }));
    Do({ "mousemove", "150", "110", "click", "1" });
    EXPECT_TRUE(Becomes([&] { return presses == 1; }));
    Do({ "mousemove", "160", "120" });
    EXPECT_TRUE(Becomes([&] {
        POINT pointer;
        return GetCursorPos(&pointer) && pointer.x == -480 && pointer.y == 120;
    }));

    RECT frame;
    const RECT left = { -640, 0, 0, 500 }, main = { 0, 0, 640, 1024 };
    ShowWindow(window, SW_MAXIMIZE);
    EXPECT_TRUE(GetWindowRect(window, &frame) && EqualRect(&frame, &left))
        << frame.left << " " << frame.right;
    ShowWindow(window, SW_RESTORE);
    arrange("--delmonitor left; xprop -root -f _NET_WORKAREA 32c -set _NET_WORKAREA 0,0,1280,1024");
    auto isWhole = [&] {
        RECT inside;
        return GetWindowRect(window, &frame) && IntersectRect(&inside, &frame, &main)
            && EqualRect(&inside, &frame);
    };
    EXPECT_TRUE(Becomes(isWhole)) << frame.left;

    // The window manager moves it too, and may be later.
    SetWindowTextA(window, "Moved");
    Layer::WaitUntilShown();
    Do({ "search", "--name", "^Moved$", "windowmove", "590", "100" });
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(641, 150) == red && server.PixelAt(638, 150) == 0; }));
    EXPECT_TRUE(Becomes(isWhole)) << frame.left;

    SetWindowPos(window, nullptr, 100, 750, 200, 200, SWP_NOZORDER);
    Layer::WaitUntilShown();
    arrange("--delmonitor main; xrandr --setmonitor '*low' 640/160x900/225+640+0 screen; "
            "xprop -root -f _NET_WORKAREA 32c -set _NET_WORKAREA 0,0,1280,900");
    EXPECT_TRUE(Becomes([&] { return GetWindowRect(window, &frame) && frame.bottom <= 900; }))
        << frame.bottom;
    DestroyWindow(window);
}

// As when the only monitor is switched to another machine, or a remote desktop takes another size.
static void DisconnectAllMonitors()
{
    xcb_connection_t* server = xcb_connect(nullptr, nullptr);
    auto randr = Own(xcb_query_extension_reply(server, xcb_query_extension(server, 5, "RANDR"), nullptr));
    const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(server)).data->root;
    auto tree = Own(xcb_query_tree_reply(server, xcb_query_tree(server, root), nullptr));
    struct {
        uint8_t type, kind = 1; // an output's change
        uint16_t sequence = 0;
        uint32_t times[2] = {}, window = 0, output = 0, controller = 0, mode = 0;
        uint16_t rotation = 1;
        uint8_t connection = 1, pixels = 0; // disconnected
    } event { .type = uint8_t(randr->first_event + 1) };
    static_assert(sizeof event == 32);
    for (int i = 0; i < xcb_query_tree_children_length(tree.get()); i++) {
        for (event.output = 1; event.output < 200; event.output++) // whatever the server calls them
            xcb_send_event(
                server, 0, xcb_query_tree_children(tree.get())[i], 0, reinterpret_cast<const char*>(&event));
    }
    Own(xcb_query_tree_reply(server, xcb_query_tree(server, root), nullptr)); // the server has sent them
    xcb_disconnect(server);
}

TEST(Screen, MayLoseItsOnlyMonitorForAWhile)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    HWND below = Open(WS_POPUP | WS_VISIBLE, { 100, 100, 200, 200 }, nullptr, {}, red);
    HWND above = Open(WS_POPUP | WS_VISIBLE, { 100, 100, 200, 200 }, nullptr, {}, RGB(0, 0, 255));
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(200, 200) == RGB(0, 0, 255); }));
    DisconnectAllMonitors();
    Layer::WaitUntilShown();
    DestroyWindow(above);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(200, 200) == red; }));
    DestroyWindow(below);
}

// Whoever has dragged something takes the mouse away before a busy program or a distant server comes to it.
TEST_F(ProgramOnScreen, DropsWhereTheButtonWasLetGo)
{
    if (isOther) {
        const WNDCLASSA patient = {
            .lpfnWndProc = DefWindowProcA, .hbrBackground = CreateSolidBrush(red), .lpszClassName = "Patient"
        };
        RegisterClassA(&patient);
        CreateWindowExA(
            0, "Patient", "", WS_POPUP | WS_VISIBLE, 0, 0, 200, 200, nullptr, nullptr, nullptr, nullptr);
        for (MSG message; GetMessageA(&message, nullptr, 0, 0) > 0; DispatchMessageA(&message)) {
            if (message.message == WM_LBUTTONDOWN)
                raise(SIGSTOP);
            if (message.message == WM_LBUTTONUP)
                exit(LOWORD(message.lParam));
        }
    }
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    StartOther();
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == red; }));
    Do({ "mousemove", "50", "60", "mousedown", "1" });
    int status = 0;
    waitpid(other, &status, WUNTRACED);
    EXPECT_TRUE(WIFSTOPPED(status));
    Do({ "mousemove", "120", "60", "mouseup", "1", "mousemove", "170", "60" });
    kill(other, SIGCONT);
    EXPECT_EQ(waitpid(std::exchange(other, 0), &status, 0) > 0 ? WEXITSTATUS(status) : -1, 120);
}

// On the way to a distant server each question takes longer than the mouse's next move.
TEST(Screen, AsksOnceWhereAMouseIsThatHasMovedOn)
{
    const XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 400, 300 }, nullptr, {}, red);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == red; }));
    Do({ "mousemove", "50", "60" });
    EXPECT_TRUE(Becomes([] { return SDL_GetMouseFocus() != nullptr; }));

    std::vector<SDL_Event> moves(1000);
    for (SDL_Event& move : moves)
        move.motion = { .type = SDL_MOUSEMOTION, .windowID = SDL_GetWindowID(SDL_GetMouseFocus()) };
    const unsigned long before = RequestsOf(SDL_GetMouseFocus());
    SDL_PeepEvents(moves.data(), int(moves.size()), SDL_ADDEVENT, 0, 0);
    Do({ "mousemove", "70", "80" });
    POINT mouse {};
    EXPECT_TRUE(Becomes([&] { return GetCursorPos(&mouse) && mouse.x == 70 && mouse.y == 80; }));
    Layer::WaitUntilShown();
    EXPECT_LT(RequestsOf(SDL_GetMouseFocus()) - before, 500u);
    DestroyWindow(window);
}

// The server says when a mouse's button was pressed, but not when a finger came.
TEST(Screen, TwoTapsFarApartInTimeAreNoDoubleClick)
{
    const XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    const WNDCLASSA board = { .style = CS_DBLCLKS,
        .lpfnWndProc = DefWindowProcA,
        .hbrBackground = CreateSolidBrush(red),
        .lpszClassName = "Board" };
    RegisterClassA(&board);
    HWND window = CreateWindowExA(
        0, "Board", "", WS_POPUP | WS_VISIBLE, 0, 0, 100, 100, nullptr, nullptr, nullptr, nullptr);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(50, 50) == red; }));

    std::string heard;
    auto tap = [&](int times) {
        Do({ "mousemove", "50", "60" });
        EXPECT_TRUE(Becomes([] { return SDL_GetMouseFocus() != nullptr; }));
        SDL_Event event = { .button = { .windowID = SDL_GetWindowID(SDL_GetMouseFocus()),
                                .which = SDL_TOUCH_MOUSEID,
                                .button = SDL_BUTTON_LEFT,
                                .x = 50,
                                .y = 60 } };
        for (int change = 0; change < 2 * times; change++) {
            event.type = change % 2 ? SDL_MOUSEBUTTONUP : SDL_MOUSEBUTTONDOWN;
            SDL_PushEvent(&event);
        }
        Do({ "mousemove", "50", "61" }); // wakes whoever waits for the server
        for (MSG message; times > 0 && GetMessageA(&message, nullptr, 0, 0) > 0;) {
            times -= message.message == WM_LBUTTONUP;
            heard += message.message == WM_LBUTTONDOWN ? "tap " : "";
            heard += message.message == WM_LBUTTONDBLCLK ? "double " : "";
            DispatchMessageA(&message);
        }
    };
    tap(1);
    Do({ "sleep", "0.6" });
    tap(2);
    EXPECT_EQ(heard, "tap tap double ");
    DestroyWindow(window);
}

// The keys c and v under a Greek keyboard, 7 of the number pad, and the second of two layouts
TEST(Screen, CommandsWorkOnEveryKeyboard)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    auto setLayouts = [](std::vector<std::string> arguments) {
        arguments.insert(arguments.begin(), { "setxkbmap", "-display", getenv("DISPLAY") });
        waitpid(StartProgram(arguments), nullptr, 0);
    };
    setLayouts({ "gr" });
    HWND main = Open(WS_POPUP | WS_VISIBLE, { 100, 100, 400, 300 });
    HWND edit = CreateWindowExA(
        0, "EDIT", "abc", WS_CHILD | WS_VISIBLE, 10, 10, 100, 24, main, nullptr, nullptr, nullptr);
    Click(edit, 90, 10);
    ASSERT_TRUE(Becomes([&] { return GetFocus() == edit; }));
    auto textAfter = [&](std::vector<std::string> keys, const std::string& expected) {
        keys.insert(keys.begin(), "key");
        Do(keys);
        char text[40] = "";
        Becomes([&] { return GetWindowTextA(edit, text, sizeof text), text == expected; });
        return std::string(text);
    };
    const std::string c = "54", v = "55", seven = "79", numLock = "77";
    EXPECT_EQ(textAfter({ "shift+Home", "ctrl+" + c, "End", "ctrl+" + v }, "abcabc"), "abcabc");
    EXPECT_EQ(textAfter({ seven, "ctrl+" + v }, "abcabcabc"), "abcabcabc");
    EXPECT_EQ(textAfter({ "Home", numLock, seven, numLock }, "7abcabcabc"), "7abcabcabc");
    EXPECT_EQ(textAfter({ seven, "Delete" }, "abcabcabc"), "abcabcabc");

    setLayouts({ "gr,us", "-variant", ",dvorak" }); // xdotool changes to the one that has the letter
    EXPECT_EQ(textAfter({ "shift+Right", "ctrl+c", "ctrl+v", "ctrl+v" }, "aabcabcabc"), "aabcabcabc");
}

TEST(Screen, ADeadKeyChangesOnlyTheLetterBehindIt)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    setenv("LC_ALL", "C.UTF-8", 1); // accents are put together only then
    waitpid(StartProgram({ "setxkbmap", "-display", getenv("DISPLAY"), "es" }), nullptr, 0);
    HWND main = Open(WS_POPUP | WS_VISIBLE, { 100, 100, 400, 300 });
    HWND edit = CreateWindowExA(
        0, "EDIT", "", WS_CHILD | WS_VISIBLE, 10, 10, 100, 24, main, nullptr, nullptr, nullptr);
    Click(edit, 90, 10);
    ASSERT_TRUE(Becomes([&] { return GetFocus() == edit; }));
    Do({ "key", "dead_acute", "shift+e", "s", "t", "dead_acute", "a", "n" });
    char text[10] = "";
    EXPECT_TRUE(Becomes([&] { return GetWindowTextA(edit, text, sizeof text) && strchr(text, 'n'); }));
    EXPECT_STREQ(text, "\xC9st\xE1n");
}

class SharedClipboard : public WithOther {
protected:
    static void Copy(const std::string& text)
    {
        const HGLOBAL block = GlobalAlloc(GHND, text.size() + 1);
        memcpy(GlobalLock(block), text.c_str(), text.size());
        OpenClipboard(nullptr);
        EmptyClipboard();
        SetClipboardData(CF_TEXT, block);
        CloseClipboard();
    }

    static std::string Copied()
    {
        OpenClipboard(nullptr);
        const auto* text = static_cast<const char*>(GlobalLock(GetClipboardData(CF_TEXT)));
        const std::string copied = text ? text : "";
        CloseClipboard();
        return copied;
    }
};

TEST_F(SharedClipboard, GivesAndTakesTextsOfOtherPrograms)
{
    const std::string question = "Gr\xFC\xDF"
                                 "e\r\n2",
                      answer = "\xC4hre";
    if (isOther) {
        if (Becomes([&] { return Copied() == question; })) {
            Copy("first"); // the clipboard is surely this program's before the answer shows there
            Copied();
            Copy(answer);
        }
        while (true)
            pause();
    }
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    const HWND edit = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 50 }, nullptr, {}, white);
    const HWND field = CreateWindowExA(0, "EDIT", "word", WS_CHILD | ES_AUTOHSCROLL | WS_VISIBLE, 0, 0, 100,
        24, edit, nullptr, nullptr, nullptr);
    auto pasted = [&] {
        char text[20] = "";
        SendMessageA(field, EM_SETSEL, 0, -1);
        SendMessageA(field, WM_PASTE, 0, 0);
        GetWindowTextA(field, text, sizeof text);
        return std::string(text);
    };
    EXPECT_EQ(pasted(), "word") << "nobody has copied anything";
    Copy(question);
    EXPECT_EQ(Copied(), question);
    StartOther();
    EXPECT_TRUE(Becomes([&] { return Copied() == answer; }));
    EXPECT_EQ(pasted(), answer);
    KillOther();
    EXPECT_TRUE(Becomes([&] { return Copied().empty(); })) << "it has taken its text along";
    EXPECT_EQ(pasted(), answer);
    Copy("own");
    EXPECT_EQ(pasted(), "own");
}

class Sound : public InFolder { };

TEST_F(Sound, OfABeepIsSoft)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    setenv("SDL_AUDIODRIVER", "disk", 1); // it goes into a file, 16 bits a sample
    setenv("SDL_DISKAUDIOFILE", "sound", 1);
    EXPECT_TRUE(MessageBeep(0));
    EXPECT_TRUE(Becomes([&] {
        const std::string sound = Read("sound");
        int loudest = 0;
        for (size_t i = 0; i + 1 < sound.size(); i += 2)
            loudest = std::max(loudest, std::abs(int16_t(uint8_t(sound[i]) | sound[i + 1] << 8)));
        return loudest > 1000 && loudest < 8000;
    }));
}

TEST_F(Sound, ThatWasMissingComesWithTheNextBeep)
{
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", "later/sound", 1);
    MessageBeep(0);
    fs::create_directory("later");
    EXPECT_TRUE(Becomes([] {
        MessageBeep(0);
        return fs::exists("later/sound");
    }));
}
