#include "kest/links/pfd/cshwpfd.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/snap.h"
#include "kest/blocks/snvadc.h"
#include "kest/blocks/snvahrs.h"
#include "kest/blocks/snvvhf.h"
#include "kest/components/print.h"
#include "kest/display/common/telegram.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/barosetting.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/main/core/coptions.h"
#include "tests/allocations.h"
#include "tests/kest/links/displaypeer.h"
#include "tests/kest/modules.h"
#include "tests/platform/user/stage.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <random>

static std::string Hex(std::string_view bytes)
{
    std::string text;
    for (uint8_t byte : bytes)
        Print(text, "%02x", byte);
    return text;
}

static std::string SerialFrame(int channel, const std::string& payload)
{
    const size_t length = payload.size() + 5;
    return std::string { '[', char(8 + channel), char(length >> 8), char(length) } + payload + ']';
}

static std::string Record(int code, std::vector<int> bytes)
{
    bytes.resize(10);
    return std::string { 0, 0, 1, 4, char(code >> 8), char(code) } + std::string(bytes.begin(), bytes.end());
}

static std::string ListFrame(const std::string& records)
{
    return std::string { '[', 0, 0, char(records.size() / 16), 0, 0, 0, 0 } + records + ']';
}

static std::string Analog(int channel, int code) { return Record(944, { channel, 0, code >> 2, code << 6 }); }

static std::string Word(uint32_t word)
{
    return Record(928, { 0, 0, int(word >> 24), int(word >> 16), int(word >> 8), int(word) });
}

static std::string Word(
    uint8_t label, int sdi, double value, BnrScale scale, SignalStatus status = statusNormal)
{
    return Word(LinkWords::EncodeBnr(label, status, sdi, value, scale));
}

class PfdLink : public ModuleTest {
protected:
    PfdLink()
    {
        Layer::StopClock();
        malfunctions[0].identifier = "PFD_BLANK_SCREEN";
        malfunctions[1].identifier = "PFD_CROSSCHECK_ALTITUDE";
        malfunctions[1].index = 1;
        instructor.malfunctions = malfunctions;
        instructor.malfunctionCount = 3;
        instructor.malfunctionsLoaded = true;
        SharedData.GRTX = &CRtx::initRunning;
        SharedData.GIOS = &instructor;
        SharedData.GSAERO = &aero;
        SharedData.GSENV = &env;
        SharedData.GSNVADC = &adc;
        SharedData.GSNVAHRS = &ahrs;
        SharedData.GSNVVHF = &vhf;
        SharedData.GSHWCONTROL = &head;
    }

    ~PfdLink() override
    {
        CRtx::Execute(RtxMode::Shutdown, 0.1, false);
        OptionsDat = optionsBefore;
    }

    void Start()
    {
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
        Layer::Advance(50); // the frames lie between the ticks
        Frames(1);
    }

    // Each is a frame and a tick of the worker. What was sent in the last one is sorted afterwards.
    void Frames(int count)
    {
        for (int i = 0; i < count; i++) {
            Step(1);
            Layer::Advance(100);
            Sort(dualPortController.GetLink() ? display.Receive() : "");
        }
    }

    // Until the block shows it.
    void Answer(const std::string& bytes)
    {
        display.Send(bytes);
        Frames(2);
    }

    void Sort(const std::string& bytes)
    {
        serial.clear();
        records.clear();
        for (size_t at = 0; at < bytes.size();) {
            const auto* frame = reinterpret_cast<const uint8_t*>(&bytes[at]);
            const int length = LinkFrame::Length(frame);
            if (LinkFrame::IsSerial(frame[1]))
                serial[frame[1] - 8].push_back(bytes.substr(at + 4, length - 5));
            else
                records[ReadBigEndian16(frame + 12)].push_back(bytes.substr(at + 14, 10));
            at += length;
        }
    }

