// The maintenance mode: six tabs of pages in the place of the instruments, and the way back to flight.
#pragma once

#include "kest/display/blocks/adahrs.h"
#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/download.h"
#include "kest/display/blocks/engineering.h"
#include "kest/display/blocks/flash.h"
#include "kest/display/blocks/flightdirector.h"
#include "kest/display/blocks/hsi.h"
#include "kest/display/blocks/shell.h"
#include "kest/display/blocks/timedata.h"
#include "kest/display/host/application.h"
#include "kest/display/maintenance/bezel/pageselectorkey.h"
#include "kest/display/maintenance/pages/tabs.h"
#include "kest/display/setup/platformapi.h"

#include <atomic>

// How the sensor unit is mounted in an aircraft, in degrees.
struct TypeCalibration {
    const char* name;
    float pitch, roll;
};

class SetupTask : public Task {
public:
    bool Init() override;
    void Restart() override;
    void Input() override;
    void Run() override;
    void Output() override;

    void RequestSchedule(int id) { requestedSchedule = id; }
    void ReturnToFlight() { isCalledBack = true; } // from any thread; unsaved changes are dropped
    bool TakeCallBack() { return isCalledBack.exchange(false); } // for the task that has the bezel
    bool IsLeaving() const { return isCalledBack || requestedSchedule != MaintenanceSchedule; }
    void DrainReceivePort();
    int Cycles(int milliseconds) const { return milliseconds / GetPeriod(); }
    double GetTick() const { return GetPeriod() * 0.001; } // seconds

    void StartPitchOffsetHighlight() { highlightCountdown = 10 * Cycles(1000); }
    bool IsPitchOffsetHighlighted() const { return highlightCountdown > 0; }

    const char* GetAduVersionText() const { return aduVersionText.data(); }
    const char* GetMpuVersionText() const { return mpuVersionText.data(); }
    const char* GetIruVersionText() const { return iruVersionText.data(); }
    const char* GetMagVersionText() const { return magVersionText.data(); }

    static TypeCalibration GetTypeCalibration(int32_t model);

    // For the pages.
    TimeClient timeClient;
    AhrsApClient autopilotClient;
    AdahrsClient adahrsClient;
    Ahrs1Client ahrs1Client;
    HsiClient hsiClient;
    FlightDirectorClient flightDirectorClient;
    Ahrs1EngineeringClient ahrs1EngineeringClient;
    Adc1EngineeringClient adc1EngineeringClient;
    DownloadDataClient serialDownloadClient { serialDownloadBlock },
        arincDownloadClient { arincDownloadBlock };

private:
    void BuildPages();
    void BuildTabs();
    void OpenPorts();
    void ProcessShellInputs();
    void Save();
    void DropChanges();
    void Leave();

    // modelcalibration.cpp
    void UploadModelCalibration();
    void SendTypeCalibration(int32_t model);
    void SendDefaultAlignment();

    ShellDataClient shellClient;
    FlashManagerClient flashManagerClient;
    BlockClient* const clients[11] = { &flashManagerClient, &timeClient, &autopilotClient, &adahrsClient,
        &ahrs1Client, &hsiClient, &flightDirectorClient, &ahrs1EngineeringClient, &adc1EngineeringClient,
        &serialDownloadClient, &arincDownloadClient };
    BlockWriter<FlashWriteRequest> flashRequest;

    PageEntry systemTab, avionicsTab, displayTab, calibrationTab, loggingTab, systemInfoTab;
    PageList pageList;
    PageSelectorKey pageSelector { "PageSel" };
    bool hasPages = false;

    int highlightCountdown = 0; // cycles
    int requestedSchedule = MaintenanceSchedule;
    std::atomic<bool> isCalledBack = false;
    IdentityText aduVersionText {}, mpuVersionText {}, iruVersionText {}, magVersionText {};
};

extern SetupTask setupTask;
