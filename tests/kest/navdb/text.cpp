#include "kest/navdb/text.h"

#include "kest/components/nav/novalue.h"

#include <gtest/gtest.h>

TEST(Text, ReadsCoordinates)
{
    struct {
        const char* text;
        float degrees;
    } cases[] = {
        { "N47265700", 47 + 26 / 60.0f + 57 / 3600.0f },
        { "S47265700", -(47 + 26 / 60.0f + 57 / 3600.0f) },
        { "W122223050", -(122 + 22 / 60.0f + 30.5f / 3600.0f) },
        { "E00830", 8 + 30 / 60.0f },
        { "N", 0 },
        { "", noValue },
    };
    for (auto [text, degrees] : cases)
        EXPECT_NEAR(NDBparseLatLon(text), degrees, 1e-5) << text;
}

TEST(Text, CleansNames)
{
    EXPECT_EQ(NDBcleanName(" San-Jose  Intl (Mineta)", true, false), "San Jose Intl (Mineta)");
    EXPECT_EQ(NDBcleanName("San-Jose (Mineta)", false, true), "San-Jose");
}
