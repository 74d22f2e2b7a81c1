#include "kest/display/instruments/tasks/airspeedtask.h"

#include "kest/display/instruments/models/vspeedtable.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

AirspeedTask airspeedTask;

static AirspeedReaders& in = airspeedReaders;

bool AirspeedTask::Init()
{
    if (!systemSetup.Load() || !OpenAll(in.adc, in.gps1, in.gps2, in.engine, in.rightEngine))
        return false;
    PrepareAirspeedContext();
    vector.Layout();
    tape.Layout();
    pointer.Layout();
    return true;
}

void AirspeedTask::Restart()
{
    VSpeedTable::Fill();
    if (systemSetup.GetTapeScale() == optionOn)
        SetAirspeedScale(88, 20, 4); // kt in view, kt between labels, divisions
    else
        SetAirspeedScale(44, 10, 5);
}

void AirspeedTask::Input() { RefreshAll(in.adc, in.gps1, in.gps2, in.engine, in.rightEngine); }

void AirspeedTask::Run()
{
    PrepareAirspeedContext();
    vector.Draw();
    tape.Draw();
    pointer.Draw();
}