    // By their labels.
    std::map<int, uint32_t> Words(int code)
    {
        std::map<int, uint32_t> words;
        for (const std::string& record : records[code]) {
            for (int i = 0; i < (record[0] ? 2 : 1); i++) {
                const uint32_t word = std::stoul(Hex(record.substr(2 + 4 * i, 4)), nullptr, 16);
                words[LinkWords::ReverseLabel(uint8_t(word))] = word;
            }
        }
        return words;
    }

    template <typename Payload> Payload Telegram(int place)
    {
        std::string telegram = serial[0].at(place), sealed = telegram;
        SealTelegram(sealed.data(), int(sealed.size()));
        EXPECT_EQ(Hex(telegram), Hex(sealed));
        Payload payload;
        memcpy(&payload, &telegram.at(8), sizeof payload);
        return payload;
    }

    std::string Saved()
    {
        SnapFields saved;
        link.Snap(saved);
        return saved.Written();
    }

    void Restore(const std::string& saved)
    {
        SnapFields restored(saved);
        link.Snap(restored);
    }

    const COptionFile optionsBefore = OptionsDat;
    MalfunctionEntry malfunctions[3];
    IOSInterface instructor;
    AeroOutput aero;
    EnvOutput env;
    AdcBlock adc;
    AhrsBlock ahrs;
    VhfBlock vhf;
    ControlHeadBlock head;
    CIO_PFD channel;

    DisplayPeer display;
    std::map<int, std::vector<std::string>> serial, records; // by channel, by code
    CSHWPFD link { "CSHWPFD@test", channel, display };
    const PfdLinkBlock& block = link.published;
};

TEST_F(PfdLink, TellsWhatTheSensorsMeasure)
{
    ahrs = { .pitchDeg = 10, .rollDeg = -20, .headingDeg = 359, .turnRateDps = 3, .aux5 = 0, .aux6 = 2 };
    ahrs.alignStatus = 4;
    ahrs.alignPhase2Remaining = 30.7;
    adc = { .pressureAltitudeFt = -1500, .casKt = 100, .tasKt = -88888, .measuredTotalTemp = -5.25 };
    adc.verticalSpeedFpm = -77777;
    Start();
    const auto attitude = Telegram<AhrsTelegram>(0);
    EXPECT_EQ(Hex(serial[0][0].substr(0, 5)), "2405000114");
    EXPECT_EQ(Printed("%d %d %d %d %d %d", attitude.heading, attitude.pitch, attitude.roll, attitude.turnRate,
                  attitude.lateralAcceleration, attitude.validity),
        "-17 178 -357 53 0 0");
    const auto air = Telegram<AdcTelegram>(1);
    EXPECT_EQ(
        Printed("%d %d %d %d", air.pressureAltitude, air.indicatedAirspeed, air.totalTemp, air.validity),
        "500 6400 -52 8");
    EXPECT_EQ(air.sequence, attitude.sequence);
    EXPECT_EQ(Hex(serial[0].at(2).substr(3, 2) + serial[0][2].substr(8)), "30120400000000001e000000");
    EXPECT_EQ(serial[7],
        (std::vector<std::string> {
            "\"AC\",\"MAP\",\"FF\",\"RPM\",\"OILP\",\"OAT\",\"VDC1\",\"VDC2\",0A92\r\n",
            "8,21,14,2500,50,15,28,28,04C6\r\n" }));

    ahrs = { .recoverableFault = true };
    Frames(1);
    const auto failed = Telegram<AhrsTelegram>(0);
    EXPECT_LT(failed.heading, -3.15 * 1024) << "a marker doesn't become a heading";
    EXPECT_EQ(int(failed.validity), 1);
    EXPECT_EQ(int(failed.sequence), attitude.sequence + 1);
    malfunctions[1].state = malfunctionSet;
    Frames(1);
    EXPECT_EQ(int(Telegram<AhrsTelegram>(0).validity), 0x80);
}

