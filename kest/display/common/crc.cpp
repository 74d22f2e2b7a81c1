#include "kest/display/common/crc.h"

#include <array>

using CrcTable = std::array<uint32_t, 256>;

static constexpr CrcTable MakeTable()
{
    CrcTable table {};
    for (uint32_t i = 0; i < table.size(); i++) {
        uint32_t entry = i << 24;
        for (int bit = 0; bit < 8; bit++)
            entry = entry & 0x80000000 ? entry << 1 ^ 0x04C11DB7 : entry << 1;
        table[i] = entry;
    }
    return table;
}

static constexpr CrcTable table = MakeTable();

void CrcInitTable() { } // the compiler has built it

uint32_t CrcUpdate(uint32_t crc, const void* bytes, int count)
{
    for (int i = 0; i < count; i++)
        crc = crc << 8 ^ table[crc >> 24 ^ static_cast<const uint8_t*>(bytes)[i]];
    return crc;
}

int CrcCompute(const void* bytes, int length, uint32_t* crc)
{
    if (!bytes || !crc || length <= 0)
        return crcBadArgument;
    *crc = CrcUpdate(*crc, bytes, length);
    return 0;
}
