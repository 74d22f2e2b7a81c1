#include "kest/display/devices/adahrs/sensorcommander.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/common/telegram.h"

#include <algorithm>
#include <cstring>

constexpr uint8_t versionRequest = 53, magCalIdRequest = 60;

int BuildTelegram(uint8_t* telegram, uint8_t unit, uint8_t id, const void* payload, int length)
{
    TelegramHeader header { .unitClass = unit, .variant = displayUnit, .id = id };
    header.length = uint8_t(sizeof header + length);
    std::memcpy(telegram, &header, sizeof header);
    std::copy_n(static_cast<const uint8_t*>(payload), length, telegram + sizeof header);
    SealTelegram(telegram, header.length);
    return header.length;
}

void SensorCommander::Send(uint8_t unit, uint8_t id, const void* payload, int length, int port)
{
    if (length < 0 || length + sizeof(TelegramHeader) > UINT8_MAX)
        return;
    DatabusMessage message { .code = SensorCommand::telegram,
        .kind = DatabusMessage::Loopback,
        .destination = DatabusDriver::GetPrimarySideStatus() };
    message.length = BuildTelegram(message.data, unit, id, payload, length);
    DatabusDriver::Instance().WriteMessage(port, message);
}

void SensorCommander::SendVersionRequest(uint8_t& sequence, uint8_t unit, int port)
{
    sequence++;
    Send(unit, versionRequest, &sequence, 1, port);
}

void SensorCommander::SendBareCommand(uint8_t unit, int port)
{
    Send(unit, magCalIdRequest, nullptr, 0, port);
}
