#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportcontroller.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/serialchannel.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/socketlink.h"
#include "kest/display/host/log.h"

#include <algorithm>
#include <cstring>
#include <string>
#include <utility>
#include <windows.h>

using Record = DualPortStruct;

constexpr uint8_t arincBus = 4, bezelBus = 1;
constexpr int longestAwaitedList = 128; // records; a longer one must come in one piece

constexpr uint16_t Input(int number) { return BusCode::arincInput + 8 * number; }

// What is sent under an output's code is delivered as the device's input; the bezel has a bus of its own.
constexpr struct {
    uint16_t sent, delivered;
    uint8_t bus;
} translations[] = {
    { 931, Input(0), arincBus }, // GPS 1
    { 929, Input(2), arincBus }, // GPS 2
    { 932, Input(1), arincBus }, // VHF 1
    { 933, Input(5), arincBus }, // engine
    { 930, Input(3), arincBus }, // VHF 2
    { BusCode::bezelKey, BusCode::bezelKey, bezelBus },
    { BusCode::bezelKnob, BusCode::bezelKnob, bezelBus },
};

DualPortController dualPortController;

DualPortController::DualPortController()
{
    for (HANDLE& semaphore : semaphores)
        semaphore = CreateSemaphoreA(nullptr, 1, 1, nullptr);
}

DualPortController::~DualPortController()
{
    for (HANDLE semaphore : semaphores)
        CloseHandle(semaphore);
}

bool DualPortController::Init()
{
    OpenLink();
    PrepareMemory();
    held = requestCount = 0;
    keysDown.reset();
    announced = false;
    enabled = true;
    return true;
}

void DualPortController::Close()
{
    enabled = false;
    link.reset();
}

void DualPortController::OpenLink()
{
    std::string setting(GetEnvironmentVariableA("BelSimIPAddress", nullptr, 0), '\0');
    GetEnvironmentVariableA("BelSimIPAddress", setting.data(), DWORD(setting.size()));
    const char* address = setting.empty() ? "localhost" : setting.c_str();

    link.reset();
    link = std::make_unique<SocketLink>(address, false, linkPort);
    if (link->IsOk())
        return;
    link = std::make_unique<SocketLink>(address, false, 0); // many programs use our port
    if (link->IsOk())
        DisplayLog("Port %d is taken, listening on port %d", linkPort, ntohs(link->GetAddress().sin_port));
}

// The driver's pool is a linked list, which the first struct of our own announces.
void DualPortController::PrepareMemory()
{
    DualPortList driverPool;
    freeList.Clear();
    inputList.Clear();
    for (int i = 0; i < DualPort::poolSize; i++) {
        driverPool.Append(uint16_t(DualPort::driverPool + i * sizeof(Record)));
        freeList.Append(uint16_t(DualPort::controllerPool + i * sizeof(Record)));
    }
    Record& init = StructAt(freeList.Pop());
    init = { .type = Record::Init, .bus = 0 }; // the pilot's chassis
    WriteBigEndian16(init.PoolOffset(), driverPool.head);
    DualPortList().Store(DualPort::commandList);
    PublishInitStruct();
}

void DualPortController::PublishInitStruct()
{
    DualPortList { DualPort::controllerPool, DualPort::controllerPool + sizeof(Record) }.Store(
        DualPort::inputList);
}

void DualPortController::Run()
{
    if (!enabled)
        return;
    const int count = link->IsConnected() ? link->Receive(received + held, int(sizeof received) - held) : 0;
    held += std::max(count, 0);
    const bool leavesKeysDown = !link->IsHeard() && keysDown.any();
    if (link->Accept())
        held = 0; // the rest of the last caller's frame never comes
    if (count <= 0 && !leavesKeysDown)
        return;

    Lock(InputSide);
    if (leavesKeysDown)
        ReleaseKeys();
    ParseHeldBytes();
    SendPortStatus();
    inputList.Store(DualPort::inputList); // replaces a list that the driver hasn't taken
    inputList.Clear();
    Unlock(InputSide);
}

void DualPortController::ReleaseKeys()
{
    for (size_t key = 0; key < keysDown.size(); key++) {
        Record release { .type = Record::DataInput, .bus = bezelBus };
        release.SetCode(BusCode::bezelKey);
        release.Bytes()[0] = uint8_t(key);
        if (keysDown[key])
            AddInput(release);
    }
}

void DualPortController::ParseHeldBytes()
{
    std::span<const uint8_t> rest(received, held);
    while (!rest.empty()) {
        int length = LinkFrame::Find(rest);
        if (length == 0)
            break;
        TakeFrame(rest.first(length));
        rest = rest.subspan(length);
    }
    bool isLongList = rest.size() >= LinkFrame::serialHeaderSize && !LinkFrame::IsSerial(rest[1])
        && ReadBigEndian16(&rest[2]) > longestAwaitedList;
    held = rest.size() == sizeof received || isLongList ? 0 : int(rest.size());
    std::memmove(received, rest.data(), held);
}

void DualPortController::TakeFrame(std::span<const uint8_t> frame)
{
    uint8_t type = frame[1];
    const uint8_t* contents = &frame[LinkFrame::serialHeaderSize];
    int length = int(frame.size()) - LinkFrame::SerialSize(0);
    if (LinkFrame::IsSerial(type))
        SerialChannel::Get(type - LinkFrame::firstSerial).receiveQueue.Append(contents, length);
    else
        ReceiveTransferList(contents, length, type);
}

