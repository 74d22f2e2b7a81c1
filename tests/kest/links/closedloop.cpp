#include "tests/kest/links/closedloop.h"

#include "kest/components/nav/angles.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/devices/navigation/navsources.h"
#include "kest/display/instruments/engine/enginegauge.h"
#include "kest/display/instruments/models/barosetting.h"
#include "kest/display/instruments/models/headingbugmodel.h"

#include <gtest/gtest.h>

struct FlightByDisplay : testing::Test, ClosedLoop { };

TEST_F(FlightByDisplay, ClimbsToTheBugAndHoldsItThroughARestore)
{
    EXPECT_LT(CaptureHigher(), 1.9);
    const double bug = altimeterBug.GetValue();
    Fly(5);
    EXPECT_EQ(head.published.verticalMode, 2);
    EXPECT_NEAR(environment.published.altitude, bug, 20);

    SnapFields saved;
    for (CSnapItem* item : CSnapItem::All())
        item->Snap(saved);
    altimeterBug.SetValue(5000);
    vsiBug.SetTo(800);
    Fly(3);
    ASSERT_EQ(head.published.verticalMode, 1);
    SnapFields restored(saved.Written());
    for (CSnapItem* item : CSnapItem::All())
        item->Snap(restored);
    EXPECT_EQ(FlyUntil([&] { return head.published.verticalMode != 2; }, 3), 3) << "the hold stands";
    EXPECT_EQ(altimeterBug.GetValue(), bug);
}

// The pages close then, and the instruments begin anew.
TEST_F(FlightByDisplay, ARestoreBehindTheMaintenancePagesKeepsRateAndUnit)
{
    altimeterBug.SetValue(6000);
    vsiBug.SetTo(850);
    baroSetting.SetUnits(BaroUnit::hPa);
    Fly(5);
    SnapFields saved;
    for (CSnapItem* item : CSnapItem::All())
        item->Snap(saved);
    PfdApplication::Instance().SelectSchedule(MaintenanceSchedule);
    Fly(3);
    SnapFields restored(saved.Written());
    for (CSnapItem* item : CSnapItem::All())
        item->Snap(restored);
    Fly(10);
    EXPECT_TRUE(RmaExecutive::Instance().IsNormalSchedule());
    EXPECT_EQ(vsiBug.GetValue(), 850);
    EXPECT_EQ(baroSetting.GetUnits(), BaroUnit::hPa);
    baroSetting.SetUnits(BaroUnit::inHg);
}

TEST_F(FlightByDisplay, TurnsToABugBehindItAtOnceAndTheShorterWay)
{
    for (int behind : { 170, -170, 100, -179 }) {
        const double before = environment.published.magneticHeading;
        headingBugModel.SetHeading(int(before) + behind + 360);
        Fly(12);
        const double turned = WrapTurn(environment.published.magneticHeading - before);
        EXPECT_GT(turned * (behind > 0 ? 1 : -1), 25) << behind;
        headingBugModel.Set();
        Fly(15);
    }

    const double bug = NormalizeCourse(environment.published.magneticHeading + 120);
    headingBugModel.SetHeading(int(bug));
    PfdApplication::Instance().SelectSchedule(MaintenanceSchedule); // which sends no heading
    Fly(70);
    EXPECT_NEAR(WrapTurn(environment.published.magneticHeading - bug), 0, 2);
}

TEST_F(FlightByDisplay, GoesOnAsItWasWhenItIsRestoredInATurn)
{
    headingBugModel.SetHeading(int(environment.published.magneticHeading) + 30);
    Fly(8);
    SnapFields saved;
    for (CSnapItem* item : CSnapItem::All())
        item->Snap(saved);
    auto nextBanks = [&] {
        std::array<double, 5> banks;
        for (double& bank : banks) {
            Fly(0.1);
            bank = aircraft.published.bank;
        }
        return banks;
    };
    const auto banks = nextBanks();
    headingBugModel.Set();
    Fly(10);
    SnapFields restored(saved.Written());
    for (CSnapItem* item : CSnapItem::All())
        item->Snap(restored);
    const auto again = nextBanks();
    EXPECT_GT(banks[0], 3);
    for (size_t i = 0; i < banks.size(); i++)
        EXPECT_NEAR(again[i], banks[i], 0.3) << i;
}

// The receiver takes the selected course from this error, in a turn too.
TEST_F(FlightByDisplay, TheSelectedCourseIsReadExactly)
{
    cdiNavSelection.SelectByIndex(SourceVhf2);
    headingBugModel.AddHeading(90);
    Fly(5);
    for (int i = 0; i < 8; i++) {
        cdiNavSelection.AdjustCrs(45);
        Fly(1);
        const double selected = link.published.magneticHeading[0].value + link.published.courseError;
        const double course = navSources.vhf2.GetSelectedCourse();
        EXPECT_NEAR(WrapTurn(NormalizeCourse(selected) - course), 0, 0.001) << course;
    }
}

// Only one line of a cycle is read, so it depends on the timing that any of them is.
TEST_F(FlightByDisplay, TheEngineValuesStandWhereverTheFramesFall)
{
    auto dashes = [] {
        const EngineClient& engine = engineColumn.left;
        return !IsValid(engine.GetRecord3()) || !IsValid(engine.GetPercentPowerRecord())
            || !IsValid(engine.GetBusVoltage2Record());
    };
    for (int shift = 0; shift < 4; shift++) {
        EXPECT_EQ(FlyUntil(dashes, 10), 10);
        ShiftFrames(15);
    }
}
