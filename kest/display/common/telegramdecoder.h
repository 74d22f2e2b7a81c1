// Finds the sensor unit's telegrams in the bytes of serial channel 0, and keeps the last one of each kind.
#pragma once

#include "kest/display/blocks/adc.h"
#include "kest/display/blocks/ahrs.h"
#include "kest/display/blocks/engineering.h"
#include "kest/display/common/telegram.h"

#include <array>
#include <cstring>
#include <functional>

// A telegram as it came, header and all; zeros until one has come.
template <size_t Size> struct RawTelegram : std::array<uint8_t, Size> {
    template <typename Number> Number At(size_t offset) const
    {
        Number number;
        std::memcpy(&number, this->data() + offset, sizeof number);
        return number;
    }
};

using PackedSection = std::array<uint8_t, 5>;

double BaroCorrection(double inchesOfMercury); // feet to add to the pressure altitude

// The getters give copies and may be called from any thread.
class TelegramDecoder {
public:
    static constexpr int inputSize = 512;

    static TelegramDecoder& Instance();

    // Asked at every conversion of air data, for inches of mercury. It may throw as the clients do.
    void SetBaroSource(std::function<double()> source) { baroSource = std::move(source); }

    uint8_t* GetInputArea() { return input; }
    void Decode(int count); // of new bytes in the input area

    Ahrs1Data GetAttitude() const { return Copy(attitude); }
    AhrsTelegram GetAhrsTelegram() const { return Copy(ahrsTelegram); }
    Adc1Data GetAirData() const { return Copy(airData); }
    AdcTelegram GetAdcTelegram() const { return Copy(adcTelegram); }
    AhrsApData GetRates() const { return Copy(rates); }
    RawTelegram<24> GetRatesRecord() const { return Copy(ratesRecord); }
    AdahrsSection GetCountdown() const { return Copy(countdown); }
    RawTelegram<18> GetCountdownRecord() const { return Copy(countdownRecord); }
    Telegram2Data GetEngineering() const { return Copy(engineering); }
    RawTelegram<110> GetEngineeringRecord() const { return Copy(engineeringRecord); }
    RawTelegram<38> GetId5Record() const { return Copy(id5Record); }
    RawTelegram<47> GetId7Record() const { return Copy(id7Record); }
    RawTelegram<14> GetAckRecord() const { return Copy(ackRecord); }
    RawTelegram<122> GetIdentRecord() const { return Copy(identRecord); }
    RawTelegram<13> GetAduStatusRecord() const { return Copy(aduStatusRecord); }
    RawTelegram<80> GetConfigBlockRecord() const { return Copy(configBlockRecord); }
    RawTelegram<12> GetMagCalIdRecord() const { return Copy(magCalIdRecord); }

    // Shows that a new answer has come, even one with the same bytes as the last.
    uint32_t CountArrivals(TelegramId id) const
    {
        std::lock_guard lock(recordLock);
        return arrivals[id];
    }

    static Ahrs1Data ConvertAttitude(const AhrsTelegram& telegram);
    Adc1Data ConvertAirData(const AdcTelegram& telegram) const;
    static AdcTelegram EncodeAirData(const Adc1Data& data);
    static Ahrs1MiniEngineeringData ConvertId5(const RawTelegram<38>& record);
    static Adc1MiniEngineeringData ConvertId7(const RawTelegram<47>& record);
    static PackedSection PackSection(const AdahrsSection& section);
    static AdahrsSection UnpackSection(const uint8_t* fiveBytes);

private:
    template <typename Record> Record Copy(const Record& record) const
    {
        std::lock_guard lock(recordLock);
        return record;
    }

    int Parse(const uint8_t* bytes, int count);
    void Store(TelegramId id, const uint8_t* telegram);

    static AhrsApData ConvertRates(const RawTelegram<24>& record);
    static AdahrsSection ConvertCountdown(const RawTelegram<18>& record, uint8_t sequence);
    static Telegram2Data ConvertEngineering(const RawTelegram<110>& record);

    std::function<double()> baroSource;
    uint8_t input[inputSize] = {};
    uint8_t working[2 * inputSize] = {}; // begins with the telegram that the last call left unfinished
    int carried = 0;

    mutable std::mutex recordLock;
    std::array<uint32_t, 256> arrivals {}; // by kind
    Ahrs1Data attitude;
    AhrsTelegram ahrsTelegram;
    Adc1Data airData;
    AdcTelegram adcTelegram;
    AhrsApData rates;
    RawTelegram<24> ratesRecord {};
    AdahrsSection countdown;
    RawTelegram<18> countdownRecord {};
    Telegram2Data engineering;
    RawTelegram<110> engineeringRecord {};
    RawTelegram<38> id5Record {};
    RawTelegram<47> id7Record {};
    RawTelegram<14> ackRecord {};
    RawTelegram<122> identRecord {};
    RawTelegram<13> aduStatusRecord {};
    RawTelegram<80> configBlockRecord {};
    RawTelegram<12> magCalIdRecord {};
};
