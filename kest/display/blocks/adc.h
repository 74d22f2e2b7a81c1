// The block of the air-data computer.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] Adc1Data {
    uint8_t sequence = 0;
    float pressureAltitude = 0, baroCorrectedAltitude = 0; // feet
    float baroSetting = 0; // inches of mercury
    float totalTemp = 0; // degrees Celsius
    float altitudeRate = 0; // feet a minute
    float trueAirspeed = 0, indicatedAirspeed = 0; // knots
    float airspeedTrend = 0; // knots a second
    float densityAltitude = 0; // feet
    uint8_t validity = 31; // as the telegram had it: a bit that is set is a fault
    uint8_t pressureAltitudeStatus = StatusNoData;
    uint8_t baroCorrectedAltitudeStatus = StatusNoData;
    uint8_t baroSettingStatus = StatusNoData;
    uint8_t totalTempStatus = StatusNoData;
    uint8_t altitudeRateStatus = StatusNoData;
    uint8_t trueAirspeedStatus = StatusNoData;
    uint8_t indicatedAirspeedStatus = StatusNoData;
    uint8_t airspeedTrendStatus = StatusNoData;
    uint8_t densityAltitudeStatus = StatusNoData;
};
static_assert(sizeof(Adc1Data) == 47);

class Adc1Client : public TypedClient<Adc1Data> {
public:
    explicit Adc1Client(const char* name = "PFD_ADC1_DATA")
        : TypedClient(name, 1.0f)
    {
    }

    float GetAltitude() const
    {
        return Checked<Bel::Client::BadAltitude>(record.pressureAltitude, record.pressureAltitudeStatus);
    }
    float GetBaroCorrectedAlt() const
    {
        return Checked<Bel::Client::BadBaroCorrectedAlt>(
            record.baroCorrectedAltitude, record.baroCorrectedAltitudeStatus);
    }
    float GetAltitudeRate() const
    {
        return Checked<Bel::Client::BadAltitudeRate>(record.altitudeRate, record.altitudeRateStatus);
    }
    float GetTotalTemp() const
    {
        return Checked<Bel::Client::BadTotalTemp>(record.totalTemp, record.totalTempStatus);
    }
    float GetIndicatedAirspeed() const
    {
        return Checked<Bel::Client::BadIndicatedAirspeed>(
            record.indicatedAirspeed, record.indicatedAirspeedStatus);
    }
    float GetTrueAirspeed() const
    {
        return Checked<Bel::Client::BadTrueAirspeed>(record.trueAirspeed, record.trueAirspeedStatus);
    }
    float GetAirspeedTrend() const
    {
        return Checked<Bel::Client::BadAirspeedTrend>(record.airspeedTrend, record.airspeedTrendStatus);
    }

    // The density altitude; it never throws.
    StatusValue9 GetAltitudeRecord() const
    {
        return { record.densityAltitude, IsStale() ? uint8_t(StatusNoData) : record.densityAltitudeStatus };
    }
};
