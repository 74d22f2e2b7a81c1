// The words of ARINC 429. Their bits are numbered from 1: the label in 1 to 8, the SDI in 9 and 10, data in
// 11 to 29, the SSM in 30 and 31, odd parity in 32. On the wire the label's bits are reversed.
#pragma once

#include "kest/display/blocks/status.h"

#include <bit>

constexpr uint32_t WordBits(uint32_t word, int lowest, int highest)
{
    return word << (32 - highest) >> (31 - highest + lowest);
}

// The highest bit is the sign.
constexpr int32_t SignedWordBits(uint32_t word, int lowest, int highest)
{
    return int32_t(word << (32 - highest)) >> (31 - highest + lowest);
}

constexpr bool IsBitSet(uint32_t word, int bit) { return WordBits(word, bit, bit); }
constexpr uint32_t WordSsm(uint32_t word) { return WordBits(word, 30, 31); }
constexpr uint32_t WordDigit(uint32_t word, int lowest) { return WordBits(word, lowest, lowest + 3); }

// From 0 up to 360 degrees: bit 29 is worth 180, and each one below it half as much.
constexpr double WordAngle(uint32_t word, int lowest)
{
    return WordBits(word, lowest, 29) * 180.0 / (1 << (29 - lowest));
}

// Between the label's order on the wire and its natural one, either way.
constexpr uint32_t WithLabelReversed(uint32_t word)
{
    uint32_t reversed = word & ~0xFFu;
    for (int bit = 0; bit < 8; bit++)
        reversed |= (word >> bit & 1) << (7 - bit);
    return reversed;
}

struct ArincParity {
    // Bit 32 is never cleared.
    static constexpr uint32_t SetOdd(uint32_t word)
    {
        return std::popcount(word << 1) % 2 == 0 ? word | 1u << 31 : word;
    }
};

constexpr NavStatus BnrStatusOfSsm(uint32_t ssm)
{
    constexpr NavStatus statuses[] = { StatusFailed, StatusNoData, StatusTest, StatusValid };
    return statuses[ssm & 3];
}

// In a message of the data bus a word's highest byte comes first.
constexpr uint32_t ReadWireWord(const uint8_t* bytes)
{
    return uint32_t(bytes[0]) << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3];
}

// For the GPS and VHF receivers, whose words have their labels in natural order and their parity checked.

constexpr uint32_t ReadWord(const uint8_t* bytes) { return WithLabelReversed(ReadWireWord(bytes)); }

constexpr bool CheckParity(uint32_t word) { return std::popcount(word) % 2 == 1; }

constexpr NavStatus DecodeSsmBnr(uint32_t word)
{
    return CheckParity(word) ? BnrStatusOfSsm(WordSsm(word)) : StatusFailed;
}

constexpr NavStatus DecodeSsmBcd(uint32_t word)
{
    constexpr NavStatus statuses[] = { StatusValid, StatusNoData, StatusTest, StatusValid };
    return CheckParity(word) ? statuses[WordSsm(word)] : StatusFailed;
}
