// The test plays the display, with the shipped options and weather.
#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwmfd.h"
#include "kest/main/core/coptions.h"
#include "kest/models/weather/csxmradio.h"
#include "kest/models/weather/xmproducts.h"
#include "outside/weather/records.h"
#include "tests/kest/modules.h"
#include "tests/temporaryfolder.h"

#include <layertest.h>
#include <map>
#include <openfile.h>

using Bytes = std::vector<uint8_t>;

class Receiver : public ModuleTest {
protected:
    Receiver()
    {
        Layer::StopClock();
        EXPECT_EQ(OptionsDat.LoadPath(PROGRAM_FOLDER "/data/options.dat"), 0);
        application.dataFolder = PROGRAM_FOLDER "/data";
        malfunctions[0].identifier = "DEGRADED_XM_SIGNAL";
        malfunctions[1].identifier = "SEVERELY_DEGRADED_XM_SIGNAL";
        malfunctions[1].index = 1;
        malfunctions[0].index = 0;
        instructor.malfunctions = malfunctions;
        instructor.malfunctionCount = 3;
        SharedData = { .GAPP = &application, .GIOS = &instructor, .GSENV = &air, .GSHWMFD = &display };
        reader.onProduct = [&](Weather::Product product) {
            arrivals.try_emplace(product.id, frames / 10.0);
            products[product.id].push_back(std::move(product));
        };
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
    }
    ~Receiver() override { OptionsDat = optionsBefore; }

    // All that it sends meanwhile.
    Bytes Listen(double seconds)
    {
        Bytes sent;
        for (int i = 0; i < seconds * 10; i++, frames++) {
            Layer::Advance(100);
            Step(1);
            const XmRadioBlock& out = receiver.published;
            reader.Take({ reinterpret_cast<const char*>(out.data.data()), size_t(out.count) });
            sent.insert(sent.end(), out.data.begin(), out.data.begin() + out.count);
        }
        return sent;
    }

    Bytes Ask(const Bytes& command)
    {
        std::ranges::copy(command, display.weatherCommands.begin());
        display.weatherCommandsLength = int32_t(command.size());
        return Listen(0.1);
    }

    void Tune()
    {
        for (const Bytes& command : { Bytes { 0 }, { 16, 0, 0, 1 }, { 74, 16, 235 } })
            Ask(command);
    }

    const COptionFile optionsBefore = OptionsDat;
    AppInterface application;
    MalfunctionEntry malfunctions[3];
    IOSInterface instructor;
    EnvOutput air;
    MfdLinkBlock display;
    CSXMRADIO receiver { "CSXMRADIO@test" };

    Weather::RecordReader reader;
    std::map<int, std::vector<Weather::Product>> products;
    std::map<int, double> arrivals; // s
    int frames = 0;
};

TEST_F(Receiver, AnswersItsCommands)
{
    EXPECT_EQ(Ask({ 64 }), Bytes()) << "it is off";
    EXPECT_EQ(Listen(5.5), Bytes({ 129, 0, 0, 0 }));
    const Bytes identity = Ask({ 0 });
    EXPECT_EQ(std::string(identity.begin() + 18, identity.end()), "\7TORVANE");
    EXPECT_EQ(Listen(4.2).size(), 2 * 24u) << "a status every two seconds";

    EXPECT_EQ(Ask({ 16, 9, 7, 0 }), Bytes({ 144, 1, 11, 7, 7, 0 }));
    EXPECT_EQ(Ask({ 16 }), Bytes({ 144, 1, 11, 0, 0, 0 })) << "nothing is left of the command before";
    EXPECT_EQ(Listen(0.1).at(0), 192);
    EXPECT_EQ(Ask({ 17 }), Bytes({ 145, 0, 0, 0, 0 }));
    EXPECT_EQ(Ask({ 74, 1 }), Bytes({ 202 }));
    EXPECT_EQ(Ask({ 74, 16, 238 }), Bytes({ 202, 64, 1, 238, 238 }));
    EXPECT_EQ(Ask({ 74, 16, 235 }), Bytes({ 202, 64, 0, 235, 235 }));
    EXPECT_EQ(Ask({ 99 }), Bytes());
    for (int quality : { 3, 2, 1 }) {
        EXPECT_EQ(Ask({ 64 }).at(3), quality);
        malfunctions[quality != 3].state = malfunctionSet;
    }
    EXPECT_EQ(Ask({ 1, 1 }), Bytes());
    EXPECT_EQ(Ask({ 1, 0 }).at(0), 129);
    EXPECT_EQ(Ask({ 17 }), Bytes());
}

TEST_F(Receiver, OneCycleBringsEveryProductWithThePresentTime)
{
    const XmTime start = XmTime::Now();
    Tune();
    Listen(60);
    EXPECT_EQ(products.size(), 12u);
    EXPECT_GE(products[xmWinds].size(), 14u);
    EXPECT_LT(arrivals[xmRadar], 30);
    ASSERT_GE(products[xmMetar].size(), 3u) << "the next cycle has begun";
    char stamp[40];
    snprintf(stamp, sizeof stamp, " KLVK %02d%02d%02dZ ", start.day, start.hour, start.minute);
    for (int id : { xmMetar, xmTaf }) {
        EXPECT_EQ(products[id][0].lines.at(0).find(stamp), 2u);
        puts(products[id][0].lines[0].c_str());
    }
    EXPECT_EQ(products[xmRadar].at(0).time, start.seconds);

    const auto before = products;
    Listen(1800);
    for (const auto& [id, received] : products)
        EXPECT_GE(received.back().time, start.seconds + 1500) << id;
    EXPECT_NE(products[xmTaf].back().lines.at(0).substr(8, 6), before.at(xmTaf)[0].lines[0].substr(8, 6));
}

