#include "kest/main/windows/vare/windows/mousequeue.h"

#include "kest/main/windows/vare/core/instructorpanels.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/panelevents.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"
#include "kest/main/windows/vare/windows/scrolling.h"

WindowSignals windowSignals;

constexpr size_t room = 6;
static std::vector<VARE_MOUSEEVENT> queue;

bool TakeMouseEvent(VARE_MOUSEEVENT* event)
{
    if (queue.empty())
        return false;
    *event = queue.front();
    queue.erase(queue.begin());
    return true;
}

bool IsPressWaiting() { return std::ranges::count(queue, mousePressed, &VARE_MOUSEEVENT::kind) > 0; }

bool IsClickWaiting()
{
    return WaitingEvents() > 0
        || std::ranges::any_of(queue, [](const VARE_MOUSEEVENT& event) { return event.kind != mouseMoved; });
}

void EmptyMouseQueue() { queue.clear(); }

// A key sequence plays, and doesn't wait for the student to go on with it.
static bool IsPlaybackAlone() { return lessonHooks.isPlaying && !lessonHooks.awaitsStudent; }

// Virtual panels zoom with the right button.
static bool IsForPanel(HWND window, MouseSource source)
{
    const VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    return (!IsPlaybackAlone() || WorksWhileLocked(panel))
        && !(source == rightButton && panel && panel->isVirtual);
}

static void Add(HWND window, MouseKind kind, MouseSource source, POINT at)
{
    // While layouts are edited a press chooses the panel, and none of its keys.
    const bool isForEditor = kind == mousePressed && panelWindows.editMode;
    if (queue.size() < room && !isForEditor && IsForPanel(window, source))
        queue.push_back({ source, kind, short(at.x), short(at.y), window });
}

// So that no press is left without its release.
static void DropLastPress()
{
    for (size_t i = queue.size(); i-- > 0 && queue[i].kind != mouseReleased;) {
        if (queue[i].kind == mousePressed) {
            queue.resize(i);
            return;
        }
    }
}

// In a full queue a waiting move gives way to the release: presses and releases carry their own places.
static void AddRelease(HWND window, MouseSource source, POINT at)
{
    if (queue.size() == room)
        std::erase_if(queue, [](const VARE_MOUSEEVENT& event) { return event.kind == mouseMoved; });
    if (queue.size() == room)
        DropLastPress();
    else
        Add(window, mouseReleased, source, at);
}

// The newest position is enough, and no move waits behind a press. False when a waiting move has taken it.
static bool AddMove(HWND window, POINT at)
{
    if (queue.size() == room || IsPressWaiting())
        return true;
    auto waiting = std::ranges::find(queue, mouseMoved, &VARE_MOUSEEVENT::kind);
    if (waiting == queue.end()) {
        Add(window, mouseMoved, leftButton, at);
        return true;
    }
    if (!IsPlaybackAlone())
        *waiting = { leftButton, mouseMoved, short(at.x), short(at.y), window };
    return false;
}

static bool HasWheel() { return GetSystemMetrics(SM_MOUSEWHEELPRESENT) != 0; }

// Large panels are looked at through the navigator.
static bool OpensNavigator() { return HasWheel() && IBISanyPanelOversize(panelSystem.root); }

void IBISwheelZoom(int towardsUser)
{
    POINT pointer;
    GetCursorPos(&pointer);
    HWND window = WindowFromPoint(pointer);
    while (window && !IBISgetPanelFromWindow(window)) // a display's glass belongs to its panel
        window = GetParent(window);
    VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    if (!CanZoom(panel) || panel->isHalved != (towardsUser != 0))
        return;
    ScreenToClient(window, &pointer);
    ToggleZoom(*panel, pointer);
}

