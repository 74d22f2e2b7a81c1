#include "kest/models/sensors/csnvpitot.h"

#include "kest/blocks/senv.h"
#include "kest/main/core/shareddata.h"

void CSNVPITOT::PreRun()
{
    staticPressure = SharedData.GSENV->staticPressure;
    dynamicPressure = SharedData.GSENV->dynamicPressure;
}

bool CSNVPITOT::Run(RtxMode mode, double)
{
    if (mode == RtxMode::Initialise)
        published = {};
    if (mode == RtxMode::Step) {
        double rise = dynamicPressure > 1 ? dynamicPressure : 0;
        published.staticPressure1 = staticPressure;
        published.totalPressure1 = published.totalPressure2 = staticPressure + rise;
    }
    return true;
}

void CSNVPITOT::Snap(SnapFields& fields)
{
    fields(published.staticPressure3, published.spare, published.staticPressure2, published.totalPressure2,
        published.staticPressure1, published.totalPressure1);
    fields.Unused(15 * sizeof(double));
}
