// The data store, the clients' staleness, and the small helpers beside them.
#include <gtest/gtest.h>

#include "kest/display/common/crc.h"
#include "tests/kest/display/rig.h"

TEST(Crc, TakesBytesInPieces)
{
    uint32_t crc = 0;
    EXPECT_EQ(CrcCompute("a", 1, &crc) + CrcCompute("bc", 2, &crc), 0);
    EXPECT_EQ(CrcCompute("a", 0, &crc), 13);
    EXPECT_EQ(CrcCompute(nullptr, 1, &crc), 13);
    EXPECT_EQ(crc, 0x2C17398Cu);
}

TEST(DataStore, AReaderMayComeBeforeItsWriter)
{
    DataStore store;
    DataStore::Area* reader = store.Open("BLOCK", "r");
    EXPECT_EQ(store.Open("BLOCK", "rb"), reader);
    char text[4] = "old";
    EXPECT_FALSE(store.Read(reader, text, 4));
    EXPECT_STREQ(text, "old");

    ASSERT_TRUE(store.Create("BLOCK", 4));
    EXPECT_TRUE(store.Read(reader, text, 4));
    EXPECT_STREQ(text, "");
    EXPECT_TRUE(store.Write(store.Open("BLOCK", "w"), "abc", 4));
    EXPECT_TRUE(store.Write(reader, "not", 4)) << "but nothing is written";
    EXPECT_FALSE(store.Read(reader, text, 5)) << "more than the block has";

    // As another program finds it.
    HANDLE mapping = CreateFileMappingA(INVALID_HANDLE_VALUE, nullptr, PAGE_READWRITE, 0, 8, "BLOCK");
    auto* area = static_cast<uint32_t*>(MapViewOfFile(mapping, FILE_MAP_ALL_ACCESS, 0, 0, 0));
    EXPECT_EQ(area[0]++, CrcUpdate(0, "abc", 4));
    EXPECT_TRUE(store.Read(reader, text, 4)) << "in spite of the checksum";
    EXPECT_STREQ(text, "abc");
    EXPECT_TRUE(store.Write(store.Open("BLOCK", "w"), "abc", 4));
    EXPECT_EQ(area[0], CrcUpdate(0, "abc", 4)) << "the same record again mends it";
    UnmapViewOfFile(area);
    CloseHandle(mapping);
}

// The second store stands for another program.
TEST(DataStore, BlocksAreReadByOtherPrograms)
{
    DataStore display, other;
    DataStore::Area* reader = other.Open("SHARED", "r");
    char text[4] = "old";
    EXPECT_FALSE(other.Read(reader, text, 4));
    ASSERT_TRUE(display.Create("SHARED", 4));
    display.Write(display.Open("SHARED", "w"), "new", 4);
    EXPECT_TRUE(other.Read(reader, text, 4));
    EXPECT_STREQ(text, "new");
}

TEST(DataStore, ABlockThatAnotherProgramMadeTooSmallWorksAllTheSame)
{
    DataStore display, other;
    ASSERT_TRUE(other.Create("SMALL", 2));
    DataStore::Area* reader = display.Open("SMALL", "r");
    char text[8] = "";
    EXPECT_TRUE(display.Read(reader, text, 2));
    ASSERT_TRUE(display.Create("SMALL", 8));
    display.Write(display.Open("SMALL", "w"), "content", 8);
    EXPECT_TRUE(display.Read(reader, text, 8));
    EXPECT_STREQ(text, "content");
}

TEST(DataStore, SaysWhichBlockFoundNoArea)
{
    DataStore store;
    HeardLog log;
    for (int i = 0; i < 100; i++)
        ASSERT_TRUE(store.Open(std::to_string(i).c_str(), "r"));
    EXPECT_TRUE(store.Open("99", "r"));
    EXPECT_FALSE(store.Open("ONE_MORE", "r"));
    EXPECT_FALSE(store.Create("ONE_MORE", 4));
    EXPECT_EQ(log.Count("ONE_MORE"), 2);
}

TEST(BlockClient, GoesStaleWhenItsSequenceStandsStill)
{
    auto after = [](BlockClient& client, int milliseconds) {
        serialInputTask.SetPeriod(10);
        serialInputTask.SetCycle(serialInputTask.GetCycle() + milliseconds / 10);
        client.Refresh();
        return client.IsStale();
    };
    HsiClient client;
    ASSERT_TRUE(client.Open());
    WriteBlock("PFD_HSI_DATA", HsiData {});
    EXPECT_TRUE(after(client, 0));
    EXPECT_THROW(client.CheckStatus(StatusValid), Bel::Client::Timeout);

    WriteBlock("PFD_HSI_DATA", HsiData { .sequence = 7 });
    EXPECT_FALSE(after(client, 5000));
    EXPECT_FALSE(after(client, 900));
    EXPECT_TRUE(client.CheckStatus(StatusValid));
    EXPECT_FALSE(client.CheckStatus(StatusFailed));
    EXPECT_THROW(client.CheckStatus(StatusUnsupported), Bel::Client::Unsupported);
    EXPECT_TRUE(after(client, 200));
    client.UpdateStale();
    EXPECT_FALSE(client.IsStale()) << "without a Read between, this client counts on by itself";
}

TEST(Maths, AnglesOfAnySizeAreWrapped)
{
    constexpr double pi = std::numbers::pi;
    for (auto [angle, wrapped] : { std::pair { 360.0, 360.0 }, { 0, 0 }, { 720, 360 }, { 720.5, 0.5 },
             { -0.5, 359.5 }, { -360, 0 }, { NAN, 0 }, { INFINITY, 0 } })
        EXPECT_EQ(Wrap360(angle), wrapped) << angle;
    for (auto [angle, wrapped] : { std::pair { pi, pi }, { -pi, -pi }, { 3 * pi, pi }, { -3 * pi, -pi },
             { 4, 4 - 2 * pi }, { -7, 2 * pi - 7 } })
        EXPECT_NEAR(WrapPi(angle), wrapped, 1e-12) << angle;
    EXPECT_NEAR(Wrap360(-1e300), 180, 180);
    EXPECT_NEAR(WrapPi(1e300), 0, pi);
}

TEST(Maths, CountersPersistAndBlink)
{
    PersistenceCounter persistence { .threshold = 3 };
    EXPECT_FALSE(persistence.Update(true) || persistence.Update(true) || persistence.Update(false, false));
    EXPECT_TRUE(persistence.Update(true) && persistence.Update(true, true));
    EXPECT_FALSE(persistence.Update(false) || persistence.Update(true));

    BlinkCounter blink { .period = 4, .onTime = 2, .threshold = 2 };
    std::string seen;
    for (char step : std::string("AA.AAA.....R.")) {
        blink.Update(step == 'A', step == 'R');
        seen += !blink.latched ? ' ' : blink.output ? '#' : '-';
    }
    EXPECT_EQ(seen, "     ##--##  ");
}
