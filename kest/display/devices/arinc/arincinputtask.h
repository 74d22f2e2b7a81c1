// Hands the words of the ARINC inputs to the receivers of the optional units. The navigators and the VHF
// receivers, on the same inputs, have tasks of their own.
#pragma once

#include "kest/display/devices/arinc/porttable.h"
#include "kest/display/devices/arinc/receivers.h"
#include "kest/display/devices/busports.h"
#include "kest/display/host/task.h"

class ArincInputTask : public Task {
public:
    bool Init() override;
    void Run() override;
    void Input() override;
    void Output() override;

private:
    void AssignInputs();
    bool OpenPorts();
    void HandleMessage(const DatabusMessage& message, int32_t device);

    struct Row {
        std::vector<uint16_t> codes; // of its inputs in use; without any it takes no port
        BusPorts port;
    };
    Row rows[ArincPortTable::rows];
    ArincReceiverSet receivers;
};

extern ArincInputTask arincInputTask;
