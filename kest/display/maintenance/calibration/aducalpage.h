#pragma once

#include "kest/display/maintenance/calibration/aducalprocedure.h"
#include "kest/display/maintenance/calibration/steplist.h"
#include "kest/display/maintenance/pages/maintenancepage.h"

class AduAltitudeView : public Widget {
public:
    void Layout() override { grid = StepList::Grid(); }
    void Draw() override;

private:
    PageGrid grid;
};

class AduPitotView : public Widget {
public:
    void Layout() override { grid = StepList::Grid(); }
    void Draw() override;

private:
    PageGrid grid;
};

class AduCalPage : public MaintenancePage {
public:
    void AddKeys() override;

private:
    void DrawContents() override { aduCalProcedure.StepAndDraw(); }
};

extern AduAltitudeView aduAltitudeView;
extern AduPitotView aduPitotView;
extern AduCalPage aduCalPage;
