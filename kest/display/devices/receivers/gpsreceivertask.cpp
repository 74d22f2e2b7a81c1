// The ports of a navigator's task, and what goes out on them.
#include "kest/display/devices/receivers/gpsreceivertask.h"

#include "kest/display/devices/arinc/word.h"
#include "kest/generic/include/toint32.h"

bool GPSReceiverTask::OpenReceivePort()
{
    return ports.OpenReceive({ input.portCode, BusCode::portReply, StatusCode() }, { input.channel });
}

constexpr uint8_t transmitter = 0; // which the navigators hear; bit 0 of a status message
constexpr uint8_t timeout[] = { 1, 0 }; // 256 ms

void GPSReceiverTask::ReadMessages(bool transmits)
{
    input.Clear();
    for (DatabusMessage message; ports.Read(message);) {
        input.Take(message);
        if (!transmits)
            continue;
        if (message.code == BusCode::portReply && message.data[0] == transmitter && message.data[2] == 0) {
            portStatus = message.data[1];
            requestPending = false;
            portReady = true;
        } else if (message.code == StatusCode() && message.data[2] >> transmitter & 1) {
            OnPortStatus();
        }
    }
}

void GPSReceiverTask::EnablePort()
{
    ports.Send(BusCode::portEnable, DatabusMessage::Request, input.channel,
        { transmitter, portStatus, 0, 0, 0, 0, 0, 0 });
}

void GPSReceiverTask::RequestPortStatus()
{
    portReady = false;
    portStatus = 0;
    ports.Send(BusCode::portRequest, DatabusMessage::Request, input.channel,
        { transmitter, timeout[0], timeout[1], 0, 0, 0, 0, 0 });
    requestPending = true;
}

void GPSReceiverTask::SendWords(uint32_t first, std::optional<uint32_t> second)
{
    uint64_t both = uint64_t(first) << 32 | second.value_or(0);
    auto byte = [both](int place) { return uint8_t(both >> (56 - 8 * place)); };
    uint8_t flag = second ? 0x80 : 0;
    ports.Send(BusCode::arincOutput + input.row, DatabusMessage::Data, input.channel,
        { flag, portStatus, byte(0), byte(1), byte(2), byte(3), byte(4), byte(5), byte(6), byte(7) });
}

void GPSReceiverTask::TransmitNavigation()
{
    int32_t shown = hsi.GetActiveSource();
    if (shown == wiring.gps || shown == wiring.vhf) {
        TransmitSelCrs();
        RetransmitLabel121();
        RetransmitGroundSpeed();
    }
    TransmitMagHdg();
}

void GPSReceiverTask::TransmitSelCrs()
{
    try {
        float course = wiring.gps == SourceGps1 ? hsi.GetGps1Course() : hsi.GetGps2Course();
        SendWords(EncodeCourse(course, hsi.GetActiveSource() == wiring.gps ? 1 : 2, wiring.sdi));
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext(wiring.courseContext);
    }
}

void GPSReceiverTask::TransmitMagHdg()
{
    try {
        SendWords(EncodeHeading(ahrs.GetMagHeading(), wiring.sdi));
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext(wiring.headingContext);
    }
}

// These two go on to the autopilot exactly as they came.
void GPSReceiverTask::RetransmitLabel121()
{
    if (rollSteeringWord)
        SendWords(WithLabelReversed(*rollSteeringWord));
}

void GPSReceiverTask::RetransmitGroundSpeed()
{
    if (groundSpeedWord)
        SendWords(WithLabelReversed(*groundSpeedWord));
}

// Bit 29 stands for 180 degrees, and the bits from the lowest up to 28 for the rest.
static uint32_t AngleWord(uint8_t label, float degrees, int lowest, uint32_t sdi)
{
    constexpr uint32_t normalOperation = 3u << 29;
    double angle = degrees == 360 ? 0 : degrees;
    bool upper = angle >= 180;
    uint32_t steps = 1u << (29 - lowest);
    uint32_t rest = uint32_t(ToInt32((upper ? angle - 180 : angle) * steps / 180)) % steps;
    return WithLabelReversed(label) | sdi << 8 | rest << (lowest - 1) | uint32_t(upper) << 28
        | normalOperation;
}

uint32_t GPSReceiverTask::EncodeCourse(float course, uint32_t mode, uint32_t sdi)
{
    return ArincParity::SetOdd(AngleWord(0100, course, 17, sdi) | mode << 11);
}

uint32_t GPSReceiverTask::EncodeHeading(float heading, uint32_t sdi)
{
    return ArincParity::SetOdd(AngleWord(0320, heading, 14, sdi));
}