TEST_F(PfdLink, PlaysTwoGpsReceivers)
{
    env.latitude = 37.5;
    env.trueTrack = 270;
    head.crossTrack = 0.25;
    Start();
    ASSERT_EQ(records[776].size(), 8u);
    EXPECT_EQ(Hex(records[776][0].substr(0, 6)), "8000f00001bd");
    EXPECT_EQ(Hex(records[776][7].substr(0, 1) + records[776][7].substr(6)), "0000000000");
    auto words = Words(792);
    EXPECT_EQ(FieldOfWord(words[0313], 9, 10), 2u);
    EXPECT_NEAR(LinkWords::DecodeBnr(words[0310], bnrPosition), 37.5, 0.0005);
    EXPECT_EQ(LinkWords::DecodeBnr(words[0313], bnrAngle), -90);
    EXPECT_EQ(LinkWords::DecodeBnr(words[0116], { 1.0 / 2048, 18 }), -0.25);
    EXPECT_EQ(FieldOfWord(words[0251], 11, 31), 0u) << "no distance without a leg";

    SYSTEMTIME now;
    GetSystemTime(&now);
    head.flightPlan.AppendWaypoint({ .identifier = "OAK" });
    head.flightPlan.AppendRoute({ .flags = flightPlanTransmit, .waypointCount = 1 });
    Frames(1);
    words = Words(776);
    EXPECT_EQ(Printed("%05x", FieldOfWord(words[0125], 11, 31)),
        Printed("%02d%02d%d", now.wHour, now.wMinute, now.wSecond / 6));
    EXPECT_EQ(Printed("%x.%x.20%02x", FieldOfWord(words[0260], 24, 31), FieldOfWord(words[0260], 19, 23),
                  FieldOfWord(words[0260], 11, 18)),
        Printed("%d.%d.%d", now.wDay, now.wMonth, now.wYear));
    EXPECT_TRUE(words.contains(0074));
    Frames(1);
    EXPECT_TRUE(Words(776).contains(0304) && Words(792).contains(0304));
}

// Its display takes the radial for the bearing, or refuses the route, when it hears another aircraft's
// radios.
TEST_F(PfdLink, PlaysTheReceiversOfTheH90AsTheyAre)
{
    vhf.bearingDeg = 100;
    head.flightPlan.AppendWaypoint({ .identifier = "OAK" });
    head.flightPlan.AppendRoute({ .flags = flightPlanTransmit, .waypointCount = 1 });
    auto heard = [&] {
        auto words = Words(776), others = Words(784);
        for (int i = 0; i < 2; i++) { // the header and the waypoint come in turn
            Frames(1);
            words.merge(Words(776));
        }
        return std::tuple(LinkWords::DecodeBnr(others[0222], bnrAngle), FieldOfWord(words[0075], 30, 31),
            FieldOfWord(words[0113], 9, 29));
    };
    Start();
    const auto [bearing, status, sum] = heard();
    systemSetup.SetModel(Model::h90);
    Frames(2);
    const auto [radial, statusOfH90, sumOfH90] = heard();
    EXPECT_NEAR(bearing, 100, 0.05);
    EXPECT_NEAR(radial, -80, 0.05);
    EXPECT_EQ(status, 3u);
    EXPECT_EQ(statusOfH90, 0u);
    EXPECT_EQ((sum + sumOfH90) & 0x1FFFFF, 0u);
    EXPECT_NE(sum, 0u);
}

