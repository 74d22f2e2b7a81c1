#include "kest/display/devices/autopilot/outputchannels.h"

#include "kest/generic/include/toint32.h"

#include <algorithm>
#include <cmath>

constexpr int channel = DatabusDriver::GetOwnArincChannel();
constexpr uint16_t side = DatabusDriver::IsAlternateSide(); // the other side's codes are higher by one

constexpr uint8_t firstAnalogNumber = 32, discreteNumber = 49;
constexpr uint16_t replyTimeout = 500; // ms
constexpr uint16_t drivenLines = 0x3FFF;

static constexpr uint8_t High(int word) { return uint8_t(word >> 8); }
static constexpr uint8_t Low(int word) { return uint8_t(word); }

uint16_t ToDacCode(DacKind kind, float value)
{
    struct Span {
        float atZero, atFullScale;
    };
    constexpr Span spans[] = { { 1, -1 }, { 0, 10 }, { 13.85f, -13.85f } };
    auto [from, to] = spans[int(kind)];
    float share = (value - from) / (to - from);
    return uint16_t(std::clamp(ToInt32(std::clamp(share, 0.f, 1.f) * 1024), 0, 1023));
}

void OutputChannel::TakeReply(const uint8_t* payload)
{
    if (payload[0] != number)
        return;
    requestPending = false;
    if (payload[2] != 0) // refused
        return;
    valueByte = payload[1];
    configured = true;
}

void OutputChannel::SetUp(BusPorts& ports, const RestingState& resting)
{
    if (requestPending)
        return;
    auto send = [&](uint16_t code, uint8_t second, uint8_t third) {
        ports.Send(code, DatabusMessage::Request, channel,
            { number, second, third, resting[0], resting[1], resting[2], resting[3], resting[4] });
    };
    send(BusCode::portEnable, valueByte, 0);
    send(BusCode::portRequest, High(replyTimeout), Low(replyTimeout));
    requestPending = true;
    configured = false;
}

AnalogOutputChannel::AnalogOutputChannel(uint8_t index, uint8_t statusMask, DacKind kind, float neutral)
    : OutputChannel(firstAnalogNumber + index)
    , index(index)
    , statusMask(statusMask)
    , kind(kind)
    , neutral(neutral)
{
}

// A code travels in the upper ten bits of sixteen.
void AnalogOutputChannel::TakePortStatus(BusPorts& ports, const uint8_t* payload)
{
    int code = ToDacCode(kind, neutral) << 6;
    if (payload[3] & statusMask)
        SetUp(ports, { High(code), Low(code) });
}

void AnalogOutputChannel::Send(BusPorts& ports, double value) const
{
    if (!configured)
        return;
    int code = ToDacCode(kind, std::isnan(value) ? neutral : float(value)) << 6;
    ports.Send(BusCode::analogOutput + side, DatabusMessage::Data, channel,
        { index, valueByte, High(code), Low(code) });
}

DiscreteOutputChannel::DiscreteOutputChannel()
    : OutputChannel(discreteNumber)
{
}

void DiscreteOutputChannel::TakePortStatus(BusPorts& ports, const uint8_t* payload)
{
    if (payload[6] == 0xFF && payload[7] == 0xFF)
        SetUp(ports, { 0, High(drivenLines), Low(drivenLines), High(initialWord), Low(initialWord) });
}

void DiscreteOutputChannel::Send(BusPorts& ports) const
{
    if (!configured)
        return;
    ports.Send(BusCode::discreteOutput + side, DatabusMessage::Data, channel,
        { 0, valueByte, 0, 0, 0, 0, High(drivenLines), Low(drivenLines), High(word), Low(word) });
}
