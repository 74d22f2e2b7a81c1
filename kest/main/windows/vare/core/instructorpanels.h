// The panels that the instructor station opens over the cockpit. They are the instructor's in any lesson,
// unless that has shown them itself.
#pragma once

#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/panel.h"

// The tabbed pages: in the lesson trainer they stay open beside the cockpit.
inline bool IsInstructorsPage(const VARE_PANEL& panel)
{
    return IsOneOf(
        panel.name, { "TITABS", "TISIMC00", "TISIMC01", "TISIMC02", "TISIMC03", "TISIMC04", "TISIMC05" });
}

// What waits for an answer.
inline bool IsInstructorsDialog(const VARE_PANEL& panel)
{
    return IsOneOf(panel.name,
        { "TIKBD00", "TIKBD01", "TIKBD02", "TIMALFARM", "TIDRCLS01", "TIRRWY", "TIFREEZEMENU", "TISNAP",
            "SNAPSHOTLIMIT", "TIFOS", "GROUNDRESET", "TIEXIT", "AUTOCONTROL", "DELTA", "DELTA1" });
}

inline bool IsStationPanel(const VARE_PANEL* panel)
{
    return panel && (IsInstructorsPage(*panel) || IsInstructorsDialog(*panel));
}

// While a lesson locks the panels or plays on them, the toolbars answer, with what the instructor opens by
// them.
inline bool StaysInUse(const VARE_PANEL* panel)
{
    return IsStationPanel(panel)
        || (panel
            && IsOneOf(panel->name, { "TILESN", "LESSONTLB", "FREEPLAYTLB", "LESSONFREEPLAYTLB", "TIMTLB" }));
}

inline bool IsInstructorsPanel(const VARE_PANEL* panel)
{
    return IsStationPanel(panel) && !lessonHooks.HasShown(panel->name);
}

// Of a double click: the second press would take the first one back, or lead a step further, to the flight's
// next phase or the waypoint behind.
inline bool TakesOnePress(std::string_view hotspot)
{
    return IsOneOf(hotspot,
        { "TBFLFZ", "TBTOFZ", "TBPOFZ", "TBALFZ", "TBFUFZ", "TBFZMENU", "TBACCL", "TBACCL3", "TBLAYO",
            "TBFRPY", "TBPAUS", "TBENGFAIL", "TBEXIT", "TBSTEN", "TBNWPT" });
}
