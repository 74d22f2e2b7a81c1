#include "kest/display/devices/autopilot/s55apserver.h"

#include "kest/display/devices/autopilot/autopilotinputs.h"
#include "kest/display/devices/directions.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/vspeedtable.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>

S55ApServer s55ApServer;

using Line = DiscreteOutputChannel;

constexpr uint16_t side = DatabusDriver::IsAlternateSide(); // the other side's codes are higher by one

static bool FliesGlideslope()
{
    int32_t type = systemSetup.GetAutopilotType();
    return type == AutopilotType::stec55x || type == AutopilotType::stec1500;
}

bool S55ApServer::Init()
{
    bool blocksOpen = OpenBlocks();
    bool portsOpen = OpenPorts();
    bool loaded = systemSetup.Load();
    return blocksOpen && portsOpen && loaded;
}

void S55ApServer::Restart() { fuelMonitor = FuelMonitor(systemSetup.GetModel()); }

bool S55ApServer::OpenBlocks()
{
    director.record = {
        .commandActive = 0,
        .annunciatorStatus = StatusUnsupported,
        .discretesStatus = StatusUnsupported,
        .pitchCommandStatus = StatusUnsupported,
        .rollCommandStatus = StatusUnsupported,
    };
    return director.Open("PFD_FlightDirectorData") && hsi.Open() && ahrs.Open() && adc.Open()
        && altimeter.Open() && vsi.Open() && leftFuel.Open() && rightFuel.Open() && engine.Open();
}

bool S55ApServer::OpenPorts()
{
    using namespace BusCode;
    return ports.OpenReceive({ discreteInput + side, portReply, portStatus + side, analogInput + side },
               { DatabusDriver::GetOwnArincChannel() })
        && ports.OpenTransmit();
}

void S55ApServer::Input()
{
    ports.Input();
    MonitorInputs();
    adc.UpdateStale();
    leftFuel.Refresh();
    rightFuel.Refresh();
    engine.Refresh();
}

void S55ApServer::MonitorInputs()
{
    hsi.Watch(cyclesPerSecond);
    ahrs.Watch(cyclesPerSecond);
    adc.Watch(cyclesPerSecond);
    altimeter.Watch(cyclesPerSecond);
    vsi.Watch(cyclesPerSecond);
}

void S55ApServer::Run()
{
    if (DatabusDriver::IsAlternateSide() && systemSetup.HasKfc())
        return;
    cyclesPerSecond = 1000 / std::max<int>(GetPeriod(), 1);

    directorChanged = false;
    for (DatabusMessage message; ports.Read(message);)
        TakeMessage(message);

    SendAnalogOutputs();
    lines.Set(Line::displayAlive, true);
    ComputeFuelFlags();
    SendFlagsWord();
}

void S55ApServer::Output()
{
    ports.Output();
    if (directorChanged)
        director.Write();
}

void S55ApServer::TakeMessage(const DatabusMessage& message)
{
    const auto converters
        = { &headingError, &courseError, &verticalSpeed, &lateralDeviation, &verticalDeviation };
    switch (message.code) {
    case BusCode::analogInput + side:
        directorChanged |= !systemSetup.HasKfc()
            && ParseAnalogInputs(director.record, message.data, systemSetup.GetAutopilotType());
        break;
    case BusCode::discreteInput + side:
        directorChanged |= !systemSetup.HasKfc() && ParseModeDiscretes(director.record, message.data);
        break;
    case BusCode::portReply:
        for (AnalogOutputChannel* converter : converters)
            converter->TakeReply(message.data);
        lines.TakeReply(message.data);
        break;
    case BusCode::portStatus + side:
        for (AnalogOutputChannel* converter : converters)
            converter->TakePortStatus(ports, message.data);
        lines.TakePortStatus(ports, message.data);
        break;
    }
}

void S55ApServer::SendAnalogOutputs()
{
    ComputeErrors();
    ComputeDeviationOutputs();
    verticalSpeed.Send(ports, ComputeVerticalSpeedReference());
}

// Like the signal of a compass card's synchro: largest abeam, and none straight ahead or straight behind.
static double Fold(double angle, double gain)
{
    double degrees = WrapNorthAs0(angle);
    return gain * (degrees < 90 ? degrees : degrees < 270 ? 180 - degrees : degrees - 360);
}

void S55ApServer::ComputeErrors()
{
    const HsiData& selected = hsi.record;
    double heading = ahrs.record.heading;
    bool hasHeading = ahrs.Gives(ahrs.record.headingStatus);

    double toBug = 0, toCourse = 0; // in volts; the gains also stand in recordsin.cpp and cshwpfd.cpp
    if (hasHeading && hsi.Gives(selected.headingBugStatus))
        toBug = Fold(double(uint32_t(selected.headingBug)) + systemSetup.GetHeadingOffset() - heading, 0.55);
    if (hasHeading && hsi.Gives(selected.activeCourseStatus))
        toCourse = Fold(selected.activeCourse - heading, 0.21);

    headingError.Send(ports, Smooth(headingFilter, toBug));
    courseError.Send(ports, Smooth(courseFilter, toCourse));
}

