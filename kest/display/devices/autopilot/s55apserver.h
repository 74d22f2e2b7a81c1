// The display's end of the wires to the autopilot. It publishes the flight director's commands and modes, and
// sends the heading and course errors, the deviations, the selected vertical speed and the annunciators.
#pragma once

#include "kest/display/blocks/altimeter.h"
#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/engine.h"
#include "kest/display/blocks/flightdirector.h"
#include "kest/display/blocks/vsi.h"
#include "kest/display/devices/alphabetafilter.h"
#include "kest/display/devices/autopilot/fuelmonitor.h"
#include "kest/display/devices/autopilot/outputchannels.h"
#include "kest/display/host/task.h"

// A block that is alive from its first change on, until it hasn't changed for more than some cycles.
template <typename Client> class WatchedBlock : public Client {
public:
    void Watch(int patience)
    {
        this->Read();
        uint32_t sequence = this->record.sequence;
        if (sequence != last) {
            last = sequence;
            unchanged = 0;
            alive = true;
        } else if (alive) {
            alive = ++unchanged <= patience;
        }
    }

    bool Gives(auto... statuses) const { return alive && ((statuses == StatusValid) && ...); }

private:
    uint32_t last = 0;
    int unchanged = 0;
    bool alive = false;
};

class S55ApServer : public DeviceTask {
public:
    bool Init() override;
    void Restart() override;
    void Run() override;
    void Input() override;
    void Output() override;

private:
    enum class Capture { waiting, pulsing, done };

    bool OpenBlocks();
    bool OpenPorts();
    void MonitorInputs();
    void TakeMessage(const DatabusMessage& message);

    void ComputeErrors();
    double Smooth(AlphaBetaFilter& filter, double error);
    void ComputeDeviationOutputs();
    double ComputeVerticalSpeedReference();
    void PulseOnCapture();
    void ComputeFuelFlags();
    void ComputeEngineFlag();
    void SendAnalogOutputs();
    void SendFlagsWord() { lines.Send(ports); }

    BusPorts ports;
    BlockWriter<FlightDirectorData> director;
    bool directorChanged = false;
    int cyclesPerSecond = 0;

    WatchedBlock<HsiClient> hsi;
    WatchedBlock<Ahrs1Client> ahrs;
    WatchedBlock<Adc1Client> adc;
    WatchedBlock<AltimeterClient> altimeter;
    WatchedBlock<VsiClient> vsi;
    FuelClient leftFuel { "PFD_FUEL_DATA_LEFT" }, rightFuel { "PFD_FUEL_DATA_RIGHT" };
    EngineClient engine;

    // Index as in recordsin.cpp, mask in the port status, kind, neutral value.
    AnalogOutputChannel headingError { 2, 4, DacKind::error, 0 };
    AnalogOutputChannel courseError { 3, 8, DacKind::error, 0 };
    AnalogOutputChannel verticalSpeed { 0, 1, DacKind::verticalSpeed, 5 };
    AnalogOutputChannel lateralDeviation { 5, 16, DacKind::deviation, 0 };
    AnalogOutputChannel verticalDeviation { 4, 32, DacKind::deviation, 0 };
    DiscreteOutputChannel lines;

    AlphaBetaFilter headingFilter { 0.5 }, courseFilter { 0.5 };
    Capture capture = Capture::waiting;
    uint32_t captureCycle = 0;
    FuelMonitor fuelMonitor;
};

extern S55ApServer s55ApServer;
