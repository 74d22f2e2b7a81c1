#pragma once

#include "kest/display/common/crc.h"

// The checksum in both kinds of download: the CRC-32 that crc.h describes.
struct Crc32 {
    static uint32_t Update(uint32_t crc, const void* data, int length)
    {
        return CrcUpdate(crc, data, length);
    }
};
