#include "kest/display/blocks/altimeter.h"
#include "kest/display/blocks/gpsposition.h"
#include "kest/display/blocks/kfc.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/host/application.h"
#include "kest/display/instruments/keys/fasterect.h"
#include "kest/display/instruments/keys/selectorkeys.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/barosetting.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/instruments/models/minimums.h"
#include "kest/display/instruments/models/vsibug.h"
#include "kest/display/maintenance/bezel/bezeltask.h"
#include "kest/display/maintenance/bezel/pageselectorkey.h"
#include "kest/display/maintenance/pages/tabs.h"
#include "tests/kest/display/gallery/instruments.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace BezelCode;

// Those of the list in its order; an active one is followed by a star.
static std::string Keys()
{
    std::string codes;
    for (const SoftKey* key : bezelTask.GetKeys().Keys())
        codes += char(key->GetBezelCode()) + std::string(key->IsActive() ? "*" : "");
    return codes;
}

template <typename Record> static Record Published(const char* name)
{
    Record record;
    DataBlockAccessor reader(sizeof record);
    EXPECT_TRUE(reader.Open(name, false) && reader.Read(&record));
    return record;
}

TEST(RightKnob, ServesTheKeyPressedLastAndFallsBackToTheHeading)
{
    Instruments pfd;
    EXPECT_EQ(Keys(), "4*321D*CBA");

    pfd.Press('C');
    pfd.Turn(rightTurn, 3);
    pfd.Press('C');
    pfd.Turn(rightTurn + 1, -2);
    EXPECT_EQ(altimeterBug.GetValue(), 2800);
    pfd.Press(rightPush);
    EXPECT_EQ(altimeterBug.GetValue(), 4500);

    pfd.Press('B');
    pfd.Turn(rightTurn, -4);
    EXPECT_EQ(vsiBug.GetValue(), -200);

    pfd.Press('A');
    pfd.Turn(rightTurn, 3);
    EXPECT_NEAR(baroSetting.GetInches(), 29.95, 1e-4);
    pfd.Press(rightPush);
    EXPECT_EQ(baroSetting.GetInches(), 29.92f);
    EXPECT_EQ(headingBugModel.Get(), 360);

    pfd.Run(198);
    EXPECT_EQ(Keys(), "4*321DCBA*");
    pfd.Run();
    EXPECT_EQ(Keys(), "4*321D*CBA");
    pfd.Press(rightPush);
    pfd.Run();
    EXPECT_EQ(Published<PilotSettingsData>(pilotSettingsBlock).settings,
        (PilotSettings { 29.92f, 4500, 45, -200, 0, HsiViewMode::rose, 2 }));
}

TEST(RightKnob, MovesTheHeadingFurtherWhenItIsSpun)
{
    Instruments pfd;
    for (auto [steps, heading] : { std::pair { -1, 359 }, { 2, 3 }, { -3, 352 }, { 12, 252 } }) {
        pfd.Turn(rightTurn, steps);
        EXPECT_EQ(headingBugModel.Get(), heading) << steps;
    }
}

TEST(RightKnob, SetsAndTestsTheMinimumsOfTheH90)
{
    Instruments pfd({ "Raytheon", Model::h90 });
    pfd.Press('B');
    pfd.Turn(rightTurn, 3);
    pfd.Press('B');
    pfd.Turn(rightTurn, -5);
    EXPECT_EQ(minimums.GetValue(), 250);
    EXPECT_EQ(vsiBug.GetValue(), 0);

    pfd.Hold(rightPush, true);
    pfd.Hold(rightPush, false);
    pfd.Run(99);
    EXPECT_FALSE(minimums.IsAlerting());
    EXPECT_TRUE(Published<AltimeterData>("PFD_ALTIMETER_DATA").minimumsAlert);
    pfd.Run();
    EXPECT_FALSE(Published<AltimeterData>("PFD_ALTIMETER_DATA").minimumsAlert);

    pfd.Block<KfcData>("PFD_KFC_DATA$").rollDiscretes = { 512, StatusValid };
    pfd.Hold(rightPush, true);
    EXPECT_FALSE(minimums.IsAlerting()) << "not under the autopilot";
}

