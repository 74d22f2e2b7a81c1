#include "kest/display/devices/busports.h"
#include "kest/display/devices/engine/enginedatatask.h"
#include "kest/display/devices/engine/engineserialtask.h"
#include "kest/display/devices/engine/fuellinktask.h"
#include "tests/kest/display/anymake.h"
#include "tests/kest/display/devices/devicerig.h"
#include "tests/kest/display/devices/enginelines.h"

#include <random>

static testing::AssertionResult Is(StatusValue9 field, double value)
{
    if (field.status == StatusValid && std::abs(field.value - value) < 0.02)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << +field.value << " with status " << int(field.status);
}

// Each call is one cycle's input.
template <typename Receiver> static void Give(Receiver& receiver, const auto& bytes)
{
    EngineByteFifo fifo;
    fifo.Write(reinterpret_cast<const uint8_t*>(bytes.data()), int(bytes.size()));
    receiver.TakeInput(fifo);
    receiver.Run();
}

static const Adc1Client noAirData;

struct DataUnit : EngineTextParser {
    DataUnit(const char* make, int32_t model)
        : EngineTextParser(noAirData)
    {
        AnyMake::Aircraft(make, model)();
    }

    // Whether it was taken as a line of data.
    bool Takes(const std::string& input)
    {
        uint32_t before = engine.sequence;
        Give(*this, input);
        return engine.sequence != before;
    }
    bool Line(const std::string& text) { return Takes(EngineLine(text)); }
};

constexpr char cruiseLine[] = "8,23.4,14.8,2500,52,-4.5,27.05,28,";

TEST(EngineLines, ValuesGoWhereTheHeaderSaysAndAreHeldAgainstTheirRanges)
{
    DataUnit unit("Cirrus", Model::sr22);
    const EngineData& engine = unit.engine;
    EXPECT_FALSE(unit.Line(cruiseLine)) << "no header yet";
    unit.Line(simulationHeader);
    EXPECT_TRUE(unit.Line(cruiseLine));
    EXPECT_TRUE(Is(engine.manifoldPressure, 23.4));
    EXPECT_TRUE(Is(engine.airTemp, -4.5));
    EXPECT_TRUE(Is(engine.busVoltage1, 27.05));
    EXPECT_EQ(engine.percentPower.status, StatusNoData) << "no air data";

    unit.Line(R"("VDC2","EGT","OILP","RPM","FF","MAP","AC",)");
    EXPECT_TRUE(unit.Line("26,1400,121,3500,9,36.1,99,"));
    EXPECT_TRUE(Is(engine.busVoltage2, 26) && Is(engine.rpm, 3500) && Is(engine.fuelFlow, 9));
    for (StatusValue9 field : { engine.oilPressure, engine.manifoldPressure, engine.airTemp })
        EXPECT_EQ(field.status, StatusFailed);

    unit.Line(R"("AC","MAP","FF","RPM","OILP",)");
    EXPECT_FALSE(unit.Line(cruiseLine)) << "this make needs its second bus";
}

TEST(EngineLines, OtherMakesInsistOnTheirAircraftsCode)
{
    DataUnit unit("Piper PA46", Model::mirage);
    unit.Line(simulationHeader);
    EXPECT_FALSE(unit.Line("16,30,20,2400,80,5,28,28,")) << "this model needs its tanks";
    unit.Line(R"("MAP","FF","RPM","OILP","AC","OAT","VDC1","FQL","FQR",)");
    EXPECT_TRUE(unit.Line("44,20,2400,140,16,5,28,41.5,-2,"));
    EXPECT_TRUE(Is(unit.engine.manifoldPressure, 44));
    EXPECT_TRUE(Is(unit.leftFuel.quantity, 41.5) && Is(unit.rightFuel.quantity, -2));

    EXPECT_TRUE(unit.Line("44,20,2400,140,8,5,28,41.5,30,"));
    EXPECT_EQ(unit.engine.rpm.status, StatusFailed);
    EXPECT_EQ(unit.leftFuel.quantity.status, StatusFailed);
    EXPECT_TRUE(Is(unit.rightFuel.quantity, -2));

    systemSetup.SetModel(Model::warrior);
    unit.Line("20,9,2400,70,11,5,28,20,20,");
    EXPECT_TRUE(Is(unit.engine.rpm, 2400));
    EXPECT_EQ(unit.engine.manifoldPressure.status, StatusFailed) << "it has no such gauge";
}

