// The aircraft with its sensors, in a climbing turn.
#include "tools/bench/bench.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/main/core/shareddata.h"
#include "kest/models/aero/csaero.h"
#include "kest/models/aero/csenv.h"
#include "kest/models/aero/cslfi.h"
#include "kest/models/sensors/csnvadc.h"
#include "kest/models/sensors/csnvahrs.h"
#include "kest/models/sensors/csnvpitot.h"
#include "kest/models/sensors/csnvvhf.h"

static Bench::Area models("Aircraft models and sensors", [] {
    CRtx executive;
    CSLFI tables("CSLFI@bench");
    CSAERO aircraft("CSAERO@bench");
    CSENV environment("CSENV@bench");
    CSNVPITOT pitot("CSNVPITOT@bench");
    CSNVADC airData("CSNVADC@bench");
    CSNVAHRS attitude("CSNVAHRS@bench");
    CSNVVHF receiver("CSNVVHF@bench");
    IOSInterface instructor;
    ControlHeadBlock pilot;
    SharedDataTable before = SharedData;
    SharedData.GIOS = &instructor;
    SharedData.GSHWCONTROL = &pilot;
    SharedData.GSAERO = &aircraft.published;
    SharedData.GSENV = &environment.published;
    SharedData.GSNVPITOT = &pitot.published;
    SharedData.GSNVADC = &airData.published;

    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    instructor.reposition = true;
    instructor.repositionAltitude = 7000;
    instructor.repositionSpeed = 200;
    CRtx::Execute(RtxMode::Step, 0.1, false);
    instructor.reposition = false;
    pilot.turnRateCommand = 1;
    pilot.verticalSpeedCommand = 100;
    pilot.fuelFlowCommand = 2000;
    Bench::Measure("1,000 frames", [] {
        for (int i = 0; i < 1000; i++)
            CRtx::Execute(RtxMode::Step, 0.1, false);
    });
    CRtx::Execute(RtxMode::Shutdown, 0.1, false);
    SharedData = before;
});
