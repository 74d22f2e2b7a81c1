// The health server's cycle and its two logs.
#include "kest/display/maintenance/recording/healthserver.h"

#include "kest/display/maintenance/boardmessages.h"
#include "kest/display/maintenance/recording/eventcodes.h"

#include <utility>

HealthServer healthServer;

constexpr int timesLogged = 3; // for each code, until the display is started again

// Always true, for a display that isn't watched is better than none.
bool HealthServer::Init()
{
    systemSetup.contacts.processorVersion = [](Processor which) { return healthServer.VersionOf(which); };
    ports.OpenReceive({ Board::version, Board::secondVersion, Board::statusWord, Board::linkStatus,
                          Board::sensedValue, HealthCommand::stopSensorChecks, HealthCommand::logEvent },
        { Board::hxbChannel, Board::bnrwChannel, Board::dlntChannel });
    ports.OpenTransmit();
    if (events.Open())
        sysInfo.Open();
    if (flashRequest.Open(healthServerFlashRequestBlock) && in.Open())
        OpenAll(rightEngine, ahrsEngineering, adcEngineering);
    return true;
}

void HealthServer::Restart()
{
    engineTimer.Restart();
    fuelTimer.Restart();
    for (BoardState& board : boards)
        board.silence.Restart();
    checkAdahrsBits = true;
}

void HealthServer::Input()
{
    ports.Input();
    in.Refresh();
    RefreshAll(rightEngine, ahrsEngineering, adcEngineering);
}

void HealthServer::Output()
{
    ports.Output();
    flashRequest.Write();
}

void HealthServer::Run()
{
    runCount++;
    if (std::exchange(firstCycle, false))
        BeginMonitoring();
    FlushLogs();
    RequestVersions();
    TakeMessages();
    CheckSensors();
    CheckSilentBoards();
    TakeEngineeringSnapshots();
    flashRequest.record.writeRequest = flashPause == 0 && !(events.IsEmpty() && sysInfo.IsEmpty());
    flashRequest.record.sequence++;
}

void HealthServer::BeginMonitoring()
{
    LogEvent(EventCode::started);
    uint32_t second = CyclesPerSecond();
    for (BoardState& board : boards)
        board.silence.Set(2 * second);
    snapshotTimer.Set(15 * second);
    engineTimer.Set(uint32_t(in.engine.GetTimeout() * second));
    fuelTimer.Set(uint32_t(in.leftFuel.GetTimeout() * second));
    for (int code : { EventCode::hxbSilent, EventCode::bnrwSilent, EventCode::dlntSilent })
        monitors[code].armed = true; // a board that never speaks is an event too
    DatabusDriver::Instance().QueueControlWord(100);
}

// Logs that can't be written must not keep the flash from other tasks: they are tried again in a second.
void HealthServer::FlushLogs()
{
    if (flashPause > 0)
        flashPause--;
    granted = flashPause == 0 && in.flashManager.IsOwner(FlashHealthServer);
    if (!granted || (events.IsEmpty() && sysInfo.IsEmpty()))
        return;
    if (events.Flush() + sysInfo.Flush() == 0)
        flashPause = CyclesPerSecond();
}

bool HealthServer::SetEvent(int code, bool active)
{
    Monitor& monitor = monitors[code];
    if (!active)
        monitor.armed = true;
    if (!active || !monitor.armed || monitor.count == timesLogged)
        return false;
    monitor.armed = false;
    monitor.count++;
    LogEvent(code);
    return true;
}

void HealthServer::LogEvent(int code)
{
    const TimeData& now = in.time.record;
    EventRecord record { GetCycle() * GetPeriod(), now.hobbsMinutes, now.gpsDate, now.gpsTime,
        uint8_t(code) };
    events.Append(&record, 1);
    if (granted)
        events.Flush();
    FollowUp(code);
}

// The snapshots that help to explain an event.
void HealthServer::FollowUp(int code)
{
    const AdahrsData& sensors = in.adahrs.record;
    if (code >= EventCode::firstAirDataBit && code <= EventCode::lastAirDataBit) {
        adcSnapshot = Snapshot::wanted;
        LogSysInfo(SysInfoRecord::airDataTelegram, &sensors.adcTelegram, sizeof sensors.adcTelegram,
            sensors.ownAirDataStale);
    } else if (code >= EventCode::firstAttitudeBit && code <= EventCode::lastAttitudeBit) {
        ahrsSnapshot = Snapshot::wanted;
        LogSysInfo(
            SysInfoRecord::ratesTelegram, sensors.ownRates, sizeof sensors.ownRates, sensors.ownRatesStale);
        LogSysInfo(SysInfoRecord::attitudeTelegram, &sensors.ahrsTelegram, sizeof sensors.ahrsTelegram,
            sensors.ownAttitudeStale);
        auto director = FlightDirectorSummary::Of(in.flightDirector.record);
        LogSysInfo(SysInfoRecord::flightDirector, &director, sizeof director, in.flightDirector.IsStale());
    } else if (code == EventCode::adcEngineeringFault) {
        snapshotTimer.Restart();
    } else {
        WantSensedValuesAfter(code);
    }
}

void HealthServer::LogSysInfo(SysInfoRecord::Type type, const void* data, size_t length, uint8_t value)
{
    SysInfoRecord record { .milliseconds = GetCycle() * GetPeriod(),
        .hobbsMinutes = in.time.record.hobbsMinutes,
        .value = value,
        .type = type };
    std::memcpy(record.data, data, std::min(length, sizeof record.data));
    sysInfo.Append(&record, 1);
    if (granted)
        sysInfo.Flush();
}
