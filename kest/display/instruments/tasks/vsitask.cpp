#include "kest/display/instruments/tasks/vsitask.h"

#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

VsiTask vsiTask;

static VerticalReaders& in = vsiReaders;

bool VsiTask::Init()
{
    if (!OpenAll(in.adc, in.flightDirector, in.companion, server))
        return false;
    VsiSetup();
    scale.Layout();
    pointer.Layout();
    readout.Layout();
    vsiBug.Layout();
    return true;
}

void VsiTask::Restart()
{
    if (systemSetup.GetTapeScale() == optionOn)
        SetVsiRange(3000, 2000); // ft/min at the end of the scale, and at its knee
    else
        SetVsiRange(2000, 1000);
    scale.Layout();
    showBug = systemSetup.HasVsiBug();
}

void VsiTask::Input()
{
    RefreshAll(in.adc, in.flightDirector, in.companion);
    try {
        verticalSpeed = in.VerticalSpeed();
        valid = true;
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in VsiTask::Input");
        valid = false;
    }
}

void VsiTask::Run()
{
    FollowCompanion();
    VsiSetup();
    scale.Draw();
    pointer.Draw();
    if (showBug)
        vsiBug.Draw();
    readout.Draw();
}

void VsiTask::FollowCompanion()
{
    const HsiStateData& theirs = in.companion.record;
    if (theirs.vsiBugSequence == server.GetBuffer().companion.vsiBugSequence)
        return;
    vsiBug.SetTo(theirs.vsiBug);
    server.EchoVsiBugMessage(theirs.vsiBugSequence);
}

VsiDataServer::VsiDataServer(const char* name, float bug)
    : TypedServer(name)
{
    record.vsiBug = bug;
}

void VsiDataServer::SetBuffer()
{
    record.sequence++;
    record.vsiBug = vsiBug.GetValue();
    record.status = StatusValid;
}
