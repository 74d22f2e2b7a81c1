#include <gtest/gtest.h>

#include "kest/display/common/telegramdecoder.h"
#include "tests/kest/display/rig.h"

#include <random>

struct Telegrams : testing::Test {
    void Feed(const Bytes& bytes, size_t piece = TelegramDecoder::inputSize)
    {
        for (size_t at = 0; at < bytes.size(); at += piece) {
            size_t count = std::min(piece, bytes.size() - at);
            std::copy_n(&bytes[at], count, decoder.GetInputArea());
            decoder.Decode(int(count));
        }
    }

    Ahrs1Data Attitude(const AhrsTelegram& sent)
    {
        Feed(MakeTelegram(TelegramAttitude, BytesOf(sent)));
        return decoder.GetAttitude();
    }

    Adc1Data AirData(const AdcTelegram& sent)
    {
        Feed(MakeTelegram(TelegramAirData, BytesOf(sent)));
        return decoder.GetAirData();
    }

    static Bytes Words(std::initializer_list<int> words, size_t size)
    {
        Bytes bytes;
        for (int word : words)
            bytes.insert(bytes.end(), { uint8_t(word), uint8_t(word >> 8) });
        bytes.resize(size);
        return bytes;
    }

    // The last bytes of a record, as digits.
    template <typename Record> static std::string Statuses(const Record& record, int count)
    {
        Bytes bytes = BytesOf(record);
        std::string digits;
        std::transform(
            bytes.end() - count, bytes.end(), std::back_inserter(digits), [](int s) { return '0' + s; });
        return digits;
    }

    TelegramDecoder decoder;
};

TEST_F(Telegrams, ChecksumsAreThoseOfTheSensorUnit)
{
    for (auto [text, sum] : { std::pair { "", 0xFFFF }, { "ab", 0x9D9E }, { "abc", 0x3A9E }, { "\1", 0xFEFF },
             { "\377\377\2", 0xFDFF } })
        EXPECT_EQ(TelegramPayloadChecksum(text, int(strlen(text))), sum);
    EXPECT_EQ(MakeTelegram(1, { 'a', 'b' }), (Bytes { '$', 5, 0, 1, 10, 0x91, 0x9E, 0x9D, 'a', 'b' }));
}