TEST(EngineLines, EveryWholeLineWithItsSumCounts)
{
    DataUnit unit("Cirrus", Model::sr22);
    const std::string good = EngineLine(cruiseLine);
    const struct {
        std::vector<std::string> cycles;
        bool lastIsTaken;
    } cases[] = {
        { { EngineLine(cruiseLine, "%04x") }, true },
        { { good.substr(0, 9), good.substr(9, good.size() - 10), "\n" }, true },
        { { "9" + good.substr(1) }, false },
        { { EngineLine(cruiseLine, "%X") }, false },
        { { "8,\r\n" }, false },
        { { "\r\n" }, false },
        { { "8," + good.substr(0, 9), good.substr(9) + good }, true },
        { { std::string(300, '1'), std::string(200, '1'), good }, true },
        { { std::string(512, ','), std::string(512, '"'), good }, true },
    };
    for (const auto& [cycles, lastIsTaken] : cases) {
        SCOPED_TRACE(cycles.front());
        unit.Line(simulationHeader);
        bool taken = false;
        for (const std::string& input : cycles)
            taken = unit.Takes(input);
        EXPECT_EQ(taken, lastIsTaken);
        EXPECT_TRUE(unit.Takes(good));
    }

    const uint32_t before = unit.engine.sequence;
    unit.Takes(good + good + good.substr(0, 5));
    unit.Takes(good.substr(5) + good);
    EXPECT_EQ(unit.engine.sequence, before + 4);

    unit.Line(simulationHeader);
    int lines = 0;
    while (lines < 100 && unit.Takes(good))
        lines++;
    EXPECT_EQ(lines, 81) << "of one header";
}

TEST(PercentPower, FollowsThrottleSpeedAirAndMixture)
{
    const struct {
        int32_t model;
        float fuelFlow, manifold, rpm, altitude, celsius, percent;
    } cases[] = {
        { Model::sr20, 12, 24, 2500, 4000, 7, 72.3 },
        { Model::sr20, 8, 22, 2400, 4000, 7, 58.62 }, // lean
        { Model::srv, 9.5, 25, 2550, 4000, 7, 75.75 }, // lean, where that fades out
        { Model::sr20, 1, 10, 600, 0, 15, 0 },
        { Model::sr22, 5, 12, 2000, 4000, 7, 21.57 },
        { Model::sr22, 6.5, 16, 2200, 4000, 7, 34.82 }, // the mixture fades in
        { Model::sr22, 12, 18, 2300, 4000, 7, 45.94 },
        { Model::sr22, 11, 20, 2400, 4000, 7, 54.46 },
        { Model::sr22, 17, 21.5, 2500, 4000, 7, 65.92 },
        { Model::sr22, 15, 23.4, 2500, 4000, 7, 72.52 },
        { Model::arrow, 27, 29, 2700, 0, 30, 101.06 },
        { Model::sr22, 0, 29, 2700, 0, 15, 0 },
    };
    for (const auto& c : cases) {
        systemSetup.SetModel(c.model);
        PercentPowerCalculator calculator;
        calculator.SetModelCoefficients();
        EXPECT_TRUE(Is(calculator.Compute(c.fuelFlow, c.manifold, c.rpm, c.altitude, c.celsius), c.percent));
    }
}

// A frame's body, and the sync pair that ends it.
static Bytes Fuel(uint8_t pounds, uint8_t flags = 0)
{
    return { 1, 2, flags, 0x19, 0, 0, pounds, 0xAA, 0x55 };
}

static Bytes operator+(Bytes first, const Bytes& second)
{
    std::ranges::copy(second, std::back_inserter(first));
    return first;
}

TEST(FuelFrames, AFrameCountsWhenTheNextBegins)
{
    FuelFrameReceiver probe;
    auto after = [&](const Bytes& input) {
        Give(probe, input);
        return probe.GetRecord().quantity;
    };
    EXPECT_TRUE(Is(after(Bytes { 0xAA, 0x55 } + Fuel(4)), 4));
    EXPECT_TRUE(Is(after({ 1, 2, 0, 0x19, 0, 1, 0, 0xAA }), 4));
    EXPECT_TRUE(Is(after({ 0x55 }), 256));
    EXPECT_TRUE(Is(after({ 1, 2, 0, 0x19, 0, 0, 9, 0xAA, 0xAA, 0x55 }), 256)) << "no sync";
    EXPECT_TRUE(Is(after({ 0xAA, 0x55 }), 9));
    EXPECT_TRUE(Is(after(Fuel(10) + Fuel(20) + Fuel(30)), 20)) << "two a cycle";
    EXPECT_TRUE(Is(after(Fuel(40)), 30));
    EXPECT_EQ(after(Fuel(50, 0x42)).status, StatusFailed);
}

struct EngineRig : DeviceRig {
    EngineRig(const char* make, int32_t model)
        : DeviceRig({ { Group50Hz, engineSerialTask }, { Group50Hz, engineDauInputTask },
                        { Group25Hz, engineDataTask }, { Group10Hz, fuelLinkTask }, { Group50Hz, chatter } },
            model, AnyMake::Aircraft(make, model))
    {
    }

    void Line(int channel, const std::string& text)
    {
        std::string line = EngineLine(text);
        SendSerial(channel, { line.begin(), line.end() });
        Settle();
    }

    // Serial bytes leave the display only behind a record.
    static inline struct Chatter : Task {
        bool Init() override { return ports.OpenTransmit(); }
        void Input() override { ports.Input(); }
        void Run() override { ports.Send(1000, DatabusMessage::Data, 0, {}); }
        void Output() override { ports.Output(); }
        BusPorts ports;
    } chatter;
};

