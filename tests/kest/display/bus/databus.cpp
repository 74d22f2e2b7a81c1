// Messages between a task's ports and the far end of the socket.
#include <gtest/gtest.h>

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/serialchannelsetup.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/socketlink.h"
#include "tests/kest/display/rig.h"

#include <random>

static DatabusDriver& driver = DatabusDriver::Instance();

// Uses its two ports as every device does.
struct Device : Task {
    struct Received {
        DatabusMessage message;
        int result;
    };

    bool Init() override { return driver.AllocateReceivePort(in) && driver.AllocateTransmitPort(out); }
    void Input() override
    {
        driver.LatchReceivePort(in);
        driver.ReleaseTransmitPort(out);
    }
    void Run() override
    {
        for (Received next;
             reads && (next.result = driver.ReadMessage(in, next.message)) != DatabusDriver::NoMessage;)
            received.push_back(next);
        for (const DatabusMessage& message : std::exchange(toSend, {}))
            driver.WriteMessage(out, message);
    }
    void Output() override
    {
        driver.ReleaseReceivePort(in);
        driver.LatchTransmitPort(out);
    }

    void Listen(std::initializer_list<uint16_t> labels, std::initializer_list<int> channels)
    {
        driver.SetReceiveLabels(in, labels);
        driver.SetReceiveChannels(in, channels);
    }

    // Code, channel and first byte of each message since the last call.
    std::vector<std::array<int, 3>> Take()
    {
        std::vector<std::array<int, 3>> taken;
        for (const Received& one : std::exchange(received, {}))
            taken.push_back({ one.message.code, one.message.channel, one.message.data[0] });
        return taken;
    }

    int in = -1, out = -1;
    bool reads = true;
    std::vector<Received> received;
    std::vector<DatabusMessage> toSend;
};

using Messages = std::vector<std::array<int, 3>>;

struct Databus : testing::Test {
    // Lets everything come home; returned structs travel only when something arrives.
    void Settle()
    {
        rig.eachTick = [&] { rig.SendSerial(5, {}); };
        rig.Advance(400);
    }

    void ExpectNoStructLost()
    {
        Settle();
        EXPECT_EQ(dualPortController.CountFreeStructs(), DualPort::poolSize);
        EXPECT_EQ(driver.CountFreeStructs(), DualPort::poolSize - 1) << "the handshake costs one";
    }

    Device device, other;
    SomeTasks tasks { { Group25Hz, device }, { Group10Hz, other } };
    DisplayRig rig { tasks };
};

TEST_F(Databus, RecordsReachThePortsThatWantTheirCodeAndChannel)
{
    EXPECT_TRUE(driver.IsPilotChassis());
    device.Listen({ 776, 792, 976, 500 }, { 3, 2, 99, -1 });
    other.Listen({ 776, 500 }, { 7, 8 });
    rig.SendData(776, { 1 });
    rig.SendData(776, { 2 }, 5);
    rig.SendData(929, { 3 }, 0); // becomes 792 on the ARINC channel
    rig.SendData(976, { 4 }, 0); // the bezel has its own
    rig.SendData(777, { 5 });
    rig.SendData(0x4000 + 776, { 6 });
    DualPortStruct request { .type = DualPortStruct::Request, .bus = 4 };
    request.SetRequestCode(500);
    request.RequestBytes()[0] = 7;
    rig.SendRecord(request);
    rig.Advance(300);

    EXPECT_EQ(other.received.at(0).message.length, 10u);
    EXPECT_EQ(other.received.at(1).message.length, 8u);
    EXPECT_EQ(device.Take(), (Messages { { 776, 3, 1 }, { 792, 3, 3 }, { 976, 2, 4 } }));
    EXPECT_EQ(other.Take(), (Messages { { 776, 7, 2 }, { 500, 8, 7 } }));
    ExpectNoStructLost();
}

TEST_F(Databus, DataGoOutWithTheSerialChannelsBehindThem)
{
    int written = 0;
    ASSERT_TRUE(SerialChannel::Get(3).Write("abc", 3, written));
    device.toSend = { { .code = 980, .length = 3, .kind = DatabusMessage::Request } };
    Settle();
    EXPECT_TRUE(rig.records.empty()) << "requests are not passed on";
    EXPECT_TRUE(rig.serial[3].empty());

    device.toSend = { { .code = 928, .length = 11 },
        { .code = 929, .length = 9, .kind = DatabusMessage::Request }, { .code = 930, .length = 479 },
        { .code = 944, .length = 10, .data = { 1, 2, 3, 4, 5, 6, 7, 8, 9, 10 }, .channel = 2 } };
    Settle();
    ASSERT_EQ(rig.records.size(), 1u) << "those that are too long are skipped";
    Bytes sent = BytesOf(rig.records[0]);
    EXPECT_EQ(
        Bytes(sent.begin() + 2, sent.end()), (Bytes { 1, 2, 0x03, 0xB0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10 }));
    EXPECT_EQ(rig.serial[3], (Bytes { 'a', 'b', 'c' }));
    EXPECT_EQ(driver.GetTransmitStatus(device.out), 3) << "the answer to bus byte 2";
    ExpectNoStructLost();
}