TEST(KeyList, FollowsTheEquipment)
{
    Instruments pfd({ "Cirrus SRV", Model::srv, [] { systemSetup.SetNav1Unit(optionOff); } });
    pfd.Press('B');
    EXPECT_EQ(Keys(), "4*1D*CA") << "no key stands beside B";
    pfd.Press('1');
    pfd.Press('1');
    EXPECT_EQ(hsiViewMode.GetMode(), HsiViewMode::arc);

    systemSetup.SetAutopilotType(AutopilotType::stec55x);
    bezelTask.Restart();
    EXPECT_EQ(Keys(), "4*1D*CBA");
    EXPECT_EQ(vsiBugKey.GetRect().top, 135);
}

TEST(LeftKnob, ServesTheMapAndFallsBackToTheCourse)
{
    Instruments pfd;
    pfd.Press('1');
    pfd.Turn(leftTurn, 1);
    EXPECT_EQ(hsiViewMode.GetMapRange(), 10) << "there is no map yet";
    pfd.Press(leftPush);
    pfd.Turn(leftTurn, -1);
    EXPECT_EQ(hsiViewMode.GetMode(), HsiViewMode::arcWithMap);
    EXPECT_EQ(hsiViewMode.GetMapRange(), 5);

    pfd.Run(198);
    EXPECT_EQ(Keys(), "4321*D*CBA");
    pfd.Run();
    EXPECT_EQ(Keys(), "4*321D*CBA");
}

TEST(LeftKeys, TheFirstPressSelectsAndTheNextStepsTheSource)
{
    Instruments pfd;
    auto sources = [] {
        return std::vector<int> { cdiNavSelection.GetActiveSource().GetIndex(),
            brg1NavSelection.GetActiveSource().GetIndex(), brg2NavSelection.GetActiveSource().GetIndex() };
    };
    for (int key : { '3', '2', '4' }) {
        std::vector<int> before = sources();
        pfd.Press(key);
        EXPECT_EQ(sources(), before);
        pfd.Press(key);
        for (int i = 0; i < 3; i++)
            EXPECT_EQ(sources()[i] != before[i], i == '4' - key) << char(key);
    }
    EXPECT_FALSE(bezelTask.IsViewTimeoutRunning());
}

TEST(LeftKnob, TurnsTheCourseFasterWhileItIsKeptTurning)
{
    Instruments pfd;
    cdiNavSelection.SelectByIndex(SourceVhf1);
    auto turned = [&](int steps) {
        float before = cdiNavSelection.GetActiveSource().GetSelectedCourse();
        pfd.Turn(leftTurn, steps);
        return std::fmod(cdiNavSelection.GetActiveSource().GetSelectedCourse() - before + 360, 360);
    };
    EXPECT_EQ(turned(2), 2);
    EXPECT_EQ(turned(5), 40);
    EXPECT_EQ(turned(1), 18);
    pfd.Run(4);
    EXPECT_EQ(turned(1), 1);
    pfd.Run(98);
    EXPECT_TRUE(bezelTask.IsCourseTimerRunning());
    pfd.Run();
    EXPECT_FALSE(bezelTask.IsCourseTimerRunning());
}

TEST(Flash, IsAskedForWhenASettingHasChanged)
{
    Instruments pfd;
    auto& manager = pfd.Block<FlashManagerData>(flashManagerBlock);
    auto asks = [&] {
        pfd.Run(21);
        return Published<FlashWriteRequest>(bezelFlashRequestBlock).writeRequest;
    };
    EXPECT_FALSE(asks());
    pfd.Turn(rightTurn, 1);
    manager.owner = FlashRecorder;
    EXPECT_TRUE(asks());
    manager.owner = FlashBezel;
    EXPECT_FALSE(asks());
    manager.owner = FlashNobody;
    EXPECT_FALSE(asks());
}

struct EntryPair : testing::Test {
    Instruments pfd;
    FlashManagerData& manager = pfd.Block<FlashManagerData>(flashManagerBlock);
    PfdApplication& application = PfdApplication::Instance();

