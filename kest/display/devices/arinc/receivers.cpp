#include "kest/display/devices/arinc/receivers.h"

#include "kest/display/setup/systemsetup.h"

constexpr double angleStep = 180.0 / 4096;

static uint8_t LabelOf(uint32_t word) { return ArincWordField::ReverseLabel(uint8_t(word)); }

void ArincReceiver::Offer(uint32_t word)
{
    for (const auto& field : fields) {
        if (field->Matches(uint8_t(word), WordBits(word, 9, 10)))
            field->Decode(word);
    }
}

void DmeReceiver::DefineFields()
{
    fields.Bcd(0035, { 19, 29 }, 0.1, record.frequency);
    fields.Bnr(0202, { 13, 29 }, 1.0 / 128, record.distance);
    fields.UnsignedBnr(0035, { 18, 18 }, record.halfStep);
    fields.UnsignedBnr(0035, { 16, 17 }, record.bits16To17);
    fields.UnsignedBnr(0035, { 14, 15 }, record.bits14To15);
    fields.UnsignedBnr(0035, { 11, 13 }, record.mode);
}

// The unit scans several stations; each frequency word says for whom the words after it are.
void DmeReceiver::Decode(uint32_t word)
{
    constexpr uint32_t directed = 1, held = 4;
    if (LabelOf(word) == 0035)
        mode = WordBits(word, 11, 13);
    if (mode == directed || mode == held)
        Offer(word);
}

void AdfReceiver::DefineFields()
{
    fields.sdi = 1;
    fields.Bcd(0032, { 15, 29 }, 1, record.frequency);
    fields.Bnr(0162, { 17, 29 }, angleStep, record.bearing);
    fields.UnsignedBnr(0032, { 14, 14 }, record.halfStep);
    fields.UnsignedBnr(0032, { 12, 12 }, record.bit12);
    fields.UnsignedBnr(0032, { 11, 11 }, record.bit11);
}

void AdfReceiver::Decode(uint32_t word)
{
    Offer(word);
    if (record.bearing.status == StatusValid && record.bearing.value <= 0)
        record.bearing.value += 360;
}

void KfcReceiver::DefineFields()
{
    fields.Bnr(0140, { 17, 29 }, angleStep, record.rollCommand);
    fields.Bnr(0141, { 17, 29 }, angleStep, record.pitchCommand);
    fields.UnsignedBnr(0271, { 11, 29 }, record.pitchDiscretes);
    fields.UnsignedBnr(0276, { 11, 29 }, record.rollDiscretes);
    fields.UnsignedBnr(0277, { 11, 29 }, record.thirdDiscretes);
    fields.Discrete(0377, equipmentWord);
}

void TacanReceiver::DefineFields()
{
    fields.Bcd(0012, { 15, 29 }, 1, record.label012);
    fields.Bcd(0141, { 17, 24 }, 1, record.channel);
    fields.Bnr(0202, { 13, 29 }, 1.0 / 128, record.distance);
    fields.Bcd(0002, { 15, 29 }, 0.1, record.timeToStation);
    fields.Bnr(0222, { 18, 29 }, 2 * angleStep, record.bearing);
    fields.UnsignedBnr(0141, { 25, 26 }, record.channelMode);
    fields.UnsignedBnr(0141, { 27, 28 }, record.mode);
    fields.UnsignedBnr(0141, { 11, 12 }, record.bits11To12);
}

static uint8_t TacanCharacter(uint32_t code)
{
    switch (code) {
    case 0:
        return 0;
    case 16:
        return '\b';
    case '\'':
        return '`';
    case '`':
        return '\'';
    case '~':
        return '-';
    }
    return code < ' ' || code == 127 ? ' ' : uint8_t(code);
}

static StatusValue3 TacanCharacters(uint32_t word)
{
    return { { TacanCharacter(WordBits(word, 11, 17)), TacanCharacter(WordBits(word, 19, 25)) },
        StatusValid };
}

// As with a DME, label 035 begins the words of a station; its values count from its channel word on.
void TacanReceiver::Decode(uint32_t word)
{
    constexpr uint32_t ours = 2;
    uint8_t label = LabelOf(word);
    if (label == 0035) {
        mode = WordBits(word, 11, 12);
        afterChannelWord = false;
        return;
    }
    if (mode != ours)
        return;

    afterChannelWord |= label == 0141;
    if (label == 0246)
        record.ident12 = TacanCharacters(word);
    else if (label == 0247)
        record.ident34 = TacanCharacters(word);
    else if (afterChannelWord)
        Offer(word);
}

void RadarAltimeterReceiver::DefineFields() { fields.Bnr(0164, { 13, 29 }, 0.125, record.height); }

static bool HasTurbineUnit() { return systemSetup.GetEngineDau() == EngineDau::turbine; }

void EngineReceiver::DefineFields()
{
    fields.Bnr(0317, { 17, 29 }, 1, record.oilPressure);
    fields.Bnr(0347, { 14, 29 }, 1, record.fuelFlow);
    fields.Bnr(0213, { 18, 29 }, 0.25, record.airTemp);
    fields.Bnr(0336, { 17, 29 }, 0.0625, record.torque);
    fields.Bnr(0344, { 15, 29 }, 0.015625, record.gasGeneratorSpeed);
    fields.Bnr(0346, { 15, 29 }, 0.015625, record.propellerSpeed);
    fields.Bnr(0345, { 17, 29 }, 0.5, record.turbineTemp);
    fields.UnsignedBcd(0270, { 11, 29 }, record.discreteA);
    fields.UnsignedBcd(0271, { 11, 29 }, record.discreteB);
}

bool EngineReceiver::Setup() { return !HasTurbineUnit() || BlockReceiver::Setup(); }

void EngineReceiver::HandleWord(uint32_t word)
{
    if (HasTurbineUnit())
        BlockReceiver::HandleWord(word);
}

void EngineReceiver::Publish()
{
    if (HasTurbineUnit())
        BlockReceiver::Publish();
}

void ArincReceiverSet::HandleWord(uint32_t word, int32_t device)
{
    if (device >= InputDevice::kfc && device <= InputDevice::engine)
        receivers[device - InputDevice::kfc]->HandleWord(word);
}

bool ArincReceiverSet::SetupAll()
{
    bool all = true;
    for (ArincReceiver* receiver : receivers)
        all &= receiver->Setup();
    return all;
}

void ArincReceiverSet::PublishAll()
{
    for (ArincReceiver* receiver : receivers)
        receiver->Publish();
}
