#include "kest/display/maintenance/setupports.h"

#include "kest/display/common/linkprotocol.h"
#include "kest/display/devices/adahrs/sensorcommander.h"
#include "kest/display/maintenance/boardmessages.h"
#include "kest/display/maintenance/recording/healthserver.h"

SetupPorts setupPorts;

void SetupPorts::Open()
{
    uint16_t discretes = BusCode::discreteInput + DatabusDriver::Instance().IsCopilotChassis();
    OpenTransmit();
    OpenReceive({ Board::sensedValue, Board::linkStatus, discretes },
        { Board::hxbChannel, Board::bnrwChannel, Board::dlntChannel });
}

void SetupPorts::Request(uint16_t code, int channel, std::initializer_list<uint8_t> bytes)
{
    std::lock_guard lock(sending);
    Send(code, DatabusMessage::Request, channel, bytes);
}

void SetupPorts::Command(uint16_t code, std::initializer_list<uint8_t> bytes)
{
    std::lock_guard lock(sending);
    Send(code, DatabusMessage::Loopback, DatabusDriver::GetPrimarySideStatus(), bytes);
}

void SetupPorts::AnnounceCalibration() { Command(HealthCommand::stopSensorChecks); }

void SetupPorts::SendTelegram(SensorPart part, uint8_t id, const void* payload, int length)
{
    std::lock_guard lock(sending);
    SensorCommander::Send(part, id, payload, length, GetTransmitPort());
}

void SetupPorts::SendVersionRequest(uint8_t& sequence, uint8_t part)
{
    std::lock_guard lock(sending);
    SensorCommander::SendVersionRequest(sequence, part, GetTransmitPort());
}

void SetupPorts::SendConfigBlock(SensorPart part, const ConfigBlock& block)
{
    struct [[gnu::packed]] {
        uint8_t lead[3] = { 0, 255, 0 };
        uint8_t type = 0;
        uint16_t spare = 0, blockLength = 0;
        struct [[gnu::packed]] {
            uint16_t checksum;
            char name[16], date[10];
            uint8_t values[12 * sizeof(float)];
        } block {};
    } payload { .type = block.type };
    size_t unused = sizeof payload.block.values - block.values.size_bytes();

    block.name.copy(payload.block.name, sizeof payload.block.name);
    block.date.copy(payload.block.date, sizeof payload.block.date);
    std::memcpy(payload.block.values, block.values.data(), block.values.size_bytes());
    payload.blockLength = uint16_t(sizeof payload.block - unused);
    payload.block.checksum = TelegramPayloadChecksum(&payload.block, payload.blockLength);
    SendTelegram(part, TelegramConfigBlock, &payload, int(sizeof payload - unused));
}
