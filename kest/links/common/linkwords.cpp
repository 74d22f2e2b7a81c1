#include "kest/links/common/linkwords.h"

#include <algorithm>
#include <bit>
#include <cmath>

uint8_t LinkWords::ReverseLabel(uint8_t label)
{
    uint8_t reversed = 0;
    for (int bit = 0; bit < 8; bit++)
        reversed = uint8_t(reversed << 1 | (label >> bit & 1));
    return reversed;
}

uint32_t LinkWords::SetOddParity(uint32_t word)
{
    return word | WordBit(32, std::popcount(FieldOfWord(word, 1, 31)) % 2 == 0);
}

static uint32_t Frame(uint8_t label, int sdi, int ssm)
{
    return LinkWords::ReverseLabel(label) | WordField(9, 10, sdi) | WordField(30, 31, ssm);
}

// No computed data and a test have the same SSM in every kind of word; the kinds differ in the other two.
static int Ssm(SignalStatus status, int ofFailure, int ofNormal)
{
    return status == statusFailure ? ofFailure : status == statusNormal ? ofNormal : status;
}

// A number of 20 bits reaches down into the SDI, and the two are ORed.
uint32_t LinkWords::EncodeBnr(uint8_t label, SignalStatus status, int sdi, double value, BnrScale scale)
{
    int32_t steps = status == statusNormal ? ToInt32(value / scale.resolution) : 0;
    if (scale.endsAtMost)
        steps = std::clamp(steps, -(1 << scale.bits), (1 << scale.bits) - 1);
    return Frame(label, sdi, Ssm(status, 0, 3)) | WordField(29 - scale.bits, 29, steps);
}

uint32_t LinkWords::EncodeDiscrete(uint8_t label, SignalStatus status, int sdi, uint32_t data)
{
    return Frame(label, sdi, Ssm(status, 3, 0)) | data;
}

uint32_t LinkWords::EncodeBcd(uint8_t label, SignalStatus status, int sdi, double value, double scale)
{
    uint32_t word = Frame(label, sdi, Ssm(status, 0, value < 0 ? 3 : 0));
    int number = ToInt32(std::fmin(std::round(std::abs(value * scale)), 79999));
    for (int first = 11; number > 0; first += 4, number /= 10)
        word |= WordField(first, first + 3, number % 10);
    return word;
}

double LinkWords::DecodeBnr(uint32_t word, BnrScale scale)
{
    return (int32_t(word << 3) >> (31 - scale.bits)) * scale.resolution;
}

uint32_t LinkWords::DataBits(const StatusBits& record)
{
    uint32_t data = 0;
    for (int number = StatusBits::firstBit; bool isSet : record.bits)
        data |= WordBit(number++, isSet);
    return data;
}

void WordBatch::Add(uint32_t word)
{
    if (count < words.size())
        words[count++] = LinkWords::SetOddParity(word);
}

void WordBatch::AddBnr(uint8_t label, int sdi, const StatusDouble& value, BnrScale scale, uint32_t extraBits)
{
    if (value.status != statusNoData)
        Add(LinkWords::EncodeBnr(label, value.status, sdi, value.value, scale) | extraBits);
}
