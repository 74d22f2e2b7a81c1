#include <gtest/gtest.h>

#include "tests/kest/display/maintenance/memorylogs.h"
#include "tests/kest/display/maintenance/peer.h"
#include "tests/kest/display/maintenance/recordedflight.h"

TEST(LogWriter, AFullBufferLosesItsRecordsAndTheNewOne)
{
    MemoryLogs logs;
    LogWriter writer(eventsLog);
    ASSERT_TRUE(writer.Open());
    std::array<EventRecord, 66> events;
    for (uint8_t code = 0; EventRecord & event : events)
        event.code = code++;
    EXPECT_EQ(writer.Append(events.data(), 63), 63);
    EXPECT_EQ(writer.Flush(), 63);
    EXPECT_EQ(writer.Append(events.data(), 66), 2);
    EXPECT_EQ(writer.Flush(), 2);
    EXPECT_TRUE(writer.IsEmpty());
    EXPECT_EQ(logs.RecordsOf<EventRecord>(eventsLog).at(63).code, 64);
}

TEST(HobbsMeter, ItStartsFromTheLastRecordThatCanBeRead)
{
    const struct {
        std::vector<int32_t> stored; // those below 0 can't be read
        int32_t minutes;
    } cases[] = { { {}, 0 }, { { 7 }, 7 }, { { 7, 8, 9 }, 9 }, { { 7, -1, -1 }, 7 }, { { -1, -1 }, 0 } };
    for (const auto& [stored, minutes] : cases) {
        MemoryLogs logs;
        for (int32_t record : stored)
            logs.Append(hobbsLog, &record, record >= 0);
        ASSERT_TRUE(HobbsTimeTask().Init());
        EXPECT_EQ(int32_t { ReadBlock<TimeData>(timeBlock).hobbsMinutes }, minutes);
    }
}

struct Recording : testing::Test {
    // Those since the last call.
    std::string NewEvents(int milliseconds = 300)
    {
        flight.rig.Advance(milliseconds);
        std::string codes;
        for (auto events = logs.RecordsOf<EventRecord>(eventsLog); eventsSeen < events.size(); eventsSeen++)
            codes += std::to_string(events[eventsSeen].code) + " ";
        return codes;
    }

    std::string Snapshots()
    {
        std::string types;
        for (const SysInfoRecord& record : logs.RecordsOf<SysInfoRecord>(sysInfoLog))
            types += std::to_string(record.type) + " ";
        return types;
    }

    std::vector<Bytes> Payloads(FdrRecord::Type type, size_t length)
    {
        std::vector<Bytes> found;
        for (const FdrRecord& record : logs.RecordsOf<FdrRecord>(fdrLog)) {
            if (record.recordType == type)
                found.emplace_back(record.payload, record.payload + length);
        }
        return found;
    }

    static Bytes Shorts(std::initializer_list<int> numbers)
    {
        Bytes bytes;
        for (int number : numbers)
            bytes = bytes + BytesOf(int16_t(number));
        return bytes;
    }

    MemoryLogs logs;
    RecordedFlight flight;
    Peer boards { flight.rig };
    size_t eventsSeen = 0;
};

