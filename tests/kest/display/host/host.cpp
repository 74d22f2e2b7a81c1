// The host's life, its window, its end of the link and the pilot's settings.
#include <gtest/gtest.h>

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/socketlink.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/devices/navigation/navsources.h"
#include "kest/display/draw/device.h"
#include "kest/display/host/frametasks.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/setup/systemsetup.h"
#include "tests/kest/display/rig.h"

static Bytes Arrived(int channel)
{
    Bytes bytes(SerialQueue::size);
    int count = 0;
    SerialChannel::Get(channel).Read(bytes.data(), int(bytes.size()), count);
    return { bytes.begin(), bytes.begin() + count };
}

static void ExpectLinkCarries(DisplayRig& rig)
{
    rig.SendSerial(4, { 1, 2, 3 });
    rig.Advance(200);
    EXPECT_EQ(Arrived(4), (Bytes { 1, 2, 3 }));
}

TEST(Host, StartsAndStopsAgainAndAgainOnTheSamePort)
{
    StepTask task;
    int runs = 0;
    task.run = [&] { runs++; };
    SomeTasks tasks { { Group200Hz, task } };
    for (int round = 0; round < 5; round++) {
        DisplayRig rig(tasks);
        EXPECT_EQ(ntohs(dualPortController.GetLink()->GetAddress().sin_port), 3001);
        ExpectLinkCarries(rig);
    }
    runs = 0;
    Layer::Advance(1000);
    EXPECT_EQ(runs, 0);
    EXPECT_FALSE(FindWindowA("PFD_CONTAINER_CLASS", nullptr));
}

TEST(Host, StopsWhileATaskSendsToAWindowOfTheStopperOrOfTheHost)
{
    StepTask task;
    SomeTasks tasks { { Group20Hz, task } };
    DisplayRig rig(tasks);
    rig.OpenGlass();
    bool finished = false;
    task.run = [&] {
        Sleep(30);
        SendMessageA(rig.glass, WM_NULL, 0, 0);
        SendMessageA(FindWindowA("PFD_CONTAINER_CLASS", nullptr), WM_NULL, 0, 0);
        finished = true;
    };
    rig.Advance(60);
    rig.host.Stop();
    EXPECT_TRUE(finished);
}

TEST(Host, RunsNothingAfterAFailedInit)
{
    StepTask failing;
    failing.init = [] { return false; };
    failing.run = [] { ADD_FAILURE(); };
    SomeTasks tasks { { Group200Hz, failing } };
    DisplayRig rig(tasks);
    rig.Advance(1000);
    EXPECT_FALSE(rig.host.IsRunning() || rig.host.IsConnected());
}

TEST(Host, NamesTheTaskWhoseInitFailed)
{
    for (int i = 0; i < 100; i++)
        DataStore::Instance().Open(std::to_string(i).c_str(), "r");
    HeardLog log;
    DisplayRig rig;
    EXPECT_FALSE(rig.host.IsRunning());
    EXPECT_EQ(log.Count("::Init failed"), 1);
}

TEST(Host, LeavesAStrangerOnItsPortAlone)
{
    SocketLink stranger("localhost", false, linkPort);
    ASSERT_TRUE(stranger.IsOk());
    HeardLog log;
    SomeTasks tasks;
    DisplayRig rig(tasks);
    ExpectLinkCarries(rig);
    stranger.Accept();
    EXPECT_FALSE(stranger.IsConnected());
    EXPECT_EQ(log.Count("Port 3001 is taken"), 1);
}

TEST(Host, SendsStrangersAwayWhoCallItsDisplayFirst)
{
    StepTask task;
    std::vector<SOCKET> strangers;
    task.init = [&] {
        for (int i = 0; i < 3; i++) {
            ULONG neverWait = 1;
            strangers.push_back(socket(AF_INET, SOCK_STREAM, 0));
            ioctlsocket(strangers.back(), FIONBIO, &neverWait);
            connect(strangers.back(),
                reinterpret_cast<const sockaddr*>(&dualPortController.GetLink()->GetAddress()),
                sizeof(sockaddr_in));
        }
        return true;
    };
    SomeTasks tasks { { Group200Hz, task } };
    DisplayRig rig(tasks);
    ASSERT_EQ(strangers.size(), 3);
    ExpectLinkCarries(rig);
    for (const SOCKET stranger : strangers)
        closesocket(stranger);
}

