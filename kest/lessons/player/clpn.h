// The lesson module. Outside a lesson it answers the instructor's wish to leave.
#pragma once

#include "kest/blocks/lpn.h"
#include "kest/main/core/csnapmodule.h"

class CLPN : public CSnapModule {
public:
    using CSnapModule::CSnapModule;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;

    LessonInterface published;

private:
    struct {
        bool exitRequest = false, exitPrompt = false;
    } in;
};