TEST_F(PfdLink, ScalesTheNeedlesToWhatTheDisplayExpects)
{
    vhf.frequency = 110.35f;
    vhf.ilsTuned = true;
    Start();
    EXPECT_EQ(FieldOfWord(Words(784)[0034], 11, 29), 0x10358u);
    EXPECT_EQ(FieldOfWord(Words(800)[0035], 11, 29), 0x10350u);
    EXPECT_EQ(FieldOfWord(Words(784)[0173], 11, 31), 0x80000u) << "no computed data";

    const struct {
        float dots;
        double localizer, glideslope;
    } cases[] = { { 2, 0.1587, 0.0896 }, { -1, -0.0794, -0.0448 }, { 30, 0.4095, 0.4095 } };
    for (const auto& expected : cases) {
        vhf.deviation = vhf.gsDeviation = expected.dots;
        Frames(1);
        EXPECT_NEAR(LinkWords::DecodeBnr(Words(784)[0173], { 0.0001, 12 }), expected.localizer, 0.00015);
        EXPECT_NEAR(LinkWords::DecodeBnr(Words(784)[0174], { 0.0001, 12 }), expected.glideslope, 0.00015);
    }
}

TEST_F(PfdLink, PlaysTheAutopilot)
{
    Start();
    Answer(ListFrame(Analog(0, 1023)));
    aero.tas = 40;
    const struct {
        int vertical, lateral;
        double turnRate;
        const char *commands, *modes;
    } cases[] = {
        { 2, 1, 0, "0000e07ce07c00000000", "00000008000000404000" },
        { 2, 2, 3, "0000e07cbb3900000000", "0000000800000000c000" }, // 9.35 degrees of bank, as at 60 kt
        { 1, 3, -9, "00000000b0fc00000000", "0000000800000002c000" }, // the display's own rate counts
    };
    for (const auto& expected : cases) {
        head.verticalMode = expected.vertical;
        head.lateralMode = expected.lateral;
        head.turnRateCommand = expected.turnRate;
        Frames(1);
        EXPECT_EQ(Hex(records[896].at(0)), expected.commands);
        EXPECT_EQ(Hex(records[912].at(0)), expected.modes);
    }
}

TEST_F(PfdLink, SendsTheBezelsChangesAtOnce)
{
    Start();
    auto sent = [&] {
        Step(1);
        return Hex(display.Receive());
    };
    auto frame
        = [](const char* record) { return Printed("5b0100010000000000000100%s00000000000000005d", record); };
    channel.keys[4] = channel.bright = true;
    channel.leftKnob = 3;
    EXPECT_EQ(sent(), frame("03d04401") + frame("03d11103"));
    EXPECT_TRUE(block.keys[4] && block.bright && block.leftKnob == 3);
    EXPECT_EQ(sent(), "");
    channel.keys[4] = false;
    channel.leftKnob = 0;
    channel.rightKnobPushed = true;
    EXPECT_EQ(sent(), frame("03d04400") + frame("03d111fd") + frame("03d02001"));
}

TEST_F(PfdLink, PublishesWhatTheDisplayAnswersUntilItFallsSilent)
{
    Start();
    Answer(ListFrame(Analog(0, 618) + Analog(2, 0) + Analog(3, 768) + Analog(4, 435) + Analog(5, 1023)
        + Record(952, { 0, 0, 0, 0, 0, 0, 0x3F, 0xFF, 0, 0x09 })
        + Record(952, { 0, 0, 0, 0, 0, 0, 0, 0x21, 0, 0x22 }) + Word(0203, 0, -100, { 1, 17 })
        + Word(0312, 1, 99, bnrEighths) + Word(0312, 2, 120, bnrEighths) + Word(0121, 1, -5, bnrRollSteering)
        + Word(0320, 3, 90, bnrFineAngle)
        + Word(LinkWords::EncodeBnr(0100, statusNormal, 2, 45, bnrAngle) | WordField(12, 13, 2))));
    EXPECT_EQ(Printed("%.0f %.1f %.1f %.1f %.1f", block.verticalSpeedReference, block.headingError,
                  block.courseError, block.verticalDeviation, block.lateralDeviation),
        "796 25.2 -33.0 1.0 -6.7");
    EXPECT_EQ(block.autopilotDiscretes, (std::array { false, false, false, true, false, true }));
    EXPECT_TRUE(
        block.pressureAltitude == -100 && block.groundSpeed[1] == 120 && block.selectedCourse[1] == 45);
    EXPECT_EQ(block.selectedCourseMode[1], 2);
    EXPECT_EQ(block.groundSpeed[0].status, statusNoData) << "only one receiver is followed";
    EXPECT_EQ(block.magneticHeading[0].status, statusNoData);

    Answer(ListFrame(Word(0203, 0, 0, { 1, 17 }, statusNoComputedData)));
    EXPECT_EQ(block.pressureAltitude.status, statusFailure);
    EXPECT_EQ(block.pressureAltitude.value, -100);
    Frames(3);
    EXPECT_EQ(block.rollSteering[0].status, statusNormal);
    Frames(1);
    EXPECT_EQ(block.rollSteering[0].status, statusNoData);
    EXPECT_EQ(block.groundSpeed[1].status, statusNormal);
    Frames(2);
    EXPECT_EQ(block.groundSpeed[1].status, statusNoData);
    EXPECT_NEAR(block.headingError, 25.2, 0.1);
}

