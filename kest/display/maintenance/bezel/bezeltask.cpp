#include "kest/display/maintenance/bezel/bezeltask.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "kest/display/common/telegram.h"
#include "kest/display/devices/adahrs/sensorcommander.h"
#include "kest/display/host/application.h"
#include "kest/display/host/hooks.h"
#include "kest/display/instruments/keys/bugkeys.h"
#include "kest/display/instruments/keys/entrybox.h"
#include "kest/display/instruments/keys/fasterect.h"
#include "kest/display/instruments/keys/selectorkeys.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/barosetting.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/instruments/models/minimums.h"
#include "kest/display/instruments/models/vsibug.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/systemsetup.h"

#include <cstring>

BezelTask bezelTask;

static GPSPositionClient gps1 { "PFD_GPS1PositionData" }, gps2 { "PFD_GPS2PositionData" };
static CompanionPfdClient companion;

static SoftKey* const everyKey[] = { &navKey, &bearingKey, &auxKey, &viewKey, &mapKey, &hdgBugKey, &altBugKey,
    &vsiBugKey, &baroSetKey, &fastErectKey };

static void GiveRightKnobToHeading()
{
    hdgBugKey.Activate();
    altBugKey.Deactivate();
    vsiBugKey.Deactivate();
    baroSetKey.Deactivate();
}

static void DeactivateSelectorKeys()
{
    viewKey.Deactivate();
    mapKey.Deactivate();
    bearingKey.Deactivate();
    auxKey.Deactivate();
}

static PilotSettings PresentSettings()
{
    return { .baroSetting = baroSetting.GetInches(),
        .altitudeBug = int32_t(altimeterBug.GetValue()),
        .headingBug = headingBugModel.Get(),
        .vsiBug = float(vsiBug.GetValue()),
        .minimums = minimums.GetValue(),
        .viewMode = hsiViewMode.GetMode(),
        .mapRangeIndex = hsiViewMode.GetRangeIndex() };
}

bool BezelTask::Init()
{
    bool opened = OpenAll(shell, gps1, gps2, companion, flashManager)
        && flashRequest.Open(bezelFlashRequestBlock) && published.Open(pilotSettingsBlock);
    bool hasPort = DatabusDriver::Instance().AllocateTransmitPort(port);
    BuildKeyList();
    if (!opened || !hasPort)
        return false;

    SoftKey::ResetContext();
    for (SoftKey* key : everyKey) // the maintenance pages may yet bring any of them into the list
        key->Layout();
    bugEntryBox.Layout();
    navMapEntryBox.Layout();
    RestoreSettings();
    Output();
    return true;
}

void BezelTask::RestoreSettings()
{
    if (PlatformLoadPilotSettings(stored)) {
        altimeterBug.SetValue(stored.altitudeBug);
        baroSetting.SetInches(stored.baroSetting);
        headingBugModel.SetHeading(stored.headingBug);
        minimums.SetValue(stored.minimums);
        hsiViewMode.SetMode(stored.viewMode);
        hsiViewMode.SetRangeIndex(stored.mapRangeIndex);
    } else {
        stored = PresentSettings();
    }
    stored.vsiBug = 0;
    published.record.settings = stored;
}

void BezelTask::Restart()
{
    entryKeysHeld = {};
    keyTimeout = courseTimeout = viewTimeout = maintenanceCountdown = 0;
    navKey.Activate();
    DeactivateSelectorKeys();
    GiveRightKnobToHeading();
    shell.Refresh();
    maintenanceRequested = false;
    flashRequest.record.holdRequest = 0;
    BuildKeyList();
}

void BezelTask::BuildKeyList()
{
    keys.Clear();
    keys.Add(navKey);
    if (systemSetup.GetNav1Unit() == optionOn) {
        keys.Add(bearingKey);
        keys.Add(auxKey);
    }
    if (systemSetup.GetMake() == Make::cirrusSrv)
        keys.Add(viewKey);
    else
        keys.Add(mapKey);
    keys.Add(hdgBugKey);
    keys.Add(altBugKey);
    if (VsiBugKey::IsFitted())
        keys.Add(vsiBugKey);
    keys.Add(baroSetKey);
}

KnobUse BezelTask::GetKnobUse() const
{
    KnobUse use { .altitudeStep = altimeterBug.GetStepIndex() };
    for (const SoftKey* key : keys.Keys()) {
        if (key->IsActive())
            (BezelCode::IsLeftKey(key->GetBezelCode()) ? use.left : use.right) = key->GetBezelCode();
    }
    return use;
}

void BezelTask::GiveKnobs(const KnobUse& use)
{
    for (SoftKey* key : keys.Keys()) {
        const int code = key->GetBezelCode();
        code == use.left || code == use.right ? key->Activate() : key->Deactivate();
    }
    viewTimeout = use.left == navKey.GetBezelCode() ? 0 : Cycles(10000);
    keyTimeout = use.right == hdgBugKey.GetBezelCode() ? 0 : Cycles(10000);
    altimeterBug.SetStepIndex(use.altitudeStep);
}

void BezelTask::Input()
{
    DatabusDriver::Instance().ReleaseTransmitPort(port);
    shell.Read();
    shell.UpdateStale();
    RefreshAll(gps1, gps2, companion, flashManager);
}

void BezelTask::Output()
{
    DatabusDriver::Instance().LatchTransmitPort(port);
    flashRequest.Write();
    published.Write();
}

