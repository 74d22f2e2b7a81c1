// Values that come over a port, and the ARINC 429 words that carry most of them.
#pragma once

#include <bit>
#include <cstdint>
#include <optional>
#include <windows.h>

namespace Mfd {

using Value = std::optional<double>;

// Tells how long ago something happened.
class Moment {
public:
    void Note() { tick = GetTickCount(); }
    bool IsWithin(DWORD milliseconds) const { return tick && GetTickCount() - *tick <= milliseconds; }

private:
    std::optional<DWORD> tick;
};

constexpr DWORD patience = 1000; // ms for which a value holds without a new one

class Reading {
public:
    void Set(Value next) { value = next, received.Note(); }
    Value Get() const { return received.IsWithin(patience) ? value : std::nullopt; }

private:
    Value value;
    Moment received;
};

// An ARINC 429 word. Bits count from 1.
struct Word {
    uint32_t bits;

    uint32_t Field(int first, int last) const { return bits << (32 - last) >> (31 - last + first); }
    bool HasOddParity() const { return std::popcount(bits) % 2; }

    int Label() const
    {
        int label = 0;
        for (int bit = 1; bit <= 8; bit++)
            label = label << 1 | Field(bit, bit);
        return label;
    }

    // The number from bit `first` up to its sign in bit 29; nothing unless the word says normal operation.
    Value Number(int first, double resolution) const
    {
        return Field(30, 31) == 3 ? Value((int32_t(bits << 3) >> (first + 2)) * resolution) : std::nullopt;
    }
};

}
