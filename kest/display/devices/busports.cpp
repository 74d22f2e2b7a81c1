#include "kest/display/devices/busports.h"

#include <algorithm>

static DatabusDriver& Bus() { return DatabusDriver::Instance(); }

bool BusPorts::OpenReceive(std::span<const uint16_t> codes, std::initializer_list<int> channels)
{
    if (!Bus().AllocateReceivePort(receivePort))
        return false;
    Bus().SetReceiveLabels(receivePort, codes);
    Bus().SetReceiveChannels(receivePort, channels);
    return true;
}

void BusPorts::AlsoReceive(uint16_t code, int channel)
{
    Bus().SetReceiveLabels(receivePort, { code });
    Bus().SetReceiveChannels(receivePort, { channel });
}

bool BusPorts::OpenTransmit() { return Bus().AllocateTransmitPort(transmitPort); }

void BusPorts::Input()
{
    Bus().LatchReceivePort(receivePort);
    Bus().ReleaseTransmitPort(transmitPort);
}

void BusPorts::Output()
{
    Bus().ReleaseReceivePort(receivePort);
    Bus().LatchTransmitPort(transmitPort);
}

bool BusPorts::Read(DatabusMessage& message)
{
    std::fill_n(message.data, 10, 0);
    return Bus().ReadMessage(receivePort, message) != DatabusDriver::NoMessage;
}

void BusPorts::Send(
    uint16_t code, DatabusMessage::Kind kind, int destination, std::initializer_list<uint8_t> bytes)
{
    DatabusMessage message {
        .code = code, .length = uint32_t(bytes.size()), .kind = kind, .destination = destination
    };
    std::copy(bytes.begin(), bytes.end(), message.data);
    Send(message);
}

void BusPorts::Discard()
{
    for (DatabusMessage message; Read(message);) { }
}

void BusPorts::Send(const DatabusMessage& message) { Bus().WriteMessage(transmitPort, message); }

bool BusPorts::IsTransmitFull() const
{
    return Bus().GetTransmitStatus(transmitPort) == DatabusDriver::NoRoom;
}
