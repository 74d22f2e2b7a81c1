// The CRC-32 of font files and downloads: polynomial 0x04C11DB7, highest bit first, not inverted at the end.
#pragma once

#include <cstdint>

constexpr int crcBadArgument = 13;

void CrcInitTable();
uint32_t CrcUpdate(uint32_t crc, const void* bytes, int count);
// Goes on from *crc, so that pieces can be taken in one after another. 0, or crcBadArgument.
int CrcCompute(const void* bytes, int length, uint32_t* crc);
