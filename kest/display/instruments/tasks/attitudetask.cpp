#include "kest/display/instruments/tasks/attitudetask.h"

#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

AttitudeTask attitudeTask;

static AttitudeReaders& in = attitudeReaders;

// The KFC's block is opened on every model: the maintenance pages may yet choose the one that reads it.
bool AttitudeTask::Init()
{
    if (!OpenAll(in.ahrs, in.hsi, in.vhf1, in.vhf2, in.flightDirector, in.kfc))
        return false;
    AdiWidget::PrepareContext();
    for (AdiWidget* widget : widgets)
        widget->Layout();
    Input();
    return true;
}

void AttitudeTask::Restart() { deltaOption = systemSetup.GetDeltaOption(); }

void AttitudeTask::Input()
{
    RefreshAll(in.ahrs, in.hsi, in.vhf1, in.vhf2, in.flightDirector);
    if (systemSetup.HasKfc())
        in.kfc.Refresh();
}

void AttitudeTask::Run()
{
    AdiWidget::PrepareContext();
    for (AdiWidget* widget : widgets)
        widget->Draw();
}
