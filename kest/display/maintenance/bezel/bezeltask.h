// The bezel in flight: its keys and knob hints, their time-outs, and the way into the maintenance mode.
#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/flash.h"
#include "kest/display/blocks/pilotsettings.h"
#include "kest/display/blocks/shell.h"
#include "kest/display/host/task.h"
#include "kest/display/maintenance/bezel/keyset.h"
#include "kest/display/maintenance/bezel/knobuse.h"

class BezelTask : public PictureTask {
public:
    bool Init() override;
    void Restart() override;
    void Input() override;
    void Run() override;
    void Output() override;

    // When these run out, the right knob goes back to the heading bug, the left one to the course.
    void RestartKeyTimeout() { keyTimeout = Cycles(10000); }
    void RestartViewTimeout() { viewTimeout = Cycles(10000); }
    void ClearViewTimeout() { viewTimeout = 0; }
    bool IsViewTimeoutRunning() const { return viewTimeout > 0; }

    // While it runs, the course is shown as just changed.
    void StartCourseTimeout() { courseTimeout = Cycles(5000); }
    void ClearCourseTimeout() { courseTimeout = 0; }
    bool IsCourseTimerRunning() const { return courseTimeout > 0; }

    bool IsMaintenanceCountdownRunning() const { return maintenanceCountdown > 0; }
    int GetMaintenanceCountdown() const { return maintenanceCountdown; }

    KnobUse GetKnobUse() const;
    void GiveKnobs(const KnobUse& use); // as if their keys had just been pressed
    int GetKnobSpeed() const { return knobSpeed; } // 1 to 36
    void SendFastErect();
    void BuildKeyList();
    const KeySet& GetKeys() const { return keys; }

private:
    int Cycles(int milliseconds) const { return GetPeriod() ? milliseconds / GetPeriod() : 0; }

    void RestoreSettings();
    void ProcessShellInputs();
    void WatchEntryPair(const ShellInput& input);
    void DrawKeys();
    void CountDown();
    void EnterMaintenance();
    void StayInFlight();
    void StoreSettings();

    KeySet keys;
    int knobSpeed = 1;
    int keyTimeout = 0, courseTimeout = 0, viewTimeout = 0, maintenanceCountdown = 0; // cycles
    std::array<bool, 2> entryKeysHeld {};
    bool maintenanceRequested = false;

    ShellDataClient shell;
    FlashManagerClient flashManager;
    BlockWriter<FlashWriteRequest> flashRequest;
    BlockWriter<PilotSettingsData> published;
    PilotSettings stored;
    int port = -1;
};

extern BezelTask bezelTask;

// Only on the ground, or when no GPS can tell. True when the schedule was selected.
bool SelectMaintenanceSchedule();
