// The functions that the tasks call.
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportcontroller.h"

#include <algorithm>
#include <memory>

DatabusDriver& DatabusDriver::Instance()
{
    static DatabusDriver driver;
    return driver;
}

void DatabusDriver::Reset()
{
    std::destroy_at(this);
    std::construct_at(this);
}

static bool Allocate(std::atomic<int>& inUse, int& port)
{
    if (inUse == DatabusDriver::portLimit)
        return false;
    port = inUse++;
    return true;
}

bool DatabusDriver::AllocateReceivePort(int& port)
{
    std::lock_guard lock(listLock);
    return Allocate(receivePortsInUse, port);
}

bool DatabusDriver::AllocateTransmitPort(int& port)
{
    std::lock_guard lock(listLock);
    return Allocate(transmitPortsInUse, port);
}

ReceivePort* DatabusDriver::FindReceivePort(int port)
{
    return port >= 0 && port < receivePortsInUse ? &receivePorts[port] : nullptr;
}

TransmitPort* DatabusDriver::FindTransmitPort(int port)
{
    return port >= 0 && port < transmitPortsInUse ? &transmitPorts[port] : nullptr;
}

// The caller holds listLock. Null when the pool is empty.
DualPortStruct* DatabusDriver::NewCommand(uint8_t type)
{
    uint16_t offset = freeList.Pop();
    if (!offset)
        return nullptr;
    DualPortStruct& command = dualPortController.StructAt(offset) = { .type = type };
    commandList.Append(offset);
    return &command;
}

void DatabusDriver::SetReceiveLabels(int index, std::span<const uint16_t> labels)
{
    constexpr uint16_t labelMask = 0x3FFF, registered = 0x8000;
    constexpr size_t labelsInCommand = 6;
    ReceivePort* port = FindReceivePort(index);
    if (!port)
        return;
    std::lock_guard lock(listLock);
    for (uint16_t label : labels)
        port->labels.set(label & labelMask);

    while (!labels.empty()) {
        DualPortStruct* command = NewCommand(DualPortStruct::Labels);
        if (!command)
            return;
        size_t count = std::min(labels.size(), labelsInCommand);
        command->bus = uint8_t(count);
        for (size_t i = 0; i < count; i++)
            WriteBigEndian16(command->body + 2 * i, (labels[i] & labelMask) | registered);
        labels = labels.subspan(count);
    }
}

void DatabusDriver::SetReceiveChannels(int index, std::span<const int> channels)
{
    ReceivePort* port = FindReceivePort(index);
    std::lock_guard lock(listLock);
    for (int channel : channels) {
        if (port && channel >= 0 && channel <= otherChannel)
            port->channels.set(channel);
    }
}

void DatabusDriver::QueueControlWord(uint16_t value)
{
    std::lock_guard lock(listLock);
    if (DualPortStruct* command = NewCommand(DualPortStruct::ControlWord))
        WriteBigEndian16(command->body, value);
}

void DatabusDriver::LatchReceivePort(int index)
{
    if (ReceivePort* port = FindReceivePort(index)) {
        port->ring.Latch();
        port->latchedOverflow = port->overflow.exchange(false);
    }
}

DatabusDriver::ReadResult DatabusDriver::ReadMessage(int index, DatabusMessage& message)
{
    message.length = 0;
    ReceivePort* port = FindReceivePort(index);
    if (!port)
        return NoMessage;
    ReceiveHeader header;
    if (!port->ring.Read(&header, sizeof header) || !port->ring.Read(message.data, header.length)) {
        port->ring.Discard();
        port->latchedOverflow = false;
        return NoMessage;
    }
    message.code = header.code;
    message.length = header.length;
    message.channel = header.channel;
    message.kind = header.kind;
    return port->latchedOverflow ? MessageAfterOverflow : MessageRead;
}

void DatabusDriver::ReleaseReceivePort(int index)
{
    if (ReceivePort* port = FindReceivePort(index))
        port->ring.Release();
}

void DatabusDriver::WriteMessage(int index, const DatabusMessage& message)
{
    TransmitPort* port = FindTransmitPort(index);
    if (!port)
        return;
    const TransmitHeader header { 0, message.length, message.code, message.channel, message.kind,
        message.destination };
    bool loops = message.kind == DatabusMessage::Loopback;
    MessageRing& ring = loops ? port->loopbackRing : port->ring;
    bool written = message.length <= DatabusMessage::dataLimit
        && ring.Write(&header, sizeof header, message.data, message.length);
    if (!loops)
        port->reportedStatus = written ? Queued : NoRoom;
}

void DatabusDriver::LatchTransmitPort(int index)
{
    if (TransmitPort* port = FindTransmitPort(index)) {
        port->ring.Latch();
        port->loopbackRing.Latch();
    }
}

void DatabusDriver::ReleaseTransmitPort(int index)
{
    if (TransmitPort* port = FindTransmitPort(index)) {
        port->ring.Release();
        port->reportedStatus = port->completionStatus.load();
        port->loopbackRing.Release();
    }
}

int DatabusDriver::GetTransmitStatus(int index)
{
    TransmitPort* port = FindTransmitPort(index);
    return port ? port->reportedStatus.load() : Sent;
}
