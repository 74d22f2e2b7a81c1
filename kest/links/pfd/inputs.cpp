#include "kest/links/pfd/inputs.h"

#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/snvadc.h"
#include "kest/blocks/snvahrs.h"
#include "kest/blocks/snvvhf.h"
#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"
#include "kest/display/devices/engine/textparser.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/main/core/shareddata.h"

#include <windows.h>

static double BankForTurn(double turnRate, double tas)
{
    if (turnRate == 0)
        return 0;
    const double speed = std::max(tas, ControlHeadBlock::lowestTurnSpeed);
    const double radius = degreesPerRadian * speed * hoursPerSecond / turnRate;
    const double bank = radius == 0 ? 0 : atan(speed * speed / (turnConstant * radius)) * degreesPerRadian;
    return Limited(bank, AeroOutput::highestBank);
}

void PfdLinkInputs::FillGuidance(double verticalSpeedReference)
{
    const ControlHeadBlock& head = *SharedData.GSHWCONTROL;
    const AeroOutput& aero = *SharedData.GSAERO;
    const bool holdsRate = head.verticalMode == head.verticalSpeedMode,
               holdsAltitude = head.verticalMode == head.altitudeHoldMode;
    const bool holdsHeading = head.lateralMode == head.headingMode,
               navigates = head.lateralMode == head.gpsMode || head.lateralMode == head.vhfMode;

    const double wantedRate = holdsAltitude ? head.verticalSpeedCommand : verticalSpeedReference;
    director = {
        .verticalCommand = Limited((wantedRate - aero.verticalSpeed) / 100, 10),
        .rollCommand = BankForTurn(head.turnRateCommand, aero.tas) - aero.bank,
        .verticalValid = true,
        .rollValid = true,
    };
    autopilot.showsDirector = true;
    autopilot.modes
        = (holdsRate || holdsAltitude) << 6 | navigates << 7 | holdsRate << 9 | holdsHeading << 14;
}

static uint8_t InvalidBits(std::initializer_list<double> values)
{
    uint8_t bits = 0;
    for (int bit = 0; double value : values)
        bits |= (value == noData || value == notComputedData) << bit++;
    return bits;
}

void PfdLinkInputs::FillSensors(bool isCrosscheckFailed)
{
    constexpr uint8_t fastErect = 0x01, crosscheck = 0x80;

    const AhrsBlock& ahrs = *SharedData.GSNVAHRS;
    attitude = {
        .status = uint8_t(isCrosscheckFailed ? crosscheck
                : ahrs.recoverableFault      ? fastErect
                                             : 0),
        .heading = ahrs.headingDeg,
        .pitch = ahrs.pitchDeg,
        .roll = ahrs.rollDeg,
        .turnRate = ahrs.turnRateDps,
        .lateralAcceleration = ahrs.aux5 * metresPerSecondPerKnot, // the aircraft never slips
    };
    countdown = { ahrs.alignStatus, 0, ahrs.alignPhase1Remaining, ahrs.alignPhase2Remaining };

    const AdcBlock& adc = *SharedData.GSNVADC;
    airData = {
        .invalidBits = InvalidBits(
            { adc.pressureAltitudeFt, adc.casKt, adc.measuredTotalTemp, adc.tasKt, adc.verticalSpeedFpm }),
        .indicatedAirspeed = adc.casKt,
        .trueAirspeed = adc.tasKt,
        .pressureAltitude = adc.pressureAltitudeFt,
        .altitudeRate = adc.verticalSpeedFpm,
        .totalAirTemperature = adc.measuredTotalTemp,
    };
    engine.outsideAirTemperature = SharedData.GSENV->staticAirTemperature;
    // The display refuses values that come with another model's code. Some models have none.
    const int code = EngineTextParser::GetAircraftCode(systemSetup.GetModel());
    engine.aircraftCode = code ? code : 8;
}

// The receiver counts in dots, two to the end of the scale.
static StatusDouble Needle(float dots, double modulationPerDot)
{
    constexpr double mostInWord = 0.4095;
    StatusDouble deviation = FromLargeMarkers(dots);
    deviation.value = Limited(deviation.value * modulationPerDot, mostInWord);
    return deviation;
}

void VhfNavFeed::Fill()
{
    const VhfBlock& receiver = *SharedData.GSNVVHF;
    navFrequency.SetFromRaw(receiver.frequency, 0, -1, -2);
    dmeFrequency = navFrequency;
    localizerTuned = receiver.ilsTuned;
    distance = FromSmallMarkers(receiver.dmeDistanceNm);
    localizerDeviation = Needle(receiver.deviation, 0.07936);
    glideslopeDeviation = Needle(receiver.gsDeviation, 0.0448);
    omnibearing = FromSmallMarkers(receiver.bearingDeg);
}

void PfdLinkInputs::FillReceivers()
{
    SYSTEMTIME now;
    GetSystemTime(&now);
    const int tenthsOfMinute = now.wSecond / 6;
    for (GpsFeed& feed : gps) {
        feed.Fill();
        feed.utc = { now.wHour * 100 + now.wMinute + tenthsOfMinute / 10.0, statusNormal };
        feed.date = { int16_t(now.wDay), int16_t(now.wMonth), int16_t(now.wYear), statusNormal };
    }
    for (VhfNavFeed& feed : vhf)
        feed.Fill();
}
