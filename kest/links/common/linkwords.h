// ARINC 429 words, as both display links make them. Bits count from 1, the lowest: the label with its bits
// reversed in 1 to 8, the SDI in 9 and 10, data in 11 to 29, the SSM in 30 and 31, parity in 32.
#pragma once

#include "kest/components/values/status.h"

#include <span>

constexpr uint32_t WordBit(int number, bool isSet = true) { return uint32_t(isSet) << (number - 1); }

// A value in the bits first to last; what doesn't fit is cut off.
constexpr uint32_t WordField(int first, int last, uint32_t value)
{
    return (value & ((2u << (last - first)) - 1)) << (first - 1);
}

constexpr uint32_t FieldOfWord(uint32_t word, int first, int last)
{
    return word >> (first - 1) & ((2u << (last - first)) - 1);
}

// A binary number (BNR): what one step is worth, and how many bits it has below the sign in bit 29.
struct BnrScale {
    double resolution;
    int bits;
    bool endsAtMost = false; // larger values saturate; others, such as angles, wrap
};

constexpr BnrScale bnrCount { 1, 20 }, bnrPosition { 180.0 / (1 << 20), 20 }, bnrAngle { 180.0 / 4096, 12 },
    bnrFineAngle { 180.0 / 32768, 15 }, bnrEighths { 0.125, 15, true }, bnrRollSteering { 0.01, 14 };

// The encoders leave the parity to whoever adds the word's last field.
struct LinkWords {
    static uint8_t ReverseLabel(uint8_t label);
    static uint32_t SetOddParity(uint32_t word);

    static uint32_t EncodeBnr(uint8_t label, SignalStatus status, int sdi, double value, BnrScale scale);
    static uint32_t EncodeDiscrete(uint8_t label, SignalStatus status, int sdi, uint32_t data);
    static uint32_t EncodeBcd(uint8_t label, SignalStatus status, int sdi, double value, double scale);
    static double DecodeBnr(uint32_t word, BnrScale scale);

    static uint32_t DataBits(const StatusBits& record);
};

// The words of one receiver in one cycle, each with its parity.
class WordBatch {
public:
    void Add(uint32_t word);
    // A value without data is left out.
    void AddBnr(uint8_t label, int sdi, const StatusDouble& value, BnrScale scale, uint32_t extraBits = 0);

    std::span<const uint32_t> Words() const { return { words.data(), count }; }

private:
    std::array<uint32_t, 256> words;
    size_t count = 0;
};
