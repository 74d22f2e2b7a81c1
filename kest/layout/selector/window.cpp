// The selector's window in its two forms: how it is made, sized and placed.
#include "kest/layout/selector/cscreenselector.h"

#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

#include <commctrl.h>
#include <utility>

constexpr auto className = "Screen Selector";

bool CSCREENSELECTOR::ShowSelector(bool embedded)
{
    if (virtualWidth < 1 || virtualHeight < 1
        || !RegisterPanelClass(className, ScreenSelectorWndProc, CS_DBLCLKS))
        return false;
    if (window && popupForm && parentWindow)
        embedded = true; // F2 changes between the forms while there is a panel to embed it in
    if (window && popupForm == embedded)
        DestroyWindow(window);
    if (window) {
        ShowWindow(window, IsWindowVisible(window) ? SW_HIDE : SW_RESTORE);
        published.active = IsWindowVisible(window);
        return true;
    }
    popupForm = !embedded;
    const DWORD style
        = embedded ? WS_CHILD | WS_VISIBLE | WS_BORDER : WS_POPUPWINDOW | WS_DLGFRAME | WS_MINIMIZEBOX;
    CreateWindowExA(0, className, className, style | WS_CLIPCHILDREN, 0, 0, 200, 200,
        embedded ? parentWindow : mainWindow, nullptr, instance, this);
    ShowWindow(window, SW_SHOW);
    UpdateWindow(window);
    published.active = window && popupForm;
    return window != nullptr;
}

LRESULT ScreenSelectorWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_CREATE)
        SetWindowLongA(
            window, GWL_USERDATA, LONG_PTR(reinterpret_cast<CREATESTRUCTA*>(lParam)->lpCreateParams));
    auto* selector = reinterpret_cast<CSCREENSELECTOR*>(GetWindowLongA(window, GWL_USERDATA));
    return selector ? selector->WindowProc(window, message, wParam, lParam)
                    : DefWindowProcA(window, message, wParam, lParam);
}

LRESULT CSCREENSELECTOR::WindowProc(HWND own, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE: {
        window = own;
        if (popupForm)
            CreateStatusBar();
        const SIZE picture = IsGrid() ? OnCreateGrid() : OnCreateMonitors();
        ChooseFirstView();
        CreatePicture(picture);
        return 0;
    }
    case WM_DESTROY:
        OnDestroy();
        return 1;
    case WM_ERASEBKGND:
        return 1;
    case WM_SIZE:
        SendMessageA(statusBar, message, wParam, lParam);
        break;
    case WM_PAINT:
        OnPaint();
        return 0;
    case WM_CLOSE:
        published.active = false;
        parentWindow ? DestroyWindow(own) : ShowWindow(own, SW_HIDE);
        return 0;
    case WM_KEYDOWN:
        OnKeyDown(wParam);
        break;
    case WM_KEYUP:
        OnKeyUp();
        break;
    case WM_TIMER:
        if (!std::exchange(isInTimer, true)) {
            OnTimer();
            isInTimer = false;
        }
        break;
    case WM_MOUSEMOVE:
        OnMouseMove(PointOf(lParam));
        break;
    case WM_LBUTTONDOWN:
        OnLButtonDown(PointOf(lParam));
        break;
    case WM_LBUTTONDBLCLK: // would take the panel back that the first press has sent
        if (popupForm)
            OnLButtonDown(PointOf(lParam));
        break;
    case WM_LBUTTONUP:
        OnLButtonUp();
        break;
    case SSM_SYNCVIEW:
        SyncViewFromScroll();
        break;
    case SSM_COMPOSE:
        Compose();
        break;
    }
    return DefWindowProcA(own, message, wParam, lParam);
}

static SIZE AtLeastOne(SIZE size) { return { std::max<int>(size.cx, 1), std::max<int>(size.cy, 1) }; }