TEST_F(Recording, EveryMinuteIsStoredAndTheClockIsThatOfAGpsThatHasOne)
{
    flight.gps[0].timeStatus = StatusNoData;
    flight.gps[1].time = { 1, 2, 3 };
    flight.rig.Advance(59'500);
    EXPECT_TRUE(logs.BytesOf(hobbsLog).empty());
    flight.rig.Advance(2000);
    EXPECT_EQ(logs.RecordsOf<int32_t>(hobbsLog), std::vector { 1 });
    Bytes time = BytesOf(ReadBlock<TimeData>(timeBlock));
    EXPECT_EQ(
        Bytes(time.begin() + 4, time.end()), Shorts({ 61, 0, 1, 0, 2004 }) + (Bytes { 6, 15, 1, 2, 3, 0 }));
}

TEST_F(Recording, EachKindOfRecordComesAtItsRateOrWhenItChanges)
{
    flight.rig.Advance(2000);
    flight.pilot.settings.reserved = 1;
    flight.rig.Advance(2000);
    flight.pilot.settings.mapRangeIndex = 4;
    flight.director.annunciators = 0x4000;
    flight.rig.Advance(500);
    flight.director.displayFlag = 1;
    flight.rig.Advance(4200);

    std::string kinds;
    for (const FdrRecord& record : logs.RecordsOf<FdrRecord>(fdrLog))
        kinds += char('0' + record.recordType);
    EXPECT_TRUE(kinds.starts_with("1236444445444445")) << kinds;
    std::erase(kinds, '4');
    EXPECT_TRUE(kinds.starts_with("1236555578936565656")) << kinds;

    EXPECT_EQ(Payloads(FdrRecord::pilotSettings, 14).back(),
        BytesOf(29.92f) + Shorts({ 6500, 270, -500, 700 }) + (Bytes { 1, 4 }));
    Bytes director = Payloads(FdrRecord::flightDirector, 9).back();
    EXPECT_EQ(director, Shorts({ 0x4000, 0, 250, -1234 }) + Bytes { 0xF });
    EXPECT_EQ(Payloads(FdrRecord::attitude, 36).back(),
        BytesOf(flight.sensors.ahrsTelegram) + BytesOf(flight.sensors.ownRates));
}

TEST_F(Recording, TheNavigationRecordsFollowTheActiveSource)
{
    auto next = [&](FdrRecord::Type type, size_t length) {
        flight.rig.Advance(4000);
        return Payloads(type, length).back();
    };
    flight.rig.Advance(1500);
    const Bytes waypoint { 'K', 'T', 'O', 'R', 0, 0, 0, 0, 0 };
    EXPECT_EQ(next(FdrRecord::navigation, 22), Shorts({ 0, 0, 123, 351, 0, 321 }) + Bytes { 1 } + waypoint);
    EXPECT_EQ(Payloads(FdrRecord::hsi, 15).back(),
        Shorts({ 35050 - 65536, 1000, -250, 0, 9000 }) + (Bytes { DevGps, 0, SourceGps1, 0, 0b101 }));
    flight.leg.label275 = 0;
    EXPECT_EQ(next(FdrRecord::navigation, 22), Shorts({ 0, 0, 123, 10, 0, 321 }) + Bytes { 2 } + waypoint);
    flight.hsi.cdiSource = SourceVhf1;
    EXPECT_EQ(next(FdrRecord::navigation, 22), Shorts({ 0, 0, 0, 256, 10950, 0 }) + Bytes { 1 } + Bytes(9));
    flight.vhf.courseStatus = StatusFailed;
    EXPECT_EQ(next(FdrRecord::navigation, 22), Bytes(22));

    flight.gps[0].groundSpeedStatus = StatusFailed;
    flight.gps[1].latitude = 41;
    EXPECT_EQ(next(FdrRecord::position, 21),
        BytesOf(20000) + BytesOf(-71.25f) + BytesOf(41.0f) + Shorts({ 2004 })
            + (Bytes { 6, 15, 7, 8, 9, 150, 0 }));
}

TEST_F(Recording, AConditionIsLoggedWhenItArisesAndThreeTimesAtMost)
{
    flight.companion.linkLost = 1; // from the start
    EXPECT_EQ(NewEvents(3500), "1 33 47 63 ");

    const struct {
        uint8_t& field;
        uint8_t bad;
        const char* codes;
    } faults[] = {
        { flight.sensors.ownAttitudeStale, 1, "3 " },
        { flight.sensors.ownAirDataStale, 1, "4 " },
        { flight.director.rollCommandStatus, StatusFailed, "8 " },
        { flight.gps[0].timeStatus, StatusUnsupported, "9 " },
        { flight.gps[1].latitudeStatus, StatusFailed, "10 " },
        { flight.vhf.frequencyStatus, StatusNoData, "11 12 " },
        { flight.sensors.ownAttitude.validity, 0x81, "19 26 " },
        { flight.sensors.ownAirData.validity, 0xF1, "27 31 " },
    };
    for (const auto& [field, bad, codes] : faults) {
        for (int time = 0; time < 4; time++) {
            uint8_t good = std::exchange(field, bad);
            EXPECT_EQ(NewEvents(400), time < 3 ? codes : "");
            field = good;
            EXPECT_EQ(NewEvents(200), "");
        }
    }
    flight.isPowered = false;
    EXPECT_EQ(NewEvents(3500), "5 6 7 14 15 17 18 ");

    EventRecord event = logs.RecordsOf<EventRecord>(eventsLog).at(1);
    EXPECT_EQ(BytesOf(event), BytesOf(2000) + BytesOf(0) + Shorts({ 2004 }) + (Bytes { 6, 15, 7, 8, 9, 33 }));
}

TEST_F(Recording, TheBoardsFaultsAndTheSensorsAreExplainedBySnapshots)
{
    NewEvents(2500);
    auto status = [&](int channel, uint32_t word) {
        boards.SendFromBoard(channel, Board::statusWord, Bytes(4) + BytesOf(word));
        return NewEvents();
    };
    EXPECT_EQ(status(Board::hxbChannel, 1 << 25), "") << "it was never seen clear";
    EXPECT_EQ(status(Board::hxbChannel, 1 << 24 | 1 << 20), "35 46 ");
    EXPECT_EQ(status(Board::bnrwChannel, 0) + status(Board::dlntChannel, 0), "");
    EXPECT_EQ(status(Board::bnrwChannel, 1u << 31 | 1 << 22), "52 62 ");
    EXPECT_EQ(status(Board::dlntChannel, 1 << 28), "67 ");
    EXPECT_EQ(NewEvents(2500), "33 47 63 ");

    boards.SendFromBoard(Board::hxbChannel, Board::linkStatus, {});
    boards.SendFromBoard(Board::hxbChannel, Board::linkStatus, { 1 << 2, 0, 0, 9 });
    for (uint8_t index : { 1, 4, 3 })
        boards.SendFromBoard(Board::dlntChannel, Board::sensedValue, { index, 0, index, 1 });
    EXPECT_EQ(NewEvents(), "69 72 ");
    EXPECT_EQ(Snapshots(), "10 8 ");
    Bytes table = BytesOf(logs.RecordsOf<SysInfoRecord>(sysInfoLog).back().data);
    EXPECT_EQ(table, Shorts({ 0, 257, 0, 259 }) + Bytes(72));

    flight.sensors.ownAttitude.validity = 2;
    flight.sensors.ownAirData.validity = 2;
    EXPECT_EQ(NewEvents(), "20 28 ");
    EXPECT_EQ(Snapshots(), "10 8 5 3 9 4 ");
    WriteBlock("PFD_AHRS1_MINI_ENGR_DATA", Ahrs1MiniEngineeringData { .sequence = 1 });
    WriteBlock("PFD_ADC1_MINI_ENGR_DATA", Adc1MiniEngineeringData { .sequence = 1, .statusWord = 1 << 19 });
    EXPECT_EQ(NewEvents(), "32 ");
    EXPECT_EQ(Snapshots(), "10 8 5 3 9 4 2 1 ");
}

TEST(RecordingWithoutFiles, TheFlashIsFreeMostOfTheTime)
{
    RecordedFlight flight;
    flight.rig.Advance(5000);
    int free = 0;
    for (int look = 0; look < 100; look++) {
        flight.rig.Advance(20);
        free += ReadBlock<FlashManagerData>(flashManagerBlock).owner == FlashNobody;
    }
    EXPECT_GT(free, 60);
    EXPECT_LT(free, 100) << "they go on trying";
}
