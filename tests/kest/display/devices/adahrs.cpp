#include "kest/display/devices/adahrs/adahrstask.h"
#include "kest/display/devices/adahrs/airdata.h"
#include "kest/display/devices/adahrs/sensorcommander.h"
#include "tests/kest/display/devices/devicerig.h"

static Ahrs1Data Attitude() { return ReadBlock<Ahrs1Data>("PFD_AHRS1_DATA"); }
static Adc1Data AirData() { return ReadBlock<Adc1Data>("PFD_ADC1_DATA"); }
static AdahrsData Units() { return ReadBlock<AdahrsData>("PFD_ADAHRS_DATA"); }

struct Sensors : DeviceRig {
    explicit Sensors(int32_t model = Model::sr22)
        : DeviceRig({ { Group50Hz, adahrsTask } }, model)
    {
        feeds.push_back([this] {
            SendAttitude(attitude);
            SendAirData(air);
        });
    }

    DisplayRig::Attitude attitude { .heading = 250, .pitch = 5, .roll = -20 };
    DisplayRig::AirData air { .altitude = 5000, .celsius = 25 };
};

TEST(AdahrsTask, TelegramsReachTheBlocksAndExpireAfterASecond)
{
    Sensors rig;
    EXPECT_EQ(Attitude().pitchStatus, StatusNoData);
    AltimeterData altimeter { .baroSetting = 30.15, .baroSettingStatus = StatusValid };
    rig.Feed("PFD_ALTIMETER_DATA", altimeter);
    rig.SendTelegram(TelegramCountdown, { 3, 0, 1, 0, 2, 0, 90, 0, 0, 0 });
    rig.Settle();

    EXPECT_NEAR(Attitude().heading, 250, 0.05);
    EXPECT_NEAR(Attitude().roll, -20, 0.05);
    EXPECT_NEAR(AirData().baroCorrectedAltitude, 5211, 0.1);
    EXPECT_EQ(+ReadBlock<AdahrsSection>("PFD_Countdown1_DATA").countdown, 90);
    EXPECT_FALSE(Units().ownAttitudeStale);
    EXPECT_TRUE(Units().ownRatesStale);

    auto feeds = std::exchange(rig.feeds, {});
    rig.Advance(800);
    EXPECT_EQ(Attitude().pitchStatus, StatusValid);
    rig.Advance(300);
    EXPECT_EQ(BytesOf(Attitude()), BytesOf(Ahrs1Data { .sequence = 3 }));
    EXPECT_EQ(AirData().indicatedAirspeedStatus, StatusNoData);
    EXPECT_TRUE(Units().ownAttitudeStale && Units().ownAirDataStale);

    rig.feeds = feeds;
    rig.Settle();
    EXPECT_EQ(Attitude().pitchStatus, StatusValid);
}

TEST(AdahrsTask, TheAirspeedTrendFollowsAnAcceleration)
{
    Sensors rig;
    rig.feeds.push_back([&] { rig.air.indicated += 0.2; });
    rig.Advance(8000);
    EXPECT_NEAR(AirData().airspeedTrend, 2, 0.05);

    rig.feeds.pop_back();
    rig.air.indicated = 60;
    otherFlights++; // which flies steadily
    rig.Advance(100);
    EXPECT_NEAR(AirData().airspeedTrend, 0, 0.05);
    rig.Advance(3000);
    EXPECT_NEAR(AirData().airspeedTrend, 0, 0.05);

    rig.air.validity = 2;
    rig.Settle();
    EXPECT_EQ(+AirData().airspeedTrend, 0);
    EXPECT_EQ(AirData().airspeedTrendStatus, StatusFailed);
    EXPECT_EQ(AirData().densityAltitudeStatus, StatusFailed);
}

TEST(AdahrsTask, DensityAltitudeIsThatOfTheStandardAtmosphere)
{
    const struct {
        float feet, celsius, knots, expected;
    } cases[] = { { 0, 15, 0, 0 }, { 10000, -4.8f, 0, 10000 }, { 5000, 25, 0, 7260 }, { 0, 20, 200, 0 } };
    for (auto [feet, celsius, knots, expected] : cases) {
        Adc1Data air { .pressureAltitude = feet,
            .totalTemp = celsius,
            .indicatedAirspeed = knots,
            .pressureAltitudeStatus = StatusValid,
            .totalTempStatus = StatusValid,
            .indicatedAirspeedStatus = StatusValid };
        ComputeDensityAltitude(air);
        EXPECT_NEAR(air.densityAltitude, expected, 25);
    }
}

TEST(AdahrsTask, TheSenecaTakesItsTemperatureFromAnEngineUnitThatHasOne)
{
    Sensors rig(Model::seneca);
    rig.Settle();
    EXPECT_EQ(AirData().totalTempStatus, StatusValid);
    EXPECT_EQ(AirData().trueAirspeedStatus, StatusValid);

    EngineData engine { .airTemp = { -5, StatusValid } };
    rig.Feed("PFD_ENGINE_DATA", engine);
    rig.Settle();
    EXPECT_EQ(+AirData().totalTemp, -5);
    EXPECT_NEAR(AirData().trueAirspeed, 94.84, 0.01);
    EXPECT_EQ(AirData().validity, 0);

    engine.airTemp = { 0, StatusFailed };
    rig.Settle();
    EXPECT_EQ(AirData().totalTempStatus, StatusFailed);
    EXPECT_EQ(AirData().trueAirspeedStatus, StatusFailed);
    EXPECT_EQ(AirData().validity, 12);
}

