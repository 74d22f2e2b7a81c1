// Both sensor units side by side: the one wired to this display, and that of the other display.
#pragma once

#include "kest/display/blocks/adc.h"
#include "kest/display/blocks/ahrs.h"
#include "kest/display/common/telegram.h"

enum AdahrsUnit : int32_t { OwnUnit = 0, OtherUnit = 1 };

struct [[gnu::packed]] AdahrsData {
    uint8_t sequence = 0;
    Ahrs1Data ownAttitude;
    Adc1Data ownAirData;
    Ahrs1Data otherAttitude;
    Adc1Data otherAirData;
    AdahrsSection otherCountdown, ownCountdown;
    uint8_t ownRates[24] = {}; // the whole telegram; its last byte is its sequence
    AhrsTelegram ahrsTelegram; // as received
    AdcTelegram adcTelegram;
    int32_t modeWord = 0; // the selector switch: both displays show ADAHRS 1 or 2, or with 0 each its own
    int32_t selectedUnit = OwnUnit; // whose data the attitude and air-data blocks carry
    uint8_t ownAttitudeStale = 1, ownAirDataStale = 1, ownRatesStale = 1;
};
static_assert(sizeof(AdahrsData) == 300);

// Section A is a unit's attitude, section B its air data. Nothing here throws.
class AdahrsClient : public TypedClient<AdahrsData> {
public:
    explicit AdahrsClient(const char* name = "PFD_ADAHRS_DATA")
        : TypedClient(name, 1.0f)
    {
    }

    int32_t GetModeWord() const { return record.modeWord; }
    int32_t GetSelectedUnit() const { return record.selectedUnit; }
    int32_t GetUnitFlag() const { return GetSelectedUnit() == OwnUnit ? OtherUnit : OwnUnit; } // not shown
    int GetSourceStatus() const; // the number, 1 or 2, of the ADAHRS that is not shown

    const Ahrs1Data& GetSectionA(int unit) const { return unit ? record.otherAttitude : record.ownAttitude; }
    const Adc1Data& GetSectionB(int unit) const { return unit ? record.otherAirData : record.ownAirData; }
    bool IsSectionAFailed() const { return record.ownAttitudeStale; }
    bool IsSectionBFailed() const { return record.ownAirDataStale; }
    bool IsSectionValid() const; // pitch and roll of the selected unit

    bool IsAligning(int unit) const; // in a fast erect
    bool IsCountdownActive(int unit) const; // in the alignment after power-up

    bool GetCrosscheckFlag1() const { return GetSectionA(GetSelectedUnit()).validityBit5; }
    bool GetCrosscheckFlag2() const { return GetSectionA(GetSelectedUnit()).validityBit6; }
    bool GetCrosscheckFlag3() const { return GetSectionA(GetSelectedUnit()).validityBit7; }

private:
    const AdahrsSection& CountdownOf(int unit) const
    {
        return unit ? record.otherCountdown : record.ownCountdown;
    }
};
