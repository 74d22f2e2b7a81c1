#include "kest/display/devices/receivers/gpstasks.h"
#include "tests/kest/display/devices/devicerig.h"
#include "tests/kest/display/devices/navigator.h"

#include <map>

constexpr uint16_t firstGps = 776, secondGps = 792;

struct Navigators : DeviceRig {
    explicit Navigators(int32_t model = Model::sr22, const std::function<void()>& options = {})
        : DeviceRig({ { Group25Hz, gps2Task }, { Group25Hz, gps1Task } }, model, options)
    {
    }

    void Send(const Words& words, uint16_t code = firstGps)
    {
        SendWords(code, words);
        Settle();
    }

    // What has gone out to the navigators since the last call: the last word of each label and SDI.
    std::map<std::pair<int, int>, uint32_t> Sent()
    {
        std::map<std::pair<int, int>, uint32_t> sent;
        for (const DualPortStruct& record : TakeRecords(BusCode::arincOutput)) {
            for (int place = 0; place <= record.Bytes()[0] >> 7; place++) {
                uint32_t word = WordOf(record, place);
                EXPECT_TRUE(CheckParity(word));
                sent[{ uint8_t(word), WordBits(word, 9, 10) }] = word;
            }
        }
        return sent;
    }
};

static GPSPositionData Position() { return ReadBlock<GPSPositionData>("PFD_GPS1PositionData"); }
static GPSNavData Navigation() { return ReadBlock<GPSNavData>("PFD_GPS1NavigationData"); }
static GPSRouteData Plan() { return ReadBlock<GPSRouteData>("PFD_GPS1RouteData"); }

static uint32_t Latitude(double degrees) { return Bnr(0310, degrees, 180.0 / 1048576, 9); }
static uint32_t Speed(double knots) { return Bnr(0312, knots, 0.125, 14); }
static uint32_t Distance(double miles) { return Bnr(0251, miles, 0.125, 14); }
static uint32_t CrossTrack(double miles) { return Bnr(0116, miles, 1 / 2048.0, 11); }
static uint32_t Scale(double miles) { return Bnr(0326, miles, 1 / 256.0, 14); }

TEST(GpsTasks, EachNavigatorFillsItsOwnBlocks)
{
    Navigators rig;
    rig.SendWords(secondGps, { Latitude(-10) });
    rig.Send({ Latitude(37.5), Bnr(0311, -121.8, 180.0 / 1048576, 9), Angle(0147, 14), Speed(120),
        Angle(0313, 10), Angle(0114, 5), Angle(0115, 270), Distance(30), Scale(5), CrossTrack(1),
        Word(0125, 0, At(27, 2) | At(23, 3) | At(19, 5) | At(15, 9) | At(11, 7)),
        Word(0260, 0, At(28, 3) | At(24, 1) | At(23, 1) | At(19, 2) | At(15, 2) | At(11, 6)),
        Word(0275, 3, At(29, 1) | At(24, 1) | At(11, 1)), Word(0261, 0, At(25, 2)),
        Word(0100, 3, At(11, 5)) });

    GPSPositionClient position("PFD_GPS1PositionData");
    GPSNavClient nav("PFD_GPS1NavigationData");
    for (BlockClient* client : std::initializer_list<BlockClient*> { &position, &nav }) {
        client->Open();
        client->Refresh();
    }
    EXPECT_NEAR(position.GetLatitude(), 37.5, 1e-4);
    EXPECT_NEAR(position.GetLongitude(), -121.8, 1e-4);
    EXPECT_NEAR(position.GetGroundTrack(), -4, 0.05);
    EXPECT_EQ(BytesOf(position.GetTime()), (Bytes { 23, 59, 42 }));
    EXPECT_EQ(BytesOf(position.GetDate()), BytesOf(TimeDataDate { 2026, 12, 31 }));
    EXPECT_EQ(BytesOf(position.GetNavFlags()), BytesOf(GPSNavFlags { 0, 0, FlagFrom, RequestVloc }));
    EXPECT_NEAR(nav.GetDesiredTrack(), 351, 0.05);
    EXPECT_NEAR(nav.GetDesiredTrackTrue(), 5, 0.05);
    EXPECT_NEAR(nav.GetBearing(), 256, 0.05);
    EXPECT_EQ(nav.GetEte(), 900);
    EXPECT_EQ(nav.GetHorizontalDev(), -0.2);
    EXPECT_EQ(nav.GetHSIValid(), StatusValid);
    EXPECT_TRUE(nav.TestFmsAnnunciation(1));
    EXPECT_TRUE(nav.IsApproachScale());
    EXPECT_THROW(nav.GetNextWaypointId(), Bel::Client::BadNextWpt);
    EXPECT_NEAR(ReadBlock<GPSPositionData>("PFD_GPS2PositionData").latitude, -10, 1e-4);
}

