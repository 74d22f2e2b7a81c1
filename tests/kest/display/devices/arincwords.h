// ARINC words as the units make them: in natural label order, with their parity.
#pragma once

#include "kest/display/devices/arinc/word.h"

#include <array>
#include <cmath>
#include <vector>

using Words = std::vector<uint32_t>;

inline uint32_t Word(uint8_t label, uint32_t ssm, uint32_t bits = 0)
{
    return ArincParity::SetOdd(label | bits | ssm << 29);
}

constexpr uint32_t At(int lowestBit, uint32_t value) { return value << (lowestBit - 1) & 0x1FFFFF00; }

inline uint32_t Bnr(uint8_t label, double value, double resolution, int lowestBit)
{
    return Word(label, 3, At(lowestBit, uint32_t(std::lround(value / resolution))));
}

inline uint32_t Angle(uint8_t label, double degrees) { return Bnr(label, degrees, 180.0 / 4096, 17); }
constexpr uint32_t Damaged(uint32_t word) { return word ^ 1u << 31; }

// The bytes of the messages that carry them, two to each.
template <typename Send> void InMessages(const Words& words, Send send)
{
    for (size_t first = 0; first < words.size(); first += 2) {
        size_t count = std::min<size_t>(2, words.size() - first);
        std::array<uint8_t, 10> data { uint8_t(count == 2 ? 0x80 : 0) };
        for (size_t byte = 0; byte < 4 * count; byte++)
            data[2 + byte] = uint8_t(WithLabelReversed(words[first + byte / 4]) >> (24 - byte % 4 * 8));
        send(data);
    }
}
