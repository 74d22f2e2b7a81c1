#pragma once

#include "kest/display/blocks/vhfnav.h"
#include "tests/kest/display/gallery/instruments.h"

// The first VHF receiver on an ILS, as the navigation display reports it to the attitude indicator.
struct Approach {
    Approach(Instruments& pfd, double localizer, double glideslope)
        : hsi(pfd.Block<HsiData>("PFD_HSI_DATA"))
        , receiver(pfd.Block<VHFNavData>("PFD_VHF1NavData"))
    {
        receiver.frequency = 110.5;
        receiver.frequencyStatus = StatusValid;
        hsi.cdiSource = SourceVhf1;
        hsi.lateralKind = hsi.verticalKind = DevIls;
        hsi.lateralDeviation = localizer;
        hsi.verticalDeviation = glideslope;
        hsi.lateralKindStatus = hsi.verticalKindStatus = hsi.backCourseStatus = StatusValid;
        SetSignals(StatusValid);
        pfd.Run(2);
    }

    void SetSignals(uint8_t status) { hsi.lateralDeviationStatus = hsi.verticalDeviationStatus = status; }

    HsiData& hsi;
    VHFNavData& receiver;
};
