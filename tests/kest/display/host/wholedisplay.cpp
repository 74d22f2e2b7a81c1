// All of the display's tasks together, from the socket to the pixels.
#include <gtest/gtest.h>

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "kest/display/instruments/keys/bugkeys.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/barosetting.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/main/core/lastpress.h"
#include "tests/allocations.h"
#include "tests/kest/display/rig.h"

struct WholeDisplay : testing::Test {
    WholeDisplay()
    {
        rig.OpenGlass();
        rig.eachTick = [&] {
            rig.SendAttitude(attitude);
            rig.SendAirData({ .altitude = 3000 });
            rig.SendTelegram(TelegramCountdown, { 5, 0, 0, 0, 0, 0, 0, 0, 0, 0 }); // aligned
        };
        rig.Advance(3000);
    }

    static bool IsSky(int x, int y)
    {
        COLORREF color = Layer::PixelAt(x, y);
        return GetBValue(color) > GetRValue(color);
    }

    DisplayRig::Attitude attitude;
    DisplayRig rig;
};

TEST_F(WholeDisplay, TheHorizonFollowsTheTelegramsAndFailsWithoutThem)
{
    constexpr int left = 295, right = 505, above = 125, below = 195;
    EXPECT_TRUE(IsSky(left, above) && !IsSky(left, below));
    attitude.pitch = 20;
    rig.Advance(1000);
    EXPECT_TRUE(IsSky(left, below) && IsSky(right, below));
    attitude = { .roll = 45 };
    rig.Advance(1000);
    EXPECT_TRUE(IsSky(left, below) && !IsSky(right, above));

    rig.eachTick = {};
    rig.Advance(1500);
    EXPECT_FALSE(IsSky(left, above));
}

TEST_F(WholeDisplay, AsksTheMagnetometerWhenTheHeadingReturnsAndRemindsOfAForeignCalibration)
{
    auto reminds = [] { return Layer::PixelAt(528, 328) == RGB(255, 255, 0); };
    attitude.validity = 2;
    rig.SendTelegram(TelegramMagCalId, { 7, 0, 0, 0 });
    rig.Advance(500);
    EXPECT_FALSE(reminds());

    Bytes& sent = rig.serial[0];
    sent.clear();
    attitude.validity = 0;
    rig.Advance(1000);
    EXPECT_TRUE(reminds());
    ASSERT_EQ(sent.size(), 2 * sizeof(TelegramHeader) + 1);
    auto headers = reinterpret_cast<const TelegramHeader*>(sent.data());
    EXPECT_TRUE(headers[0].unitClass == 3 && headers[0].id == 60);
    EXPECT_TRUE(headers[1].unitClass == 3 && headers[1].id == 53);

    systemSetup.SetMagCalId(7);
    rig.Advance(100);
    EXPECT_FALSE(reminds());
}

TEST_F(WholeDisplay, FlyingAllocatesNothing)
{
    auto allocationsInOneTurn = [&] {
        size_t before = allocationsOfAllThreads - allocations;
        for (int step = 0; step < 60; step++) {
            attitude.heading += 6;
            rig.Advance(100);
        }
        return allocationsOfAllThreads - allocations - before;
    };
    allocationsInOneTurn(); // the picture's lists grow to their size
    EXPECT_EQ(allocationsInOneTurn(), 0u);
}

TEST_F(WholeDisplay, WhatALessonFromTheWebHasSetGoesWithIt)
{
    const int32_t unit = systemSetup.GetBaroUnit(), other = unit == optionOn ? optionOff : optionOn;
    for (const bool endsWhileSaving : { false, true }) {
        SCOPED_TRACE(endsWhileSaving);
        PfdApplication::Instance().SelectSchedule(MaintenanceSchedule);
        rig.Advance(2000);
        NotePlayedPress(true);
        systemSetup.SetBaroUnit(other);
        systemSetup.RequestSave(true);
        if (!endsWhileSaving) {
            rig.Advance(3000);
            EXPECT_EQ(baroSetting.GetUnits(), other);
        }
        setupTask.ReturnToFlight(); // as at the lesson's end
        rig.Advance(4000);
        EXPECT_TRUE(RmaExecutive::Instance().IsNormalSchedule());
        EXPECT_EQ(baroSetting.GetUnits(), unit);
        EXPECT_EQ(systemSetup.GetBaroUnit(), unit);
        EXPECT_FALSE(systemSetup.AreLent()) << "what he saves now is kept";
    }
    NotePersonsInput(WM_LBUTTONDOWN);
}

