#include "kest/display/maintenance/pages/maintenancepage.h"

#include "kest/display/maintenance/pages/backkey.h"
#include "kest/display/maintenance/pages/pagetext.h"
#include "kest/display/maintenance/setuptask.h"

void MaintenancePage::Draw()
{
    keys.DrawAll();
    DrawTitle();
    DrawContents();
}

void MaintenancePage::AddKeys() { AddKey(backKey); }

void MaintenancePage::AddKey(SoftKey& key)
{
    key.Layout();
    keys.Add(key);
}

void MaintenancePage::DrawTitle() { PageText::OnScreen(16).Centre(400, 568, title); }

void MaintenancePage::Enter() { setupTask.DrainReceivePort(); }
