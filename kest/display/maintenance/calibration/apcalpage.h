// Autopilot calibration: sets the heading's and flight director's offsets while the heading bug is held.
#pragma once

#include "kest/display/maintenance/pages/actionkey.h"
#include "kest/display/maintenance/pages/maintenancepage.h"
#include "kest/display/maintenance/pages/pagetext.h"

class SyncHdgKey : public ActionKey {
public:
    SyncHdgKey()
        : ActionKey({ '4', "Sync", "HDG" })
    {
    }

private:
    void SetRect() override;
    void Press() override;
    void DrawLabel() override;

    bool outOfRange = false;
};

class ApCalPage : public MaintenancePage {
public:
    void Layout() override { grid = PageGrid::For(16, 2); }
    void AddKeys() override { AddKey(syncHdgKey); }

private:
    void DrawContents() override;

    PageGrid grid;
    SyncHdgKey syncHdgKey;
};

extern ApCalPage apCalPage;
