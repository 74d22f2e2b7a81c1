#include "kest/main/windows/vare/windows/popups.h"

#include "kest/main/core/cursormode.h"
#include "kest/main/windows/vare/core/modalpanels.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

#include <utility>

static bool IsNearHotspot(const VARE_PANEL& panel, POINT point)
{
    constexpr int margin = 4;
    return std::ranges::any_of(panel.hotspots, [&](const VARE_HOTSPOT& hotspot) {
        const RECT& rect = hotspot.rect.current;
        return point.x >= rect.left - margin && point.x <= rect.right + margin && point.y >= rect.top - margin
            && point.y <= rect.bottom + margin;
    });
}

// A closed icon is one large button; everything else keeps its hotspots.
static bool IsForHotspot(const VARE_PANEL& panel, const VARE_LAYOUTPANEL& row, POINT point)
{
    return (row.kind == popupPanel || row.popup.editPopup) && IsNearHotspot(panel, point);
}

static void SetOpen(VARE_LAYOUTPANEL& row, bool open)
{
    row.popup.editPopup = open;
    IBISrefreshPanel(row.panel->name);
}

struct Press {
    HWND window = nullptr;
    LONG time = 0;
    POINT at {};
};

static bool IsDoubleClick(const Press& first, const Press& second)
{
    return DWORD(second.time - first.time) < GetDoubleClickTime()
        && std::abs(second.at.x - first.at.x) <= GetSystemMetrics(SM_CXDOUBLECLK) / 2
        && std::abs(second.at.y - first.at.y) <= GetSystemMetrics(SM_CYDOUBLECLK) / 2;
}

LRESULT DropLeftOverPress(int code, WPARAM message, LPARAM detail)
{
    static Press last;
    static bool isReleaseLeft = false;
    const auto& mouse = *reinterpret_cast<const MOUSEHOOKSTRUCT*>(detail);
    if (message == WM_LBUTTONUP && std::exchange(isReleaseLeft, false))
        return TRUE;
    if (message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK) {
        const Press press { mouse.hwnd, GetMessageTime(), mouse.pt };
        isReleaseLeft = !panelWindows.editMode && last.window && last.window != press.window
            && IsDoubleClick(last, press);
        if (isReleaseLeft)
            return TRUE;
        last = press;
    }
    return CallNextHookEx(nullptr, code, message, detail);
}

static void CloseOtherPopups(const VARE_PANEL& panel)
{
    for (VARE_LAYOUTPANEL& row : IBIScfgCurrent(panelSystem.config)->panels) {
        if (row.panel && row.panel != &panel && row.popup.editPopup)
            SetOpen(row, false);
    }
}

// Also that of a sub-panel: the controls of a group's panels stand in the group's window.
static bool IsControlOf(const VARE_PANEL& panel, HWND child)
{
    auto isAmong = [child](const auto& items) {
        return std::ranges::any_of(items, [child](const auto& item) { return item.window == child; });
    };
    return isAmong(panel.edits) || isAmong(panel.lists) || isAmong(panel.combos) || isAmong(panel.listViews)
        || isAmong(panel.treeViews) || std::ranges::any_of(panel.subPanels, [child](const auto& subPanel) {
               return IsControlOf(*subPanel, child);
           });
}

bool HasControlAt(const VARE_PANEL& panel, POINT at)
{
    HWND child = ChildWindowFromPointEx(panel.window, at, CWP_SKIPINVISIBLE);
    return child && IsControlOf(panel, child);
}

// Null when clicks open and close nothing on this panel, or not now.
static VARE_LAYOUTPANEL* PopupRowOf(const VARE_PANEL& panel)
{
    if (panelWindows.editMode || IBISisModalOpen() || IsNavigatorShown())
        return nullptr;
    VARE_LAYOUTPANEL* row = IBISfindLayoutRow(panel.name);
    return row && row->popup.HasSize() ? row : nullptr;
}

bool TogglePopupByChild(VARE_PANEL& panel, bool isOnControl)
{
    VARE_LAYOUTPANEL* row = PopupRowOf(panel);
    if (!row || (row->popup.editPopup && isOnControl))
        return false;
    CloseOtherPopups(panel);
    SetOpen(*row, !row->popup.editPopup);
    return true;
}

bool TogglePopup(VARE_PANEL& panel, POINT click)
{
    VARE_LAYOUTPANEL* row = PopupRowOf(panel);
    if (!row)
        return false;
    CloseOtherPopups(panel); // a click on a key closes them, too
    if (IsForHotspot(panel, *row, click))
        return false;
    SetOpen(*row, !row->popup.editPopup);
    return true;
}

struct PanelCursors {
    HCURSOR arrow = LoadCursorA(nullptr, IDC_ARROW);
    HCURSOR own = LoadCursorA(panelSystem.instance, "FLM_CURSOR"); // kest.res may have one
    HCURSOR lesson = own ? own : LoadCursorA(panelSystem.instance, "LPE_CURSOR");
    HCURSOR zoomIn = LoadCursorA(panelSystem.instance, "ZOOMIN_CURSOR");
    HCURSOR zoomOut = LoadCursorA(panelSystem.instance, "ZOOMOUT_CURSOR");
};

static const PanelCursors& Cursors()
{
    static const PanelCursors cursors;
    return cursors;
}

static bool ShowsPopupCursor(const VARE_PANEL& panel, HWND window)
{
    const VARE_LAYOUTPANEL* row = PopupRowOf(panel);
    const PanelCursors& cursors = Cursors();
    if (!row || !cursors.zoomIn || !cursors.zoomOut)
        return false;
    bool isForItem = window == panel.window
        ? IsForHotspot(panel, *row, PointerIn(window))
        : row->popup.editPopup && HasControlAt(panel, PointerIn(panel.window));
    if (isForItem)
        return false;
    SetCursor(row->popup.editPopup ? cursors.zoomOut : cursors.zoomIn);
    return true;
}

bool SetPanelCursor(const VARE_PANEL* panel, HWND window)
{
    const PanelCursors& cursors = Cursors();
    CursorMode asked = IBIScursorMode;
    if (asked == cursorUnchanged)
        return panel && ShowsPopupCursor(*panel, window);
    SetCursor(asked == cursorLesson && cursors.lesson ? cursors.lesson : cursors.arrow);
    return true;
}
