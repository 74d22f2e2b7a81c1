#include "kest/display/maintenance/setuptask.h"

#include "kest/display/devices/navigation/hsiserver.h"
#include "kest/display/draw/layout.h"
#include "kest/display/maintenance/calibration/accelcalpage.h"
#include "kest/display/maintenance/calibration/aducalpage.h"
#include "kest/display/maintenance/calibration/aducalprocedure.h"
#include "kest/display/maintenance/calibration/apcalpage.h"
#include "kest/display/maintenance/calibration/calibrationpage.h"
#include "kest/display/maintenance/calibration/magcalpage.h"
#include "kest/display/maintenance/pages/acmodelkey.h"
#include "kest/display/maintenance/pages/backkey.h"
#include "kest/display/maintenance/pages/eventlogpage.h"
#include "kest/display/maintenance/pages/installationpages.h"
#include "kest/display/maintenance/pages/statuspages.h"
#include "kest/display/maintenance/setupports.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/main/core/lastpress.h"

#include <algorithm>
#include <utility>

SetupTask setupTask;

static AvionicsPage avionicsPage;
static SystemPage systemPage;
static DisplayUnitsPage displayPage;
static SystemInfoPage systemInfoPage;
static HxbStatusPage hxbStatusPage;
static BnrwStatusPage bnrwStatusPage;
static DlntStatusPage dlntStatusPage;
static AduStatusPage aduStatusPage;
static MpuStatusPage mpuStatusPage;

static MaintenancePage* const informationPages[]
    = { &systemInfoPage, &hxbStatusPage, &bnrwStatusPage, &dlntStatusPage, &aduStatusPage, &mpuStatusPage };

bool SetupTask::Init()
{
    if (!std::exchange(hasPages, true)) { // the pages outlive a display that is stopped
        BuildPages();
        BuildTabs();
    }
    bool opened = shellClient.Open() && std::ranges::all_of(clients, &BlockClient::Open)
        && flashRequest.Open(setupFlashRequestBlock);
    OpenPorts();
    acModelKey.RememberModel();
    return opened && accelCalController.Init();
}

void SetupTask::BuildPages()
{
    MaintenancePage* const others[] = { &calibrationPage, &magCalPage, &avionicsPage, &apCalPage, &systemPage,
        &displayPage, &aduCalPage, &eventLogPage, &accelCalPage };
    for (MaintenancePage* page : others)
        page->AddKeys();
    for (MaintenancePage* page : informationPages)
        page->AddKeys();
}

void SetupTask::BuildTabs()
{
    const struct {
        PageEntry& tab;
        const char* name;
        MaintenancePage& page;
    } tabs[] = {
        { systemTab, "System", systemPage },
        { avionicsTab, "Avionics", avionicsPage },
        { displayTab, "Display", displayPage },
        { calibrationTab, "Calibration", calibrationPage },
        { loggingTab, "Logging", eventLogPage },
        { systemInfoTab, "SystemInfo", systemInfoPage },
    };
    pageList.ResetContext();
    for (const auto& [tab, name, page] : tabs) {
        tab.SetName(name);
        tab.Bind(page);
        pageList.Add(tab);
    }
    pageList.Reset();
    calibrationPage.SetPageEntry(calibrationTab);

    pageSelector.SetPageEntry(systemInfoTab);
    for (MaintenancePage* page : informationPages)
        pageSelector.AddPage(*page);
    pageSelector.SetBezelPosition('4');
}

void SetupTask::OpenPorts()
{
    setupPorts.Open();
    systemSetup.contacts.sendVersionRequest
        = [](uint8_t& sequence, uint8_t part) { setupPorts.SendVersionRequest(sequence, part); };
    systemSetup.contacts.setupPeriod = [] { return int(setupTask.GetPeriod()); };
}

void SetupTask::DrainReceivePort() { setupPorts.Discard(); }

void SetupTask::Restart()
{
    if (systemSetup.AreLent() && MayKeep()) // a person opens the pages: his own options return
        systemSetup.Load();
    SetDisplayGeometry(600, 0, 0, 800);
    Widget* const sizedByLayoutUnit[]
        = { &magCalPage, &accelCalPage, &aduAltitudeView, &aduPitotView, &systemPage, &apCalPage };
    for (Widget* widget : sizedByLayoutUnit)
        widget->Layout();
    requestedSchedule = MaintenanceSchedule;
    flashRequest.record.holdRequest = 0;
    highlightCountdown = 0;
    shellClient.Refresh();
    pageList.Reset();
}

void SetupTask::Input()
{
    setupPorts.Input();
    shellClient.Read();
    shellClient.UpdateStale();
    std::ranges::for_each(clients, &BlockClient::Refresh);
    systemSetup.PollUnitVersions();
}

void SetupTask::Output()
{
    setupPorts.Output();
    hsiServer.Update(); // the autopilot goes on following the heading bug
    flashRequest.Write();
}

void SetupTask::Run()
{
    if (!systemSetup.IsSaveRequested() && TakeCallBack())
        DropChanges();
    if (systemSetup.IsSaveRequested())
        Save();
    else if (requestedSchedule == MaintenanceSchedule)
        ProcessShellInputs();
    else
        Leave();

    SoftKey::ResetContext();
    pageList.DrawAll();
    if (highlightCountdown > 0)
        highlightCountdown--;

    aduVersionText = systemSetup.StepAduVersion();
    mpuVersionText = systemSetup.StepMpuVersion();
    iruVersionText = systemSetup.StepIruVersion();
    magVersionText = systemSetup.StepMagVersion();
    flashRequest.record.writeRequest = systemSetup.IsSaveRequested();
    flashRequest.record.sequence++;
}

// Keys pressed after an accepted "Back" wait: they would change options that have just been checked.
void SetupTask::ProcessShellInputs()
{
    try {
        for (ShellInput input; !systemSetup.IsSaveRequested() && shellClient.PopInput(input);) {
            if (BezelCode::IsLeftTurn(input.code))
                pageList.Scroll(input.steps);
            else
                pageList.GetCurrent().GetPage()->OnKey(input.code, input.pressed, input.steps);
        }
    } catch (const Bel::Client::Exception& exception) {
        exception.AddContext("in BezelTask::ProcessShellInputs");
    }
}

void SetupTask::Save()
{
    if (!systemSetup.SaveStep())
        return;
    RequestSchedule(NormalSchedule);
    UploadModelCalibration();
    acModelKey.RememberModel();
}

void SetupTask::DropChanges()
{
    systemSetup.Load();
    if (!BackKey::IsConfigurationValid()) // there is no file to go back to
        return;
    aduCalProcedure.Start(); // starting anew aborts a calibration that was left half done
    RequestSchedule(NormalSchedule);
}

// The schedule may change only while nobody writes to the flash.
void SetupTask::Leave()
{
    flashRequest.record.holdRequest = 1;
    if (flashManagerClient.IsOwner(FlashNobody) && flashManagerClient.IsHeld())
        PfdApplication::Instance().SelectSchedule(requestedSchedule);
}