TEST(GpsTasks, ABadWordLeavesTheValueAndSetsItsStatus)
{
    Navigators rig;
    for (auto [word, status] :
        { std::pair { Damaged(Latitude(1)), StatusFailed }, { Word(0310, 0), StatusFailed },
            { Word(0310, 1), StatusNoData }, { Word(0310, 2), StatusTest } }) {
        rig.Send({ Latitude(45) });
        EXPECT_EQ(Position().latitudeStatus, StatusValid);
        rig.Send({ word });
        EXPECT_EQ(Position().latitudeStatus, status);
        EXPECT_EQ(+Position().latitude, 45);
    }
}

TEST(GpsTasks, DeviationNeedsAScaleAndTimeNeedsSpeed)
{
    Navigators rig;
    rig.Send({ CrossTrack(1), Speed(5), Distance(10) });
    EXPECT_EQ(Navigation().horizontalDeviationStatus, StatusNoData);
    EXPECT_EQ(Navigation().eteStatus, StatusNoData);

    rig.Send({ Scale(0.09), CrossTrack(1), Speed(5.125) });
    EXPECT_EQ(Navigation().horizontalDeviationStatus, StatusValid);
    EXPECT_EQ(+Navigation().horizontalDeviation, 0);
    EXPECT_EQ(Navigation().eteStatus, StatusValid);

    rig.Send({ Word(0251, 1) });
    EXPECT_EQ(Navigation().distanceStatus, StatusFailed);
    EXPECT_EQ(Navigation().eteStatus, StatusNoData);
}

TEST(GpsTasks, ARouteNamesItsActiveWaypointAndIsLostAfter15Seconds)
{
    Navigators rig;
    Words plan = PlanWords({ { "KLVK" }, { "ALTAMO" }, { "ECA" } });
    plan.insert(plan.begin() + 1, LegWord(1, 2));
    plan.push_back(Distance(3));
    rig.Send(plan);
    EXPECT_STREQ(Navigation().waypoint, "ALTAM");

    rig.Advance(14500);
    EXPECT_EQ(+Plan().count, 3);
    rig.Advance(500);
    rig.Send({ Distance(3) });
    EXPECT_EQ(+Plan().count, 0);
    EXPECT_EQ(Navigation().waypointStatus, StatusNoData);

    // A navigator that says that it has no plan breaks off the transfer.
    Words interrupted = plan;
    interrupted.insert(interrupted.begin() + 9, Word(0275, 3));
    rig.Send(interrupted);
    EXPECT_EQ(+Plan().count, 0);
    rig.Send(plan);
    EXPECT_EQ(+Plan().count, 3);
}

