// The pages that say what the display is and what it is installed with.
#pragma once

#include "kest/display/maintenance/pages/maintenancepage.h"
#include "kest/display/maintenance/pages/pagetext.h"

class SystemPage : public MaintenancePage {
public:
    void Layout() override;
    void AddKeys() override;

private:
    void DrawContents() override;

    PageGrid grid;
};

class AvionicsPage : public MaintenancePage {
public:
    void AddKeys() override;

private:
    void DrawContents() override;
};

class DisplayUnitsPage : public MaintenancePage {
public:
    void AddKeys() override;

private:
    void DrawContents() override;
};

class SystemInfoPage : public MaintenancePage {
    void DrawContents() override;
};
