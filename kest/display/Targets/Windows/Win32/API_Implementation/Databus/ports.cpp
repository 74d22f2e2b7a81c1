#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/ports.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportcontroller.h"

#include <algorithm>

// Says where the next byte goes.
uint32_t MessageRing::CopyIn(uint32_t at, const void* data, uint32_t count)
{
    const auto* from = static_cast<const uint8_t*>(data);
    uint32_t first = std::min(count, size - at);
    std::copy_n(from, first, bytes + at);
    std::copy_n(from + first, count - first, bytes);
    return (at + count) % size;
}

bool MessageRing::Write(const void* header, uint32_t headerSize, const void* data, uint32_t dataSize)
{
    if (headerSize + dataSize > Free())
        return false;
    write = CopyIn(CopyIn(write, header, headerSize), data, dataSize);
    return true;
}

bool MessageRing::Read(void* buffer, uint32_t count)
{
    if (count > Available())
        return false;
    auto* to = static_cast<uint8_t*>(buffer);
    uint32_t at = read, first = std::min(count, size - at);
    std::copy_n(bytes + at, first, to);
    std::copy_n(bytes, count - first, to + first);
    read = (at + count) % size;
    return true;
}

bool MessageRing::WriteFromMemory(uint16_t offset, uint32_t count)
{
    uint8_t copy[size];
    if (count > Free() || offset + count > DPRAM_SIZE)
        return false;
    dualPortController.ReadBytes(copy, offset, count);
    return Write(copy, count);
}

bool MessageRing::ReadToMemory(uint16_t offset, uint32_t count)
{
    uint8_t copy[size];
    if (!Read(copy, count))
        return false;
    dualPortController.WriteBytes(offset, copy, count);
    return true;
}
