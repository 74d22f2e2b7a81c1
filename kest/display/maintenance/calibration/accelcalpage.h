#pragma once

#include "kest/display/maintenance/calibration/accelcalcontroller.h"
#include "kest/display/maintenance/pages/maintenancepage.h"
#include "kest/display/maintenance/pages/pagetext.h"

class AccelCalPage : public MaintenancePage {
public:
    void Layout() override;
    void AddKeys() override;

private:
    void DrawContents() override;
    void DrawInstructions();
    void DrawCountdown();
    void DrawStatus();

    PageGrid grid;
};

extern AccelCalPage accelCalPage;
