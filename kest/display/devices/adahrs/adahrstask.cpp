#include "kest/display/devices/adahrs/adahrstask.h"

#include "kest/display/devices/adahrs/airdata.h"
#include "kest/display/devices/adahrs/sensorcommander.h"
#include "kest/display/host/serialtasks.h"
#include "kest/display/setup/systemsetup.h"

#include <utility>

AdahrsTask adahrsTask;

// The codes of the messages between the two displays.
constexpr uint16_t attitudeHalf = 4008, airDataHalf = 4009, countdownMessage = 4013;
constexpr int crossSideChannel = DatabusDriver::GetSideStatus(2);
constexpr int halfSize = 6;

constexpr int versionOffset = sizeof(TelegramHeader);

// Always true, for a display without sensors is better than none.
bool AdahrsTask::Init()
{
    decoder.SetBaroSource([this] { return altimeter.GetBaroSetting(); });
    systemSetup.contacts.lastVersionAnswer = [] {
        auto reply = TelegramDecoder::Instance().GetIdentRecord();
        return UnitContacts::VersionAnswer { reply[2], reply.back(), reply.At<uint16_t>(versionOffset) };
    };
    if (OpenBlocks())
        OpenPorts();
    return true;
}

// By the make, unlike SystemSetup::HasEngineAirTemp: a Piper PA46 counts also before its model is chosen.
void AdahrsTask::Restart()
{
    usesEngineAirTemp = systemSetup.GetMake() == Make::piperPa46 || systemSetup.GetModel() == Model::seneca;
}

uint16_t AdahrsTask::GetVersionWord() const { return decoder.GetIdentRecord().At<uint16_t>(versionOffset); }

bool AdahrsTask::OpenBlocks()
{
    return airData.Open("PFD_ADC1_DATA") && attitude.Open("PFD_AHRS1_DATA")
        && engineering.Open("PFD_AHRS1_ENGR_DATA") && countdown.Open("PFD_Countdown1_DATA")
        && rates.Open("PFD_AHRS1_AP_DATA") && units.Open("PFD_ADAHRS_DATA")
        && ahrsMiniEngineering.Open("PFD_AHRS1_MINI_ENGR_DATA")
        && adcMiniEngineering.Open("PFD_ADC1_MINI_ENGR_DATA") && altimeter.Open() && engine.Open();
}

bool AdahrsTask::OpenPorts()
{
    systemSetup.Load();
    uint16_t selectorCode = BusCode::discreteInput + DatabusDriver::Instance().IsCopilotChassis();
    crossSide.OpenReceive({ attitudeHalf, airDataHalf, countdownMessage, selectorCode },
        { crossSideChannel, DatabusDriver::GetOwnArincChannel() });
    crossSide.OpenTransmit();
    commands.OpenReceive({ SensorCommand::requestAdcEngineering, SensorCommand::requestAhrsEngineering,
                             SensorCommand::telegram },
        { DatabusDriver::GetPrimarySideStatus() });
    return true;
}

void AdahrsTask::Input()
{
    serialInputRing.Read(decoder.GetInputArea(), TelegramDecoder::inputSize, receivedCount);
    altimeter.Refresh();
    engine.Refresh();
    crossSide.Input();
    commands.Input();
}

void AdahrsTask::Run()
{
    AdahrsData& data = units.record;
    TakeOwnUnit();
    TakeCrossSideMessages();
    TakeCommands();
    FlushSerial();
    CheckStaleness();

    isSettling = newFlight.IsSettling(otherFlights, GetPeriod());
    ComputeTrend(data.ownAirData, ownAirspeed);
    ComputeTrend(data.otherAirData, otherAirspeed);
    const StatusValue9 engineAirTemp = engine.GetAirTempRecord();
    hasEngineAirTemp |= engineAirTemp.status == StatusValid;
    if (usesEngineAirTemp && hasEngineAirTemp)
        ApplyEngineAirTemp(data.ownAirData, engineAirTemp);
    ComputeDensityAltitude(data.ownAirData);
    ComputeDensityAltitude(data.otherAirData);

    SendToOtherDisplay();
    data.selectedUnit = ChooseUnit();
}

void AdahrsTask::Output()
{
    WriteBlocks();
    crossSide.Output();
    commands.Output();
}

