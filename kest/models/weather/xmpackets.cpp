#include "kest/models/weather/xmpackets.h"

#include "kest/generic/include/toint32.h"
#include "kest/models/weather/xmproducts.h"

#include <algorithm>

constexpr uint8_t packetFollows = 234, packetRecord = 208;
constexpr size_t longestChunk = 501, longestLine = 511, textHeader = 22; // what displays are made for

void AppendRecord(XmRadioBlock& output, uint8_t type, std::initializer_list<std::span<const uint8_t>> parts)
{
    size_t size = 1;
    for (std::span<const uint8_t> part : parts)
        size += part.size();
    if (output.count + size > output.data.size())
        return;
    output.data[output.count++] = type;
    for (std::span<const uint8_t> part : parts) {
        std::ranges::copy(part, output.data.begin() + output.count);
        output.count += int32_t(part.size());
    }
}

static void SendPacket(XmRadioBlock& output, std::string_view chunk)
{
    const uint16_t crc = Crc16(chunk);
    const uint8_t sign = crc & 0x8000 ? 0xFF : 0;
    const uint8_t header[] = { 0, 0, 0, 0, uint8_t(chunk.size() >> 8), uint8_t(chunk.size()), sign, sign,
        uint8_t(crc >> 8), uint8_t(crc) };
    AppendRecord(output, packetFollows);
    AppendRecord(
        output, packetRecord, { header, { reinterpret_cast<const uint8_t*>(chunk.data()), chunk.size() } });
}

// Each line ends with a zero and the last with two more; the whole has an even length.
static void WriteLines(std::string& stream, std::string_view text)
{
    for (size_t end; (end = text.find('\n')) != text.npos && end > 0; text.remove_prefix(end + 1))
        stream.append(text.substr(0, std::min(end, longestLine))).push_back('\0');
    stream.append(2 + stream.size() % 2, '\0');
}

bool XmTransmission::Fits(std::string_view file, int id)
{
    Begin(file, id);
    const size_t length = productStream.size() + (IsTextProduct(id) ? textHeader : 0);
    End();
    return length <= longest;
}

void XmTransmission::Begin(std::string_view file, int id)
{
    End();
    if (IsTextProduct(id))
        WriteLines(productStream, file);
    else
        productStream = file;
    transmitting = true;
}

void XmTransmission::End()
{
    productStream.clear();
    transmitting = prefixSent = false;
    sentCount = 0;
}

void XmTransmission::SendProductChunk(
    XmRadioBlock& output, int id, int subId, double latitude, double longitude)
{
    const size_t emptySize = IsTextProduct(id) ? 2 : 0;
    if (productStream.size() <= emptySize)
        return End();
    if (!prefixSent) {
        SendPrefix(output, id, subId, latitude, longitude);
        prefixSent = true;
        return;
    }
    const std::string_view chunk = std::string_view(productStream).substr(sentCount, longestChunk);
    SendPacket(output, chunk);
    sentCount += chunk.size();
    if (sentCount == productStream.size())
        End();
}

void XmTransmission::SendPrefix(
    XmRadioBlock& output, int id, int subId, double latitude, double longitude) const
{
    char prefix[4 + textHeader];
    size_t size = 0;
    auto add = [&](uint32_t number, int width) {
        for (int i = 0; i < width; i++)
            prefix[size++] = char(number >> 8 * i);
    };
    const uint32_t length = uint32_t(productStream.size());
    add(0xCDAB, 2);
    add(length + (IsTextProduct(id) ? textHeader : 0), 2);
    if (IsTextProduct(id)) {
        add(id, 1);
        add(subId, 1);
        add(length, 4);
        add(length, 4);
        add(XmTime::Now().seconds, 4);
        add(ToInt32(latitude * 1'000'000), 4);
        add(ToInt32(longitude * 1'000'000), 4);
    }
    SendPacket(output, { prefix, size });
}
