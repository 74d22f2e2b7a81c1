#include "kest/main/core/snaprecords.h"

#include <gtest/gtest.h>

// Other programs find the blocks of a snapshot by these sizes.
TEST(SnapRecords, KeepTheirSizes)
{
    auto size = [](auto record) {
        SnapFields fields;
        fields(record);
        return fields.Written().size();
    };
    EXPECT_EQ(size(TravelActuator {}), 17);
    EXPECT_EQ(size(Derivative {}), 9);
    EXPECT_EQ(size(FirstOrderLag {}), 18);
    EXPECT_EQ(size(LimitedIntegrator {}), 22);
    EXPECT_EQ(size(PidController {}), 47);
    EXPECT_EQ(size(EdgeDetector {}), 3);
    EXPECT_EQ(size(GuidanceLaws {}), 201);
    EXPECT_EQ(size(ArmCondition {}), 28);
    EXPECT_EQ(size(StatusDouble {}), 10);
    EXPECT_EQ(size(StatusInt {}), 6);
    EXPECT_EQ(size(StatusBool {}), 3);
}

TEST(SnapRecords, RefuseAStatusThatDoesNotExist)
{
    StatusInt number(5, statusNormal);
    std::string damaged { 5, 0, 0, 0, 99, 0 };
    SnapFields fields(damaged);
    fields(number);
    EXPECT_EQ(number.status, statusNoData);
}