void AdahrsTask::WriteBlocks()
{
    AdahrsData& data = units.record;
    data.sequence++;
    engineering.record = decoder.GetEngineering();
    countdown.record = decoder.GetCountdown();
    rates.record = decoder.GetRates();

    bool own = data.selectedUnit == OwnUnit;
    airData.record = own ? data.ownAirData : data.otherAirData;
    attitude.record = own ? data.ownAttitude : data.otherAttitude;
    if (!own) { // the fast-erect key reaches only this display's own unit
        attitude.record.fastErect = 0;
        attitude.record.fastErectStatus = StatusValid;
    }

    engineering.Write();
    countdown.Write();
    rates.Write();
    units.Write();
    ahrsMiniEngineering.Write();
    adcMiniEngineering.Write();
    airData.Write();
    attitude.Write();
}

void AdahrsTask::TakeOwnUnit()
{
    if (receivedCount > 0)
        decoder.Decode(std::exchange(receivedCount, 0));

    AdahrsData& data = units.record;
    data.ownAirData = decoder.GetAirData();
    data.ownAttitude = decoder.GetAttitude();
    data.ownCountdown = decoder.GetCountdown();
    std::memcpy(data.ownRates, decoder.GetRatesRecord().data(), sizeof data.ownRates);
    data.ahrsTelegram = decoder.GetAhrsTelegram();
    data.adcTelegram = decoder.GetAdcTelegram();
    ahrsMiniEngineering.record = TelegramDecoder::ConvertId5(decoder.GetId5Record());
    adcMiniEngineering.record = TelegramDecoder::ConvertId7(decoder.GetId7Record());
}

// A half is its number, the telegram's sequence and six bytes. True when it completes the telegram.
template <typename Telegram> static bool TakeHalf(Telegram& telegram, const uint8_t* half)
{
    auto bytes = reinterpret_cast<uint8_t*>(&telegram);
    uint8_t number = half[0], tag = half[1];
    if (number == 1) {
        std::memcpy(bytes, half + 2, halfSize);
        telegram.sequence = tag;
    }
    if (number != 2 || tag != telegram.sequence)
        return false;
    std::memcpy(bytes + halfSize, half + 2, halfSize);
    return true;
}

void AdahrsTask::TakeCrossSideMessages()
{
    AdahrsData& data = units.record;
    for (DatabusMessage message; crossSide.Read(message);) {
        switch (message.code) {
        case attitudeHalf:
            if (TakeHalf(otherAhrsTelegram, message.data))
                data.otherAttitude = TelegramDecoder::ConvertAttitude(otherAhrsTelegram);
            break;
        case airDataHalf:
            if (TakeHalf(otherAdcTelegram, message.data))
                data.otherAirData = decoder.ConvertAirData(otherAdcTelegram);
            break;
        case countdownMessage:
            data.otherCountdown = TelegramDecoder::UnpackSection(message.data);
            break;
        case BusCode::discreteInput:
        case BusCode::discreteInput + 1:
            if (systemSetup.GetDualAdahrs() == DualAdahrs::two)
                TakeSelectorSwitch(message.data[4]);
            break;
        }
    }
}

// Each of the switch's two contacts pulls its bit low.
void AdahrsTask::TakeSelectorSwitch(uint8_t discretes)
{
    bool first = !(discretes & 1 << 5), second = !(discretes & 1 << 6);
    selectorWords++;
    units.record.modeWord = first == second ? 0 : first ? 1 : 2;
}

void AdahrsTask::TakeCommands()
{
    constexpr uint8_t ahrsEngineeringRequest = 4, adcEngineeringRequest = 6;
    auto request = [this](uint8_t unit, uint8_t id) {
        uint8_t telegram[sizeof(TelegramHeader)];
        QueueSerial(telegram, BuildTelegram(telegram, unit, id, nullptr, 0));
    };
    for (DatabusMessage message; commands.Read(message);) {
        if (message.code == SensorCommand::requestAdcEngineering)
            request(AirDataUnit, adcEngineeringRequest);
        else if (message.code == SensorCommand::requestAhrsEngineering)
            request(AttitudeProcessor, ahrsEngineeringRequest);
        else
            QueueSerial(message.data, int(message.length));
    }
}

void AdahrsTask::QueueSerial(const uint8_t* bytes, int count)
{
    if (serialCount + count >= int(sizeof serialBytes))
        return;
    std::copy_n(bytes, count, serialBytes + serialCount);
    serialCount += count;
}