TEST_F(PfdLink, HandsSerialInputOverForOneFrame)
{
    Start();
    Answer(SerialFrame(0, "$ab4") + SerialFrame(1, "earlier") + SerialFrame(3, "twelve bytes"));
    EXPECT_TRUE(block.fastErectRequest);
    EXPECT_EQ(std::string(block.serialOutput.begin(), block.serialOutput.begin() + block.serialOutputLength),
        "twelve bytes");
    Frames(1);
    EXPECT_FALSE(block.fastErectRequest || block.serialOutputLength);

    Answer(SerialFrame(0, "$a4") + SerialFrame(0, "$ab5") + SerialFrame(1, "earlier")
        + SerialFrame(1, std::string(1025, 'x')));
    EXPECT_FALSE(block.fastErectRequest || block.serialOutputLength);
}

TEST_F(PfdLink, GoesOnAfterNonsense)
{
    Start();
    std::mt19937 random(1);
    for (int round = 0; round < 60; round++) {
        std::string noise(160, 0), list;
        std::generate(noise.begin(), noise.end(), std::ref(random));
        for (int i = 0; i < 10; i++)
            list += Record(
                928 + 8 * int(random() % 4), { noise.begin() + 10 * i, noise.begin() + 10 * i + 10 });
        const std::string frames = ListFrame(list) + SerialFrame(round % 8, noise.substr(0, round));
        display.Send(frames + frames.substr(0, random() % frames.size()) + noise);
        Frames(1);
    }
    Answer(std::string(5000, 0) + ListFrame(Analog(2, 512)));
    EXPECT_NEAR(block.headingError, 0, 1e-9);

    std::string saved = Saved();
    for (int round = 0; round < 20; round++) {
        std::generate(saved.begin(), saved.end(), std::ref(random));
        saved.replace(168 + 40, 4, std::string("\1\0\0\0", 4)); // the pilot's settings count
        Restore(saved);
        Frames(1);
        EXPECT_EQ(records[896].size(), 1u);
    }
}

TEST_F(PfdLink, KeepsWhatWasRestoredWhileTheDisplayCatchesUp)
{
    Start();
    hsiViewMode.SetMode(2);
    channel.rightKnob = 7;
    Answer(ListFrame(Analog(0, 512)));
    const std::string saved = Saved();
    EXPECT_EQ(saved.size(), 247u);

    hsiViewMode.SetMode(3);
    channel.rightKnob = 9;
    Answer(ListFrame(Analog(0, 700)));
    Restore(saved);
    channel.rightKnob = 7;
    for (int frame = 0; frame < 7; frame++) {
        display.Send(ListFrame(Analog(0, 700)));
        Frames(1);
        EXPECT_EQ(block.verticalSpeedReference == 0, frame < 6) << frame;
        EXPECT_TRUE(records[977].empty()) << "nobody has turned the knob";
    }
    EXPECT_EQ(hsiViewMode.GetMode(), 2);
}

