// The instructor station's toolbars, and the panels that it opens over the cockpit. These panels are the
// instructor's in any lesson, unless the lesson has shown them. All names are those of the panel files.
#pragma once

#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/panel.h"

// The tabbed pages: with the option VPT they stay open beside the cockpit.
inline bool IsInstructorsPage(const VARE_PANEL& panel)
{
    return IsOneOf(
        panel.name, { "TITABS", "TISIMC00", "TISIMC01", "TISIMC02", "TISIMC03", "TISIMC04", "TISIMC05" });
}

// The dialogs, which wait for an answer.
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

struct LessonToolbar {
    std::string_view name;
    bool worksWhileLocked; // else only in a lesson that leaves the panels free
};

constexpr LessonToolbar lessonToolbars[] = {
    { "TILESN", true },
    { "LESSONTLB", true },
    { "FREEPLAYTLB", true },
    { "LESSONFREEPLAYTLB", true },
    { "TIMTLB", true },
    { "TITTLB", false },
    { "TIBTLB", false },
    { "TIFLCT", false },
    { "TIRSFZ", false },
    { "TIREPS", false },
};

inline const LessonToolbar* FindLessonToolbar(const VARE_PANEL* panel)
{
    auto isIt
        = [&](const LessonToolbar& toolbar) { return panel && SameIgnoringCase(toolbar.name, panel->name); };
    const LessonToolbar* found = std::ranges::find_if(lessonToolbars, isIt);
    return found != std::end(lessonToolbars) ? found : nullptr;
}

// While a lesson runs, the toolbars still work, and so do the panels that the instructor opens with them.
inline bool WorksInLesson(const VARE_PANEL* panel)
{
    return IsStationPanel(panel) || FindLessonToolbar(panel);
}

// Some of them also work while the lesson locks the panels or plays on them.
inline bool WorksWhileLocked(const VARE_PANEL* panel)
{
    const LessonToolbar* toolbar = FindLessonToolbar(panel);
    return IsStationPanel(panel) || (toolbar && toolbar->worksWhileLocked);
}

// The toolbar's keys that lead through a lesson work even behind a modal panel.
inline bool LeadsThroughLesson(std::string_view hotspot)
{
    return lessonHooks.isRunning
        && IsOneOf(hotspot, { "TBFRPY", "TBPAUS", "TBREPT", "TBSKIP", "TBRPLY", "TBHELP", "TBEXIT" });
}

inline bool IsInstructorsPanel(const VARE_PANEL* panel)
{
    return IsStationPanel(panel) && !lessonHooks.HasShown(panel->name);
}

// Keys that ignore the second press of a double click: it would take the first one back, or lead a step
// further, such as to the next waypoint.
inline bool TakesOnePress(const VARE_PANEL* panel, std::string_view hotspot)
{
    const bool isTick = IsOneOf(hotspot,
        { "KEYBOARD", "TOOLTIP", "DefaultAirport", "SnapRestoreSimulation", "SPEED", "ALTITUDE", "TIME" });
    if (isTick)
        return IsStationPanel(panel); // elsewhere a key of that name may step
    return IsOneOf(hotspot,
        { "TBFLFZ", "TBTOFZ", "TBPOFZ", "TBALFZ", "TBFUFZ", "TBFZMENU", "TBACCL", "TBACCL3", "TBLAYO",
            "TBFRPY", "TBPAUS", "TBENGFAIL", "TBEXIT", "TBSTEN", "TBNWPT", "FlyPfdNavSource" });
}
