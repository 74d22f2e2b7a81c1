// Watches the sensors, the connected units and the display's own boards. A condition that becomes true is an
// event of "Events.log"; what the units say about themselves around it goes into "SysInfo.log".
#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/engineering.h"
#include "kest/display/devices/busports.h"
#include "kest/display/host/task.h"
#include "kest/display/maintenance/cyclecountdown.h"
#include "kest/display/maintenance/recording/logrecords.h"
#include "kest/display/maintenance/recording/readers.h"
#include "kest/display/maintenance/storage/logwriter.h"
#include "kest/display/setup/systemsetup.h"

// The loopback messages for the health server. On the same channel 0 to 7 are other tasks'.
namespace HealthCommand {
constexpr uint16_t stopEngineChecks = 6, stopSensorChecks = 8; // it gets no 6: that starts a download
constexpr uint16_t logEvent = 9; // with the code in four bytes
}

class HealthServer : public DeviceTask {
public:
    bool Init() override;
    void Restart() override;
    void Input() override;
    void Run() override;
    void Output() override;

    // From any thread. Dashes until the processor has answered.
    IdentityText GetHxb912Version() const { return VersionOf(Processor::hxb912); }
    IdentityText GetDlnt912Version() const { return VersionOf(Processor::dlnt912); }
    IdentityText GetBnrw912Version() const { return VersionOf(Processor::bnrw912); }
    IdentityText GetBnrw386Version() const { return VersionOf(Processor::bnrw386); }

private:
    using Processor = UnitContacts::Processor;
    enum class Snapshot { idle, wanted, requested };
    static constexpr int eventCount = 73, boardCount = 3; // the last event is 72
    static constexpr int64_t noVersion = -1;

    struct Monitor {
        int count = 0;
        bool armed = false; // its condition has been seen false since it was last logged
    };

    struct BoardState {
        CycleCountdown silence;
        std::array<uint16_t, 8> sensedValues {};
        Snapshot snapshot = Snapshot::idle;
    };

    struct NavigatorEvents {
        int timedOut, gpsInvalid, vhfInvalid;
    };

    void BeginMonitoring();
    bool SetEvent(int code, bool active); // true when it was logged; inactive lets it be logged again
    void LogEvent(int code);
    void FollowUp(int code);
    void LogSysInfo(SysInfoRecord::Type type, const void* data, size_t length, uint8_t value = 0);
    void FlushLogs();
    uint32_t CyclesPerSecond() const { return 1000 / GetPeriod(); }

    // healthchecks.cpp
    void CheckSensors();
    void CheckFlightDirector();
    void CheckNavigator(const GPSPositionClient& gps, const VHFNavClient& vhf, NavigatorEvents events);
    void CheckSensorUnit();
    void TakeEngineeringSnapshots();

    // healthboards.cpp
    IdentityText VersionOf(Processor processor) const;
    void RequestVersions();
    void TakeMessages();
    void TakeCommand(const DatabusMessage& message);
    void TakeBoardMessage(int board, const DatabusMessage& message);
    void TakeLinkStatus(const DatabusMessage& message);
    void CheckSilentBoards();
    void WantSensedValuesAfter(int code);
    void RequestSensedValues();

    RecordingReaders in;
    EngineClient rightEngine { "PFD_ENGINE_RIGHT_DATA" };
    Ahrs1EngineeringClient ahrsEngineering;
    Adc1EngineeringClient adcEngineering;
    BusPorts ports;

    LogWriter events { eventsLog }, sysInfo { sysInfoLog };
    BlockWriter<FlashWriteRequest> flashRequest;
    bool granted = false;
    uint32_t flashPause = 0; // cycles in which the flash is not asked for

    std::array<Monitor, eventCount> monitors;
    std::array<BoardState, boardCount> boards;
    std::atomic<int64_t> versions[4] = { noVersion, noVersion, noVersion, noVersion }; // by Processor
    CycleCountdown snapshotTimer, engineTimer, fuelTimer;
    Snapshot adcSnapshot = Snapshot::idle, ahrsSnapshot = Snapshot::idle;
    bool firstCycle = true, checkAdahrsBits = true, adcFaultLogged = false, serialChannelsSet = false;
};

extern HealthServer healthServer;
