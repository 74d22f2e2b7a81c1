#include "kest/display/instruments/tasks/annunciatortask.h"

#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

AnnunciatorTask annunciatorTask;

static AnnunciatorReaders& in = annunciatorReaders;

bool AnnunciatorTask::Init()
{
    active = {};
    if (!OpenAll(
            in.flightDirector, in.hsi, in.kfc, in.vhf1, in.vhf2, in.gps1, in.radioAltimeter, in.altimeter))
        return false;
    Restart();
    return true;
}

void AnnunciatorTask::Restart()
{
    if (systemSetup.HasKfc())
        active = textCells;
    else
        active = lampCells;
    for (AnnunciatorCell* cell : active) {
        cell->ResetContext();
        cell->Layout();
    }
}

void AnnunciatorTask::Input()
{
    RefreshAll(in.flightDirector, in.kfc, in.hsi, in.vhf1, in.vhf2, in.gps1, in.radioAltimeter, in.altimeter);
}

void AnnunciatorTask::Run()
{
    for (AnnunciatorCell* cell : active) {
        cell->ResetContext();
        cell->Draw();
    }
}
