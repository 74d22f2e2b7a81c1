// What the health server reads in the blocks of the sensors and receivers.
#include "kest/display/devices/adahrs/sensorcommander.h"
#include "kest/display/maintenance/recording/eventcodes.h"
#include "kest/display/maintenance/recording/healthserver.h"

#include <utility>

namespace {

enum class Reading { good, timedOut, invalid };

Reading Try(auto read)
{
    try {
        read();
        return Reading::good;
    } catch (const Bel::Client::Timeout&) {
        return Reading::timedOut;
    } catch (const Bel::Client::Exception&) {
        return Reading::invalid;
    }
}

}

void HealthServer::CheckSensors()
{
    using namespace EventCode;
    CheckFlightDirector();
    CheckNavigator(in.gps1, in.vhf1, { navigator1TimedOut, gps1Invalid, vhf1Invalid });
    CheckNavigator(in.gps2, in.vhf2, { navigator2TimedOut, gps2Invalid, vhf2Invalid });
    SetEvent(companionLost, in.companion.IsLinkLost());
    if (engineTimer.Tick()) {
        SetEvent(engineStale, in.engine.IsStale());
        SetEvent(rightEngineStale, rightEngine.IsStale());
    }
    if (fuelTimer.Tick()) {
        SetEvent(leftFuelStale, in.leftFuel.IsStale());
        SetEvent(rightFuelStale, in.rightFuel.IsStale());
    }
    if (checkAdahrsBits)
        CheckSensorUnit();
}

void HealthServer::CheckFlightDirector()
{
    Reading reading = Try([&] {
        in.flightDirector.GetAnnunciatorWord();
        in.flightDirector.GetPitchCommand();
        in.flightDirector.GetRollCommand();
    });
    if (reading != Reading::good) {
        SetEvent(
            reading == Reading::timedOut ? EventCode::directorTimedOut : EventCode::directorInvalid, true);
        return;
    }
    SetEvent(EventCode::directorTimedOut, false); // only good data let either be logged again
    SetEvent(EventCode::directorInvalid, false);
}

void HealthServer::CheckNavigator(
    const GPSPositionClient& gps, const VHFNavClient& vhf, NavigatorEvents codes)
{
    Reading reading = Try([&] {
        gps.GetLatitude();
        gps.GetLongitude();
        gps.GetTime();
    });
    if (reading != Reading::good) {
        SetEvent(reading == Reading::timedOut ? codes.timedOut : codes.gpsInvalid, true);
        return;
    }
    SetEvent(codes.gpsInvalid, false);

    reading = Try([&] { vhf.GetFrequency(); });
    if (reading != Reading::good) {
        SetEvent(reading == Reading::timedOut ? codes.timedOut : codes.vhfInvalid, true);
        return;
    }
    SetEvent(codes.timedOut, false);
    SetEvent(codes.vhfInvalid, false);
}

void HealthServer::CheckSensorUnit()
{
    using namespace EventCode;
    SetEvent(attitudeFailed, in.adahrs.IsSectionAFailed());
    for (int code = firstAttitudeBit; code <= lastAttitudeBit; code++)
        SetEvent(code, in.adahrs.GetSectionA(OwnUnit).validity >> (code - firstAttitudeBit) & 1);
    SetEvent(airDataFailed, in.adahrs.IsSectionBFailed());
    for (int code = firstAirDataBit; code <= lastAirDataBit; code++)
        SetEvent(code, in.adahrs.GetSectionB(OwnUnit).validity >> (code - firstAirDataBit) & 1);
}

// The sensor unit sends its engineering data only when it is asked.
void HealthServer::TakeEngineeringSnapshots()
{
    constexpr int32_t adcFault = 1 << 19;
    auto request = [&](Snapshot& snapshot, uint16_t command) {
        if (snapshot != Snapshot::wanted)
            return;
        ports.Send(command, DatabusMessage::Loopback, DatabusDriver::GetPrimarySideStatus(), {});
        snapshot = Snapshot::requested;
    };
    auto take = [&](Snapshot& snapshot, const auto& client, SysInfoRecord::Type type) {
        if (snapshot != Snapshot::requested || client.IsStale())
            return;
        LogSysInfo(type, &client.record, sizeof client.record);
        snapshot = Snapshot::idle;
    };

    if (snapshotTimer.Tick()) {
        snapshotTimer.Stop();
        adcSnapshot = Snapshot::wanted; // FollowUp asks for the attitude's
    }
    request(adcSnapshot, SensorCommand::requestAdcEngineering);
    request(ahrsSnapshot, SensorCommand::requestAhrsEngineering);
    RequestSensedValues();
    take(ahrsSnapshot, ahrsEngineering, SysInfoRecord::ahrsEngineering);
    take(adcSnapshot, adcEngineering, SysInfoRecord::adcEngineering);
    if (adcEngineering.record.statusWord & adcFault && !std::exchange(adcFaultLogged, true))
        LogEvent(EventCode::adcEngineeringFault);
}