TEST_F(Databus, ManyCommandsLeaveInSeveralFramesAndAFullRingRefusesMore)
{
    for (uint16_t code = 0; code < 400; code++)
        device.toSend.push_back({ .code = code, .length = 4 });
    rig.Advance(40);
    EXPECT_EQ(driver.GetTransmitStatus(device.out), DatabusDriver::NoRoom);
    Settle();
    ASSERT_EQ(rig.records.size(), (MessageRing::size - 1) / 24);
    for (size_t i = 0; i < rig.records.size(); i++)
        EXPECT_EQ(rig.records[i].Code(), i);
    ExpectNoStructLost();
}

TEST_F(Databus, PortStatusComesOnceAndRequestsAreAnsweredLastFirst)
{
    device.Listen({ 968, 961 }, { 3 });
    rig.Advance(300);
    EXPECT_EQ(device.Take(), Messages {}) << "nothing has arrived yet";
    Settle();
    EXPECT_EQ(device.Take(), (Messages { { 968, 3, 0xFF } }));

    rig.eachTick = {};
    Messages answers;
    for (uint8_t asker = 1; asker <= 40; asker++) {
        device.toSend.push_back(
            { .code = 960, .length = 8, .data = { asker }, .kind = DatabusMessage::Request });
        if (asker <= 32)
            answers.insert(answers.begin(), { 961, 3, asker });
    }
    rig.Advance(300);
    Settle();
    EXPECT_EQ(device.received.at(0).message.data[1], 1) << "the port";
    EXPECT_EQ(device.Take(), answers);
    ExpectNoStructLost();
}

TEST_F(Databus, LoopbackMessagesStayInsideTheDisplay)
{
    other.Listen({ 40 }, { 2 });
    DatabusMessage longest { .code = 40, .length = 478, .kind = DatabusMessage::Loopback, .destination = 2 };
    longest.data[477] = 9;
    DatabusMessage elsewhere = longest;
    elsewhere.destination = 18;
    device.toSend = { elsewhere, longest };
    Settle();
    ASSERT_EQ(other.received.size(), 1u);
    const DatabusMessage& copy = other.received[0].message;
    EXPECT_EQ(std::tuple(copy.length, copy.kind, copy.channel, copy.data[477]), std::tuple(478u, 2, 2, 9));
    EXPECT_TRUE(rig.records.empty());
}

TEST_F(Databus, AFullPortLosesWholeMessagesAndSaysSo)
{
    device.Listen({ 776 }, { 3 });
    device.reads = false;
    uint8_t number = 0;
    rig.eachTick = [&] {
        for (int i = 0; i < 100; i++)
            rig.SendData(776, { number++ });
    };
    rig.Advance(340); // the fourth hundred has just been delivered
    rig.eachTick = {};
    device.reads = true;
    rig.Advance(40);
    ASSERT_EQ(device.received.size(), (MessageRing::size - 1) / 24);
    for (size_t i = 0; i < device.received.size(); i++) {
        ASSERT_EQ(device.received[i].message.data[0], uint8_t(i));
        ASSERT_EQ(device.received[i].result, DatabusDriver::MessageAfterOverflow);
    }

    device.received.clear();
    rig.SendData(776, { 77 });
    rig.Advance(200);
    EXPECT_EQ(device.received.at(0).result, DatabusDriver::MessageRead);
    EXPECT_EQ(device.Take(), (Messages { { 776, 3, 77 } }));
}

TEST_F(Databus, ThereAreEighteenPortsOfEachKind)
{
    int port = 0;
    for (int i = 2; i < 18; i++)
        ASSERT_TRUE(driver.AllocateReceivePort(port) && driver.AllocateTransmitPort(port));
    EXPECT_FALSE(driver.AllocateReceivePort(port) || driver.AllocateTransmitPort(port));
    EXPECT_EQ(port, 17);
    DatabusMessage message;
    EXPECT_EQ(driver.ReadMessage(18, message), DatabusDriver::NoMessage);
}

