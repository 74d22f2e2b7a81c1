#include "kest/main/windows/vare/windows/mousequeue.h"

#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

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

void EmptyMouseQueue() { queue.clear(); }

// A key sequence is played, and not for the student to go on with.
static bool IsPlaybackAlone() { return lessonHooks.isPlaying && !lessonHooks.awaitsStudent; }

// Virtual panels zoom with the right button.
static bool IsForPanel(HWND window, MouseSource source)
{
    const VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    return !IsPlaybackAlone() && !(source == rightButton && panel && panel->isVirtual);
}

static void Add(HWND window, MouseKind kind, MouseSource source, POINT at, size_t most = room)
{
    if (queue.size() < most && IsForPanel(window, source))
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

static void AddRelease(HWND window, MouseSource source, POINT at)
{
    if (queue.size() == room)
        DropLastPress();
    else
        Add(window, mouseReleased, source, at);
}

static void ForgetMoves()
{
    std::erase_if(queue, [](const VARE_MOUSEEVENT& event) { return event.kind == mouseMoved; });
}

// The newest position is enough, and nothing moves ahead of a press.
static void AddMove(HWND window, POINT at)
{
    if (std::ranges::count(queue, mousePressed, &VARE_MOUSEEVENT::kind))
        return;
    ForgetMoves();
    Add(window, mouseMoved, leftButton, at);
}

// It says itself where it is: the way there needs no frame of its own.
static void AddPress(HWND window, MouseSource source, POINT at, size_t most = room)
{
    ForgetMoves();
    Add(window, mousePressed, source, at, most);
}

static bool HasWheel() { return GetSystemMetrics(SM_MOUSEWHEELPRESENT) != 0; }

// Large panels are looked at through the navigator.
static bool OpensNavigator() { return HasWheel() && IBISanyPanelOversize(panelSystem.root); }

static void ToggleZoom(VARE_PANEL& panel, POINT centre)
{
    panel.isHalved = !panel.isHalved;
    (panel.isHalved ? panel.zoomOutSteps : panel.zoomInSteps) = 1;
    panel.zoomCentre = centre;
}

static bool CanZoom(const VARE_PANEL* panel)
{
    return panel && panel->isVirtual && panel->zoomInSteps == 0 && panel->zoomOutSteps == 0;
}

void IBISwheelZoom(int towardsUser)
{
    POINT pointer;
    GetCursorPos(&pointer);
    HWND window = WindowFromPoint(pointer);
    VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    if (!CanZoom(panel) || panel->isHalved != (towardsUser != 0))
        return;
    ScreenToClient(window, &pointer);
    ToggleZoom(*panel, pointer);
}

static void RightButtonUp(HWND window, POINT at)
{
    VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    if (panel && panel->isFloating && !panelWindows.editMode) {
        ClosedByUser(*panel);
        return;
    }
    windowSignals.rightButton = true;
    if (!HasWheel() && CanZoom(panel))
        ToggleZoom(*panel, at);
    if (OpensNavigator())
        windowSignals.navigator = true;
    AddRelease(window, rightButton, at);
}

// A floating panel answers all its area as caption: the system sees presses there, but no double click of its
// own once it has moved the window.
class SecondPress {
public:
    void Note()
    {
        time = ProcessClockMs();
        GetCursorPos(&at);
    }

    bool IsNow() const
    {
        constexpr int64_t shortest = 100; // ms; sooner is still the first one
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

// Who is clicked gets the keyboard; while layouts are edited, also the editor's attention.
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
    constexpr size_t roomForDoubleClicks = 5, roomForRightDoubleClicks = 4;
    static SecondPress lastPress;
    if (panelSystem.isBusy)
        return TRUE;
    POINT at = PointOf(lParam);
    switch (message) {
    case WM_MOUSEMOVE:
        AddMove(window, at);
        return TRUE;
    case WM_LBUTTONDOWN:
        lastPress.Note();
        AddPress(window, leftButton, at);
        return TRUE;
    case WM_LBUTTONDBLCLK:
        windowSignals.doubleClick |= panelWindows.editMode;
        AddPress(window, leftButton, at, roomForDoubleClicks);
        return TRUE;
    case WM_LBUTTONUP:
        AddRelease(window, leftButton, at);
        return TRUE;
    case WM_RBUTTONDOWN:
        if (!OpensNavigator())
            AddPress(window, rightButton, at);
        return TRUE;
    case WM_RBUTTONDBLCLK:
        AddPress(window, rightButton, at, roomForRightDoubleClicks);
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
