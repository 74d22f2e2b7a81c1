// The test as the units that only other aircraft have: those that send to the display, and those that listen.
#include "kest/display/devices/arinc/airdataoutputtask.h"
#include "kest/display/devices/arinc/arincinputtask.h"
#include "kest/display/devices/arinc/navdataoutputtask.h"
#include "tests/kest/display/anymake.h"
#include "tests/kest/display/devices/devicerig.h"

#include <map>
#include <random>

struct Inputs : DeviceRig {
    explicit Inputs(const std::function<void()>& options = AnyMake::Aircraft("Raytheon", Model::h90))
        : DeviceRig({ { Group20Hz, arincInputTask } }, Model::h90, options)
    {
    }

    void Send(int32_t device, const Bytes& message)
    {
        for (int row = 0; row < ArincPortTable::rows; row++) {
            for (int input = 0; input < ArincPortTable::inputs; input++) {
                if (systemSetup.GetInputDevice(row, input) == device)
                    SendData(ArincPortTable::GetPort(row, input), message,
                        BusOfChannel(ArincPortTable::GetChannel(row)));
            }
        }
    }

    template <typename Client> Client After(int32_t device, const Words& words, Client client = Client())
    {
        InMessages(words, [&](const auto& data) { Send(device, BytesOf(data)); });
        Settle();
        client.Open();
        client.Refresh();
        return client;
    }
};

static uint32_t DmeFrequency(uint32_t digits, bool halfStep, uint32_t mode)
{
    return Word(0035, 0, At(19, digits) | At(18, halfStep) | At(11, mode));
}

TEST(OptionalReceivers, ADmeCountsOnlyForTheStationThatItIsDirectedTo)
{
    Inputs rig;
    auto right = [&](const Words& words) {
        return rig.After(InputDevice::dmeRight, words, DmeClient("PFD_DME_DATA R$"));
    };
    auto miles = [](double distance) { return Bnr(0202, distance, 1.0 / 128, 13); };
    EXPECT_THROW(right({ miles(5) }).GetDistance(), Bel::Client::BadDmeDistance);

    DmeClient dme
        = right({ DmeFrequency(0x113, true, 4), miles(12.5), DmeFrequency(0x080, false, 2), miles(80) });
    EXPECT_NEAR(dme.GetFrequency(), 111.35, 1e-9);
    EXPECT_EQ(dme.GetDistance(), 12.5);
    EXPECT_EQ(dme.GetHoldMode(), 4);
    EXPECT_EQ(+ReadBlock<DmeData>("PFD_DME_DATA L$").sequence, 1u);
}

TEST(OptionalReceivers, AdfAutopilotAndRadarAltimeter)
{
    Inputs rig;
    constexpr uint32_t sdi1 = At(9, 1);
    auto adf = rig.After<AdfClient>(InputDevice::adf,
        { Word(0032, 0, sdi1 | At(15, 0x374) | At(14, 1)), Word(0162, 3, sdi1 | At(28, 3)),
            Angle(0162, 10) });
    EXPECT_EQ(adf.GetFrequency(), 374.5);
    EXPECT_EQ(adf.GetBearing(), 270);

    auto kfc = rig.After<KfcClient>(InputDevice::kfc,
        { Angle(0140, -22.5), Angle(0141, 5.625), Word(0276, 3, At(11, 128)), Word(0271, 0) });
    EXPECT_EQ(kfc.GetFdRollCommand(), 22.5);
    EXPECT_EQ(kfc.GetFdPitchCommand(), -5.625);
    EXPECT_TRUE(kfc.TestRollDiscrete(128));
    EXPECT_THROW(kfc.TestPitchDiscrete(1), Bel::Client::BadKfcPitchDis);

    // A word whose flag byte reports an error is dropped, the other one of its message is not.
    for (int flagged : { 0, 1 }) {
        InMessages({ Bnr(0164, 100, 0.125, 13), Bnr(0164, 200, 0.125, 13) }, [&](auto data) {
            data[flagged] |= 4;
            rig.Send(InputDevice::radarAltimeter, BytesOf(data));
        });
        auto altimeter = rig.After<RaClient>(InputDevice::radarAltimeter, {});
        EXPECT_EQ(altimeter.GetRadioAltitude(), flagged ? 100 : 200);
        EXPECT_EQ(+altimeter.record.sequence, 2u + flagged);
    }
}

