#include "kest/main/windows/vare/windows/popups.h"

#include "kest/main/core/cursormode.h"
#include "kest/main/windows/vare/core/history.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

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

static void CloseOtherPopups(const VARE_PANEL& panel)
{
    for (VARE_LAYOUTPANEL& row : IBIScfgCurrent(panelSystem.config)->panels) {
        if (row.panel && row.panel != &panel && row.popup.editPopup)
            SetOpen(row, false);
    }
}

bool TogglePopup(VARE_PANEL& panel, POINT click)
{
    if (panelWindows.editMode || IBISisModalOpen())
        return false;
    VARE_LAYOUTPANEL* row = IBISfindLayoutRow(panel.name);
    if (!row || !row->panel || !row->popup.HasSize())
        return false;
    CloseOtherPopups(panel);
    if (IsForHotspot(panel, *row, click))
        return false;
    SetOpen(*row, !row->popup.editPopup);
    return true;
}

struct PanelCursors {
    HCURSOR arrow = LoadCursorA(nullptr, IDC_ARROW);
    HCURSOR lesson = LoadCursorA(panelSystem.instance, "LPE_CURSOR");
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
    const VARE_LAYOUTPANEL* row = IBISfindLayoutRow(panel.name);
    const PanelCursors& cursors = Cursors();
    if (window != panel.window || panelWindows.editMode || IBISisModalOpen() || !row || !row->popup.HasSize()
        || !cursors.zoomIn || !cursors.zoomOut)
        return false;
    if (IsForHotspot(panel, *row, PointerIn(window)))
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
