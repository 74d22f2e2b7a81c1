// From the sensor unit's counts to the units of the blocks, with a status for each value.
#include "kest/display/common/maths.h"
#include "kest/display/common/telegramdecoder.h"
#include "kest/generic/include/toint32.h"

using namespace TelegramCounts;

constexpr double halfTurn = 3217 / perRadian, quarterTurn = 1608 / perRadian; // in whole counts
constexpr double standardGravity = 9.80665;
constexpr double highestAltitude = 40000;

static NavStatus Status(bool flagged, double value, double low, double high)
{
    return flagged ? StatusFailed : RangeStatus(value, low, high);
}

static NavStatus Status(bool flagged, double value, double limit)
{
    return Status(flagged, value, -limit, limit);
}

Ahrs1Data TelegramDecoder::ConvertAttitude(const AhrsTelegram& telegram)
{
    auto bit = [&](int number) { return bool(telegram.validity >> number & 1); };
    double heading = telegram.heading / perRadian, pitch = telegram.pitch / perRadian;
    double roll = telegram.roll / perRadian, turnRate = telegram.turnRate / perRadian;
    double acceleration = telegram.lateralAcceleration / perMetreASecondSquared;
    double degrees = Wrap360(RadToDeg(heading));
    return {
        .sequence = telegram.sequence,
        .heading = float(degrees == 0 ? 360 : degrees),
        .pitch = float(RadToDeg(pitch)),
        .roll = float(RadToDeg(roll)),
        .lateralAcceleration = float(acceleration / standardGravity),
        .turnRate = float(RadToDeg(turnRate)),
        .fastErect = bit(0),
        .validityBit5 = bit(5),
        .validityBit6 = bit(6),
        .validityBit7 = bit(7),
        .validity = telegram.validity,
        .headingStatus = Status(bit(1), heading, halfTurn),
        .pitchStatus = Status(bit(2), pitch, quarterTurn),
        .rollStatus = Status(bit(2), roll, halfTurn),
        .lateralAccelerationStatus = Status(bit(4) || bit(2), acceleration, 20),
        .turnRateStatus = Status(bit(3) || bit(2), turnRate, quarterTurn),
        .fastErectStatus = StatusValid,
    };
}

// Interpolated linearly in the table, and extrapolated beyond its ends.
double BaroCorrection(double inchesOfMercury)
{
    static constexpr struct {
        double inches, feet;
    } points[] = { { 22.0, -8266 }, { 23.27, -6794 }, { 23.92, -6065 }, { 24.98, -4907 }, { 25.98, -3850 },
        { 26.99, -2825 }, { 27.55, -2265 }, { 28.2, -1630 }, { 28.58, -1264 }, { 28.94, -920 },
        { 29.91, -10 }, { 29.92126, 0 }, { 30.15, 211 }, { 30.77, 776 }, { 30.98, 965 } };
    size_t end = 1;
    while (end + 1 < std::size(points) && points[end].inches < inchesOfMercury)
        end++;
    const auto &from = points[end - 1], &to = points[end];
    return from.feet + (inchesOfMercury - from.inches) * (to.feet - from.feet) / (to.inches - from.inches);
}

static float AskBaroSetting(const std::function<double()>& source)
{
    try {
        return source ? float(source()) : 0;
    } catch (const Bel::Client::Exception&) {
        return 0;
    }
}

Adc1Data TelegramDecoder::ConvertAirData(const AdcTelegram& telegram) const
{
    auto bit = [&](int number) { return bool(telegram.validity >> number & 1); };
    Adc1Data data {
        .sequence = telegram.sequence,
        .pressureAltitude = float(telegram.pressureAltitude + lowestAltitude),
        .baroSetting = AskBaroSetting(baroSource),
        .totalTemp = float(telegram.totalTemp / perDegreeCelsius),
        .altitudeRate = float(telegram.altitudeRate),
        .trueAirspeed = float(telegram.trueAirspeed / perKnot),
        .indicatedAirspeed = float(telegram.indicatedAirspeed / perKnot),
        .validity = telegram.validity,
    };
    data.pressureAltitudeStatus = Status(bit(0), data.pressureAltitude, lowestAltitude, highestAltitude);
    data.baroSettingStatus = RangeStatus(data.baroSetting, 27.5, 31.5);
    data.totalTempStatus = Status(bit(2), data.totalTemp, 100);
    data.altitudeRateStatus = bit(4) ? StatusFailed : StatusValid;
    data.trueAirspeedStatus = Status(bit(3), data.trueAirspeed, 20, 300);
    data.indicatedAirspeedStatus = Status(bit(1), data.indicatedAirspeed, 0, 600);
    data.airspeedTrendStatus = data.indicatedAirspeedStatus; // the trend is 0: the telegram has none

    bool correctable = data.pressureAltitudeStatus == StatusValid && data.baroSettingStatus == StatusValid;
    if (correctable)
        data.baroCorrectedAltitude = float(data.pressureAltitude + BaroCorrection(data.baroSetting));
    data.baroCorrectedAltitudeStatus
        = Status(!correctable, data.baroCorrectedAltitude, lowestAltitude, highestAltitude);
    return data;
}

