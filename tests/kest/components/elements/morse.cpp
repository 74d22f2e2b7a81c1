#include "kest/components/elements/morse.h"

#include <gtest/gtest.h>

static std::string Keyed(MorseKeyer& keyer, const char* identifier)
{
    std::string signal;
    do
        signal += keyer.Update(identifier) ? '#' : '_';
    while (!keyer.done && signal.size() < 100);
    return signal;
}

TEST(MorseKeyer, KeysEachNewIdentifierOnceInStandardTime)
{
    MorseKeyer keyer;
    keyer.Init(1, 1);
    EXPECT_EQ(Keyed(keyer, "A"), "#_###____");
    EXPECT_EQ(Keyed(keyer, "A"), "_");
    EXPECT_EQ(Keyed(keyer, "a"), "#_###____");
    EXPECT_FALSE(keyer.Update(nullptr));
    EXPECT_EQ(Keyed(keyer, "a"), "#_###____");
    EXPECT_EQ(Keyed(keyer, "ET E"), "#___###_______#____");
    EXPECT_EQ(Keyed(keyer, "é"), "____");
    keyer.SetTimeStep(0.5);
    EXPECT_EQ(Keyed(keyer, "I"), "##__##_______");
}