TEST_F(PfdLink, AGroundResetKeepsTheUnitOfPressureThatTheMaintenancePagesHaveChosen)
{
    Start();
    baroSetting.SetUnits(BaroUnit::inHg);
    Frames(2);
    const std::string saved = Saved();
    systemSetup.SetBaroUnit(BaroUnit::hPa);
    for (bool isGroundReset : { true, false }) {
        instructor.isGroundReset = isGroundReset;
        Restore(saved);
        Frames(2);
        EXPECT_EQ(baroSetting.GetUnits(), isGroundReset ? BaroUnit::hPa : BaroUnit::inHg);
    }
    systemSetup.SetBaroUnit(BaroUnit::inHg);
}

TEST_F(PfdLink, OnlyAnotherFlightHasItsKnobsAsNew)
{
    SnapInterface snapshots;
    SharedData.GSNAP = &snapshots;
    Start();
    altimeterBug.NextStep();
    Frames(2);
    const std::string saved = Saved();
    constexpr struct {
        SnapshotAsker asker;
        bool fails;
        int step;
    } cases[] = { { SnapshotAsker::layoutEditor, false, 100 }, { SnapshotAsker::instructor, true, 100 },
        { SnapshotAsker::instructor, false, 1000 } };
    for (const auto& [asker, fails, step] : cases) {
        snapshots.restoredFor = asker;
        snapshots.restoreFailed = fails;
        Restore(saved);
        Frames(2);
        EXPECT_EQ(altimeterBug.GetStep(), step);
    }
}

TEST_F(PfdLink, ShowsThePictureOnlyInTheBezelsOwnWindow)
{
    const HWND glass = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 80, 60 });
    const HWND stranger = Open(WS_POPUP | WS_VISIBLE, { 100, 0, 80, 60 });
    auto shows = [](HWND window) { return GetWindow(window, GW_CHILD) != nullptr; };
    display.draws = true;
    channel.displayWindow = glass;
    Start();
    Frames(2);
    EXPECT_TRUE(shows(glass));
    EXPECT_EQ(channel.displayScale, 100);

    Restore(Saved());
    channel.displayWindow = stranger;
    Step(1);
    channel.displayWindow = glass;
    Layer::Advance(300);
    EXPECT_FALSE(shows(stranger));

    malfunctions[0].state = malfunctionSet;
    Frames(3);
    EXPECT_FALSE(shows(glass));
    EXPECT_TRUE(channel.blank && channel.displayScale == 0);
    EXPECT_FALSE(records[896].empty());
    malfunctions[0].state = malfunctionOff;
    Frames(3);
    EXPECT_TRUE(shows(glass));
    DestroyWindow(stranger);
    DestroyWindow(glass);
}

TEST_F(PfdLink, StaysDarkWhenItIsDisabled)
{
    OptionsDat.Set("KRD7300", "DISABLE", "1");
    channel.displayScale = 100; // as after a restore
    channel.keys[0] = true;
    Start();
    EXPECT_FALSE(dualPortController.GetLink());
    EXPECT_EQ(channel.displayScale, 0);
    EXPECT_TRUE(block.keys[0]);
}

TEST_F(PfdLink, NeedsNoMemoryInFlight)
{
    for (int i = 0; i < 50; i++)
        head.flightPlan.AppendWaypoint({ .flags = flightPlanFix, .identifier = "ALTAM" });
    head.flightPlan.AppendRoute({ .flags = flightPlanTransmit, .waypointCount = 50 });
    Start();
    size_t taken = 0;
    for (int i = 0; i < 60; i++) {
        const size_t before = allocations;
        link.PreRun();
        link.Lock();
        link.Tick();
        link.Unlock();
        taken += allocations - before;
        EXPECT_NE(display.Receive(), "");
    }
    EXPECT_EQ(taken, 0u);
}
