// Saves and restores snapshots for all who ask: the instructor, the lesson, the layout editor and the host.
#pragma once

#include "kest/blocks/snap.h"
#include "kest/main/core/crtx.h"
#include <deque>
#include <string>

class CSNAP : public CRtx {
public:
    using CRtx::CRtx;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;

    SnapInterface published;

private:
    struct Request {
        bool restore;
        std::string file, folder;
        bool simulationOnly = false, deleteAfterwards = false;
        int hostSerial = 0;
    };

    void CarryOut(const Request& request);

    std::deque<Request> waiting; // one for each frame
    bool instructorRestore = false, instructorSave = false;
    bool lessonRestore = false, lessonSave = false;
    bool editorRestore = false, editorSave = false;
};
