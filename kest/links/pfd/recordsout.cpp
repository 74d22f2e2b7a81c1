// What the link puts on the display's data bus: the receivers' words, the autopilot's signals, the bezel's
// keys. Each record travels in a frame of its own.
#include "kest/components/nav/angles.h"
#include "kest/display/common/bezelcodes.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/links/pfd/cshwpfd.h"

#include <utility>

static constexpr uint16_t InputCode(int input) { return BusCode::arincInput + 8 * input; }
constexpr uint16_t gpsCodes[] = { InputCode(0), InputCode(2) }, vhfCodes[] = { InputCode(1), InputCode(3) };

using RecordBytes = std::array<uint8_t, DualPortStruct::dataSize>;

static DualPortStruct DataRecord(uint8_t bus, uint16_t code, const RecordBytes& bytes)
{
    DualPortStruct record { .type = DualPortStruct::Data, .bus = bus };
    record.SetCode(code);
    std::ranges::copy(bytes, record.Bytes());
    return record;
}

static void QueueRecord(PfdHost& host, uint16_t code, const RecordBytes& bytes)
{
    constexpr uint8_t inputBus = 4;
    const DualPortStruct record = DataRecord(inputBus, code, bytes);
    host.SendListFrame(LinkFrame::simulationList, 1, &record, sizeof record, false);
}

// The H90's receivers encode three words differently, and its display expects that.
static uint32_t AsTheH90Sends(uint32_t word)
{
    constexpr uint32_t status = WordField(30, 31, 3), data = WordField(9, 29, ~0u), parity = WordBit(32);
    switch (LinkWords::ReverseLabel(uint8_t(word))) {
    case 0075: // the leg that is flown
        word &= ~status;
        break;
    case 0113: // a waypoint's checksum: the sum itself, not its negative
        word = (word & ~data) | WordField(9, 29, -FieldOfWord(word, 9, 29));
        break;
    case 0222: // the radial, and not the bearing
        word ^= WordBit(29);
        break;
    }
    return LinkWords::SetOddParity(word & ~parity);
}

void CSHWPFD::SendWords(uint16_t code, const WordBatch& batch)
{
    constexpr uint8_t secondFollows = 0x80;
    const auto words = batch.Words();
    const bool isH90 = systemSetup.IsH90();
    for (size_t first = 0; first < words.size(); first += 2) {
        const size_t count = std::min<size_t>(words.size() - first, 2);
        RecordBytes bytes { count == 2 ? secondFollows : uint8_t(0) };
        for (size_t i = 0; i < count; i++) {
            const uint32_t word = isH90 ? AsTheH90Sends(words[first + i]) : words[first + i];
            WriteBigEndian16(&bytes[2 + 4 * i], word >> 16);
            WriteBigEndian16(&bytes[4 + 4 * i], word);
        }
        QueueRecord(host, code, bytes);
    }
}

void CSHWPFD::SendGpsWords(int receiver, int sdi)
{
    const GpsFeed& feed = inputs.gps[receiver];
    WordBatch words;
    words.AddBnr(0275, sdi, { 0, feed.statusWord.status }, bnrCount, DataBits(feed.statusWord));
    feed.AddWords(sdi, words);
    walkers[receiver].Step(feed.flightPlan, words);
    SendWords(gpsCodes[receiver], words);
}

void CSHWPFD::SendVhfNavWords(int receiver, int sdi)
{
    constexpr BnrScale modulation { 0.0001, 12 };
    const VhfNavFeed& feed = inputs.vhf[receiver];
    WordBatch words;
    auto addFrequency = [&](uint8_t label, const StatusDouble& frequency, uint32_t extraBits) {
        if (frequency.status != statusNoData)
            words.Add(EncodeBcd(label, frequency.status, sdi, frequency.value - 100, 1000) | extraBits);
    };
    addFrequency(0034, feed.navFrequency, WordBit(14, feed.localizerTuned));
    addFrequency(0035, feed.dmeFrequency, 0);
    words.AddBnr(0173, sdi, feed.localizerDeviation, modulation, WordBit(11, feed.localizerFlag));
    words.AddBnr(0174, sdi, feed.glideslopeDeviation, modulation, WordBit(11, feed.glideslopeFlag));
    words.AddBnr(0222, sdi, feed.omnibearing, bnrAngle);
    SendWords(vhfCodes[receiver], words);
}

struct ConverterScale {
    double limit, voltsPerUnit;
};

// A converter's ten bits at the top of sixteen: 2 V for no command, 4.096 V at the end of its range.
static uint16_t ConverterCode(bool isValid, double command, ConverterScale scale)
{
    if (!isValid)
        return 0xFFFF;
    const double volts = Limited(-command, scale.limit) * scale.voltsPerUnit + 2;
    return uint16_t(ToInt32(std::clamp(volts * 1023 / 4.096 * 64, 0.0, 65534.0)));
}

void CSHWPFD::SendFlightDirectorCommands()
{
    const auto& director = inputs.director;
    constexpr ConverterScale pitchScale { .limit = 4.82, .voltsPerUnit = 0.425 };
    constexpr ConverterScale rollScale { .limit = 17.8, .voltsPerUnit = 0.115 };
    const uint16_t pitch = ConverterCode(director.verticalValid, director.verticalCommand, pitchScale);
    const uint16_t roll = ConverterCode(director.rollValid, director.rollCommand, rollScale);
    // Unlike every other number on the bus, these have their low byte first.
    QueueRecord(host, BusCode::analogInput,
        { 0, 0, uint8_t(pitch), uint8_t(pitch >> 8), uint8_t(roll), uint8_t(roll >> 8) });
}

void CSHWPFD::SendAutopilotDiscretes()
{
    RecordBytes bytes {};
    bytes[3] = inputs.autopilot.showsDirector << 3;
    bytes[6] = inputs.autopilot.modes >> 16 & 1;
    WriteBigEndian16(&bytes[7], inputs.autopilot.modes);
    QueueRecord(host, BusCode::discreteInput, bytes);
}

// At once, past the worker's queue. Bright and Dim mean nothing to this display.
void CSHWPFD::SendBezelKeys()
{
    constexpr uint8_t bezelBus = 0;

    auto send = [&](uint16_t code, uint8_t id, uint8_t value) {
        const DualPortStruct record = DataRecord(bezelBus, code, { id, value });
        host.SendListFrame(LinkFrame::bezelList, 1, &record, sizeof record, true);
    };
    auto sendKey = [&](uint8_t id, bool isPressed, bool& last) {
        if (std::exchange(last, isPressed) != isPressed)
            send(BusCode::bezelKey, id, isPressed);
    };
    auto sendKnob = [&](uint8_t id, int32_t count, int32_t& last) {
        if (const int64_t steps = int64_t(count) - std::exchange(last, count))
            send(BusCode::bezelKnob, id, uint8_t(steps));
    };
    for (size_t i = 0; i < channel.keys.size(); i++)
        sendKey(BezelCode::lineKeys[i], channel.keys[i], lastSent.keys[i]);
    sendKnob(BezelCode::leftTurn, channel.leftKnob, lastSent.leftKnob);
    sendKey(BezelCode::leftPush, channel.leftKnobPushed, lastSent.leftKnobPushed);
    sendKnob(BezelCode::rightTurn, channel.rightKnob, lastSent.rightKnob);
    sendKey(BezelCode::rightPush, channel.rightKnobPushed, lastSent.rightKnobPushed);
}
