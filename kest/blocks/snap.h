// What the snapshot module publishes. Modules that run before it see a flag one frame later than those after
// it; each sees it once.
#pragma once

#include <string>

// Who asked for a snapshot. A host counts as the instructor; the instructor station asks on its own for
// ground resets and the like, the layout editor for the flight that it found.
enum class SnapshotAsker { instructor, station, lesson, layoutEditor };

struct SnapInterface {
    bool restoreDone = false, saveDone = false;
    bool restoreSimulationOnly = false; // the panels stay as they are
    SnapshotAsker restoredFor = SnapshotAsker::station; // who asked for the last restore
    std::string restoredFile; // by the last restore, with its folder
    bool restoreFailed = false; // the last restore failed, and changed nothing
    // The last restore has brought no other flight.
    bool IsSameFlight() const { return restoreFailed || restoredFor == SnapshotAsker::layoutEditor; }
    int hostSerial = 0; // the host's request that was carried out last, and its result
    bool hostSucceeded = false;
};
