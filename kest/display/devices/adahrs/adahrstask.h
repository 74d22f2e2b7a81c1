// Turns the sensor unit's telegrams into the blocks of attitude and air data, exchanges them with the other
// display, and chooses whose sensors the instruments show.
#pragma once

#include "kest/display/blocks/adahrs.h"
#include "kest/display/blocks/altimeter.h"
#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/engine.h"
#include "kest/display/common/aftermath.h"
#include "kest/display/common/telegramdecoder.h"
#include "kest/display/devices/alphabetafilter.h"
#include "kest/display/devices/busports.h"
#include "kest/display/host/task.h"

// Says that a value has stood still for a number of updates; also before it has first left 0.
class StaleDetector {
public:
    bool Update(uint32_t value, int reloadCount)
    {
        countdown = value != last ? reloadCount : std::max(countdown - 1, 0);
        last = value;
        return countdown == 0;
    }

private:
    uint32_t last = 0;
    int countdown = 0;
};

class AdahrsTask : public DeviceTask {
public:
    bool Init() override;
    void Restart() override;
    void Run() override;
    void Input() override;
    void Output() override;

    // Of the last answer to a version request; from any thread.
    uint8_t GetIdentReplyByte2() const { return decoder.GetIdentRecord()[2]; } // the unit that answered
    uint8_t GetIdentReplyLastByte() const { return decoder.GetIdentRecord().back(); } // the request's number
    uint16_t GetVersionWord() const;

private:
    bool OpenBlocks();
    bool OpenPorts();
    void WriteBlocks();

    void TakeOwnUnit();
    void TakeCrossSideMessages();
    void TakeSelectorSwitch(uint8_t discretes);
    void TakeCommands();
    void QueueSerial(const uint8_t* bytes, int count);
    void FlushSerial();
    void CheckStaleness();
    void ComputeTrend(Adc1Data& air, AlphaBetaFilter& filter);
    void SendToOtherDisplay();
    void SendHalves(uint16_t code, const void* telegram, uint8_t tag);
    AdahrsUnit ChooseUnit() const;

    TelegramDecoder& decoder = TelegramDecoder::Instance();
    int receivedCount = 0;

    BlockWriter<AdahrsData> units;
    BlockWriter<Adc1Data> airData;
    BlockWriter<Ahrs1Data> attitude;
    BlockWriter<AdahrsSection> countdown;
    BlockWriter<AhrsApData> rates;
    BlockWriter<Telegram2Data> engineering;
    BlockWriter<Ahrs1MiniEngineeringData> ahrsMiniEngineering;
    BlockWriter<Adc1MiniEngineeringData> adcMiniEngineering;
    AltimeterClient altimeter;
    EngineClient engine;
    bool usesEngineAirTemp = false;
    bool hasEngineAirTemp = false; // an engine unit without that sensor never sends one
    AlphaBetaFilter ownAirspeed { 0.95 }, otherAirspeed { 0.95 };
    Aftermath newFlight { 2000 };
    bool isSettling = false; // after a jump to another flight

    BusPorts crossSide, commands;
    AhrsTelegram otherAhrsTelegram; // as far as its halves have come
    AdcTelegram otherAdcTelegram;
    uint32_t selectorWords = 0;
    struct {
        uint8_t attitude = 0, airData = 0, countdown = 0;
    } lastSent;
    struct {
        StaleDetector ownAttitude, ownAirData, ownRates, otherAttitude, otherAirData, otherCountdown,
            selector;
    } watch;

    uint8_t serialBytes[256] = {};
    int serialCount = 0;
};

extern AdahrsTask adahrsTask;
