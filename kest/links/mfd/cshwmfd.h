// The link to the multi-function display: runs its software, feeds its ten ports, hands it the bezel's keys
// and publishes what comes back. A worker sends the traffic words; all else happens in the frame.
#pragma once

#include "kest/blocks/cio.h"
#include "kest/blocks/shwmfd.h"
#include "kest/links/common/gpsfeed.h"
#include "kest/links/common/planwalker.h"
#include "kest/links/common/tickworker.h"
#include "kest/links/mfd/traffic.h"
#include "kest/main/core/csnapmodule.h"
#include "outside/kr7300/kr7300.h"

#include <mutex>

struct MfdLinkInputs {
    struct Bytes {
        std::array<uint8_t, 1024> data {};
        int32_t length = 0;

        void Take(std::span<const uint8_t> source, int32_t count);
    };

    bool disabled = false;
    std::string dataFolder, systemFolder, persistFolder;
    bool reposition = false;
    uint8_t viewScale = 0;
    Bytes serialOutput; // the flight display's
    std::array<double, 25> engine {}; // in the order of the header line
    std::array<GpsFeed, 2> gps;
    TrafficInputs traffic;
    Bytes weather;
};

class CSHWMFD : public CSnapModule {
public:
    CSHWMFD(const char* name, CIO_MFD& channel);

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    bool Start(double dt);
    bool Step();
    bool Stop();
    bool CheckPort(int port); // reconnects a broken one
    void CopyOutputs();

    KR7300 display;
    std::mutex mutex; // for the inputs
    MfdLinkInputs inputs;
    MfdLinkBlock published;

private:
    // In the order of portNames, in which they are opened.
    enum Port { rx1, rx2, rx3, tx4, radar, ttl1, com1, com2, com3, com4, portCount };

    void ReadOptions();
    void PostKeys();
    void CountDownReposition();

    void SendGpsWords(int receiver);
    void SendTrafficWords();
    void SendEngineLines();
    void SendSerialOutput();
    void SendRadarPackets();
    void ReadTransmitWords();
    void ReadControlDiscretes();
    void ExchangeWeatherFrames();
    void ReceiveCom3();

    bool IsConnected(Port port) { return CheckPort(ports[port]); }
    void Send(Port port, std::span<const std::byte> bytes);
    std::span<const uint8_t> Receive(Port port, std::span<uint8_t> buffer);

    CIO_MFD& channel;
    std::array<int, portCount> ports;
    bool started = false, isRestored = false;
    HWND window = nullptr;
    int repositionCountdown = 0;
    CIO_MFD previous;
    std::array<PlanWalker, 2> walkers;
    TickWorker worker;
};
