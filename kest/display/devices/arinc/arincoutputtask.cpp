#include "kest/display/devices/arinc/arincoutputtask.h"

constexpr int channel = DatabusDriver::GetOwnArincChannel();
constexpr uint16_t side = DatabusDriver::IsAlternateSide(); // 0 or 1, which is added to the codes
constexpr uint16_t dataCode = BusCode::arincOutput + side, statusCode = BusCode::portStatus + side;

bool ArincOutputTask::OpenPorts()
{
    return ports.OpenReceive({ BusCode::portReply, statusCode }, { channel }) && ports.OpenTransmit();
}

void ArincOutputTask::BeginCycle()
{
    cycle = (cycle + 1) % 10000;
    for (DatabusMessage message; ports.Read(message);) {
        const uint8_t* data = message.data; // [2]: a reply's error, or a bit for each transmitter to set up
        if (message.code == BusCode::portReply && data[0] == transmitter.number && data[2] == 0) {
            valueByte = data[1];
            configured = true;
            requestPending = false;
        } else if (message.code == statusCode && data[2] >> transmitter.number & 1 && !requestPending) {
            configured = false;
            Configure();
            Request();
        }
    }
}

void ArincOutputTask::Configure()
{
    ports.Send(BusCode::portEnable, DatabusMessage::Request, channel,
        { transmitter.number, valueByte, 0, 0, 0, 0, 0, 0 });
}

void ArincOutputTask::Request()
{
    valueByte = 0;
    requestPending = transmitter.awaitsReply;
    ports.Send(BusCode::portRequest, DatabusMessage::Request, channel,
        { transmitter.number, uint8_t(transmitter.timeout >> 8), uint8_t(transmitter.timeout), 0, 0, 0, 0,
            0 });
}

void ArincOutputTask::SendFastGroups()
{
    SendGroup(EveryCycle);
    SendGroup(cycle % 2 ? OddCycles : EvenCycles);
}

void ArincOutputTask::SendGroupEvery(uint32_t cycles, ArincGroup group)
{
    if (cycle % cycles == 0)
        SendGroup(group);
}

void ArincOutputTask::SendGroup(ArincGroup group)
{
    constexpr uint8_t twoWords = 0x80;
    if (!configured)
        return;
    for (auto words = table->Collect(group); !words.empty();) {
        size_t count = std::min<size_t>(words.size(), 2);
        DatabusMessage message { .code = dataCode, .length = 10, .destination = channel };
        message.data[0] = transmitter.number | (count == 2 ? twoWords : 0);
        message.data[1] = valueByte;
        for (size_t i = 0; i < count; i++) {
            WriteBigEndian16(message.data + 2 + 4 * i, words[i] >> 16);
            WriteBigEndian16(message.data + 4 + 4 * i, words[i]);
        }
        ports.Send(message);
        words = words.subspan(count);
    }
}
