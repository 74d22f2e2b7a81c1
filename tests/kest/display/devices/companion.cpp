// The test as the aircraft's other display.
#include "kest/display/devices/companion/companionpfdtask.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "tests/kest/display/anymake.h"
#include "tests/kest/display/rig.h"

#include <gtest/gtest.h>

#include <cstring>
#include <random>

namespace Code = CompanionCode;

template <typename Value> struct [[gnu::packed]] Piece {
    Value value;
    uint16_t number;
};

struct OtherDisplay : DisplayRig {
    explicit OtherDisplay(TaskApplication& tasks = PfdApplication::Instance(),
        const char* make = "Piper PA46", int32_t model = Model::meridian)
        : DisplayRig(tasks, AnyMake::Aircraft(make, model))
    {
        eachTick = [this] { Send(alive ? Code::heartbeat : 1000); };
        Advance(1000);
    }

    void Send(uint16_t code, const Bytes& data = {}) { SendData(code, data, BusOfChannel(4)); }

    template <typename Value> std::vector<Piece<Value>> Heard(uint16_t code)
    {
        std::vector<Piece<Value>> pieces;
        for (const DualPortStruct& record : TakeRecords(code))
            std::memcpy(&pieces.emplace_back(), record.Bytes(), sizeof(Piece<Value>));
        return pieces;
    }

    static HsiStateData Block() { return ReadBlock<HsiStateData>("PFD_COMPANIONPFD_DATA"); }

    bool alive = true;
};

TEST(Companion, SelectionsGoBothWaysAndAreNotSentBack)
{
    OtherDisplay other;
    other.records.clear();
    headingBugModel.SetHeading(120);
    other.Advance(500);
    auto heard = other.Heard<uint16_t>(Code::headingBug);
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_EQ(+heard[0].value, 120);
    EXPECT_NE(+heard[0].number, 0) << "which the other would take for an old one";

    other.Send(Code::headingBug, BytesOf(Piece<uint16_t> { 250, 1 }));
    other.Send(Code::altitudeBug, BytesOf(Piece<int32_t> { 7500, 1 }));
    other.Advance(500);
    EXPECT_EQ(headingBugModel.Get(), 250);
    EXPECT_EQ(altimeterBug.GetValue(), 7500);
    EXPECT_TRUE(other.TakeRecords(Code::headingBug).empty() && other.TakeRecords(Code::altitudeBug).empty());

    other.records.clear();
    other.Send(Code::resendRequest);
    other.Advance(300);
    EXPECT_EQ(+other.Heard<int32_t>(Code::altitudeBug).at(0).value, 7500);
    EXPECT_NEAR(other.Heard<float>(Code::baroSetting).at(0).value, 29.92, 0.001);
    for (uint16_t code : { Code::course, Code::headingBug, Code::vsiBug, Code::minimums })
        EXPECT_EQ(other.TakeRecords(code).size(), 1u) << code;
}

TEST(Companion, TheLinkLivesByHeartbeats)
{
    OtherDisplay other(PfdApplication::Instance(), "Raytheon", Model::h90);
    other.records.clear();
    other.Send(Code::linkStatus, BytesOf(Piece<uint32_t> { CompanionAlarmWord::Pitch, 77 }));
    other.Advance(1100);
    EXPECT_FALSE(other.Block().linkLost);
    EXPECT_EQ(+other.Block().otherLinkStatus, CompanionAlarmWord::Pitch);
    EXPECT_EQ(other.TakeRecords(Code::heartbeatAnswer).size(), 11u);
    EXPECT_NEAR(other.TakeRecords(Code::heartbeat).size(), 2, 1);
    EXPECT_TRUE(other.TakeRecords(Code::resendRequest).empty()) << "only the copilot's asks";

    other.alive = false;
    other.Advance(800);
    EXPECT_FALSE(other.Block().linkLost);
    other.Advance(500);
    EXPECT_TRUE(other.Block().linkLost);
    EXPECT_EQ(+other.Heard<uint32_t>(Code::linkStatus).back().value, CompanionAlarmWord::LinkLost);
}

