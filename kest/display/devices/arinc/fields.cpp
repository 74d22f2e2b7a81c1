#include "kest/display/devices/arinc/fields.h"

#include "kest/generic/include/toint32.h"

#include <cmath>

constexpr uint32_t dataBits = 0x1FFFFC00;

enum : uint32_t { bnrFailure = 0, noComputedData = 1, bnrNormal = 3, bcdPlus = 0, bcdMinus = 3 };

void ArincWordField::Address(uint8_t naturalLabel, int newSdi, int newGroup)
{
    label = ReverseLabel(naturalLabel);
    sdi = newSdi;
    group = newGroup;
}

uint32_t ArincWordField::Complete(uint32_t data, uint32_t ssm) const
{
    return ArincParity::SetOdd((data & dataBits) | label | uint32_t(sdi) << 8 | ssm << 29);
}

void ArincScaledField::Define(
    uint8_t label, int msb, int lsb, int sdi, double resolution, int group, StatusValue9* destination)
{
    Address(label, sdi, group);
    this->msb = msb;
    this->lsb = lsb;
    this->resolution = resolution;
    this->destination = destination;
}

uint32_t ArincBnrField::Encode() const
{
    if (destination->status != StatusValid)
        return Complete(0, destination->status == StatusFailed ? bnrFailure : noComputedData);
    return Complete(uint32_t(ToInt32(destination->value / resolution)) << (lsb - 1), bnrNormal);
}

bool ArincBnrField::Decode(uint32_t word)
{
    *destination = { SignedWordBits(word, lsb, msb) * resolution, BnrStatusOfSsm(WordSsm(word)) };
    return true;
}

uint32_t ArincBcdField::Encode() const
{
    if (destination->status != StatusValid)
        return Complete(0, noComputedData);
    uint32_t number = uint32_t(ToInt32(std::abs(destination->value) / resolution));
    uint32_t digits = 0;
    for (int place = 0; place < 5; place++, number /= 10)
        digits |= number % 10 << (10 + 4 * place);
    return Complete(digits, destination->value >= 0 ? bcdPlus : bcdMinus);
}

bool ArincBcdField::Decode(uint32_t word)
{
    double number = 0, worth = 1;
    for (uint32_t digits = WordBits(word, lsb, msb); digits; digits >>= 4, worth *= 10)
        number += (digits & 15) * worth;

    uint32_t ssm = WordSsm(word);
    destination->value = (ssm == bcdMinus ? -number : number) * resolution;
    destination->status = ssm == bcdPlus || ssm == bcdMinus ? StatusValid : StatusNoData;
    return true;
}

void ArincDiscreteField::Define(uint8_t label, int sdi, int group, uint32_t* destination)
{
    Address(label, sdi, group);
    this->destination = destination;
}

uint32_t ArincDiscreteField::Encode() const
{
    return ArincParity::SetOdd((*destination & 0xFFFFFF00) | label);
}

bool ArincDiscreteField::Decode(uint32_t word)
{
    *destination = word;
    return true;
}

void ArincUnsignedField::Define(
    uint8_t label, int msb, int lsb, int sdi, int group, StatusValue5* destination)
{
    Address(label, sdi, group);
    this->msb = msb;
    this->lsb = lsb;
    this->destination = destination;
}

uint32_t ArincUnsignedField::Encode() const
{
    if (destination->status != StatusValid)
        return Complete(0, noComputedData);
    return Complete(uint32_t(destination->value) << 10, validSsm);
}

bool ArincUnsignedField::Decode(uint32_t word)
{
    destination->value = int32_t(WordBits(word, lsb, msb));
    destination->status = WordSsm(word) == validSsm ? StatusValid : StatusNoData;
    return true;
}
