// The link with the display's stand-in, between blocks of the test's own.
#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/shwpfd.h"
#include "kest/links/mfd/cshwmfd.h"
#include "kest/main/core/coptions.h"
#include "kest/models/weather/csxmradio.h"
#include "kest/models/weather/xmproducts.h"
#include "outside/kr7300/farend.h"
#include "tests/kest/modules.h"
#include "tests/platform/user/stage.h"

#include <cstring>
#include <openfile.h>
#include <random>

using namespace std::literals;

constexpr COLORREF activeLeg = RGB(0xFF, 0x4D, 0xF0), warning = RGB(0xFF, 0xB6, 0x2E),
                   lightRain = RGB(0x0E, 0x7A, 0x2B);

class MfdLink : public ModuleTest {
protected:
    MfdLink()
    {
        Layer::StopClock();
        OptionsDat.LoadPath(PROGRAM_FOLDER "/data/options.dat");
        application.dataFolder = PROGRAM_FOLDER "/data";
        SharedData = { .GRTX = &CRtx::initRunning,
            .GAPP = &application,
            .GIOS = &instructor,
            .GSAERO = &aircraft,
            .GSENV = &air,
            .GSXMRADIO = &receiver.published,
            .GSHWCONTROL = &head,
            .GSHWPFD = &flightDisplay,
            .GSHWMFD = &link.published };
        air.latitude = 38;
        air.longitude = -121;
        bezel.displayWindow = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 560, 420 });
        far.Listen([this](std::string_view port, std::string_view bytes) {
            std::lock_guard guard(heardLock);
            heard[std::string(port)].emplace_back(bytes);
        });
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
    }
    ~MfdLink() override
    {
        CRtx::Execute(RtxMode::Shutdown, 0.1, false);
        OptionsDat = optionsBefore;
    }

    void Frames(int count)
    {
        for (int i = 0; i < count; i++) {
            Layer::Advance(100);
            Step(1);
        }
        Layer::WaitUntilIdle();
    }

    void Turn(int32_t& knob, int steps)
    {
        for (; knob != steps; Frames(1))
            knob += steps > 0 ? 1 : -1;
        knob = 0;
        Frames(1);
    }

    // From the aircraft's place, each a step further.
    void Plan(int count, double north, double east)
    {
        head.flightPlan.Clear();
        head.flightPlan.SetAppend();
        head.flightPlan.AppendRoute({ flightPlanValid | flightPlanTransmit, 0, 1, double(count) });
        for (int i = 0; i < count; i++)
            head.flightPlan.AppendWaypoint({ .latitude = std::min(air.latitude + i * north, 90.0),
                .longitude = std::remainder(air.longitude + i * east, 360),
                .flags = flightPlanFix,
                .identifier = "FIX" + std::to_string(i) });
    }

    static int Count(COLORREF color, RECT area)
    {
        int count = 0;
        for (int y = area.top; y < area.bottom; y++) {
            for (int x = area.left; x < area.right; x++)
                count += Layer::PixelAt(x, y) == color;
        }
        return count;
    }
    static bool ShowsLegToTheRight() { return Layer::PixelAt(330, 212) == activeLeg; }
    static bool ShowsNotice(int y) { return Count(warning, { 230, y - 8, 330, y + 8 }) > 50; }

    // In packets with right checks, past the receiver.
    void FeedProduct(std::string_view file)
    {
        XmTransmission transmission;
        for (transmission.Begin(file, xmRadar); transmission.IsRunning();) {
            XmRadioBlock packet;
            transmission.SendProductChunk(packet, xmRadar, 1, 0, 0);
            far.Feed("COM4",
                "\x5A\xA5"s + char(packet.count >> 8) + char(packet.count)
                    + std::string(packet.data.begin(), packet.data.begin() + packet.count) + "\xED\xED");
        }
    }

    std::vector<uint32_t> LastWords(const char* port)
    {
        const std::string& bytes = heard[port].at(heard[port].size() - 1);
        std::vector<uint32_t> words(bytes.size() / 4);
        memcpy(words.data(), bytes.data(), bytes.size());
        return words;
    }

    const COptionFile optionsBefore = OptionsDat;
    AppInterface application;
    IOSInterface instructor;
    AeroOutput aircraft;
    EnvOutput air;
    ControlHeadBlock head;
    PfdLinkBlock flightDisplay;
    CIO_MFD bezel;
    CSXMRADIO receiver { "CSXMRADIO@test" };
    CSHWMFD link { "CSHWMFD@test", bezel };
    KR7300FarEnd far { link.display };
    std::mutex heardLock;
    std::map<std::string, std::vector<std::string>> heard;
};

