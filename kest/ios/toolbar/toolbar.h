// The toolbar's keys that need no page, and its tool tips. All updates run once a frame.
#pragma once

#include "kest/blocks/lpn.h"
#include "kest/ios/core/stationpart.h"

class Toolbar : StationPart<UsesPublished, UsesControls, UsesButtons, UsesCountdowns, UsesSwitches, UsesHost,
                    AsksDisplay, AsksPages, AsksRunways, AsksStation> {
public:
    using StationPart::StationPart;

    void RefreshToolbar(); // at the start
    void FreeToolbar();
    void HoldDisabledKeys() const; // behind the button pass, which may have released them

    void UpdateAcceleration();
    void UpdateWaypointKeys();
    void UpdateGroundResetKey();
    void UpdateLessonToolbar();
    void LaunchHelp();
    bool SaveFlightPlanDialog(); // true when a plan was saved

    void UpdateTooltips();
    void UpdateToolbarTooltips(Text panel);
    void SetToolbarTip(Text panel, Text hotspot, Text text);

    std::vector<LessonHotspot> lessonLocks; // asked for by a lesson, until the keys have them

private:
    void OpenHelpFile();
    void FollowHelpOpener();
    void SayWhereHelpIs() const;
    void FollowLesson();
    void LeaveLesson();
    void ApplyLessonLocks();

    HANDLE helpOpener = nullptr;
    bool hasLessonLocks = false;
    bool hasPanelTips = false;
    size_t tippedPanels = 0; // a digest of where they stood
};