TEST_F(Telegrams, AttitudeComesInDegreesWithAStatusForEachValue)
{
    EXPECT_EQ(Statuses(decoder.GetAttitude(), 6), "111111");
    Ahrs1Data data = Attitude({ -1024, 512, -256, 128, 628, 0b1010'0001, 9 });
    EXPECT_NEAR(data.heading, 302.7042, 1e-3);
    EXPECT_NEAR(data.pitch, 28.648, 1e-3);
    EXPECT_NEAR(data.roll, -14.324, 1e-3);
    EXPECT_NEAR(data.turnRate, 7.162, 1e-3);
    EXPECT_NEAR(data.lateralAcceleration, 1, 1e-3);
    EXPECT_EQ(
        (Bytes { data.sequence, data.fastErect, data.validityBit5, data.validityBit6, data.validityBit7 }),
        (Bytes { 9, 1, 1, 0, 1 }));
    EXPECT_EQ(Attitude({ .validity = 0 }).heading, 360);

    const std::pair<AhrsTelegram, const char*> cases[] = {
        { { 3217, 1608, -3217, -1608, 1280, 0 }, "444444" },
        { { 3218, 1609, -3218, -1609, 1281, 0 }, "222224" },
        { { .validity = 2 }, "244444" },
        { { .validity = 4 }, "422224" },
        { { .validity = 8 }, "444424" },
        { { .validity = 16 }, "444244" },
    };
    for (const auto& [sent, statuses] : cases)
        EXPECT_EQ(Statuses(Attitude(sent), 6), statuses);
}

TEST_F(Telegrams, AirDataAreCorrectedByTheBaroSetting)
{
    double baro = 0;
    decoder.SetBaroSource([&] { return baro ? baro : throw Bel::Client::BadAltimeter(); });
    AdcTelegram sent { 100 * 64, 120 * 64, 37000, -500, -125, 0, 3 };
    EXPECT_EQ(Statuses(AirData(sent), 9), "422444441");
    for (auto [setting, correction] :
        { std::pair { 29.92126, 0.0 }, { 30.15, 211 }, { 28.39, -1447 }, { 31.19, 1154 } }) {
        baro = setting;
        EXPECT_NEAR(AirData(sent).baroCorrectedAltitude, 35000 + correction, 0.01);
    }
    Adc1Data data = decoder.GetAirData();
    EXPECT_EQ((std::vector { data.indicatedAirspeed + 0, data.trueAirspeed + 0, data.altitudeRate + 0,
                  data.totalTemp + 0 }),
        (std::vector<float> { 100, 120, -500, -12.5 }));
    EXPECT_EQ(BytesOf(TelegramDecoder::EncodeAirData(data)), BytesOf(sent));

    for (auto [bits, statuses] : { std::pair { 1, "224444441" }, { 2, "444444221" }, { 4, "444244441" },
             { 8, "444442441" }, { 16, "444424441" } }) {
        sent.validity = uint8_t(bits);
        EXPECT_EQ(Statuses(AirData(sent), 9), statuses);
    }
    EXPECT_EQ(Statuses(AirData({ 0, 19 * 64, 41500, 0, 1001, 0 }), 9), "424242441");
}

TEST_F(Telegrams, RatesCountdownAndEngineeringValuesAreConverted)
{
    Feed(MakeTelegram(TelegramRates, Words({ 1024, 0, 2144, 64, -2561, 0, 0x38, 0x0900 }, 16)));
    AhrsApData rates = decoder.GetRates();
    EXPECT_NEAR(rates.rates[0], 57.296, 1e-3);
    EXPECT_EQ(rates.accelerations[0] + rates.sequence, 1 + 9);
    EXPECT_EQ(Statuses(rates, 6), "442424");
    Feed(MakeTelegram(TelegramRates, Words({ 0, 0, 0, 0, 0, 0, 0x40 }, 16)));
    EXPECT_EQ(Statuses(decoder.GetRates(), 6), "222222");

    for (int twice = 0; twice < 2; twice++)
        Feed(MakeTelegram(TelegramCountdown, Words({ -1, 15, 31, 130 }, 10)));
    AdahrsSection section = decoder.GetCountdown();
    EXPECT_EQ(Statuses(section, 4), "2424");
    EXPECT_EQ(TelegramDecoder::PackSection(section), (PackedSection { 2, 255, 15, 31, 130 }));
    EXPECT_EQ(BytesOf(TelegramDecoder::UnpackSection(TelegramDecoder::PackSection(section).data())),
        BytesOf(section));

    Feed(MakeTelegram(TelegramAhrsEngineering,
        Words({ 8192, 64, 0, 0, 16384, 0, 0, 1000, 1000, 7, 0, -5, 0, 0, 0x0403 }, 30)));
    Ahrs1MiniEngineeringData ahrs = TelegramDecoder::ConvertId5(decoder.GetId5Record());
    EXPECT_NEAR(ahrs.verticalMisalignment, 57.296, 1e-3);
    EXPECT_NEAR(ahrs.gyroBias[2], 57.296, 1e-3);
    EXPECT_NEAR(ahrs.biasRateDrift[2], 0.8538, 1e-3);
    EXPECT_NEAR(ahrs.iruTemp, 53.14, 0.01);
    EXPECT_EQ((std::vector<int> { ahrs.spareFlops, ahrs.magField[0], ahrs.magSequence, int(ahrs.sequence) }),
        (std::vector { 35, -5, 3, 4 }));

    Feed(MakeTelegram(TelegramAdcEngineering,
        Words({ 0, 8, 0, 0, 0, 0, 64, 32, 0, 0, 0, 96, 0, 0, 0, 0, -4, 0, 5, 6 }, 39)));
    Adc1MiniEngineeringData adc = TelegramDecoder::ConvertId7(decoder.GetId7Record());
    EXPECT_EQ((std::vector<double> { 1.0 * adc.statusWord, adc.differentialPressure, adc.staticPressure,
                  adc.staticTemp, adc.boardTemp, 1.0 * adc.voltage8, 1.0 * adc.sequence }),
        (std::vector<double> { 1 << 19, 1, 2, 3, -4, 5, 6 }));

    Bytes payload = BytesOf(std::array { 1.0f, 0.0f, 0.0f, 2.5f });
    payload.resize(102);
    payload[107 - 8] = 8;
    Feed(MakeTelegram(TelegramEngineering, payload, 0));
    Telegram2Data engineering = decoder.GetEngineering();
    EXPECT_NEAR(engineering.angles[0] + engineering.values[0] + engineering.sequence, 57.296 + 2.5 + 8, 1e-3);
    EXPECT_EQ(Statuses(engineering, 30), std::string(30, '4'));
}

TEST_F(Telegrams, AnswersAreKeptAsTheyCameInPiecesOfAnySize)
{
    auto kept = [](const auto& record) { return Bytes(record.begin(), record.end()); };
    for (uint8_t piece : { 1, 7, 11, 200 }) {
        Bytes block(72, piece);
        block[3] = 1;
        const Bytes matrix = MakeTelegram(TelegramConfigBlock, block, displayUnit, 2),
                    ack = MakeTelegram(TelegramAck, Bytes(6, piece)),
                    ident = MakeTelegram(TelegramIdent, Bytes(114, piece), displayUnit, 3),
                    status = MakeTelegram(TelegramAduStatus, Bytes(5, piece)),
                    magCal = MakeTelegram(TelegramMagCalId, Bytes(4, piece));
        Bytes stream;
        for (const Bytes& telegram : { matrix, Bytes { '$', 'x' }, ack, ident, status, magCal,
                 MakeTelegram(TelegramConfigBlock, block),
                 MakeTelegram(TelegramConfigBlock, Bytes(72), displayUnit, 2),
                 MakeTelegram(TelegramAck, Bytes(6), 4) })
            stream.insert(stream.end(), telegram.begin(), telegram.end());
        Feed(stream, piece);
        EXPECT_EQ(kept(decoder.GetConfigBlockRecord()), matrix);
        EXPECT_EQ(kept(decoder.GetAckRecord()), ack);
        EXPECT_EQ(kept(decoder.GetIdentRecord()), ident);
        EXPECT_EQ(kept(decoder.GetAduStatusRecord()), status);
        EXPECT_EQ(kept(decoder.GetMagCalIdRecord()), magCal);
    }
}

TEST_F(Telegrams, DamagedOnesAreSkippedAndGoodOnesAfterThemFound)
{
    const Bytes good = MakeTelegram(TelegramAttitude, BytesOf(AhrsTelegram { .sequence = 77 }));
    for (size_t at = 0; at < good.size(); at++) {
        Bytes damaged = good;
        damaged[at]++;
        Feed(damaged);
    }
    EXPECT_EQ(decoder.GetAttitude().sequence, 0);

    std::mt19937 random(3);
    for (int round = 1; round <= 2000; round++) {
        Bytes noise(random() % 700);
        std::ranges::generate(
            noise, [&] { return random() % 2 ? "$\5\0\1\66\50\2"[random() % 7] : random(); });
        Feed(noise);
        Attitude({ .sequence = uint8_t(round) });
        Feed(Bytes(122)); // a false start before it may have been waiting for its rest
        ASSERT_EQ(decoder.GetAttitude().sequence, uint8_t(round));
    }
}
