#include "kest/lessons/engine/displaywindow.h"

#include "kest/lessons/engine/events.h"
#include "kest/main/windows/vare/core/tree.h"

#include <algorithm>
#include <utility>

static thread_local std::vector<std::pair<HWND, DisplayWindow*>> windows; // that of the oldest event first

DisplayWindow::DisplayWindow(const Opening& opening)
    : event(&opening.event)
    , role(opening.role)
    , window(opening.window)
{
    windows.push_back({ window, this });
    event->state.window = window;
}

DisplayWindow::~DisplayWindow() = default;

DisplayWindow* DisplayWindow::Of(HWND window)
{
    for (const auto& [handle, object] : windows) {
        if (handle == window)
            return object;
    }
    return nullptr;
}

void DisplayWindow::Open()
{
    if (role != WindowRole::lesson && hidesDialog)
        ShowWindow(engine.eventDialog, SW_HIDE);
    handling++; // these calls may show a message box, and the window be closed meanwhile
    Place();
    isOpen = true;
    if (!isGone)
        Opened();
    if (!isGone && role == WindowRole::position)
        WritePositionBack();
    EndHandling();
}

void DisplayWindow::EndHandling()
{
    if (--handling == 0 && isGone)
        delete this;
}

void DisplayWindow::Place()
{
    LessonRect rect = Rect();
    if (!rect.HasSize()) {
        if (role == WindowRole::position && rect.x == 0 && rect.y == 0)
            rect.y = GetSystemMetrics(SM_CYCAPTION); // the caption is what it is dragged by
        const SIZE size = ContentSize();
        rect = { rect.x, rect.y, size.cx, size.cy };
    }
    YLPE_PlaceWindow(window, rect, IsWindowVisible(window));
}

void DisplayWindow::PassTo(YLPE_Event& later)
{
    event->state.window = nullptr;
    event->state.DropOwn();
    event = &later;
    later.state.window = window;
    Passed();
    std::erase(windows, std::pair(window, this));
    windows.push_back({ window, this });
    BringWindowToTop(window);
    InvalidateRect(window, nullptr, FALSE);
    UpdateWindow(window);
}

RECT DisplayWindow::ClientRect() const
{
    RECT client {};
    GetClientRect(window, &client);
    return client;
}

int32_t DisplayWindow::TopInEditor(const LessonRect& rect) const
{
    return role != WindowRole::lesson && rect.x == 0 && rect.y == 0 ? GetSystemMetrics(SM_CYCAPTION) : rect.y;
}

void DisplayWindow::CutToShape(std::optional<COLORREF> key)
{
    constexpr int largest = 8192;
    const RECT client = ClientRect();
    if (client.right > largest || client.bottom > largest) {
        SetWindowRgn(window, CreateRectRgn(0, 0, 0, 0), TRUE);
        return;
    }
    const HDC screen = GetDC(window), memory = CreateCompatibleDC(screen);
    const HBITMAP picture = CreateCompatibleBitmap(screen, client.right, client.bottom);
    ReleaseDC(window, screen);
    SelectObject(memory, picture);
    Paint(memory);
    SetWindowRgn(window, YLPE_RegionFromDC(window, memory, key ? *key : GetPixel(memory, 1, 1), 0), TRUE);
    DeleteDC(memory);
    DeleteObject(picture);
}

INT_PTR DisplayWindow::Dispatch(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    DisplayWindow* self = Of(window);
    if (!self)
        return FALSE;
    // A window that stands while another lesson plays keeps the parameters and the scale of its own lesson.
    YLPE_Lesson* const own = self->event->place.lesson ? self->event->place.lesson : engine.lesson;
    YLPE_Lesson* const outer = std::exchange(engine.lesson, own);
    self->handling++;
    std::optional<LRESULT> answer = self->FollowView(message);
    if (!answer)
        answer = self->Handle(message, wParam, lParam);
    if (!answer && !self->isGone)
        answer = self->HandleAsUsual(message, lParam);
    if (engine.lesson == own) // else the player has gone on meanwhile, behind a box that the window opened
        engine.lesson = outer;
    self->EndHandling();
    if (answer)
        SetWindowLongA(window, DWL_MSGRESULT, *answer);
    return answer.has_value();
}

