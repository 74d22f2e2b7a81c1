// Outside programs: application.cfg lists those that are ended at start and at shutdown, and started between.
#pragma once

#include <vector>

#include "kest/main/core/coptions.h"
#include "launcher/binders/library.h"

struct ExternalApplication {
    std::string name; // from the current folder
    std::string processName; // as it is known when it runs
    std::string arguments;
    bool launches;
    int killResult = 0; // not 0: ended, nothing more to do
};

class CReaperLibrary : public CLibrary {
public:
    void ReadApplications(const COptions& options);
    void Stop() override { KillAll(); } // on every call: a program may be slow to end

    IMPORTED(DisplayRunningProcesses, void());

    std::vector<ExternalApplication> applications;

protected:
    int OnStart(HWND, int) override
    {
        KillAll();
        LaunchAll();
        return 1;
    }

private:
    void KillAll();
    void LaunchAll();

    IMPORTED(Reaper, int(const char* processName));
};
