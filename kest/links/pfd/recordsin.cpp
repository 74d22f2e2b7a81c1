// What the display sends back. Whatever isn't known here is passed over.
#include "kest/display/common/telegram.h"
#include "kest/links/pfd/cshwpfd.h"

#include <algorithm>
#include <cstring>

void CSHWPFD::Arrival::Note(int32_t tick)
{
    largestGap = std::max(largestGap, tick - last);
    last = tick;
}

// Empty when the frame is shorter than it says.
static std::span<const uint8_t> SerialPayload(std::span<const uint8_t> frame)
{
    const int length = LinkFrame::Length(frame.data());
    if (length < LinkFrame::SerialSize(0) || size_t(length) > frame.size())
        return {};
    return frame.subspan(LinkFrame::serialHeaderSize, length - LinkFrame::SerialSize(0));
}

void CSHWPFD::ReceiveFrames()
{
    for (auto frame = host.ReceiveFrame(); !frame.empty(); frame = host.ReceiveFrame()) {
        if (frame.size() < LinkFrame::serialHeaderSize)
            continue;
        if (frame[1] == LinkFrame::firstSerial)
            ReceiveSensorCommand(SerialPayload(frame));
        else if (LinkFrame::IsSerial(frame[1]))
            ReceiveSerialOutput(SerialPayload(frame));
        else
            ReceiveListFrame(frame);
    }
}

void CSHWPFD::ReceiveListFrame(std::span<const uint8_t> frame)
{
    listFrames.Note(tickCount);
    const int count = ReadBigEndian16(&frame[2]);
    for (int i = 0; i < count && size_t(LinkFrame::ListSize(i + 1)) <= frame.size(); i++) {
        DualPortStruct record;
        memcpy(&record, &frame[LinkFrame::listHeaderSize + i * sizeof record], sizeof record);
        if (record.Code() == BusCode::arincOutput)
            ReceiveArincWord(record);
        else if (record.Code() == BusCode::analogOutput)
            ReceiveAnalog(record);
        else if (record.Code() == BusCode::discreteOutput)
            ReceiveDiscretes(record);
    }
}

// Only the first word of a record is read.
void CSHWPFD::ReceiveArincWord(const DualPortStruct& record)
{
    arincWords.Note(tickCount);
    const uint32_t word = ReadBigEndian16(record.Bytes() + 2) << 16 | ReadBigEndian16(record.Bytes() + 4);
    const uint8_t label = ReverseLabel(uint8_t(word));
    const bool isNormal = FieldOfWord(word, 30, 31) == 3;
    auto take = [&](StatusDouble& target, BnrScale scale) {
        target.status = isNormal ? statusNormal : statusFailure;
        if (isNormal)
            target.value = DecodeBnr(word, scale);
    };
    if (label == 0211)
        take(received.totalAirTemperature, { 0.25, 11 });
    if (label == 0203)
        take(received.pressureAltitude, { 1, 17 });

    const int sdi = FieldOfWord(word, 9, 10);
    if (sdi != 1 && sdi != 2)
        return;
    const int own = sdi - 1, other = 1 - own;
    switch (label) {
    case 0100:
        take(received.selectedCourse[own], bnrAngle);
        if (isNormal)
            received.selectedCourseMode[own] = uint8_t(FieldOfWord(word, 12, 13));
        break;
    case 0121:
        take(received.rollSteering[own], bnrRollSteering);
        received.rollSteering[other].SetStatusNoData();
        rollSteeringWords.Note(tickCount);
        break;
    case 0312:
        take(received.groundSpeed[own], bnrEighths);
        received.groundSpeed[other].SetStatusNoData();
        break;
    case 0320:
        take(received.magneticHeading[own], bnrFineAngle);
        break;
    }
}

// By the converter's number. Ten bits span its range of volts; the divisors are the volts for each unit.
void CSHWPFD::ReceiveAnalog(const DualPortStruct& record)
{
    const double share = (ReadBigEndian16(record.Bytes() + 2) >> 6) / 1024.0;
    switch (record.Bytes()[0]) {
    case 0:
        received.verticalSpeedReference = (share * 10 - 5) * 100 / 0.13;
        break;
    case 2:
        received.headingError = (13.85 - share * 27.7) / 0.55;
        break;
    case 3:
        received.courseError = (13.85 - share * 27.7) / 0.21;
        break;
    case 4:
        received.verticalDeviation = (1 - share * 2) / 0.15;
        break;
    case 5:
        received.lateralDeviation = (1 - share * 2) / 0.15;
        break;
    }
}

void CSHWPFD::ReceiveDiscretes(const DualPortStruct& record)
{
    const unsigned mask = ReadBigEndian16(record.Bytes() + 6), values = ReadBigEndian16(record.Bytes() + 8);
    for (size_t bit = 0; bit < received.autopilotDiscretes.size(); bit++) {
        if (mask >> bit & 1)
            received.autopilotDiscretes[bit] = values >> bit & 1;
    }
}

void CSHWPFD::ReceiveSensorCommand(std::span<const uint8_t> payload)
{
    constexpr size_t idPlace = offsetof(TelegramHeader, id);
    if (payload.size() > idPlace && payload[idPlace] == fastErectCommand)
        fastErectRequested = true;
}

// All seven channels share the one buffer, and the latest frame wins.
void CSHWPFD::ReceiveSerialOutput(std::span<const uint8_t> payload)
{
    serialOutputLength = payload.size() <= serialOutput.size() ? int32_t(payload.size()) : 0;
    std::copy_n(payload.begin(), serialOutputLength, serialOutput.begin());
}

void CSHWPFD::WatchLink()
{
    constexpr int patience = 5; // ticks
    auto lose = [](std::array<StatusDouble, 2>& values) {
        for (StatusDouble& value : values)
            value.SetStatusNoData();
    };
    if (tickCount - rollSteeringWords.last > patience)
        lose(received.rollSteering);
    if (tickCount - arincWords.last <= patience)
        return;
    lose(received.selectedCourse);
    lose(received.rollSteering);
    lose(received.magneticHeading);
    lose(received.groundSpeed);
    received.totalAirTemperature.SetStatusNoData();
    received.pressureAltitude.SetStatusNoData();
}
