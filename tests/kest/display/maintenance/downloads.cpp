#include "kest/display/devices/arinc/word.h"
#include "kest/display/maintenance/download/arincdownload.h"
#include "kest/display/maintenance/download/crc32.h"
#include "kest/display/maintenance/recording/logrecords.h"
#include "tests/kest/display/maintenance/screentext.h"

namespace {

using Files = std::vector<Bytes>; // header, SysInfo, FDR, Events

void Need(bool condition, const char* what)
{
    if (!condition)
        throw std::runtime_error(std::string("the download breaks the rule for ") + what);
}

// As the recorder on the serial line would.
Files DecodeSerial(const Bytes& line)
{
    Files files;
    size_t at = 0;
    auto nextPacket = [&] {
        Bytes packet;
        Need(line.at(at++) == '$', "frames");
        for (; line.at(at) != '$'; at++)
            packet.push_back(line.at(at += line[at] == 0x1B));
        at++;
        Need(packet.size() == 8u + packet.at(1), "lengths");
        Need(NumberIn<uint32_t>(packet, 4) == Crc32::Update(0, packet.data() + 8, packet[1]), "checksums");
        return packet;
    };
    for (uint8_t type : { 5, 3, 4, 2 }) {
        Bytes size = nextPacket(), &file = files.emplace_back();
        for (uint8_t number = 0, isLast = false; !isLast; number++) {
            Bytes packet = nextPacket();
            isLast = packet[1] == 0;
            Need(
                packet[0] == number && packet[2] == (isLast && type == 2 ? 0x82 : type), "numbers and types");
            file.insert(file.end(), packet.begin() + 8, packet.end());
        }
        Need(size[2] == 1 && NumberIn<uint32_t>(size, 8) == file.size() / 240, "sizes");
    }
    Need(at + 1 == line.size() && line.back() == '$', "the end");
    return files;
}

// As the recorder on the ARINC output would.
Files DecodeArinc(const std::vector<uint32_t>& words)
{
    Need(std::ranges::all_of(words, [](uint32_t word) { return (word & 0xFF) == 0x53 && CheckParity(word); }),
        "labels and parity");
    Files files;
    size_t at = 0;
    auto top = [&] { return words.at(at) >> 24 & 0x7F; };
    auto number = [&] { return words.at(at) >> 8 & 0xFFFF; };
    for (uint32_t code : { 4, 2, 3, 1 }) {
        uint32_t announced = number(), folded = 0;
        for (int i = 0; i < 52; i++, at++)
            Need(top() == (0x50 | code) && number() == announced, "headers");

        Bytes nibbles;
        for (uint32_t block = 0; top() == 0x63; block++, at++) {
            Need(number() == (block / 255 << 8 | block % 255), "block numbers");
            uint32_t crc = 0;
            for (size_t start = at++; top() < 0x20; at++) {
                Need(at - start <= 253, "block lengths");
                for (uint32_t i = 0; i < (top() < 0x10 ? 5 : top() - 0x17); i++)
                    nibbles.push_back(words[at] >> (8 + 4 * i) & 0xF);
                crc = Crc32::Update(crc, &words[at], 4);
            }
            folded = ((crc & 0xFFFF) + (crc >> 16)) & 0xFFFF;
            Need(top() == 0x70 && number() == folded, "checksums");
        }
        Need(top() == (code == 1 ? 0x71 : 0x70) && number() == folded, "second end words");
        at++;

        Bytes& file = files.emplace_back();
        for (size_t i = 0; i < nibbles.size(); i += 2)
            file.push_back(nibbles[i] | nibbles.at(i + 1) << 4);
        Need(announced == std::ceil(file.size() / 632.5), "block counts");
    }
    Need(at == words.size(), "the end");
    return files;
}

std::vector<uint32_t> TakeWords(DisplayRig& rig)
{
    std::vector<uint32_t> words;
    for (const DualPortStruct& record : rig.TakeRecords(BusCode::arincOutput)) {
        for (int i = 0; i < (record.Bytes()[0] & 0x80 ? 2 : 1); i++) {
            uint32_t word = WithLabelReversed(ReadWord(record.Bytes() + 2 + 4 * i));
            if ((record.Bytes()[0] & 0x7F) == 0) // else another task's
                words.push_back(word);
        }
    }
    return words;
}

void Fill(MemoryLogs& logs, const LogKind& log, int count)
{
    Bytes record(log.recordSize);
    for (uint32_t seed = 1; count-- > 0;) {
        std::ranges::generate(record, [&] { return uint8_t((seed = seed * 69069 + 1) >> 24); });
        logs.Append(log, record.data());
    }
}

// What was written after the download began is not in it.
void ExpectLogs(const Files& files, MemoryLogs& logs)
{
    ASSERT_EQ(files[0].size(), 1001u);
    EXPECT_STREQ(reinterpret_cast<const char*>(&files[0][709]), "D1000");
    EXPECT_EQ(NumberIn<OptionBlock>(files[0], 837), systemSetup.GetOptionBlock());
    EXPECT_EQ(files[2], logs.BytesOf(fdrLog));
    for (auto [file, log] : { std::pair { files[1], sysInfoLog }, { files[3], eventsLog } }) {
        Bytes stored = logs.BytesOf(log);
        EXPECT_FALSE(file.empty());
        EXPECT_TRUE(file.size() <= stored.size() && std::equal(file.begin(), file.end(), stored.begin()));
    }
}

void WaitForTheEnd(Technician& pfd)
{
    for (int waited = 0; waited < 40 && Shows(pfd, "Download Started."); waited++)
        pfd.Wait(950);
    EXPECT_TRUE(Shows(pfd, "Download Completed."));
    pfd.Wait(300);
}

}

