#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/blocks/adahrs.h"
#include "kest/display/blocks/companion.h"
#include "tests/kest/display/gallery/instruments.h"

inline const Aircraft withTwoDisplays { "Piper PA46", Model::meridian };

// The pilot's display, in touch with the copilot's; both sensor units are well.
struct TwoDisplays {
    explicit TwoDisplays(Instruments& pfd)
        : units(pfd.Block<AdahrsData>("PFD_ADAHRS_DATA"))
        , companion(pfd.Block<HsiStateData>("PFD_COMPANIONPFD_DATA"))
    {
        DatabusDriver::Instance().SetChassisId(0);
        units.ownAttitude = units.otherAttitude = pfd.ahrs;
        units.ownAirData = units.otherAirData = pfd.adc;
        companion.linkLost = false;
        pfd.Run(101); // the warning of the lost link has gone
    }

    AdahrsData& units;
    HsiStateData& companion;
};