    void SetUp() override
    {
        application.AddSchedule(MaintenanceSchedule);
        application.AddSchedule(NormalSchedule);
    }

    void HoldFor(int frames)
    {
        for (int key : entryPair)
            pfd.Hold(key, true);
        pfd.Run(frames - 1);
    }

    bool AsksForHold()
    {
        pfd.Run(2);
        return Published<FlashWriteRequest>(bezelFlashRequestBlock).holdRequest;
    }
};

TEST_F(EntryPair, MustBeHeldAloneForFiveSeconds)
{
    HoldFor(99);
    pfd.Hold('A', false);
    EXPECT_FALSE(AsksForHold());

    HoldFor(50);
    pfd.Turn(leftTurn, 1);
    pfd.Run(100);
    EXPECT_FALSE(AsksForHold());

    manager.owner = FlashRecorder;
    HoldFor(100);
    pfd.Hold('A', false);
    EXPECT_FALSE(AsksForHold());
    manager.owner = FlashNobody;
    EXPECT_TRUE(AsksForHold());
    EXPECT_EQ(application.GetSchedule()->id, NormalSchedule);
    manager.held = true;
    pfd.Run();
    EXPECT_EQ(application.GetSchedule()->id, MaintenanceSchedule);
}

TEST_F(EntryPair, WorksOnlyOnTheGround)
{
    auto& first = pfd.Block<GPSPositionData>("PFD_GPS1PositionData");
    auto& second = pfd.Block<GPSPositionData>("PFD_GPS2PositionData");
    manager.held = true;
    const struct {
        double first, second; // kt; negative when it is not valid
        bool enters;
    } cases[] = { { 5, 0, false }, { -1, 30, false }, { -1, 4, true }, { 4.9, 30, true } };
    for (const auto& c : cases) {
        application.SelectSchedule(NormalSchedule);
        first.groundSpeed = c.first;
        first.groundSpeedStatus = RangeStatus(c.first, 0, 999);
        second.groundSpeed = c.second;
        second.groundSpeedStatus = StatusValid;
        HoldFor(100);
        EXPECT_EQ(AsksForHold(), c.enters) << c.first << " " << c.second;
        EXPECT_EQ(application.GetSchedule()->id == MaintenanceSchedule, c.enters);
    }
}

TEST(SoftKeys, ShowTheDigitsThatTheKnobChanges)
{
    Instruments pfd;
    auto markedWidth = [&] {
        pfd.Show();
        int columns = 0;
        for (float x = 715; x < 790; x++)
            columns += pfd.Count(Color::Magenta, { x, x + 1, 169, 183 }) > 0;
        return columns;
    };
    EXPECT_EQ(markedWidth(), 0);
    pfd.Press('C');
    EXPECT_NEAR(markedWidth(), 11, 1);
    altimeterBug.SetValue(12500);
    pfd.Press('C');
    EXPECT_NEAR(markedWidth(), 33, 1);
}

TEST(SoftKeys, ThePageSelectorStepsThroughItsPagesInACircle)
{
    struct Page final : MaintenancePage {
        int keys = 0, entries = 0;
        void AddKey(SoftKey&) override { keys++; }
        void Enter() override { entries++; }
        void DrawContents() override { }
    } pages[3];
    PageEntry tab;
    PageSelectorKey key("PageSel");
    key.SetPageEntry(tab);
    for (Page& page : pages)
        key.AddPage(page);
    key.SetBezelPosition('4');

    for (int next : { 1, 2, 0, 1 }) {
        key.OnKey('4', true, 0);
        EXPECT_TRUE(key.IsActive());
        key.OnKey('4', false, 0);
        EXPECT_EQ(tab.GetPage(), &pages[next]);
    }
    EXPECT_EQ(pages[1].entries, 2);
    EXPECT_EQ(pages[2].keys, 1);
    EXPECT_STREQ(key.GetCaption(), "2 of 6");
    key.Release();
    EXPECT_STREQ(key.GetCaption(), "1 of 6");
}