TEST_F(MfdLink, EachPortCarriesItsOwn)
{
    head.crossTrack = -1.5;
    flightDisplay.serialOutput = { 'a', 'b' };
    flightDisplay.serialOutputLength = 2;
    Frames(1);
    flightDisplay.serialOutputLength = 0;
    Frames(2);
    EXPECT_EQ(heard["COM1"], std::vector { "ab"s });
    EXPECT_TRUE(heard["ARINC453I2"].empty());
    EXPECT_EQ(heard["COM2"].at(0).size(), 144u + 6);
    EXPECT_TRUE(heard["COM2"].at(1).starts_with("8,0,0,0,0,0,0,0,0,0.000000,0.000000,"));
    EXPECT_TRUE(heard["COM2"].at(1).ends_with(",0.000000,1DE4\r\n")) << heard["COM2"][1];

    const std::vector<uint32_t> gps = LastWords("ARINC429RX2");
    ASSERT_EQ(gps.size(), 13u);
    EXPECT_EQ(gps[0] & 0x7FFFFFFF, 0x100002BDu) << "275 as a discrete, from the second receiver";
    EXPECT_EQ(LinkWords::DecodeBnr(gps[10], { 1.0 / 2048, 18 }), 1.5);

    std::vector<uint32_t> traffic = LastWords("ARINC429RX3");
    for (uint32_t& word : traffic)
        word &= 0x7FFFFFFF;
    EXPECT_EQ(traffic,
        std::vector<uint32_t>({ 0x600000D0, 0x600000B0, 0x60000070, 0xC1, 0x6000001D, 0x6000003D, 0x0B,
            0x60000017, 0x120002F7, 0x030002F7 }));
}

TEST_F(MfdLink, WhatTheDisplaySendsIsPublishedWhenItIsWellFormed)
{
    const MfdLinkBlock& out = link.published;
    auto send = [&](const char* port, std::string_view bytes) { far.Send(port, bytes), Frames(1); };
    send("ARINC429Tx4", "\x9D\0\x1C\x60\x50\x14\x09\x60\x9D"sv);
    EXPECT_EQ(double(out.arincValue), 3.5);
    EXPECT_EQ(std::pair(int(out.arincFirst), int(out.arincSecond)), std::pair(9, 5));
    send("ARINC429Tx4", "\x9D\0\0\0"sv);
    EXPECT_EQ(out.arincValue.status, statusFailure);
    EXPECT_EQ(out.arincValue.value, 3.5);

    send("ARCTTL1", "\x0C\x08");
    EXPECT_TRUE(out.discreteA && !out.discreteB);
    send("ARCTTL1", "\x0C");
    EXPECT_FALSE(out.discreteA);

    for (const std::string& record :
        { "\2abc\r.xx\3"s, "\2ab\r,xx\3"s, "\2" + std::string(513, 'a') + "\r.xx\3", "\3"s }) {
        send("COM3", record);
        EXPECT_EQ(out.com3Length, 3);
    }
}

TEST_F(MfdLink, TheRouteComesAndGoesWithinASecondAndOutlivesABrokenPort)
{
    Plan(3, 0, 0.3);
    Frames(7);
    EXPECT_TRUE(ShowsLegToTheRight());
    const int pictures = far.Pictures();
    Frames(10);
    EXPECT_EQ(far.Pictures(), pictures) << "nothing has changed";

    far.Break("ARINC429RX1");
    Frames(15);
    EXPECT_TRUE(ShowsLegToTheRight()) << "the second receiver takes over";
    far.Break("ARINC429RX2");
    Frames(15);
    EXPECT_TRUE(ShowsNotice(212));
    far.Restore("ARINC429RX1");
    Frames(7);
    EXPECT_TRUE(ShowsLegToTheRight());

    head.flightPlan.Clear();
    Frames(13);
    EXPECT_FALSE(ShowsLegToTheRight());
}

TEST_F(MfdLink, WeatherComesByItselfInItsPlaceAndAgainAfterTheReceiverWasSwitchedOff)
{
    constexpr RECT east = { 330, 150, 440, 270 }, west = { 120, 150, 230, 270 };
    Frames(300);
    EXPECT_GT(Count(lightRain, east), 500);
    EXPECT_EQ(Count(lightRain, west), 0);
    air.trueTrack = 180;
    Frames(2);
    EXPECT_GT(Count(lightRain, west), 500);

    const std::string switchedOff(1030, '\0');
    SnapFields restored(switchedOff);
    receiver.Snap(restored);
    Frames(60);
    heard["COM4"].clear();
    Frames(100);
    EXPECT_GT(
        std::ranges::count_if(heard["COM4"], [](const std::string& frame) { return frame[4] == '\xEA'; }), 3);
}

