// Saves and restores snapshots for all who ask: the instructor, the lesson, the layout editor and the host.
#pragma once

#include "kest/blocks/snap.h"
#include "kest/main/core/crtx.h"
#include "kest/main/windows/vare/core/capture.h"

#include <deque>
#include <string>

class CSNAP : public CRtx {
public:
    using CRtx::CRtx;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;

    // At once, in place of a request. The done flag stands until the next frame's step.
    void Save(const char* file, const char* folder) { CarryOut({ false, file, folder }); }
    void Restore(const char* file, const char* folder) { CarryOut({ true, file, folder }); }

    SnapInterface published;

private:
    struct Request {
        bool restore; // else save
        std::string file, folder;
        bool simulationOnly = false;
        int hostSerial = 0;
        SnapshotAsker asker = SnapshotAsker::station;
    };

    // What a module asked for in the last frame, for only the rising edge of a request counts.
    struct Requester {
        SnapshotAsker asker = SnapshotAsker::station;
        bool restore = false, save = false;
    };

    void Take(Requester& requester, Requester now, const std::string& file, const std::string& folder,
        bool simulationOnly);
    bool RestoreWanted(const Request& request);
    void CarryOut(const Request& request);

    std::deque<Request> waiting; // one is carried out in each frame
    Requester instructor, lessonPlayer, layoutEditor;
    bool hasEditorsFlight = false; // no other flight was loaded since the layout editor opened
    VARELayoutTable panelsBeforeEditor;
};
