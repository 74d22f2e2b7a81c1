#include "kest/display/devices/arinc/fields.h"
#include "kest/display/devices/arinc/porttable.h"
#include "kest/display/setup/optioncodes.h"

#include <cmath>
#include <gtest/gtest.h>

TEST(ArincFields, BinaryNumbersAreTruncatedAndLoseWhatDoesNotFit)
{
    StatusValue9 value;
    ArincBnrField field;
    field.Define(0203, 29, 12, 0, 1.0, 2, &value);

    const struct {
        StatusValue9 sent;
        uint32_t word;
        StatusValue9 received;
    } cases[] = {
        { { 1000.9, StatusValid }, 0x601F40C1, { 1000, StatusValid } },
        { { -1000.9, StatusValid }, 0x7FE0C0C1, { -1000, StatusValid } },
        { { 262144 + 1000, StatusValid }, 0x601F40C1, { 1000, StatusValid } },
        { { NAN, StatusValid }, 0x600000C1, { 0, StatusValid } },
        { { 1000, StatusFailed }, 0x000000C1, { 0, StatusFailed } },
        { { 1000, StatusTest }, 0xA00000C1, { 0, StatusNoData } },
    };
    for (const auto& [sent, word, received] : cases) {
        value = sent;
        EXPECT_EQ(field.Encode(), word);
        field.Decode(word);
        EXPECT_EQ(+value.value, +received.value) << std::hex << word;
        EXPECT_EQ(value.status, received.status) << std::hex << word;
    }
}

TEST(ArincFields, AFieldsOwnHighestBitIsItsSign)
{
    StatusValue9 value;
    ArincBnrField field;
    field.Define(0310, 20, 17, 2, 0.5, 0, &value);
    field.Decode(0x400E0000);
    EXPECT_EQ(+value.value, -1);
    EXPECT_EQ(value.status, StatusTest);
    EXPECT_TRUE(field.Matches(0x13, 2));
    EXPECT_FALSE(field.Matches(0x13, 1));
    EXPECT_FALSE(field.Matches(0310, 2));
}

TEST(ArincFields, DecimalNumbersCarryTheirSignInTheSsm)
{
    StatusValue9 value { 29.92, StatusValid };
    ArincBcdField field;
    field.Define(0235, 29, 11, 0, 0.001, 1, &value);
    EXPECT_EQ(field.Encode(), 0x0A6480B9u);

    field.Define(0235, 29, 11, 0, 1, 1, &value);
    for (auto [sent, received] : { std::pair { -1234, -1234 }, { 79999, 79999 }, { 91234, 11234 } }) {
        value = { double(sent), StatusValid };
        field.Decode(field.Encode());
        EXPECT_EQ(+value.value, received);
    }

    field.Decode(0x40000000 | 0xF3 << 10);
    EXPECT_EQ(+value.value, 153);
    EXPECT_EQ(value.status, StatusNoData);
    EXPECT_EQ(WordSsm(field.Encode()), 1u);
}

TEST(ArincFields, BitGroupsAndWholeWords)
{
    StatusValue5 bits { 5, StatusValid };
    ArincUnsignedBnrField binary;
    ArincUnsignedBcdField decimal;
    binary.Define(0300, 13, 12, 1, 3, &bits);
    decimal.Define(0300, 13, 12, 1, 3, &bits);
    uint32_t word = binary.Encode();
    EXPECT_EQ(word, 0x60001503u);
    EXPECT_EQ(decimal.Encode(), 0x00001503u);

    binary.Decode(word);
    EXPECT_EQ(+bits.value, 2);
    EXPECT_EQ(bits.status, StatusValid);
    decimal.Decode(word);
    EXPECT_EQ(bits.status, StatusNoData);
    EXPECT_EQ(binary.Encode(), 0xA0000103u);

    uint32_t whole = 0x600094FF;
    ArincDiscreteField discrete;
    discrete.Define(0100, 0, 4, &whole);
    EXPECT_EQ(discrete.Encode(), 0xE0009402u);
}

TEST(ArincPortTable, KnowsTheDeviceBehindAPortCode)
{
    ArincPortTable::SetDevice(1, 5, InputDevice::adf);
    EXPECT_EQ(ArincPortTable::FindDevice(817), InputDevice::adf);
    EXPECT_EQ(ArincPortTable::FindDevice(816), 0);
    EXPECT_EQ(ArincPortTable::FindDevice(818), InputDevice::none);
}