TEST_F(Databus, CommandsThatNobodyAnswersComeBack)
{
    Settle();
    int before = driver.CountFreeStructs();
    device.Listen({ 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13 }, {});
    driver.QueueControlWord(100);
    EXPECT_EQ(before - driver.CountFreeStructs(), 3 + 1);
    SerialChannelSetup(driver, device.out).Send();
    ExpectNoStructLost();
    EXPECT_TRUE(rig.records.empty());
}

TEST_F(Databus, RecordsOfEveryTypeAndCodeDoNoHarm)
{
    std::mt19937 random(1);
    device.Listen({ 776 }, { 3 });
    rig.eachTick = [&] {
        for (int frame = 0; frame < 4; frame++) {
            Bytes records(100 * sizeof(DualPortStruct));
            std::ranges::generate(records, std::ref(random));
            for (size_t type = 2; type < records.size(); type += sizeof(DualPortStruct))
                records[type] %= frame ? 14 : 256;
            rig.host.SendListFrame(frame, 100, records.data(), int(records.size()), false);
        }
    };
    rig.Advance(4000);
    ExpectNoStructLost();
    EXPECT_TRUE(rig.records.empty()) << "nothing is echoed";
    EXPECT_TRUE(driver.IsPilotChassis());

    device.Take();
    rig.SendData(776, { 5 });
    Settle();
    EXPECT_EQ(device.Take(), (Messages { { 776, 3, 5 } }));
}

// The test takes the place of the host's own end, and sends whatever bytes it likes.
struct RawLink : Databus {
    RawLink()
    {
        rig.Advance(40);
        rig.host.CloseSocket();
        rig.Advance(40);
        sockaddr_in own = dualPortController.GetLink()->GetAddress();
        int size = sizeof own;
        own.sin_port = 0;
        bind(peer, reinterpret_cast<const sockaddr*>(&own), size);
        getsockname(peer, reinterpret_cast<sockaddr*>(&own), &size);
        dualPortController.GetLink()->AcceptOnly(own);
        connect(peer, reinterpret_cast<const sockaddr*>(&dualPortController.GetLink()->GetAddress()), size);
        device.Listen({ 776 }, { 3 });
    }
    ~RawLink() { closesocket(peer); }

    void Send(const Bytes& bytes)
    {
        send(peer, reinterpret_cast<const char*>(bytes.data()), int(bytes.size()), 0);
        Layer::Advance(120);
    }

    static Bytes List(int count, uint8_t first)
    {
        Bytes frame(LinkFrame::ListSize(count));
        std::ranges::copy(
            Bytes { '[', 4, 0, uint8_t(count), 0, 0, 0, 0, 0, 0, 1, 4, 3, 8, first }, frame.begin());
        frame.back() = ']';
        return frame;
    }

    static Bytes Read(int channel)
    {
        Bytes bytes(SerialQueue::size);
        int count = 0;
        SerialChannel::Get(channel).Read(bytes.data(), int(bytes.size()), count);
        bytes.resize(count);
        return bytes;
    }

    SocketLink& link = const_cast<SocketLink&>(*dualPortController.GetLink());
    SOCKET peer = socket(AF_INET, SOCK_STREAM, 0);
};

TEST_F(RawLink, FramesAreFoundAmongFalseStartsAndPutTogetherFromPieces)
{
    Send({ 'x', ']', '[', 11, 0, 0, '[', 11, 0, 4, '[', 11, 0, 6, 1, 'x', '[', 11, 0, 7, '[', 2, ']', '[', 11,
        0, 5, ']' });
    EXPECT_EQ(Read(3), (Bytes { '[', 2 }));
    for (uint8_t byte : List(1, 42))
        Send({ byte });
    EXPECT_EQ(device.Take(), (Messages { { 776, 3, 42 } }));

    for (int count : { 128, 129 }) {
        Bytes frame = List(count, 1);
        Send({ frame.begin(), frame.begin() + 100 });
        Send({ frame.begin() + 100, frame.end() });
        EXPECT_EQ(device.Take().size(), count == 128 ? 1u : 0u) << "only so long a list is waited for";
    }
}

