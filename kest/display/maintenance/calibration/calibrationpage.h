// The first page of the Calibration tab. Each of its four keys puts a procedure's page in its place.
#pragma once

#include "kest/display/maintenance/pages/actionkey.h"
#include "kest/display/maintenance/pages/tabs.h"

// Asks for the inertial unit's version, and opens the accelerometers' page if its software allows it.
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
