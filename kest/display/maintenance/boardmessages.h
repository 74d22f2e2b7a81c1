// What the display's three boards are asked on the data bus, and what they say.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"

#include <cstring>

namespace Board {
constexpr int hxbChannel = DatabusDriver::GetPrimarySideStatus(); // the main board
constexpr int bnrwChannel = DatabusDriver::GetOwnArincChannel(); // discretes and power
constexpr int dlntChannel = DatabusDriver::GetOwnReceiveChannel(); // lighting

constexpr int hxbValues = 6, bnrwValues = 8, dlntValues = 4; // how many sensed values each has

constexpr uint16_t sensedValueRequest = 2, sensedValue = 258;
constexpr uint16_t versionRequest = 7, version = 259;
constexpr uint16_t secondVersionRequest = 16381, secondVersion = 16382; // of BNRW's other processor
constexpr uint16_t statusWord = 510, linkStatus = 511;
}

template <typename Number> Number NumberAt(const DatabusMessage& message, int offset)
{
    Number number;
    std::memcpy(&number, message.data + offset, sizeof number);
    return number;
}

// True when the reply was the table's last entry. An index outside the table is ignored.
inline bool TakeSensedValue(std::span<uint16_t> table, const DatabusMessage& reply)
{
    size_t index = reply.data[0];
    if (index < table.size())
        table[index] = NumberAt<uint16_t>(reply, 2);
    return index == table.size() - 1;
}
