// Modules that run frame by frame, between blocks of the test's own.
#pragma once

#include "kest/main/core/crtx.h"
#include "kest/main/core/shareddata.h"

#include <gtest/gtest.h>

class ModuleTest : public testing::Test {
protected:
    ~ModuleTest() override { SharedData = before; }

    static void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
            CRtx::Execute(RtxMode::Step, 0.1, false);
    }

private:
    const SharedDataTable before = SharedData;
    CRtx executive; // with which modules register
};