TEST_F(Receiver, TheMorningAfterItsMachineHasSleptTheWeatherIsNew)
{
    constexpr int night = 14 * 3600;
    Tune();
    Listen(60);
    const uint32_t evening = XmTime::Now().seconds;
    Layer::Advance(night * 1000);
    Listen(120);
    EXPECT_EQ(products.size(), 12u);
    for (const auto& [id, received] : products)
        EXPECT_GE(received.back().time, evening + night) << id;
}

TEST_F(Receiver, AStormBringsTheHeavierRadarAtOnce)
{
    auto echoes = [&] {
        return std::ranges::count_if(products[xmRadar].back().grid.cells, [](int cell) { return cell; });
    };
    Tune();
    Listen(35);
    const auto usual = echoes();
    receiver.texts.storms[2].push_back({ 38, -121, 5 });
    Listen(5);
    EXPECT_GT(echoes(), usual);
}

TEST_F(Receiver, ProductsGoInChunksAndTextsLineByLine)
{
    const TemporaryFolder folder;
    auto give = [&](const char* key, const std::string& content) {
        ReplaceWholeFile(folder + "/" + key, content);
        OptionsDat.Set("XMRADIO", key, (folder + "/" + key).c_str());
    };
    give("METARFILE",
        "\xEF\xBB\xBFSA X\n" + std::string(600, 'x') + "\nSA KOAK 000000Z and the rest of it\nno line feed");
    give("METARFILE2", std::string(1, '\n'));
    give("TAFFILE", "");
    OptionsDat.Set("XMRADIO", "TAFFILE2", "missing");
    give("SIGMETFILE", std::string(70'000, 'x'));
    give("AIRMETFILE", std::string(1003, '\0')); // fails its checks
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    std::vector<size_t> chunks;
    reader.onRecord = [&](Weather::RecordType type, std::string_view payload) {
        if (type == Weather::packet)
            chunks.push_back(payload.size() - 10);
    };
    Tune();
    Listen(12);
    chunks.resize(7);
    EXPECT_EQ(chunks, std::vector<size_t>({ 26, 501, 53, 4, 501, 501, 1 }));
    const std::vector<std::string>& lines = products[xmMetar].at(0).lines;
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[0], "SA X");
    EXPECT_EQ(lines[1], std::string(511, 'x'));
    EXPECT_NE(lines[2].substr(8, 2), "00");
}

TEST_F(Receiver, AnyCommandOfAnyLengthDoesNoHarm)
{
    std::minstd_rand random;
    for (int length : { -5, 0, 1, 2, 3, 1024, 1025, INT32_MAX }) {
        for (uint8_t code : { 0, 1, 0, 16, 17, 64, 74 }) {
            std::ranges::generate(display.weatherCommands, random);
            display.weatherCommands[0] = code;
            display.weatherCommandsLength = length;
            EXPECT_LT(Listen(0.1).size(), 40u);
        }
    }
    EXPECT_EQ(Ask({ 0 }).back(), 'E');
}

TEST(WeatherFiles, AreRefreshedOnlyWhileTheyAreWhole)
{
    EXPECT_EQ(Crc16("123456789"), 0xD64E);
    EXPECT_EQ(Crc32("123456789"), 0xCBF43926);
    struct {
        const char* name;
        XmRefreshResult (*refresh)(std::string&);
        size_t timeAt, crcBytes;
    } families[] = {
        { "tfr", RefreshGeneric, 10, 2 },
        { "radar-storms", [](std::string& file) { return RefreshGridded(file, xmRadar); }, 15, 2 },
        { "stormtracking", RefreshStormTracking, 6, 2 },
        { "coverage", RefreshCoverage, 2, 6 },
        { "winds7", [](std::string& file) { return RefreshLevels(file, xmWinds); }, 10, 2 },
    };
    for (const auto& [name, refresh, timeAt, crcBytes] : families) {
        SCOPED_TRACE(name);
        const std::string whole = *ReadWholeFile(PROGRAM_FOLDER "/data/weather/" + std::string(name) + ".wx");
        std::string file = whole;
        EXPECT_EQ(refresh(file), xmRefreshed);
        EXPECT_NE(Weather::ReadProduct(file).value().time, 0u);

        file = whole.substr(0, whole.size() - crcBytes);
        EXPECT_EQ(refresh(file), xmRefreshed);
        EXPECT_TRUE(whole.substr(timeAt + 4).starts_with(file.substr(timeAt + 4)))
            << "without a CRC only the time changes";

        for (size_t at = 0; at < std::min<size_t>(whole.size(), 80); at++) {
            for (std::string damaged :
                { whole.substr(0, at), whole.substr(0, at) + '\xFF' + whole.substr(at + 1) }) {
                file = damaged;
                EXPECT_TRUE(refresh(file) == xmRefreshed || file == damaged) << at;
                EXPECT_TRUE(!Weather::ReadProduct(file) || damaged == whole) << at;
            }
        }
    }
}

// The highest storms, and a fine day's warnings, which have an age too.
TEST(Products, HighTopsAndNoWarningsArrive)
{
    Weather::Product cells { .id = Weather::stormTracking };
    for (int top : { 0, 38000, 51200, 55000, 99000 })
        cells.samples.push_back({ { 38, -121 }, top, 60, 18 });
    const Weather::Product read = Weather::ReadProduct(WriteProduct(cells)).value();
    for (size_t i = 0; i < cells.samples.size(); i++)
        EXPECT_EQ(read.samples[i].altitude, cells.samples[i].altitude);

    std::string fine = Weather::WriteProduct({ .id = Weather::sigmet });
    EXPECT_EQ(RefreshGeneric(fine), xmRefreshed);
    EXPECT_TRUE(Weather::ReadProduct(fine).value().areas.empty());
}
