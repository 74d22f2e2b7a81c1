#pragma once

#include "kest/display/instruments/annunciators/navmiscompare.h"
#include "kest/display/instruments/annunciators/sensormonitors.h"

#include <algorithm>

class CrosscheckMonitorSet {
public:
    bool OpenAll() { return std::ranges::all_of(monitors, &CrosscheckMonitor::Open); }
    void InputAll() { std::ranges::for_each(monitors, &CrosscheckMonitor::Input); }
    void UpdateAndDrawAll()
    {
        for (CrosscheckMonitor* monitor : monitors) {
            monitor->Update();
            monitor->Draw();
        }
    }

private:
    AttitudeCrosscheckMonitor attitudeCrosscheck;
    AttitudeMiscompareMonitor attitude;
    AirDataMiscompareMonitor airData;
    NavMiscompareMonitor navigation;
    AdahrsSourceMonitor source;
    AdahrsFailMonitor failure;
    AdahrsAlignMonitor alignment;
    CompanionLinkMonitor link;
    ChassisIdMonitor chassis;

    // The last four share a place, where the later one covers the earlier.
    CrosscheckMonitor* const monitors[9] = { &attitudeCrosscheck, &attitude, &airData, &navigation, &source,
        &failure, &alignment, &link, &chassis };
};