double S55ApServer::Smooth(AlphaBetaFilter& filter, double error)
{
    return GetPeriod() == 0 ? filter.estimate : filter.Step(error, GetPeriod() * 0.001);
}

// recordsin.cpp divides by the same gain.
static double DeviationVolts(double deviation) { return std::clamp<double>(0.15f * deviation, -0.2f, 0.2f); }

void S55ApServer::ComputeDeviationOutputs()
{
    const HsiData& source = hsi.record;
    bool hasLateral = hsi.Gives(source.lateralKindStatus, source.lateralDeviationStatus);
    bool hasVertical
        = hsi.Gives(source.verticalKindStatus, source.verticalDeviationStatus) && FliesGlideslope();
    bool isLocalizer = source.lateralKind == DevLocalizer || source.lateralKind == DevIls;

    lines.Set(Line::lateralInvalid, !hasLateral);
    lines.Set(Line::verticalInvalid, !hasVertical);
    lines.Set(Line::localizer, hsi.Gives(source.lateralKindStatus) && isLocalizer && FliesGlideslope());
    lateralDeviation.Send(ports, hasLateral ? DeviationVolts(source.lateralDeviation) : 0);
    verticalDeviation.Send(ports, hasVertical ? DeviationVolts(source.verticalDeviation) : 0);
}

double S55ApServer::ComputeVerticalSpeedReference()
{
    constexpr float level = 5, voltsPer100Feet = 0.13f; // a minute; recordsin.cpp divides by it

    PulseOnCapture();
    bool sensorsValid = ahrs.Gives(ahrs.record.headingStatus)
        && adc.Gives(adc.record.baroCorrectedAltitudeStatus, adc.record.altitudeRateStatus);
    bool hasPitchAxis = systemSetup.GetAutopilotType() != AutopilotType::stec55sr;
    lines.Set(Line::sensorsValid,
        systemSetup.HasMinimums() ? altimeter.GetMinimumsAlertFlag() : sensorsValid && hasPitchAxis);

    // An autopilot without a selected rate gets one too: the simulated aircraft climbs by this signal alone.
    if (!sensorsValid || vsi.record.status != StatusValid)
        return level;
    return vsi.record.vsiBug / 100 * voltsPer100Feet + level;
}

// Once for each time that the altitude bug says that its altitude has been reached.
void S55ApServer::PulseOnCapture()
{
    using enum AltimeterBug::VerticalState;
    int32_t mode = altimeter.record.altitudeBugMode;
    bool known = altimeter.Gives(altimeter.record.altitudeBugModeStatus);

    if (capture == Capture::waiting && known && mode == arrived) {
        capture = Capture::pulsing;
        captureCycle = GetCycle();
    } else if (capture == Capture::pulsing && GetCycle() - captureCycle > uint32_t(cyclesPerSecond)) {
        capture = Capture::done;
    } else if (capture == Capture::done && known && mode != arrived && mode >= idle && mode <= strayed) {
        capture = Capture::waiting;
    }
    lines.Set(Line::noCapture, capture != Capture::pulsing);
}

void S55ApServer::ComputeFuelFlags()
{
    bool hasAirspeed = !adc.IsStale() && adc.record.indicatedAirspeedStatus == StatusValid;
    double speedLimit = VSpeedTable::Get(VSpeedTable::maximumOperating);
    lines.Set(Line::overspeed, hasAirspeed && adc.GetIndicatedAirspeed() > speedLimit);
    ComputeEngineFlag();

    bool watchesHeavySide = !(director.record.rawDiscretes & 1 << 15);
    FuelWarnings fuel = fuelMonitor.Update(leftFuel.GetRecordA(), rightFuel.GetRecordA(), watchesHeavySide);
    lines.Set(Line::fuelLow, fuel.low);
    lines.Set(Line::fuelImbalance, fuel.imbalance);
    lines.Set(Line::leftHeavy, fuel.leftHeavy);
    lines.Set(Line::rightHeavy, fuel.rightHeavy);
}

void S55ApServer::ComputeEngineFlag()
{
    constexpr double lowSpeed = 56, lowVoltage = 25, goodVoltage = 25.2; // per cent, volts
    StatusValue9 gasGenerator = engine.GetRecordB(), volts = engine.GetRecordC();
    if (systemSetup.GetModel() == Model::meridian)
        lines.Set(Line::engineCondition, gasGenerator.status == StatusValid && gasGenerator.value < lowSpeed);

    bool isClear = volts.value <= lowVoltage || volts.value >= goodVoltage; // else the line stays as it is
    if (systemSetup.GetModel() == Model::mirage && volts.status == StatusValid && isClear)
        lines.Set(Line::engineCondition, volts.value <= lowVoltage);
}
