// The tasks of the two GPS navigators. They share one transmitter, which the first one sets up.
#pragma once

#include "kest/display/blocks/altimeter.h"
#include "kest/display/blocks/engine.h"
#include "kest/display/devices/arinc/fields.h"
#include "kest/display/devices/receivers/gpsreceivertask.h"

// Also sends the air data, and runs whether or not its navigator is installed.
class GPS1Task : public GPSReceiverTask {
public:
    GPS1Task();

    bool Init() override;
    void Restart() override;
    void Run() override;
    void Input() override;
    void Output() override;

private:
    bool OpenPorts();
    void OnPortStatus() override;
    void Transmit();
    void SendAirDataWords();

    bool portsOpened = false;
    Adc1Client adc;
    EngineClient engine;
    AltimeterClient altimeter;
    StatusValue9 pressureAltitude, totalTemp, densityAltitude, baroSetting;
    ArincBnrField pressureAltitudeField, totalTempField, densityAltitudeField;
    ArincBcdField baroSettingField;
};

// Without an input in the setup it does nothing, and its blocks don't exist.
class GPS2Task : public GPSReceiverTask {
public:
    GPS2Task();

    bool Init() override;
    void Run() override;
    void Input() override;
    void Output() override;

private:
    void OnPortStatus() override { portReady = false; }
    void Transmit() { TransmitNavigation(); }

    bool configured = false;
};

extern GPS1Task gps1Task;
extern GPS2Task gps2Task;