TEST(AdahrsTask, WhatOneDisplaySendsTheOtherPutsTogether)
{
    Sensors rig(Model::meridian);
    rig.attitude.validity = 1; // in a fast erect
    rig.Advance(500);
    auto attitudeHalves = rig.TakeRecords(4008), airDataHalves = rig.TakeRecords(4009);
    ASSERT_GE(attitudeHalves.size(), 4u);
    auto echo = [&](const DualPortStruct& half) {
        rig.SendData(half.Code(), Bytes(half.Bytes(), half.Bytes() + 10), BusOfChannel(4));
    };

    for (int half : { 1, 0, 3 }) // a second half alone, and one of another telegram
        echo(attitudeHalves[half]);
    rig.Settle();
    EXPECT_EQ(Units().otherAttitude.pitchStatus, StatusNoData);

    rig.attitude.pitch = -10;
    echo(attitudeHalves[1]);
    echo(airDataHalves[0]);
    echo(airDataHalves[1]);
    rig.SendData(4013, { 1, 4, 0, 0, 20, 0 }, BusOfChannel(4));
    auto select = [&](uint8_t contacts) {
        rig.SendData(BusCode::discreteInput, { 0, 0, 0, 0, uint8_t(~contacts) });
        rig.Advance(200);
    };
    select(0x40);
    EXPECT_EQ(+Units().selectedUnit, OtherUnit);
    EXPECT_NEAR(Attitude().pitch, 5, 0.05);
    EXPECT_FALSE(Attitude().fastErect);
    EXPECT_NEAR(Units().otherAirData.densityAltitude, 7100, 100);
    AdahrsClient client;
    client.Open();
    client.Refresh();
    EXPECT_TRUE(client.IsAligning(OtherUnit));
    EXPECT_FALSE(client.IsCountdownActive(OtherUnit));
    EXPECT_EQ(client.GetSourceStatus(), 1);

    for (uint8_t contacts : { 0x20, 0x60, 0x00 }) {
        select(contacts);
        EXPECT_NEAR(Attitude().pitch, -10, 0.05) << int(contacts);
    }

    // The other unit has fallen silent, and then the switch does too.
    rig.Advance(200);
    select(0x40);
    EXPECT_EQ(Attitude().pitchStatus, StatusNoData);
    rig.Advance(1000);
    EXPECT_NEAR(Attitude().pitch, -10, 0.05);
}

TEST(AdahrsTask, WithOneUnitTheSelectorSwitchIsIgnored)
{
    Sensors rig;
    rig.SendData(BusCode::discreteInput, { 0, 0, 0, 0, 0x20 });
    rig.Settle();
    EXPECT_EQ(+Units().modeWord, 0);
}

TEST(AdahrsTask, CommandsGoOutOnTheSerialLineAndTheAnswerComesBack)
{
    Sensors rig;
    DatabusDriver& bus = DatabusDriver::Instance();
    int port = -1;
    bus.AllocateTransmitPort(port);
    auto command = [&](const std::function<void()>& send) {
        rig.serial[0].clear();
        send();
        bus.LatchTransmitPort(port);
        rig.Advance(800);
        bus.ReleaseTransmitPort(port);
        return rig.serial[0];
    };
    auto request
        = [&](uint16_t code) { bus.WriteMessage(port, { .code = code, .kind = DatabusMessage::Loopback }); };

    uint8_t sequence = 6;
    EXPECT_EQ(command([&] { SensorCommander::SendVersionRequest(sequence, 2, port); }),
        MakeTelegram(53, { 7 }, 2, 5));
    EXPECT_EQ(command([&] { SensorCommander::SendBareCommand(3, port); }), MakeTelegram(60, {}, 3, 5));
    EXPECT_EQ(command([&] { request(0); }), (Bytes { '$', 4, 5, 6, 8, 0xC7, 0xFF, 0xFF }));
    EXPECT_EQ(command([&] { request(2); }), MakeTelegram(4, {}, 1, 5));

    Bytes large(240);
    auto sendLarge = [&] { SensorCommander::Send(2, 40, large.data(), int(large.size()), port); };
    EXPECT_EQ(command(sendLarge), MakeTelegram(40, large, 2, 5));
    EXPECT_EQ(command([&] { request(2), sendLarge(); }).size(), 8u); // no room is left for it

    Bytes answer(114);
    answer[0] = 0x77, answer[1] = 0xB2, answer.back() = sequence;
    rig.SendSerial(0, MakeTelegram(TelegramIdent, answer, 5, 2));
    rig.Settle();
    EXPECT_EQ(adahrsTask.GetIdentReplyByte2(), 2);
    EXPECT_EQ(adahrsTask.GetIdentReplyLastByte(), 7);
    EXPECT_EQ(systemSetup.contacts.lastVersionAnswer().version, 0xB277);
}