TEST_F(WholeDisplay, ARestoredFlightHasItsKnobsAsNewUnlessItBringsTheirUse)
{
    altimeterBug.NextStep();
    altBugKey.Activate();
    hdgBugKey.Deactivate();
    rig.Advance(100);
    const PilotSettingsRecord own = rig.host.GetPilotSettings();
    rig.host.SetPilotSettings({ .valid = 1 });
    rig.Advance(100);
    EXPECT_TRUE(hdgBugKey.IsActive() && !altBugKey.IsActive() && altimeterBug.GetStep() == 1000)
        << "a demonstration that is played again would do something else";
    rig.host.SetPilotSettings(own);
    rig.Advance(100);
    EXPECT_TRUE(!hdgBugKey.IsActive() && altBugKey.IsActive() && altimeterBug.GetStep() == 100);
}

// On the stopped clock threads take turns, which hides their races from the thread checker.
TEST(WholeDisplayInRealTime, GoesThroughARestoreAChangeOfScheduleAndItsEnd)
{
    const TemporaryFolder folder;
    CopyFileA(DisplayRig::deliveredSetup, (folder + "/PfdSystemSetup.bin").c_str(), FALSE);
    HWND glass = CreateWindowExA(
        0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, 560, 420, nullptr, nullptr, nullptr, nullptr);
    PfdHost host;
    ASSERT_EQ(host.Start(folder.c_str(), DisplayRig::programData), 0);
    uint8_t sequence = 0;
    auto flyUntil = [&](const std::function<bool()>& reached) {
        for (int tick = 0; tick < 2000 && !reached(); tick++) {
            host.Reposition(glass);
            for (const Bytes& telegram :
                { MakeTelegram(
                      TelegramAttitude, BytesOf(AhrsTelegram { .validity = 0, .sequence = ++sequence })),
                    MakeTelegram(
                        TelegramAirData, BytesOf(AdcTelegram { 6400, 6400, 5000, 0, 0, 0, sequence })) })
                host.QueueSerialFrame(0, telegram.data(), int(telegram.size()));
            host.Flush();
            while (!host.ReceiveFrame().empty()) { }
            Layer::Advance(20);
        }
        return reached();
    };
    auto runs = [](int id) {
        const ScheduleRecord* schedule = RmaExecutive::Instance().GetActiveSchedule();
        return schedule && schedule->id == id;
    };

    EXPECT_TRUE(flyUntil([&] { return runs(NormalSchedule) && sequence > 30; }));
    host.SetPilotSettings({ .valid = 1,
        .cdiSource = SourceVhf1,
        .vhf1Course = 1e30f,
        .viewMode = 2,
        .mapRange = 99,
        .altitudeBug = 4500,
        .baroSetting = 30 });
    EXPECT_TRUE(flyUntil([&] { return host.GetPilotSettings().mapRange != 99; }));
    EXPECT_EQ(host.GetPilotSettings().altitudeBug, 4500);
    PfdApplication::Instance().SelectSchedule(MaintenanceSchedule);
    EXPECT_TRUE(flyUntil([&] { return runs(MaintenanceSchedule); }));
    const int32_t horizonMarks = systemSetup.GetHorizonMarks();
    systemSetup.SetHorizonMarks(3 - horizonMarks);
    setupTask.ReturnToFlight();
    EXPECT_TRUE(flyUntil([&] { return runs(NormalSchedule); }));
    EXPECT_EQ(systemSetup.GetHorizonMarks(), horizonMarks) << "nobody has saved the other choice";

    // A restore comes while the pages are on their way.
    PfdApplication::Instance().SelectSchedule(MaintenanceSchedule);
    setupTask.ReturnToFlight();
    host.SetPilotSettings({ .valid = 1, .altitudeBug = 6000, .vsiBug = 700 });
    int ticks = 0;
    EXPECT_TRUE(flyUntil([&] { return ++ticks > 100; }) && runs(NormalSchedule));
    EXPECT_EQ(host.GetPilotSettings().vsiBug, 700);
    DestroyWindow(glass);
    host.Stop();
}
