#include "kest/display/devices/autopilot/autopilotinputs.h"
#include "kest/display/devices/autopilot/s55apserver.h"
#include "tests/kest/display/devices/devicerig.h"

using Line = DiscreteOutputChannel;

enum Output { verticalSpeed = 0, heading = 2, course, glideslope, lateral };

struct Autopilot : DeviceRig {
    explicit Autopilot(int32_t model = Model::sr22)
        : DeviceRig({ { Group25Hz, s55ApServer } }, model)
    {
        Feed("PFD_AHRS1_DATA", attitude);
        Feed("PFD_ADC1_DATA", air);
        Feed("PFD_ALTIMETER_DATA", altimeter);
        Feed("PFD_VSI_DATA", vsi);
        Feed("PFD_ENGINE_DATA", engine);
        Feed("PFD_HSI_DATA", hsi);
        Advance(600);
    }

    void Listen(int milliseconds = 300)
    {
        Advance(milliseconds);
        for (const DualPortStruct& record : TakeRecords(BusCode::analogOutput))
            codes.at(record.Bytes()[0]) = ReadBigEndian16(record.Bytes() + 2) >> 6;
        lineWords.clear();
        for (const DualPortStruct& record : TakeRecords(BusCode::discreteOutput))
            lineWords.push_back(ReadBigEndian16(record.Bytes() + 8));
    }

    double Degrees(Output output) const
    {
        return (13.85 - codes[output] * 27.7 / 1024) / (output == heading ? 0.55 : 0.21);
    }
    int Lines(int mask) const { return lineWords.at(lineWords.size() - 1) & mask; }

    Ahrs1Data attitude { .heading = 350, .headingStatus = StatusValid };
    Adc1Data air { .baroCorrectedAltitudeStatus = StatusValid, .altitudeRateStatus = StatusValid };
    AltimeterData altimeter { .altitudeBugModeStatus = StatusValid };
    VsiData vsi { .vsiBug = 1000, .status = StatusValid };
    EngineData engine;
    HsiData hsi { .lateralKind = DevIls,
        .lateralDeviation = 1,
        .lateralKindStatus = StatusValid,
        .lateralDeviationStatus = StatusValid,
        .verticalDeviation = -2,
        .verticalKindStatus = StatusValid,
        .verticalDeviationStatus = StatusValid,
        .headingBug = 350,
        .activeCourse = 350,
        .headingBugStatus = StatusValid,
        .activeCourseStatus = StatusValid };

    std::array<int, 6> codes { -1, -1, -1, -1, -1, -1 };
    std::vector<int> lineWords;
};

TEST(S55ApServer, ErrorsLeadTheShortWayAndFadeBehindTheAircraft)
{
    Autopilot rig;
    const struct {
        int selected;
        double headingError, courseError;
    } cases[] = { { 350, 0, 0 }, { 10, 20, 20 }, { 330, -20, -20 }, { 50, 25.2, 60 }, { 160, 10, 10 },
        { 170, 0, 0 }, { 260, -25.15, -65.8 } };
    for (auto [selected, headingError, courseError] : cases) {
        rig.hsi.headingBug = selected;
        rig.hsi.activeCourse = float(selected);
        rig.Listen(1200);
        EXPECT_NEAR(rig.Degrees(heading), headingError, 0.06) << selected;
        EXPECT_NEAR(rig.Degrees(course), courseError, 0.14) << selected;
    }

    systemSetup.SetHeadingOffset(3);
    rig.hsi.headingBug = 350;
    rig.hsi.activeCourse = INFINITY;
    rig.Listen(1200);
    EXPECT_NEAR(rig.Degrees(heading), 3, 0.06);
    EXPECT_NEAR(rig.Degrees(course), 0, 0.14);
}

TEST(S55ApServer, EverythingFallsBackToNeutralWhenItsSourceDies)
{
    Autopilot rig;
    rig.hsi.headingBug = 10;
    rig.Listen();
    EXPECT_EQ(rig.codes[lateral], 435);
    EXPECT_EQ(rig.codes[glideslope], 614);
    EXPECT_EQ(rig.codes[verticalSpeed], 645);
    EXPECT_EQ(rig.Lines(0x3F), Line::localizer | Line::noCapture | Line::sensorsValid | Line::displayAlive);

    rig.feeds.clear();
    rig.Listen(800);
    EXPECT_EQ(rig.codes[lateral], 435);
    rig.Listen(1500);
    for (Output output : { verticalSpeed, heading, course, glideslope, lateral })
        EXPECT_NEAR(rig.codes[output], 512, 1) << output;
    EXPECT_EQ(
        rig.Lines(0x3F), Line::lateralInvalid | Line::verticalInvalid | Line::noCapture | Line::displayAlive);
}

// The aircraft climbs by nothing else.
TEST(S55ApServer, AnAutopilotWithoutPitchAxisGetsARateAndNoGlideslope)
{
    Autopilot rig(Model::srv);
    rig.Listen();
    EXPECT_EQ(rig.codes[verticalSpeed], 645);
    EXPECT_EQ(rig.codes[glideslope], 512);
    EXPECT_EQ(rig.Lines(0x3F), Line::verticalInvalid | Line::noCapture | Line::displayAlive);
}

TEST(S55ApServer, EachCaptureGivesOnePulseOfASecond)
{
    Autopilot rig;
    for (auto [mode, cycles] :
        { std::pair { 2, 0 }, { 3, 26 }, { 3, 0 }, { 6, 0 }, { 3, 0 }, { 4, 0 }, { 3, 26 } }) {
        rig.altimeter.altitudeBugMode = mode;
        rig.Listen(1500);
        EXPECT_EQ(
            std::ranges::count_if(rig.lineWords, [](int word) { return !(word & Line::noCapture); }), cycles);
    }
}