TEST_F(RawLink, GoodDataFlowAgainAfterRandomBytesAndCutFrames)
{
    std::mt19937 random(2);
    for (int round = 0; round < 200; round++) {
        Bytes bytes = List(1 + random() % 40, 0);
        for (int i = 0; i < 60; i++)
            bytes[random() % bytes.size()] = "[]\0\0\1\5\10\13"[random() % 8];
        bytes.resize(random() % (2 * bytes.size()), uint8_t(random()));
        Send(bytes);
    }
    Send(Bytes(4096)); // whatever frame is still awaited ends here
    device.Take();
    Send(List(1, 42));
    EXPECT_EQ(device.Take(), (Messages { { 776, 3, 42 } }));
    EXPECT_EQ(dualPortController.CountFreeStructs(), DualPort::poolSize);
}

// As with a simulation from outside.
struct OutsideLink : RawLink {
    OutsideLink() { link.AcceptFirst(); }

    SOCKET Call()
    {
        const SOCKET caller = socket(AF_INET, SOCK_STREAM, 0);
        connect(caller, reinterpret_cast<const sockaddr*>(&link.GetAddress()), sizeof(sockaddr_in));
        ULONG neverWait = 1;
        ioctlsocket(caller, FIONBIO, &neverWait);
        Layer::Advance(120);
        return caller;
    }

    void CallAgain()
    {
        closesocket(peer);
        peer = Call();
    }
};

TEST_F(OutsideLink, WhoNeverReadsIsServedAllTheSame)
{
    Send(List(1, 1));
    const Bytes frame = List(255, 0);
    for (int i = 0; i < 10000; i++)
        ASSERT_GT(link.Send(frame.data(), int(frame.size())), 0);
    device.Take();
    Send(List(1, 42));
    EXPECT_EQ(device.Take(), (Messages { { 776, 3, 42 } }));
}

TEST_F(OutsideLink, WhatALostCallerHasBegunAndHeldDownEndsWithHim)
{
    other.Listen({ BusCode::bezelKey }, { 2 });
    Bytes key = List(1, 'A');
    key[12] = uint8_t(BusCode::bezelKey >> 8);
    key[13] = uint8_t(BusCode::bezelKey);
    key[15] = 1;
    Send(key);
    const Bytes half = List(100, 1);
    Send({ half.begin(), half.begin() + 50 });
    CallAgain();
    Send(List(1, 42));
    EXPECT_EQ(device.Take(), (Messages { { 776, 3, 42 } }));
    ASSERT_EQ(other.received.size(), 2u);
    EXPECT_EQ(other.received[0].message.data[1], 1);
    EXPECT_EQ(other.received[1].message.data[1], 0);
}

TEST_F(OutsideLink, OneCallerIsServedUntilHeFallsSilent)
{
    auto isSentAway = [](SOCKET caller) {
        char byte;
        return recv(caller, &byte, 1, 0) == 0 || WSAGetLastError() != WSAEWOULDBLOCK;
    };
    Send(List(1, 1));
    const SOCKET second = Call();
    for (int i = 0; i < 30; i++)
        Send(List(1, 2));
    EXPECT_TRUE(isSentAway(second));
    const SOCKET third = Call();
    Layer::Advance(3500); // the first one's cable is out
    EXPECT_FALSE(isSentAway(third));
    closesocket(std::exchange(peer, third));
    device.Take();
    Send(List(1, 42));
    EXPECT_EQ(device.Take(), (Messages { { 776, 3, 42 } }));
    closesocket(second);
}

TEST(SocketLink, SerialOutputThatNobodyHearsIsNotKept)
{
    SocketLink unheard("localhost", false, 0);
    int count = 0;
    ASSERT_TRUE(SerialChannel::Get(3).Write("old", 3, count));
    EXPECT_EQ(unheard.Send("[]", 2), -1);
    EXPECT_EQ(SerialChannel::Get(3).transmitQueue.Read(&count, 1), 0);
}

TEST(SerialQueue, TakesAllOrNothingAndKeepsTheOrderAroundItsEnd)
{
    SerialQueue queue;
    Bytes bytes(800);
    EXPECT_FALSE(queue.Append(bytes.data(), 800));
    EXPECT_TRUE(queue.Append(bytes.data(), 799));
    EXPECT_FALSE(queue.Append(bytes.data(), 1));
    EXPECT_EQ(queue.Read(bytes.data(), 800), 799);

    uint8_t frame[SerialQueue::frameSize];
    int length = 0;
    queue.Append("abc", 3);
    ASSERT_TRUE(queue.TakeFrame(frame, length));
    EXPECT_EQ(Bytes(frame, frame + length), (Bytes { '[', 8, 0, 8, 'a', 'b', 'c', ']' }));
    EXPECT_FALSE(queue.TakeFrame(frame, length));
    EXPECT_FALSE(SerialChannel::Get(8).Write("a", 1, length));
}
