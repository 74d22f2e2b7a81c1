// The flight data recorder: each kind of record at its own rate or when it changes, written once a second.
#pragma once

#include "kest/display/blocks/altimeter.h"
#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/gpsnav.h"
#include "kest/display/blocks/pilotsettings.h"
#include "kest/display/host/task.h"
#include "kest/display/maintenance/cyclecountdown.h"
#include "kest/display/maintenance/recording/logrecords.h"
#include "kest/display/maintenance/recording/readers.h"
#include "kest/display/maintenance/storage/logwriter.h"

class FdrTask : public DeviceTask {
public:
    bool Init() override;
    void Input() override;
    void Run() override;
    void Output() override { flashRequest.Write(); }

private:
    void BeginRecording();
    void Append(FdrRecord::Type type, const auto&... parts);
    void RecordSettings();
    void RecordDirector();
    void WatchDirector();
    void WriteWhenDue();

    PilotSettings PresentSettings() const;
    FdrNavigation Navigation() const;
    FdrPosition Position() const;

    RecordingReaders in;
    GPSNavClient gps1Nav { "PFD_GPS1NavigationData" }, gps2Nav { "PFD_GPS2NavigationData" };
    AltimeterClient altimeter;
    TypedClient<PilotSettingsData> pilot { pilotSettingsBlock, 1.0f };
    HsiClient hsi;

    LogWriter log { fdrLog };
    BlockWriter<FlashWriteRequest> flashRequest;
    bool firstCycle = true;
    PilotSettings lastSettings;
    FlightDirectorSummary lastDirector;
    CycleCountdown attitudeTimer, airDataTimer, navigationTimer, directorTimer, writeTimer;
};

extern FdrTask fdrTask;