TEST(S55ApServer, TheMiragesVoltageLineHasHysteresis)
{
    Autopilot rig(Model::mirage);
    for (auto [volts, low] : { std::pair { 25.1, false }, { 25.0, true }, { 25.1, true }, { 25.2, false } }) {
        rig.engine.busVoltage1 = { volts, StatusValid };
        rig.Listen();
        EXPECT_EQ(bool(rig.Lines(Line::engineCondition)), low) << volts;
    }
}

TEST(S55ApServer, AChannelIsSilentUntilItsSetUpIsAccepted)
{
    Autopilot rig;
    rig.SendData(BusCode::portStatus, { 0, 0, 0, 4 });
    rig.SendData(BusCode::portReply, { 34, 9, 1 });
    rig.SendData(BusCode::portReply, { 33, 9, 0 });
    rig.records.clear();
    rig.Advance(700);
    std::array<int, 6> counts {};
    for (const DualPortStruct& record : rig.TakeRecords(BusCode::analogOutput)) {
        counts.at(record.Bytes()[0])++;
        EXPECT_EQ(record.Bytes()[1], 1);
    }
    EXPECT_GT(counts[heading], 0);
    EXPECT_LT(counts[heading], counts[course]);
}

TEST(S55ApServer, CommandsAndModesReachTheFlightDirectorsBlock)
{
    Autopilot rig;
    FlightDirectorClient director;
    director.Open();
    auto send = [&](uint16_t code, const Bytes& data) {
        rig.SendData(code, data);
        rig.Settle();
        director.Refresh();
    };
    send(BusCode::analogInput, { 0, 0, 0x00, 0x00, 0xC0, 0xFF });
    EXPECT_THROW(director.GetPitchCommand(), Bel::Client::Timeout);

    send(BusCode::discreteInput, { 0, 0, 0, 8, 0, 0, 0, 0x42, 0x40 });
    EXPECT_NEAR(director.GetPitchCommand(), -4.7059, 1e-4);
    EXPECT_NEAR(director.GetRollCommand(), 18.2261, 1e-4);
    EXPECT_TRUE(director.GetDisplayFlag() && director.IsAutopilotEngaged());
    EXPECT_TRUE(director.IsHeadingCoupled() && director.TestAnnBits9And6());

    send(BusCode::analogInput, { 0, 0, 0xFF, 0xFF, 0xE0, 0x7C });
    EXPECT_THROW(director.GetPitchCommand(), Bel::Client::BadPitchCommand);
    EXPECT_NEAR(director.GetRollCommand(), 0, 0.02);
}

TEST(S55ApServer, AnnunciatorsAreMaskedByTypeAndByEachOther)
{
    using namespace AutopilotType;
    const struct {
        int32_t type;
        uint8_t control, shown;
        uint32_t sent, kept;
        bool taken, engaged;
        NavStatus status;
    } cases[] = {
        { stec55x, 0, 8, 0x132BB, 0x1002A8, true, true, StatusValid },
        { stec55x, 0, 8, 0x10401, 0x401, true, false, StatusValid },
        { stec55x, 0, 0, 0x10412, 0x10012, true, false, StatusValid },
        { stec55sr, 0, 8, 0x610, 0x10, true, false, StatusValid },
        { stec55x, 2, 8, 0x40, 0, true, false, StatusFailed },
        { stec55x, 1, 8, 0x40, 0, false, false, StatusNoData },
        { stec1500, 3, 8, 0x40, 0, true, true, StatusValid },
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        systemSetup.SetAutopilotType(each.type);
        FlightDirectorData director { .commandActive = 0 };
        uint8_t payload[10] = { each.control, 0, 0, each.shown, 0, 0, uint8_t(each.sent >> 16),
            uint8_t(each.sent >> 8), uint8_t(each.sent) };
        EXPECT_EQ(ParseModeDiscretes(director, payload), each.taken);
        EXPECT_EQ(+director.annunciators, each.kept);
        EXPECT_EQ(director.commandActive, each.engaged);
        EXPECT_EQ(director.annunciatorStatus, each.status);
    }
}

TEST(FuelMonitor, WarnsAfterItsTimesAndForgetsWithoutData)
{
    FuelMonitor monitor(Model::meridian);
    auto cyclesUntil = [&](bool FuelWarnings::*warning, bool state, double left, double right) {
        int cycles = 1;
        while (monitor.Update({ left, StatusValid }, { right, StatusValid }, true).*warning != state
            && cycles < 9999)
            cycles++;
        return cycles;
    };
    EXPECT_EQ(cyclesUntil(&FuelWarnings::low, true, 60, 40), 250);
    EXPECT_EQ(cyclesUntil(&FuelWarnings::leftHeavy, true, 70, 40), 125);
    EXPECT_EQ(cyclesUntil(&FuelWarnings::leftHeavy, false, 70, 69), 9999);
    EXPECT_EQ(cyclesUntil(&FuelWarnings::rightHeavy, true, 40, 70), 125);

    EXPECT_FALSE(monitor.Update({}, { 70, StatusValid }, true).rightHeavy);
    EXPECT_EQ(cyclesUntil(&FuelWarnings::imbalance, true, 40, 90), 125);
    EXPECT_EQ(cyclesUntil(&FuelWarnings::imbalance, false, 40, 90), 1500 - 125 + 26);
    EXPECT_EQ(cyclesUntil(&FuelWarnings::imbalance, true, 40, 75), 25);
    EXPECT_FALSE(monitor.Update({ 40, StatusValid }, { 70, StatusValid }, false).rightHeavy);
}