static bool IsInView(HWND window)
{
    RECT frame {}, view {};
    GetWindowRect(window, &frame);
    GetClientRect(sharedEngine.simulatorWindow, &view);
    view = YLPE_RectClientToScreen(sharedEngine.simulatorWindow, view);
    return IsRectEmpty(&frame) || IntersectRect(&frame, &frame, &view);
}

// Panels don't paint below display windows. So when scrolling brings a window into view, old pixels lie below
// it: they are repainted before the window can copy them as its background.
std::optional<LRESULT> DisplayWindow::FollowView(UINT message)
{
    if (message == WM_WINDOWPOSCHANGED && role != WindowRole::position)
        wasOutOfView |= !IsInView(window);
    if (message == WM_ERASEBKGND && wasOutOfView)
        return TRUE;
    if (message == WM_PAINT && wasOutOfView)
        RenewArrivals();
    return {};
}

// One after the other, so that each window can copy the earlier ones below it.
void DisplayWindow::RenewArrivals()
{
    std::vector<HWND> arrivals;
    for (const auto& [window, object] : windows) {
        if (object && IsWindowVisible(window) && IsInView(window)
            && std::exchange(object->wasOutOfView, false))
            arrivals.push_back(window);
    }
    for (size_t later = 1; later < arrivals.size(); later++)
        ShowWindow(arrivals[later], SW_HIDE);
    for (const HWND window : arrivals) {
        ShowWindow(window, SW_SHOWNA);
        RenewBeneath(window);
        UpdateWindow(window);
    }
}

// Dragging the content moves the window as its caption does. The system's move loop takes the release of the
// button too, so a mere click is recognised here.
bool DisplayWindow::HasDragged(LPARAM clientPoint)
{
    RECT before {}, after {};
    GetWindowRect(window, &before);
    POINT point = { SHORT(LOWORD(clientPoint)), SHORT(HIWORD(clientPoint)) };
    ClientToScreen(window, &point);
    SendMessageA(window, WM_NCLBUTTONDOWN, HTCAPTION, MAKELPARAM(point.x, point.y));
    const bool isTakenBack = GetKeyState(VK_LBUTTON) < 0; // by Escape
    return !GetWindowRect(window, &after) || isTakenBack || !EqualRect(&before, &after);
}

std::optional<LRESULT> DisplayWindow::HandleAsUsual(UINT message, LPARAM lParam)
{
    if (message == WM_CLOSE || (message == closingMessage && message != 0 && role != WindowRole::lesson))
        return DestroyWindow(window);
    switch (message) {
    case WM_LBUTTONDOWN:
        if (role == WindowRole::position && closingMessage == WM_LBUTTONUP && !HasDragged(lParam))
            return DestroyWindow(window);
        break;
    case WM_ERASEBKGND:
        return erasesBackground ? std::optional<LRESULT>() : TRUE;
    case WM_PAINT: {
        PAINTSTRUCT paint;
        Paint(BeginPaint(window, &paint));
        EndPaint(window, &paint);
        return 0;
    }
    case WM_MOUSEACTIVATE:
        if (role == WindowRole::lesson)
            return MA_NOACTIVATE;
        break;
    case WM_WINDOWPOSCHANGED:
        if (role == WindowRole::position && isOpen)
            WritePositionBack();
        break;
    case WM_DESTROY:
        Destroyed();
        break;
    }
    return {};
}

void DisplayWindow::WritePositionBack()
{
    if (!writesPosition)
        return;
    const LessonRect now = YLPE_GetWindowRectInSim(window);
    if (std::exchange(Rect(), now) != now)
        SendMessageA(engine.eventDialog, refreshMessage, 0, 0);
}