void AdahrsTask::FlushSerial()
{
    if (serialCount == 0)
        return;
    int accepted = 0;
    SerialChannel::Get(0).Write(serialBytes, std::min(serialCount, 64), accepted);
    serialCount -= accepted;
    std::memmove(serialBytes, serialBytes + accepted, serialCount);
}

// The sequence stays, so that the section's readers see it stand still too.
template <typename Section> static bool ClearIfStale(Section& section, StaleDetector& detector, int cycles)
{
    bool stale = detector.Update(section.sequence, cycles);
    if (stale)
        section = { .sequence = section.sequence };
    return stale;
}

void AdahrsTask::CheckStaleness()
{
    AdahrsData& data = units.record;
    int second = 1000 / std::max<int>(GetPeriod(), 1);

    if (systemSetup.GetCopilotPfd() != optionOff) {
        ClearIfStale(data.otherAttitude, watch.otherAttitude, second);
        ClearIfStale(data.otherAirData, watch.otherAirData, second);
        ClearIfStale(data.otherCountdown, watch.otherCountdown, second);
    }
    data.ownAttitudeStale = ClearIfStale(data.ownAttitude, watch.ownAttitude, second);
    data.ownAirDataStale = ClearIfStale(data.ownAirData, watch.ownAirData, second);

    constexpr int ratesSequence = sizeof data.ownRates - 1;
    data.ownRatesStale = watch.ownRates.Update(data.ownRates[ratesSequence], second);
    if (data.ownRatesStale)
        std::fill_n(data.ownRates, ratesSequence, 0);

    if (watch.selector.Update(selectorWords, second))
        data.modeWord = 0;
}

void AdahrsTask::ComputeTrend(Adc1Data& air, AlphaBetaFilter& filter)
{
    if (GetPeriod() == 0 || air.indicatedAirspeedStatus != StatusValid)
        filter.Reset();
    else if (isSettling)
        filter.Reset(air.indicatedAirspeed);
    else
        filter.Step(air.indicatedAirspeed, GetPeriod() * 0.001);
    air.airspeedTrend = float(filter.rate);
}

void AdahrsTask::SendToOtherDisplay()
{
    const AdahrsData& data = units.record;
    auto isNew = [](uint8_t sequence, uint8_t& sent) { return std::exchange(sent, sequence) != sequence; };

    if (isNew(data.ownAttitude.sequence, lastSent.attitude))
        SendHalves(attitudeHalf, &data.ahrsTelegram, lastSent.attitude);
    if (isNew(data.ownAirData.sequence, lastSent.airData)) {
        AdcTelegram corrected = TelegramDecoder::EncodeAirData(data.ownAirData);
        SendHalves(airDataHalf, &corrected, lastSent.airData);
    }
    if (isNew(data.ownCountdown.sequence, lastSent.countdown)) {
        PackedSection bytes = TelegramDecoder::PackSection(data.ownCountdown);
        crossSide.Send(countdownMessage, DatabusMessage::Request, crossSideChannel,
            { bytes[0], bytes[1], bytes[2], bytes[3], bytes[4], 0 });
    }
}

void AdahrsTask::SendHalves(uint16_t code, const void* telegram, uint8_t tag)
{
    for (uint8_t number : { 1, 2 }) {
        const uint8_t* half = static_cast<const uint8_t*>(telegram) + (number - 1) * halfSize;
        crossSide.Send(code, DatabusMessage::Data, crossSideChannel,
            { number, tag, half[0], half[1], half[2], half[3], half[4], half[5], 0, 0 });
    }
}

// ADAHRS 1 is wired to the pilot's display, ADAHRS 2 to the copilot's.
AdahrsUnit AdahrsTask::ChooseUnit() const
{
    if (systemSetup.GetCopilotPfd() == optionOff || systemSetup.GetDualAdahrs() == DualAdahrs::one)
        return OwnUnit;
    const DatabusDriver& bus = DatabusDriver::Instance();
    int32_t chosen = units.record.modeWord;
    bool own
        = chosen == 0 || (chosen == 1 && bus.IsPilotChassis()) || (chosen == 2 && bus.IsCopilotChassis());
    return own ? OwnUnit : OtherUnit;
}
