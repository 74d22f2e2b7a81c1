#include "kest/main/windows/vare/windows/scrolling.h"

#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/controls.h"
#include "kest/main/windows/vare/windows/geometry.h"

static POINT FarthestScroll(const VARE_PANEL& panel)
{
    const RECT& content = panel.rect.current;
    return { std::max(Width(content) - panel.view.cx, 0), std::max(Height(content) - panel.view.cy, 0) };
}

static void ScrollTo(VARE_PANEL& panel, POINT scroll)
{
    panel.scroll = scroll;
    PlaceControls(panel);
}

void IBISsetScrollState(VARE_PANEL* panel, int x, int y, int width, int height, bool scrollBars)
{
    panel->view = { width, height };
    panel->hasScrollBars = scrollBars;
    ScrollTo(*panel, { x, y });
    if (!scrollBars)
        return;
    POINT farthest = FarthestScroll(*panel);
    SetScrollRange(panel->window, SB_HORZ, 0, farthest.x + 1, TRUE);
    SetScrollRange(panel->window, SB_VERT, 0, farthest.y + 1, TRUE);
    SetScrollPos(panel->window, SB_HORZ, x, TRUE);
    SetScrollPos(panel->window, SB_VERT, y, TRUE);
}

void ScrollWithinPanel(VARE_PANEL& panel, POINT scroll)
{
    POINT farthest = FarthestScroll(panel);
    IBISsetScrollState(&panel, std::clamp(scroll.x, 0, farthest.x), std::clamp(scroll.y, 0, farthest.y),
        panel.view.cx, panel.view.cy, panel.hasScrollBars);
}

static int ScrolledByBar(int position, int content, int view, WPARAM request)
{
    int farthest = std::max(content - view, 0), line = view / 10, page = view / 2;
    switch (LOWORD(request)) {
    case SB_LINEUP:
        return std::max(position - line, 0);
    case SB_LINEDOWN:
        return std::min(position + line, farthest);
    case SB_PAGEUP:
        return std::max(position - page, 0);
    case SB_PAGEDOWN:
        return std::min(position + page, farthest);
    case SB_THUMBTRACK:
        return std::min<int>(HIWORD(request), farthest);
    }
    return position;
}

void IBISonScroll(HWND window, UINT message, WPARAM wParam)
{
    VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    if (!panel)
        return;
    RECT client;
    GetClientRect(window, &client);
    const RECT& content = panel->rect.current;
    bool isHorizontal = message == WM_HSCROLL;
    POINT scroll = panel->scroll;
    if (isHorizontal)
        scroll.x = ScrolledByBar(scroll.x, Width(content), client.right, wParam);
    else
        scroll.y = ScrolledByBar(scroll.y, Height(content), client.bottom, wParam);
    SetScrollPos(window, isHorizontal ? SB_HORZ : SB_VERT, isHorizontal ? scroll.x : scroll.y, TRUE);
    if (scroll.x == panel->scroll.x && scroll.y == panel->scroll.y)
        return;
    ScrollTo(*panel, scroll);
    InvalidateRect(window, nullptr, FALSE);
}

// 250 pixels a frame at the very edge, 12 at 20 pixels from it.
static int SpeedAt(int fromStart, int fromEnd)
{
    constexpr int reach = 20, fastest = 250;
    if (fromStart <= reach)
        return -fastest / fromStart;
    return fromEnd <= reach ? fastest / fromEnd : 0;
}

static POINT WantedSpeed(const VARE_PANEL& panel)
{
    if (lessonHooks.isPanning)
        return lessonHooks.panningSpeed;
    if (lessonHooks.isPlaying && !lessonHooks.awaitsStudent)
        return {};
    RECT edges;
    POINT pointer;
    GetWindowRect(panelSystem.mainWindow, &edges);
    GetCursorPos(&pointer);
    if (pointer.x < edges.left || pointer.x > edges.right || pointer.y < edges.top
        || pointer.y > edges.bottom)
        return {};
    return { panel.view.cx ? SpeedAt(pointer.x - edges.left + 1, edges.right - pointer.x + 1) : 0,
        panel.view.cy ? SpeedAt(pointer.y - edges.top + 1, edges.bottom - pointer.y + 1) : 0 };
}

// As far as there is content.
static int StepOf(int speed, int position, int farthest)
{
    return speed > 0 ? std::clamp(farthest - position, 0, speed) : -std::clamp(position, 0, -speed);
}

bool IBISautoScroll(VARE_PANEL* panel)
{
    POINT speed = WantedSpeed(*panel);
    POINT farthest = FarthestScroll(*panel), scroll = panel->scroll;
    POINT step { StepOf(speed.x, scroll.x, farthest.x), StepOf(speed.y, scroll.y, farthest.y) };
    if (step.x == 0 && step.y == 0)
        return false;
    ScrollWindowEx(panel->window, -step.x, -step.y, nullptr, nullptr, nullptr, nullptr, SW_INVALIDATE);
    ScrollTo(*panel, { scroll.x + step.x, scroll.y + step.y });
    UpdateWindow(panel->window);
    return true;
}

void ToggleZoom(VARE_PANEL& panel, POINT centre)
{
    panel.isHalved = !panel.isHalved;
    (panel.isHalved ? panel.zoomOutSteps : panel.zoomInSteps) = 1;
    panel.zoomCentre = centre;
}

bool CanZoom(const VARE_PANEL* panel)
{
    return panel && panel->isVirtual && panel->zoomInSteps == 0 && panel->zoomOutSteps == 0;
}

void IBISzoomPanel(VARE_PANEL* panel, float factorX, float factorY, int x, int y)
{
    const RECT rect = panel->rect.current;
    POINT centre { Pixels((x + panel->scroll.x) * factorX), Pixels((y + panel->scroll.y) * factorY) };
    IBISsetSize(
        panel, rect.left, rect.top, rect.left + Width(rect) * factorX, rect.top + Height(rect) * factorY);

    SIZE view = panel->view;
    POINT farthest = FarthestScroll(*panel);
    POINT scroll { std::clamp(centre.x - view.cx / 2, 0, farthest.x),
        std::clamp(centre.y - view.cy / 2, 0, farthest.y) };
    IBISsetScrollState(panel, scroll.x, scroll.y, view.cx, view.cy, false);
    if (panel->window)
        InvalidateRect(panel->window, nullptr, FALSE);
}
