// The Calibration tab's own page: four keys that turn the tab to the procedures.
#pragma once

#include "kest/display/maintenance/pages/actionkey.h"
#include "kest/display/maintenance/pages/tabs.h"

// Opens the accelerometers' page once the inertial unit has reported a software that can be calibrated.
class PerformIruMxKey : public ActionKey {
public:
    PerformIruMxKey()
        : ActionKey({ '4', "Perform", "IRU Mx" })
    {
    }

    void Draw() override;
    void CheckCompatibility(); // once a cycle

private:
    void Press() override;

    enum { unasked, requested, checking, incompatible } check = unasked;
    int messageCycles = 0;
};

class CalibrationPage : public MaintenancePage {
public:
    void AddKeys() override;
    void SetPageEntry(PageEntry& entry) { tab = &entry; }
    void TurnTo(MaintenancePage& page) { tab->SetPage(page); }

private:
    void DrawContents() override;

    PageEntry* tab = nullptr;
};

extern CalibrationPage calibrationPage;