TEST(EngineLink, BothEnginesReachTheirBlocksAndTheMonitorHearsOfIt)
{
    EngineRig rig("Piper", Model::seneca);
    Adc1Data air { .pressureAltitude = 4000, .totalTemp = 7 };
    air.pressureAltitudeStatus = air.totalTempStatus = air.densityAltitudeStatus = StatusValid;
    Ahrs1Data attitude { .heading = 270, .headingStatus = StatusValid };
    rig.Feed("PFD_ADC1_DATA", air);
    rig.Feed("PFD_AHRS1_DATA", attitude);
    for (int channel : { 7, 1 })
        rig.Line(channel, simulationHeader);
    rig.Line(7, "14,23.4,15,2500,52,7,28,28,");
    rig.Line(1, "14,20,11,2400,52,7,28,28,");
    EXPECT_TRUE(Is(ReadBlock<EngineData>("PFD_ENGINE_DATA").percentPower, 72.52));
    EXPECT_TRUE(Is(ReadBlock<EngineData>("PFD_ENGINE_RIGHT_DATA").percentPower, 54.46));

    auto lastWords = [&] {
        Words words;
        uint32_t word = 0;
        int marks = 0;
        const Bytes& sent = rig.serial[7];
        for (size_t at = 0; at < sent.size(); at++) {
            if (sent[at] != '$')
                word = word << 8 | sent[at += sent[at] == 0x1B];
            else if (++marks % 2 == 0)
                words.push_back(WithLabelReversed(word));
        }
        return Words(words.end() - 5, words.end());
    };
    air.densityAltitude = 0x1B24 / 8; // an escape in this word, a '$' in the next
    air.pressureAltitude = 0x24 * 32;
    rig.Settle();
    EXPECT_EQ(lastWords(),
        (Words { Bnr(0203, 0x24 * 32, 1, 12), Bnr(0211, 7, 0.25, 18), Word(0320, 3, At(9, 1) | At(28, 3)),
            Bnr(0337, 72.5, 0.0625, 17), Bnr(0161, 0x1B24 / 8, 1, 12) }));

    attitude.headingStatus = StatusFailed;
    rig.Settle();
    EXPECT_EQ(lastWords()[0], Word(0203, 1));
}

TEST(EngineLink, FuelFramesAreForwardedInTurnWithTheirSides)
{
    EngineRig rig("Piper PA46", Model::meridian);
    rig.feeds.push_back([&] { rig.SendSerial(1, Fuel(30, 0x8F)); });
    auto sentInASecond = [&] {
        rig.Settle();
        rig.serial[7].clear();
        rig.Advance(1000);
        return rig.serial[7];
    };
    const Bytes right { 0xAA, 0x55, 1, 2, 0x81, 0x19, 0, 0, 30 },
        left { 0xAA, 0x55, 1, 2, 0x02, 0x19, 0, 0, 90 };
    EXPECT_EQ(sentInASecond(), right + right + right + right + right);

    rig.feeds.push_back([&] { rig.SendSerial(7, Fuel(90)); });
    Bytes both = sentInASecond();
    EXPECT_EQ(both.size(), 90u);
    EXPECT_FALSE(std::ranges::search(both, left + right + left + right).empty());
    EXPECT_TRUE(Is(ReadBlock<FuelData>("PFD_FUEL_DATA_LEFT").quantity, 90));
}

TEST(BadInput, NoiseOnAnEnginesChannelIsGotOver)
{
    DataUnit unit("Cirrus", Model::sr22);
    FuelFrameReceiver probe;
    std::mt19937 random(7);
    auto noise = [&](std::string_view letters, size_t longest) {
        std::string text(random() % (longest + 1), 0);
        std::ranges::generate(
            text, [&] { return letters.empty() ? random() : letters[random() % letters.size()]; });
        return text;
    };
    for (int round = 0; round < 3000; round++) {
        for (const std::string& input : { noise("", 512), noise("\xAA\x55\r\n,\"1", 512) }) {
            Give(unit, input);
            Give(probe, input);
        }
        // With right sums, so that they are read.
        unit.Takes("\r\n");
        unit.Line(round % 2 ? simulationHeader : '"' + noise("\"\",ACRPM", 120) + ',');
        unit.Line(noise("0123456789999.-,,e\r", 120) + ',');
        for (StatusValue9 field : { unit.engine.rpm, unit.engine.fuelFlow, unit.engine.busVoltage2 })
            ASSERT_TRUE(field.status != StatusValid || (field.value >= 0 && field.value <= 3500));
    }
    unit.Line(simulationHeader);
    unit.Line(cruiseLine);
    EXPECT_TRUE(Is(unit.engine.rpm, 2500));
    for (int frames = 0; frames < 3; frames++)
        Give(probe, Fuel(77));
    EXPECT_TRUE(Is(probe.GetRecord().quantity, 77));
}