AdcTelegram TelegramDecoder::EncodeAirData(const Adc1Data& data)
{
    return {
        .indicatedAirspeed = uint16_t(ToInt32(data.indicatedAirspeed * perKnot)),
        .trueAirspeed = uint16_t(ToInt32(data.trueAirspeed * perKnot)),
        .pressureAltitude = uint16_t(ToInt32(data.pressureAltitude - lowestAltitude)),
        .altitudeRate = int16_t(ToInt32(data.altitudeRate)),
        .totalTemp = int16_t(ToInt32(data.totalTemp * perDegreeCelsius)),
        .validity = data.validity,
        .sequence = data.sequence,
    };
}

AhrsApData TelegramDecoder::ConvertRates(const RawTelegram<24>& record)
{
    constexpr double fastestRate = 2.0933333333333333; // radians a second
    bool flagged = record[20] & 0xC7;
    AhrsApData data { .sequence = record[23], .flags = { record[20], record[21], record[22] } };
    for (int axis = 0; axis < 3; axis++) {
        double rate = record.At<int16_t>(8 + 2 * axis) / perRadian;
        double acceleration = record.At<int16_t>(14 + 2 * axis) / perMetreASecondSquared;
        data.rates[axis] = RadToDeg(rate);
        data.accelerations[axis] = acceleration;
        data.rateStatus[axis] = Status(flagged, rate, fastestRate);
        data.accelerationStatus[axis] = Status(flagged, acceleration, 40);
    }
    return data;
}

static AdahrsSection Section(
    uint8_t sequence, int state, double firstTime, double secondTime, double countdown)
{
    return {
        .sequence = sequence,
        .state = state,
        .firstTime = firstTime,
        .secondTime = secondTime,
        .countdown = countdown,
        .stateStatus = RangeStatus(state, 1, 5),
        .firstTimeStatus = RangeStatus(firstTime, 0, 15),
        .secondTimeStatus = RangeStatus(secondTime, 0, 30),
        .countdownStatus = RangeStatus(countdown, 0, 130),
    };
}

AdahrsSection TelegramDecoder::ConvertCountdown(const RawTelegram<18>& record, uint8_t sequence)
{
    return Section(sequence, record.At<int16_t>(8), record.At<uint16_t>(10), record.At<uint16_t>(12),
        record.At<uint16_t>(14));
}

PackedSection TelegramDecoder::PackSection(const AdahrsSection& section)
{
    return { section.sequence, uint8_t(section.state), uint8_t(ToInt32(section.firstTime)),
        uint8_t(ToInt32(section.secondTime)), uint8_t(ToInt32(section.countdown)) };
}

AdahrsSection TelegramDecoder::UnpackSection(const uint8_t* bytes)
{
    return Section(bytes[0], int8_t(bytes[1]), bytes[2], bytes[3], bytes[4]);
}

Telegram2Data TelegramDecoder::ConvertEngineering(const RawTelegram<110>& record)
{
    Telegram2Data data;
    data.sequence = data.timeStamp = record[107];
    for (int i = 0; i < 3; i++)
        data.angles[i] = float(RadToDeg(record.At<float>(8 + 4 * i)));
    std::memcpy(data.values, &record[20], sizeof data.values);
    std::memcpy(data.words, &record[96], sizeof data.words);
    std::memcpy(data.bytes, &record[100], sizeof data.bytes);
    data.flags = record[106];
    data.lastWord = record.At<uint16_t>(108);
    std::ranges::fill(data.statuses, StatusValid);
    return data;
}

Ahrs1MiniEngineeringData TelegramDecoder::ConvertId5(const RawTelegram<38>& record)
{
    auto word = [&](int offset) { return record.At<int16_t>(offset); };
    double x = word(24);
    Ahrs1MiniEngineeringData data {
        .sequence = record[37],
        .verticalMisalignment = float(RadToDeg(word(8)) / 8192),
        .derivedVerticalRate = float(word(10) / perMetreASecondSquared),
        .iruTempCounts = word(24),
        .iruTemp = float(103.43 - 0.068517 * x + 0.000021479 * x * x - 3.2503e-9 * x * x * x),
        .spareFlops = uint16_t(word(26) * 5),
        .outOfSequenceMessages = uint16_t(word(28)),
        .magSequence = record[36],
        .sequenceIncrement = record[37],
    };
    for (int axis = 0; axis < 3; axis++) {
        data.gyroBias[axis] = float(RadToDeg(word(12 + 2 * axis)) / 16384);
        data.biasRateDrift[axis] = float(RadToDeg(word(18 + 2 * axis)) * 1000 / 67108864);
        data.magField[axis] = word(30 + 2 * axis);
    }
    return data;
}

Adc1MiniEngineeringData TelegramDecoder::ConvertId7(const RawTelegram<47>& record)
{
    auto word = [&](int offset) { return record.At<int16_t>(offset); };
    return {
        .sequence = record[46],
        .statusWord = record.At<int32_t>(8),
        .rawDifferentialPressure = record.At<int32_t>(12),
        .rawStaticPressure = record.At<int32_t>(16),
        .differentialPressure = word(20) / 64.0f,
        .staticPressure = word(22) / 16.0f,
        .rawDifferentialTemp = word(24),
        .rawStaticTemp = word(26),
        .differentialTemp = word(28) / 32.0f,
        .staticTemp = word(30) / 32.0f,
        .differentialHeater = word(32),
        .staticHeater = word(34),
        .rawBoardTemp = word(36),
        .rawChipTemp = word(38),
        .boardTemp = float(word(40)),
        .voltage5 = word(42),
        .voltage8 = word(44),
        .telegramSequence = record[46],
    };
}