static void RightButtonUp(HWND window, POINT at)
{
    VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    if (panel && panel->isFloating && !panelWindows.editMode && !lessonHooks.HasShown(panel->name)) {
        ClosedByUser(*panel);
        return;
    }
    windowSignals.rightButton = true;
    bool hasRoom = queue.size() < room;
    if (hasRoom && !HasWheel() && CanZoom(panel))
        ToggleZoom(*panel, at);
    if (hasRoom && OpensNavigator())
        windowSignals.navigator = true;
    AddRelease(window, rightButton, at);
}

// In the layout editor the first press on a panel makes it float, and then all its area is a caption. So the
// system sees no double click in the second press: it is recognised here.
class SecondPress {
public:
    void Note()
    {
        time = ProcessClockMs();
        GetCursorPos(&at);
    }

    bool IsNow() const
    {
        constexpr int64_t shortest = 100; // ms; a sooner press is still the first one
        POINT pointer;
        GetCursorPos(&pointer);
        int64_t since = ProcessClockMs() - time;
        return since > shortest && since < GetDoubleClickTime() && pointer.x == at.x && pointer.y == at.y;
    }

private:
    int64_t time = 0;
    POINT at {};
};

static void PressOnFrame(HWND window, const SecondPress& press)
{
    if (!panelWindows.editMode)
        return;
    if (windowSignals.dragStarts)
        windowSignals.dragStarts = false;
    else if (panelWindows.editPanel && IBISgetPanelFromWindow(window) == panelWindows.editPanel
        && press.IsNow())
        windowSignals.doubleClick = true;
}

static bool TakesOnePressAt(HWND window, POINT at)
{
    const VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    return panel && std::ranges::any_of(panel->hotspots, [&](const VARE_HOTSPOT& hotspot) {
        return PtInRect(&hotspot.rect.current, at) && TakesOnePress(panel, hotspot.name);
    });
}

// The clicked window gets the keyboard focus; while layouts are edited, its panel is chosen for editing.
static bool Activate(HWND window)
{
    SetFocus(window);
    if (!panelWindows.editMode)
        return false;
    VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    panelWindows.editPanel = panel && panel->parent ? panel : nullptr;
    return panelWindows.editPanel != nullptr;
}

int IBISqueueMouseMessage(HWND window, UINT message, WPARAM, LPARAM lParam)
{
    constexpr size_t roomForDoubleClicks = 5, roomForRightDoubleClicks = 4; // keeps room for releases
    static SecondPress lastPress;
    if (panelSystem.isBusy)
        return TRUE;
    POINT at = PointOf(lParam);
    switch (message) {
    case WM_MOUSEMOVE:
        return AddMove(window, at);
    case WM_LBUTTONDOWN:
        lastPress.Note();
        Add(window, mousePressed, leftButton, at);
        return TRUE;
    case WM_LBUTTONDBLCLK:
        windowSignals.doubleClick |= panelWindows.editMode;
        if (queue.size() < roomForDoubleClicks && !TakesOnePressAt(window, at))
            Add(window, mousePressed, leftButton, at);
        return TRUE;
    case WM_LBUTTONUP:
        AddRelease(window, leftButton, at);
        return TRUE;
    case WM_RBUTTONDBLCLK:
        if (queue.size() >= roomForRightDoubleClicks)
            return TRUE;
        [[fallthrough]];
    case WM_RBUTTONDOWN:
        if (!OpensNavigator())
            Add(window, mousePressed, rightButton, at);
        return TRUE;
    case WM_NCRBUTTONUP:
        ScreenToClient(window, &at);
        [[fallthrough]];
    case WM_RBUTTONUP:
        RightButtonUp(window, at);
        return TRUE;
    case WM_NCLBUTTONDOWN:
        PressOnFrame(window, lastPress);
        return FALSE;
    case WM_NCLBUTTONDBLCLK:
        windowSignals.doubleClick |= panelWindows.editMode;
        return TRUE;
    case WM_MOUSEACTIVATE:
        return Activate(window);
    }
    return FALSE;
}
