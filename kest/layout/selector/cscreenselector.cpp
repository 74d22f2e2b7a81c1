#include "kest/layout/selector/cscreenselector.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ibs.h"
#include "kest/blocks/layout.h"
#include "kest/blocks/lpn.h"
#include "kest/blocks/snap.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/instructorpanels.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/windows/geometry.h"

#include <utility>

bool CSCREENSELECTOR::ReadSettings()
{
    settings = ReadSelectorSettings(OptionsDat, { designWidth, designHeight });
    return settings.enabled;
}

void CSCREENSELECTOR::CopyInputs()
{
    config = panelSystem.config;
    const bool hasDesignSize = config && config->designWidth > 0 && config->designHeight > 0;
    designWidth = std::clamp(hasDesignSize ? config->designWidth : panelSystem.screenWidth, 1, 16'384);
    designHeight = std::clamp(hasDesignSize ? config->designHeight : panelSystem.screenHeight, 1, 16'384);
    if (*SharedData.GRTX)
        ReadSettings();

    const LessonInterface& lesson = *SharedData.GLPN;
    lessonPlaying = lesson.running;
    lessonScroll = lesson.scrollRequest;
    lessonScrollX = lesson.scrollToX;
    lessonScrollY = lesson.scrollToY;
    lessonWindowRect = lesson.displayWindow;

    const AppInterface& app = *SharedData.GAPP;
    toggleRequest = app.functionKeys[VK_F2 - VK_F1] && settings.enabled;
    mainWindow = app.mainWindow;
    instance = app.instance;
    appInitRunning = app.initializing;
    mainClientRect = app.clientRect;
    screenWidth = std::clamp<int>(mainClientRect.right, 1, GetSystemMetrics(SM_CXSCREEN));
    screenHeight = std::clamp<int>(mainClientRect.bottom, 1, GetSystemMetrics(SM_CYSCREEN));

    snapshotRestored = SharedData.GSNAP->restoreDone;
    layoutChanged = SharedData.GLAYOUT->changed;
    parentWindow = reinterpret_cast<HWND>(intptr_t { SharedData.GIBS->selectorParentPlacement });
    movablePanel = SharedData.GIBS->movablePanel;
}

bool CSCREENSELECTOR::Run(RtxMode mode, double)
{
    if (mode == RtxMode::Initialise)
        Init();
    else if (mode == RtxMode::Shutdown)
        Shutdown();
    else if (settings.enabled)
        Step();
    Publish();
    return true;
}

void CSCREENSELECTOR::Init()
{
    published = {};
    hasScrollRanges = publishTarget = scrollToTarget = scrollToView = wasShown = false;
    target = {};
    targetSize = IsGrid() ? SIZE {} : settings.monitorRects[0].Size();
    keyRepeat = 0;
    lastTracked.clear();
    savedView = {};
    if (settings.enabled)
        CopyLayoutConfig(config, &cfgCopy);
}

void CSCREENSELECTOR::Shutdown()
{
    DestroyWindow(window);
    trackedPanel = nullptr;
    IBIScfgFree(&cfgCopy);
    cells.clear();
    settings = {};
}

bool CSCREENSELECTOR::CopyLayoutConfig(const VARE_CONFIG* source, VARE_CONFIG* destination)
{
    if (source)
        *destination = *source;
    return source != nullptr;
}

void CSCREENSELECTOR::Step()
{
    if (snapshotRestored)
        FollowRestoredPanel();
    if (!appInitRunning && !std::exchange(hasScrollRanges, true))
        SetScrollRanges();
    ServeWindow();
    LeaveEmptyView();
    if (window && !popupForm && !publishTarget)
        TrackMovablePanel();
    if (lessonScroll)
        ScrollMainWindowTo(lessonScrollX, lessonScrollY);
    if (window)
        FollowLayout();
    if (window && popupForm && IsWindowVisible(window)) {
        ScrollAtEdges();
        ForwardArrowKeys();
    }
    if (layoutChanged && published.active) {
        ScrollMainWindowTo(0, 0);
        PlaceView(0, 0);
        RedrawMovedView();
    }
    if (window && popupForm && !lessonPlaying)
        UpdateMarker();
    else
        markerRect = {};
}

void CSCREENSELECTOR::FollowRestoredPanel()
{
    if (!trackedPanel || !trackedPanel->isVisible || viewRect.Contains(TrackedCorner()))
        return;
    if (const int cell = SelectableCellAt(TrackedCorner()); cell >= 0) {
        PlaceView(cells[size_t(cell)].area.left, cells[size_t(cell)].area.top);
        RedrawMovedView();
    }
}

void CSCREENSELECTOR::SetScrollRanges()
{
    virtualWidth = IsGrid() ? designWidth * settings.columns : settings.virtualScreenWidth;
    virtualHeight = IsGrid() ? designHeight * settings.rows : settings.virtualScreenHeight;
    auto range = [&](int whole, int design, int screen) {
        if (whole <= screen)
            return 0;
        return IsGrid() ? Pixels(double(whole - design) * design / screen) : whole;
    };
    scrollMaxX = range(virtualWidth, designWidth, screenWidth);
    scrollMaxY = range(virtualHeight, designHeight, screenHeight);
    SetScrollRange(mainWindow, SB_HORZ, 0, scrollMaxX, FALSE);
    SetScrollRange(mainWindow, SB_VERT, 0, scrollMaxY, FALSE);
    ShowScrollBar(mainWindow, SB_BOTH, FALSE);
    panelSystem.virtualScreen = { virtualWidth, virtualHeight };
}

void CSCREENSELECTOR::ServeWindow()
{
    if (toggleRequest)
        ShowSelector(false);
    else if (parentWindow && !window)
        ShowSelector(true);
    else if (window && !popupForm && !parentWindow)
        PlaceView(0, 0);
}

// A dialog doesn't count: it comes along into any view.
static bool IsAnyPanelIn(const RECT& view)
{
    bool isAny = false;
    EachPanelBelow(*panelSystem.root, [&](const VARE_PANEL& panel) {
        if (!panel.isVisible || !panel.window || IsInstructorsDialog(panel))
            return;
        const RECT place = ClientInMainWindow(panel.window);
        RECT common;
        isAny |= IntersectRect(&common, &place, &view) != 0;
    });
    return isAny;
}

// Once the selector is gone, nothing leads back from a monitor without any panel.
void CSCREENSELECTOR::LeaveEmptyView()
{
    const bool isShown = window && popupForm && IsWindowVisible(window);
    if (!std::exchange(wasShown, isShown) || isShown || !panelSystem.root || IsAnyPanelIn(mainClientRect))
        return;
    ScrollMainWindowTo(0, 0);
    PlaceView(0, 0);
}

// A movable panel that comes with a layout goes to the monitor that was chosen last.
void CSCREENSELECTOR::TrackMovablePanel()
{
    if (movablePanel.empty()) {
        trackedPanel = nullptr;
    } else if (!trackedPanel || trackedPanel->name != movablePanel) {
        viewRect = drawnView;
        trackedPanel = IBISfindPanel(panelSystem.root, movablePanel);
        if (trackedPanel && !viewRect.Contains(TrackedCorner())) {
            target = { ToInt32(viewRect.left * invScaleX), ToInt32(viewRect.top * invScaleY) };
            publishTarget = true;
        }
    }
    if (!trackedPanel)
        return;
    if (!lastTracked.empty() && lastTracked != movablePanel) {
        const POINT initial = initialTarget.value_or(POINT { -1, -1 });
        publishTarget |= target.x != initial.x && target.y != initial.y;
    } else {
        publishTarget |= !viewRect.Contains(TrackedCorner()) && !IBISgetVisiblePanel(movablePanel);
    }
    lastTracked = movablePanel;
}

void CSCREENSELECTOR::ScrollAtEdges()
{
    constexpr int strip = 15, slowFrames = 5, fastStep = 50;
    const int right = screenWidth, bottom = mainClientRect.bottom;
    const struct {
        RECT area;
        POINT direction;
    } edges[] = {
        { { 0, 0, strip, bottom }, { -1, 0 } },
        { { 0, 0, right, strip }, { 0, -1 } },
        { { right - strip, 0, right, bottom }, { 1, 0 } },
        { { 0, bottom - strip, right, bottom }, { 0, 1 } },
    };
    const POINT cursor = PointerIn(mainWindow);
    for (size_t i = 0; i < std::size(edges); i++) {
        edgeFrames[i] = PtInRect(&edges[i].area, cursor) ? std::min(edgeFrames[i], slowFrames) + 1 : 0;
        if (edgeFrames[i] == 0)
            continue;
        const int step = edgeFrames[i] > slowFrames ? fastStep : 1;
        const POINT from = ScrollPosition();
        ScrollMainWindowTo(from.x + edges[i].direction.x * step, from.y + edges[i].direction.y * step);
        PostMessageA(window, SSM_SYNCVIEW, 0, 0);
    }
}

// An entry or a list that has the keyboard takes them for itself.
void CSCREENSELECTOR::ForwardArrowKeys() const
{
    if (SendMessageA(GetFocus(), WM_GETDLGCODE, 0, 0) & DLGC_WANTARROWS)
        return;
    for (int key : { VK_RIGHT, VK_UP, VK_LEFT, VK_DOWN }) {
        if (GetFocus() != window && GetKeyState(key) < 0)
            PostMessageA(window, WM_KEYDOWN, WPARAM(key), 0);
    }
}

void CSCREENSELECTOR::Publish()
{
    if (std::exchange(scrollToView, false))
        ScrollMainWindowTo(Pixels(viewRect.left / scaleX), Pixels(viewRect.top / scaleY));
    else if (std::exchange(scrollToTarget, false))
        ScrollMainWindowTo(target.x, target.y);
    published.changed = std::exchange(publishTarget, false);
    if (!published.changed)
        return;
    published.x = target.x;
    published.y = target.y;
    published.width = targetSize.cx;
    published.height = targetSize.cy;
}

static BOOL RenewFrame(HWND window, LPARAM)
{
    return SetWindowPos(window, nullptr, 0, 0, 0, 0,
        SWP_FRAMECHANGED | SWP_NOZORDER | SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

// A dialog that the instructor has open takes all his clicks: it stays in sight.
static void KeepDialogsInView(POINT scrolledBy)
{
    EachPanelBelow(*panelSystem.root, [&](const VARE_PANEL& panel) {
        if (!panel.isVisible || !panel.window || !IsInstructorsDialog(panel))
            return;
        const RECT frame = WindowInMainWindow(panel.window);
        SetWindowPos(panel.window, nullptr, frame.left + scrolledBy.x, frame.top + scrolledBy.y, 0, 0,
            SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    });
}

void CSCREENSELECTOR::ScrollMainWindowTo(int x, int y)
{
    const int lastX = std::max(virtualWidth - screenWidth, 0),
              lastY = std::max(virtualHeight - screenHeight, 0);
    const POINT from = ScrollPosition();
    SetScrollPos(mainWindow, SB_HORZ, std::clamp(x, 0, lastX), TRUE);
    SetScrollPos(mainWindow, SB_VERT, std::max(y, 0) > lastY - StatusHeight() ? lastY : std::max(y, 0), TRUE);
    const POINT to = ScrollPosition(); // a grid's range may end sooner
    published.offsetX = to.x;
    published.offsetY = to.y;
    if (to.x == from.x && to.y == from.y)
        return;
    ScrollWindow(mainWindow, from.x - to.x, from.y - to.y, nullptr, nullptr); // the panels move along
    if (panelSystem.root)
        KeepDialogsInView({ to.x - from.x, to.y - from.y });
    UpdateWindow(mainWindow);
    EnumChildWindows(mainWindow, RenewFrame, 0);
}
