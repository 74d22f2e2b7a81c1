#include "kest/display/instruments/tasks/altitudetask.h"

#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/barosetting.h"
#include "kest/display/instruments/models/minimums.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

AltitudeTask altitudeTask;

static VerticalReaders& in = altitudeReaders;

bool AltitudeTask::Init()
{
    if (!OpenAll(in.adc, in.flightDirector, server) || !systemSetup.Load() || !in.companion.Open())
        return false;
    AltimeterTapeSetup();
    vector.Layout();
    tape.Layout();
    pointer.Layout();
    baroSetting.Layout();
    altimeterBug.Layout();
    return true;
}

void AltitudeTask::Restart()
{
    baroSetting.SetUnits(systemSetup.GetBaroUnit());
    if (systemSetup.GetTapeScale() == optionOn)
        SetAltimeterRange(1200, 500, 5); // ft in view, ft between labels, divisions
    else
        SetAltimeterRange(440, 100, 5);
}

void AltitudeTask::Input() { RefreshAll(in.adc, in.flightDirector, in.companion); }

void AltitudeTask::Run()
{
    FollowCompanion();
    AltimeterTapeSetup();
    vector.Draw();
    tape.Draw();
    pointer.Draw();
    baroSetting.Draw();
    altimeterBug.Draw();
}

// A message is new when its number isn't the one that our own block echoes.
void AltitudeTask::FollowCompanion()
{
    const HsiStateData &theirs = in.companion.record, &echoed = server.GetBuffer().companion;
    if (theirs.altitudeBugSequence != echoed.altitudeBugSequence) {
        altimeterBug.SetValue(theirs.altitudeBug);
        server.EchoAltBugMessage(theirs.altitudeBugSequence);
    }
    if (theirs.minimumsSequence != echoed.minimumsSequence) {
        minimums.SetValue(theirs.minimums);
        server.EchoMinimumsMessage(theirs.minimumsSequence);
    }
    if (theirs.baroSettingSequence != echoed.baroSettingSequence) {
        if (theirs.baroSettingStatus == StatusValid)
            baroSetting.SetInches(theirs.baroSetting);
        server.EchoBaroMessage(theirs.baroSettingSequence);
    }
}

AltimeterDataServer::AltimeterDataServer(const char* name, double baroSetting, uint8_t status)
    : TypedServer(name)
{
    record.baroSetting = baroSetting;
    record.baroSettingStatus = record.altitudeBugStatus = record.altitudeBugModeStatus = status;
}

void AltimeterDataServer::SetBuffer()
{
    record.sequence = updates++;
    record.altitudeBug = altimeterBug.GetValue();
    record.altitudeBugMode = altimeterBug.GetVerticalState();
    record.baroSetting = baroSetting.GetInches();
    record.minimums = minimums.GetValue();
    record.baroSettingStatus = record.altitudeBugStatus = record.altitudeBugModeStatus = StatusValid;

    // Published for five seconds from the alert's rise, however long it lasts.
    bool alerting = minimums.IsAlerting();
    if (alerting && !wasAlerting)
        alertUpdatesLeft = 100; // at 20 a second
    wasAlerting = alerting;
    record.minimumsAlert = alertUpdatesLeft > 0;
    if (alertUpdatesLeft > 0)
        alertUpdatesLeft--;
}
