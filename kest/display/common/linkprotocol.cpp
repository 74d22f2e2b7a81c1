#include "kest/display/common/linkprotocol.h"

#include <iterator>

int LinkFrame::Find(std::span<const uint8_t>& bytes, int longest)
{
    for (; !bytes.empty(); bytes = bytes.subspan(1)) {
        if (bytes[0] != opening)
            continue;
        if (bytes.size() < serialHeaderSize)
            return 0;
        int length = Length(bytes.data());
        if (length < SerialSize(0) || length > longest)
            continue;
        if (size_t(length) > bytes.size())
            return 0;
        if (bytes[length - 1] == closing)
            return length;
    }
    return 0;
}

int ChannelOfBus(uint8_t bus)
{
    static constexpr struct {
        int channel;
        uint8_t buses[4];
    } channels[] = {
        { 0, { 25, 55, 100, 214 } },
        { 2, { 1, 86, 237 } },
        { 3, { 4, 39, 51, 205 } },
        { 4, { 26, 56, 103, 217 } },
        { 6, { 2, 87, 238 } },
        { 7, { 5, 40, 52, 206 } },
    };
    for (const auto& row : channels) {
        for (uint8_t known : row.buses) {
            if (known && known == bus)
                return row.channel;
        }
    }
    return otherChannel;
}

uint8_t BusOfChannel(int channel)
{
    static constexpr uint8_t buses[] = { 25, 116, 1, 4, 26, 117, 2, 5, 255 };
    return buses[unsigned(channel) < std::size(buses) ? channel : otherChannel];
}