TEST(GpsTasks, InObsModeTheRouteIsTheActiveLeg)
{
    Navigators rig;
    rig.Send(PlanWords({ { "PLAN" }, { "BEFORE", 0, 0, obsRecord }, { "ACTIVE", 0, 1, obsRecord } }));
    EXPECT_EQ(+Plan().count, 1);

    rig.Send({ Word(0100, 3), LegWord(3, 3) });
    GPSRouteData obs = Plan();
    ASSERT_EQ(+obs.count, 2);
    EXPECT_STREQ(obs.waypoints[0].ident, "BEFORE");
    EXPECT_STREQ(obs.waypoints[obs.activeIndex].ident, "ACTIVE");
    EXPECT_NEAR(obs.legs[0].distance, 60.1, 0.02);
    EXPECT_EQ(+Position().flags.activeIsFrom, 1);

    rig.Send({ LegWord(0, 1) });
    EXPECT_EQ(+Plan().count, 0);
}

TEST(GpsTasks, TheNavigatorOnTheHsiGetsTheCourseAndPassesOnItsSteering)
{
    Navigators rig;
    HsiData hsi { .cdiSource = SourceGps1,
        .gps1Course = 360,
        .gps2Course = 270,
        .gps1CourseStatus = StatusValid,
        .gps2CourseStatus = StatusValid };
    Ahrs1Data attitude { .heading = 180, .headingStatus = StatusValid };
    Adc1Data air { .pressureAltitude = -100, .pressureAltitudeStatus = StatusValid };
    AltimeterData altimeter { .baroSetting = 29.92, .baroSettingStatus = StatusValid };
    rig.Feed("PFD_HSI_DATA", hsi);
    rig.Feed("PFD_AHRS1_DATA", attitude);
    rig.Feed("PFD_ADC1_DATA", air);
    rig.Feed("PFD_ALTIMETER_DATA", altimeter);
    rig.Advance(600);

    uint32_t firstSteering = Word(0121, 3, At(15, 77) | At(9, 1)), secondSteering = Word(0121, 3, At(9, 2));
    auto steer = [&] {
        rig.Sent();
        rig.SendWords(secondGps, { secondSteering });
        rig.Send({ firstSteering });
        rig.Advance(100);
        return rig.Sent();
    };
    decltype(rig.Sent()) expected {
        { { 0203, 0 }, Bnr(0203, -100, 1, 12) },
        { { 0211, 0 }, Word(0211, 1) },
        { { 0161, 0 }, Word(0161, 1) },
        { { 0235, 0 }, Word(0235, 0, At(11, 0x29920)) },
        { { 0320, 1 }, Word(0320, 3, At(29, 1) | At(9, 1)) },
        { { 0320, 2 }, Word(0320, 3, At(29, 1) | At(9, 2)) },
    };
    auto always = expected;
    expected.insert({ { { 0100, 1 }, Word(0100, 3, At(12, 1) | At(9, 1)) }, { { 0121, 1 }, firstSteering } });
    EXPECT_EQ(steer(), expected);

    hsi.cdiSource = SourceVhf2;
    rig.Settle();
    expected = always;
    expected.insert({ { { 0100, 2 }, Word(0100, 3, At(28, 3) | At(12, 2) | At(9, 2)) },
        { { 0121, 2 }, secondSteering } });
    EXPECT_EQ(steer(), expected);

    rig.SelectSchedule(MaintenanceSchedule);
    rig.Advance(1200);
    EXPECT_TRUE(steer().empty());
}

// The autopilot steers by what it is told.
TEST(GpsTasks, TheH90HasOneNavigatorThatHearsTheHeadingToo)
{
    Navigators rig(Model::h90, [] { systemSetup.SetInputDevice(0, 2, InputDevice::dmeLeft); });
    Ahrs1Data attitude { .heading = 180, .headingStatus = StatusValid };
    rig.Feed("PFD_AHRS1_DATA", attitude);
    rig.Send({ LegWord(2, 2, 0), Latitude(1) });
    rig.Advance(500);
    EXPECT_EQ(+Position().flags.activeIsFrom, 1);
    EXPECT_TRUE(rig.Sent().contains({ 0320, 1 }));
    EXPECT_THROW(ReadBlock<GPSPositionData>("PFD_GPS2PositionData"), std::runtime_error);
}