static void FitAround(HWND window, SIZE picture, int statusHeight)
{
    RECT frame { 0, 0, picture.cx, picture.cy + statusHeight };
    AdjustWindowRect(&frame, DWORD(GetWindowLongA(window, GWL_STYLE)), FALSE);
    SetWindowPos(
        window, nullptr, 0, 0, Width(frame), Height(frame), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// This and OnCreateMonitors return the size of the picture.
SIZE CSCREENSELECTOR::OnCreateGrid()
{
    const SIZE screen { screenWidth, screenHeight };
    const SIZE reference = popupForm ? screen : SIZE { designWidth, designHeight };
    const int cellWidth = Pixels(double(settings.selectorWidth) / settings.columns);
    const SIZE cell
        = AtLeastOne({ cellWidth, std::min(Pixels(double(cellWidth) / reference.cx * reference.cy), 1000) });
    SetScale(cell, screen);
    designScaleX = double(screenWidth) / designWidth;
    designScaleY = double(screenHeight) / designHeight;
    const SIZE view = popupForm ? Scale(cell, designScaleX, designScaleY) : cell;
    viewWidth = view.cx;
    viewHeight = view.cy;

    const SIZE picture { cell.cx * settings.columns, cell.cy * settings.rows };
    FitAround(window, picture, StatusHeight());
    PlaceWindow({ 10, 50 }, 8);
    cells.clear();
    PlaceThumbnails();
    return picture;
}

SIZE CSCREENSELECTOR::OnCreateMonitors()
{
    constexpr double standAloneScale = 0.05;
    constexpr SIZE aroundEmbedded { 8, 28 };
    const SIZE whole { virtualWidth, virtualHeight };
    RECT parent {};
    GetClientRect(parentWindow, &parent);
    const SIZE picture = AtLeastOne(popupForm
            ? Scale(whole, standAloneScale, standAloneScale)
            : SIZE { parent.right - aroundEmbedded.cx, parent.bottom - aroundEmbedded.cy });
    designScaleX = designScaleY = 1;
    SetScale(picture, whole);
    viewWidth = Pixels(screenWidth * scaleX);
    viewHeight = Pixels(screenHeight * scaleY);

    FitAround(window, picture, StatusHeight());
    PlaceWindow({ 10, 10 }, 9);
    cells.clear();
    for (const SelectorRect& monitor : settings.monitorRects) {
        cells.push_back({ .area = { monitor.left * scaleX, monitor.top * scaleY, monitor.right * scaleX,
                              monitor.bottom * scaleY } });
    }
    PlaceThumbnails();
    return picture;
}

// Embedded, it leaves room for the panel's heading.
void CSCREENSELECTOR::PlaceWindow(POINT standAlone, int belowMiddle) const
{
    RECT parent {}, own {};
    GetWindowRect(parentWindow, &parent);
    GetWindowRect(window, &own);
    const POINT at = popupForm
        ? standAlonePlace.value_or(standAlone)
        : POINT { (parent.right - own.right) / 2, (parent.bottom - own.bottom) / 2 + belowMiddle };
    SetWindowPos(window, nullptr, at.x, at.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CSCREENSELECTOR::PlaceThumbnails()
{
    const int leastHeight = IsGrid() ? 3 : 2;
    for (SelectorCell& cell : cells)
        cell.panelsInside = popupForm;
    if (!CopyLayoutConfig(config, &cfgCopy))
        return;
    drawnLayout = cfgCopy.currentLayout;
    VARE_LAYOUT* layout = IBIScfgCurrent(&cfgCopy);
    if (!layout)
        return;
    for (VARE_LAYOUTPANEL& row : layout->panels) {
        Box& place = row.rect.pixels;
        place = Scale(place, designScaleX * scaleX, designScaleY * scaleY);
        place.height = std::max(place.height, leastHeight);
        row.windowRect.pixels = place;
        RECT common;
        const auto met = std::ranges::find_if(
            cells, [&](const SelectorCell& cell) { return cell.area.Intersect(&common, ToRect(place)); });
        if (met != cells.end() && !popupForm)
            met->panelsInside++;
    }
}

// The picture shows the panels of the layout that has been chosen since.
void CSCREENSELECTOR::FollowLayout()
{
    const bool isInUse = popupForm || parentWindow;
    if (!isInUse || !config || (config->currentLayout == drawnLayout && config->fileName == cfgCopy.fileName))
        return;
    PlaceThumbnails();
    DrawBackground();
    Compose();
}

void CSCREENSELECTOR::ChooseFirstView()
{
    if (popupForm && !IsGrid()) {
        viewRect = ViewFromScroll();
    } else if ((trackedPanel = IBISfindPanel(panelSystem.root, movablePanel))) {
        if (!initialTarget) {
            FindCell(trackedPanel->isVisible ? TrackedCorner() : POINT {}, &viewRect);
            initialTarget = ToSimulator(viewRect.Corner());
        }
        target = *initialTarget;
    } else {
        initialTarget = POINT {};
        viewRect = popupForm || savedView.IsZero() ? ViewFromScroll() : savedView;
        savedView = popupForm ? savedView : viewRect;
    }
    drawnView = viewRect;
}

void CSCREENSELECTOR::CreateStatusBar()
{
    const int wholeWidth = -1;
    statusBar = CreateStatusWindowA(WS_CHILD | WS_VISIBLE | WS_BORDER | SBT_TOOLTIPS, "Ready", window, 100);
    if (!statusBar)
        return;
    SendMessageA(statusBar, SB_SETPARTS, 1, reinterpret_cast<LPARAM>(&wholeWidth));
    SendMessageA(statusBar, SB_SETTIPTEXTA, 0, reinterpret_cast<LPARAM>("Cursor Position"));
    SetTimer(window, statusTimer, 100, nullptr);
}

void CSCREENSELECTOR::OnDestroy()
{
    if (RECT frame; popupForm && GetWindowRect(window, &frame))
        standAlonePlace = { frame.left, frame.top };
    KillTimer(std::exchange(window, nullptr), statusTimer);
    DeletePicture();
    statusBar = nullptr; // it ends with the window
    initialTarget.reset();
    dragAnchor.reset();
    dragging = false;
}