TEST(Host, ListensWhereTheEnvironmentSaysAndReportsABadAddressOnce)
{
    SomeTasks tasks;
    SetEnvironmentVariableA("BelSimIPAddress", "127.0.3.1");
    {
        DisplayRig rig(tasks);
        const SocketLink& server = *dualPortController.GetLink();
        EXPECT_EQ(server.GetAddress().sin_addr.s_addr, inet_addr("127.0.3.1"));
        rig.Advance(100);
        EXPECT_FALSE(server.IsConnected()) << "the place is another program's";
        const SOCKET outside = socket(AF_INET, SOCK_STREAM, 0);
        connect(outside, reinterpret_cast<const sockaddr*>(&server.GetAddress()), sizeof(sockaddr_in));
        rig.Advance(100);
        EXPECT_TRUE(server.IsConnected());
        closesocket(outside);
    }
    SetEnvironmentVariableA("BelSimIPAddress", std::string(500, '9').c_str());
    HeardLog log;
    DisplayRig rig(tasks);
    rig.Advance(500);
    EXPECT_TRUE(rig.host.IsRunning());
    EXPECT_EQ(log.Count("KRD7300 Interface: Cannot resolve Sim Server address: "), 1);
    SetEnvironmentVariableA("BelSimIPAddress", nullptr);
}

// The test takes the place of the display's end.
struct HostLink : testing::Test {
    HostLink() { server.Accept(); }

    std::vector<Bytes> Deliver(const Bytes& bytes)
    {
        server.Send(bytes.data(), int(bytes.size()));
        std::vector<Bytes> frames;
        for (auto frame = rig.host.ReceiveFrame(); !frame.empty(); frame = rig.host.ReceiveFrame())
            frames.emplace_back(frame.begin(), frame.end());
        return frames;
    }

    Bytes Sent()
    {
        Bytes bytes(20000);
        bytes.resize(std::max(server.Receive(bytes.data(), int(bytes.size())), 0));
        return bytes;
    }

    // Only the controller's Init: its link is left to the test.
    struct : SomeTasks {
        bool Schedule() override { return true; }
    } tasks;
    DisplayRig rig { tasks };
    SocketLink& server = const_cast<SocketLink&>(*dualPortController.GetLink());
};

TEST_F(HostLink, QueuesWhatFitsAndSendsKeysAtOnce)
{
    const Bytes record(16, 7);
    rig.SendSerial(7, { 'a' });
    rig.host.SendListFrame(LinkFrame::bezelList, 1, record.data(), 16, true);
    Bytes sent = Sent();
    ASSERT_EQ(sent.size(), 25u);
    EXPECT_EQ(Bytes(sent.begin(), sent.begin() + 9), (Bytes { '[', 1, 0, 1, 0, 0, 0, 0, 7 }));
    EXPECT_FALSE(rig.host.Flush());
    EXPECT_EQ(Sent(), (Bytes { '[', 15, 0, 6, 'a', ']' }));

    for (size_t fill : { 9995, 9996 }) {
        rig.SendSerial(0, Bytes(fill - 5));
        rig.SendSerial(0, {});
        rig.host.Flush();
        EXPECT_EQ(Sent().size(), fill == 9995 ? 10000 : fill);
    }

    HeardLog log;
    server.Close();
    for (int tick = 0; tick < 20; tick++) {
        rig.SendSerial(0, {});
        rig.host.Flush();
    }
    EXPECT_EQ(log.Count("SendSim failed"), 1);
}

TEST_F(HostLink, HandsOutWholeFramesOnlyAndRecoversFromNoise)
{
    Bytes serial(205), list(2057);
    std::ranges::copy(Bytes { '[', 9, 0, 0xCD }, serial.begin());
    std::ranges::copy(Bytes { '[', 0, 0, 0x80 }, list.begin());
    serial.back() = list.back() = ']';
    EXPECT_TRUE(Deliver({ 'x', '[', 8, 0, 2, '[', 0, 200, 0, '[', 9 }).empty());
    EXPECT_TRUE(Deliver({ serial.begin() + 2, serial.end() - 1 }).empty());
    EXPECT_EQ(Deliver({ ']' }), std::vector<Bytes> { serial });

    uint32_t seed = 1;
    for (int round = 0; round < 300; round++) {
        Bytes noise(1 + round * 37 % 9000);
        std::ranges::generate(
            noise, [&] { return "[]\0\0\10\3\377x"[(seed = seed * 1103515245 + 12345) >> 29]; });
        for (const Bytes& frame : Deliver(noise))
            ASSERT_TRUE(frame.back() == ']' && int(frame.size()) == LinkFrame::Length(frame.data()));
    }
    Deliver(Bytes(5000));
    EXPECT_EQ(Deliver(list), std::vector<Bytes> { list });
}

