#include "kest/display/devices/arinc/airdataoutputtask.h"

#include "kest/display/setup/systemsetup.h"

#include <cmath>

AirDataOutputTask airDataOutputTask;

// The code of each source in the two words that tell the autopilot what drives the course pointer.
constexpr struct {
    int32_t inModeWord, inSourceWord;
} sourceKinds[SourceNone + 1] = {
    { 13, 2 }, // GPS 1
    { 0, 5 }, // GPS 2
    { 2, 0 }, // VHF 1
    { 2, 0 }, // VHF 2
    { 3, 8 }, // left DME
    { 0, 2 }, // ADF
    { 0, 2 }, // right DME
    { 4, 0 }, // TACAN
    { 0, 2 }, // none
};
constexpr int32_t modeWordBase = 0x40200;

// Where a reader throws, the field has no computed data.
template <typename Field> static void Take(Field& field, auto read, decltype(Field::value) otherwise = 0)
{
    try {
        field = { read(), StatusValid };
    } catch (const Bel::Client::Exception&) {
        field = { otherwise, StatusNoData };
    }
}

bool AirDataOutputTask::Init()
{
    active = systemSetup.IsH90();
    if (!active)
        return true;

    table = &navTable;
    if (DatabusDriver::IsAlternateSide())
        table = &airDataTable;
    table->Setup(record);
    record.mach.status = record.label211.status = record.label333.status = StatusNoData;
    record.word270 = noComputedDataSsm;
    record.word371 = 0x0000949F;
    record.word377 = 0x600094FF;
    return OpenPorts()
        && OpenAll(
            adc, ahrs, hsi, gps, vhf1, vhf2, leftDme, rightDme, altimeter, radarAltimeter, tacan, rates);
}

void AirDataOutputTask::Input()
{
    if (!active)
        return;
    ports.Input();
    RefreshAll(adc, ahrs, hsi, gps, vhf1, vhf2, leftDme, rightDme, altimeter, radarAltimeter, tacan, rates);
}

void AirDataOutputTask::Run()
{
    if (!active)
        return;
    BeginCycle();
    TakeAirData();
    TakeAttitudeAndAltimeter();
    TakeNavigation();
    Take(
        record.navMode, [this] { return ModeWord(); }, modeWordBase);
    Take(record.navSource, [this] { return SourceWord(); });

    SendFastGroups();
    SendGroupEvery(10, SlowGroup);
}

void AirDataOutputTask::TakeAirData()
{
    const Adc1Data& air = adc.record;
    record.airTemp = { air.totalTemp, air.totalTempStatus };
    record.baroCorrectedAltitude = { air.baroCorrectedAltitude, air.baroCorrectedAltitudeStatus };
    record.computedAirspeed = { air.indicatedAirspeed, air.indicatedAirspeedStatus };
    record.pressureAltitude = { air.pressureAltitude, air.pressureAltitudeStatus };
    record.trueAirspeed = { air.trueAirspeed, air.trueAirspeedStatus };
    record.altitudeRate = { air.altitudeRate, air.altitudeRateStatus };
    Take(record.radioHeight, [this] { return radarAltimeter.GetRadioAltitude(); });
}

void AirDataOutputTask::TakeAttitudeAndAltimeter()
{
    const Ahrs1Data& attitude = ahrs.record;
    record.heading = { attitude.heading - (attitude.heading > 180 ? 360 : 0), attitude.headingStatus };
    record.pitch = { attitude.pitch, attitude.pitchStatus };
    record.roll = { attitude.roll, attitude.rollStatus };
    record.yawRate
        = { rates.record.rates[2], rates.record.rateStatus[2] == StatusValid ? StatusValid : StatusNoData };
    record.baroSetting = { altimeter.record.baroSetting, altimeter.record.baroSettingStatus };
    record.selectedAltitude = { altimeter.record.altitudeBug, altimeter.record.altitudeBugStatus };
}

// From any source but a localizer, the localizer's word only says whether the source is valid.
void AirDataOutputTask::TakeNavigation()
{
    source = std::min<uint32_t>(hsi.GetActiveSource(), SourceNone);
    record.rollSteering = gps.record.label121Word;
    if (IsVhf()) {
        TakeVhf(source == SourceVhf1 ? leftDme : rightDme);
    } else if (source == SourceTacan) {
        record.localizer = tacan.IsChannelValid() ? normalSsm : 0;
        record.glideslope = 0;
        record.distance = tacan.IsStale() ? StatusValue9 { 0, StatusNoData } : tacan.record.distance;
    } else if (source == SourceGps1) {
        record.localizer = gps.GetHSIValid() == StatusValid ? normalSsm : 0;
        record.glideslope = 0;
        Take(record.distance, [this] { return gps.GetDistance(); });
    }
}

void AirDataOutputTask::TakeVhf(const DmeClient& dme)
{
    const VHFNavClient& vhf = Vhf();
    uint32_t localizer = vhf.record.label173Word;
    if ((localizer & normalSsm) != normalSsm)
        localizer = normalSsm;
    record.localizer = vhf.GetFrequencyValid() == StatusValid ? localizer : 0;
    record.glideslope = vhf.IsStale() ? 0 : vhf.record.label174Word;

    constexpr double sameFrequency = 0.001; // MHz: the two are summed up from their digits in different ways
    record.distance = { 0, StatusFailed };
    try {
        if (std::abs(dme.GetFrequency() - vhf.GetFrequency()) < sameFrequency)
            record.distance = { dme.GetDistance(), StatusValid };
    } catch (const Bel::Client::Exception&) {
    }
}

int32_t AirDataOutputTask::ModeWord() const
{
    constexpr int32_t localizerKind = 5;
    constexpr int32_t localizerBits = 1 << 2 | 1 << 13, stationBit = 1 << 12, gpsBit = 1 << 14;
    if (IsLocalizer())
        return modeWordBase | localizerKind << 3 | localizerBits;
    int32_t bit = source == SourceGps1 ? gpsBit : IsVhf() || source == SourceTacan ? stationBit : 0;
    return modeWordBase | sourceKinds[source].inModeWord << 3 | bit;
}

int32_t AirDataOutputTask::SourceWord() const
{
    constexpr int32_t backCourseBit = 0x20;
    constexpr int32_t gpsApproach = 1 << 16, station = 2 << 16, localizer = 3 << 16;
    int32_t word = sourceKinds[source].inSourceWord << 5 | (hsi.GetBackCourse() ? backCourseBit : 0);
    if (source == SourceGps1)
        return word | (gps.IsApproachScale() ? gpsApproach : 0);
    if (IsVhf())
        return word | (IsLocalizer() ? localizer : station) | Vhf().record.markerBits;
    return source == SourceTacan ? word | station : word;
}