TEST_F(MfdLink, ASnapshotKeepsThePageAndNeverLendsAStrangersWindow)
{
    Turn(bezel.rightKnob, -1);
    EXPECT_TRUE(ShowsNotice(168)) << "the engine page";
    SnapFields saved;
    link.Snap(saved);
    EXPECT_EQ(saved.Written().size(), 2179u);
    Turn(bezel.rightKnob, 2);
    EXPECT_FALSE(ShowsNotice(168));

    SnapFields restored(saved.Written());
    link.Snap(restored);
    const HWND own = std::exchange(bezel.displayWindow, Open(WS_POPUP | WS_VISIBLE, { 600, 0, 100, 100 }));
    Frames(1);
    EXPECT_FALSE(GetWindow(std::exchange(bezel.displayWindow, own), GW_CHILD));
    EXPECT_TRUE(ShowsNotice(168));
}

TEST_F(MfdLink, ANewRunBeginsOnTheMap)
{
    Turn(bezel.rightKnob, -1);
    ASSERT_TRUE(ShowsNotice(168)) << "the engine page";
    CRtx::Execute(RtxMode::Shutdown, 0.1, false);
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    Frames(3);
    EXPECT_FALSE(ShowsNotice(168));
}

TEST_F(MfdLink, ARepositionIsToldOnceAndLate)
{
    instructor.reposition = true;
    Frames(20);
    instructor.reposition = false;
    Frames(48);
    EXPECT_EQ(far.Repositions(), 0);
    Frames(1);
    EXPECT_EQ(far.Repositions(), 1);
}

TEST_F(MfdLink, DisabledItStaysDark)
{
    CRtx::Execute(RtxMode::Shutdown, 0.1, false);
    OptionsDat.Set("KR7300", "DISABLE", "1");
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    bezel.keys[3] = true;
    Frames(3);
    EXPECT_TRUE(heard.empty());
    EXPECT_EQ(bezel.displayScale, 0);
    EXPECT_TRUE(link.published.keys[3]);
}

TEST_F(MfdLink, NoiseWildPlacesAndAnyRestoredStateDoNoHarm)
{
    std::minstd_rand random;
    auto noise = [&](size_t length) {
        std::string bytes(length, '\0');
        std::ranges::generate(bytes, random);
        return bytes;
    };
    Frames(250);
    const std::vector<std::string> packets = heard["COM4"];
    for (auto [latitude, longitude, step] :
        { std::tuple(90.0, 0.0, 1.0), { -90, 180, 0 }, { 10, 179.9, 0.1 }, { 38, -121, 7 } }) {
        air.latitude = latitude;
        air.longitude = longitude;
        Plan(50, step, step);
        Frames(60);
        for (int round = 0; round < 12; round++) {
            std::string state = noise(2179);
            std::ranges::transform(
                state, state.begin(), [&](uint8_t byte) { return round % 4 ? byte % 4 : byte; });
            SnapFields restored(state);
            link.Snap(restored);
            Frames(1);
            for (const char* port :
                { "ARINC429RX1", "ARINC429RX2", "ARINC429Tx4", "ARCTTL1", "COM1", "COM2", "COM3", "COM4" }) {
                far.Send(port, noise(random() % 1100));
                far.Feed(port, noise(random() % 1100));
            }
            std::string packet = packets[random() % packets.size()];
            packet[random() % packet.size()] = char(random());
            far.Feed("COM4", packet);
            Frames(1);
        }
    }
    std::string firstPage(2179, '\0');
    firstPage[1590 + 1] = 3; // 20 nm
    firstPage[1590 + 2] = 7; // brightest
    SnapFields restored(firstPage);
    link.Snap(restored);
    Plan(3, 0, 0.3);
    Frames(60);
    EXPECT_TRUE(ShowsLegToTheRight());
}

TEST_F(MfdLink, ProductsWithRightChecksAndWildCountsDoNoHarm)
{
    auto fileOf = [](const std::string& name) {
        return ReadWholeFile(PROGRAM_FOLDER "/data/weather/" + name + ".wx").value();
    };
    receiver.Run(RtxMode::Shutdown, 0); // it has no products of its own any more
    std::minstd_rand random;
    for (const char* name : { "radar", "preciptype", "strikes", "coverage", "sigmet", "stormtracking",
             "freezelevel", "winds1" }) {
        const std::string whole = fileOf(name);
        for (size_t at = 1; at < std::min<size_t>(whole.size() - 2, 48); at++) {
            std::string file = whole.substr(0, whole.size() - 2);
            file[at] = '\xFF';
            file[1 + random() % (file.size() - 1)] = char(random());
            const uint16_t crc = Crc16(file);
            FeedProduct(file + char(crc >> 8) + char(crc));
            Frames(1);
        }
    }
    FeedProduct(fileOf("preciptype"));
    FeedProduct(fileOf("radar"));
    air.trueTrack = 180;
    Frames(2);
    EXPECT_GT(Count(lightRain, { 120, 150, 230, 270 }), 500);
}