TEST(Download, TheChecksumIsThatOfTheRecorders) { EXPECT_EQ(Crc32::Update(0, "123456789", 9), 0x89A1897Fu); }

TEST(Download, BothWaysGiveBackWhatAFlightWrote)
{
    MemoryLogs logs;
    Technician pfd({ { "Piper" }, { { Technician::modelWord, Model::archer } } });
    pfd.attitude.validity = 1 << 3;
    pfd.Open(LoggingTab);
    ASSERT_GT(logs.RecordsOf<FdrRecord>(fdrLog).size(), 30u);

    for (int time = 0; time < 2; time++) {
        TakeWords(pfd.rig);
        pfd.Press('B');
        pfd.Wait(300);
        WaitForTheEnd(pfd);
        ExpectLogs(DecodeArinc(TakeWords(pfd.rig)), logs);
    }

    pfd.Press('D');
    pfd.rig.serial[7].clear();
    pfd.Press('B');
    WaitForTheEnd(pfd);
    ExpectLogs(DecodeSerial(pfd.rig.serial[7]), logs);
}

TEST(Download, TheProgramsLogsAreEmptyAndARefusedBackCancelsNoLaterDownload)
{
    Technician pfd;
    pfd.Open(AvionicsTab);
    pfd.Press('D');
    pfd.Leave();
    pfd.Open(LoggingTab);
    for (int key : { 'B', 'C' }) {
        pfd.rig.serial[7].clear();
        pfd.Press(key);
        WaitForTheEnd(pfd);
        Files files = DecodeSerial(pfd.rig.serial[7]);
        EXPECT_EQ(files[0].size(), 1001u);
        EXPECT_EQ(files[1].size() + files[2].size() + files[3].size(), 0u);
    }
}

TEST(Download, ItSaysHowFarItIsAndEndsOnEitherCancelKey)
{
    MemoryLogs logs;
    Fill(logs, fdrLog, 1500);
    Technician pfd({ { "Piper" }, { { Technician::modelWord, Model::archer } } });
    pfd.Open(LoggingTab);
    auto bytesSent = [&] { return TakeWords(pfd.rig).size() + std::exchange(pfd.rig.serial[7], {}).size(); };
    for (const char* block : { arincDownloadBlock, serialDownloadBlock }) {
        for (int cancel : { 'A', '1' }) {
            pfd.Press('B');
            pfd.Wait(5000);
            auto progress = ReadBlock<ArincDownloadData>(block);
            EXPECT_EQ(progress.state, DownloadState::sendingFdr);
            EXPECT_NEAR(progress.percent, block == arincDownloadBlock ? 3 : 50, 3);
            EXPECT_NEAR(progress.secondsRemaining, block == arincDownloadBlock ? 140 : 5,
                block == arincDownloadBlock ? 40 : 1);
            pfd.Press(cancel);
            pfd.Wait(300);
            EXPECT_GT(bytesSent(), 0u);
            pfd.Wait(500);
            EXPECT_EQ(bytesSent(), 0u);
            EXPECT_TRUE(Shows(pfd, "Download Completed."));
        }
        pfd.Press('D');
    }
    pfd.Press('B');
    pfd.Wait(1000);
    pfd.Leave();
    EXPECT_TRUE(pfd.IsFlying());
}

TEST(Download, TwoHoursAreTheNewestRecordsAndALogEndsWhereItCantBeRead)
{
    MemoryLogs logs;
    Fill(logs, eventsLog, 130);
    Fill(logs, fdrLog, 4200); // more than 255 blocks
    Fill(logs, sysInfoLog, 2);
    ArincDownload download;
    auto run = [&] {
        std::vector<uint32_t> words;
        for (download.Start(DownloadFiles::lastTwoHours); download.GetState() != DownloadState::idle;) {
            if (download.GetState() == DownloadState::headerDone)
                download.SelectSysInfo();
            else if (download.GetState() == DownloadState::sysInfoDone)
                download.SelectFdr();
            else if (download.GetState() == DownloadState::fdrDone)
                download.SelectEvents();
            download.Tick();
            std::ranges::copy(download.TakeWords(), std::back_inserter(words));
        }
        return DecodeArinc(words);
    };
    Bytes events = logs.BytesOf(eventsLog), readable = logs.BytesOf(sysInfoLog);
    logs.Append(sysInfoLog, events.data(), false);
    Files files = run();
    EXPECT_EQ(files[1], readable);
    EXPECT_EQ(files[2], logs.BytesOf(fdrLog));
    EXPECT_EQ(files[3], Bytes(events.end() - 1600, events.end()));
}
