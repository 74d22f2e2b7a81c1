// The satellite weather receiver. It answers the multi-function display's commands and, once that has chosen
// a channel, sends the weather products (METARs, radar ...) from their files, over and over.
#pragma once

#include "kest/components/elements/pulses.h"
#include "kest/main/core/csnapmodule.h"
#include "kest/models/weather/xmpackets.h"
#include "kest/models/weather/xmtexts.h"

class CSXMRADIO : public CSnapModule {
public:
    using CSnapModule::CSnapModule;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    XmRadioBlock published;
    XmTexts texts;

private:
    struct Product {
        int id, subId;
        int step; // the one of the cycle that sends it
        std::string path, stormPath; // radar, coverage and precipitation type have a storm variant
        std::string file, stormFile; // read at the start, for a frame reads no files
    };

    void ReadOptions();
    void Init(float dt);
    std::string Load(const std::string& path, int id);
    void Step();
    void Obey();
    void SwitchOff();
    void SendStatus();
    void SetService();
    void SetChannel();
    void RunCycle();
    void Refresh(std::initializer_list<int> ids); // gives the products the present time
    bool IsTuned() const { return serviceEnabled && powered && channel >= 230 && channel <= 238; }
    uint8_t Payload(int index) const { return index + 1 < in.commandLength ? in.commandBytes[index + 1] : 0; }

    struct Inputs {
        bool signalDegraded = false, signalSeverelyDegraded = false;
        double latitude = 0, longitude = 0;
        int32_t commandLength = 0;
        std::array<uint8_t, 1024> commandBytes {};
    } in;
    int degraded = -1, severelyDegraded = -1; // in the table of malfunctions

    bool powered = false, serviceEnabled = false, stormMode = false;
    uint8_t channel = 0; // snapshots hold this and `powered`
    std::vector<Product> products;
    int32_t cycleStep = 0, currentProductId = 0, currentSubId = 0;
    uint32_t refreshedAt = 0; // seconds since 1970
    XmTransmission transmission;
    PulseGenerator chunkPulse;
    TravelActuator statusTimer, refreshTimer, restampTimer, channelTimer, offTimer;
};
