#include "kest/display/devices/receivers/gpstasks.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "kest/display/setup/systemsetup.h"

constexpr NavigatorWiring firstNavigator {
    .device = InputDevice::gps1,
    .gps = SourceGps1,
    .vhf = SourceVhf1,
    .sdi = 1,
    .positionBlock = "PFD_GPS1PositionData",
    .navigationBlock = "PFD_GPS1NavigationData",
    .routeBlock = "PFD_GPS1RouteData",
    .courseContext = "in gps::TransmitSelCrs",
    .headingContext = "in gps1::TransmitMagHdg",
};

constexpr NavigatorWiring secondNavigator {
    .device = InputDevice::gps2,
    .gps = SourceGps2,
    .vhf = SourceVhf2,
    .sdi = 2,
    .positionBlock = "PFD_GPS2PositionData",
    .navigationBlock = "PFD_GPS2NavigationData",
    .routeBlock = "PFD_GPS2RouteData",
    .courseContext = "in gps2::TransmitSelCrs",
    .headingContext = "in gps2::TransmitMagHdg",
};

GPS1Task gps1Task;
GPS2Task gps2Task;

// For both navigators; off during maintenance.
static std::atomic<bool> transmitSwitch = false;

GPS1Task::GPS1Task()
    : GPSReceiverTask(firstNavigator)
{
    constexpr int group = ArincWordField::unscheduled;
    // Label, highest and lowest bit, SDI, resolution, group, value.
    pressureAltitudeField.Define(0203, 29, 12, 0, 1.0, group, &pressureAltitude);
    totalTempField.Define(0211, 29, 18, 0, 0.25, group, &totalTemp);
    densityAltitudeField.Define(0161, 29, 12, 0, 1.0, group, &densityAltitude);
    baroSettingField.Define(0235, 29, 11, 0, 0.001, group, &baroSetting);
}

bool GPS1Task::Init()
{
    portsOpened = false;
    return ahrs.Open() && hsi.Open() && adc.Open() && engine.Open() && altimeter.Open() && OpenBlocks(wiring);
}

void GPS1Task::Restart()
{
    ConfigurePorts(wiring.device);
    OpenPorts();
    const ScheduleRecord* schedule = RmaExecutive::Instance().GetActiveSchedule();
    transmitSwitch = !schedule || schedule->id != MaintenanceSchedule;
    requestPending = false;
}

bool GPS1Task::OpenPorts()
{
    if (portsOpened)
        return true;
    portsOpened = true;
    return OpenReceivePort() && ports.OpenTransmit();
}

void GPS1Task::Input()
{
    ports.Input();
    hsi.Refresh();
    ahrs.Refresh();
    adc.Refresh();
    engine.Refresh();
    altimeter.Refresh();
}

void GPS1Task::Run()
{
    ReadMessages(transmitSwitch);
    if (transmitSwitch && portReady)
        Transmit();
    DecodeWords();
}

void GPS1Task::Output()
{
    ports.Output();
    WriteBlocks();
}

void GPS1Task::OnPortStatus()
{
    if (requestPending)
        return;
    EnablePort();
    RequestPortStatus();
}

template <typename Getter> static void Fill(StatusValue9& field, Getter get)
{
    try {
        field = { get(), StatusValid };
    } catch (const Bel::Client::Exception&) {
        field.status = StatusNoData;
    }
}

void GPS1Task::Transmit()
{
    Fill(pressureAltitude, [this] { return adc.GetAltitude(); });
    if (systemSetup.HasEngineAirTemp())
        totalTemp = engine.GetAirTempRecord();
    else
        Fill(totalTemp, [this] { return adc.GetTotalTemp(); });
    densityAltitude = adc.GetAltitudeRecord();
    Fill(baroSetting, [this] { return altimeter.GetBaroSetting(); });

    SendAirDataWords();
    TransmitNavigation();
}

void GPS1Task::SendAirDataWords()
{
    SendWords(pressureAltitudeField.Encode(), totalTempField.Encode());
    SendWords(densityAltitudeField.Encode(), baroSettingField.Encode());
}

GPS2Task::GPS2Task()
    : GPSReceiverTask(secondNavigator)
{
}

bool GPS2Task::Init()
{
    configured = ConfigurePorts(wiring.device);
    if (!configured)
        return true;
    return OpenReceivePort() && ports.OpenTransmit() && ahrs.Open() && hsi.Open() && OpenBlocks(wiring);
}

void GPS2Task::Input()
{
    if (!configured)
        return;
    ports.Input();
    hsi.Refresh();
    ahrs.Refresh();
}

void GPS2Task::Run()
{
    if (!configured)
        return;
    ReadMessages(transmitSwitch);
    if (transmitSwitch && portReady)
        Transmit();
    DecodeWords();
}

void GPS2Task::Output()
{
    if (!configured)
        return;
    ports.Output();
    WriteBlocks();
}