static void Translate(Record& record)
{
    for (const auto& translation : translations) {
        if (record.Code() == translation.sent) {
            record.SetCode(translation.delivered);
            record.bus = translation.bus;
            return;
        }
    }
}

// Turns a record as the simulation has sent it into one for the driver. False for the types that only
// controller and driver may send each other.
static bool MakeInput(Record& record, uint8_t listType)
{
    switch (record.type) {
    case Record::Data:
        record.type = Record::DataInput;
        Translate(record);
        return true;
    case Record::Request:
        record.type = Record::RequestInput;
        record.bus = 0;
        record.body[0] = listType;
        return true;
    case Record::DataInput: // these two are acknowledgements
    case Record::RequestInput:
        record.type = record.type == Record::DataInput ? Record::Data : Record::Request;
        record.bus = 0;
        record.body[0] = 1;
        return true;
    }
    return false;
}

void DualPortController::ReceiveTransferList(const uint8_t* list, int length, uint8_t listType)
{
    for (int at = 4; at + LinkFrame::recordSize <= length; at += LinkFrame::recordSize) {
        Record record;
        std::memcpy(&record, list + at, sizeof record);
        if (MakeInput(record, listType))
            AddInput(record);
    }
}

// Without a free struct the record is lost.
void DualPortController::AddInput(const Record& record)
{
    if (record.type == Record::DataInput && record.Code() == BusCode::bezelKey)
        keysDown[record.Bytes()[0]] = record.Bytes()[1] != 0;
    if (uint16_t offset = freeList.Pop()) {
        StructAt(offset) = record;
        inputList.Append(offset);
    }
}

void DualPortController::SendPortStatus()
{
    if (!announced) {
        Record status { .type = Record::DataInput, .bus = arincBus };
        status.SetCode(BusCode::portStatus);
        std::memset(status.Bytes(), 0xFF, 8);
        AddInput(status);
    }
    announced = true;

    while (requestCount > 0) {
        Record reply { .type = Record::DataInput, .bus = arincBus };
        reply.SetCode(BusCode::portReply);
        reply.Bytes()[0] = requests[--requestCount];
        reply.Bytes()[1] = 1; // the port
        AddInput(reply);
    }
}

// Data go to the simulation, port requests are noted, and every struct goes back to its owner.
void DualPortController::ProcessCommandList()
{
    DualPortList commands;
    commands.Load(DualPort::commandList);
    if (!commands.IsEmpty() && StructAt(commands.head).type == Record::Init) {
        CompleteInit(commands.head);
        commands.Clear(); // the driver's acknowledgement behind it is not looked at
    }

    uint8_t frame[LinkFrame::ListSize(LinkFrame::recordLimit)];
    int count = 0;
    while (uint16_t offset = commands.Pop()) {
        const Record& command = StructAt(offset);
        bool asksForPort = command.type == Record::Request && command.RequestCode() == BusCode::portRequest;
        if (command.type == Record::Data)
            std::memcpy(
                frame + LinkFrame::listHeaderSize + count++ * sizeof command, &command, sizeof command);
        else if (asksForPort && requestCount < int(std::size(requests)))
            requests[requestCount++] = command.RequestBytes()[0];
        (DualPort::BelongsToDriver(offset) ? inputList : freeList).Append(offset);
        if (count == LinkFrame::recordLimit)
            SendList(frame, std::exchange(count, 0));
    }
    if (count > 0)
        SendList(frame, count);
    commands.Store(DualPort::commandList);
}

void DualPortController::CompleteInit(uint16_t initOffset)
{
    Record& done = StructAt(DualPort::controllerPool);
    done.type = Record::InitDone;
    done.bus = 0;
    done.body[0] = 1;
    PublishInitStruct();
    freeList.Append(initOffset);
    enabled = true;
}

void DualPortController::SendList(uint8_t* frame, int count)
{
    int length = LinkFrame::ListSize(count);
    frame[0] = LinkFrame::opening;
    frame[1] = LinkFrame::displayList;
    WriteBigEndian16(frame + 2, count);
    ReadBytes(frame + 4, DualPort::commandList, 4);
    frame[length - 1] = LinkFrame::closing;
    link->Send(frame, length);
}

uint16_t DualPortController::ReadShort(uint16_t offset) const
{
    return uint16_t(ReadByte(offset) << 8 | ReadByte(offset + 1));
}

void DualPortController::WriteShort(uint16_t offset, uint16_t value)
{
    WriteByte(offset, HIBYTE(value));
    WriteByte(offset + 1, LOBYTE(value));
    if (offset == DualPort::doorbell)
        ProcessCommandList();
}

void DualPortController::ReadBytes(void* buffer, uint16_t offset, size_t count) const
{
    std::memcpy(buffer, memory + offset, std::min(count, sizeof memory - offset));
}

void DualPortController::WriteBytes(uint16_t offset, const void* data, size_t count)
{
    std::memcpy(memory + offset, data, std::min(count, sizeof memory - offset));
}

Record& DualPortController::StructAt(uint16_t offset) { return *reinterpret_cast<Record*>(memory + offset); }

bool DualPortController::Lock(int side)
{
    WaitForSingleObject(semaphores[side], INFINITE);
    return true;
}

void DualPortController::Unlock(int side) { ReleaseSemaphore(semaphores[side], 1, nullptr); }
