#include "kest/components/values/status.h"

#include <gtest/gtest.h>

TEST(Status, RawNumbersMayBeMarkers)
{
    struct {
        double raw, markers[3], value;
        SignalStatus status;
    } cases[] = {
        { -88888, { -99999, -88888, -77777 }, 0, statusNoComputedData },
        { -77777, { -99999, -88888, -77777 }, 0, statusFunctionalTest },
        { 12.5, { 0, -1, -2 }, 12.5, statusNormal },
        { 0, { 0, -1, -2 }, 0, statusFailure },
    };
    for (const auto& c : cases) {
        StatusDouble number;
        StatusInt integer;
        EXPECT_EQ(number.SetFromRaw(c.raw, c.markers[0], c.markers[1], c.markers[2]), c.status);
        EXPECT_EQ(integer.SetFromRaw(c.raw, c.markers[0], c.markers[1], c.markers[2]), c.status);
        EXPECT_EQ(number.value, c.value);
        EXPECT_EQ(integer.value, int(c.value));
    }
}

TEST(Status, SettingKeepsOnlyValuesThatMeanSomething)
{
    struct {
        SignalStatus status;
        int value;
        bool flag;
    } cases[] = {
        { statusFailure, 0, false },
        { statusNoComputedData, 7, false },
        { statusFunctionalTest, 7, true },
        { statusNormal, 7, true },
        { statusNoData, 0, false },
    };
    for (const auto& c : cases) {
        StatusBool flag;
        flag.Set(true, c.status);
        EXPECT_EQ(StatusInt(7, c.status).value, c.value) << c.status;
        EXPECT_EQ(flag.value, c.flag) << c.status;
    }
}

TEST(Status, NumbersConvertWithoutTheirFraction)
{
    StatusDouble from { -3.9, statusFunctionalTest };
    EXPECT_EQ(StatusInt(from).value, -3);
    EXPECT_EQ(StatusInt(from).status, statusFunctionalTest);
    EXPECT_EQ(StatusDouble(from).value, -3.9); // a copy

    StatusScaledDouble scaled;
    scaled.value = 1.5;
    scaled.inHundreds = true;
    scaled.SetStatusNormal();
    EXPECT_EQ(StatusDouble(scaled).value, 100);
    EXPECT_TRUE(scaled == 150);
    scaled.value = 1e9;
    EXPECT_EQ(StatusInt(scaled).value, INT32_MIN);

    StatusDouble number { 0, statusNormal };
    number = 2.7;
    EXPECT_EQ(number.value, 2);
    number = 2.5f;
    EXPECT_EQ(number.value, 2.5);
    number = 1e12;
    EXPECT_EQ(number.value, INT32_MIN);
}

TEST(Status, OnlyNormalNumbersEqualPlainOnes)
{
    StatusDouble five { 5, statusFunctionalTest };
    EXPECT_FALSE(five == 5.0);
    EXPECT_TRUE(five != 5.0);
    EXPECT_TRUE(five == (StatusInt { 5, statusFunctionalTest }));
    EXPECT_EQ(int(five), 0);
    five.SetStatusNormal();
    EXPECT_TRUE(five == 5);
    EXPECT_FALSE(five == (StatusInt { 5, statusFunctionalTest }));
    EXPECT_EQ(int(five), 5);
}

TEST(Status, FlagsCombineTheirStatus)
{
    const StatusBool failed { true, statusFailure }, none { true, statusNoComputedData },
        test { true, statusFunctionalTest }, on { true, statusNormal }, off { false, statusNormal },
        missing { true, statusNoData };
    struct {
        StatusBool a, b, both, either, exclusive, exclusiveAssigned;
    } cases[] = {
        { on, on, on, on, off, off },
        { on, off, off, on, on, on },
        { on, missing, on, on, on, off },
        { off, none, { false, statusNoComputedData }, off, off, { false, statusNoComputedData } },
        { test, test, test, { false, statusFunctionalTest }, { false, statusFunctionalTest },
            { false, statusFunctionalTest } },
        { failed, none, { false, statusFailure }, { false, statusNoComputedData },
            { false, statusNoComputedData }, { false, statusFailure } },
        { missing, missing, on, { false, statusFailure }, { false, statusFailure }, off },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.a.status << ' ' << c.b.status);
        EXPECT_TRUE((c.a & c.b) == c.both);
        EXPECT_TRUE((c.a | c.b) == c.either);
        EXPECT_TRUE((c.a ^ c.b) == c.exclusive);
        StatusBool assigned = c.a;
        assigned ^= c.b;
        EXPECT_TRUE(assigned == c.exclusiveAssigned);
    }
    EXPECT_TRUE(test);
    EXPECT_FALSE(none || missing);
}

TEST(Status, TimeOfSeconds)
{
    StatusTime time;
    time.SetFromSeconds(2 * 3600 + 3 * 60 + 4.9);
    EXPECT_EQ(time.hours, 2);
    EXPECT_EQ(time.minutes, 3);
    EXPECT_EQ(time.seconds, 4);
}

TEST(Status, APlainTruthLeavesTheStatus)
{
    StatusBool tested(true, statusFunctionalTest), failed(true, statusFailure);
    EXPECT_EQ(tested & true, StatusBool(true, statusFunctionalTest));
    EXPECT_EQ(failed | true, StatusBool(false, statusFailure));
    EXPECT_EQ(tested ^= true, StatusBool(false, statusFunctionalTest));
}

TEST(Status, OfTwoEqualMarkersADoubleTakesTheSecond)
{
    EXPECT_EQ(StatusInt().SetFromRaw(-1, -1, -1, -2), statusFailure);
    EXPECT_EQ(StatusDouble().SetFromRaw(-1, -1, -1, -2), statusNoComputedData);
}

TEST(Status, RecordsWithFurtherBytesConvertAndCompare)
{
    StatusDoubleFlag source;
    source.SetStatusNormal().value = -3.9;
    EXPECT_EQ(StatusDouble(source).GetValue(), -3);
    EXPECT_TRUE(StatusDouble(-3.9, statusNormal) == source);
    EXPECT_TRUE(StatusInt(source) != source);
}