TEST(OptionalReceivers, ATacansValuesCountFromItsChannelWordOn)
{
    Inputs rig;
    const uint32_t ours = Word(0035, 0, At(11, 2)), another = Word(0035, 0, At(11, 1));
    auto bearing = [](double degrees) { return Bnr(0222, degrees, 180.0 / 2048, 18); };
    auto tacan = rig.After<TacanClient>(InputDevice::tacan,
        { ours, Word(0246, 0, At(11, 'K') | At(19, 'C')), Word(0247, 0, At(11, '~') | At(19, 7)),
            Word(0141, 0, At(17, 0x87) | At(25, 2)), bearing(45), Word(0002, 0, At(15, 0x125)), //
            ours, bearing(90), another, Word(0141, 0, At(17, 0x11)), Word(0246, 0, At(11, 'X')) });
    EXPECT_EQ(tacan.GetChannel(), 87);
    EXPECT_EQ(tacan.GetChannelMode(), 2);
    EXPECT_EQ(tacan.GetBearing(), 45);
    EXPECT_NEAR(tacan.GetTimeToStation(), 12.5, 1e-9);
    EXPECT_EQ(BytesOf(tacan.record.ident12), (Bytes { 'K', 'C', StatusValid }));
    EXPECT_EQ(BytesOf(tacan.record.ident34), (Bytes { '-', ' ', StatusValid }));
}

TEST(OptionalReceivers, ATurbinesDataUnitFillsTheEnginesBlock)
{
    Inputs rig(AnyMake::Aircraft("Piper PA46", Model::meridian));
    auto engine = rig.After<EngineClient>(InputDevice::engine,
        { Bnr(0317, 118, 1, 17), Bnr(0347, 265, 1, 14), Bnr(0213, -30.25, 0.25, 18),
            Bnr(0336, 92.5, 0.0625, 17), Bnr(0344, 94.25, 1.0 / 64, 15), Bnr(0346, 99.5, 1.0 / 64, 15),
            Bnr(0345, 712.5, 0.5, 17), Word(0270, 0), Word(0271, 0, At(11, 1 << 14)) });
    const std::pair<StatusValue9, double> values[]
        = { { engine.GetRecord1(), 118 }, { engine.GetRecord2(), 265 }, { engine.GetAirTempRecord(), -30.25 },
              { engine.GetTorqueRecord(), 92.5 }, { engine.GetRecordB(), 94.25 },
              { engine.GetPropellerSpeedRecord(), 99.5 }, { engine.GetTurbineTempRecord(), 712.5 } };
    for (auto [field, value] : values)
        EXPECT_EQ(BytesOf(field), BytesOf(StatusValue9 { value, StatusValid }));
    EXPECT_TRUE(engine.IsCalibrationMode() && engine.IsLowCalibrated(2) && !engine.IsLowCalibrated(1));
}

TEST(BadInput, AnyWordForAnyDeviceCodeHarmsNoReceiver)
{
    Inputs rig([] {
        systemSetup.SetEngineDau(EngineDau::turbine);
        constexpr int32_t devices[] = { 2, 3, 4, 6, 7, 8, 0, -1, 13, INT32_MIN, INT32_MAX, 5 };
        for (int i = 0; i < 12; i++)
            systemSetup.SetInputDevice(i / 6, i % 6, devices[i]);
    });
    std::mt19937 random(429);
    for (int tick = 0; tick < 100; tick++) {
        for (int i = 0; i < 96; i++) {
            Bytes message(10);
            std::ranges::generate(message, [&] { return uint8_t(random()); });
            message[0] &= 0x81, message[1] = 0;
            rig.SendData(ArincPortTable::GetPort(i % 2, i / 2 % 6), message, BusOfChannel(i % 2 ? 7 : 3));
        }
        rig.Advance(100);
        ASSERT_TRUE(arincInputTask.IsEnabled());
    }
    auto altimeter = rig.After<RaClient>(InputDevice::radarAltimeter, { Bnr(0164, 640, 0.125, 13) });
    EXPECT_EQ(altimeter.GetRadioAltitude(), 640);
}

