// A task that sends a table's words on one of the ARINC transmitters, once the bus has granted it.
#pragma once

#include "kest/display/devices/arinc/labeltables.h"
#include "kest/display/devices/busports.h"
#include "kest/display/host/task.h"

class ArincOutputTask : public DeviceTask {
public:
    void Output() override { ports.Output(); }

protected:
    static constexpr uint32_t normalSsm = 0x60000000, noComputedDataSsm = 0x20000000;

    struct Transmitter {
        uint8_t number;
        uint16_t timeout; // milliseconds, as the request names them
        bool awaitsReply; // before it asks again; else it does so whenever the bus wants a set-up
    };
    explicit ArincOutputTask(Transmitter transmitter)
        : transmitter(transmitter)
    {
    }

    bool OpenPorts();
    void BeginCycle(); // counts it, and answers what the bus has sent
    void SendFastGroups();
    void SendGroupEvery(uint32_t cycles, ArincGroup group);

    const Transmitter transmitter;
    BusPorts ports;
    ArincOutputRecord record;
    ArincLabelTable* table = nullptr;
    bool configured = false;
    uint8_t valueByte = 0; // given with the grant, and sent with every message

private:
    void Configure();
    void Request();
    void SendGroup(ArincGroup group);

    bool requestPending = false;
    uint32_t cycle = 0;
};
