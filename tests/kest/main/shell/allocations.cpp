// The whole cockpit with nothing to do, and what it takes from the heap.
#include "tests/allocations.h"

#include "kest/main/application.h"
#include "kest/main/core/crtx.h"
#include "tests/kest/main/shell/host.h"

// The last module of each frame.
struct Counter : CRtx {
    using CRtx::CRtx;
    bool Run(RtxMode, double) override
    {
        total = allocations;
        return true;
    }
    std::atomic<size_t> total = 0;
};

class Allocations : public Host {
protected:
    Allocations() { application.SetDirectory(folder.c_str()); }
    ~Allocations() { application.Close(); }

    Counter counter { "COUNTER@counter" };
};

TEST_F(Allocations, QuietFramesNeedNone)
{
    application.Start(window, SW_SHOW);
    Layer::Advance(5000);
    size_t atFirst = counter.total;
    EXPECT_GT(atFirst, 0u);
    Layer::Advance(1000);
    EXPECT_EQ(counter.total - atFirst, 0u);
}
