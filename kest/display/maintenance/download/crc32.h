#pragma once

#include "kest/display/common/crc.h"

// The checksum of both downloads, the same CRC-32 as that of the data blocks.
struct Crc32 {
    static uint32_t Update(uint32_t crc, const void* data, int length)
    {
        return CrcUpdate(crc, data, length);
    }
};
