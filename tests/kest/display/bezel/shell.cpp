// The bezel's messages on their whole way, over the socket and the data bus.
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/instruments/keys/selectorkeys.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/maintenance/bezel/shelltask.h"
#include "tests/kest/display/gallery/instruments.h"
#include "tests/kest/display/rig.h"

#include <gtest/gtest.h>

using Input = std::array<int, 3>; // code, pressed, steps

static std::vector<Input> Taken(ShellDataClient& reader)
{
    std::vector<Input> inputs;
    reader.Read();
    for (ShellInput input; reader.PopInput(input);)
        inputs.push_back({ input.code, input.pressed, input.steps });
    return inputs;
}

TEST(Shell, EveryReaderGetsEveryInputOnceAndInOrder)
{
    SomeTasks tasks { { Group10Hz, shellTask } };
    DisplayRig rig(tasks);
    ShellDataClient early, late;
    ASSERT_TRUE(early.Open() && late.Open());
    rig.Advance(200);

    rig.SendData(BusCode::bezelKey, { 'C', 9 });
    rig.SendData(BusCode::bezelKey, { 'C', 0 });
    rig.SendData(BusCode::bezelKey, { 17, 1 });
    rig.SendData(BusCode::bezelKey, { 33, 1 });
    rig.SendData(BusCode::bezelKnob, { 33, 0xFE });
    rig.Advance(400);
    EXPECT_EQ(Taken(early),
        (std::vector<Input> { { 'C', 1, 0 }, { 'C', 0, 0 }, { 16, 1, 0 }, { 32, 1, 0 }, { 33, 0, -2 } }));
    late.Refresh();

    for (int round = 0; round < 7; round++) { // past the ring's end
        std::vector<Input> sent;
        for (uint8_t steps = 1; steps <= 10; steps++) {
            rig.SendData(BusCode::bezelKnob, { 17, steps });
            sent.push_back({ 17, 0, steps });
        }
        rig.Advance(400);
        EXPECT_EQ(Taken(early), sent);
        EXPECT_EQ(Taken(late), sent);
    }
}

TEST(FastErect, ItsKeyAloneWorksAndSendsTheCommand)
{
    Instruments pfd;
    DatabusDriver& bus = DatabusDriver::Instance();
    int port = -1;
    ASSERT_TRUE(bus.AllocateReceivePort(port));
    bus.SetReceiveLabels(port, { 4 });
    bus.SetReceiveChannels(port, { bus.GetPrimarySideStatus() });
    auto sentAfter = [&](int key) {
        pfd.Press(key);
        pfd.Run();
        DualPortList none;
        bus.PostCommandList(none);
        bus.LatchReceivePort(port);
        DatabusMessage message;
        bus.ReadMessage(port, message);
        return Bytes(message.data, message.data + message.length);
    };
    EXPECT_EQ(sentAfter('D'), Bytes());

    pfd.ahrs.fastErect = true;
    EXPECT_EQ(sentAfter('C'), Bytes());
    EXPECT_FALSE(altBugKey.IsActive());
    EXPECT_EQ(sentAfter('D'), (Bytes { '$', 1, 5, 52, 8, 0x9C, 0xFF, 0xFF, 0, 0, 0, 0, 0, 0, 0, 0 }));
}

TEST(CopilotUnit, GivesUpTheSharedKeysWhileThePilotsUnitSaysSo)
{
    Layer::StopClock();
    dualPortController.Init();
    dualPortController.StructAt(DualPort::controllerPool).bus = 1; // the chassis, in the first handshake
    databusPumpTask.Init();
    ASSERT_TRUE(DatabusDriver::Instance().IsCopilotChassis());

    Instruments pfd;
    auto& pilotsUnit = pfd.Block<HsiStateData>("PFD_COMPANIONPFD_DATA");
    pilotsUnit.otherDisplayDiscrete = 1;
    pfd.Turn(BezelCode::rightTurn, 1);
    pfd.Press('1');
    pfd.Press('4');
    EXPECT_EQ(headingBugModel.Get(), 360);
    EXPECT_TRUE(mapKey.IsActive());

    pilotsUnit.otherDisplayDiscrete = 0;
    pfd.Turn(BezelCode::rightTurn, 1);
    EXPECT_EQ(headingBugModel.Get(), 1);
    dualPortController.Close();
}