void DisplayWindow::Destroyed()
{
    Closing();
    isGone = true;
    std::erase(windows, std::pair(window, this));
    if (event->state.window == window)
        event->state.window = nullptr;
    if (GetCapture() == window)
        ReleaseCapture();
    if (role == WindowRole::lesson) {
        if (const HWND focus = GetFocus(); focus == window || IsChild(window, focus))
            SetFocus(sharedEngine.simulatorWindow); // or the cockpit's keys would go nowhere
        return;
    }
    if (hidesDialog)
        ShowWindow(engine.eventDialog, SW_SHOW);
    if (role == WindowRole::test && !(engine.runningEvent && engine.runningEvent->state.window))
        EndEventTest();
}

static HWND OpenWindow(DisplayWindow::Opening opening, const char* name, DLGPROC procedure)
{
    return HWND(YLPE_LoadDialog(name, sharedEngine.simulatorWindow, procedure, &opening, false));
}

HWND OpenDisplayWindow(YLPE_Event& event, const char* name, DLGPROC procedure)
{
    return OpenWindow({ event, engine.player ? WindowRole::lesson : WindowRole::test }, name, procedure);
}

HWND OpenPositionWindow(YLPE_Event& event, const char* name, DLGPROC procedure)
{
    return OpenWindow({ event, WindowRole::position }, name, procedure);
}

bool TakeOverWindow(YLPE_Event& event, bool (*canShare)(const YLPE_Event& one, const YLPE_Event& other))
{
    if (!engine.player)
        return false;
    for (YLPE_Event& earlier : EarlierEvents(event)) {
        if (earlier.kind == event.kind && YLPE_IsWindowShown(earlier.state.window)
            && canShare(earlier, event)) {
            DisplayWindow::Of(earlier.state.window)->PassTo(event);
            return true;
        }
    }
    return false;
}

void AdoptWindow(YLPE_Event& event, HWND window)
{
    std::erase_if(windows, [](const auto& entry) { return !entry.second && !IsWindow(entry.first); });
    windows.push_back({ window, nullptr });
    event.state.window = window;
}

bool HasOpened(HWND window)
{
    if (!window)
        YLPE_ErrorBox("Cannot create Test Event window");
    return window;
}

void CloseEventWindow(YLPE_Event& event)
{
    if (event.state.window)
        DestroyWindow(event.state.window);
    event.state.window = nullptr;
}

bool StopWindowTest(YLPE_Event& event)
{
    if (!event.state.window) {
        YLPE_ErrorBox("The event is not testing");
        return false;
    }
    CloseEventWindow(event);
    return true;
}

// In their first order, so that each window copies the same background as before.
void ShowDisplayWindows(bool show)
{
    for (const auto& [window, object] : std::vector(windows)) {
        ShowWindow(window, show ? SW_SHOWNA : SW_HIDE);
        UpdateWindow(window);
    }
}

void RaiseDisplayWindows()
{
    for (const auto& [window, object] : windows)
        SetWindowPos(window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

// The newest display window that covers most of the cockpit and something of the toolbar; null without one.
static HWND WindowOverCockpit(const RECT& toolbar)
{
    const SIZE screen = lessonScreen;
    HWND newest = nullptr;
    for (const auto& [window, object] : windows) {
        RECT client {}, frame {}, both {};
        GetClientRect(window, &client);
        GetWindowRect(window, &frame);
        const bool isSeen
            = IsWindowVisible(window) && !(GetWindowLongA(window, GWL_EXSTYLE) & WS_EX_TRANSPARENT);
        if (isSeen && client.right > screen.cx / 2 && client.bottom > screen.cy / 2
            && IntersectRect(&both, &frame, &toolbar))
            newest = window;
    }
    return newest;
}

void LeaveToolbarFree(HWND asking)
{
    const VARE_PANEL* toolbar = IBISgetVisiblePanel("TIMTLB");
    RECT keys {};
    GetWindowRect(toolbar ? toolbar->window : nullptr, &keys);
    const HWND picture = WindowOverCockpit(keys);
    HWND above = toolbar && picture != asking ? toolbar->window : nullptr;
    while (above && above != picture)
        above = GetWindow(above, GW_HWNDPREV);
    if (above)
        SetWindowPos(toolbar->window, GetWindow(picture, GW_HWNDPREV), 0, 0, 0, 0,
            SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

void CloseDisplayWindows()
{
    for (const auto& [window, object] : std::vector(windows))
        DestroyWindow(window);
}