// The link's task alone.
struct Chassis : SomeTasks {
    explicit Chassis(uint8_t id)
        : SomeTasks({ { Group50Hz, companionPfdTask } })
        , id(id)
    {
    }

    bool Init() override
    {
        dualPortController.Init();
        dualPortController.StructAt(DualPort::controllerPool).bus = id;
        return databusPumpTask.Init() && companionPfdTask.Init();
    }

    uint8_t id;
};

TEST(Companion, TheCopilotsDisplayAsksForEverythingOnceItsBezelIsQuiet)
{
    Chassis copilots(1);
    OtherDisplay pilots(copilots);
    EXPECT_FALSE(pilots.TakeRecords(Code::resendRequest).empty());

    pilots.SendData(BusCode::bezelKnob, { 33, 1 });
    pilots.Send(Code::minimums, BytesOf(Piece<int32_t> { 200, 1 }));
    pilots.SendData(Code::otherDisplayDiscrete, {});
    pilots.Advance(300);
    EXPECT_EQ(+pilots.Block().minimums, 0);
    EXPECT_TRUE(pilots.Block().otherDisplayDiscrete);
    EXPECT_TRUE(pilots.TakeRecords(Code::resendRequest).empty());
    pilots.Advance(400);
    EXPECT_EQ(pilots.TakeRecords(Code::resendRequest).size(), 1u);

    // With all six pieces the wait is over, and the bezel shuts nothing out.
    for (uint16_t code = Code::course; code <= Code::baroSetting; code++)
        pilots.Send(code);
    pilots.Advance(100);
    pilots.SendData(BusCode::bezelKnob, { 33, 1 });
    pilots.Send(Code::minimums, BytesOf(Piece<int32_t> { 200, 2 }));
    pilots.Advance(4000);
    EXPECT_EQ(+pilots.Block().minimums, 200);
    EXPECT_FALSE(pilots.Block().otherDisplayDiscrete);
    EXPECT_TRUE(pilots.TakeRecords(Code::resendRequest).empty());
    pilots.Advance(1500);
    EXPECT_EQ(pilots.TakeRecords(Code::resendRequest).size(), 1u);
}

static AdahrsData AgreeingUnits()
{
    constexpr uint8_t ok = StatusValid;
    AdahrsData units;
    units.ownAttitude = units.otherAttitude
        = { .heading = 358, .headingStatus = ok, .pitchStatus = ok, .rollStatus = ok, .turnRateStatus = ok };
    units.ownAirData = units.otherAirData = { .pressureAltitude = 10000,
        .indicatedAirspeed = 100,
        .pressureAltitudeStatus = ok,
        .indicatedAirspeedStatus = ok };
    return units;
}