// The copilot's unit gives up the keys of the shared references while the pilot's unit says so.
static void FollowCompanionControl()
{
    if (!DatabusDriver::Instance().IsCopilotChassis())
        return;
    SoftKey* const shared[] = { &navKey, &hdgBugKey, &altBugKey, &vsiBugKey, &baroSetKey };
    for (SoftKey* key : shared)
        key->SetVisible(companion.record.otherDisplayDiscrete == 0);
}

void BezelTask::Run()
{
    FollowCompanionControl();
    if (setupTask.TakeCallBack())
        StayInFlight();
    ProcessShellInputs();
    DrawKeys();
    CountDown();
    published.record.settings = PresentSettings();
    if (maintenanceRequested)
        EnterMaintenance();
    else if (GetCycle() % std::max(Cycles(1000), 1) == 0)
        StoreSettings();
    flashRequest.record.sequence++;
}

void BezelTask::ProcessShellInputs()
{
    try {
        for (ShellInput input; shell.PopInput(input);) {
            if (!IsFastErectPending())
                keys.Dispatch(input.code, input.pressed, input.steps);
            fastErectKey.OnKey(input.code, input.pressed, input.steps);
            WatchEntryPair(input);
            if (BezelCode::IsLeftTurn(input.code) || BezelCode::IsRightTurn(input.code))
                knobSpeed = std::min(knobSpeed + 8 * std::abs(input.steps), 36);
        }
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in BezelTask::ProcessShellInputs");
    }
}

// Any input but the one that completes the pair ends the countdown.
void BezelTask::WatchEntryPair(const ShellInput& input)
{
    if (input.code == BezelCode::entryPair[0])
        entryKeysHeld[0] = input.pressed;
    else if (input.code == BezelCode::entryPair[1])
        entryKeysHeld[1] = input.pressed;
    else
        entryKeysHeld = {};
    bool begins = entryKeysHeld[0] && entryKeysHeld[1] && maintenanceCountdown == 0;
    maintenanceCountdown = begins ? Cycles(5000) : 0;
}

void BezelTask::DrawKeys()
{
    SoftKey::ResetContext();
    EntryBox::ResetContext();
    if (IsFastErectPending()) {
        fastErectKey.Draw();
        return;
    }
    keys.DrawAll();
    bugEntryBox.Draw();
    navMapEntryBox.Draw();
}

static bool RunsOut(int& cycles) { return cycles > 0 && --cycles == 0; }

void BezelTask::CountDown()
{
    knobSpeed = std::max(knobSpeed / 2, 1);
    if (RunsOut(keyTimeout))
        GiveRightKnobToHeading();
    RunsOut(courseTimeout);
    if (RunsOut(viewTimeout))
        DeactivateSelectorKeys();
    if (navKey.IsVisible() && viewTimeout == 0)
        navKey.Activate();
    else
        navKey.Deactivate();
    if (RunsOut(maintenanceCountdown)) {
        entryKeysHeld = {};
        maintenanceRequested = true;
    }
}

// The schedule may change only while nobody writes to the flash.
void BezelTask::EnterMaintenance()
{
    flashRequest.record.writeRequest = 0;
    if (!flashManager.IsOwner(FlashNobody))
        return;
    flashRequest.record.holdRequest = 1;
    if (!flashManager.IsHeld())
        return;
    maintenanceRequested = false;
    if (!SelectMaintenanceSchedule())
        flashRequest.record.holdRequest = 0;
}

// The maintenance pages may be on their way: the schedule changes only at a full second.
void BezelTask::StayInFlight()
{
    maintenanceRequested = false;
    flashRequest.record.holdRequest = 0;
    PfdApplication::Instance().SelectSchedule(NormalSchedule);
    if (!systemSetup.AreLent())
        return;
    systemSetup.Load();
    RmaExecutive::Instance().RestartTasks();
}

void BezelTask::StoreSettings()
{
    const PilotSettings& present = published.record.settings;
    if (present != stored)
        flashRequest.record.writeRequest = 1;
    if (flashManager.IsOwner(FlashBezel) && PlatformStorePilotSettings(present)) {
        stored = present;
        flashRequest.record.writeRequest = 0;
    }
}

// The sensor unit expects eight bytes of zeros behind a header that does not count them.
void BezelTask::SendFastErect()
{
    TelegramHeader header { .unitClass = AttitudeProcessor,
        .variant = displayUnit,
        .id = fastErectCommand,
        .length = sizeof header,
        .payloadChecksum = 0xFFFF };
    header.check = header.ComputeChecksum();
    DatabusMessage message { .code = SensorCommand::telegram,
        .length = 16,
        .kind = DatabusMessage::Loopback,
        .destination = DatabusDriver::GetPrimarySideStatus() };
    memcpy(message.data, &header, sizeof header);
    DatabusDriver::Instance().WriteMessage(port, message);
}

static bool IsOnTheGround()
{
    for (const GPSPositionClient* gps : { &gps1, &gps2 }) {
        try {
            return gps->GetGroundSpeed() < 5;
        } catch (Bel::Client::Exception&) {
            continue;
        }
    }
    return true;
}

bool SelectMaintenanceSchedule()
{
    if (!IsOnTheGround())
        return false;
    PfdApplication::Instance().SelectSchedule(MaintenanceSchedule);
    return true;
}