struct Listener : DeviceRig {
    Listener(::SomeTasks::Entry task, const char* make, int32_t model)
        : DeviceRig({ task }, model, AnyMake::Aircraft(make, model))
    {
        Feed("PFD_HSI_DATA", hsi);
        Feed("PFD_GPS1NavigationData", gps);
    }

    // Of two seconds: the last word of each label, and how many there were.
    void Listen(uint8_t transmitter)
    {
        Advance(1000);
        records.clear();
        counts.clear();
        Advance(2000);
        for (const DualPortStruct& record : TakeRecords(BusCode::arincOutput)) {
            EXPECT_EQ(record.Bytes()[0] & 0x7F, transmitter);
            EXPECT_EQ(record.Bytes()[1], 1) << "as it was granted";
            for (int place = 0; place <= record.Bytes()[0] >> 7; place++) {
                uint32_t word = WordOf(record, place);
                last[uint8_t(word)] = word;
                counts[uint8_t(word)]++;
            }
        }
    }

    using Counts = std::map<int, int>;
    Counts counts;
    std::map<int, uint32_t> last;
    HsiData hsi { .cdiSource = SourceGps1 };
    GPSNavData gps;
};

TEST(NavDataOutput, SendsTheOwnUnitsAttitudeAndAltitude)
{
    Listener rig({ Group50Hz, navDataOutputTask }, "Cirrus", Model::sr22);
    AdahrsData units { .selectedUnit = OtherUnit, .ownAttitudeStale = 0, .ownAirDataStale = 0 };
    units.ownAttitude
        = { .heading = 270, .pitch = -11.25, .headingStatus = 4, .pitchStatus = 4, .rollStatus = 2 };
    units.ownAirData = { .pressureAltitude = 4500.9f, .pressureAltitudeStatus = StatusValid };
    rig.Feed("PFD_ADAHRS_DATA", units);
    rig.Listen(7);
    EXPECT_EQ(rig.counts, (Listener::Counts { { 0324, 100 }, { 0325, 100 }, { 0203, 50 }, { 0320, 20 } }));
    EXPECT_EQ(rig.last[0324], Angle(0324, -11.25));
    EXPECT_EQ(rig.last[0320], Angle(0320, -90));
    EXPECT_EQ(rig.last[0325], Word(0325, 0));
    EXPECT_EQ(rig.last[0203], Bnr(0203, 4500, 1, 12));

    units.ownAttitudeStale = 1;
    rig.Listen(7);
    EXPECT_EQ(rig.last[0324], Word(0324, 1));
    EXPECT_EQ(rig.last[0203], Bnr(0203, 4500, 1, 12));
}

TEST(NavDataOutput, InAPa46SendsWhatTheNavigatorsGive)
{
    Listener rig({ Group50Hz, navDataOutputTask }, "Piper PA46", Model::mirage);
    GPSPositionData first { .groundSpeed = 180, .groundSpeedStatus = StatusValid, .utcWord = Word(0125, 3) };
    GPSPositionData second { .utcWord = Word(0125, 0, At(11, 0x1230)), .dateWord = Word(0260, 1) };
    first.dateWord = second.dateWord;
    rig.Feed("PFD_GPS1PositionData", first);
    rig.Feed("PFD_GPS2PositionData", second);
    rig.gps.label121Word = Angle(0121, 15);
    rig.hsi.activeCourse = 90;
    rig.hsi.activeCourseStatus = StatusValid;
    rig.Listen(7);
    EXPECT_EQ(rig.counts,
        (Listener::Counts {
            { 0312, 50 }, { 0204, 20 }, { 0125, 20 }, { 0121, 20 }, { 0100, 10 }, { 0260, 2 } }));
    EXPECT_EQ(rig.last[0312], Bnr(0312, 180, 0.125, 14));
    EXPECT_EQ(rig.last[0125], +second.utcWord);
    EXPECT_EQ(rig.last[0260], Word(0260, 1));
    EXPECT_EQ(rig.last[0121], Angle(0121, 15));
    EXPECT_EQ(rig.last[0100], Word(0100, 3, 0x08000900));

    rig.hsi.cdiSource = SourceVhf1;
    rig.hsi.activeCourse = 270;
    rig.Listen(7);
    EXPECT_EQ(rig.last[0121], Word(0121, 0));
    EXPECT_EQ(rig.last[0100], Word(0100, 3, 0x18001100));
}