TEST(Companion, UnitsMayDifferByMoreTheFasterThingsChange)
{
    using Alarm = CompanionAlarmWord;
    const struct {
        void (*change)(AdahrsData&); // within a tenth of a second
        uint32_t miscompares;
    } cases[] = {
        { [](AdahrsData& u) { u.otherAttitude.pitch = 2.9f; }, 0 },
        { [](AdahrsData& u) { u.otherAttitude.pitch = -3.5f; }, Alarm::Pitch },
        { [](AdahrsData& u) { u.otherAttitude = { .pitch = 9, .pitchStatus = StatusFailed }; }, 0 },
        { [](AdahrsData& u) { u.ownAttitude.roll = 1, u.otherAttitude.roll = 6.9f; }, 0 },
        { [](AdahrsData& u) { u.ownAttitude.roll = 1, u.otherAttitude.roll = 7.1f; }, Alarm::Roll },
        { [](AdahrsData& u) { u.ownAttitude.roll = 3, u.otherAttitude.roll = 40; }, 0 },
        { [](AdahrsData& u) { u.otherAttitude.heading = 3; }, 0 },
        { [](AdahrsData& u) { u.otherAttitude.heading = 5; }, Alarm::Heading },
        { [](AdahrsData& u) { u.otherAttitude.heading = 5, u.ownAttitude.turnRate = -3; }, 0 },
        { [](AdahrsData& u) { u.otherAirData.indicatedAirspeed = 104.5f; }, Alarm::Airspeed },
        { [](AdahrsData& u) { u.ownAirData.indicatedAirspeed = 104.5f; }, 0 },
        { [](AdahrsData& u) { u.otherAirData.pressureAltitude = 10069; }, 0 },
        { [](AdahrsData& u) { u.otherAirData.pressureAltitude = 9929; }, Alarm::Altitude },
        { [](AdahrsData& u) { u.otherAirData.pressureAltitude = 9900, u.ownAirData.altitudeRate = -600; },
            0 },
    };
    for (const auto& c : cases) {
        SensorComparison comparison;
        AdahrsData units = AgreeingUnits();
        for (uint32_t time : { 100, 200 }) {
            units.ownAttitude.sequence = units.ownAirData.sequence = uint8_t(time);
            comparison.CompareAttitude(units.ownAttitude, units.otherAttitude, time);
            comparison.CompareAirData(units.ownAirData, units.otherAirData, time);
            c.change(units);
        }
        EXPECT_EQ(comparison.GetMiscompares(), c.miscompares) << "case " << &c - cases;
    }
}

TEST(Companion, ASecondOfDisagreementIsAnAlarmWhileTheLinkLives)
{
    Chassis pilots(0);
    OtherDisplay other(pilots);
    AdahrsData units = AgreeingUnits();
    units.otherAttitude.pitch = 3.5f;
    units.ownAttitude.sequence = 1;
    WriteBlock("PFD_ADAHRS_DATA", units);
    auto alarmsAfter = [&](int milliseconds) {
        other.Advance(milliseconds);
        return other.Heard<uint32_t>(Code::linkStatus).back().value;
    };
    EXPECT_EQ(alarmsAfter(900), 0u);
    EXPECT_EQ(alarmsAfter(400), CompanionAlarmWord::Pitch);
    other.alive = false;
    EXPECT_EQ(alarmsAfter(1500), CompanionAlarmWord::LinkLost);
}

TEST(BadInput, AnOtherDisplayThatTalksNonsenseIsGotOver)
{
    OtherDisplay other;
    std::mt19937 random(4000);
    for (int tick = 0; tick < 100; tick++) {
        for (uint16_t code = Code::resendRequest; code <= Code::linkStatus; code++) {
            Bytes noise(10, 0xFF);
            std::generate(noise.begin() + tick % 2 * 4, noise.end(), [&] { return uint8_t(random()); });
            other.Send(code, noise);
        }
        other.Advance(100);
        for (const RateGroup* group :
            TaskApplication::GetRateGroups(PfdApplication::Instance().GetSchedule())) {
            for (Task* task : TaskApplication::GetTasks(PfdApplication::Instance().GetSchedule(), group))
                ASSERT_TRUE(task->IsEnabled());
        }
    }
    other.Send(Code::headingBug, BytesOf(Piece<uint16_t> { 33, 1 }));
    Bytes baro = BytesOf(Piece<float> { 30.1f, 1 });
    baro.push_back(StatusValid);
    other.Send(Code::baroSetting, baro);
    other.Advance(1000);
    EXPECT_EQ(headingBugModel.Get(), 33);
    EXPECT_NEAR(ReadBlock<AltimeterData>("PFD_ALTIMETER_DATA").baroSetting, 30.1, 0.001);
    other.records.clear();
    other.Advance(500);
    for (uint16_t code = Code::course; code <= Code::baroSetting; code++)
        EXPECT_TRUE(other.TakeRecords(code).empty()) << code;
}
