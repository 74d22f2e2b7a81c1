// The panels that the instructor station opens over the cockpit. They are the instructor's in any lesson.
#pragma once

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

inline bool IsInstructorsPanel(const VARE_PANEL* panel)
{
    return panel && (IsInstructorsPage(*panel) || IsInstructorsDialog(*panel));
}
