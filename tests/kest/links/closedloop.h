// The aircraft, its sensors, the control head and the real flight display, on the stopped clock. Only the
// panels and the instructor are missing.
#pragma once

#include "kest/blocks/ios.h"
#include "kest/components/tables/lfitable.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/vsibug.h"
#include "kest/links/control/controlhead.h"
#include "kest/links/pfd/cshwpfd.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/models/aero/csaero.h"
#include "kest/models/aero/csenv.h"
#include "kest/models/aero/cslfi.h"
#include "kest/models/sensors/csnvadc.h"
#include "kest/models/sensors/csnvahrs.h"
#include "kest/models/sensors/csnvpitot.h"
#include "tests/temporaryfolder.h"

#include <functional>
#include <layertest.h>

struct ClosedLoop {
    // In level flight at 3000 ft, aligned.
    ClosedLoop()
    {
        Layer::StopClock();
        CopyFileA(PROGRAM_FOLDER "/../made/data/display/PfdSystemSetup.bin",
            (folder + "/PfdSystemSetup.bin").c_str(), TRUE);
        OptionsDat.LoadPath(PROGRAM_FOLDER "/data/options.dat");
        OptionsDat.Set("KRD7300", "DATA_PATH", folder.c_str());
        OptionsDat.Set("KRD7300", "GRAPHICS_PATH", PROGRAM_FOLDER "/data/display");
        SetCurrentDirectoryA(PROGRAM_FOLDER);
        LFIsetSearchPath("data/aircraft");

        SharedData.GRTX = &CRtx::initRunning;
        SharedData.GIOS = &instructor;
        SharedData.GSAERO = &aircraft.published;
        SharedData.GSENV = &environment.published;
        SharedData.GSNVPITOT = &pitot.published;
        SharedData.GSNVADC = &airData.published;
        SharedData.GSNVAHRS = &attitude.published;
        SharedData.GSHWCONTROL = &head.published;
        SharedData.GSHWPFD = &link.published;
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
        instructor.reposition = true;
        instructor.repositionAltitude = 3000;
        instructor.repositionSpeed = 100;
        Fly(0.1);
        instructor.reposition = false;
        Fly(8);
    }

    ~ClosedLoop()
    {
        CRtx::Execute(RtxMode::Shutdown, 0.1, false);
        LFIfreeSearchPath();
        OptionsDat = optionsBefore;
        SharedData = blocksBefore;
    }

    // The seconds until it is so, to a hundredth; the limit when it never is.
    double FlyUntil(const std::function<bool()>& isSo, double limit)
    {
        int hundredths = 0;
        for (; hundredths < limit * 100 && !isSo(); hundredths++) {
            Layer::Advance(10);
            if (++sinceFrame % 10 == 0)
                CRtx::Execute(RtxMode::Step, 0.1, false);
        }
        return hundredths / 100.0;
    }

    void Fly(double seconds)
    {
        FlyUntil([] { return false; }, seconds);
    }

    // Moves the frames against the display's and the link's timers.
    static void ShiftFrames(int milliseconds) { Layer::Advance(milliseconds); }

    // Climbs a little; the seconds from the capture pulse's arrival to that of the cleared rate.
    double CaptureHigher()
    {
        const PfdLinkBlock& block = link.published;
        altimeterBug.SetValue(int(environment.published.altitude) / 10 * 10 + 50);
        vsiBug.SetTo(300);
        FlyUntil([&] { return !block.autopilotDiscretes[noAltitudeCapture]; }, 60);
        return FlyUntil([&] { return block.verticalSpeedReference == 0; }, 10);
    }

    const SharedDataTable blocksBefore = SharedData;
    const COptionFile optionsBefore = OptionsDat;
    TemporaryFolder folder;
    int sinceFrame = 0;

    IOSInterface instructor;
    CIO_CONTROL controls;
    CIO_PFD bezel;
    CRtx executive;
    CSLFI tables { "CSLFI@loop" };
    CSAERO aircraft { "CSAERO@loop" };
    CSENV environment { "CSENV@loop" };
    CSNVPITOT pitot { "CSNVPITOT@loop" };
    CSNVADC airData { "CSNVADC@loop" };
    CSNVAHRS attitude { "CSNVAHRS@loop" };
    CSHWCONTROL head { "CSHWCONTROL@loop", controls };
    CSHWPFD link { "CSHWPFD@loop", bezel };
};
