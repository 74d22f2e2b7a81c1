#include "kest/components/values/radiocode.h"

#include <gtest/gtest.h>

TEST(RadioCode, EveryRecordGivesItsFrequencyAndDigits)
{
    struct {
        RadioCode code;
        int32_t hertz;
    } cases[] = {
        { AdfDigits { { 1, 7, 5, 0 }, true }, 1'750'500 },
        { NavDigits { { 1, 0, 5 }, true }, 110'550'000 },
        { NavDigits { { 1, 0, 5 }, false }, 110'500'000 },
        { NavDigits4B { { 1, 7, 9, 5 } }, 117'950'000 },
        { ComDigits5 { { 1, 8, 2, 7, 5 } }, 118'275'000 },
        { ComDigits6 { { 1, 8, 0, 0, 8, 3 } }, 118'008'300 },
    };
    for (const auto& [code, hertz] : cases) {
        RadioCode split;
        split.SetKey(hertz);
        EXPECT_EQ(code.key, hertz);
        EXPECT_EQ(code.digit, split.digit) << hertz;
        EXPECT_FALSE(code == split) << "their statuses differ";
        EXPECT_TRUE(code == split.SetStatusNoData());
    }
}

TEST(RadioCode, WhatIsNoFrequencyKeepsTheOldOne)
{
    RadioCode code;
    EXPECT_EQ(code.SetFromRaw(116'000'000, -99999, -88888, -77777), statusNormal);
    EXPECT_TRUE(code == (NavDigits4 { .digit = { 1, 6, 0, 0 }, .status = statusNormal }));
    EXPECT_EQ(code.SetFromRaw(-88888, -99999, -88888, -77777), statusNoComputedData);
    EXPECT_EQ(code.SetFromRaw(-1, -99999, -88888, -77777), statusFailure);
    EXPECT_EQ(code.key, 116'000'000);
}
