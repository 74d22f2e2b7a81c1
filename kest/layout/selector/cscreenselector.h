// The module that scrolls the main window over a virtual screen of several monitors, and shows that screen in
// miniature: in a window of its own (F2), or embedded in a panel, where a click sends the movable panel to a
// monitor.
#pragma once

#include "kest/blocks/screenselector.h"
#include "kest/layout/selector/settings.h"
#include "kest/main/core/crtx.h"
#include "kest/main/windows/vare/files/config.h"

constexpr UINT SSM_SYNCVIEW = WM_USER + 1, SSM_COMPOSE = WM_USER + 3; // sent in this folder only

LRESULT ScreenSelectorWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

class CSCREENSELECTOR : public CRtx {
public:
    using CRtx::CRtx;

    void PreRun() override { CopyInputs(); }
    bool Run(RtxMode mode, double dt) override;

    ScreenSelectorInterface published;

private:
    friend LRESULT ScreenSelectorWndProc(HWND, UINT, WPARAM, LPARAM);
    static constexpr UINT_PTR statusTimer = 100;

    // cscreenselector.cpp: the frame
    bool ReadSettings();
    void CopyInputs();
    void Init();
    void Shutdown();
    void Step();
    void FollowRestoredPanel();
    void SetScrollRanges();
    void ServeWindow();
    void LeaveEmptyView();
    void TrackMovablePanel();
    void ScrollAtEdges();
    void ForwardArrowKeys() const;
    void Publish();
    void ScrollMainWindowTo(int x, int y);
    static bool CopyLayoutConfig(const VARE_CONFIG* source, VARE_CONFIG* destination);

    // window.cpp
    bool ShowSelector(bool embedded);
    LRESULT WindowProc(HWND own, UINT message, WPARAM wParam, LPARAM lParam);
    SIZE OnCreateGrid();
    SIZE OnCreateMonitors();
    void PlaceWindow(POINT standAlone, int belowMiddle) const;
    void PlaceThumbnails();
    void FollowLayout();
    void ChooseFirstView();
    void CreateStatusBar();
    void OnDestroy();

    // picture.cpp
    void CreatePicture(SIZE size);
    void DeletePicture();
    void DrawBackground();
    void Compose() const;
    void OnPaint() const;
    void UpdateMarker();
    bool RedrawMovedView();

    // input.cpp
    void OnTimer();
    void OnMouseMove(POINT point);
    void OnLButtonDown(POINT point);
    void ScrollToMonitorAt(POINT point);
    void SendPanelToMonitorAt(POINT point);
    void OnLButtonUp();
    void OnKeyDown(WPARAM key);
    void OnKeyUp() { keyRepeat = 0; }
    void SyncViewFromScroll();

    // geometry.cpp
    bool IsGrid() const { return settings.monitorRects.empty(); }
    POINT ToSelector(POINT point) const { return { ToInt32(point.x * scaleX), ToInt32(point.y * scaleY) }; }
    POINT ToSimulator(POINT point) const
    {
        return { ToInt32(point.x * invScaleX), ToInt32(point.y * invScaleY) };
    }
    void SetScale(SIZE miniature, SIZE original);
    POINT ScrollPosition() const;
    POINT TrackedCorner() const;
    int StatusHeight() const;
    SIZE PictureRoom() const;
    int FindCell(POINT point, SelectorRect* area) const;
    int SelectableCellAt(POINT point) const;
    void PlaceView(double left, double top) { viewRect.Set(left, top, viewWidth, viewHeight); }
    SelectorRect ViewFromScroll() const;

    SelectorSettings settings;
    int screenWidth = 0, screenHeight = 0; // what is seen of the virtual screen at a time

    // Of this frame
    const VARE_CONFIG* config = nullptr;
    int designWidth = 0, designHeight = 0;
    HINSTANCE instance = nullptr;
    HWND mainWindow = nullptr, parentWindow = nullptr;
    RECT mainClientRect {}, lessonWindowRect {};
    bool toggleRequest = false, appInitRunning = false, layoutChanged = false, snapshotRestored = false;
    bool lessonPlaying = false, lessonScroll = false;
    int lessonScrollX = 0, lessonScrollY = 0;
    std::string movablePanel;

    // The virtual screen, in its own pixels
    bool hasScrollRanges = false;
    int virtualWidth = 0, virtualHeight = 0, scrollMaxX = 0, scrollMaxY = 0;
    int edgeFrames[4] = {}; // that the pointer has been at each edge of the main window
    POINT target {}; // the monitor that was chosen last
    SIZE targetSize {};
    bool scrollToTarget = false, scrollToView = false, publishTarget = false; // at the end of this frame
    VARE_PANEL* trackedPanel = nullptr;
    std::string lastTracked;
    std::optional<POINT> initialTarget;

    // The miniature, in the window's pixels
    HWND window = nullptr, statusBar = nullptr;
    bool popupForm = false; // it stands alone, else it is embedded in a panel
    bool wasShown = false; // standing alone, in the last frame
    std::optional<POINT> standAlonePlace; // where the user has put it
    VARE_CONFIG cfgCopy; // the rows of its current layout are the thumbnails
    int drawnLayout = VARE_CONFIG::notKnownYet;
    std::vector<SelectorCell> cells;
    double designScaleX = 1, designScaleY = 1, scaleX = 0, scaleY = 0, invScaleX = 0, invScaleY = 0;
    SelectorRect viewRect, drawnView, savedView;
    int viewWidth = 0, viewHeight = 0;
    RECT markerRect {}, postedMarker {}; // the lesson's last window
    HDC backgroundDC = nullptr, composeDC = nullptr;
    HBITMAP backgroundBitmap = nullptr, composeBitmap = nullptr;
    bool dragging = false, isInTimer = false;
    std::optional<POINT> dragAnchor;
    int keyRepeat = 0;
    POINT lastCursor {};
};
