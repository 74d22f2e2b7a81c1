#include "kest/display/common/telegram.h"

#include <bit>

static_assert(std::endian::native == std::endian::little, "telegrams and blocks are used as they lie");

uint16_t TelegramPayloadChecksum(const void* data, int length)
{
    const auto* bytes = static_cast<const uint8_t*>(data);
    uint32_t sum = 0;
    for (int i = 0; i + 1 < length; i += 2)
        sum += bytes[i] | bytes[i + 1] << 8;
    if (length % 2 == 1)
        sum += bytes[length - 1] << 8;
    while (sum > 0xFFFF)
        sum = (sum & 0xFFFF) + (sum >> 16);
    return uint16_t(~sum);
}

uint8_t TelegramHeader::ComputeChecksum() const
{
    return uint8_t(
        -(start + unitClass + variant + id + length + (payloadChecksum & 0xFF) + (payloadChecksum >> 8)));
}

void SealTelegram(void* telegram, int length)
{
    auto* header = static_cast<TelegramHeader*>(telegram);
    header->payloadChecksum = TelegramPayloadChecksum(header + 1, length - int(sizeof *header));
    header->check = header->ComputeChecksum();
}