TEST(AirDataOutput, IsSilentButInTheH90)
{
    Listener rig({ Group25Hz, airDataOutputTask }, "Cirrus", Model::sr22);
    rig.Listen(0);
    EXPECT_TRUE(rig.counts.empty());
}

TEST(AirDataOutput, DescribesTheCoursePointersSource)
{
    Listener rig({ Group25Hz, airDataOutputTask }, "Raytheon", Model::h90);
    VHFNavData vhf { .frequency = 100 + 11 + 35 / 100.0,
        .markerBits = 2,
        .label173Word = Angle(0173, 3),
        .label174Word = Angle(0174, -2),
        .flags = { .localizer = 1 },
        .frequencyStatus = 4,
        .flagsStatus = 4 };
    DmeData dme { .frequency = { 113 * 0.1, 4 }, .distance = { 6.5, 4 }, .halfStep = { 1, 4 } };
    TacanData tacan { .channel = { 87, 4 }, .distance = { 31, 4 } };
    RaData radar { .height = { 480, 4 } };
    AltimeterData altimeter { .baroSetting = 30.125, .baroSettingStatus = 4 };
    rig.Feed("PFD_VHF1NavData", vhf);
    rig.Feed("PFD_DME_DATA L$", dme);
    rig.Feed("PFD_TACAN_DATA", tacan);
    rig.Feed("PFD_RA_DATA$", radar);
    rig.Feed("PFD_ALTIMETER_DATA", altimeter);
    rig.gps = {
        .distance = 9, .label261 = 1 << 15, .distanceStatus = 4, .flightPlanStatus = 4, .label261Status = 4
    };
    rig.hsi.backCourseStatus = StatusValid;

    auto miles = [](double distance) { return Bnr(0202, distance, 1.0 / 128, 13); };
    auto mode = [](uint32_t bits) { return Word(0300, 3, At(11, 0x40200 | bits)); };
    auto named = [](uint32_t bits) { return Word(0301, 3, At(11, bits)); };
    const struct {
        int32_t source;
        uint32_t localizer, distance, mode, named;
    } cases[] = {
        { SourceGps1, Word(0173, 3), miles(9), mode(13 << 3 | 1 << 14), named(2 << 5 | 1 << 16) },
        { SourceVhf2, Word(0173, 0), Word(0202, 0), Word(0300, 1), Word(0301, 1) }, // is not there
        { SourceVhf1, Angle(0173, 3), miles(6.5), mode(5 << 3 | 1 << 2 | 1 << 13), named(2 | 3 << 16) },
        { SourceTacan, Word(0173, 3), miles(31), mode(4 << 3 | 1 << 12), named(2 << 16) },
        { SourceAdf, Word(0173, 3), miles(31), mode(0), named(2 << 5) }, // leaves what was
        { -7, Word(0173, 3), miles(31), mode(0), named(2 << 5) },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.source);
        rig.hsi.cdiSource = c.source;
        rig.Listen(0);
        EXPECT_EQ((Words { rig.last[0173], rig.last[0202], rig.last[0300], rig.last[0301] }),
            (Words { c.localizer, c.distance, c.mode, c.named }));
    }
    EXPECT_EQ(rig.last[0164], Bnr(0164, 480, 4, 18));
    EXPECT_EQ(rig.last[0235], Word(0235, 0, At(11, 0x30125)));
    EXPECT_EQ((std::array { rig.counts[0173], rig.counts[0121], rig.counts[0235], rig.counts[0377] }),
        (std::array { 50, 25, 25, 5 }));

    rig.hsi.cdiSource = SourceVhf1;
    vhf.frequency = 111.3;
    rig.Listen(0);
    EXPECT_EQ(rig.last[0202], Word(0202, 0)) << "the DME is on another station";
    EXPECT_EQ(rig.last[0174], Angle(0174, -2));
}