TEST(Host, ThePictureFollowsItsPanelAndComesBackWithANewOne)
{
    StepTask painter;
    painter.run = [] { DisplayDevice::Instance().DrawTriangle(0, 0, 800, 0, 0, 600, Color(1, 0, 0)); };
    SomeTasks tasks { { Group20Hz, frameBeginTask }, { Group20Hz, painter }, { Group20Hz, frameEndTask } };
    DisplayRig rig(tasks);
    auto isRed = [&](int x, int y) {
        rig.Advance(100);
        return Layer::PixelAt(x, y) == RGB(255, 0, 0);
    };
    rig.OpenGlass(400, 300);
    EXPECT_TRUE(isRed(180, 130));
    EXPECT_FALSE(isRed(220, 170));
    EXPECT_EQ(WindowFromPoint({ 50, 50 }), rig.glass) << "the pointer is the panel's";

    MoveWindow(rig.glass, 0, 0, 800, 600, TRUE);
    rig.host.Reposition(rig.glass);
    EXPECT_TRUE(isRed(380, 280));
    rig.host.Reposition(nullptr);
    EXPECT_FALSE(isRed(50, 50));
    rig.host.Reposition(rig.glass);
    EXPECT_TRUE(isRed(50, 50));

    rig.OpenGlass(560, 420); // closes the first one
    EXPECT_TRUE(isRed(260, 190));
    EXPECT_FALSE(isRed(300, 230));
}

TEST(Host, RestoredSettingsAreAppliedAndReadBack)
{
    SomeTasks tasks;
    DisplayRig rig(tasks);
    rig.Advance(10);
    PilotSettingsRecord settings = rig.host.GetPilotSettings();
    EXPECT_EQ(settings.valid, 1);
    EXPECT_FLOAT_EQ(settings.baroSetting, 29.92f);

    settings.mapRange = 5;
    settings.viewMode = 2;
    settings.altitudeBug = 4500;
    settings.baroSetting = 30.12f;
    settings.headingBug = 725;
    rig.host.SetPilotSettings(settings);
    rig.Advance(5);
    EXPECT_EQ(headingBugModel.Get(), 5);
    settings.headingBug = 0; // is read from the block, which no task writes here
    EXPECT_EQ(BytesOf(rig.host.GetPilotSettings()), BytesOf(settings));

    rig.host.SetPilotSettings({ .valid = 0, .mapRange = 1 });
    rig.Advance(5);
    EXPECT_EQ(BytesOf(rig.host.GetPilotSettings()), BytesOf(settings));
}

// As by a school's program, which starts the trainer anew for each student.
TEST(Host, NothingIsLeftOfThePilotOfTheRunBefore)
{
    SomeTasks tasks;
    {
        DisplayRig rig(tasks);
        rig.host.SetPilotSettings({ .valid = 1,
            .cdiSource = SourceVhf1,
            .bearing1Source = SourceGps1,
            .vhf1Course = 90,
            .viewMode = HsiViewMode::arcWithMap,
            .mapRange = 5,
            .headingBug = 90,
            .baroUnits = BaroUnit::hPa,
            .baroSetting = 28.5f });
        rig.Advance(10);
        ASSERT_EQ(headingBugModel.Get(), 90);
    }
    DisplayRig rig(tasks);
    rig.Advance(10);
    EXPECT_EQ(&cdiNavSelection.GetActiveSource(), &navSources.gps1);
    EXPECT_TRUE(brg1NavSelection.GetActiveSource().IsNone());
    EXPECT_EQ(navSources.vhf1.GetSelectedCourse(), 360);
    EXPECT_EQ(headingBugModel.Get(), 360);
    const PilotSettingsRecord settings = rig.host.GetPilotSettings();
    EXPECT_EQ(settings.viewMode, HsiViewMode::rose);
    EXPECT_EQ(settings.mapRange, 2);
    EXPECT_FLOAT_EQ(settings.baroSetting, 29.92f);
}

TEST(Host, ARestoredReceiverThatIsNoLongerInstalledGivesWay)
{
    SomeTasks tasks;
    DisplayRig rig(tasks);
    systemSetup.SetNav1Unit(optionOn);
    systemSetup.SetNav2Type(optionOff);
    cdiNavSelection.BuildList();
    brg1NavSelection.BuildList();
    rig.host.SetPilotSettings({ .valid = 1, .cdiSource = SourceVhf2, .bearing1Source = SourceVhf2 });
    rig.Advance(10);
    EXPECT_EQ(&cdiNavSelection.GetActiveSource(), &navSources.gps1);
    EXPECT_TRUE(brg1NavSelection.GetActiveSource().IsNone());
}

TEST(Host, RestoredCoursesAreBroughtIntoOneTurn)
{
    SomeTasks tasks;
    DisplayRig rig(tasks);
    rig.host.SetPilotSettings({ .valid = 1,
        .gps1Course = 725,
        .gps2Course = -90,
        .vhf1Course = 360.0f * 0x1p70f,
        .vhf2Course = NAN });
    rig.Advance(10);
    EXPECT_EQ(navSources.gps1.GetSelectedCourse(), 5);
    EXPECT_EQ(navSources.gps2.GetSelectedCourse(), 270);
    EXPECT_EQ(navSources.vhf1.GetSelectedCourse(), 360);
    EXPECT_EQ(navSources.vhf2.GetSelectedCourse(), 0);
}
