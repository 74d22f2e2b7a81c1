#include "kest/display/devices/arinc/arincinputtask.h"

#include "kest/display/setup/systemsetup.h"

ArincInputTask arincInputTask;

bool ArincInputTask::Init()
{
    AssignInputs();
    bool portsOpen = OpenPorts();
    return receivers.SetupAll() && portsOpen;
}

void ArincInputTask::AssignInputs()
{
    for (int row = 0; row < ArincPortTable::rows; row++) {
        rows[row] = {};
        for (int input = 0; input < ArincPortTable::inputs; input++) {
            int32_t device = systemSetup.GetInputDevice(row, input);
            bool hasOwnTask = device >= InputDevice::gps1 && device <= InputDevice::vhf2;
            if (device == InputDevice::none || hasOwnTask)
                continue;
            rows[row].codes.push_back(ArincPortTable::GetPort(row, input));
            ArincPortTable::SetDevice(row, input, device);
        }
    }
}

bool ArincInputTask::OpenPorts()
{
    bool all = true;
    for (int row = 0; row < ArincPortTable::rows; row++) {
        if (!rows[row].codes.empty())
            all &= rows[row].port.OpenReceive(rows[row].codes, { ArincPortTable::GetChannel(row) });
    }
    return all;
}

void ArincInputTask::Input()
{
    for (Row& row : rows)
        row.port.Input();
}

void ArincInputTask::Run()
{
    DatabusMessage message;
    for (Row& row : rows) {
        while (row.port.Read(message))
            HandleMessage(message, ArincPortTable::FindDevice(message.code));
    }
}

void ArincInputTask::Output()
{
    for (Row& row : rows)
        row.port.Output();
    receivers.PublishAll();
}

// A flag byte for each of two words, then the words.
void ArincInputTask::HandleMessage(const DatabusMessage& message, int32_t device)
{
    constexpr uint8_t errorFlags = 7, twoWords = 0x80;
    const uint8_t* data = message.data;
    if (!(data[0] & errorFlags))
        receivers.HandleWord(ReadWireWord(data + 2), device);
    if (data[0] & twoWords && !(data[1] & errorFlags))
        receivers.HandleWord(ReadWireWord(data + 6), device);
}
