// What the snapshot module publishes. Modules before it see a flag one frame later than those behind it, and
// each sees it once.
#pragma once

#include <string>

// A host asks as the instructor does. The station asks by itself for a ground reset and the like, the layout
// editor for what it found.
enum class SnapshotAsker { instructor, station, lesson, layoutEditor };

struct SnapInterface {
    bool restoreDone = false, saveDone = false;
    bool restoreSimulationOnly = false; // the panels stay as they are
    SnapshotAsker restoredFor = SnapshotAsker::station; // the last time
    std::string restoredFile; // then, with its folder
    bool restoreFailed = false; // then, and all is as it was
    int hostSerial = 0; // the host's request that was carried out last, and how it went
    bool hostSucceeded = false;
};
