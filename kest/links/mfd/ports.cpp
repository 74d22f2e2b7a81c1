// What crosses the ports between the link and the multi-function display.
#include "kest/links/mfd/cshwmfd.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <utility>

void CSHWMFD::Send(Port port, std::span<const std::byte> bytes)
{
    display.PortSend(ports[port], bytes.data(), int(bytes.size()));
}

std::span<const uint8_t> CSHWMFD::Receive(Port port, std::span<uint8_t> buffer)
{
    const int count = display.PortReceive(ports[port], buffer.data(), int(buffer.size()), false);
    return buffer.first(std::clamp<int>(count, 0, buffer.size()));
}

void CSHWMFD::SendGpsWords(int receiver)
{
    const Port port = receiver == 0 ? rx1 : rx2;
    if (!IsConnected(port))
        return walkers[receiver].Reset();
    const GpsFeed& gps = inputs.gps[receiver];
    const int sdi = receiver + 1;
    WordBatch words;
    if (gps.statusWord.status != statusNoData)
        words.Add(
            LinkWords::EncodeDiscrete(0275, gps.statusWord.status, sdi, LinkWords::DataBits(gps.statusWord)));
    gps.AddWords(sdi, words);
    walkers[receiver].Step(gps.flightPlan, words);
    Send(port, std::as_bytes(words.Words()));

    uint8_t unwanted[1024];
    while (!Receive(port, unwanted).empty()) { }
}

void CSHWMFD::SendTrafficWords()
{
    std::lock_guard guard(mutex);
    if (!IsConnected(rx3))
        return;
    WordBatch words;
    inputs.traffic.AddWords(words);
    Send(rx3, std::as_bytes(words.Words()));
}

// A line of the engine monitor: fields that end with a comma, and the sum of their characters as a checksum.
class EngineLine {
public:
    void Add(const char* format, auto value)
    {
        length += std::min<size_t>(
            snprintf(text + length, longest - length + 1, format, value), longest - length);
    }

    std::span<const std::byte> Finished()
    {
        int16_t sum = 0;
        for (char character : std::span(text, length))
            sum = int16_t(sum + character);
        const size_t end = length + snprintf(text + length, sizeof text - length, "%04X\r\n", sum);
        return std::as_bytes(std::span(text, end));
    }

private:
    static constexpr size_t longest = 1000;
    char text[longest + 16];
    size_t length = 0;
};

void CSHWMFD::SendEngineLines()
{
    constexpr const char* names[] = { "AC", "MAP", "FF", "USED", "RPM", "OILP", "OILT", "OAT", "VDC1", "VDC2",
        "AMP1", "AMP2", "AMPB", "C1", "C2", "C3", "C4", "C5", "C6", "E1", "E2", "E3", "E4", "E5", "E6" };
    constexpr size_t withoutDecimals = 9;
    if (!IsConnected(com2))
        return;
    EngineLine header, values;
    for (size_t i = 0; i < std::size(names); i++) {
        header.Add("\"%s\",", names[i]);
        values.Add(i < withoutDecimals ? "%.0f," : "%0f,", inputs.engine[i]);
    }
    Send(com2, header.Finished());
    Send(com2, values.Finished());
}

void CSHWMFD::SendSerialOutput()
{
    const MfdLinkInputs::Bytes& output = inputs.serialOutput;
    if (IsConnected(com1) && output.length > 0)
        Send(com1, std::as_bytes(std::span(output.data).first(output.length)));
}

// The aircraft has no weather radar: the port is only kept in order.
void CSHWMFD::SendRadarPackets() { IsConnected(radar); }

// The labels are compared as they come, without reversing their bits.
static void PublishWord(uint32_t word, MfdLinkBlock& published)
{
    const bool isNormal = FieldOfWord(word, 30, 31) == 3;
    auto publish = [&](auto& record, auto value) {
        record.status = isNormal ? statusNormal : statusFailure;
        if (isNormal)
            record.value = value;
    };
    if (uint8_t(word) == 0x9D)
        publish(published.arincValue, FieldOfWord(word, 19, 29) / 2.0);
    if (uint8_t(word) == 0x50) {
        publish(published.arincFirst, FieldOfWord(word, 17, 24));
        publish(published.arincSecond, FieldOfWord(word, 11, 16));
    }
}

void CSHWMFD::ReadTransmitWords()
{
    if (!IsConnected(tx4))
        return;
    uint8_t buffer[5000];
    for (std::span<const uint8_t> bytes; !(bytes = Receive(tx4, buffer)).empty();) {
        for (uint32_t word; bytes.size() >= sizeof word; bytes = bytes.subspan(sizeof word)) {
            memcpy(&word, bytes.data(), sizeof word);
            PublishWord(word, published);
        }
    }
}

// Two bytes: the values, and a mask of those that are valid.
void CSHWMFD::ReadControlDiscretes()
{
    uint8_t buffer[2];
    const int present = IsConnected(ttl1) && Receive(ttl1, buffer).size() == 2 ? buffer[0] & buffer[1] : 0;
    published.discreteA = present & 0x08;
    published.discreteB = present & 0x04;
}

// 0x5A 0xA5, the length with its high byte first, the payload, 0xED 0xED
void CSHWMFD::ExchangeWeatherFrames()
{
    constexpr size_t framing = 6;
    if (!IsConnected(com4))
        return;
    std::array<uint8_t, 1024> frame;
    const size_t size = Receive(com4, frame).size();
    if (size > framing && frame[0] == 0x5A && frame[1] == 0xA5
        && size_t(frame[2] << 8 | frame[3]) == size - framing && frame[size - 2] == 0xED
        && frame[size - 1] == 0xED) {
        published.weatherCommandsLength = int32_t(size - framing);
        std::copy_n(&frame[4], size - framing, published.weatherCommands.begin());
    }

    const size_t length = std::exchange(inputs.weather.length, 0);
    if (length == 0 || length + framing > frame.size())
        return;
    frame = { 0x5A, 0xA5, uint8_t(length >> 8), uint8_t(length) };
    std::fill_n(std::copy_n(inputs.weather.data.begin(), length, &frame[4]), 2, 0xED);
    Send(com4, std::as_bytes(std::span(frame).first(length + framing)));
}

// STX, the record, CR, '.', two bytes, ETX
void CSHWMFD::ReceiveCom3()
{
    constexpr size_t framing = 6;
    uint8_t bytes[1024];
    const size_t size = IsConnected(com3) ? Receive(com3, bytes).size() : 0;
    if (size < framing || size - framing > published.com3Data.size() || bytes[0] != 0x02
        || bytes[size - 5] != '\r' || bytes[size - 4] != '.' || bytes[size - 1] != 0x03)
        return;
    published.com3Length = int32_t(size - framing);
    std::copy_n(&bytes[1], size - framing, published.com3Data.begin());
}
