// The driver's traffic with the dual-port memory.
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databuspumptask.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportcontroller.h"

#include <algorithm>
#include <cstring>

using Record = DualPortStruct;

DatabusPumpTask databusPumpTask;

// The first input is the controller's struct that hands the driver its pool.
bool DatabusPumpTask::Init()
{
    inputs.Clear();
    commands.Clear();
    Input();
    Run();
    return true;
}

void DatabusPumpTask::Input() { DatabusDriver::Instance().TakeInputList(inputs); }

void DatabusPumpTask::Run() { DatabusDriver::Instance().Exchange(inputs, commands); }

void DatabusPumpTask::Output() { DatabusDriver::Instance().PostCommandList(commands); }

bool DatabusDriver::TakeInputList(DualPortList& list)
{
    dualPortController.Lock(DualPortController::InputSide);
    DualPortList published;
    published.Load(DualPort::inputList);
    list.AppendList(published);
    DualPortList().Store(DualPort::inputList);
    dualPortController.Unlock(DualPortController::InputSide);
    return true;
}

bool DatabusDriver::Exchange(DualPortList& inputs, DualPortList& commands)
{
    std::lock_guard lock(listLock);
    ProcessInputList(inputs);
    PumpTransmitPorts();
    commands.AppendList(commandList);
    commandList.Clear();
    return true;
}

bool DatabusDriver::PostCommandList(DualPortList& list)
{
    if (!list.IsEmpty()) {
        dualPortController.Lock(DualPortController::CommandSide);
        DualPortList posted;
        posted.Load(DualPort::commandList);
        posted.AppendList(list);
        posted.Store(DualPort::commandList);
        list.Clear();
        dualPortController.WriteShort(DualPort::doorbell, 0);
        dualPortController.Unlock(DualPortController::CommandSide);
    }
    DeliverLoopback();
    return true;
}

int DatabusDriver::CountFreeStructs()
{
    std::lock_guard lock(listLock);
    return freeList.Count();
}

void DatabusDriver::ProcessInputList(DualPortList& inputs)
{
    while (uint16_t offset = inputs.Pop()) {
        const Record& record = dualPortController.StructAt(offset);
        int channel = ChannelOfBus(record.bus);
        switch (record.type) {
        case Record::Data:
        case Record::Request:
            Acknowledge(offset);
            break;
        case Record::DataInput:
            Deliver({ Record::dataSize, record.Code(), channel, DatabusMessage::Data }, record.Bytes());
            commandList.Append(offset); // back to the controller
            break;
        case Record::RequestInput:
            Deliver({ Record::requestDataSize, record.RequestCode(), channel, DatabusMessage::Request },
                record.RequestBytes());
            commandList.Append(offset);
            break;
        case Record::Init:
            TakeOverPool(offset);
            break;
        default:
            if (DualPort::BelongsToDriver(offset))
                freeList.Append(offset);
        }
    }
}

int DatabusDriver::AckStatus(uint8_t answer)
{
    static constexpr int statuses[] = { 4, 0, 3, 2, 5 };
    return answer < std::size(statuses) ? statuses[answer] : 4;
}

// Our own command has come back. Its bus byte, which the controller leaves as it was, counts as the answer.
void DatabusDriver::Acknowledge(uint16_t offset)
{
    Record& record = dualPortController.StructAt(offset);
    if (!DualPort::BelongsToDriver(offset)) {
        record.type = Record::DataInput; // it came from the socket: its struct goes back to the controller
        commandList.Append(offset);
        return;
    }
    for (int index = 0; index < transmitPortsInUse; index++) {
        bool isMeant = record.type == Record::Data || record.body[1] == index;
        if (isMeant && transmitPorts[index].pending == offset) {
            transmitPorts[index].completionStatus = AckStatus(record.bus);
            break;
        }
    }
    freeList.Append(offset);
}

void DatabusDriver::TakeOverPool(uint16_t initOffset)
{
    Record& init = dualPortController.StructAt(initOffset);
    uint16_t first = ReadBigEndian16(init.PoolOffset()), last = first;
    while (uint16_t next = dualPortController.ReadShort(last))
        last = next;
    freeList.AppendList({ first, last });
    std::memset(init.PoolOffset(), 0, 4);
    SetChassisId(init.bus);

    commandList.Append(initOffset);
    if (Record* acknowledgement = NewCommand(Record::InitDone))
        acknowledgement->bus = 1;
}

void DatabusDriver::Deliver(const ReceiveHeader& header, const uint8_t* data)
{
    for (ReceivePort& port : std::span(receivePorts).first(receivePortsInUse)) {
        if (!port.Wants(header.code, header.channel))
            continue;
        if (sizeof header + header.length < port.ring.Free()) // a delivery never takes the last free byte
            port.ring.Write(&header, sizeof header, data, header.length);
        else
            port.overflow = true;
    }
}

void DatabusDriver::PumpTransmitPorts()
{
    for (int index = 0; index < transmitPortsInUse; index++) {
        while (PumpMessage(index)) { }
    }
}

// False when the port has no message, or the pool no struct: then the message stays where it is.
bool DatabusDriver::PumpMessage(int index)
{
    TransmitPort& port = transmitPorts[index];
    TransmitHeader header;
    if (port.ring.Available() < sizeof header)
        return false;
    port.completionStatus = Queued;
    port.pending = 0;
    if (freeList.IsEmpty())
        return false;

    uint8_t data[DatabusMessage::dataLimit];
    port.ring.Read(&header, sizeof header);
    port.ring.Read(data, header.length);
    bool isData = header.kind == DatabusMessage::Data;
    if (header.length > (isData ? Record::dataSize : Record::requestDataSize))
        return true; // no record holds it

    Record& command = *NewCommand(isData ? Record::Data : Record::Request);
    port.pending = commandList.tail;
    command.bus = uint8_t(header.channel);
    if (isData) {
        command.SetCode(header.code);
    } else {
        command.body[0] = BusOfChannel(header.destination);
        command.body[1] = uint8_t(index);
        command.SetRequestCode(header.code);
    }
    std::copy_n(data, header.length, isData ? command.Bytes() : command.RequestBytes());
    return true;
}

void DatabusDriver::DeliverLoopback()
{
    std::lock_guard lock(listLock);
    for (TransmitPort& port : std::span(transmitPorts).first(transmitPortsInUse)) {
        TransmitHeader header;
        uint8_t data[DatabusMessage::dataLimit];
        while (port.loopbackRing.Read(&header, sizeof header) && port.loopbackRing.Read(data, header.length))
            Deliver({ header.length, header.code, header.destination, DatabusMessage::Loopback }, data);
    }
}
